/*
 * Opens the boxes of a stack without closing in between. SetWindow takes a box, from outside or
 * from a tap in the bag, and refills the choices; itemChoiceView sends the request. On success the
 * reward is added to the list and GoOn calls SetWindow again with the boxes left, or with zeros
 * when there are none. An inventory listing with another count leads to GoOn too. Box, the view's
 * data, is the state these steps share.
 */
using R3;

namespace Tiv;

/// <summary>Opens boxes from the bag beside it, one after another, and lists what the player has received.</summary>
[Window(UI_UID.ItemChoiceWindow, "UI/ItemChoiceWindow", Layer.Full)]
internal sealed class CUIItemChoiceWindow : CUIWindow
{
    [Widget] private CUIItemChoiceView itemChoiceView = null!;
    [Widget] private Node inventoryParent = null!;
    [Widget] private CItemChoiceSimpleScrollView itemScrollView = null!;
    [Widget] private CUIListView rewardScrollView = null!;
    [Widget] private Effect SuccessEffect = null!;
    [Widget] private Node _noBox = null!;
    [Widget] private Node _nothingYet = null!;

    private CUIItemChoiceData Box => itemChoiceView.Data;

    public void SetWindow(ulong uid, uint index, int count)
    {
        // Has to come before Set, which overwrites the uid of the old box, the one to unmark in
        // the bag.
        CUIInven.Present?.UpdateSelectItem(Box.ItemUID, false);
        itemChoiceView.Set(uid, index, count);
        itemScrollView.UpdateChoiceScrollView(Box.GetItemsByGroup(), this);
        CUIInven.Present?.UpdateSelectItem(uid, true);
    }

    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type)
    {
        if (_type == CUISlotBase.EventType.Evt_Choice_ScrollView)
        {
            CItemChoiceSimpleScrollView.ShowItemInfo(_slot);
        }
        else if (_slot.ItemData is { } item && CGameUtility.IsConsumption(item.m_item_index))
        {
            // A box tapped in the bag starts a new list of rewards. GoOn doesn't clear it, so the
            // rewards of one stack add up.
            rewardScrollView.ReleaseAllObject();
            SetWindow(item.m_item_uid, item.m_item_index, item.m_cCnt);
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        itemScrollView.Chosen = itemChoiceView.Pick;
        Broker.Receive<UniRxMessage.SuccessItemChoice>().Subscribe(OnSuccessItemChoice).EndWith(this);
        this.Hear(CNetHandler.s_Instance.InventoryListed, () =>
        {
            // After a success GoOn has already lowered Held, say from 5 to 3. A listing with 3
            // then changes nothing, and no refill clears a new pick.
            if (IsVisible && Box.StillHeld != Box.Held)
            {
                GoOn(Box.StillHeld);
            }
        });
    }

    protected override void OnDraw()
    {
        _noBox.ActiveSelf = Box.ItemUID == 0;
        _nothingYet.ActiveSelf = rewardScrollView.ListCount == 0;
    }

    protected override void OnVisible(bool visible)
    {
        if (!visible)
        {
            CUIInven.CloseInventory(this);
        }
        else if (CUIManager.s_Instance.GetorCreateUIInven is { } bag)
        {
            bag.SetParent(inventoryParent, false);
            bag.Open(this, false);
        }
    }

    private void OnSuccessItemChoice(UniRxMessage.SuccessItemChoice data)
    {
        if (!IsVisible)
        {
            return;
        }
        SuccessEffect.Play();
        // Looked up before GoOn, which may set BoxIndex to 0 and so change the group.
        if (Box.GetItemsByGroup().Find(choice => choice.ItemIndex == data.ItemIndex) is { } given)
        {
            rewardScrollView.AddObject<CChoiceItem>().SetSlotUI(given, null, CUISlotBase.EventType.EvT_None, data.OpenedBoxAmount);
        }
        GoOn(Math.Max(0, Box.Held - data.OpenedBoxAmount));
    }

    /// <summary>Keeps the box chosen as long as the player has another one.</summary>
    private void GoOn(int left) => SetWindow(left > 0 ? Box.ItemUID : 0, left > 0 ? Box.BoxIndex : 0, left);
}
