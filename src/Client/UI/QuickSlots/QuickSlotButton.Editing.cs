namespace Tiv;

/// <summary>In a window that lends things to the bar a touch lays down what is chosen there.</summary>
internal sealed partial class QuickSlotButton
{
    [Widget] private Node m_EditingFX = null!;

    public void ShowEditing(bool shown) => m_EditingFX.ActiveSelf = shown;

    private void OnEquipCheck()
    {
        if (_granted || m_QuickSlotManager.Owner != UI_UID.Equip || CUIManager.s_Instance.GetWindow<CUIEquip>(UI_UID.Equip)?.SelectedInvenSlot?.ItemData is not { } item || item.m_item_index == DataIndex)
        {
            return;
        }
        EndCoolTime();
        if (Empty)
        {
            CNetHandler.s_Instance.cs_quickslot_new_req(m_nSlotIndex, (int)ESlotType.ST_ITEM, item.m_item_index, item.m_item_uid);
        }
        else
        {
            CNetHandler.s_Instance.cs_quickslot_change_req(m_nSlotIndex, (int)ESlotType.ST_ITEM, item.m_item_index, item.m_item_uid, 0);
        }
    }
}
