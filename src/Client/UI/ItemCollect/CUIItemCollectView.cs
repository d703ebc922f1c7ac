/*
 * Shows one category of collections with its progress, and keeps the state of the collections of
 * all categories. The first Open requests the list; the answers fill m_CollectViewItems, the last
 * page leads to a request for the favourites, and their answer calls ShowList. ShowList decides
 * which rows are listed and in what order, while OnDraw only refreshes what those rows show. Later
 * answers change single rows in place, so once the rows exist, this class requests the list again
 * only when news was missed.
 */
using System.Globalization;

namespace Tiv;

/// <summary>The collections of one category. The items given to them are requested once, then updated by each answer.</summary>
internal sealed class CUIItemCollectView : CUIGroupView
{
    private const int CellsInLine = 4, OneLine = 92, TwoLines = 174;
    /// <summary>
    /// Picks the notice for the event page and is also the highest category that PageOf looks at,
    /// so changing it affects both.
    /// </summary>
    private const int Event = 5;

    private static readonly string[] s_categories =
    [
        "Text_ItemCollect_Category_Normal", "Text_ItemCollect_Category_Good", "Text_ItemCollect_Category_Rare",
        "Text_ItemCollect_Category_Epic", "Text_ItemCollect_Category_Special", "Text_ItemCollect_Category_Event",
    ];

    /// <summary>
    /// Every collection of the table by its index, whatever its category. It's empty until the
    /// first answer, and both Open and SetItemCollectionData rely on that to tell whether the rows
    /// exist.
    /// </summary>
    private readonly Dictionary<uint, CUIItemCollectViewItemData> m_CollectViewItems = [];
    private readonly OrderedDictionary<uint, CUIItemCollectViewItemData> m_CollectionViews = [];

    [Widget] private CUIScrollViewBaseUint m_scrollViewGrid = null!;
    [Widget] private Label m_ItemCollectNotice = null!;
    [Widget] private Label m_ItemCollectMainNotice = null!;
    [Widget] private UIBarLong m_CollectSlider = null!;
    [Widget] private Label m_CollectSliderText = null!;
    [Widget] private Label m_CollectCategory = null!;
    [Widget] private CUIItemCollectEffectView m_ItemCollectEffectView = null!;
    [Widget] private CUIItemCollectItemInfo m_ItemCollectItemInfo = null!;

    private static CNetHandler Net => CNetHandler.s_Instance;

    public CUIItemCollectItemInfo ItemInfo => m_ItemCollectItemInfo;

    /// <summary>
    /// Pages count from 1 and categories from 0: page 6 shows category 5, the events.
    /// </summary>
    private int CategoryId => GroupViewID - 1;
    /// <summary>
    /// Builds a new array on each read, so callers keep the result in a local.
    /// </summary>
    private CUIItemCollectViewItemData[] OfCategory =>
        [.. m_CollectViewItems.Values.Where(row => row.CollectionData.CategoryIdx == CategoryId)];

    public override void Open()
    {
        base.Open();
        string notice = CategoryId == Event ? "Text_ItemCollect_EventInfo" : "Text_ItemCollect_NoticeText";
        m_ItemCollectMainNotice.Text = CLocalization.GetValue(notice);
        m_ItemCollectItemInfo.OnClickClose();
        m_ItemCollectEffectView.InitItemCollectData();
        if (m_CollectViewItems.Count == 0)
        {
            Net.cs_item_collection_list_req();
        }
        ShowList();
    }

    public override bool Escape()
    {
        // Read before closing, because the result tells the caller whether there was something to
        // close.
        bool shown = m_ItemCollectItemInfo.ACTIVE;
        m_ItemCollectItemInfo.OnClickClose();
        return shown;
    }

    /// <summary>The page with a collection that takes the item: the open page if possible, otherwise the first; 0 if there is none.</summary>
    public int PageOf(uint item) => m_CollectViewItems.Values
        .Where(row => row.CollectionData.CategoryIdx <= Event && row.CollectionData.GetItemSlotInfo(item) >= 0)
        .Select(static row => row.CollectionData.CategoryIdx + 1).OrderBy(page => page == GroupViewID ? 0 : page).FirstOrDefault();

