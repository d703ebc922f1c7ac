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
    private const float AboveTalk = 100;
    private const float AboveGuide = 160;
    private const float AboveLargeWords = 144;

    /// <summary>From the top: below the gold and the clocks of a war, above the names of those who fight in the middle.</summary>
    private const float AboveHero = -180;

    /// <summary>It fills the picture down to the hero, who stands low then.</summary>
    private const float AboveGreat = -96;
    private const float BelowClocks = 4;

    /// <summary>So much of its ground beside the words is dark.</summary>
    private const float Fringe = 40;

    /// <summary>From the middle: farther out one steers with the left hand and strikes with the right.</summary>
    private const float BesideSteering = 430;
    private const float AsideStep = 40;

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
    private float _aside;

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
            Instance?.StartRoutine(LogOnce(static () => !IsTravelling, message));
        }
        else
        {
            Instance?.AddLogText(message);
        }
    }

    /// <summary>What can wait until the player is back in the world, sees all of its buttons and looks at nothing else.</summary>
    /// <param name="stillTrue">It may have been seen to meanwhile.</param>
    public static void LogLater(string message, Func<bool> stillTrue) =>
        Instance?.StartRoutine(LogOnce(static () => Turns.MaySay(Kind.Request), message, stillTrue));

    /// <summary>Why something can't be done. It is heard, too, once for as long as it stands there.</summary>
    public static void Refuse(string message)
    {
        Refusals++;
        if (Instance is { } notice && notice.Said(message) == null)
        {
            CUISoundManager.Play("Sound/UISound/UI_Error", loop: false);
        }
        Instance?.AddLogText(message, refuses: true);
    }

    /// <summary>Something else is asked for now: a "no" beside its "yes" would be taken for the answer.</summary>
    public static void ForgetRefusal()
    {
        if (Instance is { } notice && notice.Said(notice._refused) is { } line)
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

    /// <summary>Whether an answer lies there now.</summary>
    public bool Answers(UIBox place)
    {
        m_Log.ToLocal(place.ScreenMiddle, out Vector2 middle);
        return m_LogLines.Exists(line =>
        {
            UIBox words = line.Node.Get<UIBox>()!;
            m_Log.ToLocal(words.ScreenMiddle, out Vector2 at);
            Vector2 apart = Vector2.Abs(at - middle) - (words.Size + place.Size) / 2;
            return line.ACTIVE && apart is { X: < 0, Y: < 0 };
        });
    }

    /// <summary>Nothing that was answered before matters any more, and it would lie over what has to be read now.</summary>
    public static void ClearAnswers() => Instance?.HideAnswers();

    protected override void OnCreate()
    {
        Hide();
        HideAnswers();
    }

    private void HideAnswers() => m_LogLines.ForEach(static line => line.ACTIVE = false);

    /// <summary>A box opens and closes while it stands there.</summary>
    protected override void OnDraw()
    {
        m_Log.Offset = new Vector2(_aside, !CUIManager.HasInstance ? 0
            : CUIManager.s_Instance.IsTalking || IsTravelling ? AboveTalk // or above the name of the map that is opened
            : CUIManager.s_Instance.IsVisible(UI_UID.GuideWindow) ? AboveGuide
            : (LargeWords.AreLow ? AboveLargeWords : 0) + (LiesOnWindow ? 0 : CUIManager.s_Instance.m_UIMainHUD?.UIQuickSlotManager.SecondRow ?? 0));
        if (_line != null)
        {
            Place(_line.Type);
        }
    }

    /// <summary>The chat leaves the middle free.</summary>
    private static bool LiesOnWindow => CUIManager.s_Instance.IsAnyWindowOpen && !CUIManager.s_Instance.IsVisible(UI_UID.Chat);

    protected override void OnFrame()
    {
        if (IsShown && _line is { IsPast: true })
        {
            End();
        }
    }

    /// <summary>In a fight the answers stand beside what has to be seen.</summary>
    protected override void OnLateFrame()
    {
        if (!CUIManager.HasInstance || !m_LogLines.Exists(static line => line.ACTIVE))
        {
            _aside = 0;
            return;
        }
        m_Log.LayoutNow(); // a line may have just come
        Vector3 at = m_Log.Node.Position;
        Vector2 usual = new Vector2(at.X - m_Log.Offset.X, at.Y + CUIManager.s_Instance.GetCanvasSize.Y / 2) + m_Log.Min;
        float farthest = BesideSteering - m_Log.Size.X / 2;
        (float best, int least) = LiesOnWindow ? (0, 0) : (_aside, Covered(_aside)); // where it stands it stays
        for (float away = 0; away <= farthest && least > 0; away += AsideStep)
        {
            Try(away);
            Try(-away);
        }
        _aside = best;
        m_Log.Slide(m_Log.Offset with { X = _aside });

        void Try(float aside) => (best, least) = Covered(aside) is var covered && covered < least ? (aside, covered) : (best, least);

        int Covered(float aside)
        {
            Vector2 from = usual + new Vector2(aside, 0);
            return FightView.Covered(from, from + m_Log.Size);
        }
    }

    private static IEnumerator LogOnce(Func<bool> isFree, string message, Func<bool>? stillTrue = null)
    {
        yield return Wait.Until(isFree);
        if (stillTrue?.Invoke() != false)
        {
            Log(message);
        }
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
        Break(text, Widest);
        m_trWindow.Node.ActiveSelf = !mission;
        m_MissionInfo.Node.ActiveSelf = mission;
        Place(line.Type);
        CallAfter(Math.Max(line.ShowTime, ReadingTime(text)), End);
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

    private void Place(ENoticeType type)
    {
        float widest = Widest;
        (float anchor, float x, float y) = type switch
        {
            ENoticeType.Top => (1f, 0f, -20f),
            ENoticeType.Middle => (0.5f, 0f, 0f),
            ENoticeType.BottomMiddle => (0f, 0f, 180f),
            ENoticeType.Bottom => (0f, 0f, 20f),
            _ when !CUIManager.HasInstance => (0f, 0f, 6f), // on the way in one window follows the other, below the game's name
            _ when CUIManager.s_Instance.IsFullWindowOpen => BesideTitle(out widest),
            _ when CUIManager.s_Instance.IsAnyWindowOpen && !CUIManager.s_Instance.IsVisible(UI_UID.Chat) => (0f, 0f, 6f), // below the tallest box; in the chat one writes there
            _ when CUIManager.s_Instance.IsVisible(UI_UID.RewardPopup) || CUIManager.s_Instance.IsVisible(UI_UID.MainMenu) => (0f, 0f, 115f), // they lie at the top
            _ when CUIManager.s_Instance.IsCovered => (1f, 0f, -54f), // below the gold, above what covers the middle
            _ => InWorld(out widest),
        };
        Break(m_MesText, widest);
        m_trWindow.SetAnchors(new Vector2(0.5f, anchor), new Vector2(0.5f, anchor));
        m_trWindow.Pivot = new Vector2(0.5f, anchor);
        m_trWindow.Offset = new Vector2(x, y);
    }

    /// <summary>Over a full window: between its title and the gold.</summary>
    private (float Anchor, float X, float Y) BesideTitle(out float widest)
    {
        const float Usual = -90;
        float ground = m_MesText.Box.Margin.Left;
        (float anchor, float y) = (1, -20);
        widest = Widest;
        Node? window = CUIManager.s_Instance.GetWindow(CUIManager.s_Instance.VisibleFullWindow)?.Node;
        if (window.Alive()?.ActiveBelow<UIButton>().Find(static button => button.Node.Name == "CloseWindow") is not { } cross || cross.Node.Parent!.GetBelow<Label>() is not { } title)
        {
            return (anchor, Usual, y);
        }
        (float left, float row) = LeftOf(title.Box);
        left += title.Preferred.X + ground;
        float right = LeftOf(cross.Node.Get<UIBox>()!).X;
        foreach (PropertyComponent purse in window!.ActiveBelow<PropertyComponent>())
        {
            (float from, float height) = LeftOf(purse.Node.Get<UIBox>()!);
            right = Math.Abs(height - row) < Fringe ? Math.Min(right, from) : right;
        }
        right -= ground;
        widest = Math.Clamp(right - left, Narrowest, Widest);
        float half = Math.Min(widest, m_MesText.Preferred.X) / 2;
        return (anchor, Math.Max(left + half, Math.Min(Usual, right - half)), y);
    }

    private (float X, float Y) LeftOf(UIBox box)
    {
        m_trWindow.Node.Parent!.Get<UIBox>()!.ToLocal(box.ScreenMiddle, out Vector2 middle);
        return (middle.X - box.Size.X / 2, middle.Y);
    }

    /// <summary>Above the hero or a great creature, beside the buttons; below where several wars have their clocks there.</summary>
    private (float Anchor, float X, float Y) InWorld(out float widest)
    {
        float top = Math.Min(CMainCamera.SeesGreat ? AboveGreat : AboveHero, -BelowClocks - (CUIManager.s_Instance.m_UIMainHUD?.ClockEnd ?? 0));
        float room = BesideButtons(top);
        bool fits = room >= Narrowest || m_MesText.Preferred.X <= room;
        widest = fits ? room : Widest;
        return fits ? (1, 0, top) : (0, 0, 115);
    }

    private static void Break(Label text, float widest) => text.Box.Wide = text.Preferred.X > widest ? Length.Of(widest) : Length.Content;

    /// <summary>The buttons at the right, whose last line is a clock, reach down to where news stand in the world.</summary>
    private float BesideButtons(float top)
    {
        UIBox room = m_trWindow.Node.Parent!.Get<UIBox>()!;
        float half = Widest / 2;
        foreach (ContentButton button in CUIManager.s_Instance.m_UIMainHUD?.UIQuickMenu.Node.ActiveBelow<ContentButton>() ?? [])
        {
            UIBox box = button.Node.Get<UIBox>()!;
            room.ToLocal(box.ScreenMiddle, out Vector2 middle);
            if (middle.Y - box.Size.Y / 2 < room.Max.Y + top)
            {
                half = Math.Min(half, middle.X - box.Size.X / 2 - Fringe);
            }
        }
        return 2 * half;
    }

    private void Hide()
    {
        m_trWindow.Node.ActiveSelf = false;
        m_MissionInfo.Node.ActiveSelf = false;
    }

    /// <summary>The line that says it just now.</summary>
    private LogLine? Said(string message) => m_LogLines.Find(line => line.ACTIVE && line.Text == message);

    /// <param name="refuses">Takes the place of the last one that did: only what was pressed last matters, and in a fight the lines would pile up over the player.</param>
    private void AddLogText(string message, bool refuses = false)
    {
        (Said(message) ?? (refuses ? Said(_refused) : null) ?? Next()).Say(message);
        _refused = refuses ? message : _refused;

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
