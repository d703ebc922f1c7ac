/*
 * Asks for consent to the terms and saves the answer together with the push settings. OnCreate
 * fills the push toggles from the saved options and wires two buttons: one insists on both
 * required toggles, the other switches them on itself. Both end in Save, which writes the options,
 * reports the consent and hides the window.
 */
namespace Tiv;

/// <summary>The terms of service, which players have to accept. Push messages are optional.</summary>
internal sealed class CUIPolicyAgree : CUIBase
{
    private UIToggle m_GameServiceToggle = null!;
    private UIToggle m_PrivacyToggle = null!;
    private UIToggle m_PushToggle = null!;
    private UIToggle m_NightPushToggle = null!;
    private UIButton m_ConfirmButton = null!;
    private UIButton m_AllConfirmButton = null!;

    /// <summary>The button for Enter. It agrees only to what the player has chosen.</summary>
    public UIButton AgreeButton => m_ConfirmButton;

    protected override void OnCreate()
    {
        // A saved version of 0 counts as no earlier consent, so both push toggles then start off,
        // whatever the options hold.
        bool renewed = COption.PolicyAgreeVersion != 0;
        m_PushToggle.On = renewed && COption.AlramPush;
        m_NightPushToggle.On = renewed && COption.AlramPushNight && ProjectSetting.IsKoreaServer();
        m_NightPushToggle.Node.ActiveSelf = ProjectSetting.IsKoreaServer();
        m_ConfirmButton.Clicked.Add(() =>
        {
            if (m_GameServiceToggle.On && m_PrivacyToggle.On)
            {
                Save();
            }
            else
            {
                CNotice.Refuse(CLocalization.GetValue("Text_PolicyNoConfirm"));
            }
        });
        m_AllConfirmButton.Clicked.Add(() =>
        {
            m_GameServiceToggle.On = m_PrivacyToggle.On = m_PushToggle.On = true;
            // Stays off outside the Korean server, where OnCreate has hidden this toggle and the
            // player could not see it change.
            m_NightPushToggle.On = ProjectSetting.IsKoreaServer();
            Save();
        });
    }

    private void Save()
    {
        // One toggle drives four options; only the night option is kept apart.
        COption.AlramPush = COption.AlramNotice = COption.AlramGameInfo = COption.AlramAdvertisement = m_PushToggle.On;
        COption.AlramPushNight = m_NightPushToggle.On;
        COption.PolicyAgreeVersion = CGameTable.GameConfig.PolicyAgreeVersion;
        COption.Save();
        FBAnalytics.EventAgreeService();
        if (ProjectSetting.IsKoreaServer())
        {
            // not CNotice.Log: its lines would cover the start button
            CNotice.Show(CLocalization.Format(COption.AlramPushNight ? "Text_AgreeOptionPushNightAlram" : "Text_OptionPushAlramNightRefuse",
                StringHelper.DateFormat(GameTimer.GetServerTimeToDateTime(), 0, 3, -1)));
        }
        ACTIVE = false;
    }
}
