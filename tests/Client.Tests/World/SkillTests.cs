using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>Skills in the client and in the server have to be in the same state.</summary>
public sealed class SkillTests
{
    private const uint Otter = 901;

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CActorMyPlayer Me => CActorMyPlayer.s_Instance;

    /// <summary>A held creature walked on for several steps in the client, although it stood still on the server.</summary>
    [Fact]
    public void ACreatureThatIsHeldStandsStill()
    {
        using TestWorld world = Begin();
        Hero hero = Figure(world);
        UseRequests.Teleport(hero, new Vector3(57, 1, 30)); // there are no obstacles
        hero.Zone.Spawn(new Herd(0, Known.MudDumpling, 0, [], 0), new Vector3(46, 1, 22));
        Monster dumpling = hero.Zone.Entities.OfType<Monster>().Last();
        dumpling.Struck(hero, 0);
        Visit.Until(world, () => Seen() is { IsTargetMoving: true }, "its way");
        dumpling.Effects.Add(Known.Stitched);
        Visit.Until(world, () => !dumpling.IsHeld, "the end of it");
        Assert.InRange(Vector3.Distance(Seen()!.Node.Position, dumpling.Position), 0, 1);
        Visit.Until(world, () => Seen()!.IsTargetMoving, "the rest of its way");

        CActorMonster? Seen() => CResManager.s_Instance.FindMonster(dumpling.Id);
    }

    /// <summary>Lessons aren't shown in fights. They also disappeared when a player used a buff on a walk.</summary>
    [Fact]
    public void HelpingOneselfIsNoFight()
    {
        using TestWorld world = Begin();
        Visit.Until(world, static () => Me.CanAttack, "free hands");
        Me.OnAttackBegin(Known.PlayerSkillPortersStance, 1, EObjectBaseType.OT_ACTOR_PLAYER, Me.m_nID);
        Assert.False(Me.IsFighting);
        Me.OnAttackBegin(Known.CrescentCut, 1, EObjectBaseType.OT_ACTOR_MONSTER, 0);
        Assert.True(Me.IsFighting);
    }

    /// <summary>After signing in again, skills looked ready, but couldn't be used yet.</summary>
    [Fact]
    public void WhatRestsIsKnownAfterSigningInAgain()
    {
        using TestWorld world = Begin();
        UseRequests.Learn(Figure(world), Otter);
        foreach (uint skill in (uint[])[Known.PlayerSkillPortersStance, Otter])
        {
            Visit.Until(world, static () => Me.CanAttack, "free hands");
            Me.AddNextSkill(skill, byHand: true);
            Visit.Until(world, () => CTimeContentManager.s_Instance.IsSkillCoolTime(skill), "its use");
        }
        Net.cs_user_goto_loginsvr_req();
        Visit.Until(world, static () => !CMapManager.IsMapStart, "the characters");
        Visit.Until(world, static () => CMapManager.IsMapStart && !CSceneLoadManager.s_blLoading && CActorMyPlayer.HasInstance,
            "the map again");
        Hero hero = Figure(world);
        Assert.True(CTimeContentManager.s_Instance.IsSkillCoolTime(Otter));
        double came = hero.Zone.Time;
        Visit.Until(world,
            () => Array.TrueForAll([Known.PlayerSkillPortersStance, Otter],
                skill => CTimeContentManager.s_Instance.IsSkillCoolTime(skill) == hero.Rests.GetValueOrDefault(skill) > hero.Zone.Time),
            "the same rests");
        Assert.InRange(hero.Zone.Time - came, 0, 5); // this skill can be used again soon
    }

