namespace Tiv.LocalWorld.Game;

/// <summary>What clients ask and tell of their account on the way into the world.</summary>
internal sealed class AccountRequests(World world) : Requests(world)
{
    /// <summary>Nobody has diamonds waiting.</summary>
    [Request(Protocol.CS_USER_WITHDRAW_CASH_REQ)]
    private void WithdrawnDiamonds(Session session, CNetMsg msg)
    {
        var answer = new CNetMsg(Protocol.SC_USER_WITHDRAW_CASH_ACK);
        answer.Add(0);
        answer.Add(0);
        answer.Add(0);
        session.Send(answer);
    }

    /// <summary>Settings and displays make no difference here.</summary>
    [Request(Protocol.CS_USER_SET_GAME_OPTION_REQ)]
    [Request(Protocol.CS_USER_RESOLUTION_CHECK_NOTI)]
    private void Told(Session session, CNetMsg msg) { }
}
