/*
 * Links and unlinks two kinds of codes and reports the outcome to the player. The streamer's code
 * is kept in BJSupportHelper, whose m_isSendRequest tells sc_user_sponsor_info_ack whether a
 * change was asked for and deserves a notice. The code of the fan community isn't stored here; it
 * is handed to listeners through FanCodeChanged.
 */
namespace Tiv;

/// <summary>Codes that link the account to a streamer or a fan community.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>Raised with the linked account of the fan community; empty if there is none.</summary>
    public Signal<string> FanCodeChanged { get; } = new();

    public void cs_user_sponsor_code_set_req(string bjCode)
    {
        // Set before sending, so that the info message that follows is recognized as the result of
        // a request.
        BJSupportHelper.s_Instance.m_isSendRequest = true;
        Send(CS_USER_SPONSOR_CODE_SET_REQ(bjCode));
    }

    public void cs_user_sponsor_clear_req()
    {
        BJSupportHelper.s_Instance.m_isSendRequest = true;
        Send(CS_USER_SPONSOR_CLEAR_REQ());
    }

    public void cs_user_fandombox_code_req() => Ask(CS_USER_FANDOMBOX_CODE_REQ());
    public void cs_user_fandombox_code_set_req(string fdCode) => SendAndWait(CS_USER_FANDOMBOX_CODE_SET_REQ(fdCode));
    public void cs_user_fandombox_code_clear_req() => Send(CS_USER_FANDOMBOX_CODE_CLEAR_REQ());

    [Answer(Protocol.SC_USER_SPONSOR_INFO_ACK)]
    private void sc_user_sponsor_info_ack([Sent(Protocol.MAX_SPONSOR_CODE_LEN)] string code,
        [Sent(Protocol.MAX_SPONSOR_NAME_LEN)] string name)
    {
        BJSupportHelper sponsor = BJSupportHelper.s_Instance;
        // Kept before SetBJInfo replaces it, because the notice depends on both the old and the
        // new code.
        string before = sponsor.BJInfo.Code;
        if (before.Length == 0 && code.Length == 0)
        {
            return;
        }
        sponsor.SetBJInfo(code, name);
        if (sponsor.m_isSendRequest && code != before) // not at a login, which repeats the code
        {
            sponsor.m_isSendRequest = false;
            // From no code to "abc" gives Message01, from "abc" to none Message04, and from "abc"
            // to "xyz" Message03.
            string key = before.Length == 0 ? "Text_Sponsor_Message01"
                : code.Length == 0 ? "Text_Sponsor_Message04"
                : "Text_Sponsor_Message03";
            CNotice.Log(CLocalization.GetValue(key));
        }
    }

    /// <summary>
    /// Reports a failure and changes nothing else; the code and name themselves come with
    /// sc_user_sponsor_info_ack.
    /// </summary>
    [Answer(Protocol.SC_USER_SPONSOR_CODE_SET_ACK)]
    private void sc_user_sponsor_code_set_ack(Protocol.ErrorCode result) => TellFailure(result);

    [Answer(Protocol.SC_USER_SPONSOR_CLEAR_ACK, Done = "Done_NoSupport")]
    private void sc_user_sponsor_clear_ack(Protocol.ErrorCode result)
    {
        if (TellFailure(result))
        {
            return;
        }
        // This answer carries no code or name, so the stored ones are emptied here.
        BJSupportHelper.s_Instance.SetBJInfo("", "");
    }

    /// <summary>
    /// Trim removes white space around the code, so a blank field reaches listeners as an empty
    /// string, which means no link.
    /// </summary>
    [Answer(Protocol.SC_USER_FANDOMBOX_CODE_ACK)]
    private void sc_user_fandombox_code_ack([Sent(CNetData.MAX_FANDOMBOX_CODE_SIZE)] string code) => FanCodeChanged.Raise(code.Trim());

    [Answer(Protocol.SC_USER_FANDOMBOX_CODE_SET_ACK)]
    private void sc_user_fandombox_code_set_ack(Protocol.ErrorCode result, [Sent(CNetData.MAX_FANDOMBOX_CODE_SIZE)] string code)
    {
        // On an error the player gets a general refusal and the server's reason, and listeners
        // keep the code they had.
        if (result != 0)
        {
            CNotice.Refuse(CLocalization.GetValue("Text_UI_Fdmbox_Connect_Fail"));
            ServerErrorCode(result);
            return;
        }
        CNotice.Log(CLocalization.GetValue("Text_UI_Fdmbox_Connect_Success"));
        FanCodeChanged.Raise(code.Trim());
    }

    [Answer(Protocol.SC_USER_FANDOMBOX_CODE_CLEAR_ACK)]
    private void sc_user_fandombox_code_clear_ack(Protocol.ErrorCode result)
    {
        if (TellFailure(result))
        {
            return;
        }
        CNotice.Log(CLocalization.GetValue("Text_UI_Fdmbox_Connect_Clear_Success"));
        // The answer has no code, so the empty string tells listeners that the link is gone.
        FanCodeChanged.Raise("");
    }
}
