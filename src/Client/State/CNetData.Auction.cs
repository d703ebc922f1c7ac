namespace Tiv;

/// <summary>The two markets: the world's own and the one of all worlds. They share the list that is looked at.</summary>
internal sealed partial class CNetData
{
    private readonly Stack<AuctionPage> _auctionPages = [];

    /// <summary>0 shows the world's own market, 1 that of all worlds.</summary>
    public int AuctionType { get; set; }

    public StAuctionListOption m_auctionOption;
    public List<CAuctionData> m_currAuctionList { get; } = [];
    public List<CAuctionData> m_lastAuctionList { get; } = [];

    /// <summary>Chosen to be bought together.</summary>
    public List<CAuctionData> m_batchAuctionList { get; } = [];
    public EAuctionListType m_currListType { get; set; }

    // What was looked at last.
    public EAuctionListType m_eAuctionLastListType { get; set; }
    public int m_nAuctionLastMainCategory { get; set; }
    public int m_nAuctionLastSubCategory { get; set; }
    public uint m_nAuctionLastItemIndex { get; set; }
    public int m_nAuctionLastEnchantLevel { get; set; }
    public double m_dAuctionLastScrollPos { get; set; }

    // The player's own offers, sales to be settled, and those that were.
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

    /// <summary>Where the way back ends.</summary>
    public AuctionPage? FirstAuctionPage => _auctionPages.LastOrDefault();

    public void PushAuctionStack(EAuctionListType type, List<CAuctionData> list, double scroll) => _auctionPages.Push(new AuctionPage(type, list, scroll, m_auctionOption));
    public AuctionPage? PopAuctionStack() => _auctionPages.TryPop(out AuctionPage? page) ? page : null;
    public void ClearAuctionStack() => _auctionPages.Clear();

    public void RemoveAuctionOffer(long uid)
    {
        if (m_currAuctionList.RemoveAll(offer => offer.lAuctionUID == uid) > 0)
        {
            AgeAuctionPages();
        }
    }

    /// <summary>The pages that the player came from no longer count right.</summary>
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
        /// <summary>An offer that it counts has gone: number and lowest price have to be asked for again.</summary>
        public bool IsOld { get; set; }
    }
}
