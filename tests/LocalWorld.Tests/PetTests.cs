/*
 * Checks the rules for pets against a running test world, from fusing and adventures to skills,
 * orbs and saving. xUnit makes a new instance for each test case, so each one gets a world of its
 * own from "keeper" and may change its character freely. A typical test enters with a
 * LocalWorldPlayer, prepares the Hero behind it directly, sends a request, and compares the answer
 * and the character's state. Fields of a message are read in sequence, so the order of the GetInt
 * calls matters. The helpers at the end hold the layout of requests that several steps share.
 */
using System.Text.Json;
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>Pets.</summary>
public sealed class PetTests : IDisposable
{
    /// <summary>
    /// Keys of Character.Companions. As int constants they suit the int fields of messages and
    /// still convert implicitly to the uint keys, but an int parameter of a theory needs a cast.
    /// The number 4 is left out here.
    /// </summary>
    private const int Newt = 1, Otter = 2, Heron = 3, Snail = 5, Moth = 6, Frog = 7;
    private readonly TestWorld _world = new("keeper");

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// Four pets become one, so 8 give 2, and 6 is refused because it isn't a multiple of four.
    /// Neither is 9, but it expects the error about the card, so the check for spare pets has to
    /// decide first. -4 would pass a mere test for multiples and has to be refused as well.
    /// </summary>
    [Theory]
    [InlineData(Newt, 8, 0)]
    [InlineData(Newt, 9, (int)Protocol.ErrorCode.ERR_INVALID_PETCOMPOSE_CARD)] // one pet of each kind always remains
    [InlineData(Newt, 6, (int)Protocol.ErrorCode.ERR_INVALID_PETCOMPOSE_CONDITION)]
    [InlineData(Newt, -4, (int)Protocol.ErrorCode.ERR_INVALID_PETCOMPOSE_CARD)]
    [InlineData(4, 4, (int)Protocol.ErrorCode.ERR_INVALID_PETCOMPOSE_CARD)] // the player never had this pet
    public void OnlySparePetsAreFused(int pet, int count, int result)
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        player.Send(Protocol.CS_PET_COMPOSE_REQ, msg => Add(msg, (int)PetPickType.Fusion, 1, pet, count));
        CNetMsg answer = player.Expect(Protocol.SC_PET_COMPOSE_ACK);
        // Tuple elements are evaluated from left to right, so these calls read the result, the
        // type and the number of new pets in that order. After an error the number has to be 0.
        Assert.Equal((result, (int)PetPickType.Fusion, result == 0 ? count / 4 : 0), (answer.GetInt(), answer.GetInt(), answer.GetInt()));
    }

    /// <summary>New players paid for pets that they already had, or that were still waiting for their decision.</summary>
    [Fact]
    public void TheFirstPetsThatArePaidForAreNew()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        Hero hero = player.Hero;
        // Each basket starts again with only the Newt and no open offers. A draw that repeats a
        // pet only sometimes could pass one round, but hardly twenty.
        for (int basket = 0; basket < 20; basket++)
        {
            hero.Character.Companions = new() { [Newt] = new Pet() };
            hero.Character.PetOffers.Clear();
            // Each opening has to add one kind to those that are owned or on offer, so their union
            // grows from the Newt alone to 2, 3 and 4. The Newt's Count has to stay 0, because a
            // second Newt would not be new.
            for (int kinds = 2; kinds <= 4; kinds++)
            {
                PetGainRequests.Open(hero, new CGameTable.SStoreDataInMoney { Pet_Pick_Count = 1 }, 1);
                Assert.Equal((0, kinds),
                    (hero.Character.Companions[Newt].Count,
                        hero.Character.Companions.Keys.Union(hero.Character.PetOffers.Select(static offer => offer.Pet)).Count()));
            }
        }
    }

    [Fact]
    public void PetsTravelAndBringSomethingBack()
    {
        // The saved character already has adventures: area 1 is taken, and the Otter is bound to
        // one. The refused requests must leave area 2 free, since a later one has to succeed
        // there.
        using var player = new LocalWorldPlayer(_world).Enter();
        Assert.Equal((int)Protocol.ErrorCode.ERR_ALREADY_PET_ADVENTURE_AREA, Send(player, 1, Heron, 0, 0));
        // the pet is back, but its reward wasn't collected
        Assert.Equal((int)Protocol.ErrorCode.ERR_ALREADY_USE_PET, Send(player, 2, Otter, 0, 0));
        Assert.Equal((int)Protocol.ErrorCode.ERR_DUPLICATE_PET_SLOT, Send(player, 2, Moth, Moth, 0));
        Assert.Equal((int)Protocol.ErrorCode.ERR_INVALID_PET_ADVENTURE_GRADE, Send(player, 3, Snail, 0, 0));
        // The Moth is out when it is sent away, so the start has to clear LastPet, and the summons
        // below has to fail.
        player.Hero.Character.LastPet = Moth;
        Assert.Equal(0, Send(player, 2, Moth, Frog, 0));
        Assert.Equal(0u, player.Hero.Character.LastPet); // the pet can't be at two places
        player.Send(Protocol.CS_PET_SUMMON_REQ, static msg => msg.Add(Moth));
        Assert.Equal((int)Protocol.ErrorCode.ERR_ALREADY_USE_PET, player.Expect(Protocol.SC_PET_SUMMON_ACK).GetInt());
        Assert.Equal((int)Protocol.ErrorCode.ERR_STILL_PET_ADVENTURE, Collect(player, 2));
        // This command brings the pets home at once. After it, the pet that was out is restored,
        // cancelling comes too late, and the reward that was refused a moment ago can be
        // collected.
        _world.Answers.Run("home");
        player.Expect(Protocol.SC_PET_ADVENTURE_LIST_ACK);
        Assert.Equal((uint)Moth, player.Hero.Character.LastPet);
        player.Send(Protocol.CS_PET_ADVENTURE_CANCEL_REQ, static msg => msg.Add(2)); // the pets were already back when the request arrived
        Assert.NotEqual(0, player.Expect(Protocol.SC_PET_ADVENTURE_CANCEL_ACK).GetInt());
        Assert.Equal(0, Collect(player, 2));
        Assert.Contains(player.Seen, static msg => msg.MsgID is Protocol.SC_ITEM_ADD_ACK or Protocol.SC_ITEM_CHANGE_ACK);
    }

    /// <summary>An hour's adventure gave no better rewards than a minute's.</summary>
    [Fact]
    public void FartherWaysHaveTalesOfTheirOwnAndTeachMore()
    {
        PetTables tables = _world.World.Data!.Pets;
        // The highest pet experience that an episode of each area can give, from the shortest area
        // to the longest. Max throws for an area without episodes, and First for an episode
        // without a reward, so gaps in the tables fail the test too.
        int[] taught = [.. tables.Areas.Values.OrderBy(static area => area.BaseTime)
            .Select(area => tables.Episodes.Where(episode => episode.EpisodeGroup == area.EpisodeGroup)
                .Max(episode => tables.Rewards.Values.First(reward => reward.RewardGroupID == episode.RewardGroup).RewardPetExp))];
        // This holds only if the values rise strictly: 10, 20, 20 would lose one to Distinct, and
        // 10, 30, 20 would be reordered.
        Assert.Equal(taught.Distinct().Order(), taught);
    }

    /// <summary>Each pet has a skill of its own, and may have another one from a book.</summary>
    [Theory]
    [InlineData(Moth, 0, false, true)]
    [InlineData(Otter, 0, true, false)]
    [InlineData(Moth, 2, true, true)]
    public void APetHelpsItsOwnerAndNotTheEnemy(int pet, int learnt, bool helpsOwner, bool hindersEnemy)
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        Hero hero = player.Hero;
        Monster enemy = hero.Zone.Entities.OfType<Monster>().First();
        hero.Character.LastPet = (uint)pet;
        // Sets the learnt skill without a book; 0 leaves the pet with only its own. The Moth's own
        // skill works on the enemy, so with skill 2 added it has to affect both sides.
        hero.Character.Companions[(uint)pet].Skill = learnt;
        // One call need not have an effect, so many are made. This also gives an effect on the
        // wrong side ample chance to show.
        for (int blow = 0; blow < 500; blow++)
        {
            _world.World.Get<PetRequests>().Help(hero, enemy);
        }
        Assert.Equal((helpsOwner, hindersEnemy), (hero.Effects.Buffs.Any(), enemy.Effects.Buffs.Any()));
    }

    /// <summary>All pets can learn from books, and their skills grow, as the texts say. That includes the first pet.</summary>
    [Fact]
    public void EveryPetReadsAndItsSkillGrowsWhenItsOwnerIsTold()
    {
        const uint Whistling = Known.WhistlingForBeginners;
        using var player = new LocalWorldPlayer(_world).Enter();
        player.Send(Protocol.CS_PET_LEARN_SKILL_REQ, msg =>
        {
            msg.Add((uint)Newt);
            msg.Add(player.Hero.Character.Bag.Find(static thing => thing.Index == Whistling)!.Uid);
        });
        Assert.Equal(0, player.Expect(Protocol.SC_PET_LEARN_SKILL_ACK).GetInt());
        CGameTable.SPetSkill skill = player.Hero.Zone.Data.Pets.Skills[(uint)player.Hero.Character.Companions[Newt].Skill];
        // Compares 15 with 14 and 25 with 24, so a better band has to begin exactly at these
        // levels.
        Assert.All([15, 25], level => Assert.True(PetTexts.Band(skill, level).PetSkillRate > PetTexts.Band(skill, level - 1).PetSkillRate));
    }

    /// <summary>Books often taught a skill that the pet already had.</summary>
    [Fact]
    public void ABookTeachesWhatAPetCannotDoYet()
    {
        const uint Whistling = Known.WhistlingForBeginners;
        using var player = new LocalWorldPlayer(_world).Enter();
        Belonging book = player.Hero.Character.Bag.Find(static thing => thing.Index == Whistling)!;
        // Thirty copies for 29 readings, so the stack isn't used up and the same Uid can be sent
        // each time.
        book.Count = 30;
        HashSet<uint> learnt = [];
        for (int read = 1; read < 30; read++)
        {
            int before = player.Hero.Character.Companions[Newt].Skill;
            player.Send(Protocol.CS_PET_LEARN_SKILL_REQ, msg => { msg.Add((uint)Newt); msg.Add(book.Uid); });
            Assert.Equal(0, player.Expect(Protocol.SC_PET_LEARN_SKILL_ACK).GetInt());
            Assert.NotEqual(before, player.Hero.Character.Companions[Newt].Skill);
            learnt.Add((uint)player.Hero.Character.Companions[Newt].Skill);
        }
        // The pet has its base skill anyway, so a book that taught it would be wasted. The set
        // holds the results of all readings, because a single one would prove little.
        Assert.DoesNotContain(player.Hero.Zone.Data.Pets.Kinds[Newt].PetBaseSkillID, learnt);
    }

    /// <summary>Players were only told about a new form at the next login.</summary>
    [Fact]
    public void AFormIsTaughtAsSoonAsThePetHasGrown()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        Hero hero = player.Hero;
        Pet pet = hero.Character.Companions[Otter];
        // With the experience listed for level 9, the Otter has no form yet, and the first notice
        // says 0. The hundred kills below, of the monster that gives the most experience, have to
        // bring the first form, and the second notice has to come without another call of
        // TellForms.
        pet.Level = 9;
        pet.Exp = hero.Zone.Data.Pets.Levels[9].Exp;
        hero.Character.LastPet = Otter;
        PetGrowthRequests.TellForms(hero);
        Assert.Equal(0, player.Expect(Protocol.SC_PET_TRANSFORM_NOTI).GetInt());
        _world.World.Get<PetRequests>()
            .Done(hero, EQuestMissionType.QMT_KILL, hero.Zone.Data.Monsters.Values.MaxBy(static row => row.Exp).Index, 100);
        Assert.Equal(1, player.Expect(Protocol.SC_PET_TRANSFORM_NOTI).GetInt());
    }

    /// <summary>A new pet replaced the one that was out, with its effects.</summary>
    [Theory]
    [InlineData(0, Newt)]
    [InlineData(Moth, Moth)]
    public void APetLeavesItsBasketForThoseWhoAreAlone(int before, int after)
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        // 0 means that no pet is out. Only then may the Newt from the basket take the place.
        player.Hero.Character.LastPet = (uint)before;
        player.Hero.Bag.Give(new Goods(Known.WarmBasket, 1));
        player.Send(Protocol.CS_ITEM_USE_REQ, msg =>
        {
            msg.Add(player.Hero.Character.Bag.Find(static thing => thing.Index == Known.WarmBasket)!.Uid);
            msg.Add(1);
        });
        // The first element waits for the answer before the second reads LastPet. In the other
        // order, the value from before the basket was opened could be read.
        Assert.Equal((0, (uint)after), (player.Expect(Protocol.SC_ITEM_USE_ACK).GetInt(), player.Hero.Character.LastPet));
    }

    [Fact]
    public void APetGoesBeyondWithAnother()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        Assert.NotEqual(0, Beyond(player, Moth, Heron, 0)); // another grade
        Assert.NotEqual(0, Beyond(player, Moth, Frog, 1)); // not the next step
        Assert.Equal((0, 0), (Beyond(player, Moth, Frog, 0), Beyond(player, Frog, Moth, 0)));
        // Null asks for the step after the one just reached. Each success uses up a spare of the
        // other pet, so the Moth has taken two Frogs when the last request is made.
        Assert.Equal((0, 0), (Beyond(player, Frog, Moth, null), Beyond(player, Moth, Frog, null)));
        Assert.NotEqual(0, Beyond(player, Moth, Frog, null)); // no spare pet is left
    }

    /// <summary>Both results have to be possible, because the window shows their chances.</summary>
    [Fact]
    public void TheFirstStepBeyondMayLeadFar()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        Dictionary<uint, Pet> mine = player.Hero.Character.Companions;
        mine[Frog].Count = 100;
        HashSet<uint> reached = [];
        for (int tries = 0; tries < 60; tries++)
        {
            // Clears the steps, so that step 0 is the next one in each attempt. An accepted
            // attempt may still leave a 0 here, so the result code doesn't tell whether anything
            // was gained.
            mine[Moth].Transcended = new uint[Pet.Steps];
            Assert.Equal(0, Beyond(player, Moth, Frog, 0));
            reached.Add(mine[Moth].Transcended[0]);
        }
        Assert.Equal([0u, 1u, 2u], reached.Order());
    }

    [Fact]
    public void AnOrbComesBackAsStrongAsItWas()
    {
        const uint Cherry = Known.CherryOrb;
        using var player = new LocalWorldPlayer(_world).Enter();
        Hero hero = player.Hero;
        // The effects belong to the orb and not to its slot. They have to be kept in Drawn while
        // it lies in the bag, and must not be drawn anew when it is put on again.
        uint[] drawn = PutOn();
        player.Send(Protocol.CS_PETORB_UNEQUIP_REQ, static msg => Add(msg, 0, 0, Frog));
        Assert.Equal(0, player.Expect(Protocol.SC_PETORB_UNEQUIP_REQ).GetInt());
        Assert.Equal(drawn, hero.Character.Bag.Find(static thing => thing.Index == Cherry)!.Drawn);
        Assert.Equal(drawn, PutOn());

        // Finds the orb in the bag at each call, so the second one doesn't depend on the Uid from
        // before.
        uint[] PutOn()
        {
            player.Send(Protocol.CS_PET_EQUIP_REQ, msg =>
            {
                msg.Add(Frog);
                msg.Add(hero.Character.Bag.Find(static thing => thing.Index == Cherry)!.Uid);
            });
            Assert.Equal(0, player.Expect(Protocol.SC_PET_EQUIP_ACK).GetInt());
            return hero.Character.Companions[Frog].Orbs[0]!.Effects;
        }
    }

    [Fact]
    public void PetsThatWaitToBeKeptAreRememberedTheNextDay()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        // Put straight into the character's list, as if left over from an earlier visit. Only the
        // first mark in the message is examined below, so the order of the marks matters.
        player.Hero.Character.PetOffers.Add(new PetOffer { Key = 1, Pet = Heron });
        player.Send(Protocol.CS_PLAYER_LOAD_FIRST_CALL_REQ);
        player.Expect(Protocol.SC_PLAYER_RED_BULLET_MARK_ACK,
            static msg => msg.GetList<CNetData.CRedBullet>()[0] is { nMenuType: 16, nCount: 1 });
    }

    [Fact]
    public void PetsAreSavedWhole()
    {
        // A member that got lost in saving would go unnoticed if it had its default value here.
        // Whatever else a Pet has to keep should therefore get a distinct value in this object.
        var moth = new Pet { Level = 50, Count = 2, Transcended = [2, 1, 0], Orbs = { [3] = new WornOrb { Index = 20153 } } };
        var character = new Character { Companions = { [Moth] = moth }, PetPlaces = { [1] = Moth } };
        Character read = JsonSerializer.Deserialize<Character>(JsonSerializer.Serialize(character))!;
        Assert.Equivalent(character.Companions[Moth], read.Companions[Moth], strict: true);
        Assert.Equal((uint)Moth, read.PetPlaces[1]);
    }

    /// <summary>
    /// Writes ints in the given order, which has to be the layout of the request. Fields of other
    /// types, such as a bool or a Uid, need their own msg.Add in between.
    /// </summary>
    private static void Add(CNetMsg msg, params ReadOnlySpan<int> values)
    {
        foreach (int value in values)
        {
            msg.Add(value);
        }
    }

    /// <summary>
    /// Places without a pet are sent as 0. The result is the error code, with 0 for success.
    /// </summary>
    private static int Send(LocalWorldPlayer player, int area, int first, int second, int third)
    {
        player.Send(Protocol.CS_PET_ADVENTURE_REQ, msg => Add(msg, area, first, second, third));
        return player.Expect(Protocol.SC_PET_ADVENTURE_ACK).GetInt();
    }

    private static int Collect(LocalWorldPlayer player, int area)
    {
        player.Send(Protocol.CS_PET_ADVENTURE_REWARD_REQ, msg => msg.Add(area));
        return player.Expect(Protocol.SC_PET_ADVENTURE_REWARD_ACK).GetInt();
    }

    /// <param name="step">Number of the step; null for the next one.</param>
    private static int Beyond(LocalWorldPlayer player, int pet, int source, int? step)
    {
        // The list is requested anew at each call, so it includes a step that was just taken. Its
        // header has to be read to the end, with the number of records as the second field, before
        // GetRecords can read the pets.
        player.Send(Protocol.CS_PET_LIST_REQ, static msg => msg.Add(false));
        CNetMsg list = player.Expect(Protocol.SC_PET_LIST_ACK, static msg => msg.GetInt() == 2);
        (int _, int count, bool _, int _, int _, int _) = (list.GetInt(), list.GetInt(),
            list.GetBool(), list.GetInt(), list.GetInt(), list.GetInt());
        List<CNetData.CPetDataNet> pets = [];
        list.GetRecords(count, pets);
        // The list is searched only if no step is given. The player must own the pet then, or Find
        // returns null and the test ends with an exception.
        int next = step ?? PetRules.NextTranscendence(pets.Find(entry => entry.m_nPetIdx == pet)!.m_ListTranscend);
        player.Send(Protocol.CS_PET_TRANSCEND_REQ, msg =>
        {
            Add(msg, pet, source);
            msg.Add(false);
            msg.Add(next);
        });
        return player.Expect(Protocol.SC_PET_TRANSCEND_ACK).GetInt();
    }
}
