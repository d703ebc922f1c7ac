using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>Quests: what is offered, what counts, and what they change on the maps.</summary>
public sealed class QuestTests : WorldTests
{
    /// <summary>
    /// A side quest that wasn't accepted disappeared when a quest of the character's class came. After that was changed, the side
    /// quest stood in its way.
    /// </summary>
    [Theory]
    [InlineData((int)EPlayerClass.PC_WARRIOR, 1100201)]
    [InlineData((int)EPlayerClass.PC_ARCHER, 1100301)]
    [InlineData((int)EPlayerClass.PC_SORCERESS, 1100401)]
    [InlineData((int)EPlayerClass.PC_ROGUE, 1100501)]
    [InlineData((int)EPlayerClass.PC_PALADIN, 1100601)]
    [InlineData((int)EPlayerClass.PC_WARLOCK, 1100701)]
    [InlineData((int)EPlayerClass.PC_LANCER, 1100801)]
    public void EachClassIsOfferedItsOwnChapterBeforeOtherErrandsButNothingOnOfferVanishes(int calling, uint first)
    {
        using var player = new LocalWorldPlayer(World).Enter((byte)calling);
        Rise(player, 5);
        Assert.Equal(first, Errand(player).Index);
        FinishErrand(player);
        uint errand = Errand(player).Index;
        Assert.Equal(EPlayerClass.PC_COMMON, World.World.Data!.Quests[errand].Player_Class);
        Rise(player, 10);
        Assert.Equal(errand, Errand(player).Index);
        FinishErrand(player);
        Assert.Equal(first + 1, Errand(player).Index);
    }

    /// <summary>All errands of a level came in its first minutes, and after them players only hunted.</summary>
    [Fact]
    public void TheErrandsOfALevelComeInTheCourseOfItAndThoseOfEarlierOnesAtOnce()
    {
        const byte Level = 14;
        using var player = new LocalWorldPlayer(World).Enter();
        Hero hero = player.Hero;
        Rise(player, Level);
        World.World.Pass(0.1);
        CGameTable.SQuestData[] errands = [.. World.World.Data!.Quests.Values.Where(static row =>
            row is { QuestType: EQuestType.QT_SUB, Level_Min: <= Level } && row.Player_Class is EPlayerClass.PC_COMMON or EPlayerClass.PC_WARRIOR)];
        hero.Character.Quests.RemoveAll(quest => errands.Any(row => row.Index == quest.Index));
        hero.Character.Quests.AddRange(errands.Where(static row => row.Level_Min < Level)
            .Select(static row => new Quest { Index = row.Index, State = EQuestState.QS_DONE }));
        QuestRequests.Offer(hero, tell: false);
        List<int> hunts = [];
        for (int hunt = 0; hero.Level == Level; hunt++)
        {
            if (hero.Character.Quests.Exists(quest => quest.State == EQuestState.QS_NEW && errands.Any(row => row.Index == quest.Index)))
            {
                hunts.Add(hunt);
                FinishErrand(player);
                hunt = 0;
            }
            hero.Earn(100, 0, ExpMoneyAddType.ET_QUEST_REWARD);
        }
        Assert.Equal(errands.Count(static row => row.Level_Min == Level), hunts.Count);
        Assert.Equal(0, hunts[0]);
        Assert.InRange(hunts.Skip(1).Max() - hunts.Skip(1).Min(), 0, 1);

        hero.Character.Quests.RemoveAll(static quest => quest.Index is Known.ATasteOfClogs or Known.GrassForTheCount);
        QuestRequests.Offer(hero, tell: false);
        FinishErrand(player);
        Assert.Equal(EQuestState.QS_NEW, Errand(player).State);
    }

