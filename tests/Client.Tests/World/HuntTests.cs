using Tiv.LocalWorld.Game;
using static Tiv.Traveller;

namespace Tiv;

/// <summary>Automatic fighting: its targets, picking up items, and its end.</summary>
public sealed class HuntTests
{
    /// <summary>Automatic fighting led players back to the last hunting ground, although they had paid for the journey to the next.</summary>
    [Fact]
    public void WhatLiesOnTheLastGroundIsLeftThereThoughItIsInView()
    {
        var clogBeach = new Vector3(34.5f, 1, 48.5f);
        using TestWorld world = Begin();
        CDropitemBase clay = WinClay(world, clogBeach);
        Assert.True(clay.CanAutoPicking());
        Assert.True(Net.cs_zone_warp_cost_req(Known.ToFrogPuddles));
        Visit.Until(world, () => Away() > 6, "the puddles");
        Assert.Equal((true, false), (clay.InViewport, clay.CanAutoPicking()));
        Assert.True(Net.cs_zone_warp_cost_req(Known.ToClogBeach));
        Visit.Until(world, () => Away() < 3, "the beach");
        Assert.True(clay.CanAutoPicking());

        float Away() => Vector3.Distance(CActorMyPlayer.s_Instance.Node.Position, clogBeach);
    }

    /// <summary>The name over a heap shows the number of items. One tap picks up all of them, but none that lie elsewhere.</summary>
    [Fact]
    public void OneTouchPicksUpAHeap()
    {
        var clayBank = new Vector3(44.5f, 1, 16.5f);
        using TestWorld world = Begin();
        CDropitemBase clay = WinClay(world, clayBank);
        foreach ((uint thing, float away) in ((uint, float)[])
        [
            (Known.RiverClay, 0), (Known.RiverClay, 0), (Known.LanternResin, 0), (Known.RiverClay, 7),
        ])
        {
            Figure(world).Zone.Lay(new Goods(thing), clayBank + new Vector3(away, 0, 0), Figure(world).Id);
        }
        Visit.Until(world, static () => CResManager.s_Instance.EnterDropitems.Count == 5, "the heap");
        clay.OnPicking();
        Visit.Until(world, static () => CResManager.s_Instance.EnterDropitems.Count == 2, "the empty place");
        int looks = 0;
        Visit.Until(world, () => ++looks > 40, "whatever else it would take");
        Assert.Equal(2, CResManager.s_Instance.EnterDropitems.Count);
    }

    /// <summary>Where creatures attacked one after the other, dropped items were never picked up.</summary>
    [Fact]
    public void AutomaticFightingPicksUpWhatLiesNearBeforeTheNextFight()
    {
        using TestWorld world = Begin();
        WinClay(world, new Vector3(44.5f, 1, 16.5f));
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        world.Answers.Run($"call {Known.MudDumpling}");
        CActorMonster? dumpling = null;
        Visit.Until(world,
            () => (dumpling = CResManager.s_Instance.ActorsInView.OfType<CActorMonster>()
                .FirstOrDefault(near => player.CalcTargetDist(near) < 2)) != null,
            "the dumpling");
        player.Hunt();
        player.SetAttackTarget(dumpling, forced: false);
        int health = dumpling!.EnterActor!.CurHP;
        Visit.Until(world,
            () => dumpling == null || dumpling.EnterActor?.CurHP != health || CResManager.s_Instance.EnterDropitems.Count == 0,
            "the clay or a blow");
        Assert.Empty(CResManager.s_Instance.EnterDropitems);
    }

    [Fact]
    public void WhoGetsUpAgainStillTakesWhatTheyHadWon()
    {
        var clayBank = new Vector3(44.5f, 1, 16.5f);
        using TestWorld world = Begin();
        CDropitemBase clay = WinClay(world, clayBank);
        Figure(world).Zone.Fell(Figure(world));
        Visit.Until(world, static () => !CActorMyPlayer.s_Instance.IsAlive, "the fall");
        Net.cs_zone_player_revival_req(1);
        Visit.Until(world,
            () => CActorMyPlayer.s_Instance.IsAlive && Vector3.Distance(CActorMyPlayer.s_Instance.Node.Position, clayBank) > 6,
            "the meadow");
        int looks = 0;
        Visit.Until(world, () => ++looks > 20, "all that is told with it");
        Assert.True(clay.CanAutoPicking());
    }

