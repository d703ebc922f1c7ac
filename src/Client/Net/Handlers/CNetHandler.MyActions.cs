namespace Tiv;

/// <summary>Requests of the player's own character: walking, attacking, using objects and reviving.</summary>
internal sealed partial class CNetHandler
{
    public const int MaxPathPoints = 200;

    private const byte ByDirection = 0;
    private const byte ByPath = 1;

    /// <summary>Sends a movement in a direction. Without a direction the character stops.</summary>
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

    /// <summary>Sends a movement along a path. Without a path the character stops.</summary>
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

    /// <summary>Tells the server that a dash has ended.</summary>
    public void cs_zone_actor_move_finish_req(CActorBase actor)
    {
        Report(CS_ZONE_ACTOR_MOVE_BY_SKILL_FINISH((int)actor.m_nAttackSkillIndex, (byte)actor.m_eAttackTargetObjectType,
            actor.m_nAttackTargetObjectID, (byte)actor.MoveMode, actor.Node.Position, CObjectBase.YawOf(actor.Node), actor.MoveSpeed));
    }

    public void cs_zone_actor_attack_req(CActorMyPlayer player, uint skill, EObjectBaseType targetType, uint target)
    {
        Report(CS_ZONE_ACTOR_ATTACK_REQ(skill, (byte)targetType, target,
            player.Node.Position, CObjectBase.YawOf(player.Node), player.SelfOn));
    }

    /// <summary>The beginning of a movement. It is sent so often that no list is made for its points.</summary>
    private CNetMsg MoveRequest(CActorBase actor, byte kind)
    {
        CNetMsg msg = FreeSendMsg(Protocol.CS_ZONE_ACTOR_MOVE_REQ);
        msg.Add(kind);
        msg.Add((byte)actor.m_eObjectType);
        msg.Add(actor.m_nID);
        msg.Add(actor.Node.Position);
        msg.Add(CObjectBase.YawOf(actor.Node));
        msg.Add(actor.MoveSpeed);
        return msg;
    }
}
