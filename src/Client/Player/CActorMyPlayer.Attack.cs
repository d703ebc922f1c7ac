using static Tiv.EObjectBaseType;

namespace Tiv;

/// <summary>Sends attack requests. The character attacks once the server has accepted; until then, or for one second, no other attack is sent.</summary>
internal sealed partial class CActorMyPlayer
{
    private const float RequestTime = 1;
    private const float Touching = 0.1f;

    private float m_fSendAttackReqDelay;
    private int m_nBasicSkillIndex;

    public override bool CanMove =>
        !CNetHandler.s_Instance.Disconnected.Value && !StateWalkBlock && !IsFixPosition
        && !CSceneLoadManager.s_blLoading && CGameManager.s_blInGameStart && CanNoStateMove;

    /// <summary>Like <see cref="CanMove"/>, but without states and options that hold the character in place.</summary>
    public bool CanNoStateMove => base.CanMove;
    public override bool CanAttack => !StateSkillUseBlock && m_fSendAttackReqDelay <= 0 && base.CanAttack;

    /// <summary>The skill that will be used next; 0 if there is none. Its button is marked.</summary>
    public uint NextSkill => Wish.Use?.ID ?? 0;

    public bool IsNextSkill() => Wish.Use != null;

    /// <param name="skill">A skill from a quick slot, which has checked its cost.</param>
    /// <param name="byHand">True if the player pressed it, false if it was used automatically.</param>
    public bool AddNextSkill(uint skill, bool byHand)
    {
        if (skill == 0)
        {
            return false;
        }
        Wish = Wish with { Use = new Wish.Skill(skill, byHand) };
        if (CanAttack)
        {
            OnAttackBegin();
        }
        return true;
    }

    /// <summary>Asks the server for the waiting skill or the next basic attack, on the target it is meant for.</summary>
    public void OnAttackBegin()
    {
        if (StateSkillUseBlock || !CNetHandler.s_Instance.IsLogin || IsDash
            || (IsThreatened && Wish.Use is not { ByHand: true }) || StepOut() || !FindGround())
        {
            return;
        }
        uint waiting = StateMagicSkillUseBlock && m_listBasicSkill.Count > 0 ? 0 : NextSkill;
        uint skill = waiting != 0 ? waiting : NextBasicSkill();
        if (CGameTable.PlayerSkill.GetValue(skill) is not { } row)
        {
            return;
        }
        if (row.m_Cool_Time > 0 && CTimeContentManager.s_Instance.IsSkillCoolTime(skill))
        {
            Wish = Wish with { Use = null };
            return;
        }
        bool pressed = Wish.Use is { ByHand: true };
        (CObjectBase? target, EObjectBaseType type, uint id) = ChooseTarget(row, waiting);
        if (id == 0 && pressed && ByButton(ButtonOrder.Attack) is { } anybody && SetAttackTarget(anybody, forced: true))
        {
            (target, type, id) = ChooseTarget(row, waiting);
        }
        if (target != null)
        {
            if (!IsPossible(row, target))
            {
                return;
            }
            LookAtTarget(target.Node.Position);
        }
        if (waiting != 0 && Wish.Use is { ByHand: true, On: { } chosen })
        {
            TurnTo(row, chosen);
        }
        Wish = Wish with { Use = null };
        if (id == 0)
        {
            if (pressed)
            {
                RefuseNobody();
            }
            return;
        }
        if (row.IsInEffectType(EEffectOptionType.EOT_Teleport))
        {
            ResetControl(resetAttackTarget: true);
        }
        else if (pressed && id != m_nID)
        {
            Wish = Wish with { Place = null }; // the player wants to attack now, not to walk on
        }
        CNetHandler.s_Instance.cs_zone_actor_attack_req(this, skill, type, id);
        AsksByHand = pressed;
        m_fSendAttackReqDelay = ProcessNextTime = RequestTime;
        Dash = row.IsDashSkill() ? new Dash((target ?? this).Node.Position) : Dash;
    }

