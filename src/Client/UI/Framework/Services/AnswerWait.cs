using R3;

namespace Tiv;

/// <summary>A window waits for the server, and everybody sees it. It ends with the answer, when none will come, or with the window.</summary>
internal sealed class AnswerWait
{
    private readonly Component _window;
    private readonly Action? _gaveUp;
    private OpenRequest? _request;

    /// <param name="gaveUp">Called when no answer came.</param>
    public AnswerWait(Component window, Action? gaveUp = null)
    {
        (_window, _gaveUp) = (window, gaveUp);
        Disposable.Create(End).EndWith(window); // nobody there would hear the answer
    }

    public bool Waits => _request is { IsUnderWay: true };

    /// <summary>The question has left this computer: without an answer nobody here knows whether it arrived.</summary>
    public bool WentOut => _request != null;

    /// <summary>One question; nothing has to be ended.</summary>
    public void For(Action ask)
    {
        End();
        Await(CNetHandler.s_Instance.Watch(ask));
    }

    /// <summary>Several questions in turn, until <see cref="End"/>.</summary>
    public void Begin()
    {
        End();
        Await(CNetHandler.s_Instance.Hold());
    }

    public void End()
    {
        (OpenRequest? request, _request) = (_request, null);
        request?.Leave();
    }

    private void Await(OpenRequest? request)
    {
        _request = request;
        if (_window.Alive() == null)
        {
            End(); // its question was answered after it had closed
        }
        else if (request != null)
        {
            request.Cover(GiveUp);
        }
        else if (CNetHandler.s_Instance.IsDropped)
        {
            CNetHandler.TellNoAnswer();
            GiveUp();
        }
    }

    /// <summary>Whatever the window still meant to do with the answer is over, too.</summary>
    private void GiveUp()
    {
        if (_window.Alive() is { } waiting)
        {
            waiting.StopRoutines();
            _gaveUp?.Invoke();
        }
    }
}
