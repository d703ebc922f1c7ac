/*
 * Tests how items, characters and tower floors grow or fail. A test builds a TestWorld of its own
 * and, where it needs a player, lets a LocalWorldPlayer enter, sends a CS_ request and reads the
 * SC_ answer. Answers are read value by value, so the order of the Get calls has to follow the
 * layout of the message, including values that are read only to be skipped. Other results come
 * from the hero, the zone or the game data directly, or from Told, which collects the item records
 * in the messages a player has seen. World.Pass moves time on where a floor's limit or a notice
 * depends on it.
 */
using Tiv.LocalWorld.Game;
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>Enchanting, crafting, salvaging, and the tower.</summary>
public sealed class GrowthTests
{
    /// <summary>
    /// These have to be constants, because an attribute such as InlineData(Coat, 7, 0) takes
    /// nothing else.
    /// </summary>
    private const uint Coat = Known.FerryCoat, ArmourScroll = Known.QuiltingScroll, Ebb = Known.EbbScroll,
        Lamplight = Known.LamplightScroll, Grass = Known.FreshSilvergrass;

    /// <summary>
    /// Traces one sword: a wrong scroll changes nothing, one scroll raises it from 0 to 1, the ebb
    /// scroll lowers it to 0 again, and the safe request takes it from there to 3.
    /// </summary>
    [Fact]
    public void UpToThreeNothingBreaksAndEveryStepIsPaid()
    {
        using var world = new TestWorld("smith");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        // The uids from this list serve for the whole test. The amounts in it are those at the
        // beginning, so later amounts are read through Changed.
        List<CNetData.CItemData> bag = player.Bag();
        ulong sword = Uid(bag, Known.FerrySword);
        // A scroll for armour doesn't fit a sword. The change of 0 shows that the refusal left the
        // level alone.
        Assert.Equal(((int)ERR_ITEM_CANNOT_ENCHANT, 0), Enchant(Uid(bag, ArmourScroll)));
        Assert.Equal((0, 1), Enchant(Uid(bag, Known.TemperingScroll)));
        // Back at level 0, the safe request below has three steps to pay for, and the sum of
        // scrolls depends on that.
        Assert.Equal((0, -1), Enchant(Uid(bag, Ebb)));

        // Asking for 4 is refused as a whole. If it climbed to 3 first, the next request and the
        // count of scrolls would come out differently.
        Assert.Equal((int)ERR_NO_ENCHANT_LEVEL, Safely(4));
        Assert.Equal(0, Safely(3));
        CNetData.CItemData scrolls = Changed(Known.TemperingScroll);
        // The bag begins with 20 scrolls: one was read for the single step and three for the way
        // from 0 to 3, so 16 are left. The refused goal of 4 must have cost none.
        Assert.Equal(20 - 1 - 3, scrolls.m_cCnt);
        Assert.Equal(3, Changed(Known.FerrySword).m_cPower);

        (int Result, int Change) Enchant(ulong scroll)
        {
            player.Send(Protocol.CS_ITEM_ENCHANT_REQ, msg => Add(msg, sword, scroll));
            CNetMsg answer = player.Expect(Protocol.SC_ITEM_ENCHANT_ACK);
            // The result is the second number of this answer. Two uids and another number follow
            // it, and the change of level is the last value read.
            answer.GetInt();
            int result = answer.GetInt();
            answer.GetUlong();
            answer.GetUlong();
            answer.GetInt();
            return (result, answer.GetInt());
        }

        int Safely(int goal)
        {
            player.Send(Protocol.CS_ITEM_ENCHANT_SAFE_REQ, msg =>
            {
                Add(msg, sword, Uid(bag, Known.TemperingScroll));
                msg.Add(goal);
            });
            // Here the result comes first, unlike in the answer to a single enchantment.
            return player.Expect(Protocol.SC_ITEM_ENCHANT_SAFE_ACK).GetInt();
        }

        // A thing that changed several times is told several times. Only the last record holds its
        // present amount and level.
        CNetData.CItemData Changed(uint index) => Told(player, Protocol.SC_ITEM_CHANGE_ACK).Last(item => item.m_item_index == index);
    }

