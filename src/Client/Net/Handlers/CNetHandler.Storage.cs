namespace Tiv;

/// <summary>The character's storage.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>Raised when the list is complete; false if it was refused.</summary>
    public Signal<bool> StorageListed { get; } = new();

    /// <summary>Raised when items have been moved between bag and storage, or that was refused.</summary>
    public Signal StorageMoved { get; } = new();

    /// <summary>The keeper who took or gave items when the line was lost; 0 if nobody did.</summary>
    private uint _unsureKeeper;

    public void cs_warehouse_list_req(uint _nBatchIndex)
    {
        NetData.ClearStorage();
        Ask(CS_WAREHOUSE_LIST_REQ(_nBatchIndex));
    }

    public void cs_warehouse_deposit_req(uint _nBatchIndex, List<CNetData.CItemSimpleDataUID> _list) =>
        Move(_nBatchIndex, CS_WAREHOUSE_DEPOSIT_REQ(_nBatchIndex, _list));
    public void cs_warehouse_withdraw_req(uint _nBatchIndex, List<CNetData.CItemSimpleDataUID> _list) =>
        Move(_nBatchIndex, CS_WAREHOUSE_WITHDRAW_REQ(_nBatchIndex, _list));
    public void cs_warehouse_sorting_req(uint _nBatchIndex) => Send(CS_WAREHOUSE_SORTING_REQ(_nBatchIndex));

    private void Move(uint keeper, CNetMsg items) => Watch(() => Send(items))?.Cover(lost: () => _unsureKeeper = keeper);

    /// <summary>
    /// After a lost line, asks for the storage and the savings even if their windows have closed. Otherwise the player would read that
    /// what lies there is gone.
    /// </summary>
    public void FindMoved()
    {
        if (_unsureKeeper != 0)
        {
            cs_warehouse_list_req(_unsureKeeper);
        }
        if (NetData.IsBankKnown)
        {
            cs_user_bank_Info_req();
        }
    }

    [Answer(Protocol.SC_WAREHOUSE_LIST_ACK)]
    private void sc_warehouse_list_ack(Protocol.ErrorCode result, int storageMaxCount, int lastPartFlag, List<CNetData.CItemData> items)
    {
        _unsureKeeper = 0;
        bool failed = TellFailure(result);
        NetData.StorageMaxCount = failed ? 0 : storageMaxCount; // 0 also says that nobody knows what lies there
        if (!failed)
        {
            bool last = lastPartFlag == 1;
            items.ForEach(NetData.AddorUpdateStorage);
            if (!last)
            {
                return;
            }
        }
        WindowsAnswered.Raise(GameDefine.MACRO_CHECK.WAREHOUSE_UI);
        StorageListed.Raise(!failed);
    }

    [Answer(Protocol.SC_WAREHOUSE_DEPOSIT_ACK)]
    private void sc_warehouse_deposit_ack(Protocol.ErrorCode result) => TellMove(result);

    [Answer(Protocol.SC_WAREHOUSE_WITHDRAW_ACK)]
    private void sc_warehouse_withdraw_ack(Protocol.ErrorCode result) => TellMove(result);

    /// <summary>The storage has been sorted; the new list follows.</summary>
    [Answer(Protocol.SC_WAREHOUSE_SORTING_ACK)]
    private void sc_warehouse_sorting_ack(Protocol.ErrorCode result)
    {
        if (!TellFailure(result))
        {
            NetData.ClearStorage();
        }
    }

    private void TellMove(Protocol.ErrorCode result)
    {
        TellFailure(result);
        StorageMoved.Raise();
    }

    /// <summary>Items were put into the storage. Each has its own result.</summary>
    [Answer(Protocol.SC_WAREHOUSE_ADD_ACK)]
    private void sc_warehouse_add_ack(CNetMsg msg)
    {
        for (int left = msg.GetCount(entrySize: 8); left > 0; left--)
        {
            uint player = msg.GetUint();
            if (ReadResult(msg) == 0)
            {
                Store(player, msg.Get<CNetData.CItemData>());
            }
        }
    }

    [Answer(Protocol.SC_WAREHOUSE_REMOVE_ACK)]
    private void sc_warehouse_remove_ack(List<(uint Player, ulong Item)> gone)
    {
        foreach ((uint player, ulong item) in gone)
        {
            if (player == NetData.MyPlayerID)
            {
                NetData.RemoveStorage(item);
            }
        }
    }

    [Answer(Protocol.SC_WAREHOUSE_CHANGE_ACK)]
    private void sc_warehouse_change_ack(List<(uint Player, CNetData.CItemData Item)> changed)
    {
        changed.ForEach(entry => Store(entry.Player, entry.Item));
        WindowsAnswered.Raise(GameDefine.MACRO_CHECK.WAREHOUSE_UI);
    }

    private void Store(uint player, CNetData.CItemData item)
    {
        if (player == NetData.MyPlayerID)
        {
            NetData.AddorUpdateStorage(item);
        }
    }
}
