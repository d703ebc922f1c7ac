/*
 * Fills a grid with the bag's items that the window's VisibleCheck lets through. Initialize has to
 * supply the window before the first draw, which reads it for the filter and the slot events. A
 * draw rewrites every slot and then lets the open page mark its selection, while FindItemSlot
 * searches the slots as the last draw left them.
 */
namespace Tiv;

/// <summary>The stones and scrolls that the open page can use, stones first.</summary>
internal sealed class CUISoulStoneInven : CUIBase
{
    [Widget] private Label m_txtItemCount = null!;
    [Widget] private Node m_goNoItem = null!;
    [Widget] private ScrollArea m_scrollRect = null!;
    [Widget] private CUISoulStoneSlot m_pfItemSlot = null!;
    private CUISoulStoneWindow _window = null!;

    private Node Grid => m_scrollRect.Content.Node;
    private static CNetData Data => CNetData.s_Instance;

    public void Initialize(CUISoulStoneWindow window) => _window = window;

    /// <summary>
    /// Returns null for uid 0, which stands for no item, and for an item that isn't listed.
    /// </summary>
    public CUISoulStoneSlot? FindItemSlot(ulong uid) =>
        Enumerable.Range(0, Grid.ChildCount)
            .Select(at => Grid.Child(at).Get<CUISoulStoneSlot>()!)
            .FirstOrDefault(slot => uid != 0 && slot.ItemData?.m_item_uid == uid);

    /// <summary>Shows the items, followed by empty slots up to the size of the bag.</summary>
    protected override void OnDraw()
    {
        // The uid breaks ties, so items of one type keep their order from draw to draw.
        CNetData.CItemData[] shown =
        [
            .. Data.m_dicInvenItem.Values
                .Where(_window.VisibleCheck)
                .OrderByDescending(static item => CGameUtility.GetItemType(item.m_item_index))
                .ThenBy(static item => item.m_item_uid),
        ];
        m_txtItemCount.Text = CLocalization.Format("Text_HaveSoulStoneCount", CSoulStoneHelper.GetSoulStoneCount(), Data.InventoryMaxCount);
        m_goNoItem.ActiveSelf = shown.Length == 0;
        // With room for 100 items, 5 shown items give 100 slots, 95 of them empty; 103 shown items
        // would give 103, so none is cut off.
        CUIUtile.SyncSlotCount(Grid, Math.Max(Data.InventoryMaxCount, shown.Length), m_pfItemSlot.Node);
        Dictionary<uint, int> seen = [];
        for (int at = 0; at < Grid.ChildCount; at++)
        {
            CUISoulStoneSlot slot = Grid.Child(at).Get<CUISoulStoneSlot>()!;
            slot.Initialize().ShowTooltip = false;
            slot.SetSlotEvent(_window, CUISlotBase.EventType.EvT_Inventory);
            slot.SetItem(at < shown.Length ? shown[at] : null);
            slot.NAME = at < shown.Length ? NameOf(shown[at].m_item_index, seen) : "Slot";
            // Slots are reused, so an old mark has to go before the page marks the filled ones.
            slot.SetSelect(false);
            if (at < shown.Length)
            {
                _window.View?.Mark(slot, shown[at]);
            }
        }
    }

    /// <summary>The name of the node: "Slot 20300" and, for the next item of the same kind, "Slot 20300 b".</summary>
    private static string NameOf(uint index, Dictionary<uint, int> seen)
    {
        int before = seen.GetValueOrDefault(index);
        seen[index] = before + 1;
        return before == 0 ? $"Slot {index}" : $"Slot {index} {(char)('a' + before)}";
    }
}