    /// <summary>
    /// Raises several bows with one request. Above level three they can break, and the answer names
    /// the last level of each, from which the test works out how many scrolls were read.
    /// </summary>
    [Fact]
    public void OfManyThingsSomeBreakAndTheirLastLevelIsTold()
    {
        // Four bows to level 8 need at most 32 scrolls. The 20 from the beginning and the 20 given
        // below are enough, so a lack of scrolls can't end the climb.
        const int Goal = 8;
        using var world = new TestWorld("smith");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        List<CNetData.CItemData> bag = player.Bag();
        // The order counts: the answer is compared with this array bow by bow.
        ulong[] bows = [.. bag.Where(static item => item.m_item_index == 10011).Select(static item => item.m_item_uid)];
        Assert.NotEqual(0, Climb(6).GetInt()); // four bows need six scrolls each
        player.Hero.Bag.Give(new Goods(Known.TemperingScroll, 20));
        // Counted after the gift and before the climb, so the difference at the end belongs to
        // this one request.
        int scrolls = player.Hero.Bag.CountFree(Known.TemperingScroll);
        CNetMsg climbed = Climb(Goal);
        // A tuple is evaluated from left to right, so the first number read is the result and the
        // second is the count of bows.
        Assert.Equal((0, bows.Length), (climbed.GetInt(), climbed.GetInt()));
        int read = 0;
        foreach (ulong bow in bows)
        {
            // The flag says whether the bow reached the goal. The record follows also for a broken
            // bow and holds the last level it had.
            bool there = climbed.GetBool();
            CNetData.CItemData item = climbed.Get<CNetData.CItemData>();
            Assert.Equal((bow, there), (item.m_item_uid, item.m_cPower == Goal));
            // Nothing breaks up to level three, so a lower level would mean that a bow was lost
            // too early.
            Assert.InRange(item.m_cPower, 3, Goal);
            // A bow at the goal took 8 scrolls. One that broke took a scroll for each level it had
            // and one more for the failed step: with a last level of 5, that is 6.
            read += there ? Goal : item.m_cPower + 1;
        }
        // With 32, no bow would have broken before its last step. One that breaks at level 7 also
        // takes 8 scrolls, so it doesn't show in this sum.
        Assert.NotEqual(Goal * bows.Length, read);
        Assert.Equal(scrolls - read, player.Hero.Bag.CountFree(Known.TemperingScroll)); // broken items don't use any more scrolls

        // The goal is a short because the type of the argument chooses the overload of Add, and
        // with it the width of the value in the message.
        CNetMsg Climb(short goal)
        {
            player.Send(Protocol.CS_MULTI_ENCHANT_REQ, msg =>
            {
                msg.Add(goal);
                Add(msg, Uid(bag, Known.TemperingScroll), 0);
                msg.Add(bows.Length);
                Array.ForEach(bows, msg.Add);
            });
            return player.Expect(Protocol.SC_MULTI_ENCHANT_ACK);
        }
    }

    /// <summary>For a quest, only one of several scrolls used at once was counted.</summary>
    [Theory]
    [InlineData(Protocol.CS_ITEM_ENCHANT_SAFE_REQ, Protocol.SC_ITEM_ENCHANT_SAFE_ACK)]
    [InlineData(Protocol.CS_MULTI_ENCHANT_REQ, Protocol.SC_MULTI_ENCHANT_ACK)]
    public void ScrollsThatAreReadAtOnceCountEach(int request, int answer)
    {
        // Both requests raise one sword from 0 to 3 and so read three scrolls at once. The quest
        // has to count all of them.
        using var world = new TestWorld("smith");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        List<CNetData.CItemData> bag = player.Bag();
        // The quest is given and then started, and the test waits for the answer before any scroll
        // is read.
        world.Answers.Run($"quest {Known.Louder}");
        player.Send(Protocol.CS_QUEST_ING_REQ, static msg => msg.Add(Known.Louder));
        player.Expect(Protocol.SC_QUEST_ING_ACK);
        player.Send(request, msg =>
        {
            // The two requests have different layouts: the safe one has sword, scroll and goal,
            // the other one has goal, scroll, a zero, the count and then the things.
            if (request == Protocol.CS_ITEM_ENCHANT_SAFE_REQ)
            {
                Add(msg, Uid(bag, Known.FerrySword), Uid(bag, Known.TemperingScroll));
                msg.Add(3);
                return;
            }
            // Without the cast, the goal would be written as an int, and everything after it would
            // be read from the wrong place.
            msg.Add((short)3);
            Add(msg, Uid(bag, Known.TemperingScroll), 0);
            msg.Add(1);
            msg.Add(Uid(bag, Known.FerrySword));
        });
        Assert.Equal(0, player.Expect(answer).GetInt());
        Assert.Equal(EQuestState.QS_COMPLETE, player.Hero.Character.Quests.Find(static quest => quest.Index == Known.Louder)!.State);
    }

