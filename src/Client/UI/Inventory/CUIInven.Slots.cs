namespace Tiv;

/// <summary>The slots of the bag: first those with items, then free ones, then the locked row. Slots are used again and never destroyed.</summary>
internal sealed partial class CUIInven
{
    private const string SlotTemplate = "UI/ItemSlot";

    private readonly Dictionary<ulong, CUIItemSlot> m_InvenSlots = [];

    private Node Grid => m_scrollRect.Content.Node;
    private IEnumerable<CUIItemSlot> Cells => Enumerable.Range(0, Grid.ChildCount).Select(Cell);

    public CUIItemSlot? GetSlot(ulong _uid) => m_InvenSlots.GetValueOrDefault(_uid);
    public CUIItemSlot? FindItemSlot(ulong _nUID) => GetSlot(_nUID);
    public IReadOnlyCollection<CUIItemSlot> GetSlots() => m_InvenSlots.Values;

    public void UpdateSelectItem(ulong _nUID, bool _blSelect) => GetSlot(_nUID)?.SetSelect(_blSelect);

    /// <summary>Shows an item. If it has no slot yet, it takes the first free one; in a full bag it waits.</summary>
    public void AddOrUpdateInvenItem(CNetData.CItemData? _item, bool _blNew)
    {
        if (_item == null
            || (!m_InvenSlots.TryGetValue(_item.m_item_uid, out CUIItemSlot? slot) && (slot = TakeSlot(_item.m_item_uid)) == null))
        {
            return;
        }
        slot.SetSlotEvent(m_receiver, CUISlotBase.EventType.EvT_Inventory);
        slot.SetItem(_item);
        slot.NAME = $"Slot {_item.m_item_index}";
        slot.SetSelect(slot.IsSelect() | _markedBefore.Remove(_item.m_item_uid));
        ActiveSlotByTab(slot, m_nSelectedTab);
    }

    public void UpdateInvenItem(ulong _uID) => AddOrUpdateInvenItem(Data.GetInvenItemFromUID(_uID), false);

    public void RemoveItemSlot(CNetData.CItemData _item)
    {
        if (!m_InvenSlots.Remove(_item.m_item_uid, out CUIItemSlot? slot))
        {
            return;
        }
        slot.ClearItem();
        slot.NAME = "Slot";
        slot.SetSlotEvent(null, CUISlotBase.EventType.EvT_None);
        slot.Node.Index = Capacity - 1;
    }

    /// <summary>Makes a slot for each place of the bag. If cleared, all slots are empty until the items are added again.</summary>
    public void SetInventory(bool _blClear)
    {
        if (_blClear)
        {
            foreach (CUIItemSlot slot in Cells)
            {
                slot.ACTIVE = true;
                slot.ClearItem();
                slot.NAME = "Slot";
            }
        }
        while (Grid.ChildCount < Data.InventoryMaxCount && CreateSlot() != null) { }
        SetReceiver();
    }

    /// <summary>Forgets which slot belongs to which item. The slots keep their look until they are used again.</summary>
    public void ClearInventory() => m_InvenSlots.Clear();

    public CUIItemSlot? CreateSlot()
    {
        CUIItemSlot? slot = CUIUtile.AddChildGetComponent<CUIItemSlot>(Grid, SlotTemplate);
        slot?.Initialize();
        return slot;
    }

    private CUIItemSlot Cell(int at) => Grid.Child(at).Get<CUIItemSlot>()!;

    private CUIItemSlot? TakeSlot(ulong uid)
    {
        if (m_InvenSlots.Count >= Math.Min(Data.InventoryMaxCount, Grid.ChildCount))
        {
            return null;
        }
        CUIItemSlot slot = Cell(m_InvenSlots.Count);
        m_InvenSlots.Add(uid, slot);
        return slot;
    }

    private void UpdateInventoryByNetData()
    {
        ClearInventory();
        SetInventory(false);
        PlaceTheRest();
    }

    /// <summary>Adds all items that have no slot yet, for example when there is room again.</summary>
    private void PlaceTheRest()
    {
        foreach (ulong uid in Data.m_listInvenItem)
        {
            if (!m_InvenSlots.ContainsKey(uid))
            {
                UpdateInvenItem(uid);
            }
        }
    }
}
