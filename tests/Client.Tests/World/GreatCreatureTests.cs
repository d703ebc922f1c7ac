using Tiv.LocalWorld.Game;
using static Tiv.Traveller;

namespace Tiv;

/// <summary>Great creatures: their rings, how they are seen, and the way to them and away.</summary>
public sealed class GreatCreatureTests
{
    private const uint CandleMoth = 1024;

    private static CNetData.CWorldBoss Uncle => CNetData.s_Instance.WorldBoss;

    /// <summary>Automatic fighting stood in the red ring for over a second, and took the blow.</summary>
    [Fact]
    public void WhoFightsByThemselvesStepsOutOfTheRedRing()
    {
        using TestWorld world = Begin();
        Hero hero = Face(world, Known.OldToll, new Vector3(6, 0, 0));
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        player.Hunt();
        (Vector3 Place, float Reach) sign = default;
        Visit.Until(world, () => (sign = CResManager.s_Instance.Signs.Values.FirstOrDefault()).Reach > 0, "its warning");
        Assert.InRange(Vector3.Distance(player.Node.Position, sign.Place), 0, sign.Reach);
        Visit.Until(world, static () => CResManager.s_Instance.Signs.Count == 0, "the blow");
        Assert.True(hero.DistanceTo(sign.Place) > sign.Reach);
        Visit.Until(world, () => !player.CanMove, "the next blow of its own");
    }

    /// <summary>Whoever had nobody in reach stood still as long as any ring lay anywhere on the map.</summary>
    [Fact]
    public void ARedRingFarAwayHoldsNobodyUp()
    {
        using TestWorld world = Begin();
        Hero hero = Figure(world);
        hero.Zone.Clear();
        UseRequests.Teleport(hero, new Vector3(57, 1, 30));
        Monster dumpling = CallDumpling(hero, hero.Position - new Vector3(9, 0, 0));
        CResManager.s_Instance.Signs[1] = (hero.Position - new Vector3(40, 0, 0), 5);
        CActorMyPlayer.s_Instance.Hunt();
        Visit.Until(world, () => dumpling.Health < dumpling.MaxHealth, "the first blow");
    }

    /// <summary>Of all ways out, archers took the one through the creature, and crept along its body until the blow fell.</summary>
    [Fact]
    public void TheWayOutOfARedRingLeadsRoundTheCreature()
    {
        using TestWorld world = Begin();
        Face(world, Known.OldToll, new Vector3(6, 0, 0));
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        player.Hunt();
        Visit.Until(world, () => player.GetAttackTarget() is CActorMonster { IsGreat: true }, "its enemy");
        (Vector3 place, float reach) = CResManager.s_Instance.Signs[1] = (player.Node.Position, 5);
        Visit.Until(world, () => Vector3.Distance(player.GetMoveTargetDestination(), place) > reach, "the way out");
        CObjectBase turtle = player.GetAttackTarget()!;
        Assert.True(Vector3.Distance(player.GetMoveTargetDestination(), turtle.Node.Position) > turtle.m_fBBoxRadius);
    }

    /// <summary>Archers had stepped out in time, and went back in to reach their enemy on the other side.</summary>
    [Fact]
    public void NobodyWalksThroughARedRingToTheirEnemy()
    {
        using TestWorld world = Begin();
        Hero hero = Figure(world);
        hero.Zone.Clear();
        UseRequests.Teleport(hero, new Vector3(57, 1, 30));
        Monster dumpling = CallDumpling(hero, hero.Position - new Vector3(14, 0, 0));
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        player.Hunt();
        Visit.Until(world, () => player.IsTargetMoving, "setting out");
        (Vector3 place, float reach) = CResManager.s_Instance.Signs[1] = (player.Node.Position - new Vector3(6, 0, 0), 3);
        float nearest = float.MaxValue;
        for (int tenth = 0; tenth < 30; tenth++)
        {
            Visit.Frame(world, 0.1f);
            nearest = Math.Min(nearest, Vector3.Distance(player.Node.Position, place));
        }
        Assert.True(nearest > reach + 1);
        CResManager.s_Instance.Signs.Clear();
        Visit.Until(world, () => dumpling.Health < dumpling.MaxHealth, "the first blow");
    }

