/*
 * Manages the pets in a character's Companions, which has one Pet for each kind with its count,
 * level, experience, skill and orbs. LastPet names the one that is out and is 0 if there is none;
 * Come and GoHome set it, while Done and Help read it to give experience and to use skills. The
 * request handlers check first, change the character only on success, and send a result. After a
 * new level, PetGrowthRequests.TellForms has to follow, because forms depend on levels.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>A character's pets: new ones, the one that is out, and their growth.</summary>
internal sealed partial class PetRequests(World world) : Requests(world)
{
    /// <summary>
    /// Places are numbered from 1 to this number. In a request, -1 takes the pet off its place.
    /// </summary>
    private const int Favourites = 2;

    /// <summary>The pet gets a creature's experience, divided by this number.</summary>
    private const int ExpDivisor = 10;

    /// <summary>
    /// Zone time at which a skill may be used again. The key has no pet in it, so two pets of a
    /// hero with the same skill share the rest.
    /// </summary>
    private readonly Dictionary<(uint Hero, uint Skill), double> _skillRests = [];

    /// <summary>Gives the pet of a basket. It comes out at once, unless a letter explains how to call it.</summary>
    public Protocol.ErrorCode Adopt(Hero hero, uint card)
    {
        // Only the first thing in the box counts, and its index is the pet. An unknown card and an
        // empty box are both refused.
        if (hero.Zone.Data.Boxes.GetValueOrDefault(card) is not { Holds: [var pet, ..] })
        {
            return Protocol.ErrorCode.ERR_NO_USE_ITEM;
        }
        // This has to be asked before Gain, which adds the kind. The letter therefore comes only
        // with the first pet of a kind.
        if (!hero.Character.Companions.ContainsKey(pet.Index) && hero.Zone.Data.LetterWith(card) is { } letter)
        {
            World.Get<PostRequests>().Send(hero, hero.Zone.Data.Letter(letter, 0));
        }
        Gain(hero, [pet.Index]);
        hero.Send(Answers.SC_PET_CHANGE_ADD_CNT_ACK([new CNetData.CPetCnt { m_nPetIdx = pet.Index, m_nCnt = 1 }]));
        // A quest decides this, not the letter: while one asks for a summoned pet, the new pet
        // stays at home until the player calls it.
        if (!QuestRequests.Asks(hero, EQuestMissionType.QMT_PET_SUMMON_CNT))
        {
            ComeUnlessAnother(hero, pet.Index);
        }
        return Protocol.ErrorCode.ERR_SUCCESS;
    }

    /// <summary>Lets a pet come out, unless another one is out or has just been sent home.</summary>
    public void ComeUnlessAnother(Hero hero, uint index)
    {
        // Come would answer with an error during the rest, whereas this stays silent.
        if (hero.Character.LastPet == 0 && hero.Zone.Time >= hero.PetRestsUntil)
        {
            Come(hero, index);
        }
    }

    /// <summary>Adds pets. New kinds are announced, and may complete a collection.</summary>
    public static void Gain(Hero hero, IReadOnlyList<uint> pets)
    {
        Dictionary<uint, Pet> mine = hero.Character.Companions;
        // Complete is evaluated lazily, so its result has to be fixed in an array before the pets
        // are added. Otherwise both lists would show the state afterwards, and no collection would
        // ever look new.
        int[] before = [.. Complete(hero)];
        // Also taken before the loop. For two pets of an unknown kind 5, the news is a single 5,
        // while its Count goes up by 2.
        uint[] news = [.. pets.Where(pet => !mine.ContainsKey(pet)).Distinct()];
        foreach (uint pet in pets)
        {
            // Does nothing for a kind that is already there, so that pet keeps its level, skill
            // and orbs, and only the count rises.
            mine.TryAdd(pet, new Pet());
            mine[pet].Count++;
        }
        if (news.Length > 0)
        {
            hero.Send(Answers.SC_PET_ADD_ACK([.. news]));
            GoalRequests.Done(hero, EAchieveType.ACH_PET_REGISTER, news.Length);
        }
        TellCounts(hero, pets);
        int[] complete = [.. Complete(hero).Except(before)];
        foreach (int collection in complete)
        {
            hero.Send(Answers.SC_PET_COLLECTION_ACK((uint)collection));
        }
        if (complete.Length > 0)
        {
            hero.Refresh();
        }
    }

    /// <summary>
    /// Each pet named here has to be in Companions already, or the lookup throws. Kinds named twice
    /// are sent once.
    /// </summary>
    public static void TellCounts(Hero hero, IEnumerable<uint> pets)
    {
        uint[] changed = [.. pets.Distinct()];
        hero.Send(Answers.SC_PET_CHANGE_CNT_ACK([.. changed.Select(pet => new CNetData.CPetCnt
        {
            m_nPetIdx = pet,
            m_nCnt = hero.Character.Companions[pet].Count,
        })]));
    }

    /// <summary>Sends everything about the player's pets, because clients don't ask for all of it.</summary>
    public static void TellAll(Hero hero)
    {
        TellPets(hero, window: false, again: false);
        // pets without orbs are sent, too, because the message about a removed orb may have been lost
        hero.Send(Answers.SC_PET_EQUIP_LIST_ACK([.. hero.Character.Companions.Select(static pet => pet.Value.OrbEntry(pet.Key))]));
        hero.Send(Answers.SC_PET_COLLECTION_LIST_ACK([.. Complete(hero).Select(static collection => (uint)collection)]));
        PetGrowthRequests.TellForms(hero);
        JourneyRequests.TellAll(hero);
    }

    /// <param name="again">Whether only one of the pets has changed.</param>
    public static void TellPets(Hero hero, bool window, bool again)
    {
        const int Last = 2;
        // The list takes two messages of the same type: one with nothing but 0, then one that
        // starts with Last and holds all pets, even if only one has changed. The client reads the
        // fields in the order in which they are added, so the count has to stand before the
        // entries.
        var clear = new CNetMsg(Protocol.SC_PET_LIST_ACK);
        clear.Add(0);
        hero.Send(clear);
        var msg = new CNetMsg(Protocol.SC_PET_LIST_ACK);
        msg.Add(Last);
        msg.Add(hero.Character.Companions.Count);
        msg.Add(window);
        Array.ForEach(hero.Character.PetFailures, msg.Add);
        foreach ((uint index, Pet pet) in hero.Character.Companions)
        {
            pet.Entry(index).Add(msg);
        }
        msg.Add(again ? 1 : 0);
        hero.Send(msg);
    }

    /// <summary>Gives the pet that is out experience for a beaten creature.</summary>
    public override void Done(Hero hero, EQuestMissionType deed, uint which, int count)
    {
        uint index = hero.Character.LastPet;
        PetTables tables = hero.Zone.Data.Pets;
        // With no pet out, the index is 0, which is not found in Companions, so nothing happens.
        if (deed != EQuestMissionType.QMT_KILL
            || !hero.Character.Companions.TryGetValue(index, out Pet? pet)
            || !hero.Zone.Data.Monsters.TryGetValue(which, out CGameTable.SMonsterData fallen))
        {
            return;
        }
        // Multiplied before it is divided, and the fraction is dropped: 3 creatures of 25
        // experience make 75, and the pet gets 7. A total below 10 gives nothing.
        if (Learn(tables, pet, (uint)(fallen.Exp * count / ExpDivisor)))
        {
            hero.Send(Answers.SC_PET_LEVELUP_ACK(hero.Id, index, pet.Level, pet.Skill != 0));
            PetGrowthRequests.TellForms(hero); // the new level may have unlocked a form
        }
    }

    /// <summary>Adds experience. True if the pet has reached a new level.</summary>
    public static bool Learn(PetTables tables, Pet pet, uint exp)
    {
        int before = pet.Level;
        pet.Exp += exp;
        // Exp is a running total that isn't reduced by a new level, and each row holds the total
        // its level needs. If levels 2 and 3 need 100 and 250, a pet of level 1 that goes from 90
        // to 290 rises twice. The loop ends at the last row of the table.
        while (tables.Levels.TryGetValue(pet.Level + 1, out CGameTable.SPetLevel next) && pet.Exp >= next.Exp)
        {
            pet.Level++;
        }
        return pet.Level > before;
    }

    /// <summary>Lets the pet use its skills while its owner fights: buffs on the owner, and others on the enemy.</summary>
    public void Help(Hero hero, Fighter enemy)
    {
        uint index = hero.Character.LastPet;
        if (hero.Character.Companions.TryGetValue(index, out Pet? pet))
        {
            // Each of the two skills has its own roll and its own rest, so both may work in the
            // same call.
            Use(hero, enemy, index, pet.Level, hero.Zone.Data.Pets.Kinds[index].PetBaseSkillID);
            Use(hero, enemy, index, pet.Level, (uint)pet.Skill); // the skill from a book, in addition to the pet's own
        }
    }

    private void Use(Hero hero, Fighter enemy, uint pet, int level, uint skill)
    {
        const int Certain = 10_000;
        const double Milliseconds = 1000;
        // The roll comes last, after the rest, the skill's row and the band for the pet's level
        // have been checked. A rate of 2500 means 25 %. A failed roll starts no rest, so the next
        // call may try again at once.
        if (_skillRests.GetValueOrDefault((hero.Id, skill)) <= hero.Zone.Time
            && hero.Zone.Data.Pets.Skills.TryGetValue(skill, out CGameTable.SPetSkill row)
            && row.SkillData.Find(band => band.PetSkillMinLevel <= level && level <= band.PetSkillMaxLevel) is { PetSkillRate: > 0 } band
            && hero.Zone.Luck.Next(Certain) < band.PetSkillRate)
        {
            // The table has milliseconds and the zone counts seconds: a cooldown of 5000 at time
            // 100 ends at 105.
            _skillRests[(hero.Id, skill)] = hero.Zone.Time + band.PetSkillCoolTime / Milliseconds;
            hero.Zone.Tell(hero, Answers.SC_PET_USESKILL_ACK(hero.Id, pet, skill));
            // Only effects of type BT_BUFF go to the owner, all others to the enemy.
            Fighter touched = hero.Zone.Data.Buffs.GetValueOrDefault(row.PetBuffId).Buff_Type == EBuffType.BT_BUFF ? hero : enemy;
            touched.Effects.Add(row.PetBuffId);
        }
    }

    /// <summary>
    /// A collection is complete when each of its kinds is in Companions; how many of a kind are
    /// left doesn't matter. The query runs anew at each enumeration, so callers that compare states
    /// have to copy the result.
    /// </summary>
    private static IEnumerable<int> Complete(Hero hero) =>
        hero.Zone.Data.Pets.Collections
            .Where(collection => collection.Value.ListPetIdx.TrueForAll(hero.Character.Companions.ContainsKey))
            .Select(static collection => collection.Key);

    [Request(Protocol.CS_PET_LIST_REQ)]
    private void List(Hero hero, bool wanted) => TellPets(hero, wanted, again: false);

    [Request(Protocol.CS_PET_FAVORITE_LIST_REQ)]
    private void ListFavourites(Hero hero)
    {
        var answer = new CNetMsg(Protocol.SC_PET_FAVORITE_LIST_ACK);
        answer.Add(hero.Character.PetPlaces.Count);
        foreach ((int place, uint index) in hero.Character.PetPlaces)
        {
            // Relies on Favour, which gives a place only to pets in Companions.
            Pet pet = hero.Character.Companions[index];
            new CNetData.CPetFavorite
            {
                m_nPetIdx = index,
                m_nSlot = place,
                m_nSkillId = pet.Skill,
                m_nLevel = pet.Level,
                m_nExp = pet.Exp,
            }.Add(answer);
            // Tells whether the set in use has any orb. This flag follows the entry of each pet,
            // outside of CPetFavorite.
            answer.Add(pet.Orbs.Skip(SetOf(hero, pet) * Pet.Places).Take(Pet.Places).Any(static orb => orb != null));
        }
        hero.Send(answer);
    }

    /// <summary>The set of orbs that works. It follows the character's set of equipment, once the pet has its second set.</summary>
    public static int SetOf(Hero hero, Pet pet) => pet.UsesSetB ? hero.Character.WornSet : 0;

    [Request(Protocol.CS_PET_SUMMON_REQ)]
    private void Come(Hero hero, uint index)
    {
        Pet? pet = hero.Character.Companions.GetValueOrDefault(index);
        // A pet on a journey whose end hasn't been told yet can't come out, and neither can any
        // pet during the rest that SendHome starts.
        Protocol.ErrorCode result = pet == null ? Protocol.ErrorCode.ERR_NO_PET
            : hero.Character.Journeys.Exists(journey => !journey.IsTold && journey.Pets.Contains((int)index))
                ? Protocol.ErrorCode.ERR_ALREADY_USE_PET
            : hero.Zone.Time < hero.PetRestsUntil ? Protocol.ErrorCode.ERR_DELAY_TIME : Protocol.ErrorCode.ERR_SUCCESS;
        // This short form goes to the neighbours, and to the player if the request fails. On
        // success the player gets a longer one with the orbs instead.
        CNetMsg mine = Answers.SC_PET_SUMMON_ACK(result, hero.Id, index, pet?.Level ?? 0);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            // A pet that was out before is simply replaced, without GoHome and without a rest.
            hero.Character.LastPet = index;
            hero.Zone.Tell(hero, mine, except: hero);
            mine = Answers.SC_PET_SUMMON_ACK(result, hero.Id, index, pet!.Level, pet.OrbEntry(index));
        }
        hero.Send(mine);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            hero.Refresh();
            World.Get<Field>().Tell(hero, EQuestMissionType.QMT_PET_SUMMON_CNT, index);
        }
    }

    [Request(Protocol.CS_PET_SUMMON_CANCEL_REQ)]
    private void SendHome(Hero hero)
    {
        GoHome(hero);
        // Only the player's own request starts the rest. After a direct call of GoHome, a pet may
        // come out again at once.
        hero.PetRestsUntil = hero.Zone.Time + hero.Zone.Data.Config.PetSummon_CoolTime;
    }

    public static void GoHome(Hero hero)
    {
        // Has to be sent before LastPet is cleared, because it names the pet that leaves.
        hero.Zone.Tell(hero, Answers.SC_PET_SUMMON_CANCEL_ACK(0, hero.Id, hero.Character.LastPet));
        hero.Character.LastPet = 0;
        hero.Refresh();
    }

    [Request(Protocol.CS_PET_LOCK_REQ)]
    private void Lock(Hero hero, uint index)
    {
        Pet? pet = hero.Character.Companions.GetValueOrDefault(index);
        if (pet != null)
        {
            // The request doesn't say which state is wanted, so each one flips it, and the answer
            // reports the new state.
            pet.Locked = !pet.Locked;
        }
        Protocol.ErrorCode result = pet == null ? Protocol.ErrorCode.ERR_NO_PET : Protocol.ErrorCode.ERR_SUCCESS;
        hero.Send(Answers.SC_PET_LOCK_ACK(result, index,
            pet is { Locked: true } ? CNetData.CPetDataNet.Locked : CNetData.CPetDataNet.Unlocked));
    }

    /// <summary>Puts a pet on a favourite's place. If that is taken, the two pets change places.</summary>
    [Request(Protocol.CS_PET_FAVORITE_REQ)]
    private void Favour(Hero hero, uint index, int place)
    {
        SortedDictionary<int, uint> places = hero.Character.PetPlaces;
        Protocol.ErrorCode result = !hero.Character.Companions.ContainsKey(index) ? Protocol.ErrorCode.ERR_NO_PET
            : place is not (-1 or (>= 1 and <= Favourites)) ? Protocol.ErrorCode.ERR_INVALID_PETFAVSLOT : Protocol.ErrorCode.ERR_SUCCESS;
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            // For a pet without a place, this finds an empty entry with key 0, which is no valid
            // place. Removing 0 then does nothing.
            int before = places.FirstOrDefault(entry => entry.Value == index).Key;
            places.Remove(before);
            if (place > 0)
            {
                // With A on 1 and B on 2, moving A to 2 puts B on 1. If A had no place before, B
                // just loses its own. If A is already on the wanted place, the removal above has
                // emptied it, and A is put back.
                if (before != 0 && places.TryGetValue(place, out uint other))
                {
                    places[before] = other;
                }
                places[place] = index;
            }
        }
        hero.Send(Answers.SC_PET_FAVORITE_ACK(result, index, place));
    }

    /// <summary>Teaches a pet a random skill of a book, but never its own basic skill.</summary>
    [Request(Protocol.CS_PET_LEARN_SKILL_REQ)]
    private void Read(Hero hero, uint index, ulong itemUid)
    {
        Belonging? book = hero.Character.Find(itemUid);
        PetTables tables = hero.Zone.Data.Pets;
        Pet? pet = hero.Character.Companions.GetValueOrDefault(index);
        var row = book == null ? null : hero.Zone.Data.Items.GetValueOrDefault(book.Index) as CGameTable.ItemDataMaterial;
        // Without a proper book, the group is empty and its list null, which leads to an empty
        // list of skills and a refusal below.
        CGameTable.SPetSkillGroup group = row == null ? default : tables.SkillGroups.GetValueOrDefault(row.PetSkillGroup_Id);
        // The skill that the pet has from an earlier book is left out as well, so a book always
        // changes something.
        List<CGameTable.SPetSkillGroupData> skills = [.. (group.SkillData ?? [])
            .Where(skill => tables.Skills.ContainsKey(skill.PetSkillID)
                && skill.PetSkillID != tables.Kinds.GetValueOrDefault(index).PetBaseSkillID && skill.PetSkillID != pet?.Skill)];
        Protocol.ErrorCode result = pet == null ? Protocol.ErrorCode.ERR_NO_PET
            : book == null ? Protocol.ErrorCode.ERR_INVALID_ITEM
            : book.Locked ? Protocol.ErrorCode.ERR_IS_SAFELOCK_ITEM
            : pet.Level < hero.Zone.Data.Config.Pet_Skill_Learn_Level ? Protocol.ErrorCode.ERR_INVALID_PETLEVEL_LEARNSKILL
            : skills.Count == 0 || tables.Kinds[index].Grade < group.Grade ? Protocol.ErrorCode.ERR_NO_PETSKILLGROUP
            : Protocol.ErrorCode.ERR_SUCCESS;
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            hero.Bag.Take(book!, 1);
            // A weighted draw: the rates are subtracted one by one until the number falls below 0.
            // With rates 30, 50 and 20 and a draw of 45, the first leaves 15 and the second -35,
            // so the second skill is taken. The draw is smaller than the sum, so one is found.
            long luck = hero.Zone.Luck.NextInt64(skills.Sum(static skill => skill.PetSkillRate));
            pet!.Skill = (int)skills.First(skill => (luck -= skill.PetSkillRate) < 0).PetSkillID;
        }
        hero.Send(Answers.SC_PET_LEARN_SKILL_ACK(result, index, pet?.Skill ?? 0));
    }

    /// <summary>Raises a pet directly to a level. The price is the sum of all steps.</summary>
    [Request(Protocol.CS_PET_LEVEL_INCREASE_REQ)]
    private void Raise(Hero hero, uint index, int level)
    {
        Dictionary<int, CGameTable.SPetLevel> levels = hero.Zone.Data.Pets.Levels;
        Pet? pet = hero.Character.Companions.GetValueOrDefault(index);
        Protocol.ErrorCode result = pet == null ? Protocol.ErrorCode.ERR_NO_PET
            : level <= pet.Level || !levels.ContainsKey(level) ? Protocol.ErrorCode.ERR_INVALID_LEVEL : Protocol.ErrorCode.ERR_SUCCESS;
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            // The row of a level holds the price of leaving it: from 3 to 6, the rows 3, 4 and 5
            // are added up. The currency of the present level's row is used for the whole sum.
            var money = (EPropertType)levels[pet!.Level].Money_Type;
            long price = Enumerable.Range(pet.Level, level - pet.Level).Sum(step => levels[step].Money_Value);
            result = hero.Pay(money, price);
            // Experience is set to the total that the new level needs, so Learn goes on from its
            // beginning.
            if (result == Protocol.ErrorCode.ERR_SUCCESS)
            {
                (pet.Level, pet.Exp) = (level, levels[level].Exp);
            }
        }
        hero.Send(Answers.SC_PET_LEVEL_INCREASE_ACK(result));
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            // The answer above carries only the result, so the new level reaches the client with
            // this list.
            TellPets(hero, window: true, again: true);
            PetGrowthRequests.TellForms(hero);
        }
    }
}
