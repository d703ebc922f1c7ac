/*
 * Lets the player browse recipes by class, tab and category, or search for them by an item, and
 * choose the materials of a row. The selection is kept in fields, except for the filter, which is
 * read from the settings that CUIManager holds. Changes to it end in Begin, which computes the
 * list with Listed and redraws the categories; OnDraw computes the list again, so that it follows
 * the bag. A click on a material leads through the option popup and the change popup back to the
 * row stored in _changed. While either popup is open, OnDraw leaves the list alone.
 */
namespace Tiv;

/// <summary>All recipes, listed by category, or by an item that is searched for as a result or as a material.</summary>
[Window(UI_UID.ItemMake, "UI/ItemMakeWindow", Layer.Full, Button = "Btn_Making",
    Level = 9, Content = [ContentDefine.CONTENT_MAKING], NotIn = Places.Tower)]
internal sealed class CUIItemMakeWindow : CUIWindow
{
    /// <summary>
    /// Subcategory 1 stands for the whole main category: IsChosen then doesn't compare
    /// subcategories.
    /// </summary>
    private const int AllSubCategories = 1;

    /// <summary>One tab for each root category, in order.</summary>
    [Widget] private List<Toggle> topToggleGroup = [];
    [Widget] private DropdownField playerClassDropdownList = null!;
    [Widget] private DropdownField scrollviewFilterDropdownList = null!;
    [Widget] private DropdownField searchingOptionDropdownList = null!;
    [Widget] private Button searchingObjectButton = null!;
    [Widget] private Label selectedSearchingObjectNameText = null!;
    [Widget] private Button resetSearchingButton = null!;
    [Widget] private ItemMakeCategoryPanel categoryPanel = null!;
    [Widget] private CUIScrollViewBaseUlong itemScrollView = null!;
    [Widget] private Node noItemMakeObject = null!;
    [Widget] private CUIMakeMaterialOption materialOptionPopup = null!;
    [Widget] private CUIMakeMaterialChangePopup materialChangePopup = null!;

    private List<CGameTable.CItemMakeProperty> m_MakeItems = [];
    private EPlayerClass m_SelectPlayerClass;
    private ESearchingOptionType m_SearchOptionType;
    /// <summary>
    /// The row whose material was clicked last. The change popup doesn't know the row, so its
    /// choice is passed on through this field.
    /// </summary>
    private CUIItemMakeSlot? _changed;

    /// <summary>The item searched for; 0 if the categories decide what is listed.</summary>
    private uint m_SearchItemIndex;

    /// <summary>Whether the search looks for results or for materials.</summary>
    public enum ESearchingOptionType { SearchingItem, SearchingMaterial }

    /// <summary>The material searched for; 0 for none. All recipes that use it are listed.</summary>
    public uint WantedMaterial => m_SearchOptionType == ESearchingOptionType.SearchingMaterial ? m_SearchItemIndex : 0;

    /// <summary>
    /// Counts from 1, while the tabs count from 0: the first tab is root 1.
    /// </summary>
    public int SelectRootCategory { get; private set; }
    public int SelectMainCategory { get; private set; }
    public int SelectSubCategory { get; private set; }

    private static CUIManager.CItemMakeSettingData Remembered => CUIManager.s_Instance.ItemMakeSettingData;

    /// <summary>Called by other windows to search for an item.</summary>
    public void SetSearchItemFromOther(ESearchingOptionType searchType, uint searchItemIndex)
    {
        // Has to be set before Search, which looks in the index for this type. Search may switch
        // the type if the item is only in the other index, so the filters are filled afterwards.
        m_SearchOptionType = searchType;
        Search(searchItemIndex);
        FillFilters();
    }

    public override void Close()
    {
        // The root isn't saved, because OnVisible derives it from the main category.
        Remembered.SaveSetting(m_SelectPlayerClass, SelectMainCategory, SelectSubCategory, -1);
        CUIManager.s_Instance.CloseWindow(UI_UID.AutoComboBox);
        base.Close();
    }