    /// <summary>
    /// Repeats the request through failures until another error ends it, and counts the grades that
    /// were gained.
    /// </summary>
    [Fact]
    public void SoulsRiseGradeByGradeUntilTheLast()
    {
        using var world = new TestWorld("smith");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        List<CNetData.CItemData> bag = player.Bag();
        player.Hero.Character.Find(Uid(bag, Known.FerrySword))!.Locked = true; // a soul never harms a thing
        int result;
        int grades = 0;
        do
        {
            player.Send(Protocol.CS_ITEM_SOUL_ENCHANT_REQ, msg => Add(msg, Uid(bag, Known.FerrySword), Uid(bag, Lamplight)));
            result = player.Expect(Protocol.SC_ITEM_SOUL_ENCHANT_ACK).GetInt();
            // A failure keeps the loop going but isn't a grade.
            grades += result == 0 ? 1 : 0;
        }
        while (result is 0 or (int)ERR_SOUL_ENCHANT_FAIL);
        // The expected error follows from the grades: after five the sword is finished, and with
        // fewer the request can't be made any more. The second value demands at least one success,
        // so a loop that ends at once doesn't pass.
        Assert.Equal((grades == 5 ? (int)ERR_ALREADY_SOUL_ENCHANT : (int)ERR_ITEM_CANNOT_ENCHANT, true), (result, grades is > 0 and <= 5));
        Assert.Equal(grades,
            Told(player, Protocol.SC_ITEM_CHANGE_ACK).Last(static item => item.m_item_index == Known.FerrySword).m_bSoulEnchant);
    }

    /// <summary>
    /// Checks that the level table has no gaps or overlaps for class 2, and that recounting the
    /// experience of a character leaves them at their level.
    /// </summary>
    [Fact]
    public void EachLevelBeginsWhereTheLastEndsAlsoForWhoRoseWhenLevelsTookLess()
    {
        using var world = new TestWorld("smith");
        GameData data = world.World.Data!;
        // The condition asks for the following level, so the last row is only read as the end of
        // the one before it.
        for (int level = 1; data.HasLevel(2, level + 1); level++)
        {
            Assert.Equal(data.Level(2, level + 1).Exp, data.Level(2, level).Exp + data.Level(2, level).Lv_Up_Need_Exp);
        }
        var early = new Character { Class = 2, Level = 20, Exp = 79_800 };
        // Recount changes the character itself. The next line reads the new experience and has to
        // arrive at level 20 again, so nobody falls to a lower level.
        ChangedLevels.Recount(early, null, data.LevelSums[early.Class]);
        Assert.Equal(20, data.LevelAt(early.Class, early.Exp));
    }

    [Fact]
    public void EveryWrittenCharacterHasALevelThatExists()
    {
        using var world = new TestWorld("smith");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        GameData data = player.Hero.Zone.Data;
        // The written values are texts, so one that isn't a number fails in int.Parse. The key is
        // the message of the assertion and names the character concerned.
        Assert.All(data.Characters,
            written => Assert.True(data.HasLevel(int.Parse(written.Value["Class"]), int.Parse(written.Value["Level"])), written.Key));
    }

    /// <summary>
    /// Five steps stored with a value of 22 have to give the 150 health that five steps are worth
    /// now. The count decides, and not the stored value.
    /// </summary>
    [Fact]
    public void ImprintsFromWhenStepsGaveLessAreWorthAsMuchAsNewOnes()
    {
        const int Health = 4, HealthOfFive = 150;
        using var world = new TestWorld("smith");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        Hero hero = player.Hero;
        int before = hero.MaxHealth;
        hero.Character.Growth.Imprints[Health] = new Imprint { Count = 5, Value = 22 };
        // The imprint is written into the character directly, so a second hero is built from the
        // same character to have it counted in.
        Assert.Equal(before + HealthOfFive, new Hero(hero.Session, hero.Account, hero.Character, hero.Zone.Data, 0).MaxHealth);
    }

