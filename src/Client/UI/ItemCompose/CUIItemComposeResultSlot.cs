namespace Tiv;

/// <summary>One of the eight possible results.</summary>
internal sealed class CUIItemComposeResultSlot : CUIBase
{
    [Widget] private Node m_trSlotParent = null!;
    [Widget] private Picture m_selectEffect = null!;
    private CUISlotBase? m_slot;

    /// <summary>True if the light has stopped here. It then no longer passes over this slot.</summary>
    public bool IsChosen { get; private set; }
    public uint GetItemIndex => m_slot?.ItemIndex ?? 0;
    public UIBox Box => Node.Get<UIBox>()!;

    public void SetItem(uint index)
    {
        m_slot ??= CUIUtile.GetSlotPool<CUISlotBase>(m_trSlotParent, "UI/BaseSlot");
        m_slot?.Initialize().ClearItem();
        m_slot?.SetIcon(index, EEquipType.ET_None, 1, 0, false, false);
        IsChosen = m_selectEffect.Node.ActiveSelf = false;
    }

    public void Choose()
    {
        IsChosen = m_selectEffect.Node.ActiveSelf = true;
        m_selectEffect.Color = CGameUtility.GetItemGradeColor(ItemComposeHelper.GetGrade(GetItemIndex));
    }
}
