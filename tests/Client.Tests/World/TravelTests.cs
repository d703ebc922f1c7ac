using Tiv.LocalWorld.Game;
using static Tiv.Traveller;

namespace Tiv;

/// <summary>Journeys from map to map, wished by the player or ordered by the server.</summary>
public sealed class TravelTests
{
    private static CMessageBox Box => CUIResources.s_Instance.MessageBox;

    [Fact]
    public void WhoLosesTheLineInAWarMayGoBackToIt()
    {
        using TestWorld world = Begin();
        world.Answers.Run("siege start");
        uint castle = world.World.Data!.Wars.Castles.Keys.Min();
        Go(world, castle);
        Cut(world);
        Stands(world, Home);
        Go(world, castle);
    }

    /// <summary>With automatic fighting, a defender ran to the inner side of the wall and stayed there while the gate was closed.</summary>
    [Fact]
    public void WhoeverFightsByThemselvesLeavesThoseBehindAClosedDoorAlone()
    {
        const uint Door = 1019925;
        using TestWorld world = Begin();
        uint castle = world.World.Data!.Wars.Castles.Keys.Min();
        world.Answers.Run($"castle take {castle}");
        world.Answers.Run("siege start");
        Go(world, castle);
        world.Answers.Run("siege next");
        Visit.Until(world, static () => !Navigation.Leads(CActorMyPlayer.s_Instance.Node.Position, new Vector3(32, 0, 32), 0), "the door");
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        player.Hunt();
        List<CObjectBase> enemies = [];
        double later = Clock.Now + 5;
        Visit.Until(world, () =>
        {
            Assert.False(player.HaveAttackTarget());
            CResManager.s_Instance.GetPlayerList(enemies, isInViewport: false, isOnlyEnemy: true, isExceptSafeZone: true);
            return enemies.Count > 0 && Clock.Now > later;
        }, "crews before the door");
        world.Answers.Run($"siege fell {Door}");
        Visit.Until(world, player.HaveAttackTarget, "somebody to fight");
    }

    /// <summary>The nearest place to the target was outside of the wall, where the character stopped and was attacked.</summary>
    [Fact]
    public void TheBoardLeadsNobodyToWhatAClosedGateCutsOff()
    {
        const uint Gate = 1019925, Lantern = 1019921;
        using TestWorld world = Begin();
        uint castle = world.World.Data!.Wars.Castles.Keys.Min();
        world.Answers.Run("siege start");
        Go(world, castle);
        world.Answers.Run("siege next");
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        Vector3 lantern = CMapManager.s_Instance.FinObject(Lantern)!.GetPosition();
        Visit.Until(world, () => !Leads(), "the gate");
        int refusals = CNotice.Refusals;
        Assert.False(March());
        Assert.Equal(refusals + 1, CNotice.Refusals);
        world.Answers.Run($"siege fell {Gate}");
        Visit.Until(world, Leads, "a way in");
        Assert.True(March());
        player.Visit(player.Node.Position - Vector3.UnitX);
        Assert.Null(player.Wish.MoveTower); // the character had turned back to the lantern automatically

        bool Leads() => Navigation.Leads(player.Node.Position, lantern, 3);

        bool March() => player.MarchTo(new SMoveTower(lantern, 3, Lantern, EObjectBaseType.OT_OBJECT_DESTROY)) && player.IsTargetMoving;
    }

    /// <summary>Guilds fought without their players, and winners were still reading the result when the next round began.</summary>
    [Fact]
    public void WhoeverFightsIsCalledToEachRound()
    {
        using TestWorld world = Begin();
        world.Answers.Run("oar start");
        world.Answers.Run("oar next");
        Visit.Until(world, static () => Net.NetData.MonarchWar.m_eState.Value == EMonarchWarState.MS_WAR_ENTER, "open doors");
        Visit.Until(world, static () => IsCalled("Monarch_UI_Title", LeagueRules.RoundName(1, 4, LeagueRules.Pair)), "the first call");
        Go(world, (uint)CGameTable.MonarchWar.Monarch_EntranceIndex);
        world.Answers.Run("oar next");
        world.Answers.Run("oar win");
        Visit.Until(world, static () => IsCalled("Monarch_UI_Title", CLocalization.GetValue("Monarch_UI_RoundSemiFinal")), "the second call");
        Assert.Equal(EMonarchWarState.MS_WAR_ENTER, Net.NetData.MonarchWar.m_eState.Value);
    }

    /// <summary>Players whose guild had paid for a place only saw a small sign beside the minimap.</summary>
    [Theory]
    [InlineData("siege", 10199, "start")]
    [InlineData("domain", 10111, "next", "next")]
    public void WhoseGuildFightsIsCalledWhenTheDoorsOpen(string war, int place, params string[] steps)
    {
        using TestWorld world = Begin();
        Array.ForEach(steps, step => world.Answers.Run($"{war} {step}"));
        string call = CLocalization.Format("Text_War_Opens", CGameTable.MapData.GetValue((uint)place).Name);
        Visit.Until(world, () => Reads(call), "the call");
        Go(world, (uint)place);
        Visit.Until(world, () => !Reads(call), "its end");
    }

    private static bool IsCalled(string war, string round) => Reads(CLocalization.Pair(war, round));

    private static bool Reads(string text) =>
        Scenes.Roots.SelectMany(static root => root.ActiveBelow<Label>()).Any(label => label.Shown.Plain == text);

    /// <summary>The task of the war was still shown over its result.</summary>
    [Theory]
    [InlineData("siege", "next", "Text_Siege_CrewsTask")]
    [InlineData("oar", "win", "Text_Oar_Task")]
    public void ATaskEndsWithItsWar(string war, string ends, string task)
    {
        using TestWorld world = Begin();
        world.Answers.Run($"{war} start");
        if (war == "oar")
        {
            world.Answers.Run("oar next");
            Visit.Until(world, static () => Net.NetData.MonarchWar.m_eState.Value == EMonarchWarState.MS_WAR_ENTER, "open doors");
        }
        uint ground = war == "oar" ? (uint)CGameTable.MonarchWar.Monarch_EntranceIndex : world.World.Data!.Wars.Castles.Keys.Min();
        Go(world, ground);
        world.Answers.Run($"{war} next");
        Visit.Until(world, IsRead, "the task");
        world.Answers.Run($"{war} {ends}");
        Visit.Until(world, () => !IsRead(), "its end");
        Assert.Equal(ground, Net.MapID);

        bool IsRead() =>
            Scenes.Roots.SelectMany(static root => root.ActiveBelow<CUIWarTask>())
                .Any(panel => panel.Node.ActiveBelow<Label>().Exists(label => label.Text == CLocalization.GetValue(task)));
    }

    /// <summary>Hired helpers don't see names, and their own isn't shown either.</summary>
    [Fact]
    public void AHelperInAWarSeesSidesAndNumbers()
    {
        using TestWorld world = Begin();
        uint castle = Hire(world);
        Go(world, castle);
        byte side = Figure(world).Team;
        Rival friend = Figure(world).Zone.Entities.OfType<Rival>().First(rival => rival.Team == side);
        Visit.Until(world, () => CResManager.s_Instance.FindPlayer(friend.Id) != null, "somebody of the same side");
        string crew = CGameUtility.GetSiegeWarTeam(side);
        Assert.StartsWith(crew, CActorMyPlayer.s_Instance.GetName(), StringComparison.Ordinal);
        Assert.StartsWith(crew, CResManager.s_Instance.FindPlayer(friend.Id)!.GetName(), StringComparison.Ordinal);
        Assert.True(((CNetData.CPlayerData)Figure(world).Record()).m_blMercenary); // as other players see the helper

        int asked = 0;
        Net.Boxed.Add(box => asked += box.Title == CLocalization.GetValue("Text_SiegeWarTapsMS") ? 1 : 0);
        Net.NetData.m_Chat_Combat.Add(new CNetData.CChatMessage());
        Cut(world);
        Visit.Until(world, () => asked > 0, "the way back");
        Stands(world, Home);
        Assert.Empty(Net.NetData.m_Chat_Combat); // messages of this war don't belong to the next one
        Assert.Equal(1, asked);
    }

