/*
 * Two views read the same BJSupportHelper.BJInfo: a popup that sends or clears a support code, and
 * a small mark with an on and an off part. The popup's buttons only send requests; it closes when
 * m_OnBJInfoChanged reports the result. In between, OnDraw derives the buttons and the notice from
 * BJInfo and the typed text.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Lets the player support a creator by entering their code. Closes after every change.</summary>
[Window(UI_UID.BJMessagePopup, "UI/BJMessageBox", Layer.Popup, Button = "Btn_Sponsor", NotIn = Places.Tower)]
internal sealed class CUIBJSupportPopup : CUIPopup
{
    [Widget] private Label m_NoticeText = null!;
    [Widget] private UIButton m_btnSupportBJ = null!;
    [Widget] private UIButton m_btnChangeSupportBJ = null!;
    [Widget] private UIButton m_btnCancelSupport = null!;
    [Widget] private TextInput m_InputField = null!;

    private static BJSupportHelper Sponsor => BJSupportHelper.s_Instance;

    protected override void UIInitial()
    {
        base.UIInitial();
        m_InputField.Limit = (int)Protocol.MAX_SPONSOR_CODE_LEN;
        m_btnSupportBJ.Clicked.Add(OnSetSupportBJButton);
        m_btnChangeSupportBJ.Clicked.Add(OnSetSupportBJButton);
        m_btnCancelSupport.Clicked.Add(CNetHandler.s_Instance.cs_user_sponsor_clear_req);
        this.Hear(Sponsor.m_OnBJInfoChanged, Close);
    }

    protected override void OnDraw()
    {
        bool supports = Sponsor.BJInfo.Code.Length > 0;
        CGameUtility.SetButtonActive(m_btnCancelSupport, Needs.That(supports, "Need_Support"));
        // Both buttons send the same request, so just one of them is visible at a time.
        m_btnSupportBJ.Node.ActiveSelf = !supports;
        m_btnChangeSupportBJ.Node.ActiveSelf = supports;
        string code = m_InputField.Value;
        string? words = Needs.Words(code.Length > 0);
        CGameUtility.SetButtonActive(m_btnSupportBJ, words);
        // The first reason found wins: an empty field is reported before the comparison with the
        // present code. Typing the stored code again gives ERR_NOT_CHANGE_PROFILE.
        CGameUtility.SetButtonActive(m_btnChangeSupportBJ, words ?? Needs.That(code != Sponsor.BJInfo.Code, "ERR_NOT_CHANGE_PROFILE"));
        m_NoticeText.Text = supports ? Format("Text_UI_SponsorName", Sponsor.BJInfo.Name) : GetValue("Text_UI_Sponsor_Title");
    }

    private void OnSetSupportBJButton() => CNetHandler.s_Instance.cs_user_sponsor_code_set_req(m_InputField.Value);
}

/// <summary>Shows whether the player supports a creator.</summary>
internal sealed class CUIBJSupportMark : CUIBase
{
    [Widget(Optional = true)] private Node? m_On = null;
    [Widget(Optional = true)] private Node? m_Off = null;

    protected override void OnDraw()
    {
        // The mark goes by the name, whereas the popup goes by the code.
        bool supports = BJSupportHelper.s_Instance.BJInfo.Name.Length > 0;
        Show(m_On, supports);
        Show(m_Off, !supports);
    }

    /// <summary>
    /// Both parts are optional, so a layout may contain only one of them; a missing one is skipped.
    /// </summary>
    private static void Show(Node? part, bool shown)
    {
        if (part != null)
        {
            part.ActiveSelf = shown;
        }
    }
}
