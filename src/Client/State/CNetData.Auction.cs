namespace Tiv;

/// <summary>The auction of this world and the cross-world auction. They share the page that is being shown.</summary>
internal sealed partial class CNetData
{
    /// <summary>0 shows this world's auction, 1 the cross-world one.</summary>
    public int AuctionType { get; set; }

    /// <summary>The page that is shown. It stays readable while another one is on its way.</summary>
    public AuctionPage AuctionPage { get; set; } = new(default);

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

    public enum EAuctionState { AUCTION_STATE_WAIT, AUCTION_STATE_REGISTERED, AUCTION_STATE_TIMEOUT, AUCTION_STATE_COMPLETED }

    public enum EAuctionMyListType { AMLT_ALL, AMLT_SELL, AMLT_FAIL }
}
