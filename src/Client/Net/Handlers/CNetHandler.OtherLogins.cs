namespace Tiv;

/// <summary>Logins without the sign-in service, and logins with a character that was reserved before the world opened.</summary>
internal sealed partial class CNetHandler
{
    public void cs_user_session_login_pree_req(string strAccount, int nSessionPW)
    {
        CNetMsg msg = FreeSendMsg(Protocol.CS_USER_SESSION_LOGIN_PREE_REQ);
        msg.Add(strAccount, CNetData.MAX_ACCOUNT_SIZE);
        msg.Add(nSessionPW);
        SendPreeChar(msg);
    }

    private void SendPreeChar(CNetMsg msg)
    {
        msg.Add(NetData.PreeCharData?.strPhoneNum ?? "", CNetData.MAX_TEL_LENGTH);
        msg.Add(NetData.PreeCharData?.strAuthCode ?? "", CNetData.MAX_PREE_CODE_LENGTH);
        Send(msg);
    }
}
