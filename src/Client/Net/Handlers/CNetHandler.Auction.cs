/*
 * Connects the packets of this world's auction to logic that works on a Market. Requests and
 * handlers pass Own, which holds the offers, settlements and records of this auction, just as the
 * listing code passes OfWorlds for the auction across worlds. Answers report how a request went,
 * while separate notices add, change or remove single entries. Changes to the shared helpers
 * therefore affect more than the packets named here.
 */
using static Tiv.CNetData;

namespace Tiv;

/// <summary>The auction of this world.</summary>
internal sealed partial class CNetHandler
{
    public void cs_auction_check_count_req() => Ask(CS_AUCTION_CHECK_COUNT_REQ());
    /// <summary>
    /// The answer does not repeat the list type, and its entries go to Own.Offers whichever type
    /// was asked for, so the caller has to remember what it requested.
    /// </summary>
    public bool cs_auction_my_list_req(EAuctionMyListType _eListType) =>
        AskMine(Own, Own.Offers, () => CS_AUCTION_MY_LIST_REQ((int)_eListType));
    public void cs_auction_register_req(ulong _lItemUID, int _nItemCount, int _nPayment) =>
        SendOffer(Own, _lItemUID, _nItemCount, _nPayment);
    public void cs_auction_re_register_req(long _lAuctionUID) => Send(CS_AUCTION_RE_REGISTER_REQ(_lAuctionUID));
    public void cs_auction_ingather_req(long _lAuctionUID) => Send(CS_AUCTION_INGATHER_REQ(_lAuctionUID));
    public void cs_auction_cancel_req(long _lAuctionUID) => Send(CS_AUCTION_CANCEL_REQ(_lAuctionUID));
    public void cs_auction_market_price_req(uint _nItemIndex, int _nPower, Action<List<float>> _result) =>
        AskPrice(Own, _nItemIndex, _nPower, _result);
    public bool cs_auction_calculate_list_req() => AskMine(Own, Own.Settlements, CS_AUCTION_CALCULATE_LIST_REQ);
    public bool cs_auction_calculate_record_req() => AskMine(Own, Own.Records, CS_AUCTION_CALCULATE_RECORD_REQ);
    /// <summary>
    /// Sends the same packet as the overload with callbacks, and sc_auction_buy_ack handles the
    /// answer to either.
    /// </summary>
    public void cs_auction_buy_req(long _lAuctionUID) => Send(CS_AUCTION_BUY_REQ(_lAuctionUID));
    public void cs_auction_level_info_req() => Ask(CS_AUCTION_LEVEL_INFO_REQ());

    /// <param name="_result1">Called with the answer.</param>
    /// <param name="_result2">Called when the item has arrived.</param>
    public void cs_auction_buy_req(long _lAuctionUID, Action<Protocol.ErrorCode> _result1, Action<int> _result2)
    {
        // The two callbacks take different ways: this one is kept in the market because the item
        // arrives apart from the answer, while _result1 travels with the request. The field holds
        // one receiver, so a later purchase replaces it; it is set before sending so that it is in
        // place when the item comes.
        Own.m_AuctionItemReceiver = _result2;
        Send(CS_AUCTION_BUY_REQ(_lAuctionUID), about: _result1);
    }

    public void cs_acution_calculate_req(long _lAuctionUID) => SendAndWait(CS_AUCTION_CALCULATE_REQ(_lAuctionUID));

    [Answer(Protocol.SC_AUCTION_CHECK_COUNT_ACK)]
    private void sc_auction_check_count_ack(Protocol.ErrorCode result, int count) => ReadWaiting(Own, result, count);

    /// <summary>
    /// The packet does not say which list it fills. The target list and the EAuctionMine value must
    /// therefore name the same kind, here and in the handlers for settlements and records.
    /// </summary>
    [Answer(Protocol.SC_AUCTION_MY_LIST_ACK)]
    private void sc_auction_my_list_ack(Protocol.ErrorCode result, int page, List<CMyAuctionData> entries) =>
        ReadMine(Own, result, page, entries, Own.Offers, EAuctionMine.Offers);

