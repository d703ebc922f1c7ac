namespace Tiv;

/// <summary>
/// The steps into the world and out of it: login, queue, characters and map. Each step waits for one answer, and its request is
/// repeated after a lost connection.
/// </summary>
internal sealed partial class CNetHandler
{
    private static readonly TimeSpan s_stepTime = TimeSpan.FromSeconds(15);

    [Lasts(Life.Session)] private (int Request, Action Ask)? _step;

    /// <summary>In real time, because servers answer in real time even if the game's clock runs faster.</summary>
    [Lasts(Life.Session)] private long _stepBegan;

    /// <summary>Raised after a new login if no step was under way. Screens then ask again for what may have changed.</summary>
    public Signal LoggedInAgain { get; } = new();

    /// <summary>Begins a step. A routine can wait for the returned object until the step has been answered or given up.</summary>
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
            CoverStep((float)s_stepTime.TotalSeconds);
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

    /// <summary>Gives up a step after its time limit. While the connection is lost, the time doesn't run.</summary>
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
        else if (GameTimer.Device.GetElapsedTime(_stepBegan) > s_stepTime)
        {
            _step = null;
            Troubled.Raise(new NetTrouble(ENetTrouble.Disconnected));
        }
    }

    /// <summary>Gives up the connection if the server doesn't answer the login.</summary>
    private void EndLogin()
    {
        if (CurrConnector is { } silent)
        {
            Abandon(silent);
        }
    }

    /// <summary>Shows that the game is waiting, unless a loading screen does so already.</summary>
    private static void CoverStep(float time)
    {
        if (!CLoading.Background)
        {
            CLoading.SetCircleTime(time);
        }
    }

    /// <summary>Continues after a restored connection. A player who was leaving the world doesn't return to their place in it.</summary>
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
