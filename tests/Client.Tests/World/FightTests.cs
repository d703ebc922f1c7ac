using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>Fights that the player controls: each press has to do what the player meant.</summary>
public sealed class FightTests
{
    private const uint CandleMoth = 1024;

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CActorMyPlayer Me => CActorMyPlayer.s_Instance;

    /// <summary>The creature or the picture had moved between two presses, so the second one missed the creature and made the character walk away.</summary>
    [Theory]
    [InlineData(1)] // one step
    [InlineData(5)] // as when the camera moves away from a great creature
    public void ASecondPressMeansWhoeverTheFirstHasChosen(float away)
    {
        using TestWorld world = Begin();
        CActorMonster dumpling = Call(world, Known.MudDumpling, new Vector3(4, 0, 0));
        Vector2 press = Above(dumpling);
        Me.OnPicking(press);
        Assert.Same(dumpling, Me.GetSelectedObject());
        dumpling.SetPosition(dumpling.Node.Position + away * Vector3.UnitZ);
        Me.OnPicking(press);
        Assert.Same(dumpling, Me.GetAttackTarget());

        Me.OnPicking(press + new Vector2(0, -App.Resolution.Y / 4)); // a press on the ground still makes the character walk
        Assert.Null(Me.GetAttackTarget());
        Assert.True(Me.IsSteered);
    }

    /// <summary>An automatic skill led the player back into the marked area that they had just left.</summary>
    [Fact]
    public void WhoeverSteersIsNotStoppedByASkillThatUsesItself()
    {
        using TestWorld world = Begin();
        Me.SetAttackTarget(Call(world, Known.MudDumpling, new Vector3(4, 0, 0)), forced: false);
        for (double until = Clock.RealNow + 1.5; Clock.RealNow < until;)
        {
            Me.UpdateJoystick(GestureState.Executing, -Vector2.UnitX);
            Visit.Frame(world, 0.05f);
            Assert.Equal((0u, true), (Me.NextSkill, Me.IsMoving));
        }
        Me.UpdateJoystick(GestureState.Ended, Vector2.Zero);
        Visit.Until(world, static () => CTimeContentManager.s_Instance.IsSkillCoolTime(Known.CrescentCut), "its use");
    }

    /// <summary>When players ran along an obstacle, the character turned back to the creature again and again.</summary>
    [Fact]
    public void WhoeverIsSteeredAgainstAnObstacleDoesNotTurnBack()
    {
        using TestWorld world = Begin();
        Me.SetAttackTarget(Call(world, Known.MudDumpling, new Vector3(4, 0, 0)), forced: true);
        bool stood = false;
        for (double until = Clock.RealNow + 4; Clock.RealNow < until; stood |= !Me.IsMoving)
        {
            Me.UpdateJoystick(GestureState.Executing, Vector2.UnitY);
            Visit.Frame(world, 0.05f);
            Assert.False(Me.IsTargetMoving);
        }
        Assert.True(stood);
    }

    /// <summary>
    /// The character ran back to its target through a marked area that the player had just left. After that was changed, it
    /// stopped inside if the player released the joystick too early.
    /// </summary>
    [Theory]
    [InlineData(4)]
    [InlineData(8.5f)]
    public void WhoeverStepsOutOfARingWaitsOutside(float reach)
    {
        using TestWorld world = Begin();
        CActorMonster dumpling = Call(world, Known.MudDumpling, new Vector3(7, 0, 0));
        CResManager.s_Instance.Signs[1] = (dumpling.Node.Position, reach);
        Me.SetAttackTarget(dumpling, forced: true);
        Me.UpdateJoystick(GestureState.Executing, Vector2.UnitX);
        Visit.Frame(world, 0.05f);
        Me.UpdateJoystick(GestureState.Ended, Vector2.Zero);
        Visit.Until(world, IsOutside, "the way out");
        for (double until = Clock.RealNow + 3; Clock.RealNow < until;)
        {
            Visit.Frame(world, 0.05f);
            Assert.True(IsOutside());
        }
        CResManager.s_Instance.Signs.Clear();
        Visit.Until(world, () => dumpling.EnterActor!.CurHP < dumpling.EnterActor.MaxHP, "the fight to go on");

        bool IsOutside() => Vector3.Distance(Me.Node.Position, dumpling.Node.Position) > reach;
    }

