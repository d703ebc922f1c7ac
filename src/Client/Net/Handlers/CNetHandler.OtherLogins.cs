namespace Tiv;

/// <summary>Logins without the sign-in service, and logins with a character that was reserved before the world opened.</summary>
internal sealed partial class CNetHandler
{
    public void cs_user_session_login_pree_req(string strAccount, int nSessionPW)
    {
        string phone = NetData.PreeCharData?.strPhoneNum ?? "";
        string code = NetData.PreeCharData?.strAuthCode ?? "";
        Send(CS_USER_SESSION_LOGIN_PREE_REQ(strAccount, nSessionPW, phone, code));
    }
}
