/*
 * Runs the login screen from the first sign-in to the press of the start button. Begin waits for
 * the terms, restores the remembered world and signs in, or shows the providers; every sign-in
 * started here ends in OnLoginFinish, which refreshes the account text and may go straight on to
 * OnStartButton. The screen treats AuthManager.SessionPW as the sign that the player is signed in,
 * with 0 meaning not yet. Changing the account drops the connection and the session before it
 * offers the providers again.
 */
using System.Collections;

namespace Tiv;

/// <summary>The login screen: the player signs in, chooses a world and starts.</summary>
internal sealed partial class CUILogin : CUIScreen
{
    private Label m_VersionText = null!;
    private UIButton m_btnLogin = null!;
    private UIButton m_btnServerList = null!;
    private UIButton m_btnAccountChange = null!;
    private UIButton m_btnFindMyCharacter = null!;
    private Label m_txtCurrentWorld = null!;
    private Label m_txtAccount = null!;
    private CUILoginPlatformView m_ProviderView = null!;
    private CUIPolicyAgree m_PolicyAgree = null!;
    private CUIServerConnectDelayPopup m_ServerConnectDelay = null!;
    private CUILoginFindMyCharacter m_findCharacterWindow = null!;
    private CUIDeleteAccountProgressPopup m_DeleteAccountProgressPopup = null!;
    private CUILoginPhoneAuthPopup m_popupPhoneAuth = null!;
    private CUIPreemptFinderPopup m_popupPreeFinder = null!;
    private CUIPreemptInfoPopup m_popupPreeInfo = null!;
    private UIButton m_btnPreeChar = null!;
    /// <summary>
    /// Null until the options are first opened; kept afterwards and used again.
    /// </summary>
    private CUIOption? m_OptionWindow;
    /// <summary>
    /// The open question about changing the account, or null if there is none, so that OnDestroyed
    /// closes only a box still waiting for an answer.
    /// </summary>
    private uint? m_nMessageBoxIndex;

    protected override CGameManager.EGameStep Step => CGameManager.EGameStep.GS_LOGIN;

    /// <summary>The login has an option window of its own, as the one in the world exists only there.</summary>
    public void OpenOptionWindow()
    {
        m_OptionWindow = m_OptionWindow.Alive() ?? CUIUtile.AddChildGetComponent<CUIOption>(Node, "UI/OptionWindow");
        m_OptionWindow?.OpenLogin();
    }

    protected override UIButton[] Onward => [m_PolicyAgree.AgreeButton, m_btnConfirm, m_btnLogin];

    /// <summary>
    /// Closes at most one thing for each call, the options first, then the windows, then the
    /// popups. True means that something was closed, false that nothing was open.
    /// </summary>
    public override bool OnEscape()
    {
        if (m_OptionWindow is { IsVisible: true } options)
        {
            options.Close();
            return true;
        }
        // Hiding is enough for these. The popups below are closed by their own methods, since
        // closing can mean more: ClosePopup of the deletion popup also clears the connection.
        foreach (Node open in (Node[])[m_goWorldListWindow, m_findCharacterWindow.Node, m_ProviderView.Node])
        {
            if (open.ActiveSelf)
            {
                open.ActiveSelf = false;
                return true;
            }
        }
        (bool open, Action close) popup = m_ServerConnectDelay.ACTIVE ? (true, m_ServerConnectDelay.Close)
            : m_DeleteAccountProgressPopup.ACTIVE ? (true, m_DeleteAccountProgressPopup.ClosePopup)
            : m_popupPhoneAuth.ACTIVE ? (true, m_popupPhoneAuth.CancelPhoneAuth)
            : m_popupPreeInfo.ACTIVE ? (true, m_popupPreeInfo.CancelPreeCharCreate)
            : (m_popupPreeFinder.ACTIVE, m_popupPreeFinder.CancelPreeCharCreate);
        // With no popup open the last case is taken, whose flag is the finder's own ACTIVE, so
        // nothing is closed and false is returned.
        if (popup.open)
        {
            popup.close();
        }
        return popup.open;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        CUIResources.s_Instance.Disconnect = false;
        m_VersionText.Text = ProjectVersion.LatestVersionToString();
        Node[] hiddenAtFirst =
        [
            m_goWorldListWindow, m_findCharacterWindow.Node, m_PolicyAgree.Node, m_ServerConnectDelay.Node,
            m_DeleteAccountProgressPopup.Node, m_popupPhoneAuth.Node, m_popupPreeFinder.Node, m_popupPreeInfo.Node,
        ];
        foreach (Node hidden in hiddenAtFirst)
        {
            hidden.ActiveSelf = false;
        }
        m_btnLogin.Clicked.Add(OnStartButton);
        m_btnServerList.Node.Parent!.ActiveSelf = !ProjectSetting.IsHere; // a local world is the only one
        m_btnServerList.Clicked.Add(() => StartRoutine(OpenServerListWindow()));
        m_btnAccountChange.Clicked.Add(OnAccountChange);
        m_btnFindMyCharacter.Clicked.Add(() => m_findCharacterWindow.Open(this));
        m_popupPreeFinder.Initialize(this);
        m_popupPreeInfo.Initialize(this);
        m_btnPreeChar.Node.ActiveSelf = !ProjectSetting.IsHere; // it asks for a telephone number
        m_btnPreeChar.Clicked.Add(m_popupPreeFinder.Open);
        m_ProviderView.Initialize(OnSelectLoginProviderId);
        ListenToServer();
    }