    /// <summary>Within range of an ordinary attack, but not of the chosen skill, the archer stood still and did nothing.</summary>
    [Fact]
    public void ASkillThatReachesLessFarThanAStrikeIsUsedAllTheSame()
    {
        using TestWorld world = Begin("second");
        Hero hero = Figure(world);
        hero.Zone.Clear();
        UseRequests.Teleport(hero, new Vector3(57, 1, 30));
        UseRequests.Learn(hero, Known.EbbTide);
        hero.Zone.Spawn(new Herd(0, Known.BellowsFrog, 0, [], 0), hero.Zone.Map.Ground.OnGround(hero.Position - new Vector3(6.5f, 0, 0)));
        hero.Zone.Entities.OfType<Monster>().Single().Effects.Add(Known.Stitched); // held in place, because it would come nearer otherwise
        Visit.Until(world, static () => CResManager.s_Instance.ActorsInView.OfType<CActorMonster>().Any(), "the frog");
        Me.Hunt();
        Me.SetAttackTarget(CResManager.s_Instance.ActorsInView.OfType<CActorMonster>().Single(), forced: false);
        Me.AddNextSkill(Known.EbbTide, byHand: false);
        Visit.Until(world, static () => CTimeContentManager.s_Instance.IsSkillCoolTime(Known.EbbTide), "its use");
    }

    [Theory]
    [InlineData(true)]
    [InlineData(true, true)] // somebody who can't be attacked
    [InlineData(false)]
    public void WhoeverPressesASkillWithoutATargetIsToldSo(bool byHand, bool friendSelected = false)
    {
        using TestWorld world = Begin();
        if (friendSelected)
        {
            CNetData.s_Instance.m_FriendData.AddFriend(new CNetData.CFriendInfo
            {
                m_nTargetID = 7, m_shRelation = CNetData.CFriendInfo.Friend, m_strTargetName = "Ada",
            });
            Me.SelectedObject(Ada());
            Assert.NotNull(Me.GetSelectedObject());
        }
        Visit.Until(world, static () => Me.CanAttack, "free hands");
        Me.AddNextSkill(Known.CrescentCut, byHand);
        Assert.Equal(byHand,
            CUIResources.s_Instance.Notice.Node.ActiveBelow<LogLine>()
                .Exists(static line => line.Text == CLocalization.GetValue("ERR_NO_TARGET")));
    }

    /// <summary>Players who were attacked by another one were asked to choose a target first.</summary>
    [Fact]
    public void ASkillWithoutATargetIsForWhoeverAttacks()
    {
        using TestWorld world = Begin();
        UseRequests.Teleport(Figure(world), new Vector3(50, 1, 15)); // players can fight each other there
        Visit.Until(world, static () => !Me.InSafeZone && Me.CanAttack, "free hands");
        CActorPlayer ada = Ada();
        Visit.Until(world, () => ada.InViewport, "her");
        Me.SetPkPlayer(CActorMyPlayer.EPK_STATE.PS_REACT, ada.m_nID);
        Me.AddNextSkill(Known.CrescentCut, byHand: true);
        Assert.Same(ada, Me.GetAttackTarget());
    }

    /// <summary>Players were asked to choose a target first, although a creature was beside them.</summary>
    [Fact]
    public void ASkillWithoutATargetIsForTheNearestCreature()
    {
        using TestWorld world = Begin();
        UseRequests.Teleport(Figure(world), new Vector3(50, 1, 15));
        world.Answers.Run("call 1001");
        Visit.Until(world, static () => Me.CanAttack && CResManager.s_Instance.ActorsInView.OfType<CActorMonster>().Any(), "it");
        Me.AddNextSkill(Known.CrescentCut, byHand: true);
        Assert.IsType<CActorMonster>(Me.GetAttackTarget());
    }

    private static CActorPlayer Ada()
    {
        CResManager.s_Instance.EnterObject(new CNetData.CPlayerData
        {
            m_nOID = 7, m_bClass = (byte)EPlayerClass.PC_ARCHER, m_strPlayerName = "Ada", m_nCurHP = 10,
            m_nMaxHP = 10, m_bAlive = 1, m_zPos = new CNetData.STZonePos(0, Me.Node.Position + Vector3.UnitX),
        });
        return CResManager.s_Instance.FindPlayer(7)!;
    }

    private static TestWorld Begin(string character = "captain")
    {
        var world = new TestWorld(character);
        Visit.EnterWritten(world);
        return world;
    }

    private static Hero Figure(TestWorld world) => world.World.Get<Field>().Heroes.Single();
}
