/*
 * Sends the requests for the store, the purchase storage and the item exchange, and turns the
 * answers into figures in NetData and signals for windows. A purchase leaves a record with its
 * request, and the answer handler fetches it through Asked, because the answer carries just a
 * result and a count. How often goods were bought is kept in one dictionary in NetData: full lists
 * replace its contents, while single purchases and reset notices overwrite entries.
 * PurchasesWaiting changes only with the count notice, and the purchase handler compares it with
 * the number noted at the request.
 */
using System.Collections;

namespace Tiv;

/// <summary>The store: goods for the game's currencies, their limits, and purchases that haven't been collected yet.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>The number of purchases to collect.</summary>
    public int PurchasesWaiting { get; private set; }

    /// <summary>Raised after a purchase for one of the game's currencies.</summary>
    public Signal<StorePurchase> StoreBought { get; } = new();

    /// <summary>Raised with the purchases to collect; null if the list was refused or isn't meant for the window.</summary>
    public Signal<List<CNetData.CStoreStorageData>?> SafeBoxListed { get; } = new();

    /// <summary>Raised when a purchase has been collected, or that failed.</summary>
    public Signal<Protocol.ErrorCode> SafeBoxTaken { get; } = new();
    /// <summary>
    /// Raised only if the check succeeded. After a refusal the player is told, but listeners hear
    /// nothing.
    /// </summary>
    public Signal WorldMoveOffered { get; } = new();
    /// <summary>
    /// Raised after refusals too, so listeners have to look at the result.
    /// </summary>
    public Signal<Protocol.ErrorCode> ItemsExchanged { get; } = new();
    /// <summary>
    /// Stays silent if the list was refused.
    /// </summary>
    public Signal<List<CNetData.CItemChangeCountInfo>> ExchangeCountsTold { get; } = new();

    /// <param name="BuyCount">How often the goods have been bought so far.</param>
    /// <param name="Waits">True if the purchase went to the purchase storage. Some goods always do, others if the bag is full.</param>
    public readonly record struct StorePurchase(Protocol.ErrorCode Result,
        int BuyCount, CGameTable.SStoreBase? Goods, int Amount, bool Waits = false);

    /// <param name="Waited">The number of purchases to collect before this one.</param>
    private sealed record Purchase(CGameTable.SStoreBase? Goods, int Amount, int Waited);

    public void cs_store_buy_req(uint _nStoreIndex, int nItemCount)
    {
        // Null if the table gives no goods for the index. The request is sent all the same, and
        // its answer then changes no count.
        CGameTable.SStoreBase? bought = CGameTable.StoreData.GetValue(_nStoreIndex);
        // PurchasesWaiting is noted now, before the server can raise it, so that the answer can
        // tell whether this purchase went to the storage.
        Send(CS_STORE_BUY_REQ(_nStoreIndex, nItemCount), about: new Purchase(bought, nItemCount, PurchasesWaiting));
        if (bought is CGameTable.SStoreDataInMoney goods)
        {
            // Both indexes keep their earlier value unless these goods lead to such a pick. They
            // are set on sending, without waiting for the result.
            NetData.m_nStoreIndexForPetPick = goods.Pet_Pick_ID != 0 ? _nStoreIndex : NetData.m_nStoreIndexForPetPick;
            NetData.m_nStoreIndexForEmblemPick = goods.EmblemPick_Index != 0 ? _nStoreIndex : NetData.m_nStoreIndexForEmblemPick;
        }
    }

    public void cs_store_buy_count_list_req() => AskAndWait(CS_STORE_BUY_COUNT_LIST_REQ());

    public void cs_store_onsale_flag_list_req() => Ask(CS_STORE_ONSALE_FLAG_LIST_REQ());

    public void cs_store_world_move_buy_count_list_req() => Ask(CS_STORE_WORLD_MOVE_BUY_COUNT_LIST_REQ());
    public void cs_store_world_move_sale_count_check_req() => Ask(CS_STORE_WORLD_MOVE_SALE_COUNT_CHECK_REQ());
    public void cs_safebox_list_req() => Ask(CS_SAFEBOX_LIST_REQ());
    public void cs_safebox_get_req(int _nSafeBoxUID) => Send(CS_SAFEBOX_GET_REQ(_nSafeBoxUID));
    public void cs_item_change_store_count_list_req() => Ask(CS_ITEM_CHANGE_STORE_COUNT_LIST_REQ());

    public void cs_store_world_move_buy_req(uint _nStoreIndex, int _nItemCount, int _nTargetWorldID) =>
        Send(CS_STORE_WORLD_MOVE_BUY_REQ(_nStoreIndex, _nItemCount, _nTargetWorldID));

    /// <param name="_nItemUID">0 for a rune, which is only identified by its kind.</param>
    public void cs_item_change_store_req(ulong _nItemUID, uint _nNewItemIndex, int _nChnageCount, uint _nBatchIndex, uint _nItemIndex) =>
        Send(CS_ITEM_CHANGE_STORE_REQ(_nItemUID, _nNewItemIndex, _nChnageCount, _nBatchIndex, _nItemIndex));

    /// <summary>Collects the purchases one after the other, until one fails.</summary>
    public IEnumerator ReqStoreStorageTakeAll(List<CNetData.CStoreStorageData> _list)
    {
        Protocol.ErrorCode? result = 0;
        OpenRequest? first = null;
        void Note(Protocol.ErrorCode taken) => result = taken;
        // Listens before the first request goes out, so that no answer is missed. Note has to be
        // removed again at the end, or it would go on receiving results.
        SafeBoxTaken.Add(Note);
        foreach (CNetData.CStoreStorageData waiting in _list)
        {
            // Null means that the answer is outstanding. Without this reset the success of the
            // previous purchase would end the wait at once, and the requests would no longer go
            // out one by one.
            result = null;
            WatchNext(ref first, () => cs_safebox_get_req(waiting.m_nSafeBoxUID));
            // Looks once per frame. A lost connection also ends the wait, as no answer would come,
            // and leaves the result null.
            while (result == null && IsConnected)
            {
                yield return null;
            }
            // Null differs from 0 too, so a lost connection stops the loop just like a refusal. If
            // the second of three purchases fails, the third is never requested.
            if (result != 0)
            {
                break;
            }
        }
        SafeBoxTaken.Remove(Note);
    }

    [Answer(Protocol.SC_STORE_BUY_ACK)]
    private void sc_store_buy_ack(Protocol.ErrorCode result, int count)
    {
        // A full bag gets its own text; for other results none is handed over.
        TellFailure(result, result == Protocol.ErrorCode.ERR_INVEN_NO_SPACE ? CLocalization.GetValue("Text_ChangeItemUI_Error_2") : null);
        Purchase? purchase = Asked<Purchase>();
        NoteStoreCount(purchase?.Goods, count);
        // Example: 2 purchases waited at the request and the notice has since raised the number to
        // 3, so Waits is true. This needs the notice to be handled before this answer. Without a
        // record the comparison with null gives false, and the amount is 0.
        StoreBought.Raise(new StorePurchase(result, count, purchase?.Goods, purchase?.Amount ?? 0, PurchasesWaiting > purchase?.Waited));
    }

    [Answer(Protocol.SC_STORE_BUY_COUNT_LIST_ACK)]
    private void sc_store_buy_count_list_ack(Protocol.ErrorCode result, List<CNetData.CStoreItemCountInfo> counts)
    {
        if (!TellFailure(result))
        {
            // The list is complete, so goods missing from it must lose their old count. A refusal
            // leaves the old counts in place.
            NetData.m_dicStoreItemCountInfo.Clear();
            TakeStoreCounts(counts);
        }
    }

    /// <summary>
    /// Overwrites just the goods named in the notice; the others keep their counts, so nothing is
    /// cleared here.
    /// </summary>
    [Answer(Protocol.SC_STORE_BUY_COUNT_RESET_NOTI)]
    private void sc_store_buy_count_reset_noti(List<CNetData.CStoreItemCountInfo> counts) => TakeStoreCounts(counts);

    /// <summary>Notes how often the goods were bought. Also sent with refusals.</summary>
    private void NoteStoreCount(CGameTable.SStoreBase? goods, int count)
    {
        // Without the goods there is no index to file the count under.
        if (goods != null)
        {
            NetData.m_dicStoreItemCountInfo[goods.Index] = new CNetData.CStoreItemCountInfo { nStoreIndex = goods.Index, nCount = count };
        }
    }

    private void TakeStoreCounts(List<CNetData.CStoreItemCountInfo> counts) =>
        counts.ForEach(info => NetData.m_dicStoreItemCountInfo[info.nStoreIndex] = info);

    [Answer(Protocol.SC_STORE_ONSALE_FLAG_LIST_ACK)]
    private void sc_store_onsale_flag_list_ack(List<CNetData.CSaledProductOfServer> onSale)
    {
        // This answer has no result to check: an empty list simply means that no entry remains.
        NetData.m_dicSaledProductOfServer.Clear();
        onSale.ForEach(goods => NetData.m_dicSaledProductOfServer[goods.nOnSaleIndex] = goods);
    }

    [Answer(Protocol.SC_STORE_WORLD_MOVE_BUY_COUNT_LIST_ACK)]
    private void sc_store_world_move_buy_count_list_ack(Protocol.ErrorCode result,
        List<CNetData.CStoreItemCountInfo> counts, CNetData.CWorldMoveCountInfo moves)
    {
        if (!TellFailure(result))
        {
            // Uses the same dictionary as the ordinary list of counts, so the list that arrived
            // last decides what is in it.
            NetData.m_dicStoreItemCountInfo.Clear();
            TakeStoreCounts(counts);
            NetData.m_cWorldMoveInfo = moves;
        }
        // Follows after a refusal as well, so the sale flags are renewed either way.
        cs_store_onsale_flag_list_req();
    }

    [Answer(Protocol.SC_STORE_WORLD_MOVE_SALE_COUNT_CHECK_ACK)]
    private void sc_store_world_move_sale_count_check_ack(Protocol.ErrorCode result)
    {
        if (!TellFailure(result))
        {
            WorldMoveOffered.Raise();
        }
    }

    /// <summary>
    /// Success changes nothing here; only a refusal is reported.
    /// </summary>
    [Answer(Protocol.SC_STORE_WORLD_MOVE_BUY_ACK)]
    private void sc_store_world_move_buy_ack(Protocol.ErrorCode result, int unused) => TellFailure(result);

    [Answer(Protocol.SC_SAFEBOX_COUNT_NOTI)]
    private void sc_safebox_count_noti(int purchasesWaiting)
    {
        PurchasesWaiting = purchasesWaiting;
        UISignal.SetSignal(UISignal.ESignalType.Tap_Store_Storage, PurchasesWaiting > 0);
    }

    [Answer(Protocol.SC_SAFEBOX_LIST_ACK)]
    private void sc_safebox_list_ack(Protocol.ErrorCode result, int purpose, List<CNetData.CStoreStorageData> storeStorages)
    {
        const int ForWindow = 1;
        // TellFailure is asked first, so a refusal is reported whatever the purpose. Listeners
        // can't tell a refusal from a list with another purpose, as both arrive as null.
        SafeBoxListed.Raise(!TellFailure(result) && purpose == ForWindow ? storeStorages : null);
    }

    /// <summary>
    /// Must be raised for failures too: ReqStoreStorageTakeAll waits for this signal and would
    /// otherwise hang until the connection is lost.
    /// </summary>
    [Answer(Protocol.SC_SAFEBOX_GET_ACK, Done = "msg_get_post")]
    private void sc_safebox_get_ack(Protocol.ErrorCode result) => SafeBoxTaken.Raise(Told(result));

    [Answer(Protocol.SC_ITEM_CHANGE_STORE_ACK)]
    private void sc_item_change_store_ack(Protocol.ErrorCode result) => ItemsExchanged.Raise(Told(result));

    [Answer(Protocol.SC_ITEM_CHANGE_STORE_COUNT_LIST_ACK)]
    private void sc_item_change_store_count_list_ack(Protocol.ErrorCode result, List<CNetData.CItemChangeCountInfo> itemChangeCounts)
    {
        if (!TellFailure(result))
        {
            ExchangeCountsTold.Raise(itemChangeCounts);
        }
    }
}
