using Tiv.LocalWorld.Game;
using static Tiv.Traveller;

namespace Tiv;

/// <summary>Great creatures: their area attacks, the camera, and the ways to them and back.</summary>
public sealed class GreatCreatureTests
{
    private const uint CandleMoth = 1024;

    private static CNetData.CWorldBoss Uncle => CNetData.s_Instance.WorldBoss;

    /// <summary>With automatic fighting, the character stayed in the marked area for more than a second, and was hit.</summary>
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

    /// <summary>
    /// The quest stepped out of the red ring for the player, who had nothing to do in the greatest fights. A click beside the ring
    /// ended the fight and the quest.
    /// </summary>
    [Fact]
    public void FromLevelTenOnTheRingIsLeftToThePlayerWhoseClickBesideItKeepsUpTheFight()
    {
        using TestWorld world = Begin();
        Go(world, Shallows);
        Hero hero = Face(world, Known.TenthLamp, new Vector3(5, 0, 0));
        hero.Zone.Data.Slams.TryGetValue(Known.TenthLamp, out Slam? slam);
        world.Answers.Run($"exp {hero.Zone.Data.Level(hero.Character.Class, 10).Exp}");
        world.Answers.Run($"quest {Known.OneLampTooMany}");
        Visit.Until(world,
            static () => CQuestManager.s_Instance.FindQuestData(Known.OneLampTooMany)?.m_nQuestIndex == Known.OneLampTooMany, "the quest");
        Net.cs_quest_ing_req(Known.OneLampTooMany);
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        foreach (bool clicks in (bool[])[false, true])
        {
            (Vector3 place, float reach) = (default, 0);
            Visit.Until(world, () => ((place, reach) = CResManager.s_Instance.Signs.Values.FirstOrDefault()).reach > 0, "its warning");
            if (clicks)
            {
                player.Visit(place + (reach + 1) * CGameUtility.FlatDirection(place, player.Node.Position));
            }
            Visit.Until(world, static () => CResManager.s_Instance.Signs.Count == 0, "the blow");
            Assert.Equal(clicks, hero.DistanceTo(place) > slam!.Radius);
            hero.Health = hero.MaxHealth;
        }
        Assert.IsType<Pursuit.Quest>(player.Pursuit);
        Monster lamp = hero.Zone.Entities.OfType<Monster>().Single();
        int left = lamp.Health;
        Visit.Until(world, () => lamp.Health < left, "the next blow of the player");
    }

    /// <summary>Characters without a target in reach stood still as long as there was a marked area anywhere on the map.</summary>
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

    /// <summary>Archers tried to leave the marked area through the creature, and were still beside its body when the attack hit.</summary>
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

    /// <summary>Archers left the marked area in time, but walked back through it to reach their target.</summary>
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

