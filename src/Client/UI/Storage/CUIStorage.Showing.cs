/*
 * Draws the storage window from the player's data and from _reserved, which maps an item's uid to
 * the number of pieces in the tray. OnDraw fills the shelves first and the tray second, because
 * the tray's marks read the items that the shelf cells hold by then. CheckNAddReserveItem is the
 * way into the tray: it asks RoomFor and MayCarry for the limits, then calls Reserve directly or
 * through a number pad. The storage type turns the direction round, deciding which side gives
 * items and which needs room.
 */
namespace Tiv;

/// <summary>Shows the stored items and the tray, and checks what can be put into the tray.</summary>
internal sealed partial class CUIStorage
{
    private Node Grid => m_scStorage.Content.Node;

    private List<CUIItemSlot> Cells => Grid.AllBelow<CUIItemSlot>();

    protected override void OnDraw()
    {
        ShowShelves();
        ShowTray();
    }

    /// <summary>
    /// Looks on the side that the items come from: the inventory for a deposit, the storage for a
    /// withdrawal.
    /// </summary>
    private CNetData.CItemData? Find(ulong uid) => _storageType == EStorageType.Deposit
        ? Data.GetInvenItemFromUID(uid)
        : Data.m_dicStorageItem.GetValueOrDefault(uid);

    /// <summary>Shows the stored items and free places. A row of locked places follows as long as the storage can be extended.</summary>
    private void ShowShelves()
    {
        bool more = Data.StorageMaxCount < CGameUtility.GetMostStorage(CGameTable.GameConfig);
        List<CNetData.CItemData> stored = [.. Data.m_listStorageItem.Select(uid => Data.m_dicStorageItem[uid]).Where(IsOfTab)];
        // Free places are shown on each tab, but only the tab's own items. With 50 places, 30
        // items and 12 of them on this tab, that makes 20 + 12 = 32.
        int places = Data.StorageMaxCount - Data.m_listStorageItem.Count + stored.Count;
        int all = places + (more ? StorageHorizontalCount : 0);
        // Cells are added but not removed. Those beyond the needed number are hidden below and
        // used again when the list grows.
        while (Grid.ChildCount < all)
        {
            CUIUtile.AddChildGetComponent<CUIItemSlot>(Grid, "UI/ItemSlot")!.SetSlotEvent(this, CUISlotBase.EventType.Evt_Storage_Item);
        }
        // Fetched after the loop above, so that new cells are included.
        List<CUIItemSlot> cells = Cells;
        for (int at = 0; at < cells.Count; at++)
        {
            CUIItemSlot cell = cells[at];
            cell.ACTIVE = at < all;
            cell.IsLockSlot = at >= places;
            if (at < stored.Count)
            {
                cell.SetItem(stored[at]);
            }
            else
            {
                cell.ClearItem();
            }
            cell.SetProgressbar(at < stored.Count);
        }
        m_txtStorageCount.Text = $"{Data.m_listStorageItem.Count} / {Data.StorageMaxCount}";
        m_btnLock.Node.ActiveSelf = more;
    }

    private void ShowTray()
    {
        bool deposit = _storageType == EStorageType.Deposit;
        List<CReserveInfo> reserved = Reserved;
        m_listDepositMode.ForEach(part => part.ActiveSelf = deposit);
        m_listWithdrawMode.ForEach(part => part.ActiveSelf = !deposit);
        for (int at = 0; at < m_reserveSlots.Count; at++)
        {
            if (at < reserved.Count)
            {
                m_reserveSlots[at].SetItem(reserved[at].Item);
                m_reserveSlots[at].SetIconCount(reserved[at].Count);
            }
            else
            {
                m_reserveSlots[at].ClearItem();
            }
        }
        CGameUtility.SetButtonActive(m_btnDeposit, Needs.Choice(deposit && reserved.Count > 0));
        CGameUtility.SetButtonActive(m_btnWithdraw, Needs.Choice(!deposit && reserved.Count > 0));
        // Charged per tray entry, not per piece: a stack of 50 costs as much as a single item. The
        // cast comes before the multiplication, so the product can't overflow an int.
        long fee = (long)CGameTable.GameConfig.Warehouse_Charge_Gold * reserved.Count;
        m_txtWithdrawCost.Text = StringHelper.GroupSeparator(fee);
        m_txtWithdrawCost.Color = Data.m_PropertyData.Gold < fee ? Theme.Current.Color("bad") : Color.White;
        // Runs for withdrawals too, where the condition is false for each item and so clears the
        // marks of an earlier deposit. The loop below does the same for the storage cells the
        // other way round.
        CUIInven.Present?.MarkSlots(uid => deposit && IsReserved(uid));
        foreach (CUIItemSlot cell in Cells)
        {
            cell.SetSelect(!deposit && cell.ItemData is { } item && IsReserved(item.m_item_uid));
        }
    }

    private bool IsReserved(ulong uid) => _reserved.ContainsKey(uid);

