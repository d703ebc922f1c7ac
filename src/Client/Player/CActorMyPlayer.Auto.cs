namespace Tiv;

/// <summary>
/// Plays by itself: picks up what lies about, fights what is near, and goes where monsters are. One step at a time, about
/// every second.
/// </summary>
internal sealed partial class CActorMyPlayer
{
    /// <summary>Automatic fighting looks elsewhere when the player hasn't done anything for so long.</summary>
    private const float Unattended = 20;

    /// <summary>Added to every wait, so that steps never follow each other in one frame.</summary>
    private const float Breath = 0.1f;

    private readonly List<CDropitemBase> _items = [];
    private EAutoType m_eOn;
    private double m_fNextTime;

    public SMoveTower MoveTower;
    public SMoveAttackPos MoveAttackPos;

    public enum EAutoType
    {
        AT_NONE,
        AT_QUEST,
        AT_BATTLE,
    }

    /// <summary>Automatic play begins or ends.</summary>
    public Signal AutoChanged { get; } = new();

    public EAutoType ProcessAuto
    {
        get => m_eOn;
        set
        {
            bool changes = value != m_eOn;
            m_eOn = value;
            ProcessNextTime = 0;
            if (changes)
            {
                NoteInput(walks: false);
                MoveAttackPos.Reset();
                AutoChanged.Raise();
            }
            if (value == EAutoType.AT_NONE)
            {
                if (IsTargetMoving && Intent != EIntent.Walk)
                {
                    StopTargetMoving();
                }
                if (IsMoving)
                {
                    OnActorStop();
                }
                ResetAttackTarget();
            }
        }
    }

    /// <summary>Seconds until the next step.</summary>
    private float ProcessNextTime
    {
        get => (float)(m_fNextTime - Clock.RealNow);
        set => m_fNextTime = Clock.RealNow + value + Breath;
    }

    /// <summary>A step of automatic play.</summary>
    public void OnProcessAuto()
    {
        if (!CGameManager.s_blInGameStart || !CNetHandler.s_Instance.IsLogin)
        {
            return;
        }
        ProcessNextTime = 1;
        if (IsGrab || (m_eOn == EAutoType.AT_QUEST && OnProcessQuest()) || (COption.AcquisitionPriorityItem && SearchDropitem()) || OnProcessBattle())
        {
            return;
        }
        if (MoveTower.On)
        {
            MoveTower.Move(this);
        }
        else if (MoveAttackPos.On)
        {
            MoveAttackPos.Move(this);
        }
        else if (CMapManager.HasInstance && CMapManager.s_Instance.MoveTargetBatchIndex is not 0 and var boss && CMapManager.s_Instance.FindMonster(boss) is { } placed)
        {
            MoveTargetPosition(placed.GetPosition(), 0, findPath: true);
        }
    }

    /// <summary>To the target that the party's master has named, when the player wished so; false without one here.</summary>
    private bool FollowParty()
    {
        if (!CUIBattleControl.PartyAutoAttack || CNetData.s_Instance.Party.TargetOf(m_nID) is not { } target || target.m_ZoneUID != CNetHandler.s_Instance.ZoneUID)
        {
            return false;
        }
        if (CResManager.s_Instance.FindActor((EObjectBaseType)target.m_byTargetType, target.m_nTargetUID) is { } actor)
        {
            return actor.IsAlive && SetAttackTarget(actor, forced: false);
        }
        ResetTarget(true);
        MoveTargetPosition(target.m_vPos, 0, findPath: true);
        ProcessNextTime = 1;
        return true;
    }

    private static bool IsPartyTarget(CObjectBase? target) =>
        CUIBattleControl.PartyAutoAttack && target != null && CNetData.s_Instance.Party.IsPartyTarget(target.m_nID);

