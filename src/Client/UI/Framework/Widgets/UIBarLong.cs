/*
 * Keeps a long amount between 0 and its maximum and shows it as a filled picture and an optional
 * label. Setting Max or Cur goes through Init, which limits the amount and redraws each time, even
 * if nothing has changed.
 */
namespace Tiv;

/// <summary>A bar for large amounts, such as experience.</summary>
internal class UIBarLong : CUIBase
{
    [Widget] private Picture m_Slider = null!;
    [Widget(Optional = true)] private Label? m_Text = null;

    /// <summary>Format of the text; {0} stands for the amount.</summary>
    [Authored] private string m_strFormat = "{0}";
    [Authored] private bool m_blPercent = false;
    private long m_nMax = 100;
    private long m_nCur;

    /// <summary>
    /// Divides in double, since a float keeps only about seven digits; the result is narrowed just
    /// for the picture. A maximum of 0 or less gives 0 instead of a division by zero.
    /// </summary>
    public double Progress => m_nMax <= 0 ? 0 : (double)m_nCur / m_nMax;

    public long Max
    {
        get => m_nMax;
        set => Init(value, m_nCur);
    }

    public long Cur
    {
        get => m_nCur;
        set => Init(m_nMax, value);
    }

    public bool TextShow
    {
        set => m_Text?.Node.ActiveSelf = value;
    }

    public void Init(long max, long cur)
    {
        (m_nMax, m_nCur) = (max, Math.Max(0, Math.Min(cur, max)));
        UpdateDisplay();
    }

    protected override void OnCreate() => UpdateDisplay();

    private void UpdateDisplay()
    {
        m_Slider.Fill = (float)Progress;
        if (m_Text != null)
        {
            string amount = m_blPercent
                ? StringHelper.PercentDecimalDigits(Progress, 2)
                : $"{StringHelper.GroupSeparator(m_nCur)} / {StringHelper.GroupSeparator(m_nMax)}";
            m_Text.Text = CLocalization.Format(m_strFormat, amount);
        }
    }
}
