using static Tiv.CObjectBase.ESelect;

namespace Tiv;

/// <summary>Whom the player has selected, whom it fights, and with whom it has a quarrel.</summary>
internal sealed partial class CActorMyPlayer
{
    private const double QuarrelTime = 15;

    private readonly Dictionary<uint, double> m_PkAttackPlayer = [];
    private readonly Dictionary<uint, double> m_PkReactPlayer = [];
    private CObjectBase? m_SelectedObject;
    private CObjectBase? m_AttackTarget;
    private bool m_blForcedAttack;

    public enum EPK_STATE
    {
        PS_NONE, PS_ATTACK, PS_REACT, PS_DEAD, PS_TIMEOUT, PS_DELETE,
    }

    /// <summary>The target was chosen by hand.</summary>
    public bool ForcedAttack => m_blForcedAttack && HaveAttackTarget();

    /// <summary>The monster that hit last.</summary>
    public CObjectBase? AttackerMonster { get; set; }

    public CObjectBase? GetSelectedObject() => m_SelectedObject.Alive();
    public CObjectBase? GetAttackTarget() => m_AttackTarget.Alive();
    public bool IsSelectedObject(CObjectBase? target) => m_SelectedObject != null && m_SelectedObject == target;
    public bool HaveAttackTarget() => m_AttackTarget is { Node.Active: true } && m_AttackTarget != null;
    public bool IsAttackTarget(CObjectBase? target) => HaveAttackTarget() && m_AttackTarget == target;
    public bool IsAttackerMonster(CObjectBase? target) => AttackerMonster != null && AttackerMonster == target;

    /// <summary>The first time selects it; true the second time, which means to act on it. Enemies are attacked then.</summary>
    public bool SelectedObject(CObjectBase? target)
    {
        if (target is { IsAlive: true } && IsSelectedObject(target))
        {
            if (target.m_eObjectKind is EObjectKind.OK_ACTOR or EObjectKind.OK_DESTROY && IsEnemy(target, playerTeam: false) && SetAttackTarget(target, forced: true))
            {
                EndWork();
                DeselectedObject(m_SelectedObject);
            }
            return true;
        }
        DeselectedObject(m_SelectedObject);
        EndWork();
        if (target is { IsAlive: true } && CanSelect(target))
        {
            m_SelectedObject = target;
            target.SelectObject = ST_SELECT;
        }
        return false;
    }

    public bool DeselectedObject(CObjectBase? target)
    {
        if (target == null || m_SelectedObject != target)
        {
            return false;
        }
        m_SelectedObject = null;
        target.SelectObject = IsAttackTarget(target) ? ST_ATTACK_TARGET : ST_NONE;
        return true;
    }

    public bool SetAttackTarget(CObjectBase target, bool forced)
    {
        if (target == this)
        {
            return false;
        }
        TakeTarget(target, forced);
        return true;
    }

    public void ResetAttackTarget()
    {
        TakeTarget(null, forced: false);
        DeselectedObject(m_SelectedObject);
    }

    /// <summary>Somebody or something else needs the player's attention.</summary>
    public void ResetTarget(bool attackTargetToo)
    {
        EndWork();
        if (attackTargetToo)
        {
            ResetAttackTarget();
        }
        else
        {
            DeselectedObject(m_SelectedObject);
        }
    }

    /// <summary>It has left the world.</summary>
    public void DeleteTarget(uint id)
    {
        if (m_SelectedObject?.m_nID == id)
        {
            DeselectedObject(m_SelectedObject);
        }
        if (m_AttackTarget?.m_nID == id)
        {
            ResetAttackTarget();
        }
        if (AttackerMonster?.m_nID == id)
        {
            AttackerMonster = null;
        }
        if (_work.Target?.m_nID == id)
        {
            EndWork();
        }
    }

    /// <summary>True when something new is known of the two. Who was attacked first may defend themselves.</summary>
    public bool SetPkPlayer(EPK_STATE state, uint player)
    {
        switch (state)
        {
            case EPK_STATE.PS_ATTACK:
                m_PkAttackPlayer[player] = Clock.Now;
                return true;
            case EPK_STATE.PS_REACT when !m_PkAttackPlayer.ContainsKey(player):
                m_PkReactPlayer[player] = Clock.Now;
                return true;
            case EPK_STATE.PS_DEAD or EPK_STATE.PS_DELETE or EPK_STATE.PS_TIMEOUT:
                return m_PkAttackPlayer.Remove(player) | m_PkReactPlayer.Remove(player);
            default:
                return false;
        }
    }

    /// <summary>That player attacked me a moment ago.</summary>
    public bool GetPkPlayer(uint player) => m_PkReactPlayer.TryGetValue(player, out double since) && Clock.Now - since < QuarrelTime;

    private static bool CanSelect(CObjectBase target) => target switch
    {
        CDropitemBase or CObjectArea => false,
        CObjectDestroy gate => gate.ObjectDataDestroy.DestroyType != EDestroyObjectType.E_MONARCHWAR_GATE,
        CActorPlayer player => !player.IsHide,
        _ => true,
    };

    private void TakeTarget(CObjectBase? target, bool forced)
    {
        CObjectBase? before = m_AttackTarget;
        (m_AttackTarget, m_blForcedAttack) = (target, forced && target != null);
        if (before != null && before != target)
        {
            before.SelectObject = ST_NONE;
        }
        if (before != target)
        {
            Broker.Publish(new UniRxMessage.ChangedTargetBuff(isLostTarget: true, isAdded: false, buffConditionGroup: 0));
            (target as CActorBase)?.TellBuffs();
        }
        if (target != null)
        {
            target.SelectObject = ST_ATTACK_TARGET;
        }
    }

    /// <summary>Nobody fights the dead, those who are safe, or those who are left behind.</summary>
    private void UpdateTarget()
    {
        if (m_AttackTarget is not { } target)
        {
            return;
        }
        bool leftBehind = m_vMoveDir != Vector3.Zero && Vector3.Distance(Node.Position, target.Node.Position) > GetPlayerData.PlayerStat.Target_Reset_Range;
        if (target == null || !target.IsAlive || leftBehind || (target is CActorPlayer && target.InSafeZone))
        {
            TakeTarget(null, forced: false);
        }
    }
}
