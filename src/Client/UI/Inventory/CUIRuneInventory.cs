/*
 * Keeps a filtered, sorted list of the player's runes and shows it in a scrolling grid. Each
 * OnDraw rebuilds the list from CNetData, writes the amounts and tells the scroll view how many
 * cells it has; the scroll view gets the content of a cell through OnGetRuneItem. The setters for
 * sort order, slot filter and selection only store values, which take effect when the grid is next
 * drawn or a cell is next filled.
 */
namespace Tiv;

/// <summary>
/// The runes in the bag, one cell for each kind. They can be filtered by their place on the body and by their effect. The
/// selection is kept while its cell is scrolled out of view.
/// </summary>
internal sealed class CUIRuneInventory : CUIBase
{
    private const int EmptyRows = 5;
    private const int MostCells = 300;
    private const int NoOption = 0;

    [Widget] private CUIScrollViewGridBaseUint runeInventoryScrollView = null!;
    [Widget] private Node runeInventoryBottomObject = null!;
    [Widget] private Button runeFilterButton = null!;
    [Widget] private Label amountText = null!;

    private EItemEquipSlot equipSlotFilter = EItemEquipSlot.IES_NONE;
    /// <summary>
    /// Cells given to the scroll view at the last draw. It is 0 only before the first draw, as
    /// CellCount adds empty rows even when no rune is shown.
    /// </summary>
    private int totalSlotCount;

    public List<uint> SelectedRuneSlots { get; } = [];
    public List<CNetData.RuneItem> FilterRunesInInventory { get; private set; } = [];

    /// <summary>Effects to show. If the list is empty or contains 0, all runes are shown.</summary>
    public List<int> SelectedFilterOptionIDs { get; } = [];
    public CNetData.ERuneSortType SortingType { get; private set; }

    private static CUIManager Windows => CUIManager.s_Instance;

    public void Show(bool isVisible)
    {
        ACTIVE = isVisible;
        runeInventoryBottomObject.ActiveSelf = isVisible && !Windows.IsVisible(UI_UID.Post) && !Windows.IsVisible(UI_UID.Auction);
        SelectedFilterOptionIDs.Clear();
        if (!isVisible)
        {
            Windows.CloseWindow(UI_UID.RuneFilter);
            return;
        }
        SortingType = CNetData.ERuneSortType.Ascending;
        // A filter set with SetEquipSlotFilter is kept only if the rune window is open; otherwise
        // runes for every place are shown again.
        equipSlotFilter = Windows.IsVisible(UI_UID.RuneWindow) ? equipSlotFilter : EItemEquipSlot.IES_NONE;
    }

    protected override void OnDraw()
    {
        FilterRunesInInventory = GetRunesInInventory();
        int shown = FilterRunesInInventory.Count;
        int held = CNetData.s_Instance.RuneInventory.Count;
        amountText.Text = shown == held
            ? CLocalization.Format("Text_RuneInven_Volume", held)
            : CLocalization.Format("Text_RuneInven_Some", shown, held);
        if (totalSlotCount == 0)
        {
            runeInventoryScrollView.SetListItems(0); // the list has to find out how many cells fit in a line
        }
        // CellCount rounds up to whole rows and adds five: 12 runes in 4 columns give 12 + 20 = 32
        // cells, and 13 give 16 + 20 = 36. It divides by the number of columns, which therefore
        // must not be 0. The limit of 300 includes the empty rows.
        totalSlotCount = Math.Min(CellCount(FilterRunesInInventory.Count, runeInventoryScrollView.GetCurrentNumCellsPerGroup()), MostCells);
        runeInventoryScrollView.SetListItems(totalSlotCount);
    }

    public void UpdateSelectItem(uint runeIndex, bool isSelected)
    {
        if (!isSelected)
        {
            SelectedRuneSlots.Remove(runeIndex);
        }
        else if (!SelectedRuneSlots.Contains(runeIndex))
        {
            SelectedRuneSlots.Add(runeIndex);
        }
    }

