namespace Tiv;

/// <summary>A place in a window for one item from the bag. It glows while it is empty. A tap on the item is reported to the window.</summary>
internal sealed class ThingPlace : CUIBase
{
    [Widget] private Node _holder = null!;
    [Widget(Optional = true)] private Node? _empty = null;
    private CUISlotBase? _slot;

    public ulong Uid { get; private set; }

    /// <summary>The item in this place; null if the bag doesn't contain it any more.</summary>
    public CNetData.CItemData? Item => CNetData.s_Instance.GetInvenItemFromUID(Uid);

    public void Listen(CUIWindow window, CUISlotBase.EventType type)
    {
        Refresh();
        _slot?.SetSlotEvent(window, type);
    }

    public bool Holds(CUISlotBase slot) => slot == _slot;

    /// <summary>Puts an item into this place; 0 empties it.</summary>
    public void Put(ulong uid)
    {
        Uid = uid;
        Refresh();
    }

    public void Refresh()
    {
        if (_slot == null && (_slot = CUIUtile.GetSlotPool<CUISlotBase>(_holder, "UI/BaseSlot")) != null)
        {
            _slot.Initialize().ShowTooltip = false;
        }
        Uid = Item?.m_item_uid ?? 0;
        _slot?.SetItem(Uid);
        if (_empty != null)
        {
            _empty.ActiveSelf = Uid == 0;
        }
    }
}
