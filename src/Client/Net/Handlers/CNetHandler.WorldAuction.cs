/*
 * Runs the cross-world auction by passing each answer, and most of the requests about lists and
 * prices, to helpers shared through the OfWorlds state object. The player's own offers,
 * settlements and records are requested with AskMine and come back page by page through ReadMine,
 * which fill three separate lists of OfWorlds. Acts such as registering or cancelling are plain
 * messages whose answers hold just a result code, which TellAct receives together with the kind of
 * act. Between requests, notifications from the server add, change or remove single offers and
 * settlements.
 */
using static Tiv.CNetData;

namespace Tiv;

/// <summary>The cross-world auction.</summary>
internal sealed partial class CNetHandler
{
    public void cs_worldauction_check_count_req() => Ask(CS_WORLDAUCTION_CHECK_COUNT_REQ());
    /// <summary>
    /// AskMine gets the request as a function, so the message is built when AskMine calls it, not
    /// here. The list given to it must be the one that the handler of the answer gives to ReadMine,
    /// here OfWorlds.Offers.
    /// </summary>
    public bool cs_worldauction_my_list_req(EAuctionMyListType _eListType) =>
        AskMine(OfWorlds, OfWorlds.Offers, () => CS_AUCTION_MY_LIST_REQ((int)_eListType));
    public void cs_worldauction_register_req(ulong _lItemUID, int _nItemCount, int _nPayment) =>
        SendOffer(OfWorlds, _lItemUID, _nItemCount, _nPayment);
    public void cs_worldauction_re_register_req(long _lAuctionUID) => Send(CS_WORLDAUCTION_RE_REGISTER_REQ(_lAuctionUID));
    public void cs_worldauction_ingather_req(long _lAuctionUID) => Send(CS_WORLDAUCTION_INGATHER_REQ(_lAuctionUID));
    public void cs_worldauction_cancel_req(long _lAuctionUID) => Send(CS_WORLDAUCTION_CANCEL_REQ(_lAuctionUID));
    public void cs_worldauction_market_price_req(uint _nItemIndex, int _nPower, Action<List<float>> _result) =>
        AskPrice(OfWorlds, _nItemIndex, _nPower, _result);
    public bool cs_worldauction_calculate_list_req() => AskMine(OfWorlds, OfWorlds.Settlements, CS_AUCTION_CALCULATE_LIST_REQ);
    public bool cs_worldauction_calculate_record_req() => AskMine(OfWorlds, OfWorlds.Records, CS_AUCTION_CALCULATE_RECORD_REQ);
    public void cs_worldauction_buy_req(long _lAuctionUID) => Send(CS_WORLDAUCTION_BUY_REQ(_lAuctionUID));

    /// <param name="_result1">Called with the answer.</param>
    /// <param name="_result2">Called when the item has arrived.</param>
    public void cs_worldauction_buy_req(long _lAuctionUID, Action<Protocol.ErrorCode> _result1, Action<int> _result2)
    {
        // The receiver is stored before the request goes out, so that it is in place when the item
        // arrives. There is one slot: a second purchase through this overload replaces the
        // receiver of the first, while the overload without callbacks leaves it alone.
        OfWorlds.m_AuctionItemReceiver = _result2;
        // The first callback travels with the request as its subject rather than in a field, so it
        // belongs to this one purchase.
        Send(CS_WORLDAUCTION_BUY_REQ(_lAuctionUID), about: _result1);
    }

    public void cs_worldacution_calculate_req(long _lAuctionUID) => SendAndWait(CS_WORLDAUCTION_CALCULATE_REQ(_lAuctionUID));

    [Answer(Protocol.SC_WORLDAUCTION_CHECK_COUNT_ACK)]
    private void sc_worldauction_check_count_ack(Protocol.ErrorCode result, int count) => ReadWaiting(OfWorlds, result, count);

    /// <summary>
    /// An answer brings one page. The list and the EAuctionMine value must name the same kind of
    /// entries, because both go to ReadMine separately.
    /// </summary>
    [Answer(Protocol.SC_WORLDAUCTION_MY_LIST_ACK)]
    private void sc_worldauction_my_list_ack(Protocol.ErrorCode result, int page, List<CMyAuctionData> entries) =>
        ReadMine(OfWorlds, result, page, entries, OfWorlds.Offers, EAuctionMine.Offers);

