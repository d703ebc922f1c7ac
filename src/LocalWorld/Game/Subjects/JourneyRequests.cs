/*
 * Runs the timed adventures on which a player sends pets, from the request to the reward. MayGo
 * checks a request, Begin draws the story and adds a PetJourney to the character's Journeys, and
 * Tick reports it once its end has passed. The journey stays in that list until Collect has given
 * its reward or Cancel drops it, so a finished but uncollected one still takes up a place. IsTold
 * records whether the return has been handled, and Return uses it to bring the companion out a
 * single time, whether the timer, a cancellation or a collection comes first.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>Adventures of pets.</summary>
internal sealed partial class JourneyRequests(World world) : Requests(world)
{
    /// <summary>
    /// Limits the adventures of a character in MayGo and is also the fixed length of the result
    /// array in CollectAll.
    /// </summary>
    private const int Most = 3;
    private const int PetsEach = 3;
    /// <summary>
    /// Mileage for each pet that took part, not for the adventure: three pets earn 30.
    /// </summary>
    private const int MileageEach = 10;

    /// <summary>Seconds for which the client's clock may be ahead of the server's.</summary>
    private const long Early = 2;

    [Request(Protocol.CS_PET_ADVENTURE_LIST_REQ)]
    public static void TellAll(Hero hero)
    {
        hero.Send(Answers.SC_PET_ADVENTURE_LIST_ACK(hero.Character.Journeys.ConvertAll(journey => journey.Entry())));
    }

    /// <summary>For tests: brings all pets of a player back from their adventures.</summary>
    public static void CallBack(Hero hero)
    {
        foreach (PetJourney journey in hero.Character.Journeys)
        {
            // Puts the end two seconds into the past, so that Tick's strict comparison finds it on
            // its next run. The minimum leaves adventures alone that ended even earlier.
            journey.End = Math.Min(journey.End, ServerClock.Now - Early);
        }
        TellAll(hero);
    }

    /// <summary>Tells players when pets are back.</summary>
    public override void Tick(double seconds)
    {
        foreach (Hero hero in World.Get<Field>().Heroes)
        {
            // Unlike Back, this grants no seconds in advance. IsTold keeps a finished adventure,
            // which stays in the list until it is collected, from being reported on every tick.
            List<PetJourney> back = hero.Character.Journeys.FindAll(static journey => !journey.IsTold && journey.End < ServerClock.Now);
            if (back.Count > 0)
            {
                back.ForEach(journey => Return(hero, journey));
                TellAll(hero);
            }
        }
    }

    /// <summary>Marks an adventure as finished. If the pet was out before, it comes out again.</summary>
    private static void Return(Hero hero, PetJourney journey)
    {
        // Has to be read before IsTold is set. If Tick has already handled the return, a later
        // Collect gets false here and doesn't call the pet out again.
        bool wasAway = !journey.IsTold;
        journey.IsTold = true;
        if (wasAway && journey.Companion != 0)
        {
            hero.Zone.World.Get<PetRequests>().ComeUnlessAnother(hero, journey.Companion);
        }
    }

    [Request(Protocol.CS_PET_ADVENTURE_REQ)]
    private void Send(Hero hero, int area, [Sent(PetsEach)] int[] pets)
    {
        PetJourney? journey = null;
        Protocol.ErrorCode result = MayGo(hero, area, pets);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            journey = Begin(hero, area, pets);
        }
        // A refusal is sent with 0 for both times, because no journey exists then.
        hero.Send(Answers.SC_PET_ADVENTURE_ACK(result, journey?.Start ?? 0, journey?.End ?? 0));
    }

    /// <summary>
    /// The first rule that is broken decides the error code. Nothing is changed here; Begin relies
    /// on these checks and doesn't repeat them.
    /// </summary>
    private static Protocol.ErrorCode MayGo(Hero hero, int area, int[] pets)
    {
        PetTables tables = hero.Zone.Data.Pets;
        // Zeros are empty places in the request. Without them, the duplicate check and the
        // comparison with pets on other adventures can't mistake two empty places for the same
        // pet.
        int[] going = [.. pets.Where(static pet => pet != 0)];
        // The order matters: place is filled only if the area exists, and the grades are looked up
        // only after all pets are known to belong to the character.
        return !tables.Areas.TryGetValue(area, out CGameTable.SPetAdventureArea place) ? Protocol.ErrorCode.ERR_WRONG_PARAMETER
            : hero.Character.Journeys.Count >= Most ? Protocol.ErrorCode.ERR_FULL_PET_ADVENTURE_SLOT
            : hero.Character.Journeys.Exists(journey => journey.Area == area) ? Protocol.ErrorCode.ERR_ALREADY_PET_ADVENTURE_AREA
            : going.Length == 0
                || going.Any(pet => !hero.Character.Companions.ContainsKey((uint)pet)) ? Protocol.ErrorCode.ERR_EMPTY_PET_SLOT
            : going.Distinct().Count() < going.Length ? Protocol.ErrorCode.ERR_DUPLICATE_PET_SLOT
            : going.Any(pet => tables.Kinds[(uint)pet].Grade < place.Grade) ? Protocol.ErrorCode.ERR_INVALID_PET_ADVENTURE_GRADE
            : hero.Character.Journeys.Exists(journey => journey.Pets.Intersect(going).Any()) ? Protocol.ErrorCode.ERR_ALREADY_USE_PET
            : Protocol.ErrorCode.ERR_SUCCESS;
    }

    /// <summary>
    /// Needs a known area and pets that the character owns. Send ensures this with MayGo;
    /// CollectAll passes the area and pets of an adventure that has just been collected.
    /// </summary>
    private static PetJourney Begin(Hero hero, int area, int[] pets)
    {
        PetTables tables = hero.Zone.Data.Pets;
        CGameTable.SPetAdventureArea place = tables.Areas[area];
        (int points, int shorter) = (0, 0);
        foreach (uint index in pets.Where(static pet => pet != 0).Select(static pet => (uint)pet))
        {
            Pet pet = hero.Character.Companions[index];
            EPatGrade grade = tables.Kinds[index].Grade;
            bool special = index == place.SpecialPetIndex;
            EPatGrade skill = tables.Skills.GetValueOrDefault((uint)pet.Skill).Grade;
            IEnumerable<uint> orbs = pet.Orbs.OfType<WornOrb>().Select(static orb => orb.Index);
            points += PetRules.JourneyPoints(tables.Points, grade, pet.Level, skill, orbs);
            if (special)
            {
                // MayGo refuses duplicates, so this bonus is added at most once for an adventure.
                points += tables.Config.SpecialPetPoint;
            }
            shorter += PetRules.Shortens(tables.Config, grade, special);
        }
        // The table's order matters, because the last episode of the group is the one held back.
        // With four episodes, too few points give Next(3) and thus places 0 to 2, while enough
        // points give Next(4). A group with a single episode still offers it, and a group must
        // have at least one.
        CGameTable.SPetAdventureEpisode[] episodes = [.. tables.Episodes.Where(episode => episode.EpisodeGroup == place.EpisodeGroup)];
        // the last story needs more points
        int open = points >= place.EpisodeChangePoint ? episodes.Length : Math.Max(1, episodes.Length - 1);
        // The reward group is drawn at departure, so waiting or collecting later doesn't change
        // it. Companion remembers the character's last pet if it goes along, and is 0 otherwise;
        // Return needs it to bring that pet out again.
        var journey = new PetJourney
        {
            Area = area,
            Pets = pets,
            RewardGroup = episodes[hero.Zone.Luck.Next(open)].RewardGroup,
            Start = ServerClock.Now,
            End = ServerClock.Now + PetRules.JourneySeconds(place.BaseTime, shorter),
            Companion = pets.Contains((int)hero.Character.LastPet) ? hero.Character.LastPet : 0,
        };
        hero.Character.Journeys.Add(journey);
        if (journey.Companion != 0)
        {
            PetRequests.GoHome(hero);
        }
        return journey;
    }

    /// <summary>Cancels an adventure, unless the pets are already back with their reward.</summary>
    [Request(Protocol.CS_PET_ADVENTURE_CANCEL_REQ)]
    private void Cancel(Hero hero, int area)
    {
        // Compares with the exact time, while Back accepts an end up to two seconds ahead. At time
        // 1000, an adventure ending at 1001 can therefore still be cancelled, but also be
        // collected.
        PetJourney? called = hero.Character.Journeys.Find(journey => journey.Area == area && journey.End > ServerClock.Now);
        if (called != null)
        {
            hero.Character.Journeys.Remove(called);
            Return(hero, called);
        }
        Answer(hero, Answers.SC_PET_ADVENTURE_CANCEL_ACK, called != null);
    }

    [Request(Protocol.CS_PET_ADVENTURE_COMPLETE_REQ)]
    private void Tell(Hero hero, int area)
    {
        // Changes nothing. An unknown area and an adventure that is still under way both get an
        // empty record.
        hero.Send(Answers.SC_PET_ADVENTURE_COMPLETE_ACK((Back(hero, area)?.Entry() ?? new CNetData.stPetAdventureData())));
    }

    [Request(Protocol.CS_PET_ADVENTURE_REWARD_REQ)]
    private void Collect(Hero hero, int area)
    {
        int row = 0;
        // Back gives null for an area without an adventure too, so both cases share this error
        // code, and row stays 0.
        Protocol.ErrorCode result = Back(hero, area) is { } journey
            ? Collect(hero, journey, out row)
            : Protocol.ErrorCode.ERR_STILL_PET_ADVENTURE;
        PetRequests.TellPets(hero, window: false, again: false);
        hero.Send(Answers.SC_PET_ADVENTURE_REWARD_ACK(result, true, row));
    }

    /// <summary>Collects the rewards of all finished adventures, and sends the pets out again.</summary>
    [Request(Protocol.CS_PET_ADVENTURE_RESEND_REQ)]
    private void CollectAll(Hero hero)
    {
        var results = new CNetHandler.StPetAdventureResendResultData[Most];
        // Copied to an array first, because Collect removes journeys from the character's list and
        // Begin adds new ones during the loop.
        PetJourney[] back = [.. hero.Character.Journeys.Where(journey => Back(hero, journey.Area) != null)];
        for (int i = 0; i < Most; i++)
        {
            int row = 0;
            // If the goods can't be given, the adventure stays in the list to be collected later,
            // and its pets aren't sent out again.
            bool collected = i < back.Length && Collect(hero, back[i], out row) == Protocol.ErrorCode.ERR_SUCCESS;
            if (collected)
            {
                Begin(hero, back[i].Area, back[i].Pets);
            }
            // The answer has three entries in any case; those without a finished adventure have
            // area 0 and count as not collected.
            results[i] = new() { m_nAreaIndex = i < back.Length ? back[i].Area : 0, m_isSuccess = collected, m_nRewardGroup = row };
        }
        PetRequests.TellPets(hero, window: false, again: false);
        TellAll(hero);
        hero.Send(Answers.SC_PET_ADVENTURE_RESEND_ACK(0, results));
    }

    [Request(Protocol.CS_PET_ADVENTURE_MILEAGE_REWARD_REQ)]
    private void SpendMileage(Hero hero, int rewardIndex)
    {
        PetTables tables = hero.Zone.Data.Pets;
        bool known = tables.Mileage.TryGetValue(rewardIndex, out CGameTable.SPetAdventureMileage gift);
        // Pay receives the giving of the gift as a function, and its one result is what the client
        // is told.
        Protocol.ErrorCode result = !known ? Protocol.ErrorCode.ERR_NO_PET_ADVENTURE_MILEAGE
            : hero.Pay(EPropertType.ADVENTURE_MILEAGE, tables.Config.MileageUse, () =>
                hero.Bag.Give(new Goods((uint)gift.ItemID, gift.ItemCount)));
        hero.Send(Answers.SC_PET_ADVENTURE_MILEAGE_REWARD_ACK(result));
    }

    /// <summary>
    /// Finds an adventure that counts as finished, with allowance for a client whose clock is
    /// ahead: at time 1000, an end of 1002 is accepted and 1003 isn't.
    /// </summary>
    private static PetJourney? Back(Hero hero, int area) =>
        hero.Character.Journeys.Find(journey => journey.Area == area && journey.End <= ServerClock.Now + Early);

    /// <summary>
    /// Gives the goods first and returns at once if that is refused, so that experience, mileage
    /// and the journey itself stay as they were. The key of the reward row is set even then.
    /// </summary>
    private static Protocol.ErrorCode Collect(Hero hero, PetJourney journey, out int key)
    {
        PetTables tables = hero.Zone.Data.Pets;
        (key, CGameTable.SPetAdventureReward row) = tables.Rewards.First(reward => reward.Value.RewardGroupID == journey.RewardGroup);
        // The reward row has three fixed columns, in which item 0 means that the column is empty.
        Goods[] places = [new((uint)row.RewardItem1, row.RewardCount1), new((uint)row.RewardItem2, row.RewardCount2),
            new((uint)row.RewardItem3, row.RewardCount3)];
        List<Goods> things = [.. places.Where(static goods => goods.Index != 0)];
        Protocol.ErrorCode result = hero.Bag.Give(things);
        if (result != Protocol.ErrorCode.ERR_SUCCESS)
        {
            return result;
        }
        uint[] pets = [.. journey.Pets.Where(static pet => pet != 0).Select(static pet => (uint)pet)];
        foreach (uint pet in pets)
        {
            PetRequests.Learn(tables, hero.Character.Companions[pet], (uint)row.RewardPetExp);
        }
        // Mileage stops at the configured maximum. With room for 15, three pets add 15 instead of
        // 30, and the rest is lost.
        long room = tables.Config.MileageMax - hero.Purse[EPropertType.ADVENTURE_MILEAGE];
        hero.Purse.Add(EPropertType.ADVENTURE_MILEAGE, Math.Min(pets.Length * MileageEach, room));
        hero.Character.Journeys.Remove(journey);
        Return(hero, journey);
        hero.Zone.World.Get<GuildRaceRequests>().Score(hero, GuildRaceRequests.Deed.Adventure);
        return result;
    }

    private static void Answer(Hero hero, Func<Protocol.ErrorCode, CNetMsg> say, bool done) =>
        hero.Send(say(done ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_NOT_PET_ADVENTURE));
}
