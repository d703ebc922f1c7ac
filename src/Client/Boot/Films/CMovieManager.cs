namespace Tiv;

/// <summary>Plays films on the full screen. If a film can't be played, it counts as ended.</summary>
internal sealed class CMovieManager : CUIBase
{
    private CMediaPlayerCtrl m_MediaPlayerCtrl = null!;
    private UIButton m_btnSkip = null!;
    private bool m_bSkip = true;

    /// <summary>Called at the end of the film instead of hiding the screen.</summary>
    public Action? onEnd { get; set; }

    public bool m_bPlay { get; private set; }

    /// <summary>True if the player skipped the last film.</summary>
    public bool Skipped { get; private set; }

    public bool IsPlaying() => m_bPlay;
    public bool IsSkip() => m_btnSkip.Node.ActiveSelf;

    public void OnLoadStreamingPlay(string file) => OnPlay(ProjectSetting.MovieURLCombine(file));

    public void OnLoadCacheFilePlay(string file) => OnPlay(file);

    public void SetLoop(bool on) => m_MediaPlayerCtrl.Loop = on;

    public void SetSkip(bool on)
    {
        m_bSkip = on;
        m_btnSkip.Node.ActiveSelf = on;
    }

    public void OnStop() => OnEnd();

    public void Skip()
    {
        Skipped = true;
        OnStop();
    }

    protected override void OnCreate()
    {
        m_btnSkip.Clicked.Add(Skip);
        m_btnSkip.Node.GetBelow<Label>()!.Text = CLocalization.GetSysValue(CLocalization.SYS_KEY_TYPE.BtnSkipEnglish);
        m_MediaPlayerCtrl.OnEnd.Add(OnEnd);
        m_MediaPlayerCtrl.OnVideoFirstFrameReady.Add(() => m_btnSkip.Node.ActiveSelf = m_bSkip);
    }

    private void OnPlay(string clipURL)
    {
        ACTIVE = true;
        SetSkip(true);
        m_MediaPlayerCtrl.Volume = COption.MusicHeard;
        (m_bPlay, Skipped) = (true, false);
        if (!m_MediaPlayerCtrl.Play(clipURL))
        {
            OnEnd();
        }
    }

    private void OnEnd()
    {
        m_bPlay = false;
        m_MediaPlayerCtrl.Unload();
        m_btnSkip.Node.ActiveSelf = false;
        if (onEnd != null)
        {
            onEnd();
        }
        else
        {
            ACTIVE = false;
        }
        if (CResManager.HasInstance)
        {
            CResManager.s_Instance.ClearMemory();
        }
    }
}