    /// <summary>After the sides had changed, the helper was asked to come to the castle, although they were already back.</summary>
    [Fact]
    public void AHelperWhoChangesSidesIsNotAskedToCome()
    {
        using TestWorld world = Begin();
        uint castle = Hire(world);
        Go(world, castle);
        List<string> boxes = [];
        Net.Boxed.Add(box => boxes.Add(box.Text));
        bool back = false;
        Net.SiegeWarTold.Add(news => back |= news == CNetHandler.ESiegeWarNews.ComeBack);
        world.Answers.Run("siege next");
        world.Answers.Run("siege fell 1019921"); // the lantern of the defenders
        Visit.Until(world, static () => Net.NetData.SiegeWarManager.m_bSiegeWarReJoin, "the other side");
        Net.NetData.SiegeWarMercenarySoldierManager.IsMercenary = false;
        Cut(world);
        Visit.Until(world, () => back && Net.NetData.SiegeWarMercenarySoldierManager.IsMercenary, "the way back");
        Assert.Empty(boxes);
    }

    /// <summary>The helper was asked again on each map, and still counted as hired in the next war.</summary>
    [Fact]
    public void AHelperWhoseCrewIsOutIsAskedOnceAndHiredUntilTheWarIsOver()
    {
        using TestWorld world = Begin();
        List<ServerBox> boxes = [];
        Net.Boxed.Add(boxes.Add);
        Hire(world);
        world.Answers.Run("siege next");
        world.Answers.Run("siege fell 1019922"); // the lantern of the first attacking guild
        int refusals = CNotice.Refusals;
        boxes.Single().Answered!(true);
        Visit.Until(world, () => CNotice.Refusals > refusals, "the refusal");
        Go(world, Shallows);
        Assert.Equal((1, refusals + 1, true), (boxes.Count, CNotice.Refusals, Net.NetData.SiegeWarMercenarySoldierManager.IsMercenary));
        world.Answers.Run("siege next");
        Visit.Until(world, static () => !Net.NetData.SiegeWarMercenarySoldierManager.IsMercenary, "the end of the contract");
    }

    [Fact]
    public void AnEventThatEndsWhileItsMapLoadsLeadsHome()
    {
        using TestWorld world = Begin();
        world.Answers.Run("raft wide 1");
        Visit.Until(world, static () => Net.NetData.SColosseumData.m_eState == ESColosseumState.SCOLOSSEO_ENTER, "the raft");
        uint raft = (uint)Net.NetData.SColosseumData.m_mapIndex;
        Net.EnterStruggle();
        Visit.Until(world, () => Net.Journey is Journey.Loading && Net.MapID == raft, "the loading screen");
        Assert.True(CMapManager.On(CGameTable.MapData.GetValue(raft).MapType));
        world.World.Get<RaftRequests>().Happen(Figure(world), ["wide", "0"]);
        Visit.Until(world, () => Net.Journey is Journey.Here && Net.MapID == raft, "the raft's map");
        Stands(world, Home);
    }

    /// <summary>If the sides changed during the loading screen, the player stood at the castle without a side until the end of the war.</summary>
    [Fact]
    public void SidesThatChangeWhileTheCastleLoadsTakeThePlayerAlong()
    {
        const int Keepers = 1;
        using TestWorld world = Begin();
        world.Answers.Run("siege start");
        world.Answers.Run("siege next");
        uint castle = world.World.Data!.Wars.Castles.Keys.Min();
        Visit.Until(world, static () => Net.NetData.m_SiegeWarJoinInfo.Value != null, "the war");
        Assert.True(Net.EnterZone(Travel.Wish, castle, 0));
        Visit.Until(world, () => Net.Journey is Journey.Loading && Net.MapID == castle && Figure(world).Team != 0, "the loading screen");
        world.World.Get<Siege>().Happen(Figure(world), ["fell", "1019921"]); // the lantern of the defenders
        Stands(world, Home);
        Stands(world, castle);
        Assert.Equal(Keepers, Figure(world).Team);
    }

    [Fact]
    public void ARefusedWayIsForgottenAndABrokenOneGoesOn()
    {
        const uint Frogs = 201;
        using TestWorld world = Begin();
        world.World.Faults.ZoneResult = (int)Protocol.ErrorCode.ERR_NO_MOVE;
        Assert.True(Net.EnterZone(Travel.Wish, Shallows, 0));
        Stands(world, Home);
        world.World.Faults.ZoneResult = 0;
        Cut(world);
        Stands(world, Home);

        world.World.Faults.LoseAt = Protocol.CS_ZONE_ENTER_REQ;
        Figure(world).OpenWay(Frogs); // already paid for
        Go(world, Frogs);
    }

    [Fact]
    public void WhoCannotGoIsRefusedAWishButLaterFollowsAnOrder()
    {
        const uint Ferry = 1, Weir = 202;
        using TestWorld world = Begin();
        byte level = Net.NetData.m_MyPlayer.m_bLevel;
        Net.NetData.m_MyPlayer.m_bLevel = 5;
        Assert.False(Net.EnterZone(Travel.Wish, Weir, 0));
        Net.NetData.m_MyPlayer.m_bLevel = level;
        Figure(world).Effects.Add(Known.ClayFeet, 10);
        Visit.Until(world, static () => CActorMyPlayer.s_Instance.StateWalkBlock, "clay feet");
        Assert.False(Net.EnterZone(Travel.Wish, Ferry, 0));
        world.Answers.Run("move 1");
        Visit.Until(world, static () => !CActorMyPlayer.s_Instance.StateWalkBlock, "free feet");
        Stands(world, Ferry);

        world.Answers.Run("cut");
        Visit.Until(world, static () => Net.Disconnected.Value, "the loss");
        Assert.False(Net.EnterZone(Travel.Wish, Home, 0));
        Net.EnterZone(Travel.Order, Home, 0);
        Stands(world, Home);
    }

