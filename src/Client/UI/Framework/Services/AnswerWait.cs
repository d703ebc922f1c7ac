using R3;

namespace Tiv;

/// <summary>Shows the waiting sign while a window waits for the server. It ends when the answer comes, when no answer will come, or when the window is destroyed.</summary>
internal sealed class AnswerWait
{
    private readonly Component _window;
    private readonly Action? _gaveUp;
    private OpenRequest? _request;

    /// <param name="gaveUp">Called if no answer comes.</param>
    public AnswerWait(Component window, Action? gaveUp = null)
    {
        (_window, _gaveUp) = (window, gaveUp);
        Disposable.Create(End).EndWith(window); // a destroyed window can't use the answer
    }

    public bool Waits => _request is { IsUnderWay: true };

    /// <summary>The request was sent. Without an answer, the client can't know whether it has arrived.</summary>
    public bool WentOut => _request != null;

    /// <summary>Waits for the answer to one request. The wait then ends by itself.</summary>
    public void For(Action ask)
    {
        End();
        Await(CNetHandler.s_Instance.Watch(ask));
    }

    /// <summary>Waits during several requests, until <see cref="End"/>.</summary>
    /// <param name="had">What the character owned before the first of them, if they may cost something.</param>
    public void Begin(Belongings? had = null)
    {
        End();
        Await(CNetHandler.s_Instance.Hold(had));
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
            End(); // the window was closed before it sent the request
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

    /// <summary>Stops the window's routines, which were waiting for the answer.</summary>
    private void GiveUp()
    {
        if (_window.Alive() is { } waiting)
        {
            waiting.StopRoutines();
            _gaveUp?.Invoke();
        }
    }
}