    /// <summary>
    /// Goes through crafting, salvaging gear and salvaging runes with one bag. The steps build on
    /// each other: refused requests must leave the materials untouched for the count that follows.
    /// </summary>
    [Fact]
    public void WhatIsMadeCostsItsMaterialsAndWhatIsDissolvedLeavesSome()
    {
        using var world = new TestWorld("smith");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        List<CNetData.CItemData> bag = player.Bag();
        // these aren't the materials of the recipe
        Assert.NotEqual(0, Craft(player, Known.RedDraught, 3, Known.RiverClay, Known.LanternResin).GetInt());
        // The materials are right this time, so only the amount of zero can be the reason for the
        // refusal.
        Assert.NotEqual(0, Craft(player, Known.RedDraught, 0, Grass, Known.LanternResin).GetInt());
        CNetMsg made = Craft(player, Known.RedDraught, 3, Grass, Known.LanternResin);
        Assert.Equal((0, Known.RedDraught), (made.GetInt(), made.GetUint()));
        // Three draughts take two bundles of grass each, so 194 of 200 are left. The refused
        // attempts cost nothing.
        Assert.Equal(200 - 6, Total(Grass));

        Character character = player.Hero.Character;
        // Without any clay in the bag, the clay from salvaging has no stack to join and needs a
        // place of its own. The removal has to come before the size is set from the count.
        character.Bag.RemoveAll(static thing => thing.Index == Known.RiverClay);
        character.BagSize = (byte)character.Bag.Count; // the bag is full, but salvaging still has to work
        // There are two coats: the first in the list is worn, the last is free.
        ulong coat = bag.Last(static item => item.m_item_index == Coat).m_item_uid;
        Assert.Equal((int)ERR_NO_ITEM_COUNT, Dissolve(coat, coat).GetInt()); // the player only has one of them
        // the item is worn
        Assert.Equal((int)ERR_ITEM_CANNOT_DISSOLVE, Dissolve(bag.First(static item => item.m_item_index == Coat).m_item_uid).GetInt());
        CNetMsg dissolved = Dissolve(coat);
        Assert.Equal((0, 1), (dissolved.GetInt(), dissolved.GetInt()));
        // The pattern only gives the record a name, so that one read can supply both values of the
        // tuple.
        Assert.Equal((Known.RiverClay, (short)1),
            dissolved.Get<CNetData.CItemData>() is var won ? (won.m_item_index, won.m_cCnt) : default);
        player.Hero.Character.Runes = new() { [Known.RuneOfSparks] = 1 };
        player.Send(Protocol.CS_RUNE_DISSOLVE_REQ, static msg => { msg.Add(1); msg.Add(Known.RuneOfSparks); });
        dissolved = player.Expect(Protocol.SC_RUNE_DISSOLVE_ACK);
        Assert.Equal((0, 1), (dissolved.GetInt(), dissolved.GetInt()));
        // the amount that the window names for this grade
        Assert.Equal((Known.RiverClay, (short)2),
            dissolved.Get<CNetData.CItemData>() is var left ? (left.m_item_index, left.m_cCnt) : default);

        // Adds up all stacks of a thing. A stack that changed counts with its last told amount,
        // any other with its amount from the beginning.
        int Total(uint index) =>
            bag.Where(item => item.m_item_index == index)
                .Sum(item => Told(player, Protocol.SC_ITEM_CHANGE_ACK)
                    .LastOrDefault(told => told.m_item_uid == item.m_item_uid)?.m_cCnt ?? item.m_cCnt);

        CNetMsg Dissolve(params ulong[] things)
        {
            player.Send(Protocol.CS_ITEM_DISSOLVE_REQ, msg =>
            {
                msg.Add(things.Length);
                Array.ForEach(things, msg.Add);
            });
            return player.Expect(Protocol.SC_ITEM_DISSOLVE_ACK);
        }
    }

    /// <summary>The first item that a quest asked new players to craft failed, and cost nearly all their gold.</summary>
    [Fact]
    public void WhatAQuestAsksOneToMakeTurnsOutWell()
    {
        // Crafting can fail by chance, so one success would prove little. Twelve in a row have to
        // turn out well while the quest is running.
        const uint Earring = Known.MoonlightEarring, Lesson = Known.ALighterBag;
        using var world = new TestWorld("smith");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        // Enough gold for all rounds, so no craft is refused because of its price.
        player.Hero.Character.Gold = 1_000_000;
        var quest = new Quest { Index = Lesson };
        player.Hero.Character.Quests.Add(quest);
        for (int time = 0; time < 12; time++)
        {
            // A success may complete the quest, so it is set back to running before each round.
            // The materials are filled up for the same reason: every round begins alike.
            quest.State = EQuestState.QS_ING;
            player.Hero.Bag.Give([new Goods(Known.RiverClay, 30), new Goods(Known.LanternResin, 30)]);
            CNetMsg answer = Craft(player, Earring, 1, Known.RiverClay, Known.LanternResin);
            Assert.Equal((0, 0), (answer.GetInt(), answer.Get<CNetData.CItemMakeResult>().FailCount));
        }
    }

