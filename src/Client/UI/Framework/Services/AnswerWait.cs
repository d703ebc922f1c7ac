namespace Tiv;

/// <summary>A window waits for an answer, and everybody sees it. Without one the wait ends by itself.</summary>
/// <param name="gaveUp">Called when no answer came.</param>
internal sealed class AnswerWait(Component window, Action? gaveUp = null)
{
    private const float Longest = 10;

    public bool Waits { get; private set; }

    public void Begin()
    {
        End();
        CLoading.Circle = Waits = true;
        window.CallAfter(Longest, GiveUp);
    }

    public void End()
    {
        if (Waits)
        {
            window.CancelCalls(GiveUp);
            CLoading.Circle = Waits = false;
        }
    }

    /// <summary>Whatever the window still meant to do with the answer is over, too.</summary>
    private void GiveUp()
    {
        End();
        CNotice.Show(CLocalization.GetSysValue(CLocalization.SYS_KEY_TYPE.MsgNoAnswer));
        window.StopRoutines();
        gaveUp?.Invoke();
    }
}