    /// <summary>The server has accepted an attack: shows it.</summary>
    public override void OnAttackBegin(uint skill, float attackSpeed, EObjectBaseType targetType, uint target)
    {
        if (Wish.Work is { Begun: true } || target != m_nID)
        {
            EndWork(); // a skill on the character itself doesn't cancel an errand it is still walking to
        }
        if (targetType == OT_ACTOR_PLAYER && target != m_nID)
        {
            Quarrel(attacked: true);
            SetPkPlayer(EPK_STATE.PS_ATTACK, target);
        }
        if (target != m_nID)
        {
            NoteInput(walks: true);
            MoveAttackPos.Reset();
        }
        if (IsTargetMoving && !IsDash)
        {
            PauseTargetMoving();
        }
        base.OnAttackBegin(skill, attackSpeed, targetType, target);
        if (targetType == OT_ACTOR_MONSTER && CResManager.s_Instance.FindMonster(target) is { } monster)
        {
            CPerformanceChecker.Present?.UpdateMyPlayerAttack(monster);
        }
        if (IsAlive && m_sAttackInfo.m_blOn)
        {
            ProcessNextTime = m_sAttackInfo.m_fAniLength;
        }
        m_fSendAttackReqDelay = 0;
        if (CGameTable.PlayerSkill.GetValue(skill) is { m_Cool_Time: > 0 } row)
        {
            CTimeContentManager.s_Instance.AddSkillCoolTime(skill, row.m_Cool_Time);
            m_sAttackInfo.m_fAniLength += 0.1f;
        }
        LookAnew();
    }

    public override void OnAttackEnd()
    {
        base.OnAttackEnd();
        Wish = Wish with { Use = null };
        Wish.Against?.LedAt = Clock.RealNow;
        ProcessNextTime = 0;
    }

    /// <summary>True if the player pressed the last skill. Refusals of automatic ones aren't shown.</summary>
    public bool AsksByHand { get; private set; }

    /// <summary>The server has refused the attack.</summary>
    public void SkillFail()
    {
        GiveUpDash();
        OnAttackEnd();
    }

    public void ResetSendAttackReqDelay() => m_fSendAttackReqDelay = 0;

    public override void MsgAttack(string text)
    {
        if (Wish.Against is { IsThere: true } fight)
        {
            fight.Struck |= fight.Whom.m_nID == m_nAttackTargetObjectID;
        }
        base.MsgAttack(text);
    }

    /// <summary>The server asks for the second part of a skill, against a player whom the first part has caught.</summary>
    public bool SetLinkedSkillInfo(uint target, uint skill)
    {
        if (target == 0 || CGameTable.PlayerSkill.GetValue(skill) is not { } row
            || CResManager.s_Instance.FindPlayer(target) is not { } caught || !Inited || !IsAlive)
        {
            return false;
        }
        m_fSendAttackReqDelay = 0;
        Wish = Wish with { Against = null, Use = null, Selected = caught };
        m_sAttackInfo = default;
        if (row.IsGrabSkill())
        {
            StopDashMoving();
            Dash = new Dash(Node.Position);
        }
        LookAtTarget(caught.Node.Position);
        CNetHandler.s_Instance.cs_zone_actor_attack_req(this, skill, OT_ACTOR_PLAYER, target);
        return true;
    }

    /// <summary>True on maps where every player is an opponent of every other.</summary>
    private static bool IsFreeForAll => CMapManager.Rules.Fights is Fights.Alone or Fights.Anybody;

    /// <param name="target">The possible target of a skill.</param>
    /// <param name="kinds">Bits of the skill that say on whom it may be used.</param>
    public static bool SkillApplayTarget(CObjectBase? target, uint kinds)
    {
        return target switch
        {
            CActorPlayer when IsFreeForAll => true,
            CActorPlayer { IsPartyMember: false, IsGuildMember: false } => Has(ESkillApplayTargetType.SATT_PC),
            CActorPlayer player =>
                (player.IsPartyMember && Has(ESkillApplayTargetType.SATT_PARTY))
                || (player.IsGuildMember && Has(ESkillApplayTargetType.SATT_GUILD)),
            CActorMonster => Has(ESkillApplayTargetType.SATT_MONSTER),
            CActorNpcAction => Has(ESkillApplayTargetType.SATT_NPC),
            CObjectDestroy => Has(ESkillApplayTargetType.SATT_OBJECT),
            _ => false,
        };

        bool Has(ESkillApplayTargetType kind) => (kinds & (uint)kind) == (uint)kind;
    }

    /// <summary>Some skills of the lancer can only be used while a certain buff is active.</summary>
    public bool CheckSkillCondition(uint skill) =>
        GetPlayerClass == EPlayerClass.PC_LANCER && CGameTable.PlayerSkill.GetValue(skill) is { } row
        && (row.m_UseCondition == 0 || CTimeContentManager.s_Instance.DicBuff.ContainsKey(row.m_UseCondition));

