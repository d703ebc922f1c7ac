namespace Tiv;

/// <summary>A page of the auction. Only one list request can wait at a time, so a page repeats its request until it is accepted.</summary>
internal abstract class AuctionView : CUIGroupView
{
    private Func<bool>? _wish;
    private readonly AnswerWait _wait;

    // Offers for which a request is still to be sent.
    private Queue<long> _left = [];
    private CNetHandler.EAuctionAct _act;
    private Action<long>? _send;
    private OpenRequest? _first;

    protected AuctionView() => _wait = new AnswerWait(this);

    protected static CNetHandler Net => CNetHandler.s_Instance;
    protected static CNetData Data => CNetData.s_Instance;
    protected CUIAuctionWindow Window => Node.GetAbove<CUIAuctionWindow>()!;

    /// <summary>Sends the request as soon as it can go out. A later request replaces one that still waits.</summary>
    protected void Ask(Func<bool> request) => _wish = request() ? null : request;

    /// <summary>Forgets a request that still waits for its turn.</summary>
    protected void StopAsking() => _wish = null;

    /// <summary>Shows that an answer is awaited until <see cref="EndWait"/>.</summary>
    protected void AskAndWait(Func<bool> request)
    {
        _wait.Begin();
        Ask(request);
    }

    protected void EndWait() => _wait.End();

    /// <summary>True while the list is on its way, so that nothing can be said about its rows yet.</summary>
    protected bool Waits => _wait.Waits;

    protected override void UIInitial()
    {
        base.UIInitial();
        this.Hear(Net.AuctionAnswered, OnAnswered);
    }

    protected override void OnFrame()
    {
        if (Net.Disconnected.Value)
        {
            _left.Clear(); // the line is lost: no answer will come, and later answers belong to other requests
        }
        if (_wish is { } wish)
        {
            Ask(wish);
        }
    }

    protected override void OnHidden()
    {
        _wish = null;
        _left.Clear();
        EndWait();
    }

    /// <summary>Sends one request after another, and stops at the first failure.</summary>
    protected void SendAll(IEnumerable<long> offers, CNetHandler.EAuctionAct act, Action<long> send)
    {
        _left = new Queue<long>(offers);
        _act = act;
        _send = send;
        _first = null;
        SendNext();
    }

    private void SendNext()
    {
        if (_left.TryDequeue(out long offer))
        {
            Net.WatchNext(ref _first, () => _send!(offer));
        }
    }

    private void OnAnswered((bool World, CNetHandler.EAuctionAct Act, Protocol.ErrorCode Result) answer)
    {
        if (answer.Act != _act)
        {
            return;
        }
        if (answer.Result != 0)
        {
            _left.Clear();
        }
        SendNext();
    }
}