    public void ClearAllSelectedIcon() => SelectedRuneSlots.Clear();

    public void Close()
    {
        SelectedRuneSlots.Clear();
        SelectedFilterOptionIDs.Clear();
    }

    public void SetSortingType(CNetData.ERuneSortType type) => SortingType = type;
    public void SetEquipSlotFilter(EItemEquipSlot slot) => equipSlotFilter = slot;

    /// <summary>Number of cells: whole rows, and some empty rows below.</summary>
    internal static int CellCount(int runes, int columns) => (runes + columns - 1) / columns * columns + EmptyRows * columns;

    protected override void OnCreate()
    {
        runeInventoryScrollView.OnGetItem = OnGetRuneItem;
        runeFilterButton.Clicked.Add(ShowFilter);
    }

    private static void ShowFilter()
    {
        if (Windows.IsVisible(UI_UID.ItemInfo))
        {
            CUIItemInfoWindow.GetWindow()?.CloseItemInfoAll(true, true);
        }
        if (Windows.IsVisible(UI_UID.RuneFilter))
        {
            Windows.CloseWindow(UI_UID.RuneFilter);
        }
        else
        {
            Windows.OpenWindow(UI_UID.RuneFilter);
        }
    }

    private CNetData.RuneItem? OnGetRuneItem(int index)
    {
        // Cells beyond the last rune belong to the empty rows; null makes the cell clear its slot.
        if (index >= FilterRunesInInventory.Count)
        {
            return null;
        }
        CNetData.RuneItem rune = FilterRunesInInventory[index];
        // SelectedRuneSlots holds the selection; this flag only carries it to the cell, so it is
        // written anew at each filling.
        rune.isSelected = SelectedRuneSlots.Contains(rune.index);
        return rune;
    }

    private List<CNetData.RuneItem> GetRunesInInventory()
    {
        // The key check comes first because the row fetched after it is needed for filter and
        // order. A rune without a row in ItemData passes MayBeTraded; any other can be ruled out
        // by each open trading window.
        IEnumerable<(CNetData.RuneItem Rune, CGameTable.SRuneData Row)> runes =
            from rune in CNetData.s_Instance.RuneInventory.Values
            where CGameTable.RuneTableData.IsKey(rune.index) && MayBeTraded(rune.index)
            select (rune, CGameTable.RuneTableData.GetValue(rune.index)) into entry
            where (equipSlotFilter == EItemEquipSlot.IES_NONE || entry.Item2.RuneEquipType == equipSlotFilter)
                && IsWanted((uint)entry.Item2.EffectID)
            select entry;
        // Both sorts are stable, so runes of the same grade keep the order in which the inventory
        // yields them, in either direction.
        return [.. (SortingType == CNetData.ERuneSortType.Ascending
                ? runes.OrderBy(static entry => entry.Row.RuneGrade)
                : runes.OrderByDescending(static entry => entry.Row.RuneGrade))
            .Select(static entry => entry.Rune)];
    }

    /// <summary>
    /// A 0 in the list switches the filter off even beside other IDs. With a filter on, a rune
    /// whose effect has no row is hidden.
    /// </summary>
    private bool IsWanted(uint effect) => SelectedFilterOptionIDs.Count == 0 || SelectedFilterOptionIDs.Contains(NoOption)
        || (CGameTable.EffectData.TryGet(effect, out var row) && SelectedFilterOptionIDs.Contains((int)row.Option_Type));

    /// <summary>Whether the open window can trade this rune.</summary>
    private static bool MayBeTraded(uint rune) => CGameTable.ItemData.GetValue(rune) is not { } row
        || !((Windows.IsVisible(UI_UID.Auction) && !row.Auction_Check) || (Windows.IsVisible(UI_UID.Storage) && !row.m_Warehouse_Check)
            || (Windows.IsVisible(UI_UID.Post) && !row.m_Personal_Trade_Check)
            || (Windows.IsVisible(UI_UID.Shop_Npc) && !row.m_Sell_Check));
}
