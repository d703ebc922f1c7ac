using static Tiv.CNetData.EMyGuildBidState;
using static Tiv.CNetData.ESiegeWarfareProcessState;
using static Tiv.CUIBattleBidView.EBidState;

namespace Tiv;

/// <summary>The rules for bids on castles, without any user interface or network.</summary>
internal static class SiegeBids
{
    /// <summary>The state of the guild's bid, and the keys for the button to bid: its text, and why it is off, which is null if it is on.</summary>
    /// <param name="poor">True if the guild's contribution of this week is too low.</param>
    public static (CUIBattleBidView.EBidState State, string Caption, string? WhyNot) Judge(
        CNetData.ESiegeWarfareProcessState process, CNetData.EMyGuildBidState mine, bool poor)
    {
        CUIBattleBidView.EBidState state = (process, mine) switch
        {
            (e_None, _) => E_BidNone,
            (_, e_State_Fail) => E_BidFail,
            (_, e_State_In3rd) or (e_Bid_End, e_State_Owner) => E_BidSuccess,
            _ => E_BidNone,
        };
        return (process, mine) switch
        {
            (e_Bid_Going, e_State_Process or e_State_No_Bid) when poor => (state, "Text_SiegeBid_NotEnough", "Need_GuildContribution"),
            (e_Bid_Going, e_State_Process or e_State_No_Bid) => (state, "Text_DomainBidding", null),
            (e_Bid_Going, e_State_Owner) => (state, "Text_DomainBidding", "Need_NoCastle"),
            (e_Bid_Going, e_State_In3rd) => (state, "Text_DomainBidding", "Need_NoBidWon"),
            (e_Bid_Going, _) => (state, "Text_CantJoinUsSiegeWarfareBid", "Need_NotOutbid"),
            (e_Bid_End, _) => (state, "Text_SiegeWarBidEnd", "ERR_DOMIAN_INVALID_BID_TIME_OVER"),
            (e_WarStart, _) => (state, "Text_SiegeWarfareBeing", "ERR_DOMIAN_INVALID_BID_TIME_OVER"),
            _ => (state, "Text_CantJoinUsSiegeWarfareBid", "ERR_INVALID_DOMAIN_BID_START_TIME"),
        };
    }

    /// <summary>Key of the text on a castle's row. Only the guild master sees a bid that hasn't won.</summary>
    public static string Badge(CNetData.ESiegeWarfareProcessState process, CNetData.EMyGuildBidState mine, bool master) => mine switch
    {
        e_State_Owner => "Text_UnderOccupation",
        _ when process == e_None => "",
        e_State_In3rd => "Text_DomainASuccessBid",
        e_State_Process when master => "Text_DomainStateBidingInProgress",
        e_State_Fail when master => "Text_DomainAFailedBid",
        _ => "",
    };

    /// <summary>False for castles that nobody can bid for yet.</summary>
    public static bool IsOpen(int castle) => CGameTable.MapDataBattle.TryGet((uint)castle, out var row) && row.Siege_Open;

    /// <summary>The lowest and the highest possible bid. What the guild has bid before is paid already.</summary>
    public static (long Least, long Most) Limits(long myBid, long opening, long held, long limit) =>
        (Math.Min(myBid > 0 ? myBid + 1 : opening, limit), Math.Min(held + myBid, limit));
}
