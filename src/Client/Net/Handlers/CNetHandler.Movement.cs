/*
 * Applies the server's word on where actors are and how they move. The frequent move message is
 * read by hand and leads through Move to a path, a single target or a stop. Skill movements are
 * held in the actor's Dash from their start until their finish. The player's own character is left
 * out of ordinary moves and dash corrections; its position is set by the position notice and by
 * teleports.
 */
namespace Tiv;

/// <summary>Movements of others, and corrections of the player's own position.</summary>
internal sealed partial class CNetHandler
{
    private const float Tolerance = 2;
    private const byte ForcedByOther = 2;

    /// <summary>The most frequent message; it is read without creating any objects.</summary>
    [Answer(Protocol.SC_ZONE_ACTOR_MOVE_ACK, InWorld = true)]
    private void sc_zone_actor_move_ack(CNetMsg msg)
    {
        // The size is that of an entry without points: 27 bytes for two kinds, id, position,
        // facing, speed and mode, and 4 for the count of points. Each point adds 12 more.
        for (int left = msg.GetCount(entrySize: 31); left > 0; left--)
        {
            byte kind = msg.GetByte();
            var type = (EObjectBaseType)msg.GetByte();
            uint id = msg.GetUint();
            Vector3 at = msg.Take<Vector3>();
            float facing = msg.GetFloat();
            float speed = msg.GetFloat();
            var mode = (CActorBase.EMoveMode)msg.GetByte();
            // The points are read before the actor is looked up. Skipping them for an unknown
            // actor would leave the next entry to be read from the wrong place.
            var points = new Vector3[msg.GetCount(entrySize: 12)];
            for (int i = 0; i < points.Length; i++)
            {
                points[i] = msg.Take<Vector3>();
            }
            // An actor the client doesn't know can't be moved, so the server is asked about it and
            // the remaining entries are still handled.
            if (CResManager.s_Instance.FindActor(type, id) is not { } actor)
            {
                AskWho(type, id);
                continue;
            }
            actor.UpdateSyncTime();
            actor.MoveSpeed = speed < CGameUtility.s_fEpsilon ? 0 : speed;
            actor.MoveMode = mode;
            // The player's own actor takes over the time, speed and mode, but not the position or
            // the target.
            if (!actor.IsMyPlayer)
            {
                Move(actor, kind == ByPath, at, facing, points);
            }
        }
    }

    private static void Move(CActorBase actor, bool path, Vector3 at, float facing, Vector3[] points)
    {
        // The height is looked up for monsters and for actors that have no valid position yet; the
        // others are corrected without it.
        actor.CorrectSvrPos(at, findHeight: actor is CActorMonster || actor.Node.Position == CGameUtility.s_vInvalidPos, Tolerance);
        if (path && points.Length > 0)
        {
            for (int i = 0; i < points.Length; i++)
            {
                // A height of about zero or below is replaced by sampling the ground at that
                // point, written back into the same slot. Other heights are used as sent.
                if (points[i].Y <= CGameUtility.s_fEpsilon)
                {
                    CGameUtility.SamplePosition(points[i], out points[i], sampleAllowed: true);
                }
            }
            actor.MoveTargetTrustPath(points);
        }
        else if (points.Length > 0 && points[0] != Vector3.Zero)
        {
            // Without a path only the first point counts, as the target. A zero vector there means
            // no target, and the actor stops instead.
            actor.OnActorMove(points[0]);
        }
        else
        {
            Stop(actor, facing);
        }
    }

    private static void Stop(CActorBase actor, float facing)
    {
        // Remembered before the calls below, which end the movement and with it these states.
        bool moved = actor.IsMoving || actor.IsTargetMoving;
        if (actor.IsMoving)
        {
            actor.OnActorStop();
        }
        if (actor.IsTargetMoving)
        {
            actor.StopTargetMoving();
        }
        // An actor that was already standing isn't turned, and neither is a monster.
        if (moved && actor is not CActorMonster)
        {
            actor.SetRotation(facing);
        }
    }

    /// <summary>A skill begins to move a character.</summary>
    [Answer(Protocol.SC_ZONE_ACTOR_MOVE_BY_SKILL_START, InWorld = true)]
    private void sc_zone_actor_move_by_skill_start(uint skill, [Sent(1)] EObjectBaseType type, uint id, byte targetType,
        uint target, bool unused2, byte unused3, Vector3 place, float facing, float speed, ulong time, byte kind)
    {
        if (CResManager.s_Instance.FindActor(type, id) is not { } actor)
        {
            return;
        }
        if (kind == ForcedByOther)
        {
            actor.LINKED_TARGETOID = id;
        }
        // A dash that follows another starts from the end of the earlier one, not from where the
        // actor happens to be. The time comes in milliseconds, so 1500 ends the dash 1.5 seconds
        // from now.
        actor.Dash = new Dash(actor.Dash?.To ?? actor.Node.Position, Clock.Now + time / 1000f, IsUnderWay: true);
        (actor as CActorPlayer)?.DashTargetPosition(skill, speed);
    }

    [Answer(Protocol.SC_ZONE_ACTOR_MOVE_BY_SKILL_FINISH_RES, InWorld = true)]
    private void sc_zone_actor_move_by_skill_finish_res(int skill, [Sent(1)] EObjectBaseType type,
        uint id, byte unused, Vector3 end, float facing, float speed)
    {
        if (CResManager.s_Instance.FindActor(type, id) is not { } actor)
        {
            return;
        }
        actor.Dash = null;
        actor.MoveSpeed = speed;
        actor.LINKED_TARGETOID = 0;
        // If the player was linked to this actor, that link ends together with the movement.
        if (CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.LINKED_TARGETOID == id)
        {
            CActorMyPlayer.s_Instance.LINKED_TARGETOID = 0;
        }
        // Others are brought to the end position the server tells; the player's own character
        // isn't corrected here.
        if (actor is not CActorMyPlayer)
        {
            actor.CorrectDashPos(end, Tolerance);
        }
    }

    [Answer(Protocol.SC_USE_LINKED_SKILL_REQ, InWorld = true)]
    private void sc_use_linked_skill_req(uint skill, uint target)
    {
        if (CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.SetLinkedSkillInfo(target, skill);
        }
    }

    [Answer(Protocol.SC_ZONE_POSITION_NOTI, InWorld = true)]
    private void sc_zone_position_noti(Vector3 position)
    {
        if (CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.CorrectSvrPos(position, findHeight: true, Tolerance);
        }
    }

    /// <summary>Moves the player to another place on the same map.</summary>
    [Answer(Protocol.SC_ZONE_PLAYER_TELEPORT_ACK, InWorld = true)]
    private void sc_zone_player_teleport_ack(float x, float z)
    {
        var place = new Vector3(x, 0, z);
        // The message has no height, so the ground is sampled at x and z. Where none is found, the
        // player stays put and keeps its target.
        if (!CActorMyPlayer.HasInstance || !CGameUtility.SamplePosition(place, out Vector3 ground, sampleAllowed: true))
        {
            return;
        }
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        // Attackers and the current control are dropped before the move, so nothing begun at the
        // old place goes on at the new one. The camera catches up only after the position is set.
        CResManager.s_Instance.LoseAttackers();
        player.ResetControl(resetAttackTarget: true);
        player.SetPosition(ground);
        if (CMainCamera.HasInstance)
        {
            CMainCamera.s_Instance.CatchUp();
        }
        CResManager.s_Instance.AddFX("Effects/Com/Fx_Teleport_End", 2, ground, player.Node.Rotation);
    }
}
