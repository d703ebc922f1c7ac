/*
 * Asks the server to lay the item selected in the equipment window on this slot, as a new entry if
 * the slot is empty and otherwise as a change.
 */
using static Tiv.QuickSlotButton.ESlotType;

namespace Tiv;

/// <summary>Lays on the slot what is chosen in the window around the bar.</summary>
internal sealed partial class QuickSlotButton
{
    private void OnEquipCheck()
    {
        // Only the table number is compared, so another piece of the same item sends nothing.
        if (m_QuickSlotManager.Owner == UI_UID.Equip && CUIManager.s_Instance.GetWindow<CUIEquip>(UI_UID.Equip)?.SelectedInvenSlot?.ItemData is { } item && item.m_item_index != DataIndex)
        {
            Register(ST_ITEM, item.m_item_index, item.m_item_uid);
        }
    }

    private void Register(ESlotType type, uint index, ulong used)
    {
        if (Empty)
        {
            CNetHandler.s_Instance.cs_quickslot_new_req(m_nSlotIndex, (int)type, index, used);
        }
        else
        {
            CNetHandler.s_Instance.cs_quickslot_change_req(m_nSlotIndex, (int)type, index, used, 0);
        }
    }
}
