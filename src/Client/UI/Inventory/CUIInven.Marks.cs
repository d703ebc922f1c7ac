namespace Tiv;

internal sealed partial class CUIInven
{
    /// <summary>Items that were marked before the bag was sorted. They are marked again afterwards.</summary>
    private readonly HashSet<ulong> _markedBefore = [];

    /// <summary>Marks the items that the window using the bag has chosen.</summary>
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
