/*
 * A press starts a routine that waits HOLD_TIME, fills the bar over PROGRESS_TIME and then invokes
 * LongClicked. A release, or a change of Disabled, stops the routine and empties the bar. With the
 * default times a long click takes about 1.2 seconds.
 */
using System.Collections;

namespace Tiv;

/// <summary>Turns a long press into a long click, and shows a bar that fills meanwhile.</summary>
internal sealed class CUISlotEvent : CUIBase
{
    [Widget] private Picture m_ProgressBar = null!;
    private bool m_blDisabled;
    private Routine? m_ProgressBarRoutine;

    public float HOLD_TIME { get; set; } = 0.2f;
    public float PROGRESS_TIME { get; set; } = 1;
    public Action? LongClicked { get; set; }

    public bool Disabled
    {
        get => m_blDisabled;
        set
        {
            // Setting the value it already has leaves a running press alone; only a real change
            // cancels it.
            if (m_blDisabled != value)
            {
                m_blDisabled = value;
                OnProgressBarStop();
            }
        }
    }

    public void OnPointerDown()
    {
        if (!m_blDisabled)
        {
            m_ProgressBarRoutine = StartRoutine(OnProgressBarStart());
        }
    }

    public void OnPointerUp() => OnProgressBarStop();

    protected override void OnCreate() => ShowProgress(0);

    private IEnumerator OnProgressBarStart()
    {
        yield return Wait.Seconds(HOLD_TIME);
        for (float held = 0; held < PROGRESS_TIME; held += GameTimer.DeltaTime)
        {
            ShowProgress(held / PROGRESS_TIME);
            yield return null;
        }
        ShowProgress(0);
        LongClicked?.Invoke();
    }

    private void OnProgressBarStop()
    {
        StopRoutine(m_ProgressBarRoutine);
        ShowProgress(0);
    }

    private void ShowProgress(float share)
    {
        m_ProgressBar.Fill = share;
        // An empty bar is hidden, so the first pass of the loop, with held at 0, shows nothing
        // yet.
        m_ProgressBar.Node.ActiveSelf = share > 0;
    }
}
