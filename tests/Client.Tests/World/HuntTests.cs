using Tiv.LocalWorld.Game;
using static Tiv.Traveller;

namespace Tiv;

/// <summary>Automatic fighting: whom it takes, what it picks up, and where it ends.</summary>
public sealed class HuntTests
{
    private const uint GuildsOfOne = 1200022;

    /// <summary>Automatic fighting led whoever had paid for the next ground back to the last one.</summary>
    [Fact]
    public void WhatLiesOnTheLastGroundIsLeftThereThoughItIsInView()
    {
        const uint ToClogBeach = 12, ToFrogPuddles = 14;
        var clogBeach = new Vector3(34.5f, 1, 48.5f);
        using TestWorld world = Begin();
        CDropitemBase clay = WinClay(world, clogBeach);
        Assert.True(clay.CanAutoPicking());
        Assert.True(Net.cs_zone_warp_cost_req(ToFrogPuddles));
        Visit.Until(world, () => Away() > 6, "the puddles");
        Assert.Equal((true, false), (clay.InViewport, clay.CanAutoPicking()));
        Assert.True(Net.cs_zone_warp_cost_req(ToClogBeach));
        Visit.Until(world, () => Away() < 3, "the beach");
        Assert.True(clay.CanAutoPicking());

        float Away() => Vector3.Distance(CActorMyPlayer.s_Instance.Node.Position, clogBeach);
    }

    /// <summary>The name over a heap tells how many lie there: one touch is for them all, not for what lies elsewhere.</summary>
    [Fact]
    public void OneTouchPicksUpAHeap()
    {
        var clayBank = new Vector3(44.5f, 1, 16.5f);
        using TestWorld world = Begin();
        CDropitemBase clay = WinClay(world, clayBank);
        foreach ((uint thing, float away) in ((uint, float)[])[(Known.RiverClay, 0), (Known.RiverClay, 0), (Known.LanternResin, 0), (Known.RiverClay, 7)])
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

    /// <summary>Where one creature after the other attacks, all that they left lay there for ever.</summary>
    [Fact]
    public void AutomaticFightingPicksUpWhatLiesNearBeforeTheNextFight()
    {
        using TestWorld world = Begin();
        WinClay(world, new Vector3(44.5f, 1, 16.5f));
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        world.Answers.Run($"call {Known.MudDumpling}");
        CActorMonster? dumpling = null;
        Visit.Until(world, () => (dumpling = CResManager.s_Instance.ActorsInView.OfType<CActorMonster>().FirstOrDefault(near => player.CalcTargetDist(near) < 2)) != null, "the dumpling");
        player.Hunt();
        player.SetAttackTarget(dumpling, forced: false);
        int health = dumpling!.EnterActor!.CurHP;
        Visit.Until(world, () => dumpling == null || dumpling.EnterActor?.CurHP != health || CResManager.s_Instance.EnterDropitems.Count == 0, "the clay or a blow");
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
        Visit.Until(world, () => CActorMyPlayer.s_Instance.IsAlive && Vector3.Distance(CActorMyPlayer.s_Instance.Node.Position, clayBank) > 6, "the meadow");
        int looks = 0;
        Visit.Until(world, () => ++looks > 20, "all that is told with it");
        Assert.True(clay.CanAutoPicking());
    }

    /// <summary>Whoever had held their ground in a war got up and couldn't take a step.</summary>
    [Fact]
    public void AFallEndsHoldingOnesGround()
    {
        using TestWorld world = Begin();
        CActorMyPlayer.s_Instance.IsFixPosition = true;
        world.Answers.Run("fall");
        Visit.Until(world, static () => CActorMyPlayer.s_Instance is { IsAlive: false, IsFixPosition: false }, "free feet");
    }

    /// <summary>
    /// After every kill the character took whoever stood nearest, whatever the party's master had named. Whoever held the ground looked at
    /// somebody far away, and never at the one who struck them.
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
            party.Targets.Set(0, new CNetData.CPartyTarget { m_nTargetUID = far, m_byTargetType = (byte)EObjectBaseType.OT_ACTOR_MONSTER, m_ZoneUID = Net.ZoneUID });
            player.Hunt();
            Call(1.5f);
            player.SetAttackTarget(CResManager.s_Instance.FindMonster(near), forced: true);
        }
        Visit.Until(world, () => player.GetAttackTarget()?.m_nID == near, "the first one");
        Visit.Until(world, () => CResManager.s_Instance.FindMonster(near) is not { IsAlive: true } && (holdsGround || player.HaveAttackTarget()) && !player.IsAttackTarget(CResManager.s_Instance.FindMonster(near)), "the next");
        Assert.Equal(holdsGround ? null : far, player.GetAttackTarget()?.m_nID);