    protected override void OnStart() => StartRoutine(Begin());

    protected override void OnDestroyed()
    {
        // The box's answer works on this screen's labels and windows, so it must not outlive the
        // screen.
        if (m_nMessageBoxIndex is { } open)
        {
            CMessageBox.ClosePopupIndex(open);
        }
    }

    /// <summary>
    /// Shows the terms of service if they are new, then signs in as the last time. A local world has no terms, and no choice of
    /// providers if there is only one.
    /// </summary>
    private IEnumerator Begin()
    {
        // Not waited for: the picture is opened while the steps below go on.
        StartRoutine(LandingView.Open(Node.Get<Picture>()!));
        if (!ProjectSetting.IsHere && CGameTable.GameConfig.PolicyAgreeVersion != COption.PolicyAgreeVersion)
        {
            m_PolicyAgree.ACTIVE = true;
            yield return Wait.Until(() => !m_PolicyAgree.ACTIVE);
        }
        // Has to come before the sign-in, because OnLoginFinish can call OnStartButton at once.
        // That method reads the world index set here, and with 0 it would fetch the list of worlds
        // instead of connecting to the remembered one.
        RememberWorld();
        ShowAccount();
        // A session number may still be there from an earlier sign-in, as it is static and
        // outlives the screen; then nobody has to sign in again.
        if (AuthManager.SessionPW == 0)
        {
            if (AuthManager.ProviderTypeLoggedIn != Provider.Type.NONE)
            {
                AuthManager.s_Instance.AutoSignin(OnLoginFinish);
            }
            else if (PlatformServices.Current.Providers is [Provider.Type only])
            {
                OnSelectLoginProviderId(only);
            }
            else
            {
                m_ProviderView.Visible(true);
            }
        }
    }

    /// <summary>
    /// AuthManager ignores the call while another sign-in is under way, and OnLoginFinish then
    /// isn't called for this choice.
    /// </summary>
    private void OnSelectLoginProviderId(Provider.Type provider) => AuthManager.s_Instance.Signin(provider, OnLoginFinish);

    private void OnLoginFinish(AuthErrorCode result)
    {
        // Goes by the session number and not by the result: the provider can accept the player
        // while the request for the number that follows brings none. The providers then stay on
        // offer.
        m_ProviderView.Visible(AuthManager.SessionPW == 0);
        ShowAccount();
        if (Provider.Failure(result) is { } reason)
        {
            CMessageBox.Show(CLocalization.GetValue(reason), CMessageBox.EButtonType.OK);
        }
        else if (GameState.StraightIn)
        {
            OnStartButton();
        }
    }

    private void ShowAccount() => m_txtAccount.Text = AuthManager.SessionPW == 0
        ? CLocalization.GetValue("Text_NotSignedIn")
        : CUILoginPlatformObject.Name(AuthManager.ProviderTypeLoggedIn);

    private void OnAccountChange()
    {
        if (!AuthManager.IsLoggedIn)
        {
            m_ProviderView.Visible(true);
            return;
        }
        string question = CLocalization.GetValue(AuthManager.IsAnonymous ? "msg_login_change_info" : "msg_login_change_ask");
        m_nMessageBoxIndex = CMessageBox.Show(question, CMessageBox.EButtonType.OkCancel, answer =>
        {
            // Cleared for either answer, as the box is done with in both cases.
            m_nMessageBoxIndex = null;
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                Net.Clear(); // else a login under way would go on with the old account
                // Also sets the saved provider to NONE, so the next start won't sign in to the old
                // account by itself. ShowAccount has to follow, because it reads the session
                // number that is set to 0 here.
                AuthManager.s_Instance.Signout();
                ShowAccount();
                m_ProviderView.Visible(true);
            }
        });
    }

    /// <summary>True if there is a session number; otherwise offers the ways to sign in.</summary>
    private bool IsSignedIn()
    {
        if (AuthManager.SessionPW != 0)
        {
            return true;
        }
        // The caller gives up on false and isn't resumed after the sign-in, so the player has to
        // repeat what he was doing.
        CNotice.Refuse(CLocalization.GetValue("msg_login_not_login"));
        m_ProviderView.Visible(true);
        return false;
    }
}
