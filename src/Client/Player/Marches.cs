namespace Tiv;

/// <summary>A march to a tower or gate in a war, chosen by the player on the war's map.</summary>
/// <param name="Goal">The number of its placement on the map.</param>
internal sealed record SMoveTower(Vector3 Place, float StoppingDistance, uint Goal, EObjectBaseType Kind)
{
    /// <summary>Walks on. False when the march is over: the player has arrived, or a gate is closed.</summary>
    public bool Move(CActorMyPlayer player)
    {
        if (Vector3.Distance(player.Node.Position, Place) <= 2 * StoppingDistance)
        {
            return false;
        }
        if (!Navigation.Leads(player.Node.Position, Place, StoppingDistance)) // without a way, the nearest place would be outside the wall
        {
            CNotice.Refuse(CLocalization.GetValue("msg_siegewarfare_cannotMoveCauseOfGate"));
            return false;
        }
        CObjectBase? target = Kind switch
        {
            EObjectBaseType.OT_OBJECT_INTERACTION => CResManager.s_Instance.FindInteractionObjectBatchIndex(Goal),
            EObjectBaseType.OT_OBJECT_DESTROY => CResManager.s_Instance.FindDestroyObjectBatchIndex(Goal),
            _ => null,
        };
        if (target != null)
        {
            player.MoveToTargetRange(target, StoppingDistance);
        }
        else
        {
            player.MoveTargetPosition(Place, StoppingDistance, findPath: false);
        }
        return true;
    }
}

/// <summary>A goal with monsters for automatic fighting, used if there are none nearby.</summary>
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
