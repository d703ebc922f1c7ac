namespace Tiv;

/// <summary>The rules of the service; nobody plays without agreeing to them.</summary>
internal sealed class CUIPolicyAgree : CUIBase
{
    private UIToggle m_GameServiceToggle = null!;
    private UIToggle m_PrivacyToggle = null!;
    private UIButton m_ConfirmButton = null!;
    private UIButton m_AllConfirmButton = null!;

    protected override void OnCreate()
    {
        m_ConfirmButton.Clicked.Add(() =>
        {
            if (m_GameServiceToggle.On && m_PrivacyToggle.On)
            {
                Save();
            }
            else
            {
                CNotice.Show(CLocalization.GetValue("Text_PolicyNoConfirm"));
            }
        });
        m_AllConfirmButton.Clicked.Add(() =>
        {
            m_GameServiceToggle.On = m_PrivacyToggle.On = true;
            Save();
        });
    }

    private void Save()
    {
        COption.PolicyAgreeVersion = CGameTable.GameConfig.PolicyAgreeVersion;
        COption.Save();
        FBAnalytics.EventAgreeService();
        ACTIVE = false;
    }
}
