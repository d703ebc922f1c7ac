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

    public void cs_user_session_login_first_req(string strAccount, int nSessionPW)
    {
        CNetMsg msg = FreeSendMsg(Protocol.CS_USER_SESSION_LOGIN_FIRST_REQ);
        msg.Add(strAccount, CNetData.MAX_ACCOUNT_SIZE);
        msg.Add(nSessionPW);
        Ask(msg);
    }

    public void cs_user_wating_user_cnt_req() => Step(Protocol.CS_USER_WATING_USER_CNT_REQ, () => Ask(Protocol.CS_USER_WATING_USER_CNT_REQ));

    public void cs_user_logout_req()
    {
        CNetMsg msg = FreeSendMsg(Protocol.CS_USER_LOGOUT_REQ);
        msg.Add(m_SessionPW);
        Ask(msg);
    }

    /// <summary>The session ends here, whether or not the server hears of it: a broken line would bring it back.</summary>
    public void SignOut()
    {
        cs_user_logout_req();
        Clear();
    }

    /// <summary>
    /// Whatever ends a sign-in without a list of characters: the player hears why, and the line closes, so that "Start" begins anew.
    /// </summary>
    private void EndSignIn(int reason)
    {
        ServerErrorCode(reason);
        Clear();
    }

    private CNetMsg SessionLogin()
    {
        CNetMsg msg = FreeSendMsg(Protocol.CS_USER_SESSION_LOGIN_REQ);
        msg.Add(m_SessionAccount, CNetData.MAX_ACCOUNT_SIZE);
        msg.Add(m_SessionPW);
        return msg;
    }

    [Answer(Protocol.SC_USER_LOGIN_ACK)]
    [Answer(Protocol.SC_USER_LOGIN_PREE_ACK)]
    [Answer(Protocol.SC_USER_SESSION_LOGIN_FIRST_ACK)]
    [Answer(Protocol.SC_USER_SESSION_LOGIN_PREE_ACK)]
    private void sc_user_session_login_first_ack(CNetMsg msg)
    {
        int result = ReadCode(msg);
        CancelCalls(EndLogin);
        bool accepted = result is 0 or (int)Protocol.ErrorCode.ERR_SVR_NEED_AUTHEN;
        if (!accepted || CurrConnector is not { } current)
        {
            CurrConnector?.Close();
            LoginAnswered.Raise(new LoginAnswer(result));
            return;
        }
        string account = msg.GetText(CNetData.MAX_ACCOUNT_SIZE);
        int password = msg.GetInt();
        uint lastPlayer = msg.GetUint();
        long serverTime = msg.GetLong();
        bool dormant = msg.GetBool();
        bool deleting = msg.GetByte() == 1;
        long deletionTime = msg.GetLong();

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
    private void sc_user_session_login_ack(CNetMsg msg) => ReadSessionLogin(CurrConnector, msg);

    private void ReadSessionLogin(CConnector? connector, CNetMsg msg)
    {
        int result = ReadCode(msg);
        if (result == 0)
        {
            m_SessionAccount = msg.GetText(CNetData.MAX_ACCOUNT_SIZE);
            msg.GetInt(); // the number that we hold stays valid
            GameTimer.SetServerTime(msg.GetLong());
            return;
        }
        if (connector != null)
        {
            // An identity that the server refuses would only be refused again.
            m_SessionPW = 0;
            connector.Close();
        }
        Troubled.Raise((Protocol.ErrorCode)result == Protocol.ErrorCode.ERR_DUPL_LOGIN
            ? new NetTrouble(ENetTrouble.DuplicateLogin, result)
            : new NetTrouble(ENetTrouble.LoginRefused, result));
    }

    [Answer(Protocol.SC_USER_LOGOUT_ACK)]
    private void sc_user_logout_ack(CNetMsg msg)
    {
        Clear();
        LoggedOut.Raise();
    }

    [Answer(Protocol.SC_USER_WATING_USER_CNT_ACK)]
    private void sc_user_wating_user_cnt_ack(CNetMsg msg)
    {
        NetData.m_standByServerConnectData.Get(msg);
        GameTimer.HearServerTime(NetData.m_standByServerConnectData.lNowTime);
        Waiting.Raise(NetData.m_standByServerConnectData);
    }
}

/// <summary>Result 0, or the code that asks for the phone, or why not.</summary>
internal readonly record struct LoginAnswer(int Result, bool Dormant = false, bool Deleting = false, long DeletionTime = 0);