    /// <summary>There are five of these boxes for the whole world, whichever character crafts them.</summary>
    [Fact]
    public void OfALimitedEditionTheresNoMoreForAnotherCharacter()
    {
        using var world = new TestWorld("smith");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        // Four of the five are booked under another character of the account. The player's first
        // craft is therefore the fifth, and the second is one too many.
        player.Hero.Account.Characters[1].Made[Known.FerrymansChest] = 4;
        // The cast gives the collection expression a type, which foreach needs here.
        foreach (Protocol.ErrorCode expected in (Protocol.ErrorCode[])[ERR_SUCCESS, ERR_CANT_MAKE_ANY_MORE])
        {
            Assert.Equal((int)expected, Craft(player, Known.FerrymansChest, 1, Known.LanternResin).GetInt());
        }
    }

    /// <summary>
    /// Floors 1001 and 1011 are accepted because a tier begins there. Floor 1002 lies within a tier
    /// and can't be chosen.
    /// </summary>
    [Theory]
    [InlineData(1001, 0)]
    [InlineData(1011, 0)] // belongs to another tier
    [InlineData(1002, (int)ERR_WRONG_MAP_TYPE)]
    public void TheTowerIsClimbedFromTheFirstFloorOfATier(uint map, int expected)
    {
        using var world = new TestWorld("smith");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        player.Send(Protocol.CS_ZONE_SELECT_REQ, msg =>
        {
            msg.Add(map);
            msg.Add(0L);
        });
        Assert.Equal(expected, player.Expect(Protocol.SC_ZONE_SELECT_ACK).GetInt());
    }

    /// <summary>Each floor of the tower has a time limit for each player. A lost connection doesn't start it again.</summary>
    [Fact]
    public void AFloorOfTheTowerIsLostWhenItsTimeIsOver()
    {
        using var world = new TestWorld("smith");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        player.GoTo(1001, 0);
        // The hero is healed each second, so that only the time limit can end the floor, and not a
        // defeat by its creatures.
        for (int second = 0; second < 175; second++)
        {
            player.Hero.Health = player.Hero.MaxHealth;
            world.World.Pass(1);
        }
        Assert.Equal((int)ERR_ZONE_FAIL_OVERTIME, player.Expect(Protocol.SC_ZONE_CLEAR_ACK).GetInt());
        // The first connection has to end before the second begins. The using declaration disposes
        // the player again at the end of the test, so Dispose has to bear a second call.
        player.Dispose();
        using LocalWorldPlayer again = new LocalWorldPlayer(world).Login();
        again.Send(Protocol.CS_ZONE_RECOVER_REQ, static msg => LocalWorldPlayer.Wish(msg, 1001, -1));
        again.Send(Protocol.CS_ZONE_ENTER_COMPLETE_REQ, static msg => { msg.Add(1001); msg.Add(0L); });
        // Waiting for this message makes sure that the return has been handled before the test
        // looks for a message that must be missing.
        again.Expect(Protocol.SC_ZONE_PLAYER_MOVE_FORCE_ACK);
        Assert.DoesNotContain(again.Seen, static msg => msg.MsgID == Protocol.SC_ZONE_CLEAR_ACK);
    }

    [Fact]
    public void AFloorOfTheTowerIsWonByAllWhoAreThere()
    {
        using var world = new TestWorld("smith");
        using LocalWorldPlayer first = new LocalWorldPlayer(world, "first").Enter(), second = new LocalWorldPlayer(world, "second").Enter();
        first.GoTo(1001, 0);
        second.GoTo(1001, 0);
        Zone floor = first.Hero.Zone;
        // The spread copies the creatures into an array first, so felling them can change the
        // zone's entities during the loop.
        Array.ForEach([.. floor.Entities.OfType<Monster>()], tenant => floor.Fell(tenant, first.Hero));
        // Something is left lying beside the second player, although the first one won. It has to
        // be gone from the floor after two seconds.
        floor.Lay(floor.Heap(new Goods(Known.RedDraught, 1), second.Hero), second.Hero.Position, second.Hero.Id);
        Assert.Equal([0, 0], new[] { first, second }.Select(static player => player.Expect(Protocol.SC_ZONE_CLEAR_ACK).GetInt()));
        world.World.Pass(2); // players are called to the next floor before they can pick anything up
        Assert.Empty(floor.Entities.OfType<Drop>());
    }