    private bool IsOfTab(CNetData.CItemData item) => _selectedTab switch
    {
        1 => CGameUtility.IsEquipment(item.m_item_index),
        2 => CGameUtility.IsConsumption(item.m_item_index),
        3 => !CGameUtility.IsEquipment(item.m_item_index) && !CGameUtility.IsConsumption(item.m_item_index),
        _ => true,
    };

    /// <summary>Puts an item into the tray. For a stack, the player first enters how many.</summary>
    private void CheckNAddReserveItem(CNetData.CItemData item)
    {
        // A single item that is already in the tray is ignored, while a stack may be chosen again
        // to change its number.
        if (CGameTable.ItemData.GetValue(item.m_item_index) is not { } row || (row.Stack_Count <= 1 && IsReserved(item.m_item_uid)))
        {
            return;
        }
        int room = RoomFor(item, row);
        if (room <= 0)
        {
            string full = _storageType == EStorageType.Deposit ? "Text_Storage_NotEnoughSpace" : "Text_Inven_NotEnoughSpace";
            CMessageBox.Show(CLocalization.GetValue(full));
        }
        else if (MayCarry(item, row) == 0)
        {
            // Reached only if there is room, so a lack of space is reported before the carrying
            // limit.
            CMessageBox.Show(CGameUtility.TooManyPotions(BuyTray.TooMany));
        }
        else if (_reserved.Count >= MaxReserveSlotCount && !IsReserved(item.m_item_uid))
        {
            CMessageBox.Show(CLocalization.GetValue("Text_Storage_NotEnoughSpace_Reserve"));
        }
        else if (row.Stack_Count <= 1)
        {
            Reserve(item, 1);
        }
        else if (CUIManager.s_Instance.OpenWindow<CUINumberPadPopup>() is { } pad)
        {
            // The maximum is a function, so it is worked out from the data at the time the pad
            // asks. MayCarry gives int.MaxValue if there is no limit, which leaves RoomFor to
            // decide.
            pad.AttachObject(Node, null, () => Math.Min(RoomFor(item, row), MayCarry(item, row)), null, count =>
            {
                Reserve(item, (int)count);
                pad.Close();
            }, "msg_err_limitcount_over_storage_withdraw", "", blMinValueSkip: false, "Text_EnterNumber");
            pad.SetMax();
            pad.SetHolder(pad.Number);
        }
    }

    private void Reserve(CNetData.CItemData item, int count)
    {
        // Replaces an earlier number instead of adding to it. The tray's size is checked again
        // because the pad answers later. A count of 0 leaves the tray as it was.
        if (count > 0 && (IsReserved(item.m_item_uid) || _reserved.Count < MaxReserveSlotCount))
        {
            _reserved[item.m_item_uid] = count;
        }
    }

    /// <summary>How many pieces of an item have room: all if a place is free, otherwise as many as other stacks of the item can take.</summary>
    private int RoomFor(CNetData.CItemData item, CGameTable.SItemData row)
    {
        bool deposit = _storageType == EStorageType.Deposit;
        int free = deposit ? Data.StorageMaxCount - Data.m_listStorageItem.Count : Data.InventoryRemainingCount;
        // The item's own entry is left out, as a new number would replace it.
        CReserveInfo[] others = [.. Reserved.Where(entry => entry.Item.m_item_uid != item.m_item_uid)];
        // Each other entry is counted as taking one whole place, even if it could join an existing
        // stack. With 2 others and 3 free places, one is left for the whole stack.
        if (others.Length < free)
        {
            return item.m_cCnt;
        }
        IEnumerable<CNetData.CItemData> there = deposit ? Data.m_dicStorageItem.Values : Data.m_dicInvenItem.Values;
        // With stacks of up to 100, existing ones of 80 and 95 take 20 + 5 = 25 more. If another
        // entry of the same item brings 10, 15 remain. The result can be negative, so callers must
        // test for zero or less.
        int room = there.Where(stack => stack.m_item_index == item.m_item_index).Sum(stack => row.Stack_Count - stack.m_cCnt)
            - others.Where(entry => entry.Item.m_item_index == item.m_item_index).Sum(static entry => entry.Count);
        return Math.Min(item.m_cCnt, room);
    }

    /// <summary>How many pieces of an item the player may still carry, as some kinds are limited. Other items in the tray count, too.</summary>
    private int MayCarry(CNetData.CItemData item, CGameTable.SItemData row)
    {
        int left = CGameUtility.GetLeftCountLimitType(row.ItemMaxHaveType);
        // A deposit takes items out of the inventory, so no carrying limit applies.
        if (_storageType == EStorageType.Deposit || left == CGameUtility.NoLimit)
        {
            return int.MaxValue;
        }
        bool Counts(CReserveInfo entry) => entry.Item.m_item_uid != item.m_item_uid
            && CGameTable.ItemData.GetValue(entry.Item.m_item_index)?.ItemMaxHaveType == row.ItemMaxHaveType;
        // If 30 more of the kind may be carried and other entries hold 12, 18 are left. It stops
        // at 0, the value that CheckNAddReserveItem tests for.
        return Math.Max(0, left - Reserved.Where(Counts).Sum(static entry => entry.Count));
    }
}
