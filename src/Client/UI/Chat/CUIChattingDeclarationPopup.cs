/*
 * Takes a chat line through SetData, lets the player tick reasons and sends both to the server.
 * Each change of a toggle runs ShowButton, which enables the report button only while Reasons
 * isn't 0.
 */
namespace Tiv;

/// <summary>Reports a line to the operators of the game. At least one reason is needed.</summary>
[Window(UI_UID.ChatDeclarationPopup, "UI/ChattingDeclarationPopup", Layer.Popup)]
internal sealed class CUIChattingDeclarationPopup : CUIPopup
{
    [Widget] private Label m_txtName = null!;
    [Widget] private Label m_txtCharacterMsg = null!;
    [Widget] private UIButton m_btnReport = null!;

    /// <summary>One toggle for each reason, in the order of <see cref="EChattingReportType"/>.</summary>
    [Widget] private UIToggle[] m_listReportRadioOnOff = [];
    private CUIChattingCommunityGroup.SSelectCharacter _line;

    /// <summary>
    /// The value is the place of the toggle and so the number of its bit: e_Lewdness gives 1 and
    /// e_Advertising gives 4, together 5.
    /// </summary>
    public enum EChattingReportType { e_None = -1, e_Lewdness, e_Abuse, e_Advertising, e_Papering, e_Max }

    /// <summary>The chosen reasons, one bit for each.</summary>
    private short Reasons => (short)m_listReportRadioOnOff.Select(static (reason, place) => reason.On ? 1 << place : 0).Sum();

    public void SetData(CUIChattingCommunityGroup.SSelectCharacter line)
    {
        _line = line;
        m_txtName.Text = line.m_strCharacterName;
        // Only the label gets the text as one line; the report sends m_strChatMsg unchanged from
        // _line.
        m_txtCharacterMsg.Text = StringHelper.OneLine(line.m_strChatMsg);
        // Reasons ticked for an earlier line mustn't count for this one.
        Array.ForEach(m_listReportRadioOnOff, static reason => reason.On = false);
        // Called directly, so that the button is right even if no toggle changed.
        ShowButton();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        Array.ForEach(m_listReportRadioOnOff, reason => reason.Changed.Add(_ => ShowButton()));
        m_btnReport.Clicked.Add(() =>
        {
            CNetHandler.s_Instance.cs_chat_report_req((int)_line.m_nSelectCharacterUID, _line.m_strCharacterName,
                (short)_line.m_eChatType, _line.m_strChatMsg, _line.m_lSendTime, Reasons);
            Close();
        });
    }

    private void ShowButton() => CGameUtility.SetButtonActive(m_btnReport, Needs.That(Reasons != 0, "ERR_EMPTY_CHAT_REPORT_TYPE"));
}
