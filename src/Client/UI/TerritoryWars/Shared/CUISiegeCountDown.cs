namespace Tiv;

/// <summary>Large figures that count the last seconds before a war begins.</summary>
[Window(UI_UID.SiegeCountDown, "UI/UI_FX_CountDown", Layer.Effect)]
internal sealed class CUISiegeCountDown : CUIWindow
{
    private const int COUNT_DOWN_READY = 11;
    private const int Orange = 3;
    private static readonly Color s_orange = new(0.93f, 0.4f, 0.16f);

    [Widget] private Picture m_imgCircle = null!;
    [Widget] private Label m_txtCount = null!;
    [Widget] private Node m_goStart = null!;

    public CUISiegeCountDown() => (m_blUseEscape, m_blCloseDestroy) = (false, true);

    /// <summary>Starts the countdown. The figures only appear in the last ten seconds.</summary>
    public static void Begin(long count)
    {
        CUIManager.s_Instance.GetCreateWindow<CUISiegeCountDown>()?.StartCountDown(count);
        if (CMapManager.HasInstance)
        {
            CMapManager.s_Instance.SetActiveBGM(1);
        }
    }

    public void StartCountDown(long count)
    {
        StopRoutines();
        m_txtCount.Node.ActiveSelf = m_imgCircle.Node.ActiveSelf = m_goStart.ActiveSelf = false;
        StartRoutine(Count(GameTimer.GetServerTime() + count));
    }

    /// <param name="end">The server time at which the war begins. Slow frames therefore don't delay the end of the countdown.</param>
    private System.Collections.IEnumerator Count(long end)
    {
        while (GameTimer.GetEndRemainTime(end) >= COUNT_DOWN_READY)
        {
            yield return null;
        }
        m_txtCount.Node.ActiveSelf = m_imgCircle.Node.ActiveSelf = true;
        long shown = 0;
        while (GameTimer.GetEndRemainTime(end) is > 0 and var left && CMapManager.Rules.IsWar)
        {
            if (left != shown)
            {
                shown = left;
                m_txtCount.Text = StringHelper.GroupSeparator(left);
                if (left <= Orange)
                {
                    m_txtCount.Color = m_imgCircle.Color = s_orange;
                }
                m_txtCount.Node.Get<Tween>()?.Restart();
            }
            yield return null;
        }
        m_txtCount.Node.ActiveSelf = m_imgCircle.Node.ActiveSelf = false;
        m_goStart.ActiveSelf = true;
        yield return Wait.Seconds(1);
        Close();
    }
}