    /// <summary>After a fall in a war, players who had used the option to hold their position couldn't walk any more.</summary>
    [Fact]
    public void AFallEndsHoldingOnesGround()
    {
        using TestWorld world = Begin();
        CActorMyPlayer.s_Instance.IsFixPosition = true;
        world.Answers.Run("fall");
        Visit.Until(world, static () => CActorMyPlayer.s_Instance is { IsAlive: false, IsFixPosition: false }, "free feet");
    }

    /// <summary>
    /// Automatic fighting took the nearest creature instead of the target that the party's leader had marked. Characters who held
    /// their position looked at a distant target instead of their attacker.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AutomaticFightingTakesTheRightOne(bool holdsGround)
    {
        using TestWorld world = Begin();
        Hero hero = Figure(world);
        hero.Zone.Clear();
        UseRequests.Teleport(hero, new Vector3(57, 1, 30));
        uint far = Call(9), near = 0;
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        if (holdsGround)
        {
            player.IsFixPosition = true;
            player.Hunt();
            int looks = 0;
            Visit.Until(world, () => ++looks > 60, "a look around");
            Assert.False(player.HaveAttackTarget());
            near = Call(1);
        }
        else
        {
            near = Call(1);
            CNetData.CPartyData party = Net.NetData.Party;
            (party.m_nPartyUID, party.m_nMasterUID) = (1, 2);
            party.Members.Set(player.m_nID, new CNetData.CPartyMember { m_nPlayerUID = player.m_nID, m_byAutoHunt = 1 });
            party.Targets.Set(0,
                new CNetData.CPartyTarget
                {
                    m_nTargetUID = far, m_byTargetType = (byte)EObjectBaseType.OT_ACTOR_MONSTER, m_ZoneUID = Net.ZoneUID,
                });
            player.Hunt();
            Call(1.5f);
            player.SetAttackTarget(CResManager.s_Instance.FindMonster(near), forced: true);
        }
        Visit.Until(world, () => player.GetAttackTarget()?.m_nID == near, "the first one");
        Visit.Until(world,
            () => CResManager.s_Instance.FindMonster(near) is not { IsAlive: true }
                && (holdsGround || player.HaveAttackTarget())
                && !player.IsAttackTarget(CResManager.s_Instance.FindMonster(near)),
            "the next");
        Assert.Equal(holdsGround ? null : far, player.GetAttackTarget()?.m_nID);

        uint Call(float away)
        {
            uint id = CallDumpling(hero, hero.Position - new Vector3(away, 0, 0)).Id;
            Visit.Until(world, () => CResManager.s_Instance.FindMonster(id) is { InViewport: true }, "it");
            return id;
        }
    }

    /// <summary>Automatic fighting continued in the gardens of the town after a dungeon.</summary>
    [Theory]
    [InlineData("by the button under the result")]
    [InlineData("led home after a round")]
    [InlineData("led home once a card was chosen")]
    public void WhoLeavesADungeonDoesNotBeginToHuntAtHome(string how)
    {
        const uint FirstFloor = 1001;
        using TestWorld world = Begin();
        world.Answers.Run($"move {FirstFloor}");
        Stands(world, FirstFloor);
        CActorMyPlayer me = CActorMyPlayer.s_Instance;
        me.Hunt();
        if (how == "led home once a card was chosen")
        {
            var chosen = new CNetMsg(Protocol.SC_CHOICE_REWARD_PICK_ACK);
            Array.ForEach([0, 1, 0, (int)FirstFloor, (int)Home, 0], chosen.Add);
            chosen.Add(true);
            Figure(world).Send(chosen);
        }
        else
        {
            Assert.True(Net.OutDungeon(how == "led home after a round" ? Travel.Order : Travel.Wish));
        }
        Stands(world, Home);
        Assert.Equal(CActorMyPlayer.EAutoType.AT_NONE, me.ProcessAuto);
    }