    /// <summary>Players can climb one tier a day, so the harder one has to give better rewards.</summary>
    [Fact]
    public void HigherFloorsPayMore()
    {
        using var world = new TestWorld("smith");
        // The factor leaves room for small differences: the first floor of the higher tier has to
        // pay more than half as much again.
        Assert.True(Won("high", 1011) > 1.5 * Won("low", 1001));

        long Won(string user, uint floor)
        {
            using LocalWorldPlayer player = new LocalWorldPlayer(world, user).Enter();
            player.GoTo(floor, 0);
            // Read after arriving, so that only the gold for the fallen creatures is counted.
            long before = player.Hero.Character.Gold;
            Array.ForEach([.. player.Hero.Zone.Entities.OfType<Monster>()], tenant => tenant.Zone.Fell(tenant, player.Hero));
            return player.Hero.Character.Gold - before;
        }
    }

    /// <summary>After a lost connection, players have to hear of their victory. Otherwise they would be on an empty floor and couldn't continue.</summary>
    [Fact]
    public void WhoLosesTheLineAsTheTenantFallsHearsOfTheVictoryAfterwards()
    {
        using var world = new TestWorld("smith");
        // The block ends the connection right after the victory, without waiting for its message.
        using (LocalWorldPlayer player = new LocalWorldPlayer(world).Enter())
        {
            player.GoTo(1001, 0);
            Array.ForEach([.. player.Hero.Zone.Entities.OfType<Monster>()], tenant => tenant.Zone.Fell(tenant, player.Hero));
        }
        world.World.Pass(40);
        using LocalWorldPlayer again = new LocalWorldPlayer(world).Login();
        again.Send(Protocol.CS_ZONE_RECOVER_REQ, static msg => LocalWorldPlayer.Wish(msg, 1001, -1));
        again.Send(Protocol.CS_ZONE_ENTER_COMPLETE_REQ, static msg => { msg.Add(1001); msg.Add(0L); });
        Assert.Equal(0, again.Expect(Protocol.SC_ZONE_CLEAR_ACK).GetInt());
        again.Expect(Protocol.SC_ZONE_PLAYER_MOVE_FORCE_ACK);
    }

    /// <summary>There is only one try for each floor, so fallen players are sent home. They don't lose experience.</summary>
    [Fact]
    public void WhoFallsInTheTowerGetsUpToGoHome()
    {
        using var world = new TestWorld("smith");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        player.GoTo(1001, 0);
        // Some experience is earned first. With none, a loss of zero would say nothing.
        player.Hero.Earn(500, 0, ExpMoneyAddType.ET_CHEAT_KEY);
        player.Hero.Zone.Fell(player.Hero);
        Assert.Equal(0, player.Expect(Protocol.SC_PLAYER_DEAD_ACK).Get<CNetData.CDeathInfo>().lDecExp);
        player.Send(Protocol.CS_ZONE_PLAYER_REVIVAL_REQ, static msg => msg.Add(1u));
        Assert.Equal(0, player.Expect(Protocol.SC_ZONE_PLAYER_REVIVAL_ACK).GetInt());
        player.Expect(Protocol.SC_ZONE_PLAYER_MOVE_FORCE_ACK);
    }

    /// <summary>Level and soul of an item count for the battle power, too.</summary>
    [Theory]
    [InlineData(Known.FerrySword, 9, 5)]
    [InlineData(Coat, 7, 0)]
    [InlineData(10034u, 6, 0)] // a bracelet
    public void GearGivesWhatItsCardSays(uint index, int level, byte soul)
    {
        // CGameUtility gets the power of items from tables, so the tests that ask for it load them
        // before anything else.
        TestWorld.LoadTables();
        using var world = new TestWorld("new");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        // Without other gear, the difference in power belongs to the one item, and no set can add
        // to it.
        Hero hero = Undressed(player);
        int before = hero.Ability.m_nRealPower;
        Wear(hero, new Goods(index, Enchant: level, Soul: soul));
        Assert.Equal(CGameUtility.GetItemPower(index, level, soul), hero.Ability.m_nRealPower - before);
    }

