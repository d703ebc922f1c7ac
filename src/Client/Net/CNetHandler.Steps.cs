namespace Tiv;

/// <summary>
/// The way into the world and back out of it goes step by step: sign-in, queue, characters, a map. Each step asks for one
/// answer that nothing goes on without. It is asked for anew whenever the line comes back, and given up with a word when
/// the server says nothing.
/// </summary>
internal sealed partial class CNetHandler
{
    private const float StepTime = 15;

    [Lasts(Life.Session)] private (int Request, Action Ask)? _step;
    [Lasts(Life.Session)] private double _stepEnd;

    /// <summary>The player is signed in again and no step was under way: whoever shows something that may have changed asks for it.</summary>
    public Signal LoggedInAgain { get; } = new();

    /// <summary>Begins a step. Routines may yield it: they go on once it was answered or given up.</summary>
    public WaitObject Step(int request, Action ask)
    {
        _step = (request, ask);
        AskForStep();
        return (WaitObject)Wait.Until(() => _step?.Request != request);
    }

    private void AskForStep()
    {
        _stepEnd = Clock.RealNow + StepTime;
        if (_step is { } step)
        {
            CoverStep(StepTime);
            step.Ask();
        }
    }

    private void EndStep(int answer)
    {
        if (_step is { } step && OpenRequests.AnswerTo(step.Request) == answer)
        {
            _step = null;
            CoverStep(0);
        }
    }

    /// <summary>While the line is down nobody can answer; that ends by itself or with the player's own word.</summary>
    private void WatchStep()
    {
        if (_step == null)
        {
            return;
        }
        if (Disconnected.Value || NetState != ENetState.Login)
        {
            _stepEnd = Clock.RealNow + StepTime;
        }
        else if (Clock.RealNow > _stepEnd)
        {
            _step = null;
            Troubled.Raise(new NetTrouble(ENetTrouble.Disconnected));
        }
    }

    /// <summary>A server that never says whether it lets us in is as good as none.</summary>
    private void EndLogin()
    {
        if (CurrConnector is { } silent)
        {
            Abandon(silent);
        }
    }

    /// <summary>A loading picture says enough.</summary>
    private static void CoverStep(float time)
    {
        if (!CLoading.Background)
        {
            CLoading.SetCircleTime(time);
        }
    }

    /// <summary>The line is back. Whoever was leaving the world needs no place in it.</summary>
    private void ComeBack()
    {
        if (_step?.Request != Protocol.CS_USER_GOTO_LOGINSVR_REQ)
        {
            GoOn();
        }
        if (_step != null)
        {
            AskForStep();
        }
        else if (Journey is Journey.Nowhere)
        {
            LoggedInAgain.Raise();
        }
    }
}