    /// <summary>
    /// Players who travelled to the town to sell items were led to the creatures in its gardens. New players who visited a field
    /// with much stronger creatures arrived in a fight.
    /// </summary>
    [Fact]
    public void WhoTravelsHuntsOnInTheFieldsButNotInTownNorAmongTheStrongest()
    {
        using TestWorld world = Begin();
        var hunt = new Pursuit.Hunt();
        Assert.Equal(hunt, Arrive(hunt, Known.ToUmbrellaFord, Shallows));
        Figure(world).Character.Level = Net.NetData.m_MyPlayer.m_bLevel = 5;
        Assert.Equal(hunt, Arrive(hunt, Known.ToDryMeadow, Shallows));
        Assert.Equal(new Pursuit.Nothing(), Arrive(hunt, Known.ToUmbrellaFord, Shallows));
        Assert.Equal(new Pursuit.Nothing(), Arrive(hunt, Known.ToLateferry, Home));
        Assert.Equal(new Pursuit.Nothing(), Arrive(hunt, Known.ToUmbrellaFord, Shallows));
        Arrive(new Pursuit.Nothing(), Known.ToDryMeadow, Shallows);
        var quest = new CQuestManager.QuestData
        {
            m_eQuestState = EQuestState.QS_COMPLETE, m_QuestTable = CGameTable.QuestData.GetValue(CQuestManager.FIRST_QUEST_INDEX),
        };
        Assert.IsType<Pursuit.Quest>(Arrive(new Pursuit.Quest(quest), Known.ToLateferry, Home)); // to the character who waits there

        Pursuit Arrive(Pursuit pursuit, uint warp, uint map)
        {
            CActorMyPlayer me = CActorMyPlayer.s_Instance;
            me.Pursue(pursuit);
            Assert.True(Net.cs_zone_warp_cost_req(warp));
            Visit.Until(world, static () => !Net.IsAwaiting, "the answer");
            Stands(world, map);
            return me.Pursuit;
        }
    }

    /// <summary>After some journeys, the character went straight back, because the client still knew the targets of the old place.</summary>
    [Fact]
    public void WhoeverTravelsWhileHuntingLooksAroundThere()
    {
        using TestWorld world = Begin();
        Hero hero = Figure(world);
        Vector3 from = new(57, 1, 30), to = new(45, 1, 30);
        hero.Zone.Clear();
        UseRequests.Teleport(hero, from);
        Monster left = Call(from), near = Call(to - new Vector3(4, 0, 0));
        left.Struck(hero, 1);
        Visit.Until(world,
            () => CResManager.s_Instance.FindMonster(left.Id)?.m_nAttackTargetObjectID == hero.Id
                && CResManager.s_Instance.FindMonster(near.Id) != null,
            "its blow");
        var arrived = new CNetMsg(Protocol.SC_ZONE_PLAYER_TELEPORT_ACK);
        arrived.Add(to.X);
        arrived.Add(to.Z);
        new AnswerTable(next: false).Run(Net, Net.FreeRecvMsg(arrived.GetBuffer(out ushort size).AsSpan(0, size)), inWorld: true);
        CActorMyPlayer.s_Instance.SearchAttackTarget(keepPresent: false);
        Assert.Equal(near.Id, CActorMyPlayer.s_Instance.GetAttackTarget()?.m_nID);

        Monster Call(Vector3 place) => CallDumpling(hero, place);
    }

    /// <summary>
    /// If weaker creatures were near, a tap on the waiting quest did nothing. With the option that prefers aggressive creatures,
    /// the quest named moths, but the character ran to a heron.
    /// </summary>
    [Theory]
    [InlineData(17, 36, 0, false)]
    [InlineData(17, 36, 0, true)]
    [InlineData(25, 33, 0, false)] // for frogs
    [InlineData(34, 48, Known.GuildsOfOne, false)] // for crabs
    public void AWaitingChapterLeadsToItsCreatures(float x, float z, uint accepted, bool aggressiveFirst)
    {
        using TestWorld world = Begin();
        Go(world, Shallows);
        // the guild's mission asks for the same creatures
        (COption.MissionFirsetSearch, COption.AttackMonstersFirstSearch) = (false, aggressiveFirst);
        CQuestManager.s_Instance.AddMainQuest(new CNetData.CQuestData { m_nQuestIdx = accepted, m_nState = (uint)EQuestState.QS_ING },
            isNew: false);
        UseRequests.Teleport(Figure(world), Figure(world).Zone.Map.OnGround(new Vector2(x, z)));
        Visit.Until(world,
            () => Vector3.Distance(CActorMyPlayer.s_Instance.Node.Position, Figure(world).Position) < 1 && Figure(world).Position.X == x,
            "the place");
        string named = Meanwhile.Creature;
        Meanwhile.Go();
        // other creatures may attack on the way
        Visit.Until(world, () => CActorMyPlayer.s_Instance.GetAttackTarget()?.GetName() == named, "one of them");
    }

