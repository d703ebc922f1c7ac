namespace Tiv;

/// <summary>What the player's character does by itself in every frame, in this order.</summary>
internal sealed partial class CActorMyPlayer
{
    /// <summary>How often a way is told again while it is walked.</summary>
    private const float c_fTargetmoveInterval = 0.5f;

    private float m_fUpdateSectorTick = c_fTargetmoveInterval;

    private bool IsFree => CanNoStateMove && m_MoveTargetFx == null;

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
        if (!CGameManager.s_blInGameStart || !CNetHandler.s_Instance.IsLogin)
        {
            return;
        }
        UpdateWork(seconds);
        UpdateTarget(seconds);
        UseWaitingSkill();
        FollowTarget();
        if (IsFree && _work.Target is null && m_sNextSkill.Target == null && ProcessNextTime <= 0)
        {
            StepAuto();
        }
        if (Inited && IsAlive && IsTargetMoving && m_MoveTargetFx == null && _work.Target is null && m_sNextSkill.Target == null
            && HaveAttackTarget() && CheckValidAttack(m_AttackTarget, -0.3f * GetAttackableRange()))
        {
            StopTargetMoving(); // near enough
        }
        LookElsewhere();
        PlayWithPet();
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
            SelectAnimation(timeUp ? CurAniName : Run, immediately: true);
        }
    }

    private void UseWaitingSkill()
    {
        if (m_sNextSkill.Target is not { } target)
        {
            return;
        }
        if (target == null || !target.IsAlive || CalcTargetDist(target) > ResetRange)
        {
            m_sNextSkill.Reset();
        }
        else if (IsFree && !IsMoving && !IsTargetMoving && _work.Target is null)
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

    /// <summary>Targets walk; once a second the way is led after them.</summary>
    private void FollowTarget()
    {
        if (m_MoveTargetFx == null && IsTargetMoving && m_AttackTarget is CActorBase target && _work.Target is null && m_sNextSkill.Target == null
            && Clock.RealNow - m_fNextTraceTime >= 1)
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
