/*
 * Counts a cooldown down against the clock and shows it as a shrinking shade and a text. While the
 * timer runs, Cur is worked out from the end time in _due; otherwise it is the stored m_fCur. Init
 * starts the timer, OnFrame redraws and notices the end, and End stops it early without calling
 * the end action.
 */
namespace Tiv;

/// <summary>A shade over an icon that shrinks while something cools down, with the remaining time.</summary>
internal sealed class UICoolTime : CUIBase
{
    private const float Hour = 3600;

    [Authored] public Picture? m_RadialImage;
    [Authored] public Label? m_Text;
    [Authored] private bool m_blUseText = true;
    [Authored] private bool m_blUseRadial = true;

    private Action? _end;
    private float m_fMax = 100;
    private float m_fCur;

    /// <summary>The time at which the cooldown ends. It also runs on while the shade is hidden.</summary>
    private double _due;
    private bool m_blRunningTimer;
    private int _shownSeconds = -1;

    /// <summary>If true, the remaining time is only written during the last hour.</summary>
    public bool IsShowLeftTime { get; set; }

    public bool RunningTimer => m_blRunningTimer && Cur > 0;
    public float Progress => m_fMax == 0 ? 0 : Cur / m_fMax;

    public float Max
    {
        get => m_fMax;
        set
        {
            // Read before the maximum changes and then set again, so that the remaining time is
            // limited to the new maximum and the shade is redrawn.
            float left = Cur;
            m_fMax = value;
            Cur = left;
        }
    }

    public float Cur
    {
        get => m_blRunningTimer ? (float)Math.Max(0, _due - Clock.Now) : m_fCur;
        set
        {
            // The inner Max keeps the upper limit from falling below 0, for which Math.Clamp would
            // throw.
            m_fCur = Math.Clamp(value, 0, Math.Max(m_fMax, 0));
            _due = Clock.Now + m_fCur;
            UpdateDisplay();
        }
    }

    public bool UseText
    {
        get => m_blUseText;
        set
        {
            m_blUseText = value;
            _shownSeconds = -1;
            UpdateDisplay();
        }
    }

    /// <summary>Starts the cooldown. Without an action for its end, the shade then hides itself.</summary>
    public void Init(float total, float left, Action? end = null)
    {
        m_fMax = total;
        m_blRunningTimer = true;
        _end = end;
        _shownSeconds = -1;
        // With an end action the shade stays shown even if no time is left, so that the next
        // OnFrame can call the action.
        ACTIVE = left > 0 || end != null;
        // Comes last, because the setter limits the time by m_fMax and its redraw reads the
        // running flag.
        Cur = left;
    }

    public void End()
    {
        (m_blRunningTimer, m_fCur) = (false, 0);
        ACTIVE = false;
    }

    protected override void OnCreate()
    {
        m_RadialImage ??= Node.GetBelow<Picture>();
        m_Text ??= Node.GetBelow<Label>();
        if (m_RadialImage != null)
        {
            m_RadialImage.FillKind = FillKind.Clock;
        }
        if (m_Text != null)
        {
            m_Text.Aside = true;
        }
        UpdateDisplay();
    }

    protected override void OnFrame()
    {
        if (!m_blRunningTimer)
        {
            return;
        }
        UpdateDisplay();
        if (Cur > 0)
        {
            return;
        }
        (m_blRunningTimer, m_fCur) = (false, 0);
        if (_end == null)
        {
            ACTIVE = false;
        }
        // The timer is already marked as stopped here, so the action may call Init to start the
        // next cooldown without having it cleared afterwards.
        _end?.Invoke();
    }

    private void UpdateDisplay()
    {
        if (m_RadialImage != null)
        {
            m_RadialImage.Fill = m_blUseRadial ? Progress : 1;
        }
        float left = Cur;
        bool written = m_blUseText && !(IsShowLeftTime && left >= Hour);
        // The text is rewritten only when this number changes, not in each frame; -1 stands for no
        // text.
        int seconds = written ? (int)MathF.Round(left) : -1;
        if (m_Text != null && seconds != _shownSeconds)
        {
            _shownSeconds = seconds;
            m_Text.Text = written ? StringHelper.TimeFormat(left) : "";
        }
    }
}
