/*
 * Sends the account's requests for captcha rewards, diamonds, reactivation and settings, and
 * handles what the server answers. A request method builds its packet and hands it to the sending
 * helpers; the handler marked with the matching protocol number later stores the result in
 * NetData, raises a signal or continues the login. The captcha fields in NetData are written both
 * by the server's notice and by a successful reward answer.
 */
namespace Tiv;

/// <summary>Rewards and agreements of the account, and settings that the server has to know.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>The number of diamonds that can still be collected.</summary>
    public Signal<int> DiamondsWithdrawn { get; } = new();

    public void cs_user_captcha_reward_req(int nRet)
    {
        if (nRet == 0)
        {
            Send(CS_USER_CAPTCHA_REWARD_REQ(nRet));
        }
        else
        {
            Report(CS_USER_CAPTCHA_REWARD_REQ(nRet)); // a failed puzzle has no result to wait for
        }
    }

    public void cs_user_withdraw_cash_req() => Ask(CS_USER_WITHDRAW_CASH_REQ());
    public void cs_user_dormant_agree_req() => Step(Protocol.CS_USER_DORMANT_AGREE_REQ, () => Ask(CS_USER_DORMANT_AGREE_REQ()));

    /// <summary>
    /// The four settings travel in one packet, so a caller that changes one must pass the present
    /// values of the others.
    /// </summary>
    public void cs_user_set_game_option_req(bool bPush, bool bNightPush, bool bNameHide, bool bSoulFX) =>
        Send(CS_USER_SET_GAME_OPTION_REQ(NetData.MyPlayerID, bPush, bNightPush, bNameHide, bSoulFX));

    public void cs_user_resolution_check_noti()
    {
        (short width, short height, short dpi) = CGameUtility.GetDeviceOriginResolution();
        Send(CS_USER_RESOLUTION_CHECK_NOTI(width, height, dpi));
    }

    [Answer(Protocol.SC_USER_CAPTCHA_FIRST_REWARD_CHECk_NOTI)]
    private void sc_user_captcha_first_reward_check_noti(bool captchaFirstReward, long time)
    {
        NetData.m_blCaptchaFirstReward = captchaFirstReward;
        NetData.m_DTCaptchaSuccessTime = GameTimer.ServerTimeToDateTime(time);
    }

    [Answer(Protocol.SC_USER_CAPTCHA_REWARD_ACK)]
    private void sc_user_captcha_reward_ack(Protocol.ErrorCode result)
    {
        if (TellFailure(result))
        {
            return;
        }
        CNotice.Log(CLocalization.GetValue("msg_Captcha_Success"));
        NetData.m_blCaptchaFirstReward = true;
        // The answer carries no time, unlike the notice above, so the current server time is
        // recorded as the moment of success.
        NetData.m_DTCaptchaSuccessTime = GameTimer.GetServerTimeToDateTime();
    }

    [Answer(Protocol.SC_USER_WITHDRAW_CASH_ACK)]
    private void sc_user_withdraw_cash_ack(Protocol.ErrorCode result, int diamonds, int count)
    {
        if (result != 0)
        {
            ServerErrorCode(result);
        }
        else if (count > 0)
        {
            // Needs a positive count: a successful answer with count 0 raises nothing, and
            // listeners keep the number they had.
            UISignal.SetSignal(UISignal.ESignalType.Btn_DiaWithDraw, true);
            DiamondsWithdrawn.Raise(diamonds);
        }
    }

    /// <summary>The dormant account has been reactivated and logs in again.</summary>
    [Answer(Protocol.SC_USER_DORMANT_AGREE_ACK)]
    private void sc_user_dormant_agree_ack(Protocol.ErrorCode result)
    {
        if (result != 0)
        {
            EndSignIn(result);
            return;
        }
        // Repeats the login with the credentials kept in AuthManager, so the player need not enter
        // them again.
        cs_user_session_login_first_req(AuthManager.UserID, AuthManager.SessionPW);
    }
}
