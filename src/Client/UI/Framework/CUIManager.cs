namespace Tiv;

/// <summary>
/// Makes the windows of the game when they are needed, finds them by their numbers, and decides what an opening window hides.
/// It lives as long as the player is in the world.
/// </summary>
internal sealed partial class CUIManager : MonoObjectSingleton<CUIManager>
{
    public const string MainUI = "UI/MainUI";

    private readonly Dictionary<UI_UID, CUIWindow> m_dicWindow = [];

    public CUIMainHUD? m_UIMainHUD => GetWindow<CUIMainHUD>();

    /// <summary>Whether the interface is drawn. False while the screen is dark to save power.</summary>
    public bool IsDrawn
    {
        get => _labels.Enabled;
        set => Node.Get<Canvas>()!.Enabled = _labels.Enabled = value;
    }

    /// <summary>Makes the manager at once: it is ready when this returns.</summary>
    public static void Load()
    {
        if (!HasInstance)
        {
            CUIUtile.AddChild(null, MainUI);
        }
    }

    /// <summary>Returns the window and makes it if necessary, but doesn't open it.</summary>
    public CUIWindow? CreateWindow(UI_UID uid, bool visible)
    {
        if (m_dicWindow.TryGetValue(uid, out CUIWindow? known))
        {
            return known;
        }
        if (WindowTable.Find(uid) is not { } described || RootOf(described.Layer) is not { } root)
        {
            return null;
        }
        CUIWindow? window = CUIUtile.AddChildGetComponent<CUIWindow>(root, described.Template);
        if (window is null)
        {
            return null;
        }
        m_dicWindow[uid] = window;
        if (!visible)
        {
            window.SetVisible(false);
        }
        return window;
    }

    public CUIWindow? GetWindow(UI_UID uid) => m_dicWindow.GetValueOrDefault(uid);
    public T? GetWindow<T>() where T : CUIWindow => GetWindow(WindowTable.NumberOf(typeof(T))) as T;
    public T? GetCreateWindow<T>() where T : CUIWindow => CreateWindow(WindowTable.NumberOf(typeof(T)), visible: true) as T;

    public CUIWindow? OpenWindow(UI_UID uid)
    {
        CUIWindow? window = CreateWindow(uid, visible: false);
        if (window is { IsOpen: false })
        {
            window.IsOpen = true;
            window.Open();
        }
        return window;
    }

    public T? OpenWindow<T>() where T : CUIWindow => OpenWindow(WindowTable.NumberOf(typeof(T))) as T;

    public CUIGroupWindow? OpenGroupWindow(UI_UID uid, int viewID)
    {
        if (CreateWindow(uid, visible: false) is not CUIGroupWindow window)
        {
            return null;
        }
        if (!window.IsVisible)
        {
            window.SelectViewID = viewID;
            window.Open();
        }
        else if (window.SelectViewID != viewID)
        {
            window.OpenView(viewID);
        }
        return window;
    }

    public void AddWindow(UI_UID uid, CUIWindow window) => m_dicWindow[uid] = window;
    public void RemoveWindow(UI_UID uid) => m_dicWindow.Remove(uid);

    public void DestroyWindow(UI_UID uid)
    {
        if (!m_dicWindow.Remove(uid, out CUIWindow? window))
        {
            return;
        }
        if (window is { IsVisible: true, CloseDestroy: false })
        {
            window.Close();
        }
        Destroy(window.Node);
    }

    public void CloseWindow(UI_UID uid) => GetWindow(uid)?.Close();

    /// <summary>A window knows a result that the player hasn't seen yet.</summary>
    public bool KeepsResultSecret =>
        m_dicWindow.Values.Any(static window => window is IResultShow { KeepsSecret: true } && window.IsVisible);

    public bool IsWindow(UI_UID uid) => m_dicWindow.ContainsKey(uid);
    public bool IsVisible(UI_UID uid) => GetWindow(uid) is { IsVisible: true };

    protected override void Init()
    {
        base.Init();
        m_goFullScreenBack.ActiveSelf = false;
        LayLabels();
        this.Hear(CNetHandler.s_Instance.QuestRewarded, KeepQuestReward);
        this.Hear(CNetHandler.s_Instance.Gained, Float);
        ListenToTrade();
        ListenToTidings();
        ListenToMercenaries();
    }

    protected override void OnDraw() => m_DeadFX.ActiveSelf = IsFullWindowOpen && m_UIMainHUD is { UIPlayerInfo.HurryUP: true };

    protected override void OnDestroyed()
    {
        RemoveLabels();
        Destroy(GetWindow(UI_UID.SleepMode)?.Node); // it lies on a canvas that isn't destroyed with this manager
        Destroy(UIInven?.Node); // the bag lies on the same canvas
        if (CUIResources.HasInstance)
        {
            CUIResources.s_Instance.SleepMode.ResetSleepMode();
            CUIResources.s_Instance.MessageBox.Interrupt();
        }
        CHuntSchedule.Present?.Forget();
        SeasonPassHelper.End();
        base.OnDestroyed();
    }
}