    /// <summary>He followed whoever stepped aside at every blow, up to the herons, who felled newcomers.</summary>
    [Fact]
    public void AFightWithOldTollStaysWhereItBegan()
    {
        const int Rings = 4;
        using TestWorld world = Begin();
        Hero hero = Face(world, Known.OldToll, new Vector3(6, 0, 0));
        Monster turtle = hero.Zone.Entities.OfType<Monster>().Single();
        Vector3 home = turtle.Position;
        CActorMyPlayer.s_Instance.Hunt(Known.OldToll);
        for (int ring = 0; ring < Rings; ring++)
        {
            Visit.Until(world, static () => CResManager.s_Instance.Signs.Count > 0, "its warning");
            Visit.Until(world, static () => CResManager.s_Instance.Signs.Count == 0, "the blow");
            hero.Health = hero.MaxHealth; // alone one hardly outlasts that many
        }
        Assert.InRange(Vector3.Distance(home, turtle.Position), 0, 2);
    }

    /// <summary>It had walked over the player, who struck it from within. The quest list made room for it, and on the next map it was still folded away.</summary>
    [Fact]
    public void NobodyFightsAGreatCreatureFromInsideOrFromAfar()
    {
        using TestWorld world = Begin();
        List<bool> fought = [];
        CMainCamera.GreatSeen.Add(fought.Add);
        Hero hero = Figure(world);
        hero.Zone.Clear();
        UseRequests.Teleport(hero, new Vector3(50, 1, 14));
        hero.Zone.Call(Known.OldToll, hero.Position);
        Monster turtle = hero.Zone.Entities.OfType<Monster>().Single();
        Visit.Until(world, () => CResManager.s_Instance.FindMonster(turtle.Id) is { InViewport: true }, "it");
        CActorMonster seen = CResManager.s_Instance.FindMonster(turtle.Id)!;
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        player.SetAttackTarget(seen, forced: true);
        Visit.Until(world, () => turtle.Health < turtle.MaxHealth, "a blow");
        Assert.True(player.CalcTargetDist(seen) > 0.15f * seen.m_fBBoxRadius); // its face reaches past its radius
        Go(world, Shallows);
        CMainCamera.GreatSeen.Remove(fought.Add);
        Assert.Equal([true, false], fought);
    }

    /// <summary>They were a pale shape on the neck of the Tenth Lamp.</summary>
    [Fact]
    public void WhoeverFightsAGreatCreatureComesOutFromBehindIt()
    {
        using TestWorld world = Begin();
        Hero hero = Face(world, Known.TenthLamp, new Vector3(0, 0, 5));
        uint lamp = hero.Zone.Entities.OfType<Monster>().Single().Id;
        Visit.Until(world, () => CResManager.s_Instance.FindMonster(lamp) is { InViewport: true }, "it");
        (CActorMyPlayer player, CActorMonster seen) = (CActorMyPlayer.s_Instance, CResManager.s_Instance.FindMonster(lamp)!);
        Assert.True(CMainCamera.s_Instance.IsBehind(seen, player.Node.Position));
        player.SetAttackTarget(seen, forced: true);
        Visit.Until(world, () => !CMainCamera.s_Instance.IsBehind(seen, player.Node.Position) && player.CalcTargetDist(seen) > 0, "the player beside it");
    }

    /// <summary>They were a small figure at the top, half under its health.</summary>
    [Fact]
    public void WhoeverFightsBehindAGreatCreatureIsSeenBelowItsName()
    {
        using TestWorld world = Begin();
        Hero hero = Face(world, Known.OldToll, new Vector3(4.5f, 0, 4.5f));
        uint turtle = hero.Zone.Entities.OfType<Monster>().Single().Id;
        Visit.Until(world, () => CResManager.s_Instance.FindMonster(turtle) is { InViewport: true }, "it");
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        player.SetAttackTarget(CResManager.s_Instance.FindMonster(turtle), forced: true);
        for (int i = 0; i < 90; i++)
        {
            Visit.Frame(world, 1 / 30f);
        }
        Assert.True(CMainCamera.FightsGreat);
        Assert.InRange(CMainCamera.s_Instance.ToViewport(player.Node.Position).Y, 0.3f, 0.58f);
    }

