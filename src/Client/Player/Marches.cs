namespace Tiv;

/// <summary>A way to a tower or a gate in a war, which the player has chosen on the board.</summary>
/// <param name="Goal">The number under which it is placed.</param>
internal sealed record SMoveTower(Vector3 Place, float StoppingDistance, uint Goal, EObjectBaseType Kind)
{
    /// <summary>False once it is over: the player is there, or a gate is in the way.</summary>
    public bool Move(CActorMyPlayer player)
    {
        if (Vector3.Distance(player.Node.Position, Place) <= 2 * StoppingDistance)
        {
            return false;
        }
        if (!Navigation.Leads(player.Node.Position, Place, StoppingDistance)) // the nearest place would be outside the wall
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