    /// <summary>
    /// This answer is a bare result code, so the EAuctionAct value is what tells TellAct which
    /// action it belongs to. The new offer itself comes with SC_AUCTION_NEW_NOTI.
    /// </summary>
    [Answer(Protocol.SC_AUCTION_REGISTER_ACK)]
    private void sc_auction_register_ack(Protocol.ErrorCode result) => TellAct(Own, result, EAuctionAct.Registered);

    [Answer(Protocol.SC_AUCTION_RE_REGISTER_ACK)]
    private void sc_auction_re_register_ack(Protocol.ErrorCode result) => TellAct(Own, result, EAuctionAct.RegisteredAgain);

    [Answer(Protocol.SC_AUCTION_INGATHER_ACK)]
    private void sc_auction_ingather_ack(Protocol.ErrorCode result) => TellAct(Own, result, EAuctionAct.TakenBack);

    [Answer(Protocol.SC_AUCTION_CANCEL_ACK)]
    private void sc_auction_cancel_ack(Protocol.ErrorCode result) => TellAct(Own, result, EAuctionAct.Cancelled);

    [Answer(Protocol.SC_AUCTION_CHANGE_STATE_NOTI)]
    private void sc_auction_change_state_noti(long uid, int state, long expires) => ChangeOffer(Own, uid, state, expires);

    [Answer(Protocol.SC_AUCTION_DEL_NOTI)]
    private void sc_auction_del_noti(long uid) => RemoveOffer(Own, uid);

    [Answer(Protocol.SC_AUCTION_NEW_NOTI)]
    private void sc_auction_new_noti(CMyAuctionData offer) => AddOffer(Own, offer);

    /// <summary>
    /// Names neither item nor power, so the prices can be understood only together with the
    /// question that AskPrice sent.
    /// </summary>
    [Answer(Protocol.SC_AUCTION_MARKET_PRICE_ACK)]
    private void sc_auction_market_price_ack(Protocol.ErrorCode result, int count, float least, float average, float last) =>
        ReadPrice(result, count, least, average, last);

    [Answer(Protocol.SC_AUCTION_CALCULATE_LIST_ACK)]
    private void sc_auction_calculate_list_ack(Protocol.ErrorCode result, int page, List<CMyAuctionData> entries) =>
        ReadMine(Own, result, page, entries, Own.Settlements, EAuctionMine.Settlements);

    [Answer(Protocol.SC_AUCTION_CALCULATE_ACK)]
    private void sc_auction_calculate_ack(Protocol.ErrorCode result) => TellAct(Own, result, EAuctionAct.Settled);

    [Answer(Protocol.SC_AUCTION_CALCULATE_RECORD_ACK)]
    private void sc_auction_calculate_record_ack(Protocol.ErrorCode result, int page, List<CMyAuctionData> entries) =>
        ReadMine(Own, result, page, entries, Own.Records, EAuctionMine.Records);

    /// <summary>
    /// Settlements are kept apart from offers and have their own notices for additions and
    /// removals, so a uid from these must not be passed to the methods for offers.
    /// </summary>
    [Answer(Protocol.SC_AUCTION_CALCULATE_NEW_NOTI)]
    private void sc_auction_calculate_new_noti(CMyAuctionData sale) => AddSettlement(Own, sale);

    [Answer(Protocol.SC_AUCTION_CALCULATE_DEL_NOTI)]
    private void sc_auction_calculate_del_noti(long uid) => RemoveSettlement(Own, uid);

    [Answer(Protocol.SC_AUCTION_BUY_ACK)]
    private void sc_auction_buy_ack(Protocol.ErrorCode result) => ReadBought(Own, result);

    [Answer(Protocol.SC_AUCTION_LEVEL_INFO_ACK)]
    private void sc_auction_level_info_ack(Protocol.ErrorCode result, int auctionLevel, int serverAuctionPurchase, int worldAuctionPurchase)
    {
        if (!TellFailure(result))
        {
            // One answer covers both auctions: the level and the purchase counts of this world and
            // of the auction across worlds. After a failure all three keep their earlier values.
            NetData.m_nAuctionLevel = auctionLevel;
            NetData.m_nAuctionBuyCount = serverAuctionPurchase;
            NetData.m_nWorldAuctionBuyCount = worldAuctionPurchase;
        }
    }
}