    /// <summary>Distance between the edges of both bodies, without the difference in height.</summary>
    public float CalcTargetDist(CObjectBase? target) =>
        target == null ? 0 : CGameUtility.Flat(target.Node.Position - Node.Position).Length() - m_fBBoxRadius - target.m_fBBoxRadius;

    public float GetAttackableRange() => IsDash ? m_fBBoxRadius
        : NormalSkillChangeOn ? GetPlayerData.PlayerStat.Attackable_Range_Change : GetPlayerData.PlayerStat.Attackable_Range;

    /// <summary>True if the target is within reach of a basic attack and nothing is in between.</summary>
    public bool CheckValidAttack(CObjectBase? target, float moreRange) =>
        target != null && CalcTargetDist(target) <= GetAttackableRange() + moreRange
        && !CGameUtility.HaveBarrierInPos(Node.Position, target.Node.Position, m_fBBoxRadius + target.m_fBBoxRadius);

    /// <summary>The same, as if the character stood at <paramref name="from"/>.</summary>
    public bool CheckValidAttack(Vector3 from, CObjectBase target) => !CGameUtility.HaveBarrierInPos(from, target.Node.Position)
        && CGameUtility.Flat(target.Node.Position - from).Length() - m_fBBoxRadius - target.m_fBBoxRadius <= GetAttackableRange();

    /// <summary>True if the target is within the given range and nothing is in between.</summary>
    public bool CheckValidTarget(CObjectBase? target, float range)
    {
        if (target == null)
        {
            return false;
        }
        float distance = CalcTargetDist(target);
        if (target.NavObstacle)
        {
            OpenCellBefore(target, range, ref distance);
            return range >= distance;
        }
        return distance <= m_fBBoxRadius + target.m_fBBoxRadius + Touching
            || (range >= distance && !CGameUtility.HaveBarrierInPos(Node.Position, target.Node.Position));
    }

    public bool MoveToAttackTarget()
    {
        if (Wish.First == EIntent.Walk || Wish.Against is not { IsThere: true, Whom: var target })
        {
            return false;
        }
        return target.NavObstacle
            ? MoveToTargetRange(target, GetAttackableRange())
            : MoveTargetPosition(target.Node.Position, 0, findPath: false) != ETargetMoving.TM_NONE;
    }

    /// <summary>Starts the next attack if there is still somebody to attack.</summary>
    protected override bool CheckNextAttack(float seconds)
    {
        bool goesOn = base.CheckNextAttack(seconds);
        if (StateSkillUseBlock || goesOn)
        {
            return !StateSkillUseBlock;
        }
        if (Wish.Use is not { ByHand: true } && (Wish.First is EIntent.Walk or EIntent.Work || m_vMoveInput != Vector3.Zero))
        {
            return false;
        }
        bool strikes = Wish.Use is { } use ? use.On == null || CheckValidTarget(use.On, NextSkillRange)
            : m_nBasicSkillIndex != 0 && Wish.Against is { IsThere: true, Whom.IsAlive: true };
        if (m_fSendAttackReqDelay <= 0 && strikes)
        {
            m_sAttackInfo = default;
            OnAttackBegin();
            return true;
        }
        return false;
    }

    private float NextSkillRange => CGameTable.PlayerSkill.GetValue(NextSkill)?.m_Attack_Range ?? 0;

    /// <summary>
    /// Makes sure that the character stands on ground, as servers refuse attacks from outside the map. If there is none nearby,
    /// automatic fighting ends.
    /// </summary>
    private bool FindGround()
    {
        if (!CMapManager.HasInstance || CMapManager.s_Instance.GetCellHeight(Node.Position) > 0)
        {
            return true;
        }
        float height = CMapManager.s_Instance.GetCellNearHeight(Node.Position);
        if (height > 0)
        {
            Node.Position = Node.Position with { Y = height };
            return true;
        }
        Rest();
        ResetAttackTarget();
        CNotice.Refuse(CLocalization.GetValue("msg_state_skill_use_block"));
        return false;
    }

    /// <summary>The next basic attack of the class. They are used in turn; some classes have two sets.</summary>
    private uint NextBasicSkill()
    {
        if (m_listBasicSkill.Count == 0)
        {
            return 0;
        }
        bool twoSets = m_dicNormalSkillChangeOn.Count > 0 && m_listBasicSkill.Count > 1;
        int count = twoSets ? m_listBasicSkill.Count / 2 : m_listBasicSkill.Count;
        int first = twoSets && NormalSkillChangeOn ? count : 0;
        return m_listBasicSkill[first + m_nBasicSkillIndex++ % count];
    }

