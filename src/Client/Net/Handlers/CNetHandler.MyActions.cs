namespace Tiv;

/// <summary>What the player's own character asks for: to walk, to strike, to work at something, to live again.</summary>
internal sealed partial class CNetHandler
{
    public const int MaxPathPoints = 200;

    private const byte ByDirection = 0;
    private const byte ByPath = 1;

    /// <summary>Without a direction it stops.</summary>
    public void cs_zone_actor_dir_move_req(CActorBase actor, Vector3 direction)
    {
        CNetMsg msg = MoveRequest(actor, ByDirection);
        msg.Add(direction == Vector3.Zero ? 0 : 1);
        if (direction != Vector3.Zero)
        {
            msg.Add(direction);
        }
        Report(msg);
    }

    /// <summary>Without a path it stops.</summary>
    public void cs_zone_actor_target_move_req(CActorBase actor, ReadOnlySpan<Vector3> path)
    {
        CNetMsg msg = MoveRequest(actor, ByPath);
        path = path[..Math.Min(path.Length, MaxPathPoints)];
        msg.Add(path.Length);
        foreach (Vector3 point in path)
        {
            msg.Add(point);
        }
        Report(msg);
    }

    /// <summary>The dash of a skill is over.</summary>
    public void cs_zone_actor_move_finish_req(CActorBase actor)
    {
        Report(Protocol.CS_ZONE_ACTOR_MOVE_BY_SKILL_FINISH, (int)actor.m_nAttackSkillIndex, (byte)actor.m_eAttackTargetObjectType, actor.m_nAttackTargetObjectID,
            (byte)actor.MoveMode, actor.Node.Position, CObjectBase.YawOf(actor.Node), actor.MoveSpeed);
    }

    public void cs_zone_actor_attack_req(CActorMyPlayer player, uint skill, EObjectBaseType targetType, uint target)
    {
        Report(Protocol.CS_ZONE_ACTOR_ATTACK_REQ, skill, (byte)targetType, target, player.Node.Position, CObjectBase.YawOf(player.Node), player.SelfOn);
    }

    private CNetMsg MoveRequest(CActorBase actor, byte kind)
    {
        return Request(Protocol.CS_ZONE_ACTOR_MOVE_REQ, kind, (byte)actor.m_eObjectType, actor.m_nID, actor.Node.Position, CObjectBase.YawOf(actor.Node), actor.MoveSpeed);
    }
}
