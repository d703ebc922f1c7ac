using System.Collections;

namespace Tiv;

/// <summary>Plays films on the full screen. If a film can't be played, it counts as ended.</summary>
internal sealed class CMovieManager : CUIBase
{
    /// <summary>Seconds in which the game becomes dark before scenes in the world, and when they are skipped.</summary>
    private const float Darkens = 0.3f;

    /// <summary>Seconds for which the picture stays dark until a journey begins.</summary>
    private const float Waits = 3;

    private bool _skips;

    private CMediaPlayerCtrl m_MediaPlayerCtrl = null!;
    private UIButton m_btnSkip = null!;
    private bool m_bSkip = true;

    /// <summary>Called at the end of the film instead of hiding the screen.</summary>
    public Action? onEnd { get; set; }

    public bool m_bPlay { get; private set; }

    /// <summary>True while scenes in the world are shown, from the moment in which the game becomes dark until it is seen again.</summary>
    public bool ShowsScenes { get; private set; }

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

    /// <summary>Shows a film that takes place where the player is.</summary>
    /// <param name="leaves">Whether the player goes to another map afterwards. The old place isn't seen again then.</param>
    /// <param name="then">Called at the end, while the picture is still dark, with true if the film wasn't interrupted by a journey.</param>
    public IEnumerator ShowScenes(string name, bool leaves, Action<bool> then)
    {
        CGameManager game = CGameManager.s_Instance;
        (ShowsScenes, _skips) = (true, false);
        CNotice.ClearAnswers();
        yield return game.FadeScreen(blFadeIn: false, Darkens);
        onEnd = static () => { }; // the last moment of a film is dark, and stays so
        OnPlay(name);
        SetSkip(false);
        yield return game.FadeScreen(blFadeIn: true, 0);
        yield return Wait.Until(() => !m_bPlay || _skips || CSceneLoadManager.s_blLoading);
        yield return game.FadeScreen(blFadeIn: false, m_bPlay ? Darkens : 0);
        if (m_bPlay)
        {
            OnStop();
        }
        (ACTIVE, ShowsScenes, onEnd) = (false, false, null);
        LeadsOn = leaves && !CSceneLoadManager.s_blLoading;
        then(!CSceneLoadManager.s_blLoading);
        double until = Clock.RealNow + (leaves ? Waits : 0);
        yield return Wait.Until(() => CSceneLoadManager.s_blLoading || Clock.RealNow >= until);
        if (!CSceneLoadManager.s_blLoading)
        {
            yield return game.FadeScreen(blFadeIn: true);
        }
        yield return Wait.Until(static () => !CSceneLoadManager.s_blLoading);
        LeadsOn = false;
    }

    /// <summary>The journey that follows a scene has begun or is about to. Its loading picture is a part of the story.</summary>
    public bool LeadsOn { get; private set; }

    public void Skip()
    {
        if (ShowsScenes)
        {
            _skips = true;
            return;
        }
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

    /// <summary>Scenes are for watching, so the button to skip them appears only when somebody presses something.</summary>
    protected override void OnFrame()
    {
        if (ShowsScenes && m_bPlay && !IsSkip() && (Input.Touches.Count > 0 || Input.Events.Count > 0))
        {
            SetSkip(true);
        }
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