    /// <summary>The creature followed players who stepped aside, up to the herons, which are too strong for new players.</summary>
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
            Visit.Until(world, () => IsUnhurt() && CResManager.s_Instance.Signs.Count > 0, "its warning");
            Visit.Until(world, () => IsUnhurt() && CResManager.s_Instance.Signs.Count == 0, "the blow");
        }
        Assert.InRange(Vector3.Distance(home, turtle.Position), 0, 2);

        bool IsUnhurt() => (hero.Health = hero.MaxHealth) > 0; // the player alone would hardly survive that many attacks
    }

    /// <summary>
    /// The creature had walked over the player, who attacked it from inside. The quest list was folded during the fight, and
    /// stayed so on the next map.
    /// </summary>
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
        // its size is known once its model is there
        Visit.Until(world, () => CResManager.s_Instance.FindMonster(turtle.Id) is { InViewport: true, IsGreat: true }, "it");
        CActorMonster seen = CResManager.s_Instance.FindMonster(turtle.Id)!;
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        player.SetAttackTarget(seen, forced: true);
        Visit.Until(world, () => turtle.Health < turtle.MaxHealth, "a blow");
        Assert.True(player.CalcTargetDist(seen) > 0.15f * seen.m_fBBoxRadius); // its face is outside of its radius
        Go(world, Shallows);
        CMainCamera.GreatSeen.Remove(fought.Add);
        Assert.Equal([true, false], fought);
    }

    /// <summary>The player's character could hardly be seen in front of the creature's neck.</summary>
    [Fact]
    public void WhoeverFightsAGreatCreatureComesOutFromBehindIt()
    {
        using TestWorld world = Begin();
        Hero hero = Face(world, Known.TenthLamp, new Vector3(0, 0, 5));
        uint lamp = hero.Zone.Entities.OfType<Monster>().Single().Id;
        Visit.Until(world, () => CResManager.s_Instance.FindMonster(lamp) is { InViewport: true }, "it");
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        CActorMonster seen = CResManager.s_Instance.FindMonster(lamp)!;
        Assert.True(CMainCamera.s_Instance.IsBehind(seen, player.Node.Position));
        player.SetAttackTarget(seen, forced: true);
        Visit.Until(world, () => !CMainCamera.s_Instance.IsBehind(seen, player.Node.Position) && player.CalcTargetDist(seen) > 0,
            "the player beside it");
    }

    /// <summary>The player's character was a small figure at the top of the screen, half covered by the creature's health.</summary>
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

    /// <summary>The creature's speech bubble was covered by its own health.</summary>
    [Fact]
    public void WhatAGreatCreatureSaysIsReadBelowItsHealth()
    {
        const uint TheUncle = Known.UncleBelow;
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

    /// <summary>
    /// The camera stayed on the great creature, with a folded quest list, although the player fought others beside it or had
    /// fallen. The moving camera also made the second click on it miss.
    /// </summary>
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

    /// <summary>The quest led players back into the fight again and again until all their potions were used up.</summary>
    [Fact]
    public void WhoeverLeavesAGreatCreatureIsNotLedBackByTheQuest()
    {
        using TestWorld world = Begin();
        Go(world, Shallows);
        Monster lamp = Face(world, Known.TenthLamp, new Vector3(5, 0, 0)).Zone.Entities.OfType<Monster>().Single();
        world.Answers.Run($"quest {Known.OneLampTooMany}");
        Visit.Until(world,
            static () => CQuestManager.s_Instance.FindQuestData(Known.OneLampTooMany)?.m_nQuestIndex == Known.OneLampTooMany, "the quest");
        Net.cs_quest_ing_req(Known.OneLampTooMany);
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

    /// <summary>With automatic fighting, the character had left before the great creature lay on the ground, and its end was hardly visible.</summary>
    [Fact]
    public void NobodyTurnsAwayFromAGreatCreatureThatStillFalls()
    {
        const uint ItsNews = 71;
        using TestWorld world = Begin();
        Hero hero = Figure(world);
        CActorMonster seen = FellTheTenthLamp(world);
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        COption.AcquisitionPriorityItem = false; // the creature drops many items, which would be picked up one after the other
        CallDumpling(hero, hero.Position + new Vector3(0, 0, 3)); // not placed earlier, because one attack would hit both
        double fell = Clock.RealNow;
        CNetHandler.s_Instance.SkillLearnt.Raise(1);
        hero.Zone.After(1, () => hero.Zone.TellNews(ItsNews, talk => Answers.SC_ZONE_MONSTER_DESPAWN_NOTI(0, hero.Zone.Map.Id, talk)));
        Visit.Until(world,
            static () => CUIManager.s_Instance.IsVisible(UI_UID.GreatEnd) || CUIManager.s_Instance.IsVisible(UI_UID.SkillGain), "the news");
        Assert.True(CUIManager.s_Instance.IsVisible(UI_UID.GreatEnd));
        Visit.Until(world, () => player.HaveAttackTarget() && !player.IsAttackTarget(seen), "the next fight");
        Assert.InRange(Clock.RealNow - fell, 3, 10);
        Assert.False(CUIManager.s_Instance.IsVisible(UI_UID.GreatEnd)); // the player has read it
        Visit.Until(world, static () => CUIManager.s_Instance.IsVisible(UI_UID.SkillGain), "the lesser news");
    }

    /// <summary>The quest continues on another map, and the character left for it before players had seen the great creature's end.</summary>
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
        CQuestManager.s_Instance.AddMainQuest(new CNetData.CQuestData
        {
            m_nQuestIdx = Known.LightsOverTheFord, m_nState = (uint)EQuestState.QS_ING,
        }, isNew: false);
        CQuestManager.s_Instance.StartQuest(Known.LightsOverTheFord);
        Figure(world).Zone
            .After(1, () => Figure(world).Zone.TellNews(ItsNews, static talk => Answers.SC_ZONE_MONSTER_DESPAWN_NOTI(0, 0, talk)));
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

    /// <summary>
    /// The great creature was half covered by the quest list until somebody attacked it. After that was changed, the player's
    /// character was behind the quick slots, and friends were behind the joystick.
    /// </summary>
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

    /// <summary>
    /// Once the quest was accepted, automatic fighting ran to the great creature from everywhere, and the character fell there.
    /// The same happened with the option that prefers aggressive creatures.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void NobodyIsLedToAGreatBeast(bool aggressiveFirst)
    {
        COption.MissionFirsetSearch = false; // the guild also has a mission for other creatures
        COption.AttackMonstersFirstSearch = aggressiveFirst;
        using TestWorld world = Begin();
        _ = CQuestManager.s_Instance; // created now, because it has to hear of what follows
        Go(world, Shallows);
        Hero hero = Figure(world);
        QuestRequests.Put(hero, Known.TheFare);
        hero.Character.Quests.Find(static quest => quest.Index == Known.TheFare)!.State = EQuestState.QS_ING;
        world.World.Get<QuestRequests>().TellAll(hero);
        UseRequests.Teleport(hero, hero.Zone.Map.OnGround(new Vector2(17, 36)));
        Visit.Until(world,
            static () => CResManager.s_Instance.EnterMonsters.Values.Any(static entry =>
                entry.ActorObj.Alive() is { Inited: true, m_nTableIndex: Known.OldToll, IsQustObject: true }),
            "his mark");
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        player.Hunt();
        Visit.Until(world, () => player.HaveAttackTarget(), "a target");
        Assert.Equal(CandleMoth, player.GetAttackTarget()!.m_nTableIndex); // the nearest creature
    }

    /// <summary>Players who reached the necessary level during the event only saw the button on the next map.</summary>
    [Fact]
    public void TheWayToTheCousinOpensWithTheLevelForHim()
    {
        using var world = new TestWorld("first");
        Visit.EnterWritten(world);
        Preferences.Current.Set(nameof(UISignal.ESignalType.Btn_OccupyWar), 0); // an earlier test may have changed this
        Visit.Until(world, static () => CUIManager.s_Instance.IsTalking, "the first talk");
        CUIManager.s_Instance.CloseAllActivePopup(); // it hides the button
        world.Answers.Run("cousin start");
        Visit.Until(world, static () => CNetData.s_Instance.CrossWorldBossData.m_eState.Value == ECWBossState.CBS_BID_START, "the bids");
        CUICrossWorldBossButton way = CUIManager.s_Instance.GetWindow<CUIMainHUD>()!.Node.GetBelow<CUICrossWorldBossButton>()!;
        Assert.False(way.ACTIVE);
        world.Answers.Run("exp 90000");
        Visit.Until(world, () => way.ACTIVE, "the way to him");
        Assert.True(UISignal.IsSignal(UISignal.ESignalType.Btn_OccupyWar)); // the button for wars appears with a level, and had no red dot
    }

    /// <summary>Players who had taken part and gone home were told that they had missed the fight.</summary>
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

    /// <summary>The effect and the sound of the result were over before the loading screen had disappeared.</summary>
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

    /// <summary>
    /// Automatic fighting attacked the other fighters before the boss appeared. In the trial, the attack button found no
    /// opponent, and the last one standing wasn't celebrated.
    /// </summary>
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
        foreach (EWorldBossState state in (EWorldBossState[])
        [
            EWorldBossState.WORLD_BOSS_START, EWorldBossState.WORLD_BOSS_END, EWorldBossState.WORLD_BOSS_TRIAL_START,
        ])
        {
            LeadTheUncleOn(world, state);
            if (state == EWorldBossState.WORLD_BOSS_END)
            {
                PressAttack();
                // players are told why they can't attack yet, instead of being asked to choose a target
                Visit.Until(world, static () => IsTold("Text_WorldBoss_Trial_Ahead"), "why not yet");
            }
        }
        Visit.Until(world, CActorMyPlayer.s_Instance.HaveAttackTarget, "the blow that was asked for");
        CActorMyPlayer.s_Instance.ResetAttackTarget();
        uint forHimself = CGameTable.PlayerSkill.GetKeyList()
            .First(static key => CGameTable.PlayerSkill.GetValue(key) is { m_Target_Type: ESkillTargetType.STT_SELF, m_Cool_Time: > 0 }
                && !CTimeContentManager.s_Instance.IsSkillCoolTime(key));
        CActorMyPlayer.s_Instance.AddNextSkill(forHimself, byHand: true);
        Assert.False(CActorMyPlayer.s_Instance.HaveAttackTarget()); // a skill for the character itself doesn't begin a fight
        Visit.Until(world, static () => CActorMyPlayer.s_Instance.CanAttack, "its end");
        uint blow = CGameTable.PlayerSkill.GetKeyList()
            .First(static key => CNetData.s_Instance.m_dicSkillList.ContainsKey(key)
                && CGameTable.PlayerSkill.GetValue(key) is { m_Damage_Value: > 0 });
        CActorMyPlayer.s_Instance.AddNextSkill(blow, byHand: true);
        // the skill was refused because of a missing target, although opponents were near
        Assert.True(CActorMyPlayer.s_Instance.HaveAttackTarget());
        CActorMyPlayer.s_Instance.ResetAttackTarget();
        Visit.Until(world, CActorMyPlayer.s_Instance.SearchAttackButton, "an opponent");
        Assert.True(CActorMyPlayer.s_Instance.SearchAttackButton()); // every second press had stopped the fight
        Assert.IsType<CActorPlayer>(CActorMyPlayer.s_Instance.GetAttackTarget());
        Figure(world).Zone.Entities.OfType<Rival>().ToList().ForEach(rival => rival.Zone.Fell(rival));
        Visit.Until(world,
            static () => CUIManager.s_Instance.GetWindow<CUIWorldBossHUD>()
                ?.Node.ActiveBelow<Label>()
                .Exists(static line => line.Text == CLocalization.GetValue("Text_WorldBoss_Trial_Won")) == true,
            "the cheer");
    }

    /// <summary>Players who were out of the trial were asked to choose a target, and tapped fighters were offered as friends.</summary>
    [Fact]
    public void WhoeverIsOutOfTheTrialOnlyWatches()
    {
        using TestWorld world = Begin();
        GoToTheUncle(world);
        foreach (EWorldBossState state in (EWorldBossState[])
        [
            EWorldBossState.WORLD_BOSS_START, EWorldBossState.WORLD_BOSS_END, EWorldBossState.WORLD_BOSS_TRIAL_START,
        ])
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

    /// <summary>Places the player on free ground, at a distance from one creature and without any others.</summary>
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

    private static void PressAttack() =>
        CUIManager.s_Instance.m_UIMainHUD!.Node.ActiveBelow<UIButton>()
            .Single(static button => button.Node.Name == "m_AttackButton").Clicked.Raise();
}
