using System.Collections;

namespace Tiv;

/// <summary>
/// Short messages over the game. Answers to the player are shown at once: <see cref="Refuse"/> says why something can't be
/// done, <see cref="Log"/> what was done. Other news waits its turn: <see cref="Show"/>.
/// </summary>
internal sealed class CNotice : CUIBase
{
    public const float DEFULT_SHOW_TIME = 2;
    public const float NewsTime = 5;
    private const float Pause = 3;
    private const float FreshTime = 60;
    private const float WidthReadInSecond = 130;
    public const float Widest = 720;
    private const float Narrowest = 360;

    /// <summary>Distance of answers from the lower edge of the screen, above the quick slots.</summary>
    private const float Low = 96;

    /// <summary>Distance of news from the upper edge: over the head of a window, above a boss that fills the picture, or else above the names of fighting characters.</summary>
    private const float InHead = 8, AboveGreat = 96, AboveHero = 180;

    /// <summary>Distance of news from words and buttons of the display, so that it doesn't look like another line of theirs.</summary>
    private const float Air = 6;

    /// <summary>Places above or below the usual one, the nearest first.</summary>
    private static readonly Vector2[] s_upwards = Claim.Around(1), s_downwards = Claim.Around(-1);

    /// <summary>Places for a refusal: beside the button that the player pressed, or else above it.</summary>
    private static readonly Vector2[] s_beside = [.. Claim.Beside, .. s_upwards];
    private static readonly Vector2 s_gap = new(8);

    private readonly Claim _news = new() { Weight = ScreenRoom.Said, Always = true, Places = s_downwards };
    private readonly Claim _answers = new() { Weight = ScreenRoom.Said, Always = true };

    private UIBox m_trWindow = null!;
    private Label m_MesText = null!;
    private UIBox m_MissionInfo = null!;
    private Label m_MissionInfoText = null!;
    private List<LogLine> m_LogLines = [];
    private UIBox m_Log = null!;
    private int m_nLogIndex;
    private Line? _line;
    private double _since;
    private string _refused = "";

    /// <summary>Place of the pressed button; null if the answer doesn't belong to a button.</summary>
    private (Vector2 From, Vector2 To)? _pressed;
    private int _refusedIn;

    public enum ENoticeType
    {
        None, Top, TopMiddle, Middle, BottomMiddle, Bottom, MissionInfo, GmMessage,
    }

    /// <summary>A line of news.</summary>
    private sealed class Line(CNotice notice, NewsKind kind, ENoticeType type,
        string message, float showTime, float pauseAfter, Func<bool>? stillTrue)
        : Word(kind, stillTrue)
    {
        public ENoticeType Type => type;
        public string Message => message;
        public float ShowTime => showTime;
        public float PauseAfter => pauseAfter;
        public override Busy Is => notice.IsShown ? Busy.Line : Busy.Breath;
        public override bool IsTold => notice._line == this;
        public override void Say() => notice.Begin(this);
        public override bool MakeWay() => notice.MakeWay();

        public override void End()
        {
            if (IsTold && notice.IsShown)
            {
                notice.End();
            }
        }
    }

    /// <summary>A line of news is on screen.</summary>
    public bool IsShown => m_trWindow.Node.ActiveSelf || m_MissionInfo.Node.ActiveSelf;

    /// <summary>How many refusals have been shown. Code that sends a request compares it before and after, to see whether the answer was a refusal.</summary>
    [Lasts(Life.Program)] public static int Refusals { get; private set; }

    /// <summary>Shows news as soon as it is its turn.</summary>
    /// <param name="kind">Decides when it may be shown; an ordinary line if null.</param>
    /// <param name="stillTrue">Returns false once the news is out of date: it disappears then.</param>
    public static void Show(string message, ENoticeType type = ENoticeType.TopMiddle,
        float showTime = DEFULT_SHOW_TIME, float pauseAfter = Pause, NewsKind? kind = null, Func<bool>? stillTrue = null)
    {
        if (Instance is { } notice && message.Length > 0 && (type == ENoticeType.GmMessage || Find(message) == null))
        {
            Turns.AddNow(new Line(notice, kind ?? NewsKind.Line, type, message, showTime, pauseAfter, stillTrue));
        }
    }

    public static void ShowMissionInfo(string message, float showTime) =>
        Show(message, ENoticeType.MissionInfo, showTime, kind: NewsKind.Warning, stillTrue: WhileHere());

    /// <summary>Condition for news that is out of date after a minute, for example when the game was asleep meanwhile.</summary>
    public static Func<bool> WhileFresh()
    {
        double until = Clock.RealNow + FreshTime;
        return () => Clock.RealNow < until;
    }

