namespace Tiv;

/// <summary>The items to choose from a box, with their names. A second tap on a row takes the choice back. Taps on icons go to the window.</summary>
internal sealed class CItemChoiceSimpleScrollView : CUIBase
{
    [Widget] private CUIListView itemScrollView = null!;
    private readonly List<CChoiceItem> _items = [];
    private uint _picked;

    /// <summary>Called with the item that is picked; 0 if none is.</summary>
    public Action<uint>? Chosen { get; set; }

    public void UpdateChoiceScrollView(List<CGameTable.SItemChoiceGroupList> choices, CUIWindow window)
    {
        itemScrollView.ReleaseAllObject();
        _items.Clear();
        foreach (CGameTable.SItemChoiceGroupList choice in choices)
        {
            CChoiceItem row = itemScrollView.AddObject<CChoiceItem>();
            row.NAME = $"Row {_items.Count}";
            row.SetSlotUI(choice, window, CUISlotBase.EventType.Evt_Choice_ScrollView);
            row.Picked = () => Pick(_picked == choice.ItemIndex ? 0 : choice.ItemIndex);
            _items.Add(row);
        }
        Pick(0);
    }

    /// <summary>Shows the details of the item in a slot.</summary>
    public static void ShowItemInfo(CUISlotBase slot)
    {
        if (CGameTable.ItemData.GetValue(slot.ItemIndex) is { } row)
        {
            CUIItemInfoWindow.GetWindow()?.OpenItemInfoPopup(row, slot.ItemPower, slot.ItemCount, 0);
        }
    }

    private void Pick(uint item)
    {
        _picked = item;
        CChoiceItem.Mark(_items, item);
        Chosen?.Invoke(item);
    }
}
