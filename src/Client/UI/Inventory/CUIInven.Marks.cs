namespace Tiv;

internal partial class CUIInven
{
    /// <summary>Shows which things a borrowing window has taken up.</summary>
    public void MarkSlots(Predicate<ulong> chosen)
    {
        foreach (CUIItemSlot slot in m_InvenSlots.Values)
        {
            bool taken = slot.ItemData is { } item && chosen(item.m_item_uid);
            if (taken != slot.IsSelect())
            {
                slot.SetSelect(taken);
            }
        }
    }
}
