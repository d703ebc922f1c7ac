/*
 * Switches the tabs of the bag and fits it to the window that is using it, m_receiver. SelectTab
 * stores the tab, swaps the grid and the rune page, and lets ActiveSlotByTab show or hide each
 * filled slot. CheckInven then reads these slots to decide on the text for an empty bag, so it
 * must come after the slots have been updated. New items shown on the recent tab are noted as
 * seen, and CloseInventory drops them from the new ones when the equipment window closes.
 */
using System.Collections;

namespace Tiv;

/// <summary>The tabs of the bag, and what the bag shows in other windows.</summary>
internal sealed partial class CUIInven
{
    /// <summary>
    /// The order counts: if several of these windows are visible, TellEmpty asks for the first one
    /// here.
    /// </summary>
    private static readonly UI_UID[] s_tellEmpty =
        [UI_UID.Equip, UI_UID.RuneWindow, UI_UID.ItemCompose, UI_UID.ItemChange, UI_UID.Enchant, UI_UID.Shop_Npc];

    private bool IsRuneTab => m_nSelectedTab == TAB_RUNE;

    /// <summary>Takes the bag out of a window that closes. Does nothing if another window is using the bag by now.</summary>
    public static void CloseInventory(CUIWindow _receiver)
    {
        if (Present is { } bag && bag.m_receiver == _receiver)
        {
            if (_receiver.UID == UI_UID.Equip)
            {
                Changes.s_Instance.ForgetSeen(); // only the equipment window has a tab for new items
            }
            bag.Close();
            bag.Node.SetParent(CUIResources.s_Instance.CanvasObject, keepWorld: false);
        }
    }

    public void SetParent(Node? parent, bool worldPositionStays)
    {
        // Without a parent the bag goes to the UI manager's node; if there is no manager either,
        // it stays where it is.
        if (parent != null || CUIManager.HasInstance)
        {
            Node.SetParent(parent.Alive() ?? CUIManager.s_Instance.Node, worldPositionStays);
        }
    }

    /// <summary>
    /// Covers empty slots too. AddOrUpdateInvenItem sets the window again for each item it shows,
    /// because RemoveItemSlot takes it away.
    /// </summary>
    public void SetReceiver()
    {
        foreach (CUIItemSlot slot in Cells)
        {
            slot.SetSlotEvent(m_receiver, CUISlotBase.EventType.EvT_Inventory);
        }
    }

    public void SetInvenButton(bool _blActive)
    {
        foreach (Button button in (ReadOnlySpan<Button>)[m_btnSort, m_btnAutoEquip, m_btnUnEquipAll])
        {
            CGameUtility.SetButtonActive(button, _blActive ? null : CLocalization.GetValue("Need_OwnBag"));
        }
    }

    public void SetTabButtons(CUIWindow window)
    {
        for (int tab = 0; tab < m_listTabButton.Count; tab++)
        {
            m_listTabButton[tab].Node.ActiveSelf = tab switch
            {
                TAB_RUNE => window.UID != UI_UID.Force,
                2 or 3 => window.UID != UI_UID.ItemChange, // only equipment and runes can be exchanged
                TabRecent => window.UID == UI_UID.Equip,
                _ => true,
            };
        }
    }

    public void SelectTab(int _nTab, bool _blMoveTop)
    {
        // Must come first, because IsRuneTab below reads the tab stored here.
        ChooseTab(_nTab);
        // In the enchanting window the rune tab shows neither the rune page nor the grid, and
        // CheckInven counts it as empty.
        runeInventory.Show(IsRuneTab && m_receiver.Alive() is not { UID: UI_UID.Enchant });
        m_scrollRect.Node.ActiveSelf = !IsRuneTab;
        m_trBottom.ActiveSelf = !IsRuneTab; // the rune page has buttons of its own
        m_goNoItem.ActiveSelf = false;
        if (!IsRuneTab)
        {
            foreach (CUIItemSlot slot in m_InvenSlots.Values)
            {
                ActiveSlotByTab(slot, _nTab);
            }
            if (_blMoveTop && Running)
            {
                StartRoutine(EInvenMoveTop());
            }
        }
    }

    /// <summary>
    /// Choosing the same tab again works out anew which slots are shown, without scrolling or
    /// announcing a change.
    /// </summary>
    public void UpdateTab() => SelectTab(m_nSelectedTab, false);

