namespace Tiv;

/// <summary>A shade that empties while something cools down, with the time that is left.</summary>
internal sealed class UICoolTime : CUIBase
{
    private const float Hour = 3600;

    [Authored] public Picture? m_RadialImage;
    [Authored] public Label? m_Text;
    [Authored] private bool m_blUseText = true;
    [Authored] private bool m_blUseRadial = true;

    private Action? m_End;
    private float m_fMax = 100;
    private float m_fCur;
    private bool m_blRunningTimer;
    private int m_nShownSeconds = -1;

    /// <summary>The text only appears in the last hour.</summary>
    public bool IsShowLeftTime { get; set; }

    public bool RunningTimer => m_blRunningTimer && m_fCur > 0;
    public float Progress => m_fMax == 0 ? 0 : m_fCur / m_fMax;

    public float Max
    {
        get => m_fMax;
        set
        {
            m_fMax = value;
            Cur = m_fCur;
        }
    }

    public float Cur
    {
        get => m_fCur;
        set
        {
            m_fCur = Math.Clamp(value, 0, Math.Max(m_fMax, 0));
            UpdateDisplay();
        }
    }

    public bool UseText
    {
        get => m_blUseText;
        set
        {
            m_blUseText = value;
            m_nShownSeconds = -1;
            UpdateDisplay();
        }
    }

    /// <summary>Without something to do at its end it hides itself then.</summary>
    public void Init(float total, float left, Action? end = null)
    {
        (m_fMax, m_blRunningTimer, m_End, m_nShownSeconds) = (total, true, end, -1);
        ACTIVE = true;
        Cur = left;
    }

    public void End()
    {
        (m_blRunningTimer, m_fCur) = (false, 0);
        ACTIVE = false;
    }

    protected override void OnCreate()
    {
        m_RadialImage ??= Node.GetBelow<Picture>(inactiveToo: true);
        m_Text ??= Node.GetBelow<Label>(inactiveToo: true);
        if (m_RadialImage != null)
        {
            m_RadialImage.FillKind = FillKind.Clock;
        }
        UpdateDisplay();
    }

    protected override void OnFrame()
    {
        if (!m_blRunningTimer)
        {
            return;
        }
        Cur = m_fCur - GameTimer.DeltaTime;
        if (m_fCur > 0)
        {
            return;
        }
        m_blRunningTimer = false;
        if (m_End == null)
        {
            ACTIVE = false;
        }
        m_End?.Invoke();
    }

    private void UpdateDisplay()
    {
        if (m_RadialImage != null)
        {
            m_RadialImage.Fill = m_blUseRadial ? Progress : 1;
        }
        bool written = m_blUseText && !(IsShowLeftTime && m_fCur >= Hour);
        int seconds = written ? (int)MathF.Round(m_fCur) : -1;
        if (m_Text != null && seconds != m_nShownSeconds)
        {
            m_nShownSeconds = seconds;
            m_Text.Text = written ? StringHelper.TimeFormat(m_fCur) : "";
        }
    }
}