    /// <summary>If a popup about a material is open, only that is closed.</summary>
    public override bool Escape()
    {
        if (!materialOptionPopup.ACTIVE && !materialChangePopup.ACTIVE)
        {
            return base.Escape();
        }
        materialOptionPopup.ACTIVE = materialChangePopup.ACTIVE = false;
        return true;
    }

    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type)
    {
        // A material slot without a material falls through to the item information below.
        if (_slot is CUISlotMakeChange { Material: { } material })
        {
            _changed = _slot.Node.GetAbove<CUIItemMakeSlot>();
            materialOptionPopup.SetEvent(material.SelItemIndex, material.MatItemEnchant, () =>
            {
                // The option popup closes itself before it calls this, and the change popup opens
                // in the same call, so the list isn't redrawn in between and the row still has its
                // recipe.
                if (_changed is { Recipe: { } recipe })
                {
                    materialChangePopup.SetMaterialChangeData(recipe, material);
                }
            });
        }
        else if (CGameTable.ItemData.GetValue(_slot.ItemIndex) is { } row)
        {
            CUIItemInfoWindow.GetWindow()?.OpenItemInfoPopup(row, _slot.ItemPower, _slot.ItemCount, 0);
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        materialOptionPopup.ACTIVE = materialChangePopup.ACTIVE = false;
        for (int at = 0; at < topToggleGroup.Count; at++)
        {
            // A copy for each tab. The handlers would otherwise share the loop variable and all
            // see its final value.
            int root = at + 1;
            topToggleGroup[at].Changed.Add(on =>
            {
                // Changed is also raised with false, for which nothing is to be done.
                if (on)
                {
                    SelectRoot(root);
                    Begin();
                }
            });
        }
        // The first entry is class 1; FillFilters subtracts the 1 again.
        playerClassDropdownList.Changed.Add(at => Change(() => m_SelectPlayerClass = (EPlayerClass)(at + 1)));
        scrollviewFilterDropdownList.Changed.Add(at => Change(() => Keep(at)));
        searchingOptionDropdownList.Changed.Add(at =>
        {
            // The entries in FillFilters have to keep the order of the enum. The item stays the
            // same and is searched for again.
            m_SearchOptionType = (ESearchingOptionType)at;
            Search(m_SearchItemIndex);
        });
        searchingObjectButton.Clicked.Add(AskWhat);
        resetSearchingButton.Clicked.Add(() => Search(0));
        categoryPanel.Chosen.Add(chosen => Change(() => (SelectMainCategory, SelectSubCategory) = chosen));
        // The list may ask for a row past the end, for example after the recipes have become
        // fewer; it then gets null.
        itemScrollView.OnGetItem = at => at < m_MakeItems.Count ? m_MakeItems[at] : null;
        materialChangePopup.Chosen.Add(material => _changed?.SetMaterial(material));
    }

    /// <summary>Opens the category that the player saw last, or the one that a quest needs.</summary>
    protected override void OnVisible(bool visible)
    {
        materialOptionPopup.ACTIVE = materialChangePopup.ACTIVE = false;
        if (!visible)
        {
            return;
        }
        CNetHandler.s_Instance.cs_item_make_limit_list_req();
        // Without a remembered class, the character's own is used. This has to be settled before
        // the quest is looked up, because IsAsked only accepts recipes for this class.
        m_SelectPlayerClass = Remembered._nClass != EPlayerClass.PC_NONE
            ? Remembered._nClass
            : (EPlayerClass)CNetData.s_Instance.m_MyPlayer.m_bClass;
        SelectRoot(ItemMakeCategoryPanel.RootOf(Remembered._nMainCategoryIndex));
        // SelectRoot has already chosen the first categories of the tab. They are replaced only if
        // the remembered category belongs to this tab.
        if (ItemMakeCategoryPanel.MainCategories(SelectRootCategory).Contains(Remembered._nMainCategoryIndex))
        {
            (SelectMainCategory, SelectSubCategory) = (Remembered._nMainCategoryIndex, Remembered._nSubCategoryIndex);
        }
        // Comes after the remembered category so that a quest takes precedence over it.
        if (CGameTable.ItemMake.m_listMakeItems.Find(IsAsked) is { } asked)
        {
            SelectRoot(asked.RootCategory);
            (SelectMainCategory, SelectSubCategory) = (asked.MainCategory, asked.SubCategory);
        }
        FillFilters();
        Begin();
    }

    /// <summary>True if a quest under way asks for this item, or for any item of its grade.</summary>
    private bool IsAsked(CGameTable.CItemMakeProperty entry) =>
        CGameUtility.IsUseClass(m_SelectPlayerClass, entry.UsePlayerClass)
        && CQuestManager.Present?.Followed.Any(quest =>
            quest is { m_eQuestState: EQuestState.QS_ING, m_QuestTable: { Mission_Clear_Id: > 0 and var wanted } row }
            && row.Mission_Type switch
            {
                EQuestMissionType.QMT_MAKE_ITEM => entry.ItemIndex == wanted,
                EQuestMissionType.QMT_MAKE_ITEM_GRADE => (uint?)CGameTable.ItemData.GetValue(entry.ItemIndex)?.Grade == wanted,
                _ => false,
            }) == true;

    private void FillFilters()
    {
        // The second argument of Range is a count, so this relies on classes numbered from 1
        // without gaps, with PC_LANCER as the last one listed.
        playerClassDropdownList.Fill(Enumerable.Range((int)EPlayerClass.PC_COMMON, (int)EPlayerClass.PC_LANCER)
            .Select(static type => CGameUtility.GetClassName((EPlayerClass)type)), (int)m_SelectPlayerClass - 1);
        // The order matters: IsWanted takes index 0 as no filter and any other as only recipes
        // with enough materials.
        scrollviewFilterDropdownList.Fill([CLocalization.GetValue("Text_MakeAll"), CLocalization.GetValue("Text_MakePossible")],
            Remembered._nFilterIndex);
        searchingOptionDropdownList.Fill([CLocalization.GetValue("Text_MakeFindResult"), CLocalization.GetValue("Text_MakeFindMaterial")],
            (int)m_SearchOptionType);
    }

    /// <summary>Selects a tab, with its first category and subcategory.</summary>
    private void SelectRoot(int root)
    {
        SelectRootCategory = root;
        // If there are no categories, FirstOrDefault gives 0.
        SelectMainCategory = ItemMakeCategoryPanel.MainCategories(root).FirstOrDefault();
        SelectSubCategory = ItemMakeCategoryPanel.SubCategories(SelectMainCategory).FirstOrDefault();
        if (root <= topToggleGroup.Count)
        {
            // Set quietly because the tab's own handler would select the root and list the recipes
            // a second time. A root without a tab is selected all the same.
            topToggleGroup[root - 1].SetQuietly(true);
        }
    }

    /// <summary>
    /// Ensures that a changed selection is followed by a new list.
    /// </summary>
    private void Change(Action change)
    {
        change();
        Begin();
    }

    /// <summary>Lists the recipes anew, from the top.</summary>
    private void Begin()
    {
        m_MakeItems = Listed();
        itemScrollView.SetListItems(m_MakeItems.Count);
        categoryPanel.Show(SelectRootCategory, SelectMainCategory, SelectSubCategory);
    }

    /// <summary>
    /// Offers only items that are in the item table, so the lookup of the name can't give null.
    /// </summary>
    private void AskWhat() => CUIManager.s_Instance.GetCreateWindow<CUIAutoComboBox>()?.SetDropBox((item, _) =>
    {
        CUIManager.s_Instance.CloseWindow(UI_UID.AutoComboBox);
        Search(item);
    }, static () => CGameTable.ItemMake.MakeItemSearchIndexes.Where(CGameTable.ItemData.IsKey)
        .Select(static item => new CUIAutoComboBox.ItemProps(item, CGameTable.ItemData.GetValue(item)!.m_Name)), EAutoComplete.ItemMake);

    /// <summary>
    /// Saves the filter at once, since IsWanted reads it from there. The remembered class and
    /// categories are written back unchanged; the current ones are saved in Close.
    /// </summary>
    private static void Keep(int filter) =>
        Remembered.SaveSetting(Remembered._nClass, Remembered._nMainCategoryIndex, Remembered._nSubCategoryIndex, filter);

    /// <summary>Searches for an item. If it isn't among the listed recipes, those without materials are included, then the other tabs and classes.</summary>
    private void Search(uint item)
    {
        m_SearchItemIndex = item;
        // Skipped for 0, which ends a search and returns to the categories.
        if (item != 0 && !Found(item).Any())
        {
            // it is only ever made, or only ever used
            m_SearchOptionType = m_SearchOptionType == ESearchingOptionType.SearchingItem
                ? ESearchingOptionType.SearchingMaterial
                : ESearchingOptionType.SearchingItem;
            FillFilters();
        }
        // The item is known, but the filter, the class or the tab hides its recipes.
        if (item != 0 && Listed().Count == 0 && Found(item).FirstOrDefault() is { } first)
        {
            // The restrictions are lifted in steps. First the filter goes, which is enough if only
            // materials were lacking. If the list is still empty, as for a recipe on tab 3 while
            // tab 1 is open, the class becomes common and the tab of the first match is selected.
            Keep(0);
            if (Listed().Count == 0)
            {
                m_SelectPlayerClass = EPlayerClass.PC_COMMON;
                SelectRoot(first.RootCategory);
            }
            FillFilters();
        }
        Begin();
    }

    private IEnumerable<CGameTable.ItemMakeSearchData> Found(uint item)
    {
        bool isMade = m_SearchOptionType == ESearchingOptionType.SearchingItem;
        Dictionary<int, Dictionary<uint, List<CGameTable.ItemMakeSearchData>>> roots =
            isMade ? CGameTable.ItemMake.MakeItemSearchData : CGameTable.ItemMake.MakeItemByMaterialSearchData;
        // Both indexes lead from the root to the item to its entries. A root that doesn't know the
        // item adds nothing.
        return roots.Values.SelectMany(root => root.GetValueOrDefault(item) ?? []);
    }

    private List<CGameTable.CItemMakeProperty> Listed()
    {
        if (m_SearchItemIndex == 0)
        {
            return CGameTable.ItemMake.m_listMakeItems.FindAll(entry => IsChosen(entry) && IsWanted(entry));
        }
        // The entries name the crafted item, also when a material is searched for. Enchant levels
        // aren't compared, so each listed level of a found item appears.
        HashSet<uint> found = [.. Found(m_SearchItemIndex)
            .Where(entry => entry.RootCategory == SelectRootCategory)
            .Select(static entry => entry.ItemIndex)];
        // A search stays within the selected tab but ignores the main category and subcategory,
        // which is why OnDraw hides their panel.
        return CGameTable.ItemMake.m_listMakeItems.FindAll(entry =>
            entry.RootCategory == SelectRootCategory && found.Contains(entry.ItemIndex) && IsWanted(entry));
    }

    protected override void OnDraw()
    {
        if (materialOptionPopup.ACTIVE || materialChangePopup.ACTIVE)
        {
            return; // the row for which the popup was opened must not move
        }
        bool searches = m_SearchItemIndex != 0;
        selectedSearchingObjectNameText.Text = searches
            ? CGameTable.ItemData.GetValue(m_SearchItemIndex)?.Name ?? ""
            : CLocalization.GetValue("Text_Guild_SearchButton");
        resetSearchingButton.Node.ActiveSelf = searchingOptionDropdownList.ACTIVE = searches;
        categoryPanel.ACTIVE = !searches;
        m_MakeItems = Listed();
        itemScrollView.SetListItems(m_MakeItems.Count);
        noItemMakeObject.ActiveSelf = m_MakeItems.Count == 0;
    }

    private bool IsChosen(CGameTable.CItemMakeProperty entry) =>
        entry.MainCategory == SelectMainCategory && (SelectSubCategory == AllSubCategories || entry.SubCategory == SelectSubCategory);

    /// <summary>
    /// The common class lets recipes of every class through. The filter checks materials only, so a
    /// recipe that is too expensive or closed can still be listed.
    /// </summary>
    private bool IsWanted(CGameTable.CItemMakeProperty entry) =>
        (m_SelectPlayerClass == EPlayerClass.PC_COMMON || CGameUtility.IsUseClass(m_SelectPlayerClass, entry.UsePlayerClass))
        && (Remembered._nFilterIndex == 0
            || (CGameTable.ItemMake.GetValue(entry.ItemIndex, entry.ItemEnchantValue) is { } recipe && ItemMake.IsEnoughMaterials(recipe)));
}
