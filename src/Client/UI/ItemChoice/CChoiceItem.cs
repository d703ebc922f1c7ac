namespace Tiv;

/// <summary>One of the items to choose from a box.</summary>
internal sealed class CChoiceItem : CUIBase
{
    [Widget] private Node itemSlotParent = null!;
    [Widget(Optional = true)] private Label? itemName = null;
    [Widget(Optional = true)] private Label? _deeds = null;
    [Widget(Optional = true)] private Node? selectedObject = null;
    [Widget(Optional = true)] private Button? button = null;
    private CUIItemSlot? _itemSlot;

    public uint GetItemIndex { get; private set; }

    /// <summary>Called when the row is tapped. A tap on the icon goes to the window instead.</summary>
    public Action? Picked { get; set; }

    /// <summary>Marks the picked item. If several rows have the same item, only the first is marked.</summary>
    public static void Mark(List<CChoiceItem> items, uint picked)
    {
        CChoiceItem? first = items.Find(item => picked != 0 && item.ACTIVE && item.GetItemIndex == picked);
        items.ForEach(item => item.SetSelect(item == first));
    }

    public void SetSlotUI(CGameTable.SItemChoiceGroupList row, CUIWindow? parent, CUISlotBase.EventType type, int boxes = 1)
    {
        GetItemIndex = row.ItemIndex;
        int count = row.ItemCount * boxes;
        _itemSlot ??= CUIUtile.GetSlotPool<CUIItemSlot>(itemSlotParent, "UI/ItemSlot");
        _itemSlot?.Initialize().ClearItem();
        _itemSlot?.SetIcon(row.ItemIndex, EEquipType.ET_None, count, row.EnchantValue, false, false);
        _itemSlot?.SetSlotEvent(parent, type);
        if (itemName != null && CGameTable.ItemData.GetValue(row.ItemIndex) is { } thing)
        {
            // for a stack, the icon shows the count
            itemName.Text = count > 1 && thing.Stack_Count <= 1
                ? CLocalization.Format("msg_item_buy_notice_2params", thing.Name, count)
                : thing.Name;
        }
        if (_deeds != null)
        {
            _deeds.Text = Deeds(row.ItemIndex, row.EnchantValue);
        }
        SetSelect(false);
    }

    /// <summary>What the item does. Items without effects have a description that says so.</summary>
    public static string Deeds(uint item, int enchant) =>
        CGameUtility.ItemGains(item, enchant, []) is { Length: > 0 } gains ? gains : CGameTable.ItemData.GetValue(item)?.Description ?? "";

    public void SetSelect(bool selected)
    {
        if (selectedObject != null)
        {
            selectedObject.ActiveSelf = selected;
        }
        else
        {
            _itemSlot?.SetSelect(selected);
        }
    }

    protected override void OnCreate() => button?.Clicked.Add(() => Picked?.Invoke());
}