    /// <summary>Condition for news that only matters on the present map.</summary>
    public static Func<bool> WhileHere()
    {
        uint map = CNetHandler.s_Instance.MapID;
        return () => CNetHandler.s_Instance.MapID == map;
    }

    /// <summary>Whether this news is on screen or waiting.</summary>
    public static bool Tells(string message) => Find(message) != null;

    /// <summary>Removes news that the player has already acted on.</summary>
    public static void TakeBack(string message)
    {
        if (Find(message) is { } line)
        {
            Turns.Remove(line);
        }
    }

    /// <summary>Says what the player has just done. During a journey or a scene, it appears once the game is visible.</summary>
    public static void Log(string message)
    {
        if (IsGameHidden)
        {
            Instance?.StartRoutine(LogOnArrival(message));
        }
        else
        {
            Instance?.AddLogText(message);
        }
    }

    /// <summary>Says why something can't be done, with a sound. The sound isn't repeated while the same line is on screen.</summary>
    /// <param name="message">The reason.</param>
    /// <param name="pressed">The part that the player pressed. If null, it is the part whose tap is being carried out.</param>
    public static void Refuse(string message, Node? pressed = null)
    {
        Refusals++;
        if (Instance is { } notice && notice.Said(message) == null)
        {
            CUISoundManager.Play("Sound/UISound/UI_Error", loop: false);
        }
        Instance?.AddLogText(message, refuses: true, pressed ?? UIPointers.Acting);
    }

    /// <summary>Removes an earlier refusal when the player asks for something else: it would be taken for the new answer. Refusals of the same frame stay.</summary>
    public static void ForgetRefusal()
    {
        if (Instance is { } notice && notice._refusedIn != Clock.Frame && notice.Said(notice._refused) is { } line)
        {
            line.ACTIVE = false;
        }
    }

    /// <summary>Seconds needed to read the texts, worked out from their width. That works in every language.</summary>
    public static float ReadingTime(params ReadOnlySpan<Label> texts)
    {
        float width = 0;
        foreach (Label text in texts)
        {
            width += text.Preferred.X;
        }
        return 1 + width / WidthReadInSecond;
    }

    /// <summary>Removes all answers. They would cover something that has to be read now.</summary>
    public static void ClearAnswers() => Instance?.HideAnswers();

    protected override void OnCreate()
    {
        Hide();
        HideAnswers();
    }

    private void HideAnswers() => m_LogLines.ForEach(static line => line.ACTIVE = false);

    protected override void OnFrame()
    {
        if (IsShown && _line is { IsPast: true })
        {
            End();
        }
    }

    /// <summary>Finds places for news and answers where they cover nothing that can be read or pressed. If a window fills the screen, they stand over its head.</summary>
    public void Place()
    {
        bool isFull = CUIManager.HasInstance && CUIManager.s_Instance.IsFullWindowOpen;
        if (IsShown)
        {
            (UIBox box, Label text) = m_MissionInfo.Node.ActiveSelf ? (m_MissionInfo, m_MissionInfoText) : (m_trWindow, m_MesText);
            float fromTop = isFull || _line!.Type == ENoticeType.Top ? InHead
                : CMainCamera.SeesGreat ? AboveGreat
                : AboveHero;
            var usual = new Vector2(0, _line!.Type switch
            {
                ENoticeType.Middle => ScreenRoom.Height / 2,
                ENoticeType.BottomMiddle => AboveHero,
                ENoticeType.Bottom => InHead,
                _ => ScreenRoom.Height - fromTop,
            });
            (_news.Means, _news.Air) = ((usual, usual), isFull ? 0 : Air); // a window's head has no room for air
            _news.Choose();
            Break(text, _news.IsBrief ? Narrowest : Widest);
            box.LayoutNow(); // otherwise the line appears in its other form for a moment
            _news.Carry(box);
            _news.Show(box.Node);
        }
        if (m_LogLines.Exists(static line => line.ACTIVE))
        {
            m_Log.LayoutNow(); // measures it anew, because a line may just have been added
            var usual = new Vector2(0, isFull ? ScreenRoom.Height - InHead : Low);
            (_answers.Means, _answers.Size) = (_pressed ?? (usual, usual), m_Log.Size);
            _answers.Places = _pressed != null ? s_beside : isFull ? s_downwards : s_upwards;
            _answers.Stand(m_Log);
        }
        else
        {
            _answers.Forget();
        }
    }