    /// <summary>The lesson about quick slots was already completed when players accepted it, because another skill had a slot.</summary>
    [Fact]
    public void TheLessonAboutQuickSlotsComesOnlyWhileASkillHasNone()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        Rise(player, 5);
        FinishErrand(player);
        Assert.NotEqual(Known.WhereSkillsLive, Errand(player).Index);
        Character character = player.Hero.Character;
        uint[] learnt = [.. World.World.Data!.Skills.Values
            .Where(skill => SkillRules.Lists(skill) && !character.Skills.ContainsKey(skill.m_Index))
            .Select(static skill => skill.m_Index).Take(2)];
        Array.ForEach(learnt, skill => character.Skills[skill] = 0);
        character.QuickSlots[2] = new QuickSlot { Type = (int)QuickSlotButton.ESlotType.ST_SKILL, Index = learnt[0] };
        FinishErrand(player);
        Quest(player, Protocol.CS_QUEST_ING_REQ, Protocol.SC_QUEST_ING_ACK, Known.WhereSkillsLive);
        Assert.Equal(EQuestState.QS_ING, Errand(player).State);

        Errand(player).State = EQuestState.QS_NEW;
        player.Send(Protocol.CS_QUICKSLOT_NEW_REQ, msg =>
        {
            msg.Add(player.Uid);
            msg.Add(5);
            msg.Add((int)QuickSlotButton.ESlotType.ST_SKILL);
            msg.Add(learnt[1]);
            msg.Add((ulong)learnt[1]);
        });
        player.Expect(Protocol.SC_QUICKSLOT_NEW_ACK);
        Assert.NotEqual(Known.WhereSkillsLive, Errand(player).Index);
    }

    /// <summary>A character of the story was at two places at the same time.</summary>
    [Fact]
    public void WhoeverVisitsAPlaceIsThereOnlyForThoseWhoseQuestLeadsThereAndNotAtHomeMeanwhile()
    {
        const uint Shallows = 1, FerrymansDebt = Known.TheFerrymansDebt, Ford = 122, Pier = 421;
        using var player = new LocalWorldPlayer(World).Enter();
        Assert.True(SeesGanwol(Pier, Known.BetterWood, 46, 44));
        Assert.True(SeesGanwol(Pier, Known.TheRedOne, 46, 44)); // doesn't disappear while the player is watching
        Assert.False(SeesGanwol(Pier, Known.TheRedOne, 32, 30));
        Assert.True(SeesGanwol(Pier, FerrymansDebt, 32, 30)); // a quest leads to him there
        player.Hero.Character.Quests.RemoveAll(static quest => quest.Index == FerrymansDebt);
        Assert.True(SeesGanwol(Pier, Known.BetterWood, 32, 30));

        player.GoTo(Shallows, 0);
        Assert.False(SeesGanwol(Ford, Known.BetterWood, 43, 36));
        Assert.False(player.Hero.IsAtPeace); // nobody is near to talk to
        Assert.True(SeesGanwol(Ford, Known.TheRedOne, 43, 36));
        Assert.True(player.Hero.IsAtPeace);
        Assert.True(SeesGanwol(Ford, Known.BetterWood, 43, 36));
        Assert.True(SeesGanwol(Ford, Known.BetterWood, 43, 28)); // he has no other place on this map
        Assert.False(SeesGanwol(Ford, Known.BetterWood, 35, 13));
        Assert.True(SeesGanwol(Ford, Known.TwoBowls, 43, 36));
        // the item was in the bag already
        player.Hero.Character.Quests.Find(static quest => quest.Index == Known.TwoBowls)!.State = EQuestState.QS_COMPLETE;
        World.World.Pass(1);
        Assert.DoesNotContain(player.Hero.Zone.Entities.OfType<Person>(),
            person => person.Placement.Index == Ford && player.Hero.Seen.Contains(person.Id));

        bool SeesGanwol(uint where, uint quest, float x, float z)
        {
            Hero hero = player.Hero;
            hero.Stand(hero.Zone.Map.OnGround(new Vector2(x, z)));
            World.Answers.Run($"quest {quest}");
            World.World.Pass(1);
            return hero.Zone.Entities.OfType<Person>().Any(person => person.Placement.Index == where && hero.Seen.Contains(person.Id));
        }
    }

    /// <summary>
    /// At the end of the story, characters were on both banks at the same time, and a change of the map was undone. After that was
    /// changed, whoever came back with a full bag found no shop in the whole town.
    /// </summary>
    [Fact]
    public void AWholeCompanyCrossesWithTheStoryAndWhatItChangedStays()
    {
        const uint Lateferry = 4, FarBank = 6, OneLightWide = 1000046, UnderTheBench = 1000050,
            Gatekeeper = 430, GatekeeperByThePot = 628, QuincesCounter = 422, QuinceByThePot = 622, Newcomer = 491;
        using var player = new LocalWorldPlayer(World).Enter();
        Assert.Equal((true, true, false), (Sees(Gatekeeper), Sees(QuincesCounter), Sees(Newcomer)));
        World.Answers.Run($"quest {OneLightWide}"); // this quest only leads to one of them
        World.World.Pass(1);
        Assert.Equal((false, true, false), (Sees(Gatekeeper), Sees(QuincesCounter), Sees(Newcomer)));
        player.GoTo(FarBank, 0);
        World.World.Pass(1);
        Assert.Equal((true, true), (Sees(GatekeeperByThePot), Sees(QuinceByThePot)));

        World.Answers.Run($"quest {UnderTheBench}");
        player.GoTo(Lateferry, 0);
        player.Hero.Character.Quests.Find(static quest => quest.Index == UnderTheBench)!.State = EQuestState.QS_DONE;
        World.World.Pass(1);
        Assert.Equal((true, true), (Sees(QuincesCounter), Sees(Newcomer)));

        bool Sees(uint whom) =>
            player.Hero.Zone.Entities.OfType<Person>()
                .Any(person => person.Placement.Index == whom && player.Hero.Seen.Contains(person.Id));
    }

    [Fact]
    public void AQuestLeadsToTheNext()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        Quest(player, Protocol.CS_QUEST_ING_REQ, Protocol.SC_QUEST_ING_ACK, 1000001);
        World.Answers.Run("teleport 50,50");
        player.Expect(Protocol.SC_ZONE_PLAYER_TELEPORT_ACK);
        player.Send(Protocol.CS_PLAYER_REGION_ENTER_REQ, static msg => msg.Add(403));
        Assert.Equal((1000001u, 3u), State(player.Expect(Protocol.SC_QUEST_CHANGE_ACK)));
        Quest(player, Protocol.CS_QUEST_REWARD_REQ, Protocol.SC_QUEST_REWARD_ACK, 1000001);
        Assert.Equal((1000002u, 1u), State(player.Expect(Protocol.SC_QUEST_NEW_ACK)));
        player.Send(Protocol.CS_QUEST_REWARD_REQ, static msg => msg.Add(1000001u));
        Assert.NotEqual(0, Result(player.Expect(Protocol.SC_QUEST_REWARD_ACK))); // only once
    }

    /// <summary>Items that the player had to bring stayed in the bag after the quest.</summary>
    [Theory]
    [InlineData(1000004, 30002, 15, 3)]
    [InlineData(1000004, 30002, 5, 0)] // the others were used up meanwhile
    [InlineData(1000008, 20003, 2, 1)] // the player may keep one of them
    [InlineData(1200011, 30003, 10, 10)] // the player may keep all of them
    public void WhatWasAskedForIsHandedOver(uint quest, uint thing, int carried, int left)
    {
        using var player = new LocalWorldPlayer(World).Enter();
        player.Hero.Bag.Give(new Goods(thing, carried));
        player.Hero.Character.Quests.Add(new Quest { Index = quest, State = EQuestState.QS_COMPLETE });
        Quest(player, Protocol.CS_QUEST_REWARD_REQ, Protocol.SC_QUEST_REWARD_ACK, quest);
        Assert.Equal(left, player.Hero.Bag.CountFree(thing));
    }

    /// <summary>Quests asked players to buy items that they already had.</summary>
    [Fact]
    public void WhatOneHasAlreadyNeedNotBeBought()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        player.Hero.Bag.Give(new Goods(20003, 2));
        var offer = new Quest { Index = Known.TwoBowls };
        player.Hero.Character.Quests.Add(offer);
        World.World.Pass(1);
        Assert.Equal(2, offer.Count); // the number is already shown before the quest is accepted
        Quest(player, Protocol.CS_QUEST_ING_REQ, Protocol.SC_QUEST_ING_ACK, Known.TwoBowls);
        Assert.Equal((Known.TwoBowls, 3u), State(player.Expect(Protocol.SC_QUEST_CHANGE_ACK)));
    }

    [Fact]
    public void ARewardThatIsTooMuchToCarryWaitsInTheMailForMonths()
    {
        const uint RightWayUp = Known.TheRightWayUp; // it gives five potions
        using var player = new LocalWorldPlayer(World).Enter();
        Character character = player.Hero.Character;
        int nearlyAll = player.Hero.Ability.m_nMaxItemCountHP - 2;
        character.Bag.Find(static thing => thing.Index == 20001)!.Count = nearlyAll;
        character.Quests.Add(new Quest { Index = RightWayUp, State = EQuestState.QS_COMPLETE });
        Quest(player, Protocol.CS_QUEST_REWARD_REQ, Protocol.SC_QUEST_REWARD_ACK, RightWayUp);
        for (uint present = 1; present <= 100; present++)
        {
            // more than the mailbox can show
            World.World.Get<PostRequests>()
                .Send(player.Hero, Letter.Present("post_bank", CNetData.EPostAttachType.PAT_GOLD, present, waits: Letter.Week));
        }
        Assert.Equal(100, character.Letters!.Count(static letter => letter.Memo == "post_bank"));
        Assert.Equal([5],
            character.Letters!.FindAll(static letter => letter.Ends > ServerClock.Now + (200 * 24 * 3600))
                .ConvertAll(static letter => letter.Count));
        Assert.Equal(nearlyAll, character.Bag.Find(static thing => thing.Index == 20001)!.Count);
    }

    /// <summary>The creature that should teach players to drink a potion continued to attack, and beat new players several times.</summary>
    [Fact]
    public void WhoeverIsAskedToDrinkADraughtIsThirsty()
    {
        const uint Carp = 1023;
        using var player = new LocalWorldPlayer(World).Enter();
        World.Answers.Run("quest 1000005");
        player.Expect(Protocol.SC_QUEST_ADD_ACK);
        Quest(player, Protocol.CS_QUEST_ING_REQ, Protocol.SC_QUEST_ING_ACK, 1000005);
        player.Expect(Protocol.SC_ZONE_ACTOR_REACT_ACK, msg => Struck(msg) == player.Uid);
        Attack(player, 1,
            player.Hero.Zone.Entities.OfType<Monster>().Where(static creature => creature.Row == Carp).MinBy(player.Hero.DistanceTo)!.Id);
        for (int i = 0; i < 20; i++)
        {
            World.World.Pass(0.5f);
        }
        Assert.True(player.Hero.Health > player.Hero.MaxHealth / 2, $"{player.Hero.Health}");
        Assert.DoesNotContain(player.Hero.Zone.Entities.OfType<Monster>(),
            creature => creature.Row == Carp && player.Hero.DistanceTo(creature) < 5);
        Assert.Equal(0, Draughts(player)());
        Assert.Equal((1000005u, 3u), State(player.Expect(Protocol.SC_QUEST_CHANGE_ACK)));
    }

    /// <summary>If a map was closed for the day, the main story couldn't continue until the next morning.</summary>
    [Theory]
    [InlineData(1000012)] // open for an hour each day
    [InlineData(1000020)] // two visits each day
    [InlineData(1000022)] // a cleared floor is closed
    public void WhoeverWasThereTodayAndCannotGoAgainHasBeenThere(uint quest)
    {
        _made = new TestWorld("smith");
        using var player = new LocalWorldPlayer(World).Enter();
        Character character = player.Hero.Character;
        World.Answers.Run($"quest {quest}");
        Quest(player, Protocol.CS_QUEST_ING_REQ, Protocol.SC_QUEST_ING_ACK, quest);
        Assert.Equal(EQuestState.QS_ING, character.Quests.Find(asked => asked.Index == quest)!.State);
        (character.TowerFloor, character.TowerDay) = (11, Purchases.Today);
        CloseForToday(player.Hero);
        World.Answers.Run("move 1");
        player.Expect(Protocol.SC_ZONE_PLAYER_MOVE_FORCE_ACK);
        player.GoTo(1, 0);
        Assert.Equal((quest, 3u), State(player.Expect(Protocol.SC_QUEST_CHANGE_ACK)));
        Assert.True(player.Hero.IsAtPeace); // while the player reads where the quest continues
        player.Hero.Strikes();
        Assert.False(player.Hero.IsAtPeace);
    }

    /// <summary>A half-done errand vanished if the player went home to sell something and its place had closed for the day.</summary>
    [Theory]
    [InlineData((int)EQuestState.QS_NEW, false)]
    [InlineData((int)EQuestState.QS_ING, true)]
    public void OnlyWhatIsMerelyOfferedMakesRoomWhenItsPlaceCloses(int state, bool stays)
    {
        const uint PoliteWheel = 1200026; // on a map that is open for an hour each day
        _made = new TestWorld("smith");
        using var player = new LocalWorldPlayer(World).Enter();
        World.Answers.Run($"quest {PoliteWheel}");
        (Errand(player).State, Errand(player).Count) = ((EQuestState)state, 5);
        CloseForToday(player.Hero);
        World.World.Pass(21);
        Assert.Equal(stays, Errand(player) is { Index: PoliteWheel, Count: 5 });
    }

    private static void CloseForToday(Hero hero)
    {
        foreach (CGameTable.SMapGroup group in hero.Zone.Data.MapGroups.Values)
        {
            (hero.Character.MapTimes ??= [])
                .GetOrCreateValue(group.Index)
                .Add(group.Play_Time + group.Play_Count, (int)group.Play_Time_Reset_Period);
        }
    }

    /// <summary>Strong players may begin with a higher tier.</summary>
    [Fact]
    public void EveryFloorBelongsToTheTowerOneIsAskedToEnter()
    {
        const uint EleventhFloor = 1011;
        _made = new TestWorld("smith");
        using var player = new LocalWorldPlayer(World).Enter();
        World.Answers.Run($"quest {Known.Buckets}");
        Quest(player, Protocol.CS_QUEST_ING_REQ, Protocol.SC_QUEST_ING_ACK, Known.Buckets);
        World.Answers.Run($"move {EleventhFloor}");
        player.Expect(Protocol.SC_ZONE_PLAYER_MOVE_FORCE_ACK);
        player.GoTo(EleventhFloor, 0);
        Assert.Equal((Known.Buckets, 3u), State(player.Expect(Protocol.SC_QUEST_CHANGE_ACK)));
    }

    /// <summary>Players who had used up their first scrolls before the quest couldn't complete it. Items that were bought enchanted don't count.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AScrollThatWasReadBeforeCounts(bool reads)
    {
        using var player = new LocalWorldPlayer(World).Enter();
        player.Hero.Bag.Give(new Goods(Known.FerrySword, 1, 1));
        player.Hero.Bag.Give(new Goods(Known.TemperingScroll, 1, 0));
        if (reads)
        {
            player.Send(Protocol.CS_ITEM_ENCHANT_REQ, msg =>
                Array.ForEach([Known.FerrySword, Known.TemperingScroll],
                    thing => msg.Add(player.Hero.Character.Bag.Last(owned => owned.Index == thing).Uid)));
            player.Expect(Protocol.SC_ITEM_ENCHANT_ACK);
        }
        World.Answers.Run($"quest {Known.ReadItAloud}");
        Quest(player, Protocol.CS_QUEST_ING_REQ, Protocol.SC_QUEST_ING_ACK, Known.ReadItAloud);
        player.Send(Protocol.CS_QUEST_ING_LIST_REQ);
        player.Expect(Protocol.SC_QUEST_ING_LIST_ACK);
        Assert.Equal(reads ? EQuestState.QS_COMPLETE : EQuestState.QS_ING,
            player.Hero.Character.Quests.Find(static asked => asked.Index == Known.ReadItAloud)!.State);
    }

    /// <summary>Players had to craft a second weapon for 60,000 gold, although they already had one.</summary>
    [Theory]
    [InlineData(1000021, 10021)]
    [InlineData(1200010, 10071)]
    public void NobodyHasToMakeAgainWhatTheyHave(uint quest, uint thing)
    {
        using var player = new LocalWorldPlayer(World).Enter();
        World.Answers.Run($"quest {quest}");
        Quest(player, Protocol.CS_QUEST_ING_REQ, Protocol.SC_QUEST_ING_ACK, quest);
        Assert.Equal(EQuestState.QS_ING, Asked().State);
        player.Hero.Bag.Give(new Goods(thing, 1, 0));
        player.Send(Protocol.CS_QUEST_ING_LIST_REQ);
        player.Expect(Protocol.SC_QUEST_ING_LIST_ACK);
        Assert.Equal(EQuestState.QS_COMPLETE, Asked().State);

        Quest Asked() => player.Hero.Character.Quests.Find(asked => asked.Index == quest)!;
    }

    /// <summary>The skill had just been used automatically, and players had to wait for a minute before they could use it for the quest.</summary>
    [Fact]
    public void WhoeverIsAskedForASkillThatHelpsThemStillHasUsedIt()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        player.Hero.Effects.Add(Known.BuffMarshWind);
        World.Answers.Run($"quest {Known.PageNine}");
        Quest(player, Protocol.CS_QUEST_ING_REQ, Protocol.SC_QUEST_ING_ACK, Known.PageNine);
        Assert.Equal(EQuestState.QS_COMPLETE, player.Hero.Character.Quests.Find(static asked => asked.Index == Known.PageNine)!.State);
    }

    /// <summary>If players had thrown away an item that the main story needs, they couldn't continue.</summary>
    [Theory]
    [InlineData(1000003, 10001)] // a sword to equip
    [InlineData(1000005, 20001)] // a potion to drink
    [InlineData(1000006, 20011)] // a skill book to use
    [InlineData(1000007, 20014)] // a basket with a pet
    public void WhatATaskTakesComesAgainToThoseWhoLostIt(uint quest, uint thing)
    {
        using var player = new LocalWorldPlayer(World).Enter();
        player.Hero.Character.Bag.RemoveAll(owned => owned.Index == 10001 || owned.Index == thing);
        World.Answers.Run($"quest {quest}");
        Quest(player, Protocol.CS_QUEST_ING_REQ, Protocol.SC_QUEST_ING_ACK, quest);
        for (int visit = 0; visit < 2; visit++)
        {
            player.Send(Protocol.CS_QUEST_ING_LIST_REQ);
            player.Expect(Protocol.SC_QUEST_ING_LIST_ACK);
            Assert.Equal(1, player.Hero.Character.Bag.Where(owned => owned.Index == thing).Sum(static owned => owned.Count));
        }
        player.Hero.Character.Bag.RemoveAll(owned => owned.Index == thing);
        World.World.Pass(21);
        Assert.Contains(player.Hero.Character.Bag, owned => owned.Index == thing);
    }

    /// <summary>Without potions, each attempt at the quest led to the same fall.</summary>
    [Fact]
    public void WhoeverFallsToTheCreatureOfAQuestWithNothingToDrinkGetsSome()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        Hero hero = player.Hero;
        hero.Character.Bag.RemoveAll(static owned => owned.Index == Known.RedDraught);
        QuestRequests.Comfort(hero, Known.TenthLamp);
        Assert.DoesNotContain(hero.Character.Bag, static owned => owned.Index == Known.RedDraught);
        World.Answers.Run("quest 1000035");
        Quest(player, Protocol.CS_QUEST_ING_REQ, Protocol.SC_QUEST_ING_ACK, 1000035);
        hero.Zone.Call(Known.TenthLamp, new Vector3(50, 1, 18));
        hero.Fall(hero.Zone.Entities.OfType<Monster>().Single(static monster => monster.Row == Known.TenthLamp));
        Assert.Equal(10, hero.Character.Bag.Single(static owned => owned.Index == Known.RedDraught).Count);
    }

    /// <summary>The quest only counted newly found items, although more of them were in the bag.</summary>
    [Theory]
    [InlineData(1000004, 30002)]
    [InlineData(1200002, 30003)] // gathered from plants
    [InlineData(1200004, 30001)]
    public void WhatIsGatheredIsWhatTheBagHolds(uint quest, uint thing)
    {
        using var player = new LocalWorldPlayer(World).Enter();
        Hero hero = player.Hero;
        hero.Bag.Give(new Goods(thing, 2));
        World.Answers.Run($"quest {quest}");
        Assert.Equal((EQuestState.QS_NEW, 2), After(0));
        Quest(player, Protocol.CS_QUEST_ING_REQ, Protocol.SC_QUEST_ING_ACK, quest);
        Assert.Equal((EQuestState.QS_ING, 3), After(1));
        hero.Bag.TakeFree(thing, 2);
        Assert.Equal((EQuestState.QS_ING, 1), After(0));
        int goal = World.World.Data!.Quests[quest].Mission_Clear_Count;
        Assert.Equal((EQuestState.QS_COMPLETE, goal), After(goal));

        (EQuestState, int) After(int more)
        {
            if (more > 0)
            {
                hero.Bag.Deliver(new Goods(thing, more));
            }
            World.World.Pass(0.5);
            Quest asked = hero.Character.Quests.Single(asked => asked.Index == quest);
            return (asked.State, asked.Count);
        }
    }

    /// <summary>After a change of class, or with a new version, the list showed "5/1".</summary>
    [Fact]
    public void WhoeverHasDoneMoreThanIsAskedHasDoneIt()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        World.Answers.Run($"quest {Known.OtherPeoplesCrates}");
        Quest quest = player.Hero.Character.Quests.Single(static quest => quest.Index == Known.OtherPeoplesCrates);
        (quest.State, quest.Count) = (EQuestState.QS_ING, 5);
        player.Send(Protocol.CS_QUEST_ING_LIST_REQ);
        player.Expect(Protocol.SC_QUEST_ING_LIST_ACK);
        Assert.Equal((EQuestState.QS_COMPLETE, 1), (quest.State, quest.Count));
    }

    [Fact]
    public void ErrandsDontWaitForAWeaponThatOneStillSavesFor()
    {
        const uint FirstEvening = Known.ItCameBack;
        using var player = new LocalWorldPlayer(World).Enter();
        World.Answers.Run($"quest {FirstEvening}");
        Quest(player, Protocol.CS_QUEST_ING_REQ, Protocol.SC_QUEST_ING_ACK, FirstEvening);
        Rise(player, 5); // unlocks the first side quest
        Assert.NotEqual(FirstEvening,
            player.Hero.Character.Quests.Single(quest =>
                quest.State != EQuestState.QS_DONE && World.World.Data!.Quests[quest.Index].QuestType == EQuestType.QT_SUB).Index);
    }

    private Quest Errand(LocalWorldPlayer player) =>
        player.Hero.Character.Quests.Single(quest =>
            quest.State != EQuestState.QS_DONE && World.World.Data!.Quests[quest.Index].QuestType == EQuestType.QT_SUB);

    private void FinishErrand(LocalWorldPlayer player)
    {
        Quest errand = Errand(player);
        errand.State = EQuestState.QS_COMPLETE;
        Quest(player, Protocol.CS_QUEST_REWARD_REQ, Protocol.SC_QUEST_REWARD_ACK, errand.Index);
    }

    private static void Quest(LocalWorldPlayer player, int request, int answer, uint quest)
    {
        player.Send(request, msg => msg.Add(quest));
        Assert.Equal(0, Result(player.Expect(answer)));
    }

    private static (uint Quest, uint State) State(CNetMsg msg)
    {
        msg.GetInt();
        msg.GetLong();
        return (msg.GetUint(), msg.GetUint());
    }
}
