namespace Tiv;

/// <summary>From the accepted connection to the waiting queue, and back out.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>The server took the login, asks for more, or refuses.</summary>
    public Signal<LoginAnswer> LoginAnswered { get; } = new();

    /// <summary>Our place in the queue; 0 lets us in.</summary>
    public Signal<CNetData.CStandByServerConnectData> Waiting { get; } = new();

    /// <summary>The server has let go of us.</summary>
    public Signal LoggedOut { get; } = new();

    public void cs_user_session_login_first_req(string strAccount, int nSessionPW) =>
        Ask(Protocol.CS_USER_SESSION_LOGIN_FIRST_REQ, (strAccount, CNetData.MAX_ACCOUNT_SIZE), nSessionPW);

    public void cs_user_wating_user_cnt_req() => Step(Protocol.CS_USER_WATING_USER_CNT_REQ, () => Ask(Protocol.CS_USER_WATING_USER_CNT_REQ));

    public void cs_user_logout_req() => Ask(Protocol.CS_USER_LOGOUT_REQ, m_SessionPW);

    /// <summary>The session ends here, whether or not the server hears of it: a broken line would bring it back.</summary>
    public void SignOut()
    {
        cs_user_logout_req();
        Clear();
    }

    /// <summary>
    /// Whatever ends a sign-in without a list of characters: the player hears why, and the line closes, so that "Start" begins anew.
    /// </summary>
    private void EndSignIn(Protocol.ErrorCode reason)
    {
        ServerErrorCode(reason);
        Clear();
    }

    private CNetMsg SessionLogin()
    {
        return Request(Protocol.CS_USER_SESSION_LOGIN_REQ, (m_SessionAccount, CNetData.MAX_ACCOUNT_SIZE), m_SessionPW);
    }

    [Answer(Protocol.SC_USER_LOGIN_ACK)]
    [Answer(Protocol.SC_USER_LOGIN_PREE_ACK)]
    [Answer(Protocol.SC_USER_SESSION_LOGIN_FIRST_ACK)]
    [Answer(Protocol.SC_USER_SESSION_LOGIN_PREE_ACK)]
    private void sc_user_session_login_first_ack(Protocol.ErrorCode result, [Sent(CNetData.MAX_ACCOUNT_SIZE)] string account, int password, uint lastPlayer, long serverTime,
        bool dormant, byte state, long deletionTime)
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
    private void sc_user_session_login_ack(Protocol.ErrorCode result, [Sent(CNetData.MAX_ACCOUNT_SIZE)] string sessionAccount, int session, long serverTime) => ReadSessionLogin(CurrConnector, result, sessionAccount, serverTime);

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
            // An identity that the server refuses would only be refused again.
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

/// <summary>Result 0, or the code that asks for the phone, or why not.</summary>
internal readonly record struct LoginAnswer(Protocol.ErrorCode Result, bool Dormant = false, bool Deleting = false, long DeletionTime = 0);