    [Fact]
    public void WhatEndedUnheardHoldsNobody()
    {
        const uint Light = 7;
        using TestWorld world = Begin();
        CActorMyPlayer.s_Instance.PlayerExclusiveEffects.Add(Light);
        CActorMyPlayer.s_Instance.AddBuff(Known.ClayFeet);
        Assert.True(CActorMyPlayer.s_Instance.StateWalkBlock);
        Net.cs_buff_list_req();
        Visit.Until(world, static () => !CActorMyPlayer.s_Instance.StateWalkBlock, "free feet");
        Assert.DoesNotContain(Light, CActorMyPlayer.s_Instance.PlayerExclusiveEffects);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheServerAndTheClientAgreeOnTheShapeAfterAJourney(bool endsOnTheWay)
    {
        const uint Otter = 901, Ferry = 1;
        using TestWorld world = Begin();
        Figure(world).Form = Otter;
        ThingRequests.Show(Figure(world));
        Visit.Until(world, static () => CActorMyPlayer.s_Instance.PetTransIndex == Otter, "an otter");
        Assert.True(Net.EnterZone(Travel.Wish, Ferry, 0));
        Visit.Until(world, static () => Net.Journey is Journey.Loading, "the loading screen");
        Figure(world).Form = endsOnTheWay ? 0 : Otter;
        ThingRequests.Show(Figure(world));
        Stands(world, Ferry);
        Visit.Until(world, static () => !CActorMyPlayer.s_Instance.m_blInLoading, "its look");
        Assert.Equal((int)Figure(world).Form, CActorMyPlayer.s_Instance.PetTransIndex);
    }

    /// <summary>The way to the gardens led through a character at a stall.</summary>
    [Fact]
    public void TheWayToTheGardensKeepsOffTheStallKeeper()
    {
        var keeper = new Vector3(47, 0, 41);
        using TestWorld world = Begin();
        Visit.Until(world, () => Navigation.Ground!.IsShunned(keeper), "the stall keeper");
        Vector3[] way = CGameUtility.CalculatePath(new Vector3(45, 1, 45), new Vector3(46, 1, 20), strolls: true)!;
        for (int i = 1; i < way.Length; i++)
        {
            for (float share = 0; share <= 1; share += 0.05f)
            {
                Assert.True(Vector3.Distance(Vector3.Lerp(way[i - 1], way[i], share) with { Y = 0 }, keeper) > 1.8f, $"{way[i]}");
            }
        }
    }

    /// <summary>The way to the gardens led behind a tree, which hid new players.</summary>
    [Fact]
    public void TheWayToTheGardensLeadsBeforeTheWillow()
    {
        var behind = new Vector3(46, 0, 31);
        using TestWorld world = Begin();
        Visit.Until(world, () => Navigation.Ground!.IsShunned(behind), "the willow");
        Vector3[] way = CGameUtility.CalculatePath(new Vector3(41, 1, 35), new Vector3(48, 1, 24), strolls: true)!;
        Assert.All(way, static corner => Assert.True(corner.X + corner.Z < 77, $"{corner}"));
    }

    /// <summary>The post of a lantern hid the character.</summary>
    [Fact]
    public void NoLampStandsBeforeTheFerryman()
    {
        using TestWorld world = Begin();
        UseRequests.Teleport(Figure(world), new Vector3(45.4f, 1, 44.7f));
        Visit.Until(world,
            static () => CActorMyPlayer.s_Instance.Node.Position is { X: > 45, Z: > 44 }
                && CResManager.s_Instance.ActorsInView.OfType<CActorNpcNormal>()
                    .Any(static person => CActorMyPlayer.s_Instance.CalcTargetDist(person) < 3),
            "the ferryman");
        CActorNpcNormal ferryman = CResManager.s_Instance.ActorsInView.OfType<CActorNpcNormal>()
            .MinBy(CActorMyPlayer.s_Instance.CalcTargetDist)!;
        CMainCamera.s_Instance.HoldTalk(ferryman.Node.Position);
        List<Hit> hits = [];
        foreach (float height in (ReadOnlySpan<float>)[0.3f, 1, 1.7f])
        {
            Vector3 seen = ferryman.Node.Position + height * Vector3.UnitY, eye = CMainCamera.s_Instance.RestingEye;
            var look = new Ray(eye, Vector3.Normalize(seen - eye));
            Assert.Equal(0, Collision.Cast(look, Vector3.Distance(eye, seen), WorldLayer.Mask(WorldLayer.Post), hits));
        }
        CMainCamera.s_Instance.ShowUsual();
    }

    /// <summary>Only the small icon above the object could be tapped. A tap on the object itself made the character walk into it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ATouchTakesWhatLiesThere(bool grows)
    {
        var silvergrass = new Vector3(39.5f, 1, 26.5f);
        using TestWorld world = Begin();
        Go(world, Shallows);
        UseRequests.Teleport(Figure(world), silvergrass + new Vector3(3, 0, 0));
        if (!grows)
        {
            Figure(world).Zone.Lay(new Goods(Known.RiverClay), silvergrass + new Vector3(1, 0, 0), Figure(world).Id);
        }
        CObjectBase? thing = null;
        Visit.Until(world, () =>
        {
            thing = grows
                ? CResManager.s_Instance.FindInteractionObjectBatchIndex(151)
                : CResManager.s_Instance.EnterDropitems.Values.FirstOrDefault()?.MapObj;
            return thing is { m_Resource: not null } && CActorMyPlayer.s_Instance.CalcTargetDist(thing) < 5;
        }, "the thing");
        Touch(thing!.Node.Position + new Vector3(0, 0.2f, 0));
        if (grows)
        {
            Touch(thing.Node.Position + new Vector3(0, 0.2f, 0)); // the first tap selects it
        }
        Visit.Until(world, () => grows ? CActorMyPlayer.s_Instance.Operation != null : CResManager.s_Instance.EnterDropitems.Count == 0,
            "its taking");
        if (grows)
        {
            uint grass = thing.m_nID; // its object may be used for something else afterwards
            ConnectionBoxes.Attach(Net);
            world.Answers.Run("cut");
            Visit.Until(world, static () => CActorMyPlayer.s_Instance.Operation == null, "the end of the line");
            Visit.Until(world, static () => CActorMyPlayer.s_Instance.Operation != null, "its work going on");
            int refusals = CNotice.Refusals;
            ((Operable)Figure(world).Zone.Find(grass)!).Use();
            Visit.Until(world, () => CNotice.Refusals > refusals, "the word that somebody else was quicker");
        }
    }

    /// <summary>One accidental tap on a quest led out of a dungeon, and cost one of the day's two visits or the reward.</summary>
    [Theory]
    [InlineData(23, 203, "Leave_Entry", 1)]
    [InlineData(41, 213, "Leave_Reward")]
    public void AQuestLeadsOutOfADungeonAfterAYes(uint way, uint dungeon, string loss, params object[] values)
    {
        using TestWorld world = Begin();
        world.Answers.Run($"quest {Known.Buckets}");
        Visit.Until(world, static () => CQuestManager.s_Instance.FindQuestData(Known.Buckets)?.m_nQuestIndex == Known.Buckets, "the quest");
        Pay(world, way, dungeon);
        Touch();
        Assert.Null(CQuestManager.Pursued);
        Assert.Contains(CLocalization.Format(loss, values),
            Box.Node.ActiveBelow<Label>().Find(static label => label.Node.Name == "m_MesText")!.Text, StringComparison.Ordinal);
        Answer("m_NoButton");
        Assert.Null(CQuestManager.Pursued);
        Touch();
        Answer("m_YesButton");
        Stands(world, Home);

        static void Touch()
        {
            List<CUIQuestHUDSlot> quests = CUIManager.s_Instance.Node.AllBelow<CUIQuestHUDSlot>();
            CUIQuestHUD.OnClickSlot(quests.Find(static slot => slot.QuestIndex == Known.Buckets)!);
        }
        static void Answer(string button) => Box.Node.ActiveBelow<UIButton>().Find(part => part.Node.Name == button)!.Clicked.Raise();
    }

    /// <summary>Players who already had the needed item were led to the place where it grows, and only then back.</summary>
    [Fact]
    public void AnErrandThatIsDoneAlreadyLeadsNobodyAway()
    {
        const uint Dalnae = 463;
        using TestWorld world = Begin();
        uint grass = CGameTable.QuestData.GetValue(Known.GrassIsMoney).Mission_Target_Id;
        world.Answers.Run($"give {grass} 40");
        world.Answers.Run($"quest {Known.GrassIsMoney}");
        Visit.Until(world,
            () => CQuestManager.s_Instance.FindQuestData(Known.GrassIsMoney)?.m_nQuestIndex == Known.GrassIsMoney
                && CNetData.s_Instance.GetItemTotleCount(grass) >= 40,
            "the quest");
        Vector3 dalnae = CMapManager.s_Instance.FindNpc(Dalnae)!.GetPosition();
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        world.Answers.Run("teleport 45,40"); // beside the character who waits for the item
        Visit.Until(world, () => player.CanMove && Vector3.Distance(player.Node.Position, dalnae) < 4, "the way to her");
        Net.cs_quest_ing_req(Known.GrassIsMoney);
        float farthest = 0;
        Visit.Until(world, () =>
        {
            farthest = Math.Max(farthest, Vector3.Distance(player.Node.Position, dalnae));
            return CUIManager.s_Instance.IsTalking;
        }, "her thanks");
        Assert.InRange(farthest, 0, 8);
    }

    /// <summary>Players who were called away during the crossing were taken across without seeing it.</summary>
    [Fact]
    public void WhoeverIsCalledAwayFromASceneSeesItLater()
    {
        const uint Shallows = 1;
        using TestWorld world = Begin();
        world.Answers.Run($"quest {Known.ItIsLeaving}");
        Visit.Until(world, static () => CQuestManager.s_Instance.FindQuestData(Known.ItIsLeaving)?.m_nQuestIndex == Known.ItIsLeaving, "the quest");
        Net.cs_quest_ing_req(Known.ItIsLeaving);
        Visit.Until(world, static () => CUIResources.s_Instance.MovieManager.ACTIVE, "the scene");
        world.Answers.Run($"move {Shallows}");
        Stands(world, Shallows);
        CQuestManager.s_Instance.StartQuest(Known.ItIsLeaving);
        Stands(world, Home);
        CQuestManager.s_Instance.StartQuest(Known.ItIsLeaving);
        Visit.Until(world, static () => CUIResources.s_Instance.MovieManager.ACTIVE, "the same scene");
    }

    /// <summary>The name of the pier lay on the light across the river, which lit up only when one had come near.</summary>
    [Fact]
    public void TheLightAcrossTheRiverIsSeenFromTheFirstStepOntoThePier()
    {
        using TestWorld world = Begin();
        UseRequests.Teleport(Figure(world), new Vector3(43.5f, 1, 43.5f));
        Visit.Until(world,
            static () => CResManager.s_Instance.ActorsInView.Exists(static actor =>
                actor is CActorNpcNormal { IsTargeting: false, m_Resource: not null }),
            "the light");
        int frames = 0;
        bool named = false;
        Visit.Until(world, () =>
        {
            named |= CUIManager.s_Instance.GetWindow<CUINoticeZonePopup>() is { IsVisible: true } notice
                && notice.Node.AllBelow<Label>().Exists(static label => label.Text == "Lantern Pier");
            return ++frames > 300;
        }, "the name of the place");
        Assert.False(named);
    }

    /// <summary>A tap on a stall made the character walk under its awning, and players had to tap the seller as well.</summary>
    [Theory]
    [InlineData(46.6f, 40.6f, 45, 43)]
    [InlineData(26.6f, 35.4f, 29, 34)]
    public void ATouchOnAStallShowsWhatIsSoldThere(float x, float z, float fromX, float fromZ)
    {
        using TestWorld world = Begin();
        UseRequests.Teleport(Figure(world), new Vector3(fromX, 1, fromZ));
        Visit.Until(world,
            () => CActorMyPlayer.s_Instance.CanMove
                && CGameUtility.Flat(CActorMyPlayer.s_Instance.Node.Position - new Vector3(fromX, 0, fromZ)).Length() < 1,
            "the way there");
        int frames = 0;
        Visit.Until(world, () => ++frames > 60, "the camera");
        Touch(new Vector3(x, 1.9f, z));
        Visit.Until(world, static () => CUIManager.s_Instance.IsWindowInUse, "the wares");
    }

    /// <summary>During conversations, two characters stood inside each other, also where a counter or a wall leaves little room.</summary>
    [Theory]
    [InlineData(1000002, 421)]
    [InlineData(1200004, 422)]
    [InlineData(1000014, 424)]
    [InlineData(1000031, 465)]
    public void WhoeverTalksStandsBeforeThePerson(uint quest, uint speaker)
    {
        using TestWorld world = Begin();
        Hero hero = Figure(world);
        Vector3 person = CMapManager.s_Instance.FindNpc(speaker)!.GetPosition();
        UseRequests.Teleport(hero, person);
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        world.Answers.Run($"quest {quest}");
        Visit.Until(world,
            () => CQuestManager.s_Instance.FindQuestData(quest)?.m_nQuestIndex == quest
                && CGameUtility.Flat(player.Node.Position - person).Length() < 1,
            "the quest, in the midst of them");
        CQuestManager.s_Instance.StartQuest(quest);
        Visit.Until(world, static () => CUIManager.s_Instance.IsTalking, "the talk");
        Assert.InRange(CGameUtility.Flat(player.Node.Position - person).Length(), 1.8f, 4);
    }

    /// <summary>When players walked away from the quest to look around, the character turned back as soon as they released the key.</summary>
    [Fact]
    public void WhoeverLooksRoundIsLeftAMomentAndWhoeverWalksAwayIsLeftAlone()
    {
        using TestWorld world = Begin();
        world.Answers.Run($"quest {Known.GardenTrouble}");
        Visit.Until(world,
            static () => CQuestManager.s_Instance.FindQuestData(Known.GardenTrouble)?.m_nQuestIndex == Known.GardenTrouble, "the quest");
        // at a higher level, the character would notice the creatures from afar and run to them
        CNetData.s_Instance.m_MyPlayer.m_bLevel = 1;
        Net.cs_quest_ing_req(Known.GardenTrouble);
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        Visit.Until(world, () => player.IsTargetMoving, "the way to the gardens");
        player.UpdateJoystick(GestureState.Executing, Vector2.UnitY);
        Visit.Frame(world, 0.2f);
        player.UpdateJoystick(GestureState.Ended, Vector2.Zero);
        double stopped = Clock.RealNow;
        Visit.Until(world, () => player.IsTargetMoving, "the way on");
        Assert.InRange(Clock.RealNow - stopped, 3, 6);
        for (double until = Clock.RealNow + 2; Clock.RealNow < until; Visit.Frame(world, 0.05f))
        {
            player.UpdateJoystick(GestureState.Executing, Vector2.UnitY);
        }
        player.UpdateJoystick(GestureState.Ended, Vector2.Zero);
        Assert.IsType<Pursuit.Nothing>(player.Pursuit); // the player has walked too far for just looking around
    }

    /// <summary>A quest that begins automatically may not ask any question, because nobody may be there to answer.</summary>
    [Fact]
    public void AQuestThatBeginsByItselfLeadsNobodyOutOfADungeon()
    {
        using TestWorld world = Begin();
        world.Answers.Run($"quest {Known.GardenTrouble}");
        Pay(world, way: 41, dungeon: 213);
        Net.cs_quest_ing_req(Known.GardenTrouble);
        Visit.Until(world,
            static () => CQuestManager.s_Instance.FindQuestData(Known.GardenTrouble)?.m_eQuestState == EQuestState.QS_ING, "the quest");
        Assert.Null(CQuestManager.Pursued);
        Assert.False(CMessageBox.isVisible);
    }

    /// <summary>After paying for a dungeon, players were led home when the quest's last creature had fallen.</summary>
    [Fact]
    public void WhoeverPaidForAPlaceMayLookRoundThere()
    {
        using TestWorld world = Begin();
        SendSnailsHome(world);
        Assert.Null(CQuestManager.Pursued);
        Visit.Until(world, static () => IsTold("Text_Quest_MayStay"), "the word that they may stay");
        CQuestManager.s_Instance.StartQuest(Known.CloseTheDoor);
        Assert.False(IsTold("Text_Quest_MayStay")); // this message covered the question about the way home
    }

    /// <summary>The last dropped items stayed on the ground for ever, although the character stood beside them.</summary>
    [Fact]
    public void WhoeverStaysPicksUpWhatFellLast()
    {
        using TestWorld world = Begin();
        SendSnailsHome(world);
        world.Answers.Run($"drop {Known.RiverClay}");
        Visit.Until(world, () => Figure(world).Bag.CountFree(Known.RiverClay) > 0, "the clay");
    }

    private static void SendSnailsHome(TestWorld world)
    {
        const uint ThimbleSnail = 1021;
        world.Answers.Run($"quest {Known.CloseTheDoor}");
        Pay(world, way: 51, dungeon: 281);
        Net.cs_quest_ing_req(Known.CloseTheDoor);
        Visit.Until(world, static () => CQuestManager.Pursued?.State == EQuestState.QS_ING, "the quest");
        world.World.Get<Field>().Tell(Figure(world), EQuestMissionType.QMT_KILL, ThimbleSnail, 5);
        Visit.Until(world,
            static () => CQuestManager.s_Instance.FindQuestData(Known.CloseTheDoor)?.m_eQuestState == EQuestState.QS_COMPLETE, "its end");
    }

    /// <summary>A tap on a shopkeeper or a creature on the map did nothing.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoeverIsFoundOnTheMapIsWalkedTo(bool creature)
    {
        using TestWorld world = Begin();
        CUIWindow map = CUIManager.s_Instance.OpenWindow(UI_UID.Map)!;
        Visit.Until(world, () => CActorMyPlayer.s_Instance.CanMove && map.Node.ActiveBelow<CUIWorldMapNpcIcon>().Count > 0, "the people");
        if (creature)
        {
            map.Node.ActiveBelow<CUISlotBase>().First(static slot => slot.MonsterIndex != 0).OnClick();
            Visit.Frame(world, 0.1f);
            map.Node.ActiveBelow<CUIMapPicture>().Single().Node.ActiveBelow<CUISlotBase>()[0].OnClick();
        }
        else
        {
            map.Node.ActiveBelow<CUIWorldMapNpcIcon>()[^1].Node.GetBelow<UIButton>()!.Clicked.Raise();
        }
        Assert.Equal((true, false), (CActorMyPlayer.s_Instance.IsTargetMoving, CUIManager.s_Instance.IsVisible(UI_UID.Map)));
    }

    private static void Pay(TestWorld world, uint way, uint dungeon)
    {
        world.Answers.Run("gold 1000");
        Visit.Until(world, () => Net.cs_zone_warp_cost_req(way), "the money");
        Stands(world, dungeon);
    }

    /// <summary>Players were offered paid journeys that led away from their quest.</summary>
    [Theory]
    [InlineData(Home, 45, 43, (int)EQuestState.QS_COMPLETE, false)]
    [InlineData(Home, 45, 43, (int)EQuestState.QS_ING, false)]
    [InlineData(Home, 12, 12, (int)EQuestState.QS_COMPLETE, true)]
    [InlineData(1u, 45, 43, (int)EQuestState.QS_COMPLETE, true)]
    public void AShortCutIsShorter(uint map, float x, float z, int state, bool offered)
    {
        using TestWorld world = Begin();
        if (map != Home)
        {
            Go(world, map);
        }
        UseRequests.Teleport(Figure(world), Figure(world).Zone.Map.OnGround(new Vector2(x, z)));
        Visit.Until(world, () => MathF.Abs(CActorMyPlayer.s_Instance.Node.Position.X - x) < 1, "the place");
        Assert.Equal(offered, CQuestManager.GetQuestWarpId(Known.GardenTrouble, (uint)state) != 0);
    }

    /// <summary>The last corner of the path was beside a character, so the player's character stopped inside them.</summary>
    [Fact]
    public void WhoeverComesRoundACornerStopsAsFarAwayAsOthers()
    {
        List<Vector3> way = [new(10, 0, 0), new(10, 0, 1)];
        PathEnd.Shorten(way, Vector3.Zero, 3);
        Assert.Equal([new Vector3(8, 0, 0)], way);
    }

    /// <summary>
    /// A hint told players to click creatures that were still far away, although the character attacked them automatically. For
    /// an item to buy, it only repeated where to buy it.
    /// </summary>
    [Theory]
    [InlineData(1000002, 46, 20)]
    [InlineData(1000008, 27, 38)]
    [InlineData(1200006, 36, 41)]
    public void WhatAQuestTeachesIsDoneByHandWhereItCanBeDone(uint quest, float x, float z)
    {
        using TestWorld world = Begin();
        UseRequests.Teleport(Figure(world), Figure(world).Zone.Map.OnGround(new Vector2(45, 43)));
        world.Answers.Run($"quest {quest}");
        Visit.Until(world, () => CQuestManager.s_Instance.FindQuestData(quest)?.m_nQuestIndex == quest, "the quest");
        CNetData.s_Instance.m_MyPlayer.m_bLevel = 1; // at higher levels, players aren't told how to fight
        Net.cs_quest_ing_req(quest);
        Visit.Until(world, static () => CUIManager.s_Instance.IsVisible(UI_UID.QuestDialogue), "the hint");
        CUIManager.s_Instance.GetWindow<CUIQuestDialogue>()!.Escape();
        CActorMyPlayer me = CActorMyPlayer.s_Instance;
        Visit.Until(world,
            () => !me.IsTargetMoving && Vector3.Distance(me.Node.Position with { Y = 0 }, new Vector3(x, 0, z)) < 9, "the place");
        Assert.IsType<Pursuit.Nothing>(me.Pursuit);
        Assert.False(me.HaveAttackTarget());
        if (quest == 1000002)
        {
            CQuestManager.s_Instance.QuestCountChange(quest, 1);
            CQuestManager.s_Instance.StartQuest(quest);
            // the player has learnt how to fight, so the character continues automatically
            Visit.Until(world, me.HaveAttackTarget, "the next one");
        }
    }

    /// <summary>With a full bag, the character continued to gather, and everything fell on the ground.</summary>
    [Fact]
    public void NobodyGathersIntoAFullBag()
    {
        using TestWorld world = Begin();
        Go(world, Shallows);
        Character own = Figure(world).Character;
        Figure(world).Bag.Give(new Goods(Known.FerrySword, own.BagSize - own.Bag.Count));
        Visit.Until(world, static () => CNetData.s_Instance.InventoryRemainingCount == 0, "the last sword");
        world.Answers.Run($"quest {Known.BarleyCounts}");
        Visit.Until(world,
            static () => CQuestManager.s_Instance.FindQuestData(Known.BarleyCounts)?.m_nQuestIndex == Known.BarleyCounts, "the quest");
        int refusals = CNotice.Refusals;
        Net.cs_quest_ing_req(Known.BarleyCounts);
        Visit.Until(world, () => CNotice.Refusals > refusals, "the word that the bag is full");
        Assert.IsType<Pursuit.Nothing>(CActorMyPlayer.s_Instance.Pursuit);
    }

    /// <summary>After the player had stopped the quest, the character still walked to its plant and gathered it.</summary>
    [Fact]
    public void WhoeverLetsAQuestGoLeavesItsPlantAlone()
    {
        using TestWorld world = Begin();
        Go(world, Shallows);
        CActorMyPlayer me = CActorMyPlayer.s_Instance;
        world.Answers.Run($"quest {Known.BarleyCounts}");
        Visit.Until(world,
            static () => CQuestManager.s_Instance.FindQuestData(Known.BarleyCounts)?.m_nQuestIndex == Known.BarleyCounts, "the quest");
        Net.cs_quest_ing_req(Known.BarleyCounts);
        Visit.Until(world, () => me.IsTargetMoving && me.GetSelectedObject() is CObjectInteraction, "the way to the plant");
        CQuestManager.s_Instance.EndQuest(Known.BarleyCounts);
        for (int frame = 0; frame < 20; frame++)
        {
            Visit.Frame(world, 0.05f);
            Assert.False(me.IsTargetMoving || me.Operation != null);
        }
    }

    /// <summary>Creatures attacked players who were reading a conversation.</summary>
    [Fact]
    public void WhoeverTalksIsLetBe()
    {
        using TestWorld world = Begin();
        Hero hero = Figure(world);
        UseRequests.Teleport(hero, hero.Zone.Map.OnGround(new Vector2(39, 40)));
        Monster follower = CallDumpling(hero, new Vector3(38, 0, 39));
        hero.Strikes();
        follower.Struck(hero, 1);
        Visit.Until(world, () => hero.Health < hero.MaxHealth, "its blow");
        CQuestManager.s_Instance.AddMainQuest(new CNetData.CQuestData
        {
            m_nQuestIdx = Known.GardenTrouble, m_nState = (uint)EQuestState.QS_COMPLETE,
        }, isNew: false);
        CQuestManager.s_Instance.StartQuest(Known.GardenTrouble);
        Visit.Until(world, static () => CUIManager.s_Instance.IsVisible(UI_UID.QuestDialogue), "the thanks");
        int health = hero.Health;
        Visit.Until(world, () => follower.DistanceTo(hero) > 8, "the creature's way home");
        Assert.True(hero.Health >= health && follower.IsAlive);
    }

    /// <summary>After the war had ended, the question "Go to the castle?" was still open.</summary>
    [Fact]
    public void AQuestionThatLeadsToAWarEndsWithIt()
    {
        using TestWorld world = Begin();
        world.Answers.Run("siege start");
        world.Answers.Run("siege next");
        ConnectionBoxes.Attach(Net);
        Visit.Until(world, static () => Net.NetData.m_SiegeWarJoinInfo.Value != null, "the war");
        Net.cs_guild_siegewarfare_can_enter_req();
        string question = CLocalization.GetValue("Text_SiegeWarAskMoveSiegeWarBattle");
        Visit.Until(world, () => CMessageBox.IsAsked(question), "the question");
        world.Answers.Run("siege next");
        Visit.Until(world, () => !CMessageBox.IsAsked(question), "its end");
    }

    [Fact]
    public void WhoseWayClosesStandsStillForTheWorld()
    {
        using TestWorld world = Begin();
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        NavGrid ground = Navigation.Ground!;
        Vector3 goal = new Vector3[] { new(9, 0, 0), new(-9, 0, 0), new(0, 0, 9), new(0, 0, -9) }
            .Select(way => player.Node.Position + way)
            .First(ground.IsOpen);
        Visit.Until(world, () => player.MoveTargetPosition(goal, 0, findPath: false) == CActorBase.ETargetMoving.TM_PATH, "a way");
        Visit.Until(world, () => Figure(world).Way.Moves, "the first steps");
        for (int cell = 0; cell < ground.Width * ground.Depth; cell++)
        {
            ground.Block(cell % ground.Width, cell / ground.Width, 1);
        }
        player.UpdateMoveTargetPosition = true;
        Visit.Until(world, () => !player.IsTargetMoving && !Figure(world).Way.Moves, "the halt");
        Assert.InRange(Vector3.Distance(player.Node.Position, Figure(world).Position), 0, 1);
    }

    /// <summary>On a slow computer a walk ended up to one step before its goal, and whoever was to lie in a bed stood beside it for ever.</summary>
    [Fact]
    public void AWalkEndsAtItsGoalHoweverLongAFrameTakes()
    {
        const float SlowFrame = 0.07f;
        using TestWorld world = Begin();
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        Vector3 goal = player.Node.Position + new Vector3(0.3f, 0, 0);
        Visit.Until(world, () => player.MoveTargetPosition(goal, 0, findPath: false) == CActorBase.ETargetMoving.TM_PATH, "a way");
        while (player.IsTargetMoving)
        {
            Visit.Frame(world, SlowFrame);
        }
        Assert.InRange(CGameUtility.Flat(goal - player.Node.Position).Length(), 0, 0.05f);
    }

    /// <summary>When an automatic buff was due, the character stopped walking, and couldn't get away from creatures.</summary>
    [Theory]
    [InlineData("to a place")]
    [InlineData("to clay")]
    [InlineData("away from a creature")]
    public void ASkillThatIsUsedByItselfEndsNoWalk(string walk)
    {
        COption.UseAutomaticBuff = COption.EUseAutomaticBuff.OFF; // the test uses the buff itself
        using TestWorld world = Begin();
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        Vector3 goal = player.Node.Position + new Vector3(5, 0, 5);
        if (walk == "to clay")
        {
            Figure(world).Zone.Lay(new Goods(Known.RiverClay), goal, Figure(world).Id);
            Visit.Until(world, static () => CResManager.s_Instance.EnterDropitems.Count == 1, "the clay");
            CResManager.s_Instance.EnterDropitems.Values.Single().MapObj!.OnPicking();
        }
        else
        {
            Touch(goal);
        }
        Visit.Until(world, () => player.IsTargetMoving, "the first steps");
        if (walk == "away from a creature")
        {
            world.Answers.Run($"call {Known.MudDumpling}");
            CActorMonster? dumpling = null;
            Visit.Until(world,
                () => (dumpling = CResManager.s_Instance.ActorsInView.OfType<CActorMonster>()
                    .FirstOrDefault(near => player.CalcTargetDist(near) < 2)) != null,
                "the dumpling");
            player.SetAttackTarget(dumpling, forced: false);
        }
        player.AddNextSkill(player.HaveAttackTarget() ? Known.CrescentCut : Known.PlayerSkillPortersStance, byHand: false);
        Visit.Until(world, () => !player.CanMove, "the skill");
        bool isThere = false;
        int looks = 0;
        Visit.Until(world, () =>
        {
            isThere = walk == "to clay"
                ? CResManager.s_Instance.EnterDropitems.Count == 0
                : Vector3.Distance(player.Node.Position, goal) < 2;
            return isThere || ++looks > 100;
        }, "the rest of the way");
        Assert.True(isThere);
    }

    /// <summary>During a fight, a skill used after a tap on the ground never came, and a tap on the ground after a skill was forgotten.</summary>
    [Theory]
    [InlineData("a skill after a place")]
    [InlineData("a place after a skill")]
    public void TheLastTouchInAFightCounts(string touches)
    {
        COption.UseAutomaticBuff = COption.EUseAutomaticBuff.OFF;
        using TestWorld world = Begin();
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        Hero hero = Figure(world);
        hero.Zone.Clear();
        UseRequests.Teleport(hero, new Vector3(57, 1, 30));
        hero.Zone.Spawn(new Herd(0, Known.MudDumpling, 0, [], 0, Lives: 100), hero.Zone.Map.Ground.OnGround(hero.Position + Vector3.UnitX));
        uint id = hero.Zone.Entities.OfType<Monster>().Single().Id;
        Visit.Until(world, () => CResManager.s_Instance.FindMonster(id) is { InViewport: true }, "the dumpling");
        CActorMonster fought = CResManager.s_Instance.FindMonster(id)!;
        player.Hunt();
        Visit.Until(world, () => player.GetAttackTarget() == fought && !player.CanMove, "a blow");
        Vector3 goal = player.Node.Position - new Vector3(7, 0, 0);
        if (touches == "a skill after a place")
        {
            Touch(goal);
            player.AddNextSkill(Known.PlayerSkillPortersStance, byHand: true);
        }
        else
        {
            player.SelectedObject(fought);
            player.AddNextSkill(Known.CrescentCut, byHand: true);
            Touch(goal);
        }
        (int looks, float nearest) = (0, float.MaxValue);
        Visit.Until(world,
            () => (nearest = Math.Min(nearest, Vector3.Distance(player.Node.Position, goal))) < 2 || ++looks > 150, "the way");
        Assert.InRange(nearest, 0, 2);
        Assert.Equal(touches == "a skill after a place", hero.Rests.ContainsKey(Known.PlayerSkillPortersStance));
    }

    /// <summary>If a dash was interrupted before it began, the joystick didn't work until the next dash.</summary>
    [Fact]
    public void WhoeverIsInterruptedBeforeADashCanWalk()
    {
        using TestWorld world = Begin();
        world.Answers.Run($"call {Known.MudDumpling}");
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        Visit.Until(world,
            () =>
                player.CanMove && CResManager.s_Instance.ActorsInView.OfType<CActorMonster>().Any(near => player.CalcTargetDist(near) < 5),
            "the dumpling");
        player.SelectedObject(CResManager.s_Instance.ActorsInView.OfType<CActorMonster>().MinBy(player.CalcTargetDist));
        player.AddNextSkill(Known.PoleVault, byHand: true);
        Push();
        Assert.False(player.IsMoving); // the dash is about to begin
        player.ResetControl(resetAttackTarget: true);
        Push();
        Assert.True(player.IsMoving);

        void Push() => player.UpdateJoystick(GestureState.Executing, Vector2.UnitY);
    }

    /// <summary>The dash ended after one step, or continued at walking speed.</summary>
    [Fact]
    public void AVaultLeadsToItsTarget()
    {
        using TestWorld world = Begin();
        UseRequests.Learn(Figure(world), Known.PoleVault);
        UseRequests.Teleport(Figure(world), new Vector3(52, 1, 28)); // there are no obstacles
        uint called = CallDumpling(Figure(world), new Vector3(57, 0, 28)).Id;
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        CActorMonster? dumpling = null;
        Visit.Until(world,
            () => player.CanMove
                && (dumpling = CResManager.s_Instance.FindMonster(called)) is { InViewport: true }
                && player.CalcTargetDist(dumpling) is > 3 and < 5,
            "the dumpling");
        player.SelectedObject(dumpling!);
        player.AddNextSkill(Known.PoleVault, byHand: true);
        Visit.Until(world, () => Figure(world).Leap != default, "the leap");
        Visit.Until(world, () => Figure(world).Leap == default && !player.IsDash, "its end");
        Assert.InRange(player.CalcTargetDist(dumpling), -1, 1);
        // the attack at its end is still shown
        Assert.Equal(CGameTable.PlayerSkill.GetValue(Known.PoleVault)!.m_Ani_Name, player.CurAniName);
    }

    /// <summary>If the dash couldn't be used yet, the character also stopped its present fight.</summary>
    [Fact]
    public void WhoeverVaultsTooEarlyGoesOnFighting()
    {
        using TestWorld world = Begin();
        Hero hero = Figure(world);
        UseRequests.Learn(hero, Known.PoleVault);
        UseRequests.Teleport(hero, new Vector3(57, 1, 30));
        Monster dumpling = CallDumpling(hero, new Vector3(45, 0, 30));
        int refusals = CNotice.Refusals;
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        Visit.Until(world,
            () => player.CanAttack
                && CResManager.s_Instance.FindMonster(dumpling.Id) is { InViewport: true }
                && player.CalcTargetDist(CResManager.s_Instance.FindMonster(dumpling.Id)) < 13,
            "the dumpling");
        player.SetAttackTarget(CResManager.s_Instance.FindMonster(dumpling.Id), forced: true);
        player.AddNextSkill(Known.PoleVault, byHand: true);
        Visit.Until(world, () => CNotice.Refusals > refusals, "the refusal");
        int looks = 0;
        Visit.Until(world, () => ++looks > 10, "all that is told with it");
        Assert.Equal((dumpling.Id, default), (player.GetAttackTarget()?.m_nID, hero.Leap));
    }

    /// <summary>After a journey on the same map, an attack that was already on its way still hit, and the character ran back to the creature to defend itself.</summary>
    [Fact]
    public void WhoeverTravelsFromAFightStaysWhereTheyAre()
    {
        using TestWorld world = Begin();
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        Hero hero = Figure(world);
        UseRequests.Teleport(hero, new Vector3(57, 1, 30));
        world.Answers.Run($"call {Known.MudDumpling}");
        Monster dumpling = hero.Zone.Entities.OfType<Monster>().MinBy(hero.DistanceTo)!;
        dumpling.Struck(hero, 1);
        Visit.Until(world, () => CResManager.s_Instance.FindMonster(dumpling.Id)?.m_nAttackTargetObjectID == hero.Id, "its blow");
        Vector3 goal = hero.Zone.Map.Spawn;
        UseRequests.Teleport(hero, goal);
        int looks = 0;
        Visit.Until(world, () => ++looks > 60, "what follows");
        Assert.Null(player.GetAttackTarget());
        Assert.InRange(Vector3.Distance(player.Node.Position, goal), 0, 1);
    }

    /// <summary>
    /// In a war, the attack button asked players to choose a target or led them to a creature, although opponents were near. A
    /// press beside an opponent made the character walk away, and fighters who were waiting for the start could be attacked.
    /// </summary>
    [Fact]
    public void InAWarTheAttackButtonFindsOpponentsAsSoonAsItBegins()
    {
        const uint Bridges = 3001;
        using TestWorld world = Begin("smith");
        CNetData.CWorldSiegeWar war = Net.NetData.WorldSiegeWar;
        world.Answers.Run("bridges start");
        Visit.Until(world, () => war.m_eState.Value == EWorldSiegeWarState.BID, "the bids");
        Net.cs_world_siege_war_bid_req(1000);
        Visit.Frame(world, 0.1f);
        Next(EWorldSiegeWarState.READY);
        Next(EWorldSiegeWarState.ENTER);
        Go(world, Bridges);
        CActorMyPlayer me = CActorMyPlayer.s_Instance;
        List<CObjectBase> opponents = [];
        Visit.Until(world, () =>
        {
            CResManager.s_Instance.GetPlayerList(opponents, isOnlyEnemy: true, isExceptSafeZone: true);
            return opponents.Count > 0;
        }, "opponents");
        Assert.False(me.SearchAttackButton());
        Next(EWorldSiegeWarState.STARTED);
        CNetData.s_Instance.MonarchWar.m_eState.OnNext(EMonarchWarState.MS_WAR_ENTER); // for another war, players are waiting elsewhere
        Vector3 place = opponents[0].Node.Position + 3 * CGameUtility.FlatDirection(opponents[0].Node.Position, me.Node.Position);
        world.Answers.Run(FormattableString.Invariant($"teleport {place.X},{place.Z}"));
        Visit.Until(world, () => Vector3.Distance(me.Node.Position, place) < 2 && me.SearchAttackButton(), "somebody to fight");
        CObjectBase opponent = me.GetAttackTarget()!;
        Assert.Equal((true, false), (opponent is CActorPlayer, opponent.m_nTeam == me.m_nTeam));
        Vector3 middle = CMainCamera.s_Instance.GetCamera().ToScreen(opponent.Node.Position + Vector3.UnitY);
        me.OnPicking(new Vector2(middle.X + App.Resolution.Y / 18, middle.Y));
        Assert.Same(opponent, me.GetAttackTarget());

        void Next(EWorldSiegeWarState state)
        {
            world.Answers.Run("bridges next");
            Visit.Until(world, () => war.m_eState.Value == state, $"{state}");
        }
    }

    /// <summary>The change of map closed the window that the player was using.</summary>
    [Theory]
    [InlineData(nameof(UI_UID.Equip))]
    [InlineData(nameof(UI_UID.EmoticonPopup))]
    public void TheWayToAnotherMapWaitsForAnOpenWindow(string name)
    {
        using TestWorld world = Begin();
        LeadToTheFord(world);
        Input.Post(new InputEvent(InputKind.MouseGone));
        CUIWindow window = CUIManager.s_Instance.OpenWindow(Enum.Parse<UI_UID>(name))!;
        int looks = 0;
        Visit.Until(world, () => CMapManager.s_Instance.GetPortalIndex(CActorMyPlayer.s_Instance.Node.Position) != 0 && ++looks > 40,
            "the portal");
        Assert.Equal((true, Home), (window.IsVisible, Net.MapID));
        window.Close();
        Stands(world, Shallows);
    }

    /// <summary>After declining a paid journey, the character stopped in front of the portal instead of walking on.</summary>
    [Fact]
    public void WhoeverDeclinesToPayWalksOn()
    {
        using TestWorld world = Begin();
        LeadToTheFord(world);
        Input.Post(new InputEvent(InputKind.MouseGone));
        CQuestManager.s_Instance.QuestMoveWarp(Known.LightsOverTheFord, (uint)EQuestState.QS_ING);
        Assert.True(CMessageBox.isVisible);
        CUIResources.s_Instance.MessageBox.Escape();
        Stands(world, Shallows);
        Assert.False(CMessageBox.isVisible);
    }

    /// <summary>If the server took the character away while a portal asked its question, the end of the question pulled it back.</summary>
    [Fact]
    public void APortalLetsGoOfWhoeverIsTakenAway()
    {
        using TestWorld world = Begin();
        world.Answers.Run("teleport 11,45");
        Visit.Until(world, static () => CMessageBox.isVisible, "the question");
        world.Answers.Run("teleport 32,32");
        Visit.Until(world, static () => !CMessageBox.isVisible, "its end");
        Assert.InRange(Vector3.Distance(Figure(world).Position, CActorMyPlayer.s_Instance.Node.Position), 0, 1);
    }

    /// <summary>After a refused journey, further taps on the quest did nothing, because the character was already inside the portal.</summary>
    [Fact]
    public void WhoeverIsRefusedAtAPortalCanTryItAgain()
    {
        using TestWorld world = Begin();
        int refusals = CNotice.Refusals;
        world.World.Faults.ZoneResult = (int)Protocol.ErrorCode.ERR_DEATHTOWER_PLAYER_FULL;
        LeadToTheFord(world);
        Visit.Until(world, () => CNotice.Refusals > refusals && CQuestManager.Pursued == null, "the refusal");
        world.World.Faults.ZoneResult = 0;
        CQuestManager.s_Instance.StartQuest(Known.LightsOverTheFord);
        Stands(world, Shallows);
    }

    /// <summary>The character first used a buff, so a press on the quest seemed to do nothing.</summary>
    [Fact]
    public void WhoeverSetsOutOnAnErrandWalksAtOnce()
    {
        using TestWorld world = Begin();
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        Visit.Until(world, () => player.Hand.HasLeft && !CTimeContentManager.s_Instance.IsSkillCoolTime(Known.PlayerSkillPortersStance),
            "a stance that could be taken again");
        Vector3 start = player.Node.Position;
        CQuestManager.s_Instance.AddMainQuest(new CNetData.CQuestData
        {
            m_nQuestIdx = Known.LightsOverTheFord, m_nState = (uint)EQuestState.QS_ING,
        }, isNew: false);
        CQuestManager.s_Instance.StartQuest(Known.LightsOverTheFord);
        double later = Clock.Now + 1;
        Visit.Until(world, () => Clock.Now > later, "the first steps");
        Assert.InRange(Vector3.Distance(start, player.Node.Position), 2, 20);
    }

    /// <summary>If the character was revived before the animation of its fall had ended, it became invisible.</summary>
    [Fact]
    public void WhoeverGetsUpBeforeTheFallIsOverStaysInSight()
    {
        using TestWorld world = Begin();
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        world.Answers.Run("fall");
        Visit.Until(world, () => !player.IsAlive, "the fall");
        Net.cs_zone_player_revival_req(1);
        Visit.Until(world, () => player.IsAlive, "new life");
        double later = Clock.Now + 5;
        Visit.Until(world, () => Clock.Now > later, "the time that a fall takes");
        Assert.False(player.MaterialFxRunning);
    }

    /// <summary>While the character stood in a portal, the player paid for a journey with the map. The portal was faster, and led to another place.</summary>
    [Fact]
    public void APaidJourneyEndsWhereItSaysAlsoFromWithinAGate()
    {
        using TestWorld world = Begin();
        CUIManager.s_Instance.OpenWindow<CUIFriend>();
        LeadToTheFord(world);
        Visit.Until(world,
            static () => CMapManager.s_Instance.GetPortalIndex(CActorMyPlayer.s_Instance.Node.Position) != 0
                && !CActorMyPlayer.s_Instance.IsTargetMoving,
            "the gate");
        Assert.True(Net.cs_zone_warp_cost_req(Known.ToFrogPuddles));
        CUIManager.s_Instance.CloseWindow(UI_UID.Friend);
        Stands(world, Shallows);
        Vector3 puddles = Figure(world).Zone.Map.OnGround(Figure(world).Zone.Map.Portals.Find(static door => door.Index == 114)!.Arrival);
        Assert.InRange(Vector3.Distance(puddles, Figure(world).Position), 0, 4);
    }

    /// <summary>Once a character had dashed, its legs no longer followed a higher speed, and its feet slid.</summary>
    [Fact]
    public void LegsFollowTheSpeedAlsoAfterADash()
    {
        using TestWorld world = Begin();
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        float usual = player.GetPlayerData.PlayerStat.Run_Speed;
        player.MoveSpeed = usual;
        player.Dash = new Dash(player.Node.Position, IsUnderWay: true);
        player.DashTargetPosition(Known.PlayerSkillPortersStance, 3 * usual);
        float dashing = player.MoveAinSpeed;
        player.StopDashMoving();
        player.MoveSpeed = 1.25f * usual;
        Assert.Equal((1, 1.25f), (dashing, player.MoveAinSpeed));
    }

    /// <summary>If creatures pushed the character aside in a fight, the server had it at another place.</summary>
    [Fact]
    public void WhoeverIsPushedAsideInAFightTellsTheWorld()
    {
        using TestWorld world = Begin();
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        Vector3 aside = new Vector3[] { new(4, 0, 0), new(-4, 0, 0), new(0, 0, 4), new(0, 0, -4) }.Select(way => player.Node.Position + way)
            .First(place => Navigation.Ground!.IsOpen(place) && !CGameUtility.HaveBarrierInPos(player.Node.Position, place));
        player.ResetControl(resetAttackTarget: true);
        player.CorrectSvrPos(aside, findHeight: true, tolerance: 1);
        int looks = 0;
        Visit.Until(world, () => ++looks > 20, "the push");
        player.OnReactEnd();
        Visit.Until(world, () => ++looks > 30, "all that is told with it");
        Assert.InRange(Vector3.Distance(player.Node.Position, Figure(world).Position), 0, 0.5f);
    }

    /// <summary>Near a lamp, taps on the ground did nothing, and attacks were refused as if there were a wall.</summary>
    [Fact]
    public void BesideALampOneWalksAndStrikesAsAnywhereElse()
    {
        using TestWorld world = Begin();
        var lamp = new Vector3(29, 0, 25); // the lamp on the square
        Assert.False(Navigation.Ground!.IsOpen(lamp));
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        Visit.Until(world, () => player.CanMove, "the first moments");
        List<Vector3> dead = [];
        for (int turn = 0; turn < 16; turn++)
        {
            (float sin, float cos) = MathF.SinCos(turn * MathF.Tau / 16);
            Vector3 beside = Navigation.Ground.OnGround(lamp + new Vector3(sin, 0, cos));
            player.StopTargetMoving();
            Touch(beside);
            if (!player.IsTargetMoving || CGameUtility.HaveBarrierInPos(beside, beside + 4 * new Vector3(sin, 0, cos)))
            {
                dead.Add(beside);
            }
        }
        Assert.Empty(dead);
    }

    /// <summary>A question of the server that was shown at the login failed, because its window no longer existed.</summary>
    [Fact]
    public void TheLoginOpensThoughAMapIsStillLoadingAndSomethingIsAsked()
    {
        using TestWorld world = Begin();
        Assert.True(Net.EnterZone(Travel.Wish, 1, 0));
        Visit.Until(world, static () => Net.Journey is Journey.Loading && CSceneLoadManager.s_blLoading, "the loading screen");
        CMessageBox.Show("?");
        CGameManager.s_Instance.BackToLogin();
        Visit.Until(world,
            static () =>
                CGameManager.s_Instance.GetGameStepObject<CUIScreen>(CGameManager.EGameStep.GS_LOGIN) != null && !CLoading.Background,
            "the login");
        Assert.Equal((false, false), (CMapManager.HasInstance, CMessageBox.isVisible));
    }

    /// <summary>Players who came back after a long absence weren't told at the login what had happened to their character.</summary>
    [Fact]
    public void WhoeverWasAwayReadsAtTheLoginWhatHappenedMeanwhile()
    {
        using TestWorld world = Begin();
        long fell = GameTimer.GetServerTime();
        CUIManager.s_Instance.OpenWindow<CUIFriend>();
        CUIManager.s_Instance.OpenWindow<CUIDeathPopup>()!.Show(new CNetData.CDeathInfo { nMapIndex = 1, lDeadTime = fell });
        CMessageBox.Show("The plan is finished.");
        CMessageBox.Show("Buy it?", CMessageBox.EButtonType.OkCancel, static _ => { });
        Meanwhile.Go();
        CGameManager.s_Instance.SignOutAbsent();
        Visit.Until(world,
            static () =>
                CGameManager.s_Instance.GetGameStepObject<CUIScreen>(CGameManager.EGameStep.GS_LOGIN) != null && !CLoading.Background,
            "the login");
        Assert.True(CMessageBox.IsAsked("The plan is finished.\n"
            + CLocalization.Format("Text_Death_At", StringHelper.DateFormat(GameTimer.ServerTimeToDateTime(fell))) + "\n"
            + CLocalization.GetValue("msg_pause_longtime")));
    }

    /// <summary>Begins a quest that leads through the portal to the Shallows.</summary>
    private static void LeadToTheFord(TestWorld world)
    {
        UseRequests.Teleport(Figure(world), Figure(world).Zone.Map.OnGround(new Vector2(16, 43)));
        Visit.Until(world, static () => CActorMyPlayer.s_Instance.Node.Position.X == 16, "the place");
        CQuestManager.s_Instance.AddMainQuest(new CNetData.CQuestData
        {
            m_nQuestIdx = Known.LightsOverTheFord, m_nState = (uint)EQuestState.QS_ING,
        }, isNew: false);
        CQuestManager.s_Instance.StartQuest(Known.LightsOverTheFord);
    }

    /// <summary>News interrupted by a journey was never shown again, while the announcement of the journey was repeated after the arrival.</summary>
    [Fact]
    public void NewsThatNobodyHasReadOutlastsAJourneyUnlessItIsPast()
    {
        const string News = "New in the menu: Boss dungeons";
        const uint Beach = 1;
        using TestWorld world = Begin();
        CNotice notice = CUIResources.s_Instance.Notice;
        Visit.Until(world, () => !notice.IsShown, "silence");
        CNotice.Show(News);
        Visit.Until(world, () => Reads(News), "the news");
        Net.SkillLearnt.Raise(1);
        Visit.Until(world, () => !notice.IsShown, "something greater");
        double left = Clock.Now + 2;
        Visit.Until(world, () => Clock.Now > left, "the moment at which its turn comes on the way");
        world.Answers.Run($"move {Beach}");
        Stands(world, Beach);
        Visit.Until(world, () => Reads(News), "the news again");
        int looks = 0;
        Visit.Until(world,
            () => Reads(CLocalization.Format("msg_force_map_move", CGameTable.MapData.GetValue(Beach).Name)) || ++looks > 400,
            "all other news");
        Assert.True(looks > 400);
    }

    /// <summary>News whose turn came during a loading screen was never shown. News about the old map isn't needed any more.</summary>
    [Fact]
    public void NewsThatWaitsBehindOtherNewsOutlastsAJourney()
    {
        const string First = "The ferry is late.", Second = "Your bid has won.", Here = "Stay off the pier.";
        using TestWorld world = Begin();
        Visit.Until(world, static () => !CUIResources.s_Instance.Notice.IsShown, "silence");
        CNotice.Show(First);
        CNotice.Show(Here, stillTrue: CNotice.WhileHere());
        CNotice.Show(Second);
        world.Answers.Run("move 1");
        bool warned = false;
        Visit.Until(world, () => (warned |= Reads(Here)) || Reads(Second), "the news");
        Assert.False(warned);
    }

    private static void Touch(Vector3 place)
    {
        Vector3 touch = CMainCamera.s_Instance.GetCamera().ToScreen(place);
        CActorMyPlayer.s_Instance.OnPicking(new Vector2(touch.X, touch.Y));
    }

    /// <summary>Lets a guild hire the player, and returns the castle for which it fights.</summary>
    private static uint Hire(TestWorld world)
    {
        world.Answers.Run("castle war");
        world.Answers.Run("castle close");
        uint castle = world.World.Data!.Wars.Castles.Keys.Min();
        Castles castles = world.World.Get<Castles>();
        Visit.Until(world, () => castles.Phase(castle) == CNetData.ESiegeWarfareProcessState.e_WarStart, "the war");
        Net.cs_siege_mercenary_apply_req((int)castle, (int)castles.Attackers(castle)[0]);
        Visit.Until(world, static () => Net.NetData.SiegeWarMercenarySoldierManager.IsMercenary, "the contract");
        return castle;
    }

    /// <summary>Breaks the connection, and waits until the player is back on a map.</summary>
    private static void Cut(TestWorld world)
    {
        bool back = false;
        Net.ZoneEntered.Add(() => back = true);
        world.Answers.Run("cut");
        Visit.Until(world, () => back, "the way back");
    }
}