    /// <summary>"Make room!" lay behind the health of whoever said it.</summary>
    [Fact]
    public void WhatAGreatCreatureSaysIsReadBelowItsHealth()
    {
        const uint TheUncle = 1007;
        using TestWorld world = Begin();
        Hero hero = Face(world, TheUncle, new Vector3(-10, 0, -10));
        CActorMyPlayer.s_Instance.IsFixPosition = true;
        uint uncle = hero.Zone.Entities.OfType<Monster>().Single().Id;
        Visit.Until(world, () => CResManager.s_Instance.FindMonster(uncle) is { InViewport: true }, "him");
        CActorMonster seen = CResManager.s_Instance.FindMonster(uncle)!;
        CActorMyPlayer.s_Instance.SetAttackTarget(seen, forced: true);
        seen.HudUnitManager!.SetSpeechBubbleText("Make room!", fadeTime: 0);
        UIBox words = seen.HudUnitManager.FindUnit<CSpeechBubble>(CHudUnitManager.EHUD_TYPE.HT_SPEECHBUBBLE)!.Node.Get<UIBox>()!;
        for (int i = 0; i < 60; i++)
        {
            Visit.Frame(world, 1 / 30f);
        }
        UIBox health = CUIManager.s_Instance.m_UIMainHUD!.Node.ActiveBelow<CUIBossInfo>().Single().Node.Get<UIBox>()!;
        Assert.InRange(health.ScreenMiddle.Y - words.ScreenMiddle.Y, (words.Size.Y + health.Size.Y) / 2, 5 * words.Size.Y);
    }

    /// <summary>Whoever hunted others beside the Tenth Lamp, or had fallen before it, stood at the picture's edge, and the quest list stayed folded away. Whoever had chosen it missed it with the second click.</summary>
    [Fact]
    public void AGreatCreatureOfTheFieldsIsLookedAtAsLongAsItIsFought()
    {
        using TestWorld world = Begin();
        List<bool> looked = [];
        CMainCamera.GreatSeen.Add(looked.Add);
        Go(world, Shallows);
        Hero hero = Face(world, Known.TenthLamp, new Vector3(9, 0, 0));
        uint lamp = hero.Zone.Entities.OfType<Monster>().Single().Id;
        Visit.Until(world, () => CResManager.s_Instance.FindMonster(lamp) is { InViewport: true }, "it");
        CActorMyPlayer.s_Instance.SelectedObject(CResManager.s_Instance.FindMonster(lamp));
        for (int i = 0; i < 60; i++)
        {
            Visit.Frame(world, 1 / 30f);
        }
        Assert.Empty(looked);
        CActorMyPlayer.s_Instance.SelectedObject(CResManager.s_Instance.FindMonster(lamp));
        Visit.Until(world, () => looked.Count == 1, "the fight");
        world.Answers.Run("fall");
        Visit.Until(world, () => looked.Count == 2, "the player alone");
        CMainCamera.GreatSeen.Remove(looked.Add);
    }

    /// <summary>The quest led them back under the lamp again and again, until nothing was left to drink.</summary>
    [Fact]
    public void WhoeverLeavesAGreatCreatureIsNotLedBackByTheQuest()
    {
        const uint OneLampTooMany = 1000035;
        using TestWorld world = Begin();
        Go(world, Shallows);
        Monster lamp = Face(world, Known.TenthLamp, new Vector3(5, 0, 0)).Zone.Entities.OfType<Monster>().Single();
        world.Answers.Run($"quest {OneLampTooMany}");
        Visit.Until(world, static () => CQuestManager.s_Instance.FindQuestData(OneLampTooMany)?.m_nQuestIndex == OneLampTooMany, "the quest");
        Net.cs_quest_ing_req(OneLampTooMany);
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        Visit.Until(world, () => lamp.Health < lamp.MaxHealth, "the first blow");
        Visit.Until(world, () =>
        {
            player.UpdateJoystick(GestureState.Executing, Vector2.UnitY);
            return player.Pursuit is Pursuit.Nothing;
        }, "enough of it");
        player.UpdateJoystick(GestureState.Ended, Vector2.Zero);
        for (double until = Clock.RealNow + 8; Clock.RealNow < until;)
        {
            Visit.Frame(world, 0.05f);
            Assert.False(player.IsTargetMoving);
        }
    }