    [Fact]
    public void PiecesOfASetHelpEachOther()
    {
        TestWorld.LoadTables();
        using var world = new TestWorld("new");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        Hero hero = Undressed(player);
        // A base of zero is no item and is left out.
        uint[] pieces = [.. hero.Zone.Data.GearSets[0].Pieces.Select(static piece => piece.Base).Where(static piece => piece != 0)];
        // What the pieces would give if each only counted for itself. Whatever lies above that is
        // the bonus of the set, here 100.
        int alone = hero.Ability.m_nRealPower + pieces.Sum(static piece => CGameUtility.GetItemPower(piece, 0, 0));
        Array.ForEach(pieces, piece => Wear(hero, new Goods(piece)));
        Assert.Equal(alone + 50 + 5 * 10, hero.Ability.m_nRealPower); // the set's bonus for health and defence
    }

    /// <summary>Forces need four of these weapons each, and quests only give one.</summary>
    [Fact]
    public void EveryClassCanMakeTheWeaponsThatForcesTake()
    {
        using var world = new TestWorld("smith");
        GameData data = world.World.Data!;
        foreach (ForceUpData step in data.Growth.ForceSteps.DicContainer.Values)
        {
            // The enumeration can contain classes without data, so only those in Players are
            // checked. For each of them, one of the possible materials must have a recipe that
            // fits the class.
            Assert.All(Enum.GetValues<EPlayerClass>().Where(playerClass => data.Players.ContainsKey((byte)playerClass)),
                playerClass => Assert.Contains(step.Materials[1], thing =>
                    data.Recipes.GetValueOrDefault((thing, 0)) is { } recipe && CGameUtility.IsUseClass(playerClass, recipe.Use_Class)));
        }
    }

    private static Hero Undressed(LocalWorldPlayer player)
    {
        Hero hero = player.Hero;
        // The places are emptied directly in the character, without a request, so Refresh has to
        // follow to bring the hero's values up to date.
        Array.Clear(hero.Character.WornNow);
        hero.Refresh();
        return hero;
    }

    private static void Wear(Hero hero, Goods goods)
    {
        hero.Bag.Give(goods);
        EItemEquipSlot place = hero.Zone.Data.Items[goods.Index].Equip_Slot;
        // Last finds the item that was just given, also if the bag already held one of the same
        // kind. The place comes from the item's own row.
        hero.Character.WornNow[(int)place] = hero.Character.Bag.Last(thing => thing.Index == goods.Index).Uid;
        hero.Refresh();
    }

    private static ulong Uid(List<CNetData.CItemData> bag, uint index) => bag.First(item => item.m_item_index == index).m_item_uid;

    private static CNetMsg Craft(LocalWorldPlayer player, uint thing, int amount, params uint[] materials)
    {
        player.Send(Protocol.CS_ITEM_MAKE_REQ, msg =>
        {
            msg.Add(thing);
            msg.Add(0);
            msg.Add(amount);
            msg.Add(materials.Length);
            foreach ((int place, uint material) in materials.Index())
            {
                msg.Add(place);
                msg.Add(material);
                // Looks in the hero's present bag, and not in a list read earlier. The player has
                // to own each material, otherwise Find gives null and the test breaks off here.
                msg.Add(player.Hero.Character.Bag.Find(owned => owned.Index == material)!.Uid);
            }
        });
        return player.Expect(Protocol.SC_ITEM_MAKE_ACK);
    }

    private static void Add(CNetMsg msg, ulong first, ulong second)
    {
        msg.Add(first);
        msg.Add(second);
    }

    /// <summary>All items in messages of this kind, in their order.</summary>
    private static IEnumerable<CNetData.CItemData> Told(LocalWorldPlayer player, int id) =>
        player.Seen.Where(msg => msg.MsgID == id).Select(static msg => new CNetMsg(msg)).SelectMany(static msg =>
        {
            // Reading moves a position within the message. As a copy is read, the message in Seen
            // stays as it was, and Told can be called again for the same messages.
            int count = msg.GetInt();
            msg.GetUint();
            return Enumerable.Range(0, count).Select(_ => msg.Get<CNetData.CItemData>()).ToArray();
        });
}
