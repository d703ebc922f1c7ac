namespace Tiv;

/// <summary>A window waits for the server, and everybody sees it. It ends with the answer, or when none will come.</summary>
/// <param name="gaveUp">Called when no answer came.</param>
internal sealed class AnswerWait(Component window, Action? gaveUp = null)
{
    private OpenRequest? _request;

    public bool Waits => _request is { IsUnderWay: true };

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
        request?.End();
    }

    private void Await(OpenRequest? request)
    {
        _request = request;
        if (request != null)
        {
            request.Cover(GiveUp);
        }
        else if (!CNetHandler.s_Instance.IsConnected)
        {
            GiveUp();
        }
    }

    /// <summary>Whatever the window still meant to do with the answer is over, too.</summary>
    private void GiveUp()
    {
        if (window.Alive() is { } waiting)
        {
            waiting.StopRoutines();
            gaveUp?.Invoke();
        }
    }
}