    /// <summary>Automatic play was gone before the Tenth Lamp lay, and its end was a thin line below a new level.</summary>
    [Fact]
    public void NobodyTurnsAwayFromAGreatCreatureThatStillFalls()
    {
        const uint ItsNews = 71;
        using TestWorld world = Begin();
        Hero hero = Figure(world);
        CActorMonster seen = FellTheTenthLamp(world);
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        COption.AcquisitionPriorityItem = false; // it leaves a lot, and one thing after the other is picked up
        CallDumpling(hero, hero.Position + new Vector3(0, 0, 3)); // earlier, one sweep would fell both
        double fell = Clock.RealNow;
        CNetHandler.s_Instance.SkillLearnt.Raise(1);
        hero.Zone.After(1, () => hero.Zone.TellNews(ItsNews, talk => Answers.SC_ZONE_MONSTER_DESPAWN_NOTI(0, hero.Zone.Map.Id, talk)));
        Visit.Until(world, static () => CUIManager.s_Instance.IsVisible(UI_UID.GreatEnd) || CUIManager.s_Instance.IsVisible(UI_UID.SkillGain), "the news");
        Assert.True(CUIManager.s_Instance.IsVisible(UI_UID.GreatEnd));
        Visit.Until(world, () => player.HaveAttackTarget() && !player.IsAttackTarget(seen), "the next fight");
        Assert.InRange(Clock.RealNow - fell, 3, 10);
        Assert.False(CUIManager.s_Instance.IsVisible(UI_UID.GreatEnd)); // read in peace
        Visit.Until(world, static () => CUIManager.s_Instance.IsVisible(UI_UID.SkillGain), "the lesser news");
    }

    /// <summary>The lamp seller's thanks wait on another map: whoever had sent the Tenth Lamp home was marched off before she could enjoy it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AQuestLeadsOnOnceTheEndOfAGreatCreatureIsTold(bool isAttacked)
    {
        const uint ItsNews = 71;
        using TestWorld world = Begin();
        FellTheTenthLamp(world);
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        COption.AcquisitionPriorityItem = false;
        if (isAttacked)
        {
            Hero hero = Figure(world);
            Monster herd = CallDumpling(hero, hero.Position + new Vector3(0, 0, 3));
            hero.Zone.Strike(herd, 0, ESkillTableType.ST_MONSTER_SKILL, hero, [hero], 1, 0);
        }
        Visit.Until(world, () => player.CanMove, "the end of the blow");
        CQuestManager.s_Instance.AddMainQuest(new CNetData.CQuestData { m_nQuestIdx = LightsOverTheFord, m_nState = (uint)EQuestState.QS_ING }, isNew: false);
        CQuestManager.s_Instance.StartQuest(LightsOverTheFord);
        Figure(world).Zone.After(1, () => Figure(world).Zone.TellNews(ItsNews, static talk => Answers.SC_ZONE_MONSTER_DESPAWN_NOTI(0, 0, talk)));
        bool told = false;
        Visit.Until(world, () =>
        {
            told |= CUIManager.s_Instance.IsVisible(UI_UID.GreatEnd);
            return player.IsTargetMoving && !player.HaveAttackTarget();
        }, "the way on");
        Assert.True(told);
        Assert.False(CUIManager.s_Instance.IsVisible(UI_UID.GreatEnd));
    }