    /// <summary>Lists the collections that match the search and the filter, and scrolls to the top.</summary>
    public void ShowList()
    {
        CUIItemCollectSearch search = Node.GetAbove<CUIItemCollect>()!.Search;
        EITEM_SORT_DROPDOWN_TYPE type = search.ItemSort.ItemCollectSortType;
        uint item = search.Item;
        CUIItemCollectViewItemData[] category = OfCategory;
        // Must run before the sort, which orders by the State that this updates.
        UseCheck(category);
        m_CollectionViews.Clear();
        foreach (CUIItemCollectViewItemData row in CUIItemCollectViewItemData.GetSortItemData(category.Where(row => IsListed(row, type)
            && CUIItemCollectSort.Filter.Passes(row.CollectionData.ListOptionIdx)
            && (item == 0 || row.CollectionData.GetItemSlotInfo(item) >= 0))))
        {
            m_CollectionViews.Add(row.CollectionIndex, row);
        }
        m_scrollViewGrid.SetDicItems(m_CollectionViews, reset: true);
        // Stays hidden while no rows exist yet, so that waiting for the server's answer doesn't
        // look like an empty result.
        m_ItemCollectNotice.Node.ActiveSelf = m_CollectionViews.Count == 0 && m_CollectViewItems.Count > 0;
        string notice = category.Length > 0 ? "Text_ItemCollect_NotSelect" : "Text_ItemCollect_NotSerach";
        m_ItemCollectNotice.Text = CLocalization.GetValue(notice);
        string name = s_categories.ElementAtOrDefault(CategoryId) ?? s_categories[0];
        m_CollectCategory.Text = CLocalization.Format("Text_ItemCollect_RateText", CLocalization.GetValue(name));
    }

    /// <summary>A percentage without decimals, rounded down.</summary>
    public static string Rate(int complete, int all) =>
        string.Create(CultureInfo.CurrentCulture, $"{(all > 0 ? complete * 100 / all : 0)}%");

    protected override void UIInitial()
    {
        base.UIInitial();
        // The delegate is bound to this dictionary object, so ShowList clears and refills it
        // instead of replacing it.
        m_scrollViewGrid.OnGetItemByKey = m_CollectionViews.GetValueOrDefault;
        // The height follows from the number of slots: 4 fit in one line and give 92, 5 give 174.
        // An index that isn't listed gives -1.
        m_scrollViewGrid.OnGetItemHeightByKey = index => m_CollectionViews.TryGetValue(index, out CUIItemCollectViewItemData? row)
            ? row.CollectionData.ListCollectData.Count > CellsInLine ? TwoLines : OneLine
            : -1;
        m_scrollViewGrid._bChangeSize = true;
        this.Hear(Net.CollectionPage, SetItemCollectionData);
        this.Hear(Net.FavoriteCollections, SetItemCollectionFavoriteList);
        this.Hear(Net.FavoriteCollectionChanged, SetItemCollectionFavorite);
        this.Hear(Net.CollectionRegistered, SetItemCollectionRegist);
        this.Hear(Net.CollectionCompleted, SetItemCollectionIdx);
        // needed even while the page is hidden, because it doesn't request the list again when it opens
        this.Hear(Net.NewsMissed, _ => Net.cs_item_collection_list_req());
    }

    /// <summary>
    /// A collection with 1 of 3 slots filled counts as begun and is left out by
    /// EIS_SORTNOTCOMPLETE, which takes only untouched ones. That case also tests IsComplete,
    /// because a collection can be marked complete without any recorded slot.
    /// </summary>
    private static bool IsListed(CUIItemCollectViewItemData row, EITEM_SORT_DROPDOWN_TYPE type) => type switch
    {
        EITEM_SORT_DROPDOWN_TYPE.EIS_SORTING => row.IsBegun,
        EITEM_SORT_DROPDOWN_TYPE.EIS_SORTCOMPLETE => row.IsComplete,
        EITEM_SORT_DROPDOWN_TYPE.EIS_SORTNOTCOMPLETE => row.IsUntouched && !row.IsComplete,
        _ => true,
    };

