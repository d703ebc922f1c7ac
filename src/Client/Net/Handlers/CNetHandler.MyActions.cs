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
        CNetMsg msg = FreeSendMsg(Protocol.CS_ZONE_ACTOR_MOVE_BY_SKILL_FINISH);
        msg.Add((int)actor.m_nAttackSkillIndex);
        msg.Add((byte)actor.m_eAttackTargetObjectType);
        msg.Add(actor.m_nAttackTargetObjectID);
        msg.Add((byte)actor.MoveMode);
        AddPlace(msg, actor);
        msg.Add(actor.MoveSpeed);
        Report(msg);
    }

    public void cs_zone_actor_attack_req(CActorMyPlayer player, uint skill, EObjectBaseType targetType, uint target)
    {
        CNetMsg msg = FreeSendMsg(Protocol.CS_ZONE_ACTOR_ATTACK_REQ);
        msg.Add(skill);
        msg.Add((byte)targetType);
        msg.Add(target);
        AddPlace(msg, player);
        msg.Add(player.SelfOn);
        Report(msg);
    }

    private CNetMsg MoveRequest(CActorBase actor, byte kind)
    {
        CNetMsg msg = FreeSendMsg(Protocol.CS_ZONE_ACTOR_MOVE_REQ);
        msg.Add(kind);
        msg.Add((byte)actor.m_eObjectType);
        msg.Add(actor.m_nID);
        AddPlace(msg, actor);
        msg.Add(actor.MoveSpeed);
        return msg;
    }

    private static void AddPlace(CNetMsg msg, CActorBase actor)
    {
        msg.Add(actor.Node.Position);
        msg.Add(CObjectBase.YawOf(actor.Node));
    }
}