    /// <summary>After a paid journey to the creatures, the character stood still.</summary>
    [Fact]
    public void AWaitingChapterFightsWhereItsPaidWayLeads()
    {
        using TestWorld world = Begin();
        CNetData.s_Instance.m_MyPlayer.m_bLevel = 7;
        string named = Meanwhile.Creature;
        PayForTheHunt();
        Stands(world, Shallows);
        Visit.Until(world, () => CActorMyPlayer.s_Instance.GetAttackTarget()?.GetName() == named, "one of them");
    }

    /// <summary>If the connection was lost during a paid journey, the hunt began after the next one, wherever that led.</summary>
    [Fact]
    public void AHuntWhoseWayIsLostBeginsNowhereElse()
    {
        const uint Frogs = 201;
        using TestWorld world = Begin();
        CNetData.s_Instance.m_MyPlayer.m_bLevel = 7;
        world.Answers.Run($"loseat {Protocol.CS_ZONE_WARP_COST_REQ}");
        PayForTheHunt();
        Visit.Until(world, static () => Net.Disconnected.Value, "the loss");
        Stands(world, Home);
        Figure(world).OpenWay(Frogs);
        Go(world, Frogs);
        double later = Clock.Now + 3;
        Visit.Until(world, () => Clock.Now > later, "a moment");
        Assert.Equal(new Pursuit.Nothing(), CActorMyPlayer.s_Instance.Pursuit);
    }

    /// <summary>The journey ends some way from the creatures, and each further tap there offered the same journey again, or one to other creatures.</summary>
    [Theory]
    [InlineData(281, 11)]
    [InlineData(201, 8)]
    public void AWaitingChapterLeadsOnWhereItsCreaturesLive(uint map, byte level)
    {
        using TestWorld world = Begin();
        Figure(world).OpenWay(map); // already paid for
        Go(world, map);
        CNetData.s_Instance.m_MyPlayer.m_bLevel = level;
        Vector3 door = CActorMyPlayer.s_Instance.Node.Position;
        Meanwhile.Go();
        Assert.False(CMessageBox.isVisible);
        Visit.Until(world, () => Vector3.Distance(CActorMyPlayer.s_Instance.Node.Position, door) > 3, "a step towards them");
    }

    /// <summary>After the last creature of a task, the character continued to fight, and was hurt by others nearby.</summary>
    [Fact]
    public void WhoeverHasDoneATaskLeavesTheFight()
    {
        using TestWorld world = Begin();
        Go(world, Shallows);
        Hero hero = Figure(world);
        UseRequests.Teleport(hero, hero.Zone.Map.OnGround(new Vector2(52, 32)));
        hero.Zone.Entities.OfType<Monster>()
            .Where(static monster => monster.Row == Known.LanternStag).ToList()
            .ForEach(stag => stag.Struck(hero, 1));
        Visit.Until(world, () => hero.Health < hero.MaxHealth, "a blow");
        CQuestManager.s_Instance.AddMainQuest(new CNetData.CQuestData
        {
            m_nQuestIdx = Known.LightsOverTheFord, m_nState = (uint)EQuestState.QS_COMPLETE,
        }, isNew: false);
        CQuestManager.s_Instance.StartQuest(Known.LightsOverTheFord);
        CActorMyPlayer me = CActorMyPlayer.s_Instance;
        bool fights = false;
        Visit.Until(world, () => (fights |= me.HaveAttackTarget()) || CUIManager.s_Instance.IsVisible(UI_UID.QuestDialogue),
            "the ferryman's thanks");
        Assert.False(fights);
    }

    /// <summary>Confirms the journey to the creatures of the waiting quest.</summary>
    private static void PayForTheHunt()
    {
        Meanwhile.Go();
        Assert.True(CMessageBox.isVisible);
        CUIResources.s_Instance.MessageBox.Node.ActiveBelow<UIButton>()
            .Find(static button => button.Node.Name == "m_YesButton")!.Clicked.Raise();
    }

    /// <summary>Puts clay on the ground that belongs to the player.</summary>
    private static CDropitemBase WinClay(TestWorld world, Vector3 place)
    {
        Go(world, Shallows);
        UseRequests.Teleport(Figure(world), place);
        Figure(world).Zone.Lay(new Goods(Known.RiverClay), place, Figure(world).Id);
        Visit.Until(world, static () => CResManager.s_Instance.EnterDropitems.Count == 1, "the clay");
        return CResManager.s_Instance.EnterDropitems.Values.Single().MapObj!;
    }
}
