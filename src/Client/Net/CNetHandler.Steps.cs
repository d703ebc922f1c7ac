namespace Tiv;

/// <summary>
/// The way into the world and back out of it goes step by step: sign-in, queue, characters, a map. Each step asks for one
/// answer that nothing goes on without. It is asked for anew whenever the line comes back, and given up with a word when
/// the server says nothing.
/// </summary>
internal sealed partial class CNetHandler
{
    private static readonly TimeSpan StepTime = TimeSpan.FromSeconds(15);

    [Lasts(Life.Session)] private (int Request, Action Ask)? _step;

    /// <summary>In real time, as servers answer, however fast the game's clock is.</summary>
    [Lasts(Life.Session)] private long _stepBegan;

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
        _stepBegan = GameTimer.Device.GetTimestamp();
        if (_step is { } step)
        {
            CoverStep((float)StepTime.TotalSeconds);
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
            _stepBegan = GameTimer.Device.GetTimestamp();
        }
        else if (GameTimer.Device.GetElapsedTime(_stepBegan) > StepTime)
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