    private (CObjectBase? Target, EObjectBaseType Type, uint ID) ChooseTarget(CGameTable.SSkillData row, uint waiting)
    {
        bool canBeMe = (row.m_Skill_ApplayTarget_Type & (uint)ESkillApplayTargetType.SATT_SELF) != 0;
        if (row.m_Target_Type == ESkillTargetType.STT_SELF
            || (row.m_Target_Type == ESkillTargetType.STT_TARGET && row.m_Skill_Type == ESkillType.ST_Buff && SelfOn && canBeMe))
        {
            return (null, OT_ACTOR_PLAYER, m_nID);
        }
        CObjectBase? target = null;
        if (waiting != 0 && Wish.Use?.On is { } meant && meant != null)
        {
            target = Fitting(meant);
        }
        else if (waiting != 0 && Wish.Use is { ByHand: true } use && Fitting(GetSelectedObject()) is { } selected
            && (row.m_Skill_Type == ESkillType.ST_Buff || !IsBefriended(selected)))
        {
            Wish = Wish with { Use = use with { On = selected } };
            target = selected;
        }
        target ??= HaveAttackTarget() ? Fitting(GetAttackTarget()) : null;
        return target != null ? (target, target.m_eObjectType, target.m_nID) : (null, OT_ACTOR_PLAYER, canBeMe ? m_nID : 0);

        CObjectBase? Fitting(CObjectBase? other) => other != null && SkillApplayTarget(other, row.m_Skill_ApplayTarget_Type) ? other : null;
    }

    /// <summary>Checks whether the skill can be used on the target now. If the target is too far away, the character first walks closer.</summary>
    private bool IsPossible(CGameTable.SSkillData row, CObjectBase target)
    {
        if (IsWarAhead && IsEnemy(target, playerTeam: true))
        {
            return Refuse("Monarch_Player_Skill_Fail");
        }
        if (target is CActorPlayer && !row.m_Use_Safety_Zone && (target.InSafeZone || InSafeZone))
        {
            if (Pursuit is Pursuit.Nothing)
            {
                CNotice.Refuse(CLocalization.GetValue("msg_no_duel_in_safe_zone"));
            }
            ResetAttackTarget();
            return false;
        }
        if (target is CObjectDestroy { EnterDestroy.DestroyData: { } held }
            && CMapManager.IsWorldSiegeWarMap && held.m_bTeamID != 0 && held.m_bTeamID == m_nTeam)
        {
            return Refuse("ERR_INVALID_TARGET_SAME_TEAM");
        }
        if (target is CObjectDestroy { EnterDestroy.DestroyData.m_bAlive: not 1 } && CMapManager.IsCrossWorldBossMap)
        {
            ResetAttackTarget(); // it can't be attacked yet
            return false;
        }
        if (row.IsDashSkill())
        {
            bool open = target.InViewport && !CGameUtility.HaveBarrierInPos(Node.Position, target.Node.Position, dash: true);
            if (Wish.Use is not { ByHand: true } && (!open || CalcTargetDist(target) > row.m_Attack_Range))
            {
                Wish = Wish with { Use = null }; // an automatic dash waits for a target within reach, without a message to the player
                return false;
            }
            if (!open)
            {
                return Refuse("ERR_OVER_DISTANCE");
            }
            if (IsTargetMoving)
            {
                StopTargetMoving();
            }
            return true;
        }
        if (CheckValidAttack(target, row.m_Attack_Range - GetAttackableRange()))
        {
            return true;
        }
        MoveToTargetRange(target, row.m_Attack_Range);
        return false;
    }

    private bool Refuse(string reason)
    {
        CNotice.Refuse(CLocalization.GetValue(reason));
        Wish = Wish with { Use = null };
        return false;
    }

    /// <summary>After a skill: some skills deselect their target, others begin a fight with it.</summary>
    private void TurnTo(CGameTable.SSkillData row, CObjectBase target)
    {
        if (row.m_Target_Select_Cancel)
        {
            DeselectedObject(target);
        }
        if (row.m_Target_Attack_Change && !HaveAttackTarget() && IsEnemy(target, playerTeam: false))
        {
            DeselectedObject(target);
            SetAttackTarget(target, forced: true);
        }
    }
}
