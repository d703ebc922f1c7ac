/*
 * Lists, sends, buys, refuses and takes back parcels and collects the payment for them. What an
 * answer doesn't repeat, such as the kind of list, a callback or texts to show, is handed over
 * with the request as "about" and returned by Asked. NetData.IsParcelListSet links EReqParcelList
 * with sc_parcel_list_ack: the one clears it and waits, the other sets it. Notices from the server
 * change, add or remove single parcels in NetData without a request.
 */
using System.Collections;
using static Tiv.CNetData;

namespace Tiv;

/// <summary>Parcels: items that players sell to each other directly.</summary>
internal sealed partial class CNetHandler
{
    public Signal<Protocol.ErrorCode> ParcelPurchased { get; } = new();
    public Signal<Protocol.ErrorCode> ParcelRefused { get; } = new();

    /// <summary>
    /// What has to be remembered until the answer to a new parcel: the item, which is needed to
    /// read the result, and the callback that is told whether it worked.
    /// </summary>
    private sealed record SentParcel(ulong Item, Action<bool> Told);

    public void cs_parcel_list_req(EParcelListType _eType) => Ask(CS_PARCEL_LIST_REQ((int)_eType), about: _eType);
    public void cs_parcel_cancel_req(ulong _lParcelID) => Send(CS_PARCEL_CANCEL_WAIT_REQ(_lParcelID));
    public void cs_parcel_purchase_req(ulong _lParcelID) => Send(CS_PARCEL_PURCHASE_REQ(_lParcelID));
    public void cs_parcel_refuse_req(ulong _lParcelID) => Send(CS_PARCEL_REFUSE_REQ(_lParcelID));
    public void cs_parcel_withdraw_req(ulong _lParcelID) => Send(CS_PARCEL_WITHDRAW_REQ(_lParcelID));

    /// <param name="_lParcelUID">The stamps with which the sender pays.</param>
    public void cs_parcel_add_req(uint _nReceiverUID, ulong _lItemUID,
        ulong _lParcelUID, int _nItemCount, int _nPayment, Action<bool> _cbResult) =>
        Send(CS_PARCEL_ADD_REQ(_nReceiverUID, _lItemUID, _lParcelUID, _nItemCount, _nPayment),
            about: new SentParcel(_lItemUID, _cbResult));

    /// <summary>Collects the payment for a parcel. The two texts are shown when it has arrived.</summary>
    public void cs_parcel_receive_payment_req(ulong _lParcelID, string _strItemName, string _strCostValue) =>
        Send(CS_PARCEL_RECEIVE_PAYMENT_REQ(_lParcelID), about: (_strItemName, _strCostValue));

    public void cs_parcel_get_standard_price_req(ulong _lItemUID, Action<Protocol.ErrorCode, int> _receiver) =>
        Ask(CS_PARCEL_GET_STANDARD_PRICE_REQ(_lItemUID), about: _receiver);

    /// <summary>Asks for a list and waits until it has arrived.</summary>
    public IEnumerator EReqParcelList(EParcelListType _type)
    {
        // Cleared before the request, as a flag left from an earlier list would end the wait at
        // once.
        NetData.IsParcelListSet = false;
        cs_parcel_list_req(_type);
        // A lost connection ends the wait too, so the end alone doesn't prove that a list has
        // come.
        while (!NetData.IsParcelListSet && IsConnected)
        {
            yield return null;
        }
    }

    /// <summary>
    /// Asks for one list after the other. Both share one flag, so with two requests at once the
    /// first answer would end both waits.
    /// </summary>
    public IEnumerator EReqParcelListAll()
    {
        yield return EReqParcelList(EParcelListType.PLT_RECEIVE);
        yield return EReqParcelList(EParcelListType.PLT_SEND);
    }

    [Answer(Protocol.SC_PARCEL_CHECK_ACK)]
    private void sc_parcel_check_ack(Protocol.ErrorCode result, int parcelAlartCount)
    {
        if (!TellFailure(result))
        {
            NetData.ParcelAlartCount = parcelAlartCount;
        }
    }

