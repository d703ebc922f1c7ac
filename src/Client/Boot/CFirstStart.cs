namespace Tiv;

/// <summary>The first screen, shown as soon as the window opens. If the game's pictures and sounds have to be made, it shows how far they are.</summary>
[Lasts(Life.Program)]
internal sealed class CFirstStart : CUIBase
{
    private const float Smoothness = 3;

    /// <summary>Null as long as nothing has to be made.</summary>
    private static volatile Tuple<CLocalization.SYS_KEY_TYPE, float>? s_state;

    private Node m_goMaking = null!;
    private Label m_ProgressText = null!;
    private Picture m_ProgressBar = null!;

    /// <summary>Sets the progress to show. May be called on any thread.</summary>
    public static void Report(CLocalization.SYS_KEY_TYPE what, double share) => s_state = new(what, (float)share);

    protected override void OnCreate()
    {
        m_goMaking.ActiveSelf = false;
        m_ProgressBar.Fill = 0;
    }

    protected override void OnFrame()
    {
        if (s_state is var (what, share))
        {
            m_goMaking.ActiveSelf = true;
            m_ProgressText.Text = CLocalization.GetSysValue(what);
            m_ProgressBar.Fill += (share - m_ProgressBar.Fill) * Math.Min(1, Clock.Delta * Smoothness);
        }
    }
}
