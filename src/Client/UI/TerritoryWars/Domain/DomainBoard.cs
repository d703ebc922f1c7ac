using static Tiv.CNetData.CDomainInfo.E_DOMAIN_STATUS;
using static Tiv.CNetData.CDomainInfo.EBidState;

namespace Tiv;

/// <summary>The rules for bids on domains, without any user interface or network.</summary>
internal static class DomainBoard
{
    /// <summary>False for domains where no boat can land yet. Nobody can bid for them.</summary>
    public static bool IsOpen(int domain) => CGameTable.m_mapDataDomain.TryGet((uint)domain, out var row) && row.DomainRespawn1 != 0;

    /// <summary>The state of the guild's bid, and the keys for the button to bid: its text, and why it is off, which is null if it is on.</summary>
    public static (CUIBattleBidView.EBidState State, string Caption, string? WhyNot) Judge(
        CNetData.CDomainInfo.E_DOMAIN_STATUS phase, CNetData.CDomainInfo.EBidState mine)
    {
        CUIBattleBidView.EBidState state = (phase, mine) switch
        {
            (DOMAIN_WAR_END, _) => CUIBattleBidView.EBidState.E_BidNone,
            (_, E_BidSuccess) => CUIBattleBidView.EBidState.E_BidSuccess,
            (_, E_BidFail) => CUIBattleBidView.EBidState.E_BidFail,
            _ => CUIBattleBidView.EBidState.E_BidNone,
        };
        return (phase, mine) switch
        {
            (DOMAIN_BID_START, E_BidSuccess) => (state, "Text_DomainASuccessBid", "Need_NoBidWon"),
            (DOMAIN_BID_START, E_BidFail) => (state, "Text_DomainBid", "Need_NotOutbid"),
            (DOMAIN_BID_START, _) => (state, "Text_DomainBattleExcuteBid", null),
            (DOMAIN_WAR_START, _) => (state, "Text_DomainBattleBeing", "ERR_DOMIAN_INVALID_BID_TIME_OVER"),
            _ => (state, "Text_DomainNotTimeBid", "ERR_NO_BID_TIME"),
        };
    }

    /// <summary>Key of the text on a domain's row. Only the guild master sees a bid that hasn't won.</summary>
    public static string Badge(CNetData.CDomainInfo domain, string guild, bool master) =>
        domain.m_chOwnerGuildName.Length > 0 && domain.m_chOwnerGuildName == guild ? "Text_UnderOccupation"
        : domain.m_eDomainBattleState == DOMAIN_WAR_END ? ""
        : domain.m_eMyBidState switch
        {
            E_BidSuccess => "Text_DomainASuccessBid",
            E_BidOnGoing when master => "Text_DomainStateBidingInProgress",
            E_BidFail when master => "Text_DomainAFailedBid",
            _ => "",
        };

    /// <summary>The lowest bid that would win a place in the fight. The guild that holds the domain has one of the places already.</summary>
    public static long LeastToWin(CNetData.CDomainInfo domain, int places, long opening)
    {
        List<CNetData.SDomainBidRanking> bids = domain.m_listDomainBattleRanking;
        bool held = domain.m_nOwnerGuildMark != 0;
        int last = held && bids.Count > places ? places - 2 : bids.Count - 1;
        bool full = held ? bids.Count == places - 1 || bids.Count > places : bids.Count >= places;
        return domain.m_eDomainBattleState != DOMAIN_WAR_END && full && last >= 0 ? bids[last].m_lBidMoney + 1 : opening;
    }
}