    [Answer(Protocol.SC_PARCEL_LIST_ACK)]
    private void sc_parcel_list_ack(Protocol.ErrorCode result, List<CParcelBoxData> parcelBoxs)
    {
        if (!TellFailure(result))
        {
            // The kind comes from the request and selects the list; anything but received or sent
            // goes into the records.
            var type = Asked<EParcelListType>();
            List<CParcelBoxData> list = type switch
            {
                EParcelListType.PLT_RECEIVE => NetData.m_listParcelGet,
                EParcelListType.PLT_SEND => NetData.m_listParcelSend,
                _ => NetData.m_listParcelRecord,
            };
            list.Clear();
            list.AddRange(parcelBoxs);
            list.ForEach(parcel => parcel.m_eParcelListType = type);
            // Fills the sent parcels up with free places: with 10 slots and 3 parcels, 7 are
            // added. A list that is already long enough stays as it is.
            while (type == EParcelListType.PLT_SEND && list.Count < CGameTable.ParcelData.SellSlot)
            {
                list.Add(CParcelBoxData.Free());
            }
        }
        // Set after a refusal as well, or EReqParcelList would wait for as long as the connection
        // lasts. The old list is then still there.
        NetData.IsParcelListSet = true;
    }

    [Answer(Protocol.SC_PARCEL_ADD_ACK)]
    private void sc_parcel_add_ack(Protocol.ErrorCode result)
    {
        SentParcel? sent = Asked<SentParcel>();
        // Without a remembered parcel the whole line does nothing, and the result isn't read
        // either. Otherwise the callback gets true only for 0.
        sent?.Told(ReadItemResult(result, sent.Item) == 0);
    }

    [Answer(Protocol.SC_PARCEL_CANCEL_WAIT_ACK, Done = "Done_ParcelBack")]
    private void sc_parcel_cancel_ack(Protocol.ErrorCode result) => TellFailure(result);

    [Answer(Protocol.SC_PARCEL_WITHDRAW_ACK, Done = "Done_ParcelBack")]
    private void sc_parcel_withdraw_ack(Protocol.ErrorCode result) => TellFailure(result);

    [Answer(Protocol.SC_PARCEL_PURCHASE_ACK)]
    private void sc_parcel_purchase_ack(Protocol.ErrorCode result)
    {
        TellFailure(result);
        if (result == 0)
        {
            CNotice.Log(CLocalization.GetValue("msg_buy_complete"));
        }
        // Raised for success and failure alike; listeners have to look at the result.
        ParcelPurchased.Raise(result);
    }

    [Answer(Protocol.SC_PARCEL_REFUSE_ACK)]
    private void sc_parcel_refuse_ack(Protocol.ErrorCode result) => ParcelRefused.Raise(Told(result));

    [Answer(Protocol.SC_PARCEL_RECEIVE_PAYMENT_ACK)]
    private void sc_parcel_receive_payment_ack(Protocol.ErrorCode result)
    {
        if (!TellFailure(result))
        {
            (string item, string cost) = Asked<(string, string)>();
            CNotice.Log(CLocalization.Format("msg_parcel_take_success", item, cost));
        }
    }

    [Answer(Protocol.SC_PARCEL_CHANGE_STATE_NOTI)]
    private void sc_parcel_change_state_noti(ulong id, EParcelState state) => NetData.ChangeParcel(id, state);

    [Answer(Protocol.SC_PARCEL_NEW_NOTI)]
    private void sc_parcel_new_noti(EParcelListType list, CParcelBoxData parcel)
    {
        // Set before the parcel is added, so that AddParcel can already see to which list it
        // belongs.
        parcel.m_eParcelListType = list;
        NetData.AddParcel(parcel);
    }

    [Answer(Protocol.SC_PARCEL_DEL_NOTI)]
    private void sc_parcel_del_noti(ulong id)
    {
        NetData.RemoveParcel(id);
        // Any removed parcel lowers the count by one, but never below zero: 0 stays 0.
        NetData.ParcelAlartCount = Math.Max(0, NetData.ParcelAlartCount - 1);
    }

    [Answer(Protocol.SC_PARCEL_GET_STANDARD_PRICE_ACK)]
    private void sc_parcel_get_standard_price_ack(Protocol.ErrorCode result, int standardPrice)
    {
        TellFailure(result);
        // The callback is also called after a failure, so it has to check the result before it
        // uses the price.
        Asked<Action<Protocol.ErrorCode, int>>()?.Invoke(result, standardPrice);
    }
}
