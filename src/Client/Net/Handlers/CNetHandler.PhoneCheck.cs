namespace Tiv;

/// <summary>Some accounts have to confirm their identity with a code sent to their phone.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>Raised when the code has been sent.</summary>
    public Signal PhoneCodeSent { get; } = new();

    /// <summary>Raised when the phone is confirmed, so that the login can go on.</summary>
    public Signal PhoneConfirmed { get; } = new();

    public void cs_user_player_auth_req(string strTel) => Send(CS_USER_PLAYER_AUTH_REQ(strTel));

    public void cs_user_player_auth_confirm_req(string strTel, string strAuthKey) =>
        Ask(CS_USER_PLAYER_AUTH_CONFIRM_REQ(strTel, strAuthKey));

    [Answer(Protocol.SC_USER_PLAYER_AUTH_ACK)]
    private void sc_user_player_auth_ack(Protocol.ErrorCode result, [Sent(CNetData.MAX_TEL_LENGTH)] string phone)
    {
        if (TellFailure(result))
        {
            return;
        }
        PhoneCodeSent.Raise();
    }

    [Answer(Protocol.SC_USER_PLAYER_AUTH_CONFIRM_ACK)]
    private void sc_user_player_auth_confirm_ack(Protocol.ErrorCode result)
    {
        if (TellFailure(result))
        {
            return;
        }
        DateTime now = GameTimer.GetServerTimeToDateTime(); // the text has three places for it: date, hour and minute
        Boxed.Raise(new ServerBox(CLocalization.Format("Msg_Login_Phone_Auth_Agree_Format", now, now, now),
            Buttons: EServerBox.Ok, Answered: _ =>
        {
            PhoneConfirmed.Raise();
            cs_user_wating_user_cnt_req();
        }));
    }
}
