namespace Tiv;

/// <summary>Marks a place on the figure where the equipment window puts a slot.</summary>
internal sealed class CUIEquipSlotType : CUIBase
{
    [Authored] public EItemEquipSlot m_eSlotType = EItemEquipSlot.IES_NONE;

    public CUIEquipSlot? m_equipSlot { get; private set; }

    public CUIEquipSlot? MakeSlot(CUIWindow window)
    {
        m_equipSlot = CUIUtile.AddChildGetComponent<CUIEquipSlot>(Node, "UI/EquipSlot");
        m_equipSlot?.Init(m_eSlotType, window);
        return m_equipSlot;
    }
}
