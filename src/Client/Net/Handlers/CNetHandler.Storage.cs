namespace Tiv;

/// <summary>What the character leaves with a keeper.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>The list has come whole, or not at all.</summary>
    public Signal<bool> StorageListed { get; } = new();

    /// <summary>What was to move between storage and inventory has, or was refused.</summary>
    public Signal StorageMoved { get; } = new();

    public void cs_warehouse_list_req(uint _nBatchIndex)
    {
        NetData.ClearStorage();
        Ask(Protocol.CS_WAREHOUSE_LIST_REQ, _nBatchIndex);
    }

    public void cs_warehouse_deposit_req(uint _nBatchIndex, List<CNetData.CItemSimpleDataUID> _list) => SendStorage(Protocol.CS_WAREHOUSE_DEPOSIT_REQ, _nBatchIndex, _list);
    public void cs_warehouse_withdraw_req(uint _nBatchIndex, List<CNetData.CItemSimpleDataUID> _list) => SendStorage(Protocol.CS_WAREHOUSE_WITHDRAW_REQ, _nBatchIndex, _list);
    public void cs_warehouse_sorting_req(uint _nBatchIndex) => Send(Protocol.CS_WAREHOUSE_SORTING_REQ, _nBatchIndex);

    private void SendStorage(int id, uint keeper, List<CNetData.CItemSimpleDataUID> items)
    {
        CNetMsg msg = FreeSendMsg(id);
        msg.Add(keeper);
        msg.Add(items.Count);
        items.ForEach(item => item.Add(msg));
        Send(msg);
    }

    [Answer(Protocol.SC_WAREHOUSE_LIST_ACK)]
    private void sc_warehouse_list_ack(CNetMsg msg)
    {
        bool failed = TellFailure(msg);
        if (!failed)
        {
            NetData.StorageMaxCount = msg.GetInt();
            bool last = msg.GetInt() == 1;
            msg.GetList<CNetData.CItemData>().ForEach(NetData.AddorUpdateStorage);
            if (!last)
            {
                return;
            }
        }
        WindowsAnswered.Raise(GameDefine.MACRO_CHECK.WAREHOUSE_UI);
        StorageListed.Raise(!failed);
    }

    [Answer(Protocol.SC_WAREHOUSE_DEPOSIT_ACK)]
    private void sc_warehouse_deposit_ack(CNetMsg msg) => TellMove(msg);

    [Answer(Protocol.SC_WAREHOUSE_WITHDRAW_ACK)]
    private void sc_warehouse_withdraw_ack(CNetMsg msg) => TellMove(msg);

    /// <summary>The sorted list follows.</summary>
    [Answer(Protocol.SC_WAREHOUSE_SORTING_ACK)]
    private void sc_warehouse_sorting_ack(CNetMsg msg)
    {
        if (!TellFailure(msg))
        {
            NetData.ClearStorage();
        }
    }

    private void TellMove(CNetMsg msg)
    {
        TellFailure(msg);
        StorageMoved.Raise();
    }

    [Answer(Protocol.SC_WAREHOUSE_ADD_ACK)]
    private void sc_warehouse_add_ack(CNetMsg msg)
    {
        for (int left = msg.GetCount(entrySize: 8); left > 0; left--)
        {
            uint player = msg.GetUint();
            if (!TellFailure(msg))
            {
                Store(player, msg);
            }
        }
    }

    [Answer(Protocol.SC_WAREHOUSE_REMOVE_ACK)]
    private void sc_warehouse_remove_ack(CNetMsg msg)
    {
        for (int left = msg.GetCount(entrySize: 12); left > 0; left--)
        {
            (uint player, ulong item) = (msg.GetUint(), msg.GetUlong());
            if (player == NetData.MyPlayerID)
            {
                NetData.RemoveStorage(item);
            }
        }
    }

    [Answer(Protocol.SC_WAREHOUSE_CHANGE_ACK)]
    private void sc_warehouse_change_ack(CNetMsg msg)
    {
        for (int left = msg.GetCount(entrySize: 68); left > 0; left--)
        {
            Store(msg.GetUint(), msg);
        }
        WindowsAnswered.Raise(GameDefine.MACRO_CHECK.WAREHOUSE_UI);
    }

    private void Store(uint player, CNetMsg msg)
    {
        CNetData.CItemData item = msg.Get<CNetData.CItemData>();
        if (player == NetData.MyPlayerID)
        {
            NetData.AddorUpdateStorage(item);
        }
    }
}
