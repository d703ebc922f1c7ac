using System.Collections;

namespace Tiv;

/// <summary>
/// Short messages over the game. What answers the player is said at once, near the middle and above all boxes: <see cref="Refuse"/>
/// for what can't be done, <see cref="Log"/> for what is done. News that nobody has just asked for wait their turn: <see cref="Show"/>.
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

    /// <summary>Answers stand so far from the lower edge, above the slots.</summary>
    private const float Low = 96;

    /// <summary>News stand so far from the upper edge: in the head of a window, where a great creature fills the picture down to the hero, else above the names of those who fight in the middle.</summary>
    private const float InHead = 8, AboveGreat = 96, AboveHero = 180;

    /// <summary>As far as need be from where it belongs.</summary>
    private static readonly Vector2[] s_upwards = Claim.Around(1), s_downwards = Claim.Around(-1);

    /// <summary>What was refused is said beside what was pressed for it.</summary>
    private static readonly Vector2[] s_beside = [.. Claim.Beside, .. s_upwards];
    private static readonly Vector2 s_gap = new(8);

    private readonly Claim _news = new() { Weight = ScreenRoom.Said, Always = true, Places = s_downwards }, _answers = new() { Weight = ScreenRoom.Said, Always = true };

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

    /// <summary>Where that stands; null for what nobody has pressed.</summary>
    private (Vector2 From, Vector2 To)? _pressed;
    private int _refusedIn;

    public enum ENoticeType
    {
        None, Top, TopMiddle, Middle, BottomMiddle, Bottom, MissionInfo, GmMessage,
    }

    /// <summary>News of one sentence.</summary>
    private sealed class Line(CNotice notice, Kind kind, ENoticeType type, string message, float showTime, float pauseAfter, Func<bool>? stillTrue) : Word(kind, stillTrue)
    {
        public ENoticeType Type => type;
        public string Message => message;
        public float ShowTime => showTime;
        public float PauseAfter => pauseAfter;
        public override Held Is => notice.IsShown ? Held.Line : Held.Breath;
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

    /// <summary>News stands there.</summary>
    public bool IsShown => m_trWindow.Node.ActiveSelf || m_MissionInfo.Node.ActiveSelf;

    /// <summary>How often something was refused: whoever has asked sees whether the answer was no.</summary>
    [Lasts(Life.Program)] public static int Refusals { get; private set; }

    /// <summary>News, one after another.</summary>
    /// <param name="kind">A line, unless it is a warning or a hint.</param>
    /// <param name="stillTrue">For what may be over before it is read: it goes then.</param>
    public static void Show(string message, ENoticeType type = ENoticeType.TopMiddle, float showTime = DEFULT_SHOW_TIME, float pauseAfter = Pause, Kind? kind = null, Func<bool>? stillTrue = null)
    {
        if (Instance is { } notice && message.Length > 0 && (type == ENoticeType.GmMessage || Find(message) == null))
        {
            Turns.AddNow(new Line(notice, kind ?? Kind.Line, type, message, showTime, pauseAfter, stillTrue));
        }
    }

    public static void ShowMissionInfo(string message, float showTime) => Show(message, ENoticeType.MissionInfo, showTime, stillTrue: WhileHere());

    /// <summary>For what is only news while it happens: whoever wakes the game an hour later finds another world.</summary>
    public static Func<bool> WhileFresh()
    {
        double until = Clock.RealNow + FreshTime;
        return () => Clock.RealNow < until;
    }

    /// <summary>For what only matters on the map where the player is now.</summary>
    public static Func<bool> WhileHere()
    {
        uint map = CNetHandler.s_Instance.MapID;
        return () => CNetHandler.s_Instance.MapID == map;
    }

    /// <summary>It stands there, or comes next.</summary>
    public static bool Tells(string message) => Find(message) != null;

    /// <summary>The player has just acted on these news: they needn't be read any longer.</summary>
    public static void TakeBack(string message)
    {
        if (Find(message) is { } line)
        {
            Turns.Remove(line);
        }
    }

    /// <summary>What the player has just done, or hears at once; on the way to another map, as soon as that is seen.</summary>
    public static void Log(string message)
    {
        if (IsTravelling)
        {
            Instance?.StartRoutine(LogOnArrival(message));
        }
        else
        {
            Instance?.AddLogText(message);
        }
    }

    /// <summary>Why something can't be done. It is heard, too, once for as long as it stands there.</summary>
    /// <param name="message">The reason.</param>
    /// <param name="pressed">Where it was asked for, if not by the tap that is just carried out.</param>
    public static void Refuse(string message, Node? pressed = null)
    {
        Refusals++;
        if (Instance is { } notice && notice.Said(message) == null)
        {
            CUISoundManager.Play("Sound/UISound/UI_Error", loop: false);
        }
        Instance?.AddLogText(message, refuses: true, pressed ?? UIPointers.Acting);
    }

    /// <summary>Something else is asked for or opened now: a "no" beside it would be taken for the answer. One of the same press is.</summary>
    public static void ForgetRefusal()
    {
        if (Instance is { } notice && notice._refusedIn != Clock.Frame && notice.Said(notice._refused) is { } line)
        {
            line.ACTIVE = false;
        }
    }

    /// <summary>Longer texts stand longer, in every language: it is their width that takes time.</summary>
    public static float ReadingTime(params ReadOnlySpan<Label> texts)
    {
        float width = 0;
        foreach (Label text in texts)
        {
            width += text.Preferred.X;
        }
        return 1 + width / WidthReadInSecond;
    }

    /// <summary>Nothing that was answered before matters any more, and it would lie over what has to be read now.</summary>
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

    /// <summary>Clear of everything that can be read or pressed: over a window that fills the picture, in its head.</summary>
    public void Place()
    {
        bool isFull = CUIManager.HasInstance && CUIManager.s_Instance.IsFullWindowOpen;
        if (IsShown)
        {
            bool mission = m_MissionInfo.Node.ActiveSelf;
            Break(mission ? m_MissionInfoText : m_MesText, _news.IsBrief ? Narrowest : Widest);
            var usual = new Vector2(0, _line!.Type switch
            {
                ENoticeType.Middle => ScreenRoom.Height / 2,
                ENoticeType.BottomMiddle => AboveHero,
                ENoticeType.Bottom => InHead,
                _ => ScreenRoom.Height - (isFull || _line.Type == ENoticeType.Top ? InHead : CMainCamera.SeesGreat ? AboveGreat : AboveHero),
            });
            _news.Means = (usual, usual);
            _news.Stand(mission ? m_MissionInfo : m_trWindow);
        }
        if (m_LogLines.Exists(static line => line.ACTIVE))
        {
            m_Log.LayoutNow(); // a line may have just come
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
        yield return Wait.Until(static () => !IsTravelling);
        Log(message);
    }

    /// <summary>The old map may still fade.</summary>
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

    /// <summary>It still counts as told for a moment, so that it doesn't come again at once, and the next one is noticed.</summary>
    private void End()
    {
        Hide();
        CancelCalls();
        CallAfter(_line!.PauseAfter, () => _line = null);
    }

    private bool MakeWay()
    {
        bool isRead = !IsShown || Clock.Now - _since >= ReadingTime(_line!.Type == ENoticeType.MissionInfo ? m_MissionInfoText : m_MesText) / 2;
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

    /// <summary>The line that says it just now.</summary>
    private LogLine? Said(string message) => m_LogLines.Find(line => line.ACTIVE && line.Text == message);

    /// <param name="message">The line.</param>
    /// <param name="refuses">Takes the place of the last one that did: only what was pressed last matters, and in a fight the lines would pile up over the player.</param>
    /// <param name="pressed">It stands there, unless others are still read elsewhere.</param>
    private void AddLogText(string message, bool refuses = false, Node? pressed = null)
    {
        if (!m_LogLines.Exists(line => line.ACTIVE && !(refuses && line.Text == _refused)))
        {
            _pressed = pressed.Alive()?.Get<UIBox>() is { } part && ScreenRoom.PlaceOf(part) is var (from, to) ? (from - s_gap, to + s_gap) : null;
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

/// <summary>A short line on a plate of its own, so that it can be read over anything; the newest is the lowest.</summary>
internal sealed class LogLine : CUIBase
{
    /// <summary>Until it is seen: the eyes are still where the player has pressed.</summary>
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
