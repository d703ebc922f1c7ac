namespace Tiv;

/// <summary>What the player's character does by itself in every frame, in this order.</summary>
internal sealed partial class CActorMyPlayer
{
    /// <summary>How often a way is told again while it is walked.</summary>
    private const float c_fTargetmoveInterval = 0.5f;

    /// <summary>Of the reach of a strike: a step back of whoever is struck doesn't set the character going again.</summary>
    private const float Near = 0.7f;

    private float m_fUpdateSectorTick = c_fTargetmoveInterval;

    /// <summary>The only memory of what the player wants. The mark, the rings, and the end of a way or of work follow from what has changed.</summary>
    public Wish Wish
    {
        get;
        private set
        {
            (Wish before, field) = (field, value);
            if (value.Place != before.Place)
            {
                ShowMark(value.Place);
            }
            if (before.Work is { Begun: true } work && work != value.Work)
            {
                ShowWorkEnded();
            }
            if (!ReferenceEquals(value.Against?.Whom, before.Against?.Whom) || !ReferenceEquals(value.Selected, before.Selected))
            {
                ShowTargets(before);
            }
            if (IsTargetMoving && !IsDash && value.First != EIntent.Walk && (before.First == EIntent.Walk || !ReferenceEquals(value.Goal, before.Goal)))
            {
                PauseTargetMoving(); // it led elsewhere
            }
        }
    } = new();

    protected override void OnFrame()
    {
        base.OnFrame();
        float seconds = Clock.Delta;
        if (CGameManager.s_blInGameStart)
        {
            ReportMoves(seconds);
            FindWayAnew();
        }
        UpdateDash();
        if (m_fSendAttackReqDelay > 0 && (m_fSendAttackReqDelay -= seconds) <= 0)
        {
            m_fSendAttackReqDelay = 0;
            GiveUpDash();
            Wish = Wish with { Use = null };
        }
        UpdateQuarrels();
        if (IsSteered && Wish.Against is { IsThere: true } left)
        {
            left.GoesBackUntil = Clock.RealNow + GoesBackFor;
            LeaveGreat();
        }
        if (!CGameManager.s_blInGameStart || !CNetHandler.s_Instance.IsLogin)
        {
            return;
        }
        ResumeWork();
        GiveUpWork();
        GiveUpFight(seconds);
        GiveUpSkill();
        if (!Dodge() && !StepOut())
        {
            Fulfil(seconds);
        }
        PlayWithPet();
    }

    /// <summary>Does the first part of the wish. What the character does by itself only goes on in a fight, or with nothing else to do.</summary>
    private void Fulfil(float seconds)
    {
        switch (Wish.First)
        {
            case EIntent.Walk:
                WalkOn(Wish.Place!.Value);
                return;
            case EIntent.Work:
                WorkOn(Wish.Work!, seconds);
                return;
            case EIntent.Use:
                UseOn(Wish.Use!.On!);
                return;
        }
        UseInPassing();
        FollowTarget();
        if (CanNoStateMove && ProcessNextTime <= 0 && Wish.First is EIntent.Stand or EIntent.Fight)
        {
            OnProcessAuto();
        }
        if (Inited && IsAlive && IsTargetMoving && Wish.First == EIntent.Fight && CheckValidAttack(GetAttackTarget(), ComesWithin - GetAttackableRange()))
        {
            StopTargetMoving(); // near enough
        }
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
    private void WalkOn(Vector3 place)
    {
        if (!IsTargetMoving && CanMove && MoveTargetPosition(place, 0, findPath: true) == ETargetMoving.TM_NONE)
        {
            Wish = Wish with { Place = null };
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
    private void UpdateDash()
    {
        if (Dash is not { IsUnderWay: true } dash)
        {
            return;
        }
        bool timeUp = Clock.Now >= dash.Until;
        if (timeUp || Vector3.Dot(Vector3.Transform(Vector3.UnitZ, Node.Rotation), dash.To - Node.Position) <= 0)
        {
            StopDashMoving();
            if (!ShowsAttack)
            {
                SelectAnimation(timeUp ? CurAniName : Run, immediately: true);
            }
        }
    }

    private void GiveUpSkill()
    {
        if (Wish.Use?.On is { } target && (target == null || !target.IsAlive || CalcTargetDist(target) > ResetRange))
        {
            Wish = Wish with { Use = null };
        }
    }

    private void UseOn(CObjectBase target)
    {
        if (!CanNoStateMove || IsMoving || IsTargetMoving)
        {
            return;
        }
        if (!CheckValidTarget(target, NextSkillRange))
        {
            MoveToTargetRange(target, NextSkillRange);
        }
        else if (CanAttack)
        {
            OnAttackBegin();
        }
    }

    /// <summary>
    /// In its reach of whom the character fights it is used at once, also from farther away than a strike. If the one it was meant for
    /// is gone, or a dash was in the way, what needs nobody is used now, and the rest no longer waits.
    /// </summary>
    private void UseInPassing()
    {
        if (Wish.Use == null || !CanAttack || IsDash)
        {
            return;
        }
        if (Wish.First == EIntent.Stand)
        {
            OnAttackBegin();
            if (Wish.Use is { On: null })
            {
                Wish = Wish with { Use = null };
            }
        }
        else if (!IsMoving && !IsTargetMoving && CheckValidAttack(GetAttackTarget(), NextSkillRange - GetAttackableRange()))
        {
            OnAttackBegin();
        }
    }

    /// <summary>Targets walk; once a second the way is led after them.</summary>
    private void FollowTarget()
    {
        if (IsTargetMoving && Wish.Against is { IsThere: true, Whom: CActorBase target } fight && Clock.RealNow - fight.LedAt >= 1)
        {
            fight.LedAt = Clock.RealNow;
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