    /// <summary>On the way to a target, the character stopped within the skill's range, walked on without using it, and stopped again.</summary>
    [Fact]
    public void ASkillIsUsedAsSoonAsItReaches()
    {
        using TestWorld world = Begin();
        CActorMonster dumpling = Call(world, Known.MudDumpling, new Vector3(0, 0, 7)); // without obstacles
        Me.SetAttackTarget(dumpling, forced: true);
        Me.AddNextSkill(Known.CrescentCut, byHand: false);
        Visit.Until(world, static () => CTimeContentManager.s_Instance.IsSkillCoolTime(Known.CrescentCut), "its use");
        Assert.False(Me.CheckValidAttack(dumpling, 0)); // an ordinary attack would have to be closer
    }

    /// <summary>After the player had stopped the attack, the character still ran to the creature.</summary>
    [Fact]
    public void TheAttackButtonStopsAlsoWhoeverIsStillOnTheWay()
    {
        using TestWorld world = Begin();
        CActorMonster dumpling = Call(world, Known.MudDumpling, new Vector3(9, 0, 0));
        Assert.True(Me.SearchAttackButton());
        Visit.Until(world, static () => Me.IsTargetMoving, "its way");
        Assert.False(Me.SearchAttackButton());
        Visit.Frame(world, 0.05f);
        Assert.False(Me.IsTargetMoving);
        Assert.False(Me.CheckValidAttack(dumpling, 0));
    }

    /// <summary>Every second press stopped the fight, which harmed players who pressed for each attack.</summary>
    [Fact]
    public void TheAttackButtonMayBePressedForEachBlow()
    {
        using TestWorld world = Begin();
        CActorMonster moth = Call(world, CandleMoth, new Vector3(4, 0, 0));
        Me.SetAttackTarget(moth, forced: false); // the moth attacks back when it is hit
        int refusals = CNotice.Refusals;
        Button("m_SearchTargetButton").Clicked.Raise();
        // no other creature is there, and no message tells the player to choose a target
        Assert.Equal((null, refusals), (Me.GetSelectedObject(), CNotice.Refusals));
        foreach (float pause in new[] { 0.5f, 0.5f, 0.5f, 1.5f })
        {
            Press(pause);
            Assert.Same(moth, Me.GetAttackTarget());
        }
        Press(0);
        Assert.Null(Me.GetAttackTarget());
        CActorMonster other = Call(world, CandleMoth, new Vector3(0, 0, 4));
        Me.Hunt();
        Me.SetAttackTarget(other, forced: true);
        Press(0.5f);
        Assert.Same(other, Me.GetAttackTarget()); // with automatic fighting, each press changed to the next creature

        void Press(float pause)
        {
            Button("m_AttackButton").Clicked.Raise();
            for (double until = Clock.RealNow + pause; Clock.RealNow < until;)
            {
                Visit.Frame(world, 0.05f);
            }
        }

        static UIButton Button(string name) =>
            CUIManager.s_Instance.m_UIMainHUD!.Node.ActiveBelow<UIButton>().Single(button => button.Node.Name == name);
    }

    /// <summary>During a fight against a great creature, a press made the character attack another creature.</summary>
    [Fact]
    public void TheAttackButtonLeadsNobodyAwayFromAGreatCreature()
    {
        using TestWorld world = Begin();
        CActorMonster turtle = Call(world, Known.OldToll, new Vector3(6, 0, 0));
        Call(world, CandleMoth, new Vector3(0, 0, 4));
        Me.Hunt();
        Me.SetAttackTarget(turtle, forced: false);
        Visit.Until(world, static () => CMainCamera.FightsGreat, "the fight");
        Assert.True(Me.SearchAttackButton());
        Assert.Same(turtle, Me.GetAttackTarget());
    }

