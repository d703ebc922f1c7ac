namespace Tiv;

/// <summary>
/// Sends requests. Those with an answer aren't repeated until it has come. They count as deals, which may cost the player
/// something, unless sent with <see cref="Ask(CNetMsg, object?)"/>.
/// </summary>
internal sealed partial class CNetHandler
{
    [Lasts(Life.Program)] private readonly OpenRequests _requests = new();

    /// <summary>Raised with the number of a request that wasn't sent, because the same one is waiting for its answer.</summary>
    public static Signal<int> Repeated { get; } = new();

    /// <summary>Raised with each question that goes out, or would go out if there were a line.</summary>
    public Signal<OpenRequest> Questioned { get; } = new() { IsQuiet = true };

    /// <summary>True while any answer is awaited.</summary>
    public bool IsAwaiting => !_requests.IsEmpty;

    /// <summary>True while a request sent in that frame or later has no answer.</summary>
    public bool IsAwaitingSince(int frame) => _requests.AnySince(frame);

    /// <summary>The last request that was sent.</summary>
    [Lasts(Life.Program)] private OpenRequest? _sent;

    /// <summary>The request whose answer is being read.</summary>
    [Lasts(Life.Program)] private OpenRequest? _answered;

    /// <summary>An empty request, whose fields are added by the caller.</summary>
    public CNetMsg FreeSendMsg(int id)
    {
        CNetMsg msg = m_queSendMsgPool.Take();
        msg.SetHeader(id);
        return msg;
    }

    /// <summary>Sends a request. If a click in a window has caused it, no other button can be pressed until the answer comes.</summary>
    /// <param name="about">Data that the answer doesn't repeat; the method that reads the answer gets it with <see cref="Asked{T}"/>.</param>
    public void Send(CNetMsg msg, object? about = null) => Send(msg, about, takes: true);

    /// <summary>Sends a question. Losing its answer can't cost the player anything.</summary>
    private void Ask(CNetMsg msg, object? about = null) => Send(msg, about, takes: false);

    private void Send(CNetMsg msg, object? about, bool takes)
    {
        if (!takes && OpenRequests.AnswerTo(msg.MsgID) != 0)
        {
            Questioned.Raise(new OpenRequest(msg.MsgID, Fields(msg).ToArray(), about, null));
        }
        IsDropped = !IsConnected;
        if (IsDropped)
        {
            GiveUpHeld();
            if (takes && CLoading.IsPressed)
            {
                TellNoAnswer();
            }
        }
        else if (IsNew(msg.MsgID, Fields(msg), about, takes))
        {
            CurrConnector!.Send(msg);
            if (takes && CLoading.IsPressed)
            {
                CNotice.ForgetRefusal();
                _sent?.Cover();
            }
        }
        RestoreSendMsg(msg);
    }

    /// <summary>Sends a request and blocks all buttons until the answer comes.</summary>
    private void SendAndWait(CNetMsg msg, object? about = null)
    {
        _sent = null;
        Send(msg, about);
        Cover(_sent);
    }

    /// <summary>Sends a message that may be repeated before an answer, such as a movement or an attack.</summary>
    private void Report(CNetMsg msg)
    {
        if (IsConnected)
        {
            CurrConnector!.Send(msg);
        }
        RestoreSendMsg(msg);
    }

    /// <summary>True if the last request wasn't sent, because there is no connection.</summary>
    [field: Lasts(Life.Program)] public bool IsDropped { get; private set; }

    /// <summary>Runs the action and returns the request that it has sent; null if it sent none.</summary>
    public OpenRequest? Watch(Action ask)
    {
        (_sent, IsDropped) = (null, false);
        ask();
        return _sent;
    }

    /// <summary>Runs the action and blocks all buttons until its request is answered.</summary>
    public void AskAndWait(Action ask) => Cover(Watch(ask));

    /// <summary>
    /// Sends the next request of a series, such as an automatic run. A series is one deal: after a lost line, the player reads what
    /// has come of it since its first request.
    /// </summary>
    /// <param name="first">The first request of the series; null before it.</param>
    public OpenRequest? WatchNext(ref OpenRequest? first, Action ask)
    {
        OpenRequest? request = Watch(ask);
        first ??= request;
        request?.Continue(first!);
        return request;
    }

    private void AskAndWait(CNetMsg msg) => AskAndWait(() => Ask(msg));

    private void Cover(OpenRequest? request)
    {
        if (request != null)
        {
            request.Cover();
        }
        else if (IsDropped)
        {
            TellNoAnswer();
        }
    }

    /// <summary>Begins to wait for several requests in turn. The caller has to end this.</summary>
    /// <param name="had">What the character owned before the first of them, if they may cost something.</param>
    public OpenRequest Hold(Belongings? had = null) => _requests.Add(0, [], null, had);

    /// <summary>The data that was kept for the request whose answer is being read; null if the message isn't an answer.</summary>
    private T? Asked<T>() => _answered?.About is T about ? about : default;

    /// <summary>True if the present message answers a request, false if the server sent it by itself.</summary>
    public bool WasAsked => _answered != null;

    /// <summary>True while such a request waits for its answer.</summary>
    private bool IsAsked(int id) => _requests.Any(id);

    /// <summary>Keeps the request waiting, as its answer continues in the next message.</summary>
    private void KeepAsked()
    {
        if (_answered is { } request)
        {
            _requests.Return(request);
            _answered = null;
        }
    }

    /// <summary>False if the same request is already waiting for its answer.</summary>
    private bool IsNew(int id, ReadOnlySpan<byte> fields, object? about, bool takes)
    {
        if (Redraw.IsDrawing)
        {
            // each answer would draw the window again, without end
            Logger.Error($"{Protocol.Name(id)} goes out with each drawing of a window.");
        }
        if (OpenRequests.AnswerTo(id) == 0)
        {
            _sent = null;
            return true;
        }
        _sent = _requests.Find(id, fields);
        if (_sent != null)
        {
            Repeated.Raise(id);
            return false;
        }
        _sent = _requests.Add(id, fields, about, takes ? Belongings.Now() : null);
        return true;
    }

    private static ReadOnlySpan<byte> Fields(CNetMsg msg) =>
        msg.GetBuffer(out ushort size).AsSpan(PGNG.PACKET_HEADER_LENGTH, size - PGNG.PACKET_HEADER_LENGTH);
}
