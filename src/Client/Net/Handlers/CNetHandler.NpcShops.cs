namespace Tiv;

/// <summary>Shops of people in the world.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>How many of the last goods were bought; 0 when the shop refused.</summary>
    public Signal<(int Result, int Count)> ShopBought { get; } = new();
    public Signal<int> ShopSold { get; } = new();
    public Signal<ShopTax> ShopTaxTold { get; } = new();

    /// <summary>What can be bought back, the latest first.</summary>
    public Signal<List<CNetData.CItemData>> SoldItemsListed { get; } = new();
    public Signal<(bool Done, List<ulong> Items)> SoldItemsBack { get; } = new();

    public readonly record struct ShopTax(int Result, int Type, int Commission, int Local, int World);

    /// <param name="dicInfo">Goods and how many of each.</param>
    public void cs_shop_buy_list_req(uint _nBatchIndex, uint nStoreID, List<(uint Goods, int Count)> dicInfo)
    {
        CNetMsg msg = FreeSendMsg(Protocol.CS_NPC_SHOP_BUY_LIST_REQ);
        msg.Add(_nBatchIndex);
        msg.Add(nStoreID);
        msg.Add(dicInfo.Count);
        foreach ((uint goods, int count) in dicInfo)
        {
            msg.Add(goods);
            msg.Add(count);
        }
        Send(msg);
    }

    public void cs_shop_sell_list_req(uint nStoreID, List<CNetData.CItemSimpleDataUID> dicInfo)
    {
        CNetMsg msg = FreeSendMsg(Protocol.CS_NPC_SHOP_SELL_LIST_REQ);
        msg.Add(nStoreID);
        msg.Add(dicInfo.Count);
        dicInfo.ForEach(item => item.Add(msg));
        Send(msg);
    }

    public void cs_shop_tax_req(uint nMapID, uint nStoreID, int nType)
    {
        CNetMsg msg = FreeSendMsg(Protocol.CS_NPC_SHOP_TAX_REQ);
        msg.Add(nMapID);
        msg.Add(nStoreID);
        msg.Add(nType);
        Ask(msg);
    }

    public void cs_shop_rebuy_item_list_req() => Ask(Protocol.CS_NPC_SHOP_REBUY_ITEM_LIST_REQ);

    public void cs_shop_rebuy_req(uint nStoreID, List<ulong> dicInfo)
    {
        CNetMsg msg = FreeSendMsg(Protocol.CS_NPC_SHOP_REBUY_REQ);
        msg.Add(nStoreID);
        msg.Add(dicInfo.Count);
        dicInfo.ForEach(msg.Add);
        Send(msg);
    }

    [Answer(Protocol.SC_NPC_SHOP_BUY_LIST_ACK)]
    private void sc_shop_buy_list_ack(CNetMsg msg)
    {
        int result = ReadCode(msg);
        int last = 0;
        if (result != 0)
        {
            ServerErrorCode(result);
        }
        else
        {
            msg.GetLong();
            uint store = msg.GetUint();
            for (int left = msg.GetCount(entrySize: 8); left > 0; left--)
            {
                (int goods, last) = (msg.GetInt(), msg.GetInt());
                NetData.m_cShopBuyLog.UpdateCount(store, goods, last);
            }
            CNotice.Log(CLocalization.GetValue("msg_buy_complete"));
        }
        ShopBought.Raise((result, last));
    }

    [Answer(Protocol.SC_NPC_SHOP_SELL_LIST_ACK)]
    private void sc_shop_sell_list_ack(CNetMsg msg)
    {
        int result = ReadCode(msg);
        (long gold, long diamonds) = (msg.GetLong(), (long)msg.GetInt() + msg.GetInt());
        msg.GetLong();
        msg.GetInt();
        for (int left = msg.GetCount(entrySize: 12); left > 0; left--)
        {
            msg.GetLong();
            msg.GetInt();
        }
        int gems = msg.GetInt();
        if (result == 0)
        {
            (NetData.m_PropertyData.Gold, NetData.m_PropertyData.Dia, NetData.m_PropertyData.RedGem) = (gold, diamonds, gems);
            CNotice.Log(CLocalization.GetValue("msg_sell_complete"));
        }
        else if (result == (int)Protocol.ErrorCode.ERR_MAX_RAD_JAM)
        {
            CNotice.Refuse(CLocalization.GetValue("ERR_MAX_RED_GEM"));
        }
        else if (result != 0)
        {
            ServerErrorCode(result);
        }
        ShopSold.Raise(result);
    }

    [Answer(Protocol.SC_NPC_SHOP_TAX_ACK)]
    private void sc_shop_tax_ack(CNetMsg msg)
    {
        int result = ReadResult(msg);
        msg.GetLong();
        (int type, int commission, int world) = (msg.GetInt(), msg.GetInt(), msg.GetInt());
        ShopTaxTold.Raise(new ShopTax(result, type, commission, msg.GetInt(), world));
    }

    [Answer(Protocol.SC_NPC_SHOP_REBUY_ITEM_LIST_ACK)]
    private void sc_shop_rebuy_item_list_ack(CNetMsg msg)
    {
        msg.GetInt();
        List<CNetData.CItemData> items = msg.GetList<CNetData.CItemData>();
        items.Reverse();
        SoldItemsListed.Raise(items);
    }

    [Answer(Protocol.SC_NPC_SHOP_REBUY_ACK)]
    private void sc_shop_rebuy_ack(CNetMsg msg)
    {
        if (TellFailure(msg))
        {
            SoldItemsBack.Raise((false, []));
            return;
        }
        (NetData.m_PropertyData.Gold, NetData.m_PropertyData.Dia) = (msg.GetLong(), (long)msg.GetInt() + msg.GetInt());
        msg.GetLong();
        msg.GetInt();
        List<ulong> items = [];
        for (int left = msg.GetCount(entrySize: 8); left > 0; left--)
        {
            items.Add(msg.GetUlong());
        }
        CNotice.Log(CLocalization.GetValue("msg_sellwithdraw_complete"));
        SoldItemsBack.Raise((true, items));
    }
}
