/*
 * Turns a whole-number value and its maximum into a filled picture and an optional label. Init and
 * the setters of Max and Cur end in Take, which limits the value and redraws only after a change.
 * The subclass adds a second picture that trails the first: UpdateDisplay sets its speed, and
 * OnFrame moves it.
 */
namespace Tiv;

/// <summary>A bar that shows a value and its maximum.</summary>
internal class UIBar : CUIBase
{
    [Widget] private Picture m_Slider = null!;
    [Widget(Optional = true)] private Label? m_Text = null;
    [Widget(Optional = true)] private Picture? m_imgPattern = null;
    private int m_nMax = 100;
    private int m_nCur;
    private bool m_blTextShow = true;

    public float Progress => m_nMax <= 0 ? 0 : (float)m_nCur / m_nMax;

    public int Max
    {
        get => m_nMax;
        // Goes through the virtual Init, so a new maximum also moves the subclass's trail at once,
        // while Cur calls Take and lets the trail shrink.
        set => Init(value, m_nCur);
    }

    public int Cur
    {
        get => m_nCur;
        set => Take(m_nMax, value);
    }

    public bool TextShow
    {
        get => m_blTextShow;
        set
        {
            m_blTextShow = value;
            Write();
        }
    }

    /// <summary>Sets colour and pattern by name: "health" is plain, "poison" has dots.</summary>
    public void SetLook(string name)
    {
        m_Slider.Color = Theme.Current.Color($"bar.{name}");
        if (m_imgPattern != null)
        {
            m_imgPattern.Sprite = Sprites.Get($"bar.{(name == "health" ? "quarters" : name)}");
        }
    }

    /// <summary>Shows value and maximum at once, without an animation.</summary>
    public virtual void Init(int max, int cur) => Take(max, cur);

    protected virtual void UpdateDisplay()
    {
        m_Slider.Fill = Progress;
        if (m_imgPattern != null)
        {
            m_imgPattern.Fill = Progress;
        }
    }

    protected override void OnCreate()
    {
        UpdateDisplay();
        Write();
    }

    private void Take(int max, int cur)
    {
        // The outer Max wins, so a negative maximum gives 0. A value cut by a smaller maximum
        // stays cut: 80 of 100 becomes 50 of 50, and later 50 of 100.
        cur = Math.Max(0, Math.Min(cur, max));
        if (max != m_nMax || cur != m_nCur)
        {
            (m_nMax, m_nCur) = (max, cur);
            UpdateDisplay();
            Write();
        }
    }

    private void Write()
    {
        if (m_Text != null)
        {
            m_Text.Text = m_blTextShow ? $"{StringHelper.GroupSeparator(m_nCur)} / {StringHelper.GroupSeparator(m_nMax)}" : "";
        }
    }
}

/// <summary>A bar that shows a lost part for a moment longer, while it shrinks.</summary>
internal sealed class UIAnimationBar : UIBar
{
    private const float m_fDuration = 0.5f;

    [Widget] private Picture m_rtAnimationImge = null!;
    private float _speed;

    public override void Init(int max, int cur)
    {
        base.Init(max, cur);
        // Needed after base.Init, because UpdateDisplay leaves the trail behind after a loss and
        // isn't called at all if the numbers are unchanged.
        m_rtAnimationImge.Fill = Progress;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_rtAnimationImge.Fill = Progress;
    }

    protected override void UpdateDisplay()
    {
        base.UpdateDisplay();
        // From 80 to 30 of 100 the trail is 0.5 too long, so it shrinks by 1 per second and
        // arrives after half a second. Another loss on the way measures the remaining gap and
        // starts a new half second.
        _speed = (m_rtAnimationImge.Fill - Progress) / m_fDuration;
        if (_speed <= 0)
        {
            m_rtAnimationImge.Fill = Progress;
        }
    }

    protected override void OnFrame()
    {
        if (m_rtAnimationImge.Fill > Progress)
        {
            m_rtAnimationImge.Fill = Math.Max(Progress, m_rtAnimationImge.Fill - _speed * GameTimer.DeltaTime);
        }
    }
}
