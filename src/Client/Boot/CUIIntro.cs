using System.Collections;

namespace Tiv;

/// <summary>The intro screen. Shows how far the game has loaded, then leads to the login.</summary>
internal sealed partial class CUIIntro : CUIScreen
{
    private Label m_VersionText = null!;
    private Label m_ProgressText = null!;
    private Picture m_ProgressBar = null!;
    private Node m_goLoading = null!;
    private SDownloadPopup m_DownloadPopup = null!;

    protected override CGameManager.EGameStep Step => CGameManager.EGameStep.GS_INTRO;

    /// <summary>Asks before a large download.</summary>
    public void OpenDownloadPopup(float fTotleDownloadMB, Action<CMessageBox.EButtonResult> callBack) =>
        m_DownloadPopup.Open(fTotleDownloadMB, callBack);

    protected override void OnCreate()
    {
        GameState.GameStarter();
        base.OnCreate();
        m_VersionText.Text = ProjectVersion.ProjectVersionDisplayToString();
        CLoading.ProgressUpdated.Add(ShowProgress);
        m_btnNext.Clicked.Add(() => ShowImage(m_nImageIndex + 1));
        m_btnPre.Clicked.Add(() => ShowImage(m_nImageIndex - 1));
        OnLoadingBGStop();
    }

    protected override void OnStart() => StartRoutine(LeadOn());

    protected override void OnDestroyed() => CLoading.ProgressUpdated.Remove(ShowProgress);

    private void ShowProgress((string Text, float Max, float Value) progress)
    {
        m_ProgressText.Text = progress.Text;
        m_ProgressBar.Fill = progress.Max > 0 ? progress.Value / progress.Max : 0;
    }

    /// <summary>Goes on to the login once everything is loaded and no film is playing.</summary>
    private IEnumerator LeadOn()
    {
        yield return Wait.Until(static () => GameState.s_Instance.IsGameLoad);
        CLoading.ProgressUpdated.Remove(ShowProgress);
        m_goLoading.ActiveSelf = false;
        yield return Wait.Until(() => !m_IsMediaPlayer);
        if (COption.FistStart)
        {
            COption.Save();
        }
        if (_showing) // the login is drawn for the first time behind it, which may take a while
        {
            CUIResources.s_Instance.Loading.SetBackgroundImg(m_listLoadingBG[m_nImageIndex].Texture);
            CLoading.Background = true;
        }
        CGameManager.s_Instance.MoveGameStep(CGameManager.EGameStep.GS_LOGIN);
    }
}