    /// <summary>Attacks or comes nearer; false when there was nothing to do.</summary>
    public bool OnProcessBattle()
    {
        if (!CGameManager.s_blInGameStart)
        {
            return false;
        }
        bool steered = m_vMoveInput != Vector3.Zero;
        if (!HaveAttackTarget() && !steered && _work.Target is null && m_sNextSkill.Target == null)
        {
            SearchAttackTarget(keepPresent: true);
        }
        if (HaveAttackTarget() && m_sNextSkill.Target == null && !IsDash)
        {
            if (!CheckValidAttack(m_AttackTarget, 0))
            {
                if (CanMove)
                {
                    MoveToAttackTarget();
                    return true;
                }
            }
            else if (!steered && CanAttack)
            {
                OnAttackBegin();
                return true;
            }
        }
        if (ProcessNextTime <= 0)
        {
            ProcessNextTime = 1;
        }
        return false;
    }

    /// <summary>The nearest thing that may be picked up automatically.</summary>
    public bool SearchDropitem()
    {
        if (!COption.AcquisitionPriorityItem)
        {
            return false;
        }
        if (_work.Target is CDropitemBase)
        {
            return true;
        }
        _items.Clear();
        CResManager.s_Instance.GetDropitemList(_items, isInViewport: true);
        _items.Sort(CGameUtility.SortObjectByDistance);
        CDropitemBase? item = _items.Find(static item => item.CanAutoPicking());
        item?.OnPicking();
        return item is not null;
    }

    /// <summary>What to do next, when it is time and the player isn't busy.</summary>
    private void StepAuto()
    {
        if (IsMoving && !IsTargetMoving)
        {
            return;
        }
        bool automatic = m_eOn != EAutoType.AT_NONE;
        if (IsTargetMoving && HaveAttackTarget())
        {
            if (ForcedAttack || m_blAttacked || m_AttackTarget is CActorPlayer || !automatic || IsPartyTarget(m_AttackTarget))
            {
                return;
            }
            if (COption.MannerMode && !CResManager.CheckMannerModeTargetState(m_AttackTarget))
            {
                ResetAttackTarget();
                StopTargetMoving();
                OnProcessAuto();
            }
            else if (m_eOn == EAutoType.AT_BATTLE)
            {
                SearchAttackTarget(keepPresent: false);
                ProcessNextTime = 0.1f;
            }
        }
        else if (IsTargetMoving)
        {
            if (m_eOn == EAutoType.AT_BATTLE && (MoveTower.On || MoveAttackPos.On || CMapManager.s_Instance.MoveTargetBatchIndex != 0))
            {
                ProcessNextTime = 0.5f;
                OnProcessBattle();
            }
            else if (IsOnWayToHunt)
            {
                ProcessNextTime = 1;
                OnProcessQuest(); // some may have come into view
            }
        }
        else if (HaveAttackTarget())
        {
            OnProcessBattle();
            ProcessNextTime = 1;
        }
        else if (IsDash)
        {
            MoveTargetPosition(m_vDashTargetPos, 0, findPath: false);
        }
        else if (FollowParty())
        {
            return;
        }
        else if (automatic)
        {
            OnProcessAuto();
        }
        else if (MoveTower.On)
        {
            MoveTower.Move(this);
            ProcessNextTime = 1;
        }
    }

    /// <summary>After a while without the player's hand, automatic fighting goes where monsters are.</summary>
    private void LookElsewhere()
    {
        if (IsFixPosition || m_eOn != EAutoType.AT_BATTLE || MoveAttackPos.On || COption.AutoHuntingSearchInViewport
            || Clock.RealNow - m_fLastMoveInputTime <= Unattended || !CMapManager.HasInstance || !CMapManager.s_Instance.IsAutoMoveMonsterPosition())
        {
            return;
        }
        _monsters.Clear();
        CResManager.s_Instance.GetMonsterList(_monsters, false, 0, false, false, COption.MannerMode);
        _monsters.Sort(CGameUtility.SortMonsterByPathDistance);
        MoveAttackPos.SetPos(_monsters.Count > 0 ? _monsters[0].Node.Position : CMapManager.s_Instance.GetNearMonsterPosition());
    }
}