    /// <summary>Looks through the bag for items that can be given.</summary>
    private static void UseCheck(CUIItemCollectViewItemData[] rows) => Array.ForEach(rows, static row => row.UseCheck());

    /// <summary>
    /// Redraws the rows without sorting them anew. Otherwise, each item found or given would move them, and the next tap could
    /// give away an item that the player didn't mean.
    /// </summary>
    protected override void OnDraw()
    {
        CUIItemCollectViewItemData[] category = OfCategory;
        UseCheck(category);
        m_scrollViewGrid.Rebind();
        // Counts the whole category, not only the listed rows, so a filter or a search doesn't
        // alter the progress.
        int complete = category.Count(static row => row.IsComplete);
        m_CollectSlider.Init(category.Length, complete);
        m_CollectSliderText.Text = Rate(complete, category.Length);
    }

    /// <summary>
    /// Takes one page of the answer. Rows are created once and then only added to, so a repeated
    /// list undoes nothing: slots already filled are ignored, and indices without a row are
    /// skipped.
    /// </summary>
    private void SetItemCollectionData((List<CNetHandler.CItemCollection> Items, bool Last) page)
    {
        if (m_CollectViewItems.Count == 0)
        {
            foreach (uint index in CGameTable.ItemCollection.GetKeyList())
            {
                m_CollectViewItems[index] = new CUIItemCollectViewItemData(CGameTable.ItemCollection.GetValue(index));
            }
        }
        CNetData.s_Instance.m_ItemCollectIndices.ForEach(index => m_CollectViewItems.GetValueOrDefault(index)?.CompleteCollection());
        page.Items.ForEach(entry => m_CollectViewItems.GetValueOrDefault(entry.CollectionIndex)?.SetRegisterItem(entry.ItemIndex));
        if (page.Last)
        {
            // Asked for last, because the favourites affect the order and their answer is what
            // lists the rows.
            Net.cs_item_collection_favorite_list_req();
        }
    }

    private void SetItemCollectionFavoriteList(List<uint> favourites)
    {
        // Sets the mark on every row, so favourites missing from the answer lose theirs.
        foreach (CUIItemCollectViewItemData row in m_CollectViewItems.Values)
        {
            row.IsFavorite = favourites.Contains(row.CollectionIndex);
        }
        Vector2 place = m_scrollViewGrid.Place;
        ShowList();
        m_scrollViewGrid.Place = place; // after a lost line the list comes anew, and the player may have scrolled
    }

    /// <summary>Marks a favourite. Its row isn't moved.</summary>
    private void SetItemCollectionFavorite((uint Collection, bool On) changed)
    {
        if (m_CollectViewItems.GetValueOrDefault(changed.Collection) is { } row)
        {
            row.IsFavorite = changed.On;
            m_scrollViewGrid.UpdateView(m_scrollViewGrid.GetDicIndex(changed.Collection), row);
        }
    }

    /// <summary>
    /// Records the filled slot but leaves the row's State as it was; the next UseCheck, from OnDraw
    /// or ShowList, updates it.
    /// </summary>
    private void SetItemCollectionRegist((uint Collection, uint Item, ulong UID, int Count) registered)
    {
        m_CollectViewItems.GetValueOrDefault(registered.Collection)?.SetRegisterItem(registered.Item);
        CNetData.s_Instance.SetRegisterItemCollectIndex(registered.Count);
        m_ItemCollectEffectView.InitItemCollectData();
    }

    /// <summary>
    /// CompleteCollection makes every slot count as filled, even those never recorded singly. An
    /// index without a row raises no alarm.
    /// </summary>
    private void SetItemCollectionIdx(uint collection)
    {
        if (m_CollectViewItems.GetValueOrDefault(collection) is { } row)
        {
            row.CompleteCollection();
            Node.GetAbove<CUIItemCollect>()!.CollectPopup.SetItemCollectAlarm(row.CollectionData);
            m_ItemCollectEffectView.InitItemCollectData();
        }
    }
}