    /// <summary>The announcement of an event covered a fight that had just begun.</summary>
    [Fact]
    public void GreatNewsMakeWayForAGreatFight()
    {
        using TestWorld world = Begin();
        CUIManager.s_Instance.Tell<CUIGreatCall>(Kind.Great, static notice => notice.Open());
        Visit.Until(world, static () => CUIManager.s_Instance.IsVisible(UI_UID.GreatCall), "the call");
        Me.Hunt();
        Me.SetAttackTarget(Call(world, Known.OldToll, new Vector3(6, 0, 0)), forced: false);
        Visit.Until(world, static () => CMainCamera.FightsGreat, "the fight");
        Visit.Frame(world, 0.05f);
        Assert.False(CUIManager.s_Instance.IsVisible(UI_UID.GreatCall));
        CUIBossInfo health = CUIManager.s_Instance.m_UIMainHUD!.UIBossInfo;
        // it was hidden while the announcement was waiting
        Assert.Equal((true, 1), (health.Node.Active, health.Node.Parent!.Get<UIGroup>()!.Alpha));
    }

    /// <summary>Players were told that they can't leave during a fight, although automatic fighting never ended.</summary>
    [Fact]
    public void WhoeverWantsToLeaveHuntsNoLonger()
    {
        using TestWorld world = Begin();
        Call(world, Known.MudDumpling, new Vector3(3, 0, 0));
        Me.Hunt();
        Visit.Until(world, static () => Me.m_blBattleMode, "the fight");
        Assert.False(GameState.IsPossibleGameQuit());
        Assert.IsType<Pursuit.Nothing>(Me.Pursuit);
    }

    /// <summary>After the opponent had fallen, the player's character stopped while the others continued to fight.</summary>
    [Fact]
    public void WhereEverybodyFightsEverybodyTheNextComesAfterWhoeverFalls()
    {
        using TestWorld world = Begin();
        Hero hero = world.World.Get<Field>().Heroes.Single();
        for (int number = 1; number <= 2; number++)
        {
            hero.Zone.Add(new Rival(number, hero.Zone.Data, level: 30, team: 0,
                hero.Zone.Map.Ground.OnGround(hero.Position + number * Vector3.UnitX)) { IsReady = false });
        }
        CNetData.CSColosseumData raft = Net.NetData.SColosseumData;
        (raft.m_mapIndex, raft.m_eState) = ((int)Net.MapID, ESColosseumState.SCOLOSSEO_START);
        Visit.Until(world,
            static () => CResManager.s_Instance.EnterPlayers.Values.Count(static entry =>
                entry.ActorObj is { IsMyPlayer: false, InViewport: true }) == 2,
            "the opponents");
        Assert.True(Me.SearchAttackButton());
        CObjectBase first = Me.GetAttackTarget()!;
        hero.Zone.Fell(hero.Zone.Entities.OfType<Rival>().Single(rival => rival.Id == first.m_nID));
        Visit.Until(world, () => Me.HaveAttackTarget() && !Me.IsAttackTarget(first), "the next one");
    }

    /// <summary>The body of a beaten creature blocked clicks on the items that it had dropped.</summary>
    [Fact]
    public void WhatLiesBehindABodyIsPickedUp()
    {
        using TestWorld world = Begin();
        CActorMonster dumpling = Call(world, Known.MudDumpling, new Vector3(3, 0, 0));
        Me.SetAttackTarget(dumpling, forced: true);
        Visit.Until(world, () => !dumpling.IsAlive && Me.CanMove, "its end");
        Hero hero = world.World.Get<Field>().Heroes.Single();
        hero.Zone.Lay(new Goods(Known.LanternResin), dumpling.Node.Position + new Vector3(0.6f, 0, 0.6f), hero.Id);
        Visit.Until(world, static () => Resin() is { IsAlive: true }, "the resin");
        Vector3 touch = CMainCamera.s_Instance.GetCamera().ToScreen(Resin()!.Node.Position);
        Me.OnPicking(new Vector2(touch.X, touch.Y));
        Visit.Until(world, static () => Me.ActionType == CActorBase.EActionType.AT_PICKUP, "a hand for it");

        static CObjectBase? Resin() =>
            CResManager.s_Instance.EnterDropitems.Values.Select(static drop => drop.MapObj)
                .FirstOrDefault(static thing => thing?.m_nTableIndex == Known.LanternResin);
    }

