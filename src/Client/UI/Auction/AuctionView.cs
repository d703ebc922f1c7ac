namespace Tiv;

/// <summary>A page of the auction. Only one request for a list waits for its turn; a page asks until it was taken.</summary>
internal abstract class AuctionView : CUIGroupView
{
    private Func<bool>? _wish;
    private AnswerWait? _wait;

    protected static CNetHandler Net => CNetHandler.s_Instance;
    protected static CNetData Data => CNetData.s_Instance;
    protected CUIAuctionWindow Window => Node.GetAbove<CUIAuctionWindow>()!;

    /// <summary>A later wish takes the place of one that still waits.</summary>
    protected void Ask(Func<bool> request) => _wish = request() ? null : request;

    /// <summary>Shows that an answer is awaited until <see cref="EndWait"/>.</summary>
    protected void AskAndWait(Func<bool> request)
    {
        (_wait ??= new AnswerWait(this)).Begin();
        Ask(request);
    }

    protected void EndWait() => _wait?.End();

    protected override void OnFrame()
    {
        if (_wish is { } wish)
        {
            Ask(wish);
        }
    }

    protected override void OnHidden()
    {
        _wish = null;
        EndWait();
    }

    /// <summary>One after another; the first that fails ends it.</summary>
    protected void SendAll(IEnumerable<long> offers, CNetHandler.EAuctionAct act, Action<long> send)
    {
        var left = new Queue<long>(offers);
        Next();

        void Next()
        {
            if (left.TryDequeue(out long offer))
            {
                Net.AuctionAnswered.Add(Answered);
                send(offer);
            }
        }

        void Answered((bool World, CNetHandler.EAuctionAct Act, int Result) answer)
        {
            if (answer.Act != act)
            {
                return;
            }
            Net.AuctionAnswered.Remove(Answered);
            if (answer.Result == 0 && this != null && IsVisible)
            {
                Next();
            }
        }
    }
}
