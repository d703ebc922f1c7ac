namespace Tiv;

/// <summary>The screen of the first start, shown while the game's pictures and sounds are being made.</summary>
[Lasts(Life.Program)]
internal sealed class CFirstStart : CUIBase
{
    private const float Smoothness = 3;

    private static volatile Tuple<CLocalization.SYS_KEY_TYPE, float> s_state = new(CLocalization.SYS_KEY_TYPE.MakingWorld, 0);

    private Label m_ProgressText = null!;
    private Picture m_ProgressBar = null!;

    /// <summary>Sets the progress to show. May be called on any thread.</summary>
    public static void Report(CLocalization.SYS_KEY_TYPE what, double share) => s_state = new(what, (float)share);

    protected override void OnCreate() => m_ProgressBar.Fill = 0;

    protected override void OnFrame()
    {
        (CLocalization.SYS_KEY_TYPE what, float share) = s_state;
        m_ProgressText.Text = CLocalization.GetSysValue(what);
        m_ProgressBar.Fill += (share - m_ProgressBar.Fill) * Math.Min(1, Clock.Delta * Smoothness);
    }
}