    /// <summary>When a hidden character was hit, it attacked back automatically, and was no longer hidden.</summary>
    [Fact]
    public void WhoeverHidesStaysHiddenUnderABlow()
    {
        using TestWorld world = Begin();
        CActorMonster dumpling = Call(world, Known.MudDumpling, new Vector3(3, 0, 0));
        Hero hero = world.World.Get<Field>().Heroes.Single();
        hero.Effects.Add(Known.InTheFog);
        Visit.Until(world, static () => Me.IsHide, "the fog");
        hero.Zone.Strike((Fighter)hero.Zone.Find(dumpling.m_nID)!, 0, ESkillTableType.ST_MONSTER_SKILL, hero, [hero], 10, 0);
        Visit.Until(world, static () => Me.Attacker != null, "the blow");
        Assert.False(Me.HaveAttackTarget());
    }

    /// <summary>Three mana potions were used up in less than a minute, although little mana was missing.</summary>
    [Fact]
    public void NoBottleIsEmptiedByItselfForAFewDrops()
    {
        using TestWorld world = Begin();
        Hero hero = world.World.Get<Field>().Heroes.Single();
        world.Answers.Run($"give {Known.BlueDraught} 5");
        Visit.Until(world, static () => Left() == 5, "the bottles");
        Net.cs_quickslot_change_req(5, (int)QuickSlotButton.ESlotType.ST_ITEM, Known.BlueDraught,
            CNetData.s_Instance.m_dicInvenItem.Values.First(static thing => thing.m_item_index == Known.BlueDraught).m_item_uid, 1);
        Drain(10);
        for (double until = Clock.RealNow + 3; Clock.RealNow < until;)
        {
            Visit.Frame(world, 0.05f);
        }
        Assert.Equal(5, Left());
        Drain(hero.Mana);
        Visit.Until(world, static () => Left() == 4, "a sip");

        static int Left() => CNetData.s_Instance.GetItemTotleCount(Known.BlueDraught, exceptLock: false);

        void Drain(int mana)
        {
            hero.Mana -= mana;
            hero.TellHealth();
        }
    }

    internal static TestWorld Begin(string character = "captain")
    {
        var world = new TestWorld(character);
        Visit.EnterWritten(world);
        Hero hero = world.World.Get<Field>().Heroes.Single();
        hero.Zone.Clear();
        UseRequests.Teleport(hero, new Vector3(58, 1, 24)); // there are no obstacles
        Visit.Until(world, static () => Vector3.Distance(Me.Node.Position, new Vector3(58, 1, 24)) < 2 && Me.CanAttack, "the place");
        return world;
    }

    /// <summary>Lets a creature appear that doesn't belong to the map.</summary>
    internal static CActorMonster Call(TestWorld world, uint kind, Vector3 away)
    {
        Hero hero = world.World.Get<Field>().Heroes.Single();
        hero.Zone.Spawn(new Herd(0, kind, 0, [], 0), hero.Zone.Map.Ground.OnGround(hero.Position - away));
        uint id = hero.Zone.Entities.OfType<Monster>().Max(static creature => creature.Id);
        Visit.Until(world, () => CResManager.s_Instance.FindMonster(id) is { InViewport: true, m_Resource: not null }, "the creature");
        return CResManager.s_Instance.FindMonster(id)!;
    }

    private static Vector2 Above(CActorMonster creature)
    {
        Vector3 at = CMainCamera.s_Instance.GetCamera().ToScreen(creature.Node.Position + Vector3.UnitY * creature.m_fBBoxHeight / 2);
        return new Vector2(at.X, at.Y);
    }
}
