/*
 * Provides the popup that narrows a list in two ways, with one variant for items and one for
 * creature cards. Type, the choice in the dropdown, lives in the popup, while the chosen effects
 * are saved through a CollectFilter and outlast it. Open brings the dropdown and the effects in
 * line with these values. Each change by the player is stored first and then raises Changed, so a
 * listener reads the new choice.
 */
namespace Tiv;

/// <summary>Filters a list by progress and by effects. The filter by progress lasts until the window closes.</summary>
internal abstract class CollectSort : CUIBase
{
    [Widget] protected UIButton m_SortType = null!;
    [Widget] protected Label m_SortTypeText = null!;
    [Widget] protected CUIDropdownList m_SortType_ScrollRect = null!;
    [Widget] protected CUIListView m_scrollViewGrid = null!;

    /// <summary>Raised when the list has to be drawn anew.</summary>
    public Signal Changed { get; } = new();

    /// <summary>True if the filter hides something. It does so even while this popup is closed.</summary>
    public bool Narrows => Type != 0 || !Choices.IsChosen(0);

    /// <summary>
    /// A position in TypeKeys; 0 is the first entry, which hides nothing.
    /// </summary>
    protected int Type { get; private set; }
    protected abstract CollectFilter Choices { get; }
    protected abstract string[] TypeKeys { get; }

    public void Open()
    {
        ACTIVE = true;
        // Forget resets Type alone, so the label and the dropdown are brought in line here.
        SelectSortType(Type);
        m_scrollViewGrid.ReleaseAllObject();
        for (int filter = 0; filter < Choices.Count; filter++)
        {
            // Each handler needs its own copy: the loop variable is shared, and after the loop it
            // would be Choices.Count for all of them.
            int chosen = filter;
            m_scrollViewGrid.AddObject<CollectSortSlot>().SetData(Choices.Name(filter), () => Toggle(chosen));
        }
        ShowChoices();
    }

    public void Close() => ACTIVE = false;

    /// <summary>Clears the filter by progress.</summary>
    public void Forget() => Type = 0;

    protected override void OnCreate()
    {
        m_SortType_ScrollRect.Initialize();
        Array.ForEach(TypeKeys, key => m_SortType_ScrollRect.AddItem(CLocalization.GetValue(key)));
        m_SortType_ScrollRect.OnDropdownListItemChanged(type =>
        {
            SelectSortType(type);
            Changed.Raise();
        });
        m_SortType_ScrollRect.OpenFrom(m_SortType);
    }

    private void SelectSortType(int type)
    {
        Type = type;
        m_SortTypeText.Text = CLocalization.GetValue(TypeKeys[type]);
        m_SortType_ScrollRect.SelectItem(type);
        m_SortType_ScrollRect.Close();
    }

    private void Toggle(int filter)
    {
        Choices.Toggle(filter);
        // One toggle can change several marks, so all are set again. With only the first bit set
        // the value is 1; choosing effect 2 gives 5, and clearing the first bit leaves 4.
        ShowChoices();
        Changed.Raise();
    }

    private void ShowChoices()
    {
        // Entry and filter share a number because Open adds the entries in filter order.
        for (int filter = 0; filter < m_scrollViewGrid.ListCount; filter++)
        {
            m_scrollViewGrid.List[filter].Get<CollectSortSlot>()!.Mark(Choices.IsChosen(filter));
        }
    }
}

/// <summary>One of the effects to choose.</summary>
internal sealed class CollectSortSlot : CUIBase
{
    [Widget] private Node m_Image = null!;
    [Widget] private Label m_Text = null!;
    [Widget] private UIButton m_Button = null!;
    private Action? _touched;

    public void SetData(string text, Action touched) => (m_Text.Text, _touched) = (text, touched);
    public void Mark(bool chosen) => m_Image.ActiveSelf = chosen;

    protected override void OnCreate() => m_Button.Clicked.Add(() => _touched?.Invoke());
}

/// <summary>The filter for collections of items.</summary>
internal sealed class CUIItemCollectSort : CollectSort
{
    /// <summary>
    /// The order must match the numbers of EITEM_SORT_DROPDOWN_TYPE, because the chosen position is
    /// cast to it.
    /// </summary>
    private static readonly string[] s_types =
        ["Text_All", "Text_PetSort_Ing", "Text_ItemCollect_Complete", "Text_ItemCollect_NotComplete"];

    /// <summary>
    /// Static, so CUIItemCollectView can test its rows without reaching for a popup.
    /// </summary>
    public static CollectFilter Filter { get; } = new("ItemCollectSort", CGameTable.ItemEffectFilterData);

    public EITEM_SORT_DROPDOWN_TYPE ItemCollectSortType => (EITEM_SORT_DROPDOWN_TYPE)Type;
    protected override CollectFilter Choices => Filter;
    protected override string[] TypeKeys => s_types;
}

/// <summary>The filter for creature cards.</summary>
internal sealed class CUIMonsterCollectSort : CollectSort
{
    private static readonly string[] s_types =
        ["IG_MAX", "Text_ItemCollect_NotRegister", "IG_NARMAL", "IG_GOOD", "IG_RARE", "IG_EPIC", "IG_LEGENDRY"];

    /// <summary>
    /// Has a key of its own, so that the choices for cards and for items are saved apart.
    /// </summary>
    public static CollectFilter Filter { get; } = new("MonsterCollectSort", CGameTable.MonsterEffectFilterData);

    public EMONSTERSORTDROPDWON_TYPE MonsterCollectSortType => (EMONSTERSORTDROPDWON_TYPE)Type;
    protected override CollectFilter Choices => Filter;
    protected override string[] TypeKeys => s_types;
}
