namespace Tiv;

/// <summary>Filling a slot. While the bag or the skill window shows the bar, a tap puts the selected item or skill into the slot, and things can be dragged onto it.</summary>
internal sealed partial class QuickSlotButton
{
    [Widget] private Node m_EditingFX = null!;

    public void ShowEditing(bool shown) => m_EditingFX.ActiveSelf = shown;

    private void Take(CNetData.CItemData? item, CUISkillSlot? skill)
    {
        if (m_QuickSlotManager.Owner == UI_UID.Equip && item != null)
        {
            Lay(ESlotType.ST_ITEM, item.m_item_index, item.m_item_uid);
        }
        else if (m_QuickSlotManager.Owner == UI_UID.Skill && skill is { IsChoosable: true })
        {
            Lay(ESlotType.ST_SKILL, skill.SkillIndex, skill.SkillIndex);
        }
    }

    private void Lay(ESlotType type, uint index, ulong item)
    {
        if (_granted || (type == DataSlotType && index == DataIndex && !Disabled))
        {
            return;
        }
        if (Empty)
        {
            CNetHandler.s_Instance.cs_quickslot_new_req(m_nSlotIndex, (int)type, index, item);
        }
        else
        {
            CNetHandler.s_Instance.cs_quickslot_change_req(m_nSlotIndex, (int)type, index, item, 0);
        }
        if (type == ESlotType.ST_ITEM && CGameTable.ItemData.GetValue(index) is { } thing && MayUseItself(thing))
        {
            // items have to be switched to automatic use first; skills are used automatically from the start
            CNotice.Show(CLocalization.GetValue("Guide_Skills_Auto"));
        }
    }
}
