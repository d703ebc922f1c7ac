namespace Tiv;

/// <summary>A way to a tower or a gate in a war, taken up again after every fight.</summary>
internal struct SMoveTower
{
    private bool m_blOn;
    private uint m_nBatchIndex;
    private Vector3 m_vPos;
    private float m_fStoppingDistance;
    private EObjectBaseType m_objectType;

    public readonly bool On => m_blOn && CMapManager.IsBattleMap;

    /// <summary>The number under which the goal is placed; 0 for none.</summary>
    public readonly uint Target => On ? m_nBatchIndex : 0;

    public void SetPos(Vector3 position, float stoppingDistance, uint batchIndex, EObjectBaseType type)
    {
        m_blOn = position != Vector3.Zero;
        (m_vPos, m_fStoppingDistance, m_nBatchIndex, m_objectType) = (position, stoppingDistance, batchIndex, type);
    }

    public void Reset() => this = default;

    public void Move(CActorMyPlayer player)
    {
        if (!On)
        {
            return;
        }
        if (Vector3.Distance(player.Node.Position, m_vPos) <= 2 * m_fStoppingDistance)
        {
            Reset();
            return;
        }
        if (!Navigation.Leads(player.Node.Position, m_vPos, m_fStoppingDistance)) // the nearest place would be outside the wall
        {
            Reset();
            CNotice.Refuse(CLocalization.GetValue("msg_siegewarfare_cannotMoveCauseOfGate"));
            return;
        }
        CObjectBase? target = m_objectType switch
        {
            EObjectBaseType.OT_OBJECT_INTERACTION => CResManager.s_Instance.FindInteractionObjectBatchIndex(m_nBatchIndex),
            EObjectBaseType.OT_OBJECT_DESTROY => CResManager.s_Instance.FindDestroyObjectBatchIndex(m_nBatchIndex),
            _ => null,
        };
        if (target != null)
        {
            player.MoveToTargetRange(target, m_fStoppingDistance);
        }
        else
        {
            player.MoveTargetPosition(m_vPos, m_fStoppingDistance, findPath: false);
        }
    }
}

/// <summary>A way to where monsters are, when automatic fighting finds none.</summary>
internal struct SMoveAttackPos
{
    private const float Arrived = 2;

    private Vector3 m_vPos;

    public readonly bool On => m_vPos != Vector3.Zero;

    public void SetPos(Vector3 position) => m_vPos = position;
    public void Reset() => m_vPos = Vector3.Zero;

    public void Move(CActorMyPlayer player)
    {
        if (On && Vector3.Distance(player.Node.Position, m_vPos) > Arrived)
        {
            player.MoveTargetPosition(m_vPos, 0, findPath: false);
        }
        else
        {
            Reset();
        }
    }
}
