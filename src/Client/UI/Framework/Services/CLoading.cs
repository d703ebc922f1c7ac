using R3;

namespace Tiv;

/// <summary>
/// The loading screen with its progress bar, and the sign that the game waits for an answer. Each finished step counts 1 in the
/// progress; a step that is under way counts as the share that is done.
/// </summary>
[Lasts(Life.Program)]
internal sealed class CLoading : CUIBase
{
    private static readonly ReactiveProperty<bool> s_blBackground = new();
    private static readonly ReactiveProperty<bool> s_blCircle = new();
    private static readonly ReactiveProperty<bool> s_blProgress = new();
    private const float ShownAfter = 0.5f;
    private const float Longest = 20;

    private static readonly HashSet<Wait> s_busy = [];
    private static IDisposable? s_timed;
    private static float s_fCircleTime;
    private static float s_fProgressValue;
    private static float s_fProgressAddValue;
    private static float s_fProgressMaxValue = 100;
    private static string s_strProgressText = "";

    private Node m_goBackground = null!;
    private Node m_goCircle = null!;
    private Node m_goTurning = null!;
    private float _waited;
    private Node m_goProgress = null!;
    private Picture m_ProgressBar = null!;
    private Label m_ProgressText = null!;
    private TexturePicture m_BackgroundImg = null!;
    private Label m_txtMapName = null!;
    private Label m_txtMapDesc = null!;

    /// <summary>Raised with each change of the progress.</summary>
    public static Signal<(string Text, float Max, float Value)> ProgressUpdated { get; } = new();

    public static bool Background
    {
        get => s_blBackground.Value;
        set => s_blBackground.Value = value;
    }

    /// <summary>The game waits for something: nothing can be pressed, and the waiting sign is shown.</summary>
    public static bool Circle => s_blCircle.Value;

    /// <summary>A tap in a window is being carried out. A request that it sends has to be answered before the next tap; in the world, several requests may be under way at once.</summary>
    public static bool IsPressed => UIPointers.Acting?.GetAbove<CUIWindow>() is not (null or CUIMainHUD);

    public static bool Progress
    {
        get => s_blProgress.Value;
        set => s_blProgress.Value = value;
    }

    /// <summary>Shows the waiting sign until the returned object is disposed of. With <c>using</c>, a routine ends it however the routine ends.</summary>
    /// <param name="longest">Seconds after which the wait is given up.</param>
    public static IDisposable Busy(float longest = Longest) => new Wait(longest);

    private sealed class Wait : IDisposable
    {
        private readonly double _end;

        public Wait(float longest)
        {
            _end = Clock.RealNow + longest;
            s_busy.Add(this);
            s_blCircle.Value = true;
        }

        public bool IsInVain => Clock.RealNow >= _end;

        public void Dispose()
        {
            s_busy.Remove(this);
            s_blCircle.Value = s_busy.Count > 0;
        }
    }

    /// <summary>Shows the waiting sign for some seconds; 0 ends it.</summary>
    public static void SetCircleTime(float seconds)
    {
        s_fCircleTime = Math.Max(seconds, 0);
        if (s_fCircleTime == 0)
        {
            s_timed?.Dispose();
            s_timed = null;
        }
        else
        {
            s_timed ??= Busy();
        }
    }

    public static void InitProgress(string text, float max, float value = 0)
    {
        s_strProgressText = text;
        s_fProgressMaxValue = max;
        s_fProgressValue = value;
        s_fProgressAddValue = 0;
        Report();
    }

    /// <summary>Reports that a step is done.</summary>
    public static void ProgressIncrease()
    {
        s_fProgressAddValue = 0;
        s_fProgressValue++;
        Report();
    }

    /// <summary>Reports the share of the present step that is done.</summary>
    public static void ProgressIncrease(float step)
    {
        s_fProgressAddValue = step;
        Report();
    }

    public static void SetProgressText(string text)
    {
        s_strProgressText = text;
        Report();
    }

    public static void SetProgress(string text, float value)
    {
        s_strProgressText = text;
        s_fProgressValue = value;
        s_fProgressAddValue = 0;
        Report();
    }

    public static void Reset()
    {
        EndWaits();
        s_blProgress.Value = s_blBackground.Value = false;
    }

    /// <summary>Ends all waits, because no answer will come any more.</summary>
    public static void EndWaits()
    {
        s_busy.Clear();
        s_timed = null;
        s_fCircleTime = 0;
        s_blCircle.Value = false;
    }

    /// <summary>Shows the picture of a place. A picture that is already shown stays until the next loading.</summary>
    public void SetBackgroundImg(string image) => SetBackgroundImg(Scenes.Assets?.Get<Texture>($"UITexture/Loading/{image}"));

    public void SetBackgroundImg(Texture? picture) => m_BackgroundImg.Texture ??= picture;

    /// <summary>Shows name and description of a map; empty if the number isn't that of a map.</summary>
    public void SetLoadingMapDesc(uint map)
    {
        bool known = CGameTable.MapData.IsKey(map);
        m_txtMapName.Text = known ? CGameTable.MapData.GetValue(map).Name : "";
        m_txtMapDesc.Text = known ? CGameTable.MapData.GetValue(map).Loading_Img_Description : "";
    }

    protected override void OnCreate()
    {
        this.Hear(UIPointers.Tapped, PressedButton.Note);
        s_blBackground.Subscribe(on =>
        {
            m_goBackground.ActiveSelf = on;
            if (!on)
            {
                m_BackgroundImg.Texture = null;
            }
        }).EndWith(this);
        s_blCircle.Subscribe(_ =>
        {
            m_goCircle.ActiveSelf = Circle;
            _waited = 0;
        }).EndWith(this);
        s_blProgress.Subscribe(on => m_goProgress.ActiveSelf = on).EndWith(this);
        ProgressUpdated.Add(Show);
    }

    protected override void OnDestroyed() => ProgressUpdated.Remove(Show);

    protected override void OnFrame()
    {
        if (s_fCircleTime > 0)
        {
            SetCircleTime(s_fCircleTime - Clock.RealDelta);
        }
        _waited = Circle || AnsweredPage.IsAwaited ? _waited + Clock.RealDelta : 0;
        m_goTurning.ActiveSelf = _waited >= ShownAfter; // shown after a moment only, so that it doesn't flicker when answers are quick
        if (s_busy.Any(static wait => wait.IsInVain))
        {
            EndWaits();
            CNetHandler.TellNoAnswer();
        }
    }

    private static void Report() => ProgressUpdated.Raise((s_strProgressText, s_fProgressMaxValue, s_fProgressValue + s_fProgressAddValue));

    private void Show((string Text, float Max, float Value) progress)
    {
        m_ProgressText.Text = progress.Text;
        m_ProgressBar.Fill = progress.Max > 0 ? progress.Value / progress.Max : 0;
    }
}
