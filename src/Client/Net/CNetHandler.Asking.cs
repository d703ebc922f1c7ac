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

    /// <summary>An empty request. Add its fields in wire order, then <see cref="Send(CNetMsg, object?)"/> it.</summary>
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

    /// <summary>A request without fields.</summary>
    public void Send(int id, object? about = null) => Send(FreeSendMsg(id), about);

    /// <summary>A request of one number, in the width of its type.</summary>
    public void Send<T>(int id, T value, object? about = null) where T : unmanaged => Send(One(id, value), about);

    /// <summary>A request of several fields.</summary>
    private void Send(int id, IWireRecord fields) => Send(Written(id, fields));
    private void Ask(int id, IWireRecord fields) => Ask(Written(id, fields));

    private CNetMsg Written(int id, IWireRecord fields)
    {
        CNetMsg msg = FreeSendMsg(id);
        fields.Add(msg);
        return msg;
    }

    /// <summary>A mere question: nothing is lost with its answer.</summary>
    private void Ask(CNetMsg msg, object? about = null) => Send(msg, about, takes: false);
    private void Ask(int id, object? about = null) => Ask(FreeSendMsg(id), about);
    private void Ask<T>(int id, T value, object? about = null) where T : unmanaged => Ask(One(id, value), about);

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

    private void SendAndWait(int id) => SendAndWait(FreeSendMsg(id));

    private void SendAndWait<T>(int id, T value) where T : unmanaged => SendAndWait(One(id, value));

    /// <summary>A step, a blow, a click: it may go out again before the last one is answered.</summary>
    private void Report(CNetMsg msg)
    {
        if (IsConnected)
        {
            CurrConnector!.Send(msg);
        }
        RestoreSendMsg(msg);
    }

    private void SendMine(int id, params ReadOnlySpan<int> values) => Send(Mine(id, values));
    private void SendNumbers(int id, params ReadOnlySpan<int> values) => Send(Numbers(id, values));

    /// <summary>A request that names my character first.</summary>
    private CNetMsg Mine(int id, params ReadOnlySpan<int> values) => Numbers(id, [(int)NetData.MyPlayerID, .. values]);

    private CNetMsg Numbers(int id, params ReadOnlySpan<int> values)
    {
        CNetMsg msg = FreeSendMsg(id);
        foreach (int value in values)
        {
            msg.Add(value);
        }
        return msg;
    }

    private void SendText(int id, string text, uint width)
    {
        CNetMsg msg = FreeSendMsg(id);
        msg.Add(text, width);
        Send(msg);
    }

    private CNetMsg One<T>(int id, T value) where T : unmanaged
    {
        CNetMsg msg = FreeSendMsg(id);
        msg.Put(value);
        return msg;
    }

    /// <summary>A request of two fields, each in the width of its type.</summary>
    private CNetMsg Pair<TFirst, TSecond>(int id, TFirst first, TSecond second) where TFirst : unmanaged where TSecond : unmanaged
    {
        CNetMsg msg = FreeSendMsg(id);
        msg.Put(first);
        msg.Put(second);
        return msg;
    }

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
