namespace Tiv;

/// <summary>A window waits for an answer, and everybody sees it. Without one the wait ends by itself.</summary>
internal sealed class AnswerWait(Component window)
{
    private const float Longest = 10;
    private bool _waits;

    public void Begin()
    {
        End();
        CLoading.Circle = _waits = true;
        window.CallAfter(Longest, GiveUp);
    }

    public void End()
    {
        if (_waits)
        {
            window.CancelCalls(GiveUp);
            CLoading.Circle = _waits = false;
        }
    }

    /// <summary>Whatever the window still meant to do with the answer is over, too.</summary>
    private void GiveUp()
    {
        End();
        window.StopRoutines();
    }
}