    private static CActorMonster FellTheTenthLamp(TestWorld world)
    {
        Hero hero = Figure(world);
        hero.Zone.Clear();
        UseRequests.Teleport(hero, new Vector3(57, 1, 30));
        hero.Zone.Call(Known.TenthLamp, hero.Position - new Vector3(3, 0, 0));
        Monster lamp = hero.Zone.Entities.OfType<Monster>().Single();
        lamp.Health = 1;
        Visit.Until(world, () => CResManager.s_Instance.FindMonster(lamp.Id) is { InViewport: true }, "it");
        CActorMonster seen = CResManager.s_Instance.FindMonster(lamp.Id)!;
        CActorMyPlayer.s_Instance.Hunt();
        Visit.Until(world, () => CActorMyPlayer.s_Instance.IsAttackTarget(seen), "the fight");
        Visit.Until(world, () => !seen.IsAlive, "its fall");
        return seen;
    }

    /// <summary>The Uncle Below came up half behind the quest list, and stayed there until he was struck. Later the players themselves stood behind the quick slots, and friends under the joystick.</summary>
    [Fact]
    public void AGreatCreatureIsSeenWholeUntilThePlayerTurnsToAnother()
    {
        using TestWorld world = Begin();
        Hero hero = Figure(world);
        hero.Zone.Clear();
        UseRequests.Teleport(hero, new Vector3(57, 1, 30));
        hero.Zone.Call(Known.OldToll, hero.Position - new Vector3(12, 0, 0));
        Visit.Until(world, static () => CMainCamera.SeesGreat, "it");
        for (double seen = Clock.RealNow; Clock.RealNow < seen + 3;)
        {
            Visit.Frame(world, 0.1f);
            Vector3 at = CMainCamera.s_Instance.ToViewport(CActorMyPlayer.s_Instance.Node.Position + Vector3.UnitY);
            Assert.True(at is { X: > 0.28f and < 0.72f, Y: > 0.28f and < 0.72f }, $"{at}");
        }
        uint id = CallDumpling(hero, hero.Position + new Vector3(0, 0, 2)).Id;
        Visit.Until(world, () => CResManager.s_Instance.FindMonster(id) is { InViewport: true }, "a dumpling");
        CActorMyPlayer.s_Instance.SetAttackTarget(CResManager.s_Instance.FindMonster(id), forced: true);
        Visit.Until(world, static () => !CMainCamera.SeesGreat, "the dumpling alone");
    }

    /// <summary>Once his quest was accepted, automatic fighting ran to Old Toll from every hunting ground, and ended there; so it did for whoever wants aggressive creatures first.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void NobodyIsLedToAGreatBeast(bool aggressiveFirst)
    {
        const uint TheFare = 1000019;
        COption.MissionFirsetSearch = false; // the guild would like some frogs
        COption.AttackMonstersFirstSearch = aggressiveFirst;
        using TestWorld world = Begin();
        _ = CQuestManager.s_Instance; // listens from now on
        Go(world, Shallows);
        Hero hero = Figure(world);
        QuestRequests.Put(hero, TheFare);
        hero.Character.Quests.Find(static quest => quest.Index == TheFare)!.State = EQuestState.QS_ING;
        world.World.Get<QuestRequests>().TellAll(hero);
        UseRequests.Teleport(hero, hero.Zone.Map.OnGround(new Vector2(17, 36)));
        Visit.Until(world, static () => CResManager.s_Instance.EnterMonsters.Values.Any(static entry => entry.ActorObj.Alive() is { Inited: true, m_nTableIndex: Known.OldToll, IsQustObject: true }), "his mark");
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        player.Hunt();
        Visit.Until(world, () => player.HaveAttackTarget(), "a target");
        Assert.Equal(CandleMoth, player.GetAttackTarget()!.m_nTableIndex); // whoever is near
    }

    /// <summary>Whoever became old enough while he was awaited saw no way to him before the next map.</summary>
    [Fact]
    public void TheWayToTheCousinOpensWithTheLevelForHim()
    {
        using var world = new TestWorld("first");
        Visit.EnterWritten(world);
        Preferences.Current.Set(nameof(UISignal.ESignalType.Btn_OccupyWar), 0); // somebody older may have played here
        world.Answers.Run("cousin start");
        Visit.Until(world, static () => CNetData.s_Instance.CrossWorldBossData.m_eState.Value == ECWBossState.CBS_BID_START, "the bids");
        CUICrossWorldBossButton way = CUIManager.s_Instance.GetWindow<CUIMainHUD>()!.Node.GetBelow<CUICrossWorldBossButton>()!;
        Assert.False(way.ACTIVE);
        world.Answers.Run("exp 90000");
        Visit.Until(world, () => way.ACTIVE, "the way to him");
        Assert.True(UISignal.IsSignal(UISignal.ESignalType.Btn_OccupyWar)); // wars wait for a level, too: their button came without its dot
    }

