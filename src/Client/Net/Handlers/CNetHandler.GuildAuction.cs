/*
 * Requests guild auction data and actions, and keeps the lots in NetData.m_listGuildAuctionInfo in
 * step with the server's answers. The cs_ methods only send; the cached lots change when an sc_
 * handler receives an answer. Such a handler finds its lot by id, changes it in place and ends
 * with ShowAuction, which sorts the list and tells the listeners. If a message concerns a lot that
 * isn't cached, some handlers fall back on requesting the whole list. The history is cached apart
 * from the lots, in two lists.
 */
using static Tiv.CNetData;
using static Tiv.CNetData.E_GuildAuctionState;
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>The guild auction: items that the guild has won are sold to its members.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>True while items are being sold.</summary>
    public Signal<bool> GuildAuctionRuns { get; } = new();

    /// <summary>True if the server refused because the history was sent a moment ago; the known one is shown then.</summary>
    public Signal<bool> GuildAuctionLogTold { get; } = new();

    /// <summary>
    /// The values are cast to byte and sent in the log request, so their order is part of the
    /// protocol: all is 1, the player's own is 2.
    /// </summary>
    public enum E_GuildAuctionLog : byte
    {
        e_None,
        e_GuildAuctionLog_Search_All,
        e_GuildAuctionLog_Search_My,
    }

    public void cs_guildauction_list_req() => Ask(CS_GUILDAUCTION_LIST_REQ());
    public void cs_guildauction_ing_req() => Ask(CS_GUILDAUCTION_ING_REQ());
    public void cs_guildauction_bid_start_req(long lot) => Send(CS_GUILDAUCTION_BID_START_REQ(lot));
    public void cs_guildauction_take_passin_item_req(long lot) => Send(CS_GUILDAUCTION_TAKE_PASSIN_ITEM_REQ(lot));

    /// <summary>
    /// The choice is also kept with the request, as the answer doesn't say whose history it holds;
    /// the handler of the answer reads it back with Asked.
    /// </summary>
    public void cs_guildauction_log_list_req(E_GuildAuctionLog whose) =>
        Ask(CS_GUILDAUCTION_LOG_LIST_REQ((byte)whose), about: whose);

    public void cs_guildauction_bid_set_starcash_req(long lot, int price) =>
        Send(CS_GUILDAUCTION_BID_SET_STARCASH_REQ(lot, price));

    public void cs_guildauction_bid_req(int bid, long lot) => Send(CS_GUILDAUCTION_BID_REQ(bid, lot));

    [Answer(Protocol.SC_GUILDAUCTION_LIST_ACK)]
    private void sc_guildauction_list_ack(List<GuildAuctionInfo> guildAuctions)
    {
        NetData.m_listGuildAuctionInfo.Clear();
        NetData.m_listGuildAuctionInfo.AddRange(guildAuctions);
        ShowAuction();
    }

    [Answer(Protocol.SC_GUILDAUCTION_LOG_LIST_ACK)]
    private void sc_guildauction_log_list_ack(Protocol.ErrorCode result, List<GuildAuctionLog> guildAuctionLogs)
    {
        if (result == 0)
        {
            NetData.m_listGuildAuctionLog.Clear();
            NetData.m_listGuildAuctionLog.AddRange(guildAuctionLogs);
            // Only an unfiltered history is copied to the second list. A search for the player's
            // own entries replaces the first list and leaves the last full history untouched in
            // the second.
            if (Asked<E_GuildAuctionLog>() == E_GuildAuctionLog.e_GuildAuctionLog_Search_All)
            {
                NetData.m_listGuildAuctionLogTemp.Clear();
                NetData.m_listGuildAuctionLogTemp.AddRange(NetData.m_listGuildAuctionLog);
            }
        }
        else if (result != ERR_GUILD_AUCTION_LOG_COOL)
        {
            ServerErrorCode(result);
        }
        // Raised after each answer, so that listeners refresh on success too; only the refusal for
        // asking too soon gives true, and the lists are then as they were before.
        GuildAuctionLogTold.Raise(result == ERR_GUILD_AUCTION_LOG_COOL);
    }

    /// <summary>
    /// The message has just the id of the lot, not its contents, so the whole list is requested.
    /// </summary>
    [Answer(Protocol.SC_GUILDAUCTION_READY_ACK)]
    private void sc_guildAuction_ready_ack(long lot) => cs_guildauction_list_req();

    [Answer(Protocol.SC_GUILDAUCTION_BID_SET_STARCASH_ACK)]
    private void sc_guildauction_bid_set_starcash_ack(Protocol.ErrorCode result, int price, long uid)
    {
        if (!TellFailure(result))
        {
            if (Lot(uid) is { } lot)
            {
                lot.m_nStartBidCash = price;
                ShowAuction();
            }
        }
    }

    [Answer(Protocol.SC_GUILDAUCTION_BID_START_ACK)]
    private void sc_guildauction_bid_start_ack(Protocol.ErrorCode result, long uid, long at, int price, byte state)
    {
        if (TellFailure(result))
        {
            return;
        }
        CNotice.Show(CLocalization.GetValue("Text_GuildAuctionStartMsg"));
        // A known lot is updated from the message without another request. For an unknown one
        // there is nothing to update, so TellRunning reports the auction and fetches the list if
        // needed.
        if (Lot(uid) is { } lot)
        {
            lot.m_tRegistTime = at;
            lot.m_nStartBidCash = price;
            lot.m_byState = state;
            ShowAuction();
        }
        else
        {
            TellRunning();
        }
    }

    /// <summary>A bid of the player or of another member.</summary>
    [Answer(Protocol.SC_GUILDAUCTION_BID_ACK)]
    private void sc_guildauction_bid_ack(Protocol.ErrorCode result, int player,
        int job, [Sent(MAX_PLAYER_NAME_SIZE)] string name, int bid, long uid)
    {
        if (TellFailure(result))
        {
            return;
        }
        if (Lot(uid) is not { } lot)
        {
            return;
        }
        // Must be worked out before the next line overwrites the leading bidder. If the player is
        // 7 and leads, a bid by 9 gives true, and a higher bid by 7 gives false. If 9 leads, a bid
        // by 5 gives false, as the player had already lost the lead.
        bool outbid = lot.m_nPlayerID == NetData.MyPlayerID && player != NetData.MyPlayerID;
        lot.m_nPlayerID = player;
        lot.m_nBidMAX_PlayerClass = job;
        lot.m_strBidMAX_PlayerName = name;
        lot.m_nBidMAX_Cash = bid;
        lot.m_byState = (byte)e_GuildAuctionState_Start;
        if (player == NetData.MyPlayerID)
        {
            // Written for the player's own bids only, so it still holds the last of them after
            // someone else leads. The end of the auction relies on this to recognise a losing
            // bidder.
            lot.m_nMyBidCash = bid;
            CNotice.Log(CLocalization.Format("Text_GuildAuctionExecuteBid", ItemName(lot.m_nItemIdx), StringHelper.GroupSeparator(bid)));
        }
        else if (outbid)
        {
            // The condition reads the lot when it is called, not now. If 9 outbids the player and
            // 5 then bids more, the notice about 9 is no longer true; the same goes for a lot that
            // has ended.
            CNotice.Show(CLocalization.Format("msg_GuildAuctionOutbid", name, ItemName(lot.m_nItemIdx), StringHelper.GroupSeparator(bid)),
                stillTrue: () => lot.m_nPlayerID == player && lot.m_byState == (byte)e_GuildAuctionState_Start);
        }
        ShowAuction();
    }

    [Answer(Protocol.SC_GUILDAUCTION_BID_END_ACK)]
    private void sc_guildauction_bid_end_ack(long uid, int item, int unused, int winner,
        int unused2, int bid, byte unused3, [Sent(MAX_PLAYER_NAME_SIZE)] string name)
    {
        // The lot may be null here. The notice is still shown, since the item and the winner's
        // name come from the message.
        GuildAuctionInfo? lot = Lot(uid);
        if (lot != null)
        {
            lot.m_nPlayerID = winner;
            lot.m_byState = (byte)e_GuildAuctionState_End;
            lot.m_strBidMAX_PlayerName = name;
            lot.m_nBidMAX_Cash = bid;
        }
        // True if the player has bid on this lot and someone else won. With an own bid of 500 and
        // another winner, the player is told of the loss; with 0, or an unknown lot, the text
        // names the winner instead.
        bool outbid = lot is { m_nMyBidCash: > 0 } && winner != NetData.MyPlayerID;
        CNotice.Show(outbid
            ? CLocalization.Format("msg_GuildAuctionMyBidFail", ItemName(item))
            : CLocalization.Format("msg_SuccessGuildAuction", name, ItemName(item)));
        NewInAuctionLog();
        ShowAuction();
    }

    [Answer(Protocol.SC_GUILDAUCTION_PASSIN_ACK)]
    private void sc_guildauction_passin_ack(long uid)
    {
        // The message carries no item, so an unknown lot can't be named in a notice; the new list
        // will show its state.
        if (Lot(uid) is not { } lot)
        {
            cs_guildauction_list_req();
            return;
        }
        lot.m_byState = (byte)e_GuildAuctionState_Passin;
        // The message has no time either, so the client's view of the server clock is used.
        lot.m_tRegistTime = GameTimer.GetServerTime();
        CNotice.Show(CLocalization.Format("msg_GuildAuctionResultPassin", ItemName(lot.m_nItemIdx)));
        ShowAuction();
    }

    [Answer(Protocol.SC_GUILDAUCTION_TAKE_PASSIN_ITEM_ACK, Done = "msg_buy_complete")]
    private void sc_guildauction_take_passin_item_ack(Protocol.ErrorCode result, int unused, long gone)
    {
        if (!TellFailure(result))
        {
            sc_guildauction_delete_ack(gone);
        }
    }

    [Answer(Protocol.SC_GUILDAUCTION_DELETE_ACK)]
    private void sc_guildauction_delete_ack(long gone)
    {
        // An id that is no longer listed removes nothing, so this may run again for a lot that is
        // already gone. The handler for taking an unsold item calls it directly for that reason
        // too.
        NetData.m_listGuildAuctionInfo.RemoveAll(lot => lot.m_lAuctionUID == gone);
        NewInAuctionLog();
        ShowAuction();
    }

    [Answer(Protocol.SC_GUILDAUCTION_REGIST_ITEM_ACK)]
    private void sc_guildauction_regist_item_ack(Protocol.ErrorCode result, int item)
    {
        if (result == 0)
        {
            CNotice.Show(CLocalization.Format("Text_GuildAuctionRegistItem", ItemName(item)));
        }
    }

    [Answer(Protocol.SC_GUILDAUCTION_ING_ACK)]
    private void sc_guildauction_ing_ack(bool auctionRunning)
    {
        if (auctionRunning)
        {
            TellRunning();
        }
        else
        {
            GuildAuctionRuns.Raise(false);
        }
    }

    /// <summary>Announces a running auction. The list is requested if it isn't known, as it says how long the auction lasts.</summary>
    private void TellRunning()
    {
        // Raised before the list is known, so listeners needn't wait for it. When the list
        // arrives, ShowAuction raises the signal again with the value worked out from the lots.
        GuildAuctionRuns.Raise(true);
        if (!NetData.IsBeingGuildAuction())
        {
            cs_guildauction_list_req();
        }
    }

    /// <summary>
    /// Gives the cached object itself, so a change to it is a change to the list; null if the id is
    /// unknown.
    /// </summary>
    private GuildAuctionInfo? Lot(long uid) => NetData.m_listGuildAuctionInfo.Find(lot => lot.m_lAuctionUID == uid);

    /// <summary>
    /// To be called after the list or a lot has changed. Sorting comes first, because listeners may
    /// read the list as soon as the signals are raised.
    /// </summary>
    private void ShowAuction()
    {
        NetData.SortGuildAucitonList();
        GuildAuctionRuns.Raise(NetData.IsBeingGuildAuction());
        GuildTold.Raise(EGuildNews.Auction);
    }

    private static void NewInAuctionLog() => UISignal.SetSignal(UISignal.ESignalType.Tap_GuildAuctionRecord, true);
    /// <summary>
    /// An item that isn't in the table gives an empty name, so a notice can still be formatted.
    /// </summary>
    private static string ItemName(int item) => CGameTable.ItemData.GetValue((uint)item)?.m_Name ?? "";
}
