/*
 * Sends a typed code to link the account, clears the link, or opens the community's home page.
 * UIInitial first shows the unlinked state, then CoRefreshFandomBox waits for the check and shows
 * whatever Community.Code holds afterwards. Show decides which buttons are visible, while OnDraw
 * only decides whether the connect button can be pressed.
 */
using System.Collections;
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Links the account to one of the fan community. The present link is requested each time the popup opens.</summary>
[Window(UI_UID.FandomBoxPopup, "UI/FdmBoxPopup", Layer.Popup)]
internal sealed class CUIFandomBoxPopup : CUIPopup
{
    [Widget] private Label m_FandomBoxMessage = null!;
    [Widget] private TextInput m_InputField = null!;
    [Widget] private UIButton m_btnConnect = null!;
    [Widget] private UIButton m_btnReset = null!;
    [Widget] private UIButton m_btnHomepage = null!;

    private static ZadadiDivUdavod Community => ZadadiDivUdavod.s_Instance;

    protected override void UIInitial()
    {
        base.UIInitial();
        m_InputField.Limit = (int)CNetData.MAX_FANDOMBOX_CODE_SIZE;
        // this closes the popup, so the routine runs on the community's node
        m_btnConnect.Clicked.Add(() => Community.StartRoutine(Community.CoLinkingFandomBoxAccount(m_InputField.Value)));
        m_btnReset.Clicked.Add(() =>
        {
            CNetHandler.s_Instance.cs_user_fandombox_code_clear_req();
            // Closes without waiting for an answer; the next opening checks the link again.
            Close();
        });
        m_btnHomepage.Clicked.Add(static () =>
            CUIWebViewPopup.Show(CLocalization.GetValue("Text_CommunityHome"),
                ProjectSetting.Address(CGameTable.GameConfig.Fdmbox_Homepage)));
        // An empty code means unlinked: connect is visible, reset is hidden and the field is blank
        // until the check ends.
        Show("");
        Community.StartRoutine(CoRefreshFandomBox());
    }

    private IEnumerator CoRefreshFandomBox()
    {
        yield return Community.CoCheckExistFandomBoxAccount();
        // The routine runs on the community's node and can outlast this popup, so the widgets may
        // be gone after the wait.
        if (Node != null)
        {
            Show(Community.Code);
        }
    }

    protected override void OnDraw() => CGameUtility.SetButtonActive(m_btnConnect, Needs.Words(m_InputField.Value.Length > 0));

    private void Show(string code)
    {
        m_btnConnect.Node.ActiveSelf = code.Length == 0;
        m_btnReset.Node.ActiveSelf = code.Length > 0;
        m_FandomBoxMessage.Text = code.Length == 0 ? GetValue("Text_UI_Fdmbox_Info") : Format("Text_UI_Fdmbox_Connect_Code", code);
        m_InputField.Value = code;
    }
}
