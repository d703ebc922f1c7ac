namespace Tiv;

/// <summary>What the auction window went through, so that it can go back.</summary>
internal sealed partial class CNetData
{
    private readonly Stack<AuctionPage> _auctionPages = [];

    public StAuctionListOption m_auctionOption;
    public List<CAuctionData> m_currAuctionList { get; } = [];

    public int AuctionPages => _auctionPages.Count;

    public void PushAuctionStack(EAuctionListType type, List<CAuctionData> list, double scroll) => _auctionPages.Push(new AuctionPage(type, list, scroll));
    public AuctionPage? PopAuctionStack() => _auctionPages.TryPop(out AuctionPage? page) ? page : null;
    public void ClearAuctionStack() => _auctionPages.Clear();

    public sealed record AuctionPage(EAuctionListType Type, List<CAuctionData> List, double Scroll);
}
