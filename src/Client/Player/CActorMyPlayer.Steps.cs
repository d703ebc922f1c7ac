namespace Tiv;

/// <summary>What the player's character does in every frame, in this order.</summary>
internal sealed partial class CActorMyPlayer
{
    /// <summary>In seconds. How often the server is told the way while the character walks.</summary>
    private const float c_fTargetmoveInterval = 0.5f;

    /// <summary>The share of an attack's reach to which the character approaches, so that it doesn't have to follow every small step of its target.</summary>
    private const float Near = 0.7f;

    private float m_fUpdateSectorTick = c_fTargetmoveInterval;

    /// <summary>
    /// What the player wants the character to do. When it changes, the marks on the ground, the target rings, and the present walk
    /// or work are updated from the difference.
    /// </summary>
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
            if (IsTargetMoving && !IsDash && value.First != EIntent.Walk
                && (before.First == EIntent.Walk || !ReferenceEquals(value.Goal, before.Goal)))
            {
                PauseTargetMoving(); // the walk belonged to the former wish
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

    /// <summary>Does the first part of the wish. Automatic play only decides during a fight or if there is no wish.</summary>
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
        if (Inited && IsAlive && IsTargetMoving && Wish.First == EIntent.Fight
            && CheckValidAttack(GetAttackTarget(), ComesWithin - GetAttackableRange()))
        {
            StopTargetMoving(); // the target is in reach
        }
    }

    /// <summary>The distance at which the character stops in front of its target. A waiting skill may reach farther than a basic attack, or less far.</summary>
    private float ComesWithin
    {
        get
        {
            float strike = GetAttackableRange();
            float reach = IsDash || StateMagicSkillUseBlock ? 0 : NextSkillRange; // a dash goes all the way to its end
            return reach > strike ? reach : reach > 0 ? Math.Min(reach, Near * strike) : Near * strike;
        }
    }

    /// <summary>Tells the server the way twice a second while walking, and the position every three seconds while standing.</summary>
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
        else if (CanMove && !IsTargetMoving && ActionType == EActionType.AT_NONE
            && (m_fUpdateMoveTick += seconds) >= c_fUpdateMoveTime && !IsMoving)
        {
            OnActorStop();
        }
    }

    /// <summary>Walks to the clicked point. A fight or a hit only interrupts this.</summary>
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

    /// <summary>Ends a dash when its time is over or its end has been passed.</summary>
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
    /// Uses the waiting skill as soon as the target is within the skill's reach. Without a target it is used now if it needs none,
    /// and dropped otherwise.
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

    /// <summary>Once a second, leads the way to where the target is by then.</summary>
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
        if (!m_bPetSocialPlay && GetPet is { } pet && Hand.Idle > CGameTable.GameConfig.Pet_Social_Time)
        {
            m_bPetSocialPlay = true;
            pet.OnActionBegin(EActionType.AT_SOCIAL, 0);
        }
    }
}
