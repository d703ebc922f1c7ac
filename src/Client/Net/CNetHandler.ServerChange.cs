/*
 * Moves the player to another server through a chain of answers. SetServerChanging opens the
 * second connection, whose answers lead through the connection check and session login to the
 * report that the data is loaded; SetServerChang then swaps the connectors. Until then
 * CurrConnector is the closed old connection, to which ReturnToServer can go back.
 */
namespace Tiv;

/// <summary>
/// Changes to another game server, if the next map is there. A second connection logs in with the same account, and becomes the
/// current one as soon as that server has loaded the player.
/// </summary>
internal sealed partial class CNetHandler
{
    /// <summary>
    /// Turns false before ServerChanged is raised, so listeners already see the change as finished.
    /// </summary>
    public bool ServerChanging { get; private set; }

    public Signal ServerChanged { get; } = new();

    private void SetServerChanging(string address, int port)
    {
        ServerChanging = true;
        // Closed but not set to null, because Reconnect needs this connector if the player has to
        // return.
        CurrConnector?.Close();
        m_NextConnector = new CConnector(this, isNext: true);
        if (!m_NextConnector.BeginConnect(address, port))
        {
            DropNext();
            QueueNotice("Next Server Connector Fail", FAIL_NEXT);
        }
    }

    /// <summary>Returns to the old server after a failed change. The journey is then tried again or given up.</summary>
    public void ReturnToServer(bool tryAgain)
    {
        if (!tryAgain)
        {
            Stay();
        }
        if (!IsLogin)
        {
            Reconnect();
        }
    }

    private void SetServerChang(CConnector connector)
    {
        ServerChanging = false;
        // Has to come before the assignment, as Close acts on whatever CurrConnector holds and
        // would end the new connection.
        Close();
        CurrConnector = connector;
        connector.IsNextConnector = false;
        m_NextConnector = null;
        // ApplyState kept this connector's states in NextNetState, so the main state is copied
        // here.
        NetState = connector.NetState;
        ServerChanged.Raise();
        if (Journey is Journey.Asked asked)
        {
            Take(asked with { });
            Ask(ZoneEnter(asked.To));
        }
    }

    [Answer(Protocol.SC_CONNECTION_CHECK_REQ, Next = true)]
    private void sc_connection_check_req_nextsvr(uint checkA, ulong checkB,
        long clientSendIV, long serverSendIV, long keyLow, long keyHigh) =>
        CheckConnection(m_NextConnector, checkA, checkB, clientSendIV, serverSendIV, keyLow, keyHigh);

    [Answer(Protocol.SC_CONNECTION_CHECK_OK_ACK, Next = true)]
    private void sc_connection_check_ok_ack_nextsvr(Protocol.ErrorCode result, uint server)
    {
        if (m_NextConnector is not { } next)
        {
            return;
        }
        if (result != 0)
        {
            DropNext();
            Troubled.Raise(Refusal(result));
            return;
        }
        next.ServerUID = server;
        next.NetState = ENetState.Loging;
        CNetMsg login = SessionLogin();
        // Sent through this connector directly, as CurrConnector is still the old one.
        next.Send(login);
        RestoreSendMsg(login);
    }

    [Answer(Protocol.SC_USER_SESSION_LOGIN_ACK, Next = true)]
    private void sc_user_session_login_ack_nextsvr(Protocol.ErrorCode result,
        [Sent(CNetData.MAX_ACCOUNT_SIZE)] string sessionAccount, int unused, long serverTime) =>
        ReadSessionLogin(m_NextConnector, result, sessionAccount, serverTime);

    [Answer(Protocol.SC_SVR_DATA_ALL_LOADED_ACK, Next = true)]
    private void sc_svr_data_all_loaded_ack_nextsvr(Protocol.ErrorCode result)
    {
        if (result != 0 || m_NextConnector is not { } next)
        {
            Troubled.Raise(new NetTrouble(ENetTrouble.DataNotLoaded, result));
            return;
        }
        // Set before the swap, which copies it; if Loging were copied, WatchStep would keep
        // restarting its time limit.
        next.NetState = ENetState.Login;
        SetServerChang(next);
    }

    [Answer(Protocol.SC_SVR_DISCONNECT_ACK, Next = true)]
    private void sc_disconnect_ack_nextsvr(Protocol.ErrorCode reason) => Troubled.Raise(Refusal(reason));
}
