using static Tiv.CNetData.EMyGuildBidState;
using static Tiv.CNetData.ESiegeWarfareProcessState;
using static Tiv.CUIBattleBidView.EBidState;

namespace Tiv;

/// <summary>Rules of the board where guilds bid for castles: no widgets, no socket.</summary>
internal static class SiegeBids
{
    /// <summary>How my guild's bid stands, and what the button says.</summary>
    /// <param name="poor">My guild's contribution this week is too low.</param>
    public static (CUIBattleBidView.EBidState State, bool Open, string Caption) Judge(CNetData.ESiegeWarfareProcessState process, CNetData.EMyGuildBidState mine, bool poor)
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
            (e_Bid_Going, e_State_Process or e_State_No_Bid) => (state, !poor, poor ? "Text_SiegeBid_NotEnough" : "Text_DomainBidding"),
            (e_Bid_Going, not e_State_Fail) => (state, false, "Text_DomainBidding"),
            (e_Bid_End, _) => (state, false, "Text_SiegeWarBidEnd"),
            (e_WarStart, _) => (state, false, "Text_SiegeWarfareBeing"),
            _ => (state, false, "Text_CantJoinUsSiegeWarfareBid"),
        };
    }

    /// <summary>The badge of a castle's row. Only the master hears of a bid that hasn't won.</summary>
    public static string Badge(CNetData.ESiegeWarfareProcessState process, CNetData.EMyGuildBidState mine, bool master) => mine switch
    {
        e_State_Owner => "Text_UnderOccupation",
        _ when process == e_None => "",
        e_State_In3rd => "Text_DomainASuccessBid",
        e_State_Process when master => "Text_DomainStateBidingInProgress",
        e_State_Fail when master => "Text_DomainAFailedBid",
        _ => "",
    };

    /// <summary>There are castles that nobody can bid for yet.</summary>
    public static bool IsOpen(int castle) => CGameTable.MapDataBattle.TryGet((uint)castle, out var row) && row.Siege_Open;

    /// <summary>The least and the most that my guild can bid now. What it bid before is paid already.</summary>
    public static (long Least, long Most) Limits(long myBid, long opening, long held, long limit) =>
        (Math.Min(myBid > 0 ? myBid + 1 : opening, limit), Math.Min(held + myBid, limit));
}
