namespace Tiv;

/// <summary>What the player's character does by itself in every frame, in this order.</summary>
internal sealed partial class CActorMyPlayer
{
    /// <summary>How often a way is told again while it is walked.</summary>
    private const float c_fTargetmoveInterval = 0.5f;

    /// <summary>Of the reach of a strike: a step back of whoever is struck doesn't set the character going again.</summary>
    private const float Near = 0.7f;

    private float m_fUpdateSectorTick = c_fTargetmoveInterval;

    /// <summary>What the character is about to do.</summary>
    private enum EIntent { Stand, Fight, Use, Work, Walk }

    /// <summary>
    /// The first that applies. A walk to a touched point goes on after blows and hits, work waits for the end of the walk, and a
    /// skill on somebody far away for both. Whoever asks whether the character is free asks here.
    /// </summary>
    private EIntent Intent =>
        m_MoveTargetFx != null ? EIntent.Walk
        : _work.Target is not null ? EIntent.Work
        : m_sNextSkill.Target != null ? EIntent.Use
        : HaveAttackTarget() ? EIntent.Fight
        : EIntent.Stand;

    protected override void OnFrame()
    {
        base.OnFrame();
        float seconds = Clock.Delta;
        if (CGameManager.s_blInGameStart)
        {
            ReportMoves(seconds);
            WalkOnToMark();
            FindWayAnew();
        }
        UpdateDash(seconds);
        if (m_fSendAttackReqDelay > 0 && (m_fSendAttackReqDelay -= seconds) <= 0)
        {
            m_fSendAttackReqDelay = 0;
            m_blPadLockDashing &= IsDash; // no answer came
            m_sNextSkill.Reset();
        }
        UpdateQuarrels();
        if (IsSteered && HaveAttackTarget())
        {
            _goesBackUntil = Clock.RealNow + GoesBackFor;
            LeaveGreat();
        }
        if (!CGameManager.s_blInGameStart || !CNetHandler.s_Instance.IsLogin)
        {
            return;
        }
        UpdateWork(seconds);
        UpdateTarget(seconds);
        if (Dodge() || StepOut())
        {
            return;
        }
        UseWaitingSkill();
        FollowTarget();
        if (CanNoStateMove && ProcessNextTime <= 0 && Intent is EIntent.Stand or EIntent.Fight)
        {
            OnProcessAuto();
        }
        if (Inited && IsAlive && IsTargetMoving && Intent == EIntent.Fight && CheckValidAttack(m_AttackTarget, ComesWithin - GetAttackableRange()))
        {
            StopTargetMoving(); // near enough
        }
        PlayWithPet();
    }

    /// <summary>So near to whom it attacks: a skill that waits may reach farther than a strike, or less far.</summary>
    private float ComesWithin
    {
        get
        {
            float strike = GetAttackableRange();
            float reach = IsDash || StateMagicSkillUseBlock ? 0 : NextSkillRange; // a dash leads to its end
            return reach > strike ? reach : reach > 0 ? Math.Min(reach, Near * strike) : Near * strike;
        }
    }

    /// <summary>The server hears of every way twice a second, and every three seconds of somebody who stands.</summary>
    private void ReportMoves(float seconds)
    {
        if (!IsTargetMoving)
        {
            m_fUpdateSectorTick = c_fTargetmoveInterval;
        }
        else if (!IsDash && (m_fUpdateSectorTick += seconds) >= c_fTargetmoveInterval)
        {
            SendPath();
            m_fUpdateSectorTick = 0;
        }
        if (!CanNoStateMove)
        {
            m_fUpdateMoveTick = 0;
        }
        else if (CanMove && !IsTargetMoving && ActionType == EActionType.AT_NONE && (m_fUpdateMoveTick += seconds) >= c_fUpdateMoveTime && !IsMoving)
        {
            OnActorStop();
        }
    }

    /// <summary>A fight or a hit only interrupts the walk to a touched point.</summary>
    private void WalkOnToMark()
    {
        if (m_MoveTargetFx is null || IsTargetMoving || !CanMove)
        {
            return;
        }
        if (m_MoveTargetFx == null || MoveTargetPosition(m_MoveTargetFx.Node.Position, 0, findPath: false) == ETargetMoving.TM_NONE)
        {
            DeleteMoveMark();
        }
    }

    private void FindWayAnew()
    {
        if (_routeWait > 0 && --_routeWait == 0 && IsTargetMoving && !IsDash)
        {
            (Vector3 target, float stopping, bool findPath) = LastMove;
            if (MoveTargetPosition(target, stopping, findPath) == ETargetMoving.TM_NONE)
            {
                StopTargetMoving();
            }
        }
    }

    /// <summary>A dash ends with its time, or once its end lies behind.</summary>
    private void UpdateDash(float seconds)
    {
        bool timeUp = m_dDashDuration >= 0 && (m_dDashDuration -= seconds) <= 0;
        bool past = IsDash && Vector3.Dot(Vector3.Transform(Vector3.UnitZ, Node.Rotation), m_vDashTargetPos - Node.Position) <= 0;
        if (timeUp || past)
        {
            m_dDashDuration = -1;
            m_blPadLockDashing = false;
            StopDashMoving();
            if (!ShowsAttack)
            {
                SelectAnimation(timeUp ? CurAniName : Run, immediately: true);
            }
        }
    }

    private void UseWaitingSkill()
    {
        if (m_sNextSkill.Target is not { } target)
        {
            UseUntargetedSkill();
            return;
        }
        if (target == null || !target.IsAlive || CalcTargetDist(target) > ResetRange)
        {
            m_sNextSkill.Reset();
        }
        else if (CanNoStateMove && !IsMoving && !IsTargetMoving && Intent == EIntent.Use)
        {
            if (!CheckValidTarget(target, NextSkillRange))
            {
                MoveToTargetRange(target, NextSkillRange);
            }
            else if (CanAttack)
            {
                OnAttackBegin();
            }
        }
    }

    /// <summary>
    /// In its reach of whom the character fights it is used at once, also from farther away than a strike. If the one it was meant for
    /// is gone, or a dash was in the way, what needs nobody is used now, and the rest no longer waits.
    /// </summary>
    private void UseUntargetedSkill()
    {
        if (!m_sNextSkill.On || !CanAttack || IsDash)
        {
            return;
        }
        if (Intent == EIntent.Fight && !IsMoving && !IsTargetMoving && CheckValidAttack(m_AttackTarget, NextSkillRange - GetAttackableRange()))
        {
            OnAttackBegin();
        }
        else if (Intent == EIntent.Stand)
        {
            OnAttackBegin();
            if (m_sNextSkill.Target == null)
            {
                m_sNextSkill.Reset();
            }
        }
    }

    /// <summary>Targets walk; once a second the way is led after them.</summary>
    private void FollowTarget()
    {
        if (IsTargetMoving && Intent == EIntent.Fight && m_AttackTarget is CActorBase target && Clock.RealNow - m_fNextTraceTime >= 1)
        {
            m_fNextTraceTime = Clock.RealNow;
            if (!IsDash && !CheckValidAttack(GetMoveTargetDestination(), target))
            {
                MoveToAttackTarget();
            }
        }
    }

    private void PlayWithPet()
    {
        if (!m_bPetSocialPlay && GetPet is { } pet && Clock.RealNow > m_fLastMoveInputTime + CGameTable.GameConfig.Pet_Social_Time)
        {
            m_bPetSocialPlay = true;
            pet.OnActionBegin(EActionType.AT_SOCIAL, 0);
        }
    }
}