    public void UpdateTabIcon(int tab)
    {
        for (int i = 0; i < m_listTabButton.Count; i++)
        {
            Tab(i)?.UpdateState(i == tab);
        }
    }

    public void ActiveSlotByTab(CUIItemSlot slot, int _nTab)
    {
        // Empty slots keep their state here; LayLockedRow decides about them.
        if (slot.ItemData is not { } item)
        {
            return;
        }
        // The recent tab goes only by the list of new items and doesn't ask VisibleCheck.
        bool shown = _nTab == TabRecent
            ? NewItemList.Contains(item.m_item_uid)
            : IsOfTab(item.m_item_index, _nTab) && VisibleCheck(item, _nTab);
        slot.SetActive(shown);
        if (shown && _nTab == TabRecent)
        {
            // Only noted here. If the item left the list of new ones at once, the next update
            // would hide it while the player is still looking at the tab.
            Changes.s_Instance.Seen.Add(item.m_item_uid);
        }
        slot.SetProgressbar(shown && CUIManager.s_Instance.IsVisible(UI_UID.Storage));
    }

    private void TellEmpty()
    {
        int asks = Array.FindIndex(s_tellEmpty, CUIManager.s_Instance.IsVisible);
        if (asks >= 0)
        {
            CheckInven(s_tellEmpty[asks], m_nSelectedTab);
        }
    }

    /// <summary>Shows a text if there is no item to choose.</summary>
    public void CheckInven(UI_UID _uid, int _tab)
    {
        // Runes are looked up in the data, as they have a page of their own. For other tabs a slot
        // counts only if it is shown, so a bag full of items that the window can't use is reported
        // as empty.
        bool any = _tab == TAB_RUNE
            ? _uid != UI_UID.Enchant && Data.RuneInventory.Keys.Any(CGameUtility.IsRune)
            : m_InvenSlots.Values.Any(static slot => slot.ACTIVE);
        m_goNoItem.ActiveSelf = !any;
        if (!any)
        {
            m_txtNoItem.Text = CLocalization.GetValue(_uid == UI_UID.Shop_Npc ? "Text_Empty_Inventory_Sell"
                : _uid == UI_UID.Equip && _tab == TabRecent ? "Text_Empty_Inventory_Recent" : "Text_Empty_Inventory");
        }
    }

    /// <summary>Shows the buttons only in the equipment window. In others, the grid uses their room.</summary>
    public void SetInvenObjectHide()
    {
        // Without a window the three buttons are hidden, but the item count is shown.
        UI_UID window = m_receiver.Alive()?.UID ?? UI_UID.None;
        foreach (Button button in (ReadOnlySpan<Button>)[m_btnSort, m_btnAutoEquip, m_btnUnEquipAll])
        {
            button.Node.ActiveSelf = window == UI_UID.Equip;
        }
        m_btnForceEnchantSort.Node.ActiveSelf = window == UI_UID.Force;
        m_txtItemCount.Node.ActiveSelf = window != UI_UID.Force;
    }

    private CUIInvenTabCtrl? Tab(int tab) => m_listTabButton[tab].Node.Get<CUIInvenTabCtrl>();

    private void ChooseTab(int tab)
    {
        UpdateTabIcon(tab);
        bool changes = m_nSelectedTab != tab;
        // Stored before the message goes out, so that receivers that read the selected tab find
        // the new one.
        m_nSelectedTab = tab;
        if (changes)
        {
            Broker.Publish(new UniRxMessage.ChangedInventoryTab(tab));
        }
    }

    /// <summary>
    /// Tab 3 takes whatever is neither equipment nor consumable. Higher numbers match nothing; the
    /// recent tab never gets here, because ActiveSlotByTab answers it before.
    /// </summary>
    private static bool IsOfTab(uint item, int tab) => tab switch
    {
        0 => true,
        1 => CGameUtility.IsEquipment(item),
        2 => CGameUtility.IsConsumption(item),
        3 => !CGameUtility.IsEquipment(item) && !CGameUtility.IsConsumption(item),
        _ => false,
    };

    private IEnumerator EInvenMoveTop()
    {
        yield return null; // waits until the grid has been laid out
        // Stopped first, so that a scroll still under way doesn't carry the grid off again. A Y of
        // 1 is the top and 0 the end.
        m_scrollRect.StopMoving();
        m_scrollRect.Place = Vector2.UnitY;
    }
}
