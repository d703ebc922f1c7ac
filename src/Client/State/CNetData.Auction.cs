namespace Tiv;

/// <summary>The auction of this world and the cross-world auction. They share the list that is being shown.</summary>
internal sealed partial class CNetData
{
    private readonly Stack<AuctionPage> _auctionPages = [];

    /// <summary>0 shows this world's auction, 1 the cross-world one.</summary>
    public int AuctionType { get; set; }

    public StAuctionListOption m_auctionOption;
    public List<CAuctionData> m_currAuctionList { get; } = [];
    public List<CAuctionData> m_lastAuctionList { get; } = [];

    /// <summary>Offers selected to be bought together.</summary>
    public List<CAuctionData> m_batchAuctionList { get; } = [];
    public EAuctionListType m_currListType { get; set; }

    // The list that was shown last.
    public EAuctionListType m_eAuctionLastListType { get; set; }
    public int m_nAuctionLastMainCategory { get; set; }
    public int m_nAuctionLastSubCategory { get; set; }
    public uint m_nAuctionLastItemIndex { get; set; }
    public int m_nAuctionLastEnchantLevel { get; set; }
    public double m_dAuctionLastScrollPos { get; set; }

    // The player's own offers, sales to collect, and past sales.
    public List<CMyAuctionData> m_currAuctionSellList { get; } = [];
    public List<CMyAuctionData> m_currAuctionCompleteList { get; } = [];
    public List<CMyAuctionData> m_currAuctionRecordList { get; } = [];
    public List<CMyAuctionData> m_currWorldAuctionSellList { get; } = [];
    public List<CMyAuctionData> m_currWorldAuctionCompleteList { get; } = [];
    public List<CMyAuctionData> m_currWorldAuctionRecordList { get; } = [];

    public int m_nAuctionLevel { get; set; }
    public int m_nAuctionBuyCount { get; set; }
    public int m_nWorldAuctionBuyCount { get; set; }

    public int AuctionPages => _auctionPages.Count;

    /// <summary>The page where going back ends.</summary>
    public AuctionPage? FirstAuctionPage => _auctionPages.LastOrDefault();

    public void PushAuctionStack(EAuctionListType type, List<CAuctionData> list, double scroll) =>
        _auctionPages.Push(new AuctionPage(type, list, scroll, m_auctionOption));
    public AuctionPage? PopAuctionStack() => _auctionPages.TryPop(out AuctionPage? page) ? page : null;
    public void ClearAuctionStack() => _auctionPages.Clear();

    public void RemoveAuctionOffer(long uid)
    {
        if (m_currAuctionList.RemoveAll(offer => offer.lAuctionUID == uid) > 0)
        {
            AgeAuctionPages();
        }
    }

    /// <summary>Marks the former pages as out of date, as their numbers have changed.</summary>
    public void AgeAuctionPages()
    {
        foreach (AuctionPage page in _auctionPages)
        {
            page.IsOld = true;
        }
    }

    public enum EAuctionState { AUCTION_STATE_WAIT, AUCTION_STATE_REGISTERED, AUCTION_STATE_TIMEOUT, AUCTION_STATE_COMPLETED }

    public enum EAuctionMyListType { AMLT_ALL, AMLT_SELL, AMLT_FAIL }

    public sealed record AuctionPage(EAuctionListType Type, List<CAuctionData> List, double Scroll, StAuctionListOption Filter)
    {
        /// <summary>True if an offer counted here is gone, so that number and lowest price have to be asked for again.</summary>
        public bool IsOld { get; set; }
    }
}