    /// <summary>Whoever had fought him and gone home was told to come next time.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void OnlyWhoHasMissedTheUncleIsToldSo(bool fights)
    {
        using TestWorld world = Begin();
        world.Answers.Run("boss start");
        Visit.Until(world, () => Uncle.m_eState.Value == EWorldBossState.WORLD_BOSS_OPEN, "the open doors");
        if (fights)
        {
            Go(world, (uint)Uncle.m_nWorldBossMapIndex);
            world.Answers.Run("boss next");
            Visit.Until(world, () => Uncle.m_eState.Value == EWorldBossState.WORLD_BOSS_START, "the fight");
            Go(world, Home);
        }
        Visit.Until(world, () =>
        {
            world.Answers.Run("boss next");
            return Uncle.Progress == EWorldBossProgress.WBP_WorldBoss_Close;
        }, "the end");
        bool told = false;
        double later = Clock.Now + 15;
        Visit.Until(world, () =>
        {
            told |= IsTold("Text_WorldBoss_TooLate");
            return Clock.Now > later;
        }, "the news");
        Assert.Equal(!fights, told);
    }

    /// <summary>The light and the sound of the result were over in the dark between two maps: a winner saw no cheer.</summary>
    [Fact]
    public void TheUnclesResultOpensOnceTheMapIsSeen()
    {
        using TestWorld world = Begin();
        GoToTheUncle(world);
        LeadTheUncleOn(world, EWorldBossState.WORLD_BOSS_START);
        LeadTheUncleOn(world, EWorldBossState.WORLD_BOSS_END);
        LeadTheUncleOn(world, EWorldBossState.WORLD_BOSS_TRIAL_START);
        LeadTheUncleOn(world, EWorldBossState.WORLD_BOSS_TRIAL_END);
        Visit.Until(world, static () => CUIManager.s_Instance.IsVisible(UI_UID.WorldBossResultPopup), "the result");
        Assert.False(CNotice.IsTravelling || CGameManager.s_Instance.Fading);
    }

    /// <summary>Whoever hunted by themselves before he came up felled everybody else who waited. In the trial the attack button found nobody, and nobody cheered whoever was left last.</summary>
    [Fact]
    public void TheOthersAtTheUnclesPoolAreOpponentsInTheTrialOnly()
    {
        using TestWorld world = Begin();
        GoToTheUncle(world);
        List<CObjectBase> others = [];
        Visit.Until(world, () =>
        {
            CResManager.s_Instance.GetPlayerList_WorldBoss(others, isInViewport: true);
            return others.Count > 0;
        }, "others");
        Assert.False(CActorMyPlayer.s_Instance.SearchAttackTarget(keepPresent: false));
        foreach (EWorldBossState state in (EWorldBossState[])[EWorldBossState.WORLD_BOSS_START, EWorldBossState.WORLD_BOSS_END, EWorldBossState.WORLD_BOSS_TRIAL_START])
        {
            LeadTheUncleOn(world, state);
            if (state == EWorldBossState.WORLD_BOSS_END)
            {
                PressAttack();
                Visit.Until(world, static () => IsTold("Text_WorldBoss_Trial_Ahead"), "why not yet"); // they were to choose a target first, and couldn't
            }
        }
        Visit.Until(world, CActorMyPlayer.s_Instance.HaveAttackTarget, "the blow that was asked for");
        CActorMyPlayer.s_Instance.ResetAttackTarget();
        CActorMyPlayer.s_Instance.AddNextSkill(CGameTable.PlayerSkill.GetKeyList().First(static key => CGameTable.PlayerSkill.GetValue(key) is { m_Target_Type: ESkillTargetType.STT_SELF, m_Cool_Time: > 0 } && !CTimeContentManager.s_Instance.IsSkillCoolTime(key)), byHand: true);
        Assert.False(CActorMyPlayer.s_Instance.HaveAttackTarget()); // whoever only helps themselves begins no fight
        Visit.Until(world, static () => CActorMyPlayer.s_Instance.CanAttack, "its end");
        CActorMyPlayer.s_Instance.AddNextSkill(CGameTable.PlayerSkill.GetKeyList().First(static key => CNetData.s_Instance.m_dicSkillList.ContainsKey(key) && CGameTable.PlayerSkill.GetValue(key) is { m_Damage_Value: > 0 }), byHand: true);
        Assert.True(CActorMyPlayer.s_Instance.HaveAttackTarget()); // a skill was refused for want of a target, with everybody around
        CActorMyPlayer.s_Instance.ResetAttackTarget();
        Visit.Until(world, CActorMyPlayer.s_Instance.SearchAttackButton, "an opponent");
        Assert.True(CActorMyPlayer.s_Instance.SearchAttackButton()); // each second press had left one standing among them
        Assert.IsType<CActorPlayer>(CActorMyPlayer.s_Instance.GetAttackTarget());
        Figure(world).Zone.Entities.OfType<Rival>().ToList().ForEach(rival => rival.Zone.Fell(rival));
        Visit.Until(world, static () => CUIManager.s_Instance.GetWindow<CUIWorldBossHUD>()?.Node.ActiveBelow<Label>().Exists(static line => line.Text == CLocalization.GetValue("Text_WorldBoss_Trial_Won")) == true, "the cheer");
    }

