namespace Tiv;

/// <summary>
/// How requests go out. Whatever has an answer is sent once until the answer has come or the line is gone. It counts as a
/// deal, which may take something, unless it is a mere question (<see cref="Ask(CNetMsg, object?)"/>); what may go out as
/// often as it likes is a <see cref="Report(CNetMsg)"/>.
/// </summary>
internal sealed partial class CNetHandler
{
    [Lasts(Life.Program)] private readonly OpenRequests _requests = new();

    /// <summary>Tells the number of a request that stays here, because the same one is on its way.</summary>
    public static Signal<int> Repeated { get; } = new();

    /// <summary>Some answer is still to come.</summary>
    public bool IsAwaiting => !_requests.IsEmpty;

    /// <summary>Something that was asked in that frame or later has no answer yet.</summary>
    public bool IsAwaitingSince(int frame) => _requests.AnySince(frame);

    /// <summary>The request that went out last.</summary>
    [Lasts(Life.Program)] private OpenRequest? _sent;

    /// <summary>The request whose answer is being read.</summary>
    [Lasts(Life.Program)] private OpenRequest? _answered;

    /// <summary>A request with its fields in their order, to be <see cref="Send(CNetMsg, object?)">sent</see>.</summary>
    private CNetMsg Request(int id, params ReadOnlySpan<RequestField> fields)
    {
        CNetMsg msg = FreeSendMsg(id);
        foreach (RequestField field in fields)
        {
            field.Add(msg);
        }
        return msg;
    }

    /// <summary>An empty request, whose fields are added by hand.</summary>
    public CNetMsg FreeSendMsg(int id)
    {
        CNetMsg msg = m_queSendMsgPool.Take();
        msg.SetHeader(id);
        return msg;
    }

    /// <summary>
    /// Dropped while the connection is down, and whoever waits hears so at once. What a tap in a window has asked for covers
    /// everything until it is answered.
    /// </summary>
    /// <param name="about">What the answer doesn't say again; whoever reads it finds it as <see cref="Asked{T}"/>.</param>
    public void Send(CNetMsg msg, object? about = null) => Send(msg, about, takes: true);

    public void Send(int id, params ReadOnlySpan<RequestField> fields) => Send(Request(id, fields));

    /// <summary>A mere question: nothing is lost with its answer.</summary>
    private void Ask(CNetMsg msg, object? about = null) => Send(msg, about, takes: false);
    private void Ask(int id, params ReadOnlySpan<RequestField> fields) => Ask(Request(id, fields));

    private void Send(CNetMsg msg, object? about, bool takes)
    {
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

    /// <summary>Nothing else can be pressed until the answer comes.</summary>
    private void SendAndWait(CNetMsg msg, object? about = null)
    {
        _sent = null;
        Send(msg, about);
        Cover(_sent);
    }

    private void SendAndWait(int id, params ReadOnlySpan<RequestField> fields) => SendAndWait(Request(id, fields));

    /// <summary>A step, a blow, a click: it may go out again before the last one is answered.</summary>
    private void Report(CNetMsg msg)
    {
        if (IsConnected)
        {
            CurrConnector!.Send(msg);
        }
        RestoreSendMsg(msg);
    }

    private void Report(int id, params ReadOnlySpan<RequestField> fields) => Report(Request(id, fields));

    /// <summary>The last request stayed here, because there is no line.</summary>
    [field: Lasts(Life.Program)] public bool IsDropped { get; private set; }

    /// <summary>What is under way because of it; null when nothing went out.</summary>
    public OpenRequest? Watch(Action ask)
    {
        (_sent, IsDropped) = (null, false);
        ask();
        return _sent;
    }

    /// <summary>Nothing else can be pressed until it is answered.</summary>
    public void AskAndWait(Action ask) => Cover(Watch(ask));

    private void AskAndWait(int id) => AskAndWait(() => Ask(id));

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

    /// <summary>Something of several steps is awaited; whoever holds it ends it.</summary>
    public OpenRequest Hold() => _requests.Add(0, [], null, null);

    /// <summary>What was sent along with the request that is being answered; nothing when the server speaks unasked.</summary>
    private T? Asked<T>() => _answered?.About is T about ? about : default;

    /// <summary>The server answers; it doesn't speak by itself.</summary>
    public bool WasAsked => _answered != null;

    /// <summary>Such a request is on its way.</summary>
    private bool IsAsked(int id) => _requests.Any(id);

    /// <summary>The answer goes on with the next message.</summary>
    private void KeepAsked()
    {
        if (_answered is { } request)
        {
            _requests.Return(request);
            _answered = null;
        }
    }

    /// <summary>False when the same is on its way already.</summary>
    private bool IsNew(int id, ReadOnlySpan<byte> fields, object? about, bool takes)
    {
        if (News.IsDrawing)
        {
            Logger.Error($"{Protocol.Name(id)} goes out with each drawing of a window."); // and each answer has it drawn anew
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

    private static ReadOnlySpan<byte> Fields(CNetMsg msg) => msg.GetBuffer(out ushort size).AsSpan(PGNG.PACKET_HEADER_LENGTH, size - PGNG.PACKET_HEADER_LENGTH);
}
