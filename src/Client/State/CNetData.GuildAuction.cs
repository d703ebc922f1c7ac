namespace Tiv;

internal sealed partial class CNetData
{
    public List<GuildAuctionLog> m_listGuildAuctionLog { get; } = [];

    /// <summary>The complete history, as last received. The window uses it if the server refuses to send it again so soon.</summary>
    public List<GuildAuctionLog> m_listGuildAuctionLogTemp { get; } = [];

    /// <summary>When the history was last requested. That is possible once a minute, for all windows together.</summary>
    public long GuildAuctionHistoryAsked { get; set; }

    public List<GuildAuctionInfo> m_listGuildAuctionInfo { get; } = [];

    public bool IsBeingGuildAuction() =>
        m_listGuildAuctionInfo.Exists(auction => State(auction) == E_GuildAuctionState.e_GuildAuctionState_Start);

    /// <summary>Sorts the items being sold first, then the past ones, then the coming ones by time, grade and kind.</summary>
    public void SortGuildAucitonList()
    {
        GuildAuctionInfo[] sorted =
        [
            .. m_listGuildAuctionInfo.OrderBy(Rank)
                .ThenBy(auction => Rank(auction) < 2 ? 0 : auction.m_tRegistTime)
                .ThenBy(auction => Rank(auction) == 2 ? (int)CGameUtility.GetItemGrade((uint)auction.m_nItemIdx) : 0)
                .ThenBy(auction => Rank(auction) == 2 ? auction.m_nItemIdx : 0),
        ];
        m_listGuildAuctionInfo.Clear();
        m_listGuildAuctionInfo.AddRange(sorted);
    }

    private static E_GuildAuctionState State(GuildAuctionInfo auction) => (E_GuildAuctionState)auction.m_byState;

    private static int Rank(GuildAuctionInfo auction) => State(auction) switch
    {
        E_GuildAuctionState.e_GuildAuctionState_Start => 0,
        E_GuildAuctionState.e_GuildAuctionState_End => 1,
        E_GuildAuctionState.e_GuildAuctionState_Ready => 2,
        _ => 3,
    };
}
