/*
 * Lets the player pick one item from a box in a popup, either on fixed rows or in a scrolling
 * list. SetPopup stores the box in itemChoiceView and then has the subclass show its items. Taps
 * put the pick into the same view, which sends the request. The popup closes when
 * SuccessItemChoice arrives, and then shows the reward, or when a new inventory listing has
 * another number of boxes than was stored.
 */
using R3;

namespace Tiv;

/// <summary>A box from which the player chooses one item. The popup closes once the server has given it.</summary>
internal abstract class ChoicePopup : CUIPopup
{
    [Widget] protected CUIItemChoiceView itemChoiceView = null!;

    public void SetPopup(ulong uid, uint index, int amount)
    {
        itemChoiceView.Set(uid, index, amount);
        ShowChoices(itemChoiceView.Data.GetItemsByGroup());
    }

    protected abstract void ShowChoices(List<CGameTable.SItemChoiceGroupList> choices);

    protected override void UIInitial()
    {
        base.UIInitial();
        Broker.Receive<UniRxMessage.SuccessItemChoice>().Subscribe(given =>
        {
            if (IsVisible)
            {
                // The message has the number of boxes, not of items, so the count comes from the
                // table: 3 per box and 2 boxes give 6. An item that isn't in the group counts as 1
                // per box.
                int each = itemChoiceView.Data.GetItemsByGroup().Find(choice => choice.ItemIndex == given.ItemIndex)?.ItemCount ?? 1;
                Close();
                var reward = new CGameTable.SDungeonReward_DataItem
                {
                    rewardType = ERewardType.ITEM,
                    itemId = given.ItemIndex,
                    count = each * given.OpenedBoxAmount,
                };
                CUIManager.s_Instance.GetCreateWindow<CUIRewardPopup>()?.SetReward([reward]);
            }
        }).EndWith(this);
        this.Hear(CNetHandler.s_Instance.InventoryListed, () =>
        {
            // Covers boxes used up without an answer reaching the popup: Held is the number at
            // SetPopup, StillHeld the number now, 0 if the stack is gone.
            if (IsVisible && itemChoiceView.Data.StillHeld != itemChoiceView.Data.Held)
            {
                Close();
            }
        });
    }
}

/// <summary>Appears beside the quick slots, where the box was used.</summary>
[Window(UI_UID.ItemChoicePopup, "UI/SelectionBoxPopup", Layer.Popup)]
internal sealed class CUIItemChoicePopup : ChoicePopup
{
    [Widget] private List<CChoiceItem> items = [];
    [Widget] private Label _about = null!;

    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type)
    {
        if (_slot.ItemIndex != 0)
        {
            CChoiceItem.Mark(items, _slot.ItemIndex);
            itemChoiceView.Pick(_slot.ItemIndex);
            string name = CGameTable.ItemData.GetValue(_slot.ItemIndex)?.Name ?? "";
            _about.Text = CLocalization.Format("Text_Pair", name, CChoiceItem.Deeds(_slot.ItemIndex, _slot.ItemPower));
        }
    }

    protected override void ShowChoices(List<CGameTable.SItemChoiceGroupList> choices)
    {
        _about.Text = "";
        for (int i = 0; i < items.Count; i++)
        {
            // With 3 choices, rows 0 to 2 are filled and the rest hidden. Hidden rows keep their
            // old item, which is why Mark looks at ACTIVE.
            items[i].ACTIVE = i < choices.Count;
            if (i < choices.Count)
            {
                items[i].SetSlotUI(choices[i], this, CUISlotBase.EventType.EvT_None);
            }
        }
    }
}

/// <summary>The same popup with a list, for boxes with many items.</summary>
[Window(UI_UID.ItemChoiceBigPopup, "UI/SelectionBoxPopup_New", Layer.Popup)]
internal sealed class CUIItemChoiceBigPopup : ChoicePopup
{
    [Widget] private CItemChoiceSimpleScrollView itemScrollView = null!;

    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type) =>
        CItemChoiceSimpleScrollView.ShowItemInfo(_slot);

    protected override void UIInitial()
    {
        base.UIInitial();
        // The list also calls this with 0 after a refill, so a new box starts without a pick.
        itemScrollView.Chosen = itemChoiceView.Pick;
    }

    protected override void ShowChoices(List<CGameTable.SItemChoiceGroupList> choices) =>
        itemScrollView.UpdateChoiceScrollView(choices, this);
}