        uint Call(float away)
        {
            uint id = CallDumpling(hero, hero.Position - new Vector3(away, 0, 0)).Id;
            Visit.Until(world, () => CResManager.s_Instance.FindMonster(id) is { InViewport: true }, "it");
            return id;
        }
    }

    /// <summary>Automatic fighting went on in the gardens at home.</summary>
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
    /// Who went to town to sell what they had won ran off through the streets to its gardens. Who looked at another field at level 5 arrived there in a
    /// fight with a carp of level 24.
    /// </summary>
    [Fact]
    public void WhoTravelsHuntsOnInTheFieldsButNotInTownNorAmongTheStrongest()
    {
        const uint ToLateferry = 1, ToDryMeadow = 11, ToUmbrellaFord = 16;
        using TestWorld world = Begin();
        var hunt = new Pursuit.Hunt();
        Assert.Equal(hunt, Arrive(hunt, ToUmbrellaFord, Shallows));
        Figure(world).Character.Level = Net.NetData.m_MyPlayer.m_bLevel = 5;
        Assert.Equal(hunt, Arrive(hunt, ToDryMeadow, Shallows));
        Assert.Equal(new Pursuit.Nothing(), Arrive(hunt, ToUmbrellaFord, Shallows));
        Assert.Equal(new Pursuit.Nothing(), Arrive(hunt, ToLateferry, Home));
        Assert.Equal(new Pursuit.Nothing(), Arrive(hunt, ToUmbrellaFord, Shallows));
        Arrive(new Pursuit.Nothing(), ToDryMeadow, Shallows);
        var quest = new CQuestManager.QuestData { m_eQuestState = EQuestState.QS_COMPLETE, m_QuestTable = CGameTable.QuestData.GetValue(CQuestManager.FIRST_QUEST_INDEX) };
        Assert.IsType<Pursuit.Quest>(Arrive(new Pursuit.Quest(quest), ToLateferry, Home)); // to whoever waits there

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

    /// <summary>Some journeys led straight back: the picture still showed the old place, and a blow there still seemed meant for the traveller.</summary>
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
        Visit.Until(world, () => CResManager.s_Instance.FindMonster(left.Id)?.m_nAttackTargetObjectID == hero.Id && CResManager.s_Instance.FindMonster(near.Id) != null, "its blow");
        var arrived = new CNetMsg(Protocol.SC_ZONE_PLAYER_TELEPORT_ACK);
        arrived.Add(to.X);
        arrived.Add(to.Z);
        new AnswerTable(next: false).Run(Net, Net.FreeRecvMsg(arrived.GetBuffer(out ushort size).AsSpan(0, size)), inWorld: true);
        CActorMyPlayer.s_Instance.SearchAttackTarget(keepPresent: false);
        Assert.Equal(near.Id, CActorMyPlayer.s_Instance.GetAttackTarget()?.m_nID);

        Monster Call(Vector3 place) => CallDumpling(hero, place);
    }

    /// <summary>
    /// Among weaker creatures nearby, a tap on the waiting chapter did nothing: automatic fighting stayed with them. For whoever wants
    /// aggressive creatures first it named moths, and ran to a heron.
    /// </summary>
    [Theory]
    [InlineData(17, 36, 0, false)]
    [InlineData(17, 36, 0, true)]
    [InlineData(25, 33, 0, false)] // frogs
    [InlineData(34, 48, GuildsOfOne, false)] // crabs
    public void AWaitingChapterLeadsToItsCreatures(float x, float z, uint accepted, bool aggressiveFirst)
    {
        using TestWorld world = Begin();
        Go(world, Shallows);
        (COption.MissionFirsetSearch, COption.AttackMonstersFirstSearch) = (false, aggressiveFirst); // the guild's are the same moths
        CQuestManager.s_Instance.AddMainQuest(new CNetData.CQuestData { m_nQuestIdx = accepted, m_nState = (uint)EQuestState.QS_ING }, isNew: false);
        UseRequests.Teleport(Figure(world), Figure(world).Zone.Map.OnGround(new Vector2(x, z)));
        Visit.Until(world, () => Vector3.Distance(CActorMyPlayer.s_Instance.Node.Position, Figure(world).Position) < 1 && Figure(world).Position.X == x, "the place");
        string named = Meanwhile.Creature;
        Meanwhile.Go();
        Visit.Until(world, () => CActorMyPlayer.s_Instance.GetAttackTarget()?.GetName() == named, "one of them"); // some strike first on the way
    }

    /// <summary>Whoever had paid for the way to them stood among frogs, and nothing happened.</summary>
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

    /// <summary>The line took the paid way along, and the hunt began behind the next one, wherever that led.</summary>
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

    /// <summary>
    /// The journey ends at the pantry's door, some way from its snails: each further tap there offered the same journey again. In the Mill
    /// Puddles it offered one to other frogs.
    /// </summary>
    [Theory]
    [InlineData(281, 11)]
    [InlineData(201, 8)]
    public void AWaitingChapterLeadsOnWhereItsCreaturesLive(uint map, byte level)
    {
        using TestWorld world = Begin();
        Figure(world).OpenWay(map); // paid for
        Go(world, map);
        CNetData.s_Instance.m_MyPlayer.m_bLevel = level;
        Vector3 door = CActorMyPlayer.s_Instance.Node.Position;
        Meanwhile.Go();
        Assert.False(CMessageBox.isVisible);
        Visit.Until(world, () => Vector3.Distance(CActorMyPlayer.s_Instance.Node.Position, door) > 3, "a step towards them");
    }

    /// <summary>After the last stag she fought on for a minute: each blow hurt the neighbours, too.</summary>
    [Fact]
    public void WhoeverHasDoneATaskLeavesTheFight()
    {
        using TestWorld world = Begin();
        Go(world, Shallows);
        Hero hero = Figure(world);
        UseRequests.Teleport(hero, hero.Zone.Map.OnGround(new Vector2(52, 32)));
        hero.Zone.Entities.OfType<Monster>().Where(static monster => monster.Row == Known.LanternStag).ToList().ForEach(stag => stag.Struck(hero, 1));
        Visit.Until(world, () => hero.Health < hero.MaxHealth, "a blow");
        CQuestManager.s_Instance.AddMainQuest(new CNetData.CQuestData { m_nQuestIdx = LightsOverTheFord, m_nState = (uint)EQuestState.QS_COMPLETE }, isNew: false);
        CQuestManager.s_Instance.StartQuest(LightsOverTheFord);
        CActorMyPlayer me = CActorMyPlayer.s_Instance;
        bool fights = false;
        Visit.Until(world, () => (fights |= me.HaveAttackTarget()) || CUIManager.s_Instance.IsVisible(UI_UID.QuestDialogue), "the ferryman's thanks");
        Assert.False(fights);
    }

    /// <summary>To the creatures of a waiting chapter.</summary>
    private static void PayForTheHunt()
    {
        Meanwhile.Go();
        Assert.True(CMessageBox.isVisible);
        CUIResources.s_Instance.MessageBox.Node.ActiveBelow<UIButton>().Find(static button => button.Node.Name == "m_YesButton")!.Clicked.Raise();
    }

    /// <summary>It lies at a place of the Shallows, and is the player's.</summary>
    private static CDropitemBase WinClay(TestWorld world, Vector3 place)
    {
        Go(world, Shallows);
        UseRequests.Teleport(Figure(world), place);
        Figure(world).Zone.Lay(new Goods(Known.RiverClay), place, Figure(world).Id);
        Visit.Until(world, static () => CResManager.s_Instance.EnterDropitems.Count == 1, "the clay");
        return CResManager.s_Instance.EnterDropitems.Values.Single().MapObj!;
    }
}
