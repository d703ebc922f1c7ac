using R3;

namespace Tiv;

/// <summary>A box of which the player takes one thing. It closes when the server has given it.</summary>
internal abstract class ChoicePopup : CUIPopup
{
    [Widget] private CUIItemChoiceView itemChoiceView = null!;

    protected abstract UI_UID Number { get; }

    /// <summary>One for each thing that is offered.</summary>
    protected abstract IReadOnlyList<CChoiceItem> Items { get; }

    public void SetPopup(ulong uid, uint index, int amount)
    {
        itemChoiceView.Set(uid, index, amount);
        ShowChoices(itemChoiceView.Data.GetItemsByGroup());
    }

    protected abstract void ShowChoices(List<CGameTable.SItemChoiceGroupList> choices);

    /// <summary>0 for none.</summary>
    protected void Pick(uint item)
    {
        itemChoiceView.Pick(item);
        CChoiceItem? picked = Items.FirstOrDefault(choice => item != 0 && choice.ACTIVE && choice.GetItemIndex == item);
        foreach (CChoiceItem choice in Items)
        {
            choice.SetSelect(choice == picked);
        }
    }

    protected uint Picked => itemChoiceView.Data.Picked;

    protected override void UIInitial()
    {
        (m_nUID, m_blUseEscape) = (Number, true);
        base.UIInitial();
        Broker.Receive<UniRxMessage.SuccessItemChoice>().Subscribe(_ =>
        {
            if (IsVisible)
            {
                Close();
            }
        }).EndWith(this);
    }
}

/// <summary>Beside the quick slots, from which the box was used.</summary>
internal sealed class CUIItemChoicePopup : ChoicePopup
{
    [Widget] private List<CChoiceItem> items = [];

    protected override UI_UID Number => UI_UID.ItemChoicePopup;
    protected override IReadOnlyList<CChoiceItem> Items => items;

    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type)
    {
        if (_slot.ItemIndex != 0)
        {
            Pick(_slot.ItemIndex);
        }
    }

    protected override void ShowChoices(List<CGameTable.SItemChoiceGroupList> choices)
    {
        for (int i = 0; i < items.Count; i++)
        {
            items[i].ACTIVE = i < choices.Count;
            if (i < choices.Count)
            {
                items[i].SetSlotUI(choices[i], this, CUISlotBase.EventType.EvT_None);
            }
        }
    }
}

/// <summary>With names. A tap on an icon tells all about the thing, and a second one on a row takes the choice back.</summary>
internal sealed class CUIItemChoiceBigPopup : ChoicePopup
{
    [Widget] private CUIListView itemScrollView = null!;
    private readonly List<CChoiceItem> _items = [];

    protected override UI_UID Number => UI_UID.ItemChoiceBigPopup;
    protected override IReadOnlyList<CChoiceItem> Items => _items;

    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type)
    {
        if (CGameTable.ItemData.GetValue(_slot.ItemIndex) is { } row)
        {
            CUIItemInfoWindow.GetWindow()?.OpenItemInfoPopup(row, _slot.ItemPower, _slot.ItemCount, 0);
        }
    }

    protected override void ShowChoices(List<CGameTable.SItemChoiceGroupList> choices)
    {
        itemScrollView.ReleaseAllObject();
        _items.Clear();
        foreach (CGameTable.SItemChoiceGroupList choice in choices)
        {
            CChoiceItem row = itemScrollView.AddObject<CChoiceItem>();
            row.NAME = $"Row {_items.Count}";
            row.SetSlotUI(choice, this, CUISlotBase.EventType.Evt_Choice_ScrollView);
            row.Picked = () => Pick(Picked == choice.ItemIndex ? 0 : choice.ItemIndex);
            _items.Add(row);
        }
    }
}
