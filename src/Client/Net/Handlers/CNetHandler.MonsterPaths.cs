/*
 * Answers the server's question for a path from an actor to the player. If either of them is
 * missing, or no path is found in two attempts, the answer holds just an error and the actor's
 * identity. Otherwise the position, the facing and the points follow.
 */
namespace Tiv;

/// <summary>Some servers have no map data and ask the client for the path of a monster to the player.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>
    /// Caps the points in an answer: of a path with 130 points, the first 100 are sent.
    /// </summary>
    private const int MostPoints = 100;

    [Answer(Protocol.SC_ZONE_ACTOR_WHERE_REQ, InWorld = true)]
    private void sc_zone_actor_where_req([Sent(1)] EObjectBaseType type, uint id, float unused, float unused2)
    {
        if (!CActorMyPlayer.HasInstance || CResManager.s_Instance.FindActor(type, id) is not { } actor)
        {
            Send(Whereabouts(Protocol.ErrorCode.ERR_NO_TARGET, type, id));
            return;
        }
        Vector3 goal = CActorMyPlayer.s_Instance.Node.Position;
        Vector3 from = actor.Node.Position;
        List<Vector3>? way = CGameUtility.CalculateNavPathArrage(from, goal);
        // The second attempt starts and ends at slightly shifted places, which may succeed where
        // the exact ones don't lie on walkable ground.
        if (way is not { Count: > 0 })
        {
            way = CGameUtility.CalculateNavPathArrage(CGameUtility.GetCheckNavInPos(Beside(from), goal),
                CGameUtility.GetCheckNavInPos(Beside(goal), from));
        }
        if (way is not { Count: > 0 })
        {
            Send(Whereabouts(Protocol.ErrorCode.ERR_NO_MOVE, type, id));
            return;
        }
        CNetMsg answer = Whereabouts(Protocol.ErrorCode.ERR_SUCCESS, type, id);
        answer.Add(actor.Node.Position);
        answer.Add(CObjectBase.YawOf(actor.Node));
        int count = Math.Min(way.Count, MostPoints);
        answer.Add(count);
        for (int i = 0; i < count; i++)
        {
            answer.Add(way[i]);
        }
        Send(answer);
    }

    /// <summary>
    /// Shifts x and z by a random amount from -1 up to, but not including, 1; the height stays.
    /// </summary>
    private static Vector3 Beside(Vector3 place) => place + new Vector3(Luck.Any.NextSingle() * 2 - 1, 0, Luck.Any.NextSingle() * 2 - 1);

    /// <summary>
    /// Writes the head that all answers share, in the order in which it is sent. Callers must
    /// append further values after it.
    /// </summary>
    private CNetMsg Whereabouts(Protocol.ErrorCode result, EObjectBaseType type, uint id)
    {
        CNetMsg msg = FreeSendMsg(Protocol.CS_ZONE_ACTOR_WHERE_ACK);
        msg.Add((int)result);
        msg.Add((byte)1);
        msg.Add((byte)type);
        msg.Add(id);
        return msg;
    }
}