    private static IEnumerator LogOnArrival(string message)
    {
        yield return Wait.Until(static () => !IsGameHidden);
        Log(message);
    }

    private static bool IsGameHidden => IsTravelling || (CUIResources.HasInstance && CUIResources.s_Instance.MovieManager.ShowsScenes);

    /// <summary>The player is travelling. The old map may still be fading out.</summary>
    public static bool IsTravelling => CSceneLoadManager.s_blLoading || CLoading.Background;

    private static CNotice? Instance => CUIResources.HasInstance ? CUIResources.s_Instance.Notice : null;

    private static Line? Find(string message) => Turns.Find<Line>(line => line.Message == message);

    private void Begin(Line line)
    {
        CancelCalls();
        (_line, _since) = (line, Clock.Now);
        bool mission = line.Type == ENoticeType.MissionInfo;
        Label text = mission ? m_MissionInfoText : m_MesText;
        text.Text = line.Message.Replace("<br>", "\n", StringComparison.Ordinal);
        m_trWindow.Node.ActiveSelf = !mission;
        m_MissionInfo.Node.ActiveSelf = mission;
        _news.Brief = text.Preferred.X > Narrowest ? SizeAt(Narrowest) : null;
        _news.Size = SizeAt(Widest);
        _news.Forget();
        CallAfter(Math.Max(line.ShowTime, ReadingTime(text)), End);

        Vector2 SizeAt(float widest)
        {
            Break(text, widest);
            UIBox box = mission ? m_MissionInfo : m_trWindow;
            box.LayoutNow();
            return box.Size;
        }
    }

    /// <summary>Hides the line. It counts as shown for a few seconds more, so that it isn't repeated at once and players notice the next one.</summary>
    private void End()
    {
        Hide();
        CancelCalls();
        CallAfter(_line!.PauseAfter, () => _line = null);
    }

    private bool MakeWay()
    {
        bool isRead = !IsShown
            || Clock.Now - _since >= ReadingTime(_line!.Type == ENoticeType.MissionInfo ? m_MissionInfoText : m_MesText) / 2;
        CancelCalls();
        Hide();
        _line = null;
        return isRead;
    }

    private static void Break(Label text, float widest) => text.Box.Wide = text.Preferred.X > widest ? Length.Of(widest) : Length.Content;

    private void Hide()
    {
        m_trWindow.Node.ActiveSelf = false;
        m_MissionInfo.Node.ActiveSelf = false;
    }

    /// <summary>The answer on screen with this text, or null.</summary>
    private LogLine? Said(string message) => m_LogLines.Find(line => line.ACTIVE && line.Text == message);

    /// <param name="message">The text.</param>
    /// <param name="refuses">True for a refusal. It replaces the last refusal: otherwise the lines would pile up during a fight.</param>
    /// <param name="pressed">The answer appears beside this part, unless other answers are still on screen elsewhere.</param>
    private void AddLogText(string message, bool refuses = false, Node? pressed = null)
    {
        if (!m_LogLines.Exists(line => line.ACTIVE && !(refuses && line.Text == _refused)))
        {
            _pressed = pressed.Alive()?.Get<UIBox>() is { } part && ScreenRoom.PlaceOf(part) is var (from, to)
                ? (from - s_gap, to + s_gap)
                : null;
            _answers.Forget();
        }
        (Said(message) ?? (refuses ? Said(_refused) : null) ?? Next()).Say(message);
        (_refused, _refusedIn) = refuses ? (message, Clock.Frame) : (_refused, _refusedIn);

        LogLine Next()
        {
            LogLine line = m_LogLines[m_nLogIndex];
            m_nLogIndex = (m_nLogIndex + 1) % m_LogLines.Count;
            return line;
        }
    }
}

/// <summary>A short line with its own background, so that it can be read over anything. The newest line is the lowest.</summary>
internal sealed class LogLine : CUIBase
{
    /// <summary>Seconds until the player notices the line, since they still look at what they have pressed.</summary>
    private const float Unseen = 1.5f;

    [Widget] private Label _text = null!;

    public string Text => _text.Text;

    public void Say(string message)
    {
        if (!ACTIVE || Text != message)
        {
            Node row = Node.Parent!;
            row.Index = row.Parent!.ChildCount - 1;
        }
        _text.Text = message;
        _text.Box.Wide = _text.Preferred.X > CNotice.Widest ? Length.Of(CNotice.Widest) : Length.Content;
        ACTIVE = true;
        CancelCalls();
        CallAfter(Unseen + CNotice.ReadingTime(_text), () => ACTIVE = false);
    }
}
