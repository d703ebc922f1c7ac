using static Tiv.CUISlotBase.EventType;

namespace Tiv;

/// <summary>The first tap on an item shows its details. The second one equips, unequips or uses it.</summary>
internal sealed partial class CUIEquip
{
    private const int Left = 0;
    private const int Middle = 1;

    // The chosen item or rune; the other one is 0. An item that is unequipped stays chosen.
    private ulong _selectedThing;
    private uint _selectedRune;

    /// <summary>The item that goes into a quick slot when the player touches one.</summary>
    public CNetData.CItemData? SelectedItem => Data.GetInvenItemFromUID(_selectedThing);

    public void ReleaseSelectItem(ulong _nUID)
    {
        CUIInven.Present?.UpdateSelectItem(_nUID, false);
        if (_selectedThing == _nUID)
        {
            _selectedThing = 0;
        }
    }

    public void ReleaseSelectRuneItem()
    {
        CUIInven.Present?.RuneInventory.UpdateSelectItem(_selectedRune, false);
        _selectedRune = 0;
    }

    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type)
    {
        if (CUIInven.Present is not { m_blAutoEquipDone: true } bag)
        {
            return;
        }
        CUIManager.s_Instance.CloseWindow(UI_UID.StatInfoPanel);
        if (_slot.ItemData is { } item)
        {
            CUIManager.s_Instance.CloseWindow(UI_UID.NumberPadPopup);
            bag.RuneInventory.ClearAllSelectedIcon();
            Choose(bag, _slot, item);
        }
        else if (CGameUtility.IsRune(_slot.ItemIndex))
        {
            ChooseRune(bag, _slot.ItemIndex);
        }
        else
        {
            CloseItemInfo(clearSelection: true);
            if (_type == Evt_Equipment && _slot is CUIEquipSlot { Hint: { } hint })
            {
                CUIManager.s_Instance.ItemNameToolTip(CLocalization.GetValue(hint), _slot.ImgBack.Box);
            }
        }
    }

    /// <summary>Opening the details resets the choice, so the previous one is remembered first.</summary>
    private void Choose(CUIInven bag, CUISlotBase slot, CNetData.CItemData item)
    {
        ulong before = _selectedThing;
        ShowItemInfo(slot, item);
        (_selectedThing, _selectedRune) = (item.m_item_uid, 0);
        if (before == item.m_item_uid)
        {
            CUIManager.s_Instance.UseWithCheck(item, false, false);
            return;
        }
        bag.UpdateSelectItem(before, false);
        bag.UpdateSelectItem(item.m_item_uid, true);
    }

    /// <summary>For equipment, the item worn in the same slot is shown beside it.</summary>
    private void ShowItemInfo(CUISlotBase slot, CNetData.CItemData item)
    {
        if (CUIItemInfoWindow.GetWindow() is not { } window)
        {
            return;
        }
        if (window.IsVisible)
        {
            window.CloseItemInfoAll(false, false);
        }
        if (CGameUtility.IsEquipment(item.m_item_index) && !Me.EquipItem.ContainsKey(item.m_item_uid)
            && CGameTable.ItemData.GetValue(item.m_item_index) is { } row
            && row.IsUseClass()
            && allEquipSlots.TryGetValue(row.Equip_Slot, out CUIEquipSlot? worn))
        {
            window.OpenItemInfo(worn, Left);
        }
        window.OpenItemInfo(slot, Middle);
    }

    private void ChooseRune(CUIInven bag, uint rune)
    {
        uint before = _selectedRune;
        CloseItemInfo(clearSelection: false);
        CUIItemInfoWindow.GetWindow()?.OpenRuneItemInfo(rune);
        bag.UpdateSelectItem(_selectedThing, false);
        bag.RuneInventory.ClearAllSelectedIcon();
        if (before == rune)
        {
            CUIManager.s_Instance.CloseAllActivePopup();
            CUIManager.s_Instance.OpenWindow(UI_UID.RuneWindow);
            return;
        }
        bag.RuneInventory.UpdateSelectItem(rune, true);
        (_selectedThing, _selectedRune) = (0, rune);
    }
}
