/*
 * Shows account, character, server and version, and offers actions such as coupons, films and the
 * deletion of the account. UIInitial connects the buttons and decides which of them are visible,
 * while OnDraw fills in the texts. The deletion has its own popup inside the page: Open hides it,
 * Escape closes it before anything else, and its button depends on the toggle for consent.
 * Requests to the server go through CNetHandler.
 */
namespace Tiv;

/// <summary>The page with the player's account and server, and what can be done with the account.</summary>
internal sealed class CUIOptionInfoView : CUIGroupView
{
    private const int CouponLength = 16;

    [Widget] private Label m_AccountID = null!;
    [Widget] private Label m_CharacterNameText = null!;
    [Widget] private Label m_ServerText = null!;
    [Widget] private Label m_VersionText = null!;
    [Widget] private UIButton m_CopyButton = null!;
    [Widget] private UIButton m_CafeButton = null!;
    [Widget] private UIButton m_CuponButton = null!;
    [Widget] private UIButton m_StaffButton = null!;
    [Widget] private UIButton m_WorldViewButton = null!;
    [Widget] private UIButton m_PromotionButton = null!;
    [Widget] private UIButton m_Btn_Privacy = null!;
    [Widget] private UIButton m_FandomBoxButton = null!;
    [Widget] private Node DeleteAccountPopup = null!;
    [Widget] private Toggle m_tgDeleteAccount = null!;
    [Widget] private UIButton m_BtnDeleteAccount = null!;

    /// <summary>
    /// While the popup is open, this closes only the popup and returns true, so the page itself
    /// stays. Without the popup the base class decides.
    /// </summary>
    public override bool Escape()
    {
        if (!DeleteAccountPopup.ActiveSelf)
        {
            return base.Escape();
        }
        CloseDeleteAccountPopup();
        return true;
    }

    public override void Open()
    {
        base.Open();
        // A popup that was left open doesn't come back together with the page.
        CloseDeleteAccountPopup();
    }

    protected override void OnDraw()
    {
        m_AccountID.Text = CNetHandler.s_Instance.m_SessionAccount;
        // The page can be drawn without a character, so HasInstance is asked before the name is
        // read, and the text is empty in that case.
        m_CharacterNameText.Text = CActorMyPlayer.HasInstance ? CActorMyPlayer.s_Instance.GetName() : "";
        m_ServerText.Text = CNetHandler.s_Instance.m_strWorldName;
        m_VersionText.Text = ProjectVersion.LatestVersionToString();
    }

    /// <summary>
    /// Consent must be given anew each time. The toggle is reset quietly, so the button is set here
    /// directly and not through the toggle's Changed callback.
    /// </summary>
    public void OpenDeleteAccountPopup()
    {
        DeleteAccountPopup.ActiveSelf = true;
        m_tgDeleteAccount.SetQuietly(false);
        CGameUtility.SetButtonActive(m_BtnDeleteAccount, Needs.Consent(false));
    }

    public void CloseDeleteAccountPopup() => DeleteAccountPopup.ActiveSelf = false;

    public static void OpenPrivacy() =>
        CUIWebViewPopup.Show(CLocalization.GetValue("Button_Text_PolicyPrivacy"), ProjectSetting.SettingData.PrivacyUrl);

    protected override void UIInitial()
    {
        base.UIInitial();
        m_CopyButton.Clicked.Add(static () =>
        {
            App.Clipboard = CNetHandler.s_Instance.m_SessionAccount;
            CNotice.Log(CLocalization.GetValue("msg_Clipboard"));
        });
        m_CafeButton.Clicked.Add(static () =>
            CUIWebViewPopup.Show(CLocalization.GetValue("Text_Naver_Cafe"), CGameTable.HelpUrlData.GetCafeURL()));
        m_CuponButton.Clicked.Add(AskForCoupon);
        m_StaffButton.Clicked.Add(ShowStaff);
        m_WorldViewButton.Clicked.Add(static () => AskForFilm("WorldMovie_HD.mp4"));
        m_PromotionButton.Clicked.Add(static () => AskForFilm("PromotionMovie_HD.mp4"));
        m_Btn_Privacy.Clicked.Add(OpenPrivacy);
        m_FandomBoxButton.Clicked.Add(static () => CUIManager.s_Instance.OpenWindow(UI_UID.FandomBoxPopup));
        // Needs.Consent gives null or the reason why the button can't be used yet, and the button
        // follows each change of the toggle.
        m_tgDeleteAccount.Changed.Add(sure => CGameUtility.SetButtonActive(m_BtnDeleteAccount, Needs.Consent(sure)));
        m_BtnDeleteAccount.Clicked.Add(static () => CNetHandler.s_Instance.cs_user_drop_request_req());
        // The visibility of these buttons is decided during the setup and not in OnDraw, so
        // drawing the page again doesn't change it.
        m_BtnDeleteAccount.Node.ActiveSelf = AuthManager.ProviderTypeLoggedIn != Provider.Type.APPLE;
        m_CafeButton.Node.ActiveSelf = !ProjectSetting.IsHere && CGameTable.HelpUrlData.IsKey(1);
        m_Btn_Privacy.Node.ActiveSelf = ProjectSetting.SettingData.PrivacyUrl.Length > 0;
        // The staff list and the fandom box are windows that CUIManager opens, so their buttons
        // are hidden without it. For the box, HasInstance is tested first, and the second question
        // is asked only if it is true.
        m_StaffButton.Node.ActiveSelf = CUIManager.HasInstance;
        m_FandomBoxButton.Node.ActiveSelf = CUIManager.HasInstance && ZadadiDivUdavod.IsEnableFandomBox();
    }

    private static void AskForCoupon()
    {
        string message = CLocalization.GetValue("Text_Coupon_Message");
        string title = CLocalization.GetValue("Text_Coupon_Title");
        // The code is sent only after Ok; any other answer drops it. The slang filter is skipped,
        // because the input is a code and not a text for other players.
        CSearchMessageBox.Show(title, message, CouponLength, message, "", multiLine: false, static (result, code) =>
        {
            if (result == CSearchMessageBox.EButtonResult.Ok)
            {
                CNetHandler.s_Instance.cs_coupon_use_req(code);
            }
        }, CSearchMessageBox.EUseType.e_SkipSlangFilter);
    }

    /// <summary>Asks before a film is shown, because the game goes on behind it.</summary>
    private static void AskForFilm(string film) =>
        CMessageBox.Show(CLocalization.GetValue("Text_WifiGuideMessage"), CMessageBox.EButtonType.OkCancel, answer =>
        {
            // The film call itself turns the music off, so a refusal leaves nothing to undo.
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                CGameUtility.InGameViewPlayMovie(film, streaming: true, skip: true, musicOff: true, onEnd: null);
            }
        });

    private static void ShowStaff()
    {
        // If the player may not watch yet, the message names the level that is needed and the
        // window stays closed.
        if (!CUICreateStaff.MayWatch)
        {
            CMessageBox.Show(CLocalization.Format("msg_show_staff_level", CUICreateStaff.LevelToWatch));
        }
        else
        {
            CUIManager.s_Instance.OpenWindow(UI_UID.StaffPopup);
        }
    }
}
