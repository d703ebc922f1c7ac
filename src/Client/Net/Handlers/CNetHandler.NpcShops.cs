/*
 * Buys, sells and buys back goods at NPC shops and asks for their tax. The request methods only
 * send; the answers update the purchase log or the money in NetData and then raise a signal. The
 * signals for buying, selling and buying back are also raised after a refusal, with false, so that
 * a waiting window hears of it either way.
 */
namespace Tiv;

/// <summary>Shops of NPCs.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>Raised with the number of items bought; 0 if the shop doesn't list them.</summary>
    public Signal<(bool Done, int Count)> ShopBought { get; } = new();
    public Signal<bool> ShopSold { get; } = new();
    public Signal<ShopTax> ShopTaxTold { get; } = new();

    /// <summary>Sold items that can be bought back, the latest first.</summary>
    public Signal<List<CNetData.CItemData>> SoldItemsListed { get; } = new();
    public Signal<(bool Done, List<ulong> Items)> SoldItemsBack { get; } = new();

    /// <param name="dicInfo">The goods, and how many of each.</param>
    public void cs_shop_buy_list_req(uint _nBatchIndex, uint nStoreID, List<(uint Goods, int Count)> dicInfo) =>
        Send(CS_NPC_SHOP_BUY_LIST_REQ(_nBatchIndex, nStoreID,
            dicInfo.ConvertAll(static entry => new ShopGoods { Goods = entry.Goods, Count = entry.Count })));

    public void cs_shop_sell_list_req(uint nStoreID, List<CNetData.CItemSimpleDataUID> dicInfo) =>
        Send(CS_NPC_SHOP_SELL_LIST_REQ(nStoreID, dicInfo));
    public void cs_shop_tax_req(uint nMapID, uint nStoreID, int nType) => Ask(CS_NPC_SHOP_TAX_REQ(nMapID, nStoreID, nType));
    public void cs_shop_rebuy_item_list_req() => Ask(CS_NPC_SHOP_REBUY_ITEM_LIST_REQ());
    public void cs_shop_rebuy_req(uint nStoreID, List<ulong> dicInfo) => Send(CS_NPC_SHOP_REBUY_REQ(nStoreID, dicInfo));

    [Answer(Protocol.SC_NPC_SHOP_BUY_LIST_ACK)]
    private void sc_shop_buy_list_ack(Protocol.ErrorCode result, long unused, uint store, List<ShopGoods> basket)
    {
        if (!TellFailure(result))
        {
            // Only a successful purchase is counted in the log, entry by entry under its shop.
            basket.ForEach(entry => NetData.m_cShopBuyLog.UpdateCount(store, (int)entry.Goods, entry.Count));
            CNotice.Log(CLocalization.GetValue("msg_buy_complete"));
        }
        // The count is that of the last entry in the basket: entries of 3 and 5 give 5, and an
        // empty basket gives 0.
        ShopBought.Raise((result == 0, basket.LastOrDefault().Count));
    }

    [Answer(Protocol.SC_NPC_SHOP_SELL_LIST_ACK)]
    private void sc_shop_sell_list_ack(Protocol.ErrorCode result, ShopAmounts now, List<CNetData.CItemSimpleDataUID> basket, int redGems)
    {
        // This one result is shown with a text of its own; for others null is passed.
        if (!TellFailure(result, result == Protocol.ErrorCode.ERR_MAX_RAD_JAM ? CLocalization.GetValue("ERR_MAX_RED_GEM") : null))
        {
            SetAmounts(now);
            NetData.m_PropertyData.RedGem = redGems;
            CNotice.Log(CLocalization.GetValue("msg_sell_complete"));
        }
        ShopSold.Raise(result == 0);
    }

    /// <summary>
    /// Sets totals, not differences. The cast comes before the addition, so that 1,500,000,000 and
    /// 1,500,000,000 give 3,000,000,000 instead of overflowing an int.
    /// </summary>
    private void SetAmounts(ShopAmounts now) =>
        (NetData.m_PropertyData.Gold, NetData.m_PropertyData.Dia) = (now.Gold, (long)now.Diamonds + now.FreeDiamonds);

    [Answer(Protocol.SC_NPC_SHOP_TAX_ACK)]
    private void sc_shop_tax_ack(Protocol.ErrorCode result, long unused, ShopTax tax)
    {
        TellFailure(result);
        // Raised after a failure too, with the tax values that came in the same message.
        ShopTaxTold.Raise(tax);
    }

    [Answer(Protocol.SC_NPC_SHOP_REBUY_ITEM_LIST_ACK)]
    private void sc_shop_rebuy_item_list_ack(int unused, List<CNetData.CItemData> things)
    {
        // The list arrives with the oldest sale first and is turned round in place.
        things.Reverse();
        SoldItemsListed.Raise(things);
    }

    [Answer(Protocol.SC_NPC_SHOP_REBUY_ACK)]
    private void sc_shop_rebuy_ack(Protocol.ErrorCode result, ShopAmounts now, List<ulong> things)
    {
        bool isDone = !TellFailure(result);
        if (isDone)
        {
            SetAmounts(now);
            CNotice.Log(CLocalization.GetValue("msg_sellwithdraw_complete"));
        }
        // After a refusal the list is empty, so that listeners don't treat any item as returned.
        SoldItemsBack.Raise((isDone, isDone ? things : []));
    }
}
