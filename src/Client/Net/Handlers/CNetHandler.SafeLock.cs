/*
 * Locks and unlocks items, salvages them and keeps the options for automatic salvaging. Locks come
 * as single answers through ReadLock or as a whole list, and both change items only through
 * SetLock, which also raises ItemChanged. For the list, the items locked so far are noted before
 * asking, so that those the server no longer names can be unlocked. Salvaged items and dissolved
 * runes share ReadDissolved.
 */
namespace Tiv;

/// <summary>Locking items against mistakes, and salvaging items.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>Raised with the result of locking or unlocking an item.</summary>
    public Signal<(ulong Item, bool Locked, bool Failed)> ItemLockAnswered { get; } = new();

    /// <summary>Raised with the items gained by salvaging.</summary>
    public Signal<List<CNetData.CItemData>> Dissolved { get; } = new();
    public Signal<Protocol.ErrorCode> DissolveFailed { get; } = new();
    public Signal AutoDissolveChanged { get; } = new();

    public void cs_item_safelock_add_req(uint nPlayerUID, ulong lItemUID) => Send(CS_ITEM_SAFELOCK_ADD_REQ(nPlayerUID, lItemUID));
    public void cs_item_safelock_del_req(uint nPlayerUID, ulong lItemUID) => Send(CS_ITEM_SAFELOCK_DEL_REQ(nPlayerUID, lItemUID));
    public void cs_auto_dissolve_option_req() => Ask(CS_AUTO_DISSOLVE_OPTION_REQ());

    public void cs_item_safelock_list_req()
    {
        // Noted before the request, because the answer is compared with it. If A and B are locked
        // and the server names A and C, then C is locked, B is unlocked and A is left alone.
        NetData.RelistedLocks.Await(NetData.m_dicInvenItem.Values.Where(static item => item.m_blLock)
            .Select(static item => item.m_item_uid));
        Ask(CS_ITEM_SAFELOCK_LIST_REQ());
    }

    public void cs_item_dissolve_req(List<ulong> _listUid) => Send(CS_ITEM_DISSOLVE_REQ(_listUid));

    /// <summary>Sends the options for automatic salvaging if they have changed.</summary>
    public void cs_auto_dissolve_option_change_req(bool _blOn, bool _blEquipNormal, bool _blEquipGood, bool _blEquipRare,
        bool _blSoulStoneNormal, bool _blSoulStoneGood, bool _blSoulStoneRare)
    {
        CNetData.CAutoDissolveOption option = NetData.AutoDissolveOption;
        // Unchanged options send nothing.
        if (option.IsChangeValue(_blOn, _blEquipNormal, _blEquipGood, _blEquipRare, _blSoulStoneNormal, _blSoulStoneGood, _blSoulStoneRare))
        {
            // The stored options change before the server has agreed, and the request is built
            // from them. A refusal therefore makes the answer ask for the server's options again.
            option.SetOptionValue(_blOn, _blEquipNormal, _blEquipGood, _blEquipRare,
                _blSoulStoneNormal, _blSoulStoneGood, _blSoulStoneRare);
            Send(CS_AUTO_DISSOLVE_OPTION_CHANGE_REQ(option));
        }
    }

    [Answer(Protocol.SC_ITEM_SAFELOCK_LIST_ACK)]
    private void sc_item_safelock_list_ack(uint player, List<CNetData.CItemSafeLock> itemSafeLocks)
    {
        if (player == NetData.MyPlayerID)
        {
            foreach (CNetData.CItemSafeLock entry in itemSafeLocks)
            {
                NetData.RelistedLocks.Name(entry.m_lItemUID);
                // Skips items that aren't in the inventory and those already locked, so that
                // ItemChanged is raised only for real changes.
                if (NetData.GetInvenItemFromUID(entry.m_lItemUID) is { m_blLock: false })
                {
                    SetLock(entry.m_lItemUID, true);
                }
            }
            Array.ForEach(NetData.RelistedLocks.TakeMissing(), uid => SetLock(uid, false));
        }
    }

    [Answer(Protocol.SC_ITEM_SAFELOCK_ADD_ACK)]
    private void sc_item_safelock_add_ack(Protocol.ErrorCode result, uint unused, ulong item) => ReadLock(result, item, wanted: true);

    [Answer(Protocol.SC_ITEM_SAFELOCK_DEL_ACK)]
    private void sc_item_safelock_del_ack(Protocol.ErrorCode result, uint unused, ulong item) => ReadLock(result, item, wanted: false);

    private void ReadLock(Protocol.ErrorCode result, ulong item, bool wanted)
    {
        bool failed = TellFailure(result);
        // whoever couldn't lock a thing has it as it was, and whoever couldn't unlock it has it locked
        bool locked = !failed ? wanted : !wanted || NetData.GetInvenItemFromUID(item) is { m_blLock: true };
        // The item is updated before the signal, so listeners see the same state in both.
        SetLock(item, locked);
        // Raised even if the item is no longer in the inventory, so that whoever asked gets an
        // answer.
        ItemLockAnswered.Raise((item, locked, failed));
    }

    /// <summary>
    /// Does nothing for an item that isn't in the inventory. Otherwise ItemChanged is raised even
    /// if the lock stays as it was.
    /// </summary>
    private void SetLock(ulong uid, bool locked)
    {
        if (NetData.GetInvenItemFromUID(uid) is { } item)
        {
            item.m_blLock = locked;
            NetData.ItemChanged.Raise(item);
        }
    }

    [Answer(Protocol.SC_ITEM_DISSOLVE_ACK)]
    private void sc_item_dissolve_ack(Protocol.ErrorCode result, List<CNetData.CItemData> items) => ReadDissolved(result, items);

    /// <summary>
    /// Raises exactly one of the two signals, so a listener that waits for the end needs both.
    /// </summary>
    private void ReadDissolved(Protocol.ErrorCode result, List<CNetData.CItemData> items)
    {
        TellFailure(result);
        if (result != 0)
        {
            DissolveFailed.Raise(result);
            return;
        }
        Dissolved.Raise(items);
    }

    [Answer(Protocol.SC_AUTO_DISSOLVE_OPTION_ACK)]
    private void sc_auto_dissolve_option_ack(CNetData.CAutoDissolveOption option)
    {
        // The whole object is replaced, and later changes are compared with this one.
        NetData.AutoDissolveOption = option;
        AutoDissolveChanged.Raise();
    }

    [Answer(Protocol.SC_AUTO_DISSOLVE_OPTION_CHANGE_ACK)]
    private void sc_auto_dissolve_option_change_ack(Protocol.ErrorCode result)
    {
        if (TellFailure(result))
        {
            cs_auto_dissolve_option_req(); // the new options are stored already, so the real ones are asked for
        }
    }
}