    /// <summary>
    /// The answer names no auction and no act, just a result. The handler therefore adds which act
    /// was answered, and the same holds for the four other acts reported through TellAct.
    /// </summary>
    [Answer(Protocol.SC_WORLDAUCTION_REGISTER_ACK)]
    private void sc_worldauction_register_ack(Protocol.ErrorCode result) => TellAct(OfWorlds, result, EAuctionAct.Registered);

    [Answer(Protocol.SC_WORLDAUCTION_RE_REGISTER_ACK)]
    private void sc_worldauction_re_register_ack(Protocol.ErrorCode result) => TellAct(OfWorlds, result, EAuctionAct.RegisteredAgain);

    [Answer(Protocol.SC_WORLDAUCTION_INGATHER_ACK)]
    private void sc_worldauction_ingather_ack(Protocol.ErrorCode result) => TellAct(OfWorlds, result, EAuctionAct.TakenBack);

    [Answer(Protocol.SC_WORLDAUCTION_CANCEL_ACK)]
    private void sc_worldauction_cancel_ack(Protocol.ErrorCode result) => TellAct(OfWorlds, result, EAuctionAct.Cancelled);

    [Answer(Protocol.SC_WORLDAUCTION_CHANGE_STATE_NOTI)]
    private void sc_worldauction_change_state_noti(long uid, int state, long expires) => ChangeOffer(OfWorlds, uid, state, expires);

    [Answer(Protocol.SC_WORLDAUCTION_DEL_NOTI)]
    private void sc_worldauction_del_noti(long uid) => RemoveOffer(OfWorlds, uid);

    [Answer(Protocol.SC_WORLDAUCTION_NEW_NOTI)]
    private void sc_worldauction_new_noti(CMyAuctionData offer) => AddOffer(OfWorlds, offer);

    /// <summary>
    /// ReadPrice isn't given OfWorlds, unlike the helpers behind the other answers here, so it has
    /// to work from the numbers alone.
    /// </summary>
    [Answer(Protocol.SC_WORLDAUCTION_MARKET_PRICE_ACK)]
    private void sc_worldauction_market_price_ack(Protocol.ErrorCode result, int count, float least, float average, float last) =>
        ReadPrice(result, count, least, average, last);

    [Answer(Protocol.SC_WORLDAUCTION_CALCULATE_LIST_ACK)]
    private void sc_worldauction_calculate_list_ack(Protocol.ErrorCode result, int page, List<CMyAuctionData> entries) =>
        ReadMine(OfWorlds, result, page, entries, OfWorlds.Settlements, EAuctionMine.Settlements);

    [Answer(Protocol.SC_WORLDAUCTION_CALCULATE_ACK)]
    private void sc_worldauction_calculate_ack(Protocol.ErrorCode result) => TellAct(OfWorlds, result, EAuctionAct.Settled);

    [Answer(Protocol.SC_WORLDAUCTION_CALCULATE_RECORD_ACK)]
    private void sc_worldauction_calculate_record_ack(Protocol.ErrorCode result, int page, List<CMyAuctionData> entries) =>
        ReadMine(OfWorlds, result, page, entries, OfWorlds.Records, EAuctionMine.Records);

    /// <summary>
    /// Settlements have their own pair of notifications, apart from those for offers, so a change
    /// to one list doesn't touch the other here.
    /// </summary>
    [Answer(Protocol.SC_WORLDAUCTION_CALCULATE_NEW_NOTI)]
    private void sc_worldauction_calculate_new_noti(CMyAuctionData sale) => AddSettlement(OfWorlds, sale);

    [Answer(Protocol.SC_WORLDAUCTION_CALCULATE_DEL_NOTI)]
    private void sc_worldauction_calculate_del_noti(long uid) => RemoveSettlement(OfWorlds, uid);

    [Answer(Protocol.SC_WORLDAUCTION_BUY_ACK)]
    private void sc_worldauction_buy_ack(Protocol.ErrorCode result) => ReadBought(OfWorlds, result);
}
