namespace Tiv;

/// <summary>Parts that every screen may need: message box, notices, loading screen and fade. They outlive all scenes.</summary>
[Lasts(Life.Program)]
internal sealed class CUIResources : MonoObjectSingleton<CUIResources>
{
    private CMessageBox m_MessageBox = null!;
    private CNotice m_Notice = null!;
    private CLoading m_Loading = null!;
    private CSleepMode m_SleepMode = null!;
    private CSearchMessageBox m_SearchMessageBox = null!;
    private CMovieManager m_MovieManager = null!;
    private SignHints m_Hints = null!;
    private Node m_Canvas = null!;
    private Node m_goDisconnect = null!;
    private Picture m_imgFade = null!;

    public CMessageBox MessageBox => m_MessageBox;
    public CNotice Notice => m_Notice;
    public CLoading Loading => m_Loading;
    public CSleepMode SleepMode => m_SleepMode;
    public CSearchMessageBox SearchMessageBox => m_SearchMessageBox;
    public CMovieManager MovieManager => m_MovieManager;
    public SignHints Hints => m_Hints;
    public CHuntSchedule m_HuntSchedule { get; private set; } = null!;
    public Node CanvasObject => m_Canvas;
    public Picture FadeImage => m_imgFade;

    /// <summary>Shown while the connection to the game server is lost.</summary>
    public bool Disconnect
    {
        get => m_goDisconnect.ActiveSelf;
        set => m_goDisconnect.ActiveSelf = value;
    }

    public void SetFadeActive(bool on)
    {
        m_imgFade.Node.ActiveSelf = on;
        m_imgFade.CatchesTouches = on;
    }

    /// <summary>Handles the back key before all others. True if it was used.</summary>
    public bool OnEscape()
    {
        if (m_MovieManager.ACTIVE && (m_MovieManager.IsSkip() || m_MovieManager.ShowsScenes))
        {
            m_MovieManager.Skip();
            return true;
        }
        return m_MessageBox.Escape() || m_SearchMessageBox.Escape();
    }

    public void PlaceWords()
    {
        m_Notice.Place();
        m_Hints.Words.Place();
    }

    protected override void Init()
    {
        base.Init();
        Disconnect = m_MovieManager.ACTIVE = false;
        m_imgFade.Color = Color.Black.WithAlpha(0);
        SetFadeActive(false);
        m_HuntSchedule = Node.Add<CHuntSchedule>();
        CDevBox.Create(m_Canvas);
    }

    /// <summary>Opens the next question. The message box can't do it itself while it is hidden.</summary>
    protected override void OnFrame() => m_MessageBox.Open();

    /// <summary>Places notices and hints while no world is loaded. Afterwards the camera does this.</summary>
    protected override void OnLateFrame()
    {
        if (!CMainCamera.HasInstance)
        {
            ScreenRoom.Clear();
            PlaceWords();
        }
    }
}
