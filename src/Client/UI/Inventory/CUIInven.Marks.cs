namespace Tiv;

internal sealed partial class CUIInven
{
    /// <summary>They keep their marks when the list comes in another order.</summary>
    private readonly HashSet<ulong> _markedBefore = [];

    /// <summary>Shows which things a borrowing window has taken up.</summary>
    public void MarkSlots(Predicate<ulong> chosen)
    {
        _markedBefore.RemoveWhere(uid => !chosen(uid));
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
