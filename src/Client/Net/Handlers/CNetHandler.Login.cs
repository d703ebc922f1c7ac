namespace Tiv;

/// <summary>From the accepted connection through the queue, and the logout.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>Raised with the result of the login: accepted, further steps needed, or refused.</summary>
    public Signal<LoginAnswer> LoginAnswered { get; } = new();

    /// <summary>Raised with the player's place in the queue; 0 means that they may enter.</summary>
    public Signal<CNetData.CStandByServerConnectData> Waiting { get; } = new();

    /// <summary>Raised when the server has confirmed the logout.</summary>
    public Signal LoggedOut { get; } = new();

    public void cs_user_session_login_first_req(string strAccount, int nSessionPW) =>
        Ask(CS_USER_SESSION_LOGIN_FIRST_REQ(strAccount, nSessionPW));

    public void cs_user_wating_user_cnt_req() =>
        Step(Protocol.CS_USER_WATING_USER_CNT_REQ, () => Ask(CS_USER_WATING_USER_CNT_REQ()));

    public void cs_user_logout_req() => Ask(CS_USER_LOGOUT_REQ(m_SessionPW));

    /// <summary>Ends the session at once, without waiting for the server: otherwise a broken connection would restore it.</summary>
    public void SignOut()
    {
        cs_user_logout_req();
        Clear();
    }

    /// <summary>Tells the player why the login has ended and closes the connection, so that "Start" begins again.</summary>
    private void EndSignIn(Protocol.ErrorCode reason)
    {
        ServerErrorCode(reason);
        Clear();
    }

    private CNetMsg SessionLogin()
    {
        return CS_USER_SESSION_LOGIN_REQ(m_SessionAccount, m_SessionPW);
    }

    [Answer(Protocol.SC_USER_LOGIN_ACK)]
    [Answer(Protocol.SC_USER_LOGIN_PREE_ACK)]
    [Answer(Protocol.SC_USER_SESSION_LOGIN_FIRST_ACK)]
    [Answer(Protocol.SC_USER_SESSION_LOGIN_PREE_ACK)]
    private void sc_user_session_login_first_ack(Protocol.ErrorCode result, [Sent(CNetData.MAX_ACCOUNT_SIZE)] string account,
        int password, uint lastPlayer, long serverTime, bool dormant, byte state, long deletionTime)
    {
        CancelCalls(EndLogin);
        bool accepted = result is 0 or Protocol.ErrorCode.ERR_SVR_NEED_AUTHEN;
        if (!accepted || CurrConnector is not { } current)
        {
            CurrConnector?.Close();
            LoginAnswered.Raise(new LoginAnswer(result));
            return;
        }
        bool deleting = state == 1;
        (m_SessionAccount, m_SessionPW) = (account, password);
        GameTimer.SetServerTime(serverTime);
        NetData.m_nSelectPlayerID = lastPlayer;
        if (!deleting)
        {
            current.NetState = ENetState.Login;
        }
        LoginAnswered.Raise(new LoginAnswer(result, dormant, deleting, deletionTime));
        if (result == 0 && !deleting && !dormant)
        {
            cs_user_wating_user_cnt_req();
        }
    }

    [Answer(Protocol.SC_USER_SESSION_LOGIN_ACK)]
    private void sc_user_session_login_ack(Protocol.ErrorCode result,
        [Sent(CNetData.MAX_ACCOUNT_SIZE)] string sessionAccount, int unused, long serverTime) =>
        ReadSessionLogin(CurrConnector, result, sessionAccount, serverTime);

    private void ReadSessionLogin(CConnector? connector, Protocol.ErrorCode result, string sessionAccount, long serverTime)
    {
        if (result == 0)
        {
            m_SessionAccount = sessionAccount;
            GameTimer.SetServerTime(serverTime);
            return;
        }
        if (connector != null)
        {
            // An account that the server has refused would only be refused again.
            m_SessionPW = 0;
            connector.Close();
        }
        Troubled.Raise(result == Protocol.ErrorCode.ERR_DUPL_LOGIN
            ? new NetTrouble(ENetTrouble.DuplicateLogin, result)
            : new NetTrouble(ENetTrouble.LoginRefused, result));
    }

    [Answer(Protocol.SC_USER_LOGOUT_ACK)]
    private void sc_user_logout_ack(int unused)
    {
        Clear();
        LoggedOut.Raise();
    }

    [Answer(Protocol.SC_USER_WATING_USER_CNT_ACK)]
    private void sc_user_wating_user_cnt_ack(CNetData.CStandByServerConnectData queue)
    {
        NetData.m_standByServerConnectData = queue;
        GameTimer.HearServerTime(queue.lNowTime);
        Waiting.Raise(queue);
    }
}

/// <summary>Result 0 means success; one code asks for confirmation by phone, the others are refusals.</summary>
internal readonly record struct LoginAnswer(Protocol.ErrorCode Result, bool Dormant = false, bool Deleting = false, long DeletionTime = 0);
