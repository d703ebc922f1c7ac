/*
 * Offers a sort order and a list of effect filters for the rune bag. The popup holds no selection
 * of its own: a tap goes through OnSelectedFilterButton to Toggle, which changes the bag's list in
 * place, and OnDraw reads that list back to mark the rows. Without a bag, taps do nothing and only
 * "all" is marked.
 */
namespace Tiv;

/// <summary>Filters and sorts the runes in the bag. The bag keeps the chosen options.</summary>
[Window(UI_UID.RuneFilter, "UI/SortingPopup", Layer.Popup)]
internal sealed class CUIRuneFilterPopup : CUIPopup
{
    /// <summary>
    /// Stands in the bag's list only on its own, never beside other options.
    /// </summary>
    private const int All = 0;

    [Widget] private DropdownField _order = null!;
    [Widget] private CUIListView runeFilterScrollRect = null!;
    private readonly List<RuneFilterScrollViewSlot> _options = [];

    private static CUIRuneInventory? Runes => CUIInven.Present.Alive()?.RuneInventory;

    protected override void UIInitial()
    {
        base.UIInitial();
        _order.Fill([CLocalization.GetValue("Text_Runefilter_Ascending"), CLocalization.GetValue("Text_Runefilter_Descending")]);
        // Positions in the dropdown are cast to and from ERuneSortType, so the texts must be
        // filled in the order of its values.
        _order.Show((int)(Runes?.SortingType ?? CNetData.ERuneSortType.Ascending));
        _order.Changed.Add(static order => Runes?.SetSortingType((CNetData.ERuneSortType)order));
        // The row for "all" comes first, then the options in the order of the table.
        foreach (int option in Enumerable.Range(0, CGameTable.RuneEffectFilterData.Count)
            .Select(static at => CGameTable.RuneEffectFilterData.GetValue(at).OptionID)
            .Prepend(All))
        {
            RuneFilterScrollViewSlot slot = runeFilterScrollRect.AddObject<RuneFilterScrollViewSlot>();
            slot.SetButton(option, OnSelectedFilterButton);
            _options.Add(slot);
        }
    }

    /// <summary>Adds an option to the chosen ones, or removes it. If none is left, "all" is chosen.</summary>
    internal static void Toggle(List<int> chosen, int option)
    {
        // From [0], a tap on 5 gives [5], and a second tap on 5 empties the list, which becomes
        // [0] again.
        chosen.Remove(All);
        if (option == All)
        {
            chosen.Clear();
        }
        else if (!chosen.Remove(option))
        {
            chosen.Add(option);
        }
        if (chosen.Count == 0)
        {
            chosen.Add(All);
        }
    }

    private void OnSelectedFilterButton(int option)
    {
        if (Runes is { } runes)
        {
            Toggle(runes.SelectedFilterOptionIDs, option);
        }
    }

    /// <summary>
    /// An empty list is shown like "all".
    /// </summary>
    protected override void OnDraw() => _options.ForEach(static slot =>
        slot.TurnSlot(Runes is not { SelectedFilterOptionIDs: { Count: > 0 } chosen }
            ? slot.OptionID == All
            : chosen.Contains(slot.OptionID)));
}

internal sealed class RuneFilterScrollViewSlot : CUIBase
{
    [Widget] private Button _button = null!;
    [Widget] private Label effectText = null!;
    [Widget] private Node selectingObject = null!;

    public int OptionID { get; private set; }

    public void SetButton(int option, Action<int> touched)
    {
        OptionID = option;
        // The name of the enum value serves as the key of the text.
        effectText.Text = option == 0 ? CLocalization.GetValue("Text_All") : CLocalization.GetValue(((EEffectOptionType)option).ToString());
        _button.Clicked.Add(() => touched(option));
    }

    public void TurnSlot(bool on) => selectingObject.ActiveSelf = on;
}
