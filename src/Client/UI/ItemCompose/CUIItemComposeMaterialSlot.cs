namespace Tiv;

/// <summary>One of the six slots for the items to be fused. It glows while it is filled.</summary>
internal sealed class CUIItemComposeMaterialSlot : CUIBase
{
    [Widget] private Node m_trSlotParent = null!;
    [Widget] private Node m_effLoop = null!;
    private CUISlotBase? m_slot;

    public ulong GetMaterialItemUid => m_slot?.ItemData?.m_item_uid ?? 0;
    public uint GetMaterialItemIndex => m_slot?.ItemData?.m_item_index ?? 0;

    public void Initialize(CUIWindow window)
    {
        m_slot = CUIUtile.GetSlotPool<CUISlotBase>(m_trSlotParent, "UI/BaseSlot");
        if (m_slot != null)
        {
            m_slot.Initialize().ShowTooltip = false;
            m_slot.SetSlotEvent(window, CUISlotBase.EventType.EvT_None);
        }
        m_effLoop.ActiveSelf = false;
    }

    /// <summary>Puts an item into the slot; 0 empties it.</summary>
    public void SetMaterial(ulong _itemUid)
    {
        m_slot?.SetItem(_itemUid);
        m_slot?.SetActive(true);
        m_effLoop.ActiveSelf = _itemUid != 0;
    }
}
