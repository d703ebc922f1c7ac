using static Tiv.CUISlotBase.EventType;

namespace Tiv;

/// <summary>The window for runes. The first page inserts them into items, the second improves them. The bag is shown beside the pages.</summary>
[Window(UI_UID.RuneWindow, "UI/RuneWindow", Layer.Full, Button = "Btn_Rune", Level = 11, Content = [ContentDefine.CONTENT_RUNE])]
internal sealed class CUIRuneWindow : CUIGroupWindow
{
    private const int GearTab = 1;

    [Widget] private Node inventoryParent = null!;

    /// <summary>The rune that was tapped once. A second tap uses it.</summary>
    private uint selectedRuneIndex;

    public enum ERuneWindowTab { None, Manage, Enchant }

    private static CUIInven? Bag => CUIInven.Present.Alive();
    private CUIRuneManageView Manage => GetView<CUIRuneManageView>((int)ERuneWindowTab.Manage)!;
    private CUIRuneEnchantView Enchant => GetView<CUIRuneEnchantView>((int)ERuneWindowTab.Enchant)!;

    /// <summary>Opens the window with an item, to change its runes.</summary>
    public static void OpenWith(CNetData.CItemData item) =>
        (CUIManager.s_Instance.OpenGroupWindow(UI_UID.RuneWindow, (int)ERuneWindowTab.Manage) as CUIRuneWindow)?.SetEquipment(item);

    /// <summary>Selects a rune to improve it. If it can't be improved, the first page stays open.</summary>
    public void OpenWithRune(uint rune)
    {
        if (CGameUtility.IsRune(rune) && CUIRuneEnchantView.Refusal(rune) == null)
        {
            OpenView((int)ERuneWindowTab.Enchant);
            SetRuneForEnchant(rune);
        }
    }

    public void SetEquipment(CNetData.CItemData item)
    {
        if (item == Manage.Item || !CGameUtility.CanAttachRune(item.m_item_index))
        {
            return;
        }
        Manage.SetEquipment(item.m_item_uid);
        Choose(0);
        Bag?.SelectTab(CUIInven.TAB_RUNE, true);
        Bag?.RuneInventory.SetEquipSlotFilter(CGameTable.ItemData.GetValue(item.m_item_index)!.Equip_Slot);
    }

    /// <summary>Unselects the rune and removes the bag's filter. The pages call this when nothing is selected any more.</summary>
    public void ClearSelectedSlot()
    {
        Choose(0);
        if (IsVisible && Bag is { } bag)
        {
            bag.RuneInventory.SetEquipSlotFilter(EItemEquipSlot.IES_NONE);
            bag.SelectTab(SelectViewID == (int)ERuneWindowTab.Enchant ? CUIInven.TAB_RUNE : GearTab, true);
            bag.MarkSlots(static _ => false);
        }
    }

    /// <summary>Inserts a rune into the item that is shown.</summary>
    public void SetIn(uint rune)
    {
        CloseCard();
        if (Manage.Item == null)
        {
            CNotice.Refuse(CLocalization.GetValue("Err_RuneInstallFail1"));
            return;
        }
        Choose(0);
        Manage.EquipRune(rune);
    }

    /// <summary>Selects a rune on the second page, to improve it.</summary>
    public void MakeBetter(uint rune)
    {
        OpenView((int)ERuneWindowTab.Enchant);
        SetRuneForEnchant(rune);
    }

    public override void OpenView(int viewID)
    {
        CloseCard();
        CUIManager.s_Instance.CloseWindow(UI_UID.RuneFilter);
        base.OpenView(viewID);
        ClearSelectedSlot();
    }

    public override bool Escape() => Enchant.IsRunning || base.Escape();

    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type)
    {
        CUIManager.s_Instance.CloseWindow(UI_UID.RuneFilter);
        if (SelectView == Enchant)
        {
            SetRuneForEnchant(_slot.ItemIndex);
        }
        else if (_type == Evt_RuneWindow_Rune)
        {
            OnTouchedRuneSlotForRuneManage(_slot.ItemIndex);
        }
        else if (_slot.ItemData is { } item)
        {
            SetEquipment(item);
        }
    }

    protected override void OnVisible(bool visible)
    {
        if (!visible)
        {
            Choose(0);
            CUIInven.CloseInventory(this);
        }
        else if (CUIManager.s_Instance.GetorCreateUIInven is { } bag)
        {
            bag.SetParent(inventoryParent, worldPositionStays: false);
            bag.Open(this, false);
        }
    }

    private void OnTouchedRuneSlotForRuneManage(uint rune)
    {
        if (Manage.Item == null || rune == selectedRuneIndex)
        {
            SetIn(rune);
        }
        else if (CGameUtility.IsRune(rune))
        {
            Choose(rune);
            CUIItemInfoWindow.GetWindow()?.OpenRuneItemInfo(rune);
        }
    }

    private static void CloseCard()
    {
        if (CUIManager.s_Instance.IsVisible(UI_UID.ItemInfo))
        {
            CUIItemInfoWindow.GetWindow()?.CloseItemInfoAll(true, true);
        }
    }

    private void SetRuneForEnchant(uint rune)
    {
        if (!CGameUtility.IsRune(rune) || Enchant.IsRunning)
        {
            return;
        }
        if (rune == selectedRuneIndex)
        {
            Enchant.AddRune();
        }
        else if (Enchant.SetRune(rune))
        {
            Choose(rune);
        }
    }

    /// <summary>Selects a rune; 0 for none.</summary>
    private void Choose(uint rune)
    {
        selectedRuneIndex = rune;
        Manage.Preview(rune);
        Bag?.RuneInventory.ClearAllSelectedIcon();
        if (rune != 0)
        {
            Bag?.RuneInventory.UpdateSelectItem(rune, true);
        }
    }
}
