/*
 * Fills one cell of the rune list with an item slot, which is fetched at the first update and then
 * reused for whichever rune scrolls into the cell. Taps go to the first visible window in
 * s_receivers, so the order of that table decides when several are open. If none is visible, the
 * rune is shown without a receiver.
 */
using static Tiv.CUISlotBase.EventType;

namespace Tiv;

/// <summary>A cell in the list of runes.</summary>
internal sealed class CUIRuneSocketScrollViewSlot : CUIScrollSlotBase
{
    private const string SlotTemplate = "UI/ItemSlot";
    private static readonly (UI_UID Window, CUISlotBase.EventType Type)[] s_receivers =
    [
        (UI_UID.RuneWindow, Evt_RuneWindow_Rune),
        (UI_UID.Equip, Evt_RuneWindow_Rune),
        (UI_UID.Dissolve, Evt_Dissolve_Rune),
        (UI_UID.ItemChange, Evt_ItemChange_Rune),
    ];

    [Widget] private Node parent = null!;
    private CUIItemSlot? itemSlot;

    public override void OnUpdateViews(CBaseScrollItem? _item)
    {
        itemSlot ??= CUIUtile.GetSlotPool<CUIItemSlot>(parent, SlotTemplate);
        if (itemSlot == null)
        {
            return;
        }
        // Wipes the previous rune and its receiver, because a cell in the empty rows gets null and
        // stops after this.
        itemSlot.Initialize();
        itemSlot.ClearItem();
        itemSlot.SetSlotEvent(null, EvT_None);
        if (_item is CNetData.RuneItem rune)
        {
            SetSlot(itemSlot, rune);
        }
    }

    private static void SetSlot(CUIItemSlot slot, CNetData.RuneItem rune)
    {
        slot.NAME = $"Slot {rune.index}";
        slot.SetIcon(rune.index, EEquipType.ET_None, rune.amount, CGameTable.RuneTableData.GetValue(rune.index).RuneGrade, false, false);
        int at = Array.FindIndex(s_receivers, static entry => CUIManager.s_Instance.IsVisible(entry.Window));
        if (at >= 0)
        {
            slot.SetSlotEvent(CUIManager.s_Instance.GetWindow(s_receivers[at].Window), s_receivers[at].Type);
            // Has to follow SetSlotEvent, since SetSelect picks its text by the receiving window.
            slot.SetSelect(rune.isSelected);
        }
    }
}