    /// <summary>Among people who fought on they were to choose a target first, and whom they chose was offered as a friend.</summary>
    [Fact]
    public void WhoeverIsOutOfTheTrialOnlyWatches()
    {
        using TestWorld world = Begin();
        GoToTheUncle(world);
        foreach (EWorldBossState state in (EWorldBossState[])[EWorldBossState.WORLD_BOSS_START, EWorldBossState.WORLD_BOSS_END, EWorldBossState.WORLD_BOSS_TRIAL_START])
        {
            LeadTheUncleOn(world, state);
        }
        world.Answers.Run("fall");
        Visit.Until(world, static () => !CActorMyPlayer.s_Instance.IsAlive, "the fall");
        Net.cs_zone_player_revival_req(1);
        Visit.Until(world, static () => CActorMyPlayer.s_Instance.IsAlive, "new life");
        PressAttack();
        Visit.Until(world, static () => IsTold("Text_WorldBoss_Trial_Out"), "why not");
        List<CObjectBase> others = [];
        CResManager.s_Instance.GetPlayerList_WorldBoss(others, isInViewport: false);
        CActorMyPlayer.s_Instance.SelectedObject(others[0]);
        Assert.Null(CActorMyPlayer.s_Instance.GetSelectedObject());
    }

    /// <summary>On open ground, so far from one creature and without any other.</summary>
    private static Hero Face(TestWorld world, uint creature, Vector3 away)
    {
        Hero hero = Figure(world);
        hero.Zone.Clear();
        UseRequests.Teleport(hero, new Vector3(57, 1, 30));
        hero.Zone.Spawn(new Herd(0, creature, 0, [], 0), hero.Zone.Map.Ground.OnGround(hero.Position - away));
        return hero;
    }

    private static void GoToTheUncle(TestWorld world)
    {
        world.Answers.Run("boss start");
        Visit.Until(world, static () => Uncle.m_eState.Value == EWorldBossState.WORLD_BOSS_OPEN, "the open doors");
        Go(world, (uint)Uncle.m_nWorldBossMapIndex);
    }

    private static void LeadTheUncleOn(TestWorld world, EWorldBossState state)
    {
        world.Answers.Run("boss next");
        Visit.Until(world, () => Uncle.m_eState.Value == state, $"{state}");
    }

    private static void PressAttack() => CUIManager.s_Instance.m_UIMainHUD!.Node.ActiveBelow<UIButton>().Single(static button => button.Node.Name == "m_AttackButton").Clicked.Raise();
}
