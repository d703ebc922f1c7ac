using static Tiv.CLocalization;
using static Tiv.CNetData.EAuctionListType;

namespace Tiv;

/// <summary>
/// Finds offers: the player chooses an item, then one of its levels, then an offer. The last search is kept in <see
/// cref="CNetData"/>, where the requests read it, too.
/// </summary>
internal sealed partial class CUIAuctionViewList : AuctionView
{
    private const float RefreshPause = 3;

    [Widget] private AuctionCategories m_Categories = null!;
    [Widget] private CUIScrollViewBaseUlong m_scrollView = null!;
    [Widget] private Label m_txtEmpty = null!;
    [Widget] private Button m_btnBack = null!;
    [Widget] private Button m_btnRefresh = null!;
    [Widget] private Button m_btnLocation = null!;
    [Widget] private Node m_goDetailSort = null!;
    [Widget] private Button m_btnSortCost = null!;
    [Widget] private Button m_btnSortSeparateCost = null!;
    [Widget] private Node m_goLevelInfo = null!;
    [Widget] private Label m_txtAuctionLevel = null!;
    [Widget] private Label m_txtRemainCount = null!;
    [Widget] private Button m_btnLevelHelp = null!;
    [Widget] private Node m_goLevelHelp = null!;
    private bool SortCostAscend;
    private bool SortSeparateCostAscend;
    private bool _sortsByEach;

    /// <summary>True if the next list will answer a search by name.</summary>
    private bool m_blItemSearch;

    /// <summary>True if the shown list answers a search by name.</summary>
    private bool _found;

    private static List<CNetData.CAuctionData> Rows => Data.m_currAuctionList;
    private static bool HasFavourites => COption.GetAuctionFavorite().Exists(static favourite => favourite.nItemIndex != 0);

    public double GetCurrScrollPos() => m_scrollView.Place.Y;

    /// <summary>Shows the favourites if there are any, otherwise all items.</summary>
    public void ShowMarket()
    {
        m_BatchPopup.ACTIVE = false; // like the rows, it still shows offers of the other market
        Rows.Clear();
        m_scrollView.SetListItems(0);
        if (Data.m_auctionOption.nItemIndex != 0)
        {
            SearchAgain();
        }
        else
        {
            m_Categories.Choose(HasFavourites ? AuctionCategories.Favourites : AuctionCategories.Everything, 0);
        }
    }

    /// <summary>Opens a row: lists the levels of an item, or the offers.</summary>
    public void GoDeeper(CNetData.CAuctionData row, CNetData.EAuctionListType type)
    {
        uint item = row.nItemIndex;
        int level = row.wItemPower;
        double scroll = GetCurrScrollPos();
        Ask(() => AuctionMarket.AskRows(type, Data.m_nAuctionLastMainCategory, Data.m_nAuctionLastSubCategory,
            item, level, category: false, scroll));
    }

    /// <summary>With subcategory 0, the whole main category is listed.</summary>
    public void ChooseCategory(int main, int sub) => m_Categories.Choose(main, sub);

    public void ResAuctionItemList(CNetData.EAuctionListType type, double scroll)
    {
        if (m_blItemSearch)
        {
            Data.ClearAuctionStack();
        }
        (_found, m_blItemSearch) = (m_blItemSearch, false);
        if (type == ALT_LIST)
        {
            (SortCostAscend, SortSeparateCostAscend) = (true, false);
            Sort(byEach: false);
        }
        ResetBatchBuy();
        m_scrollView.SetListItems(Rows.Count);
        m_scrollView.Place = new Vector2(0, (float)scroll);
    }

    public override bool Escape()
    {
        if (m_BatchPopup.ACTIVE)
        {
            m_BatchPopup.Close();
            return true;
        }
        foreach (Node layer in (ReadOnlySpan<Node>)[m_goCondition, m_goLevelHelp])
        {
            if (layer.ActiveSelf)
            {
                layer.ActiveSelf = false;
                return true;
            }
        }
        return base.Escape();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_scrollView.OnGetItem = static at => at < Rows.Count ? Rows[at] : null;
        m_goCondition.ActiveSelf = m_goLevelHelp.ActiveSelf = false;
        m_Categories.Chosen.Add(chosen => OnClickItemCategory(chosen.Main, chosen.Sub));
        m_btnBack.Clicked.Add(GoBack);
        m_btnRefresh.Clicked.Add(Refresh);
        m_btnLocation.Clicked.Add(static () => CUIItemMakeLocationPopup.Show(Data.m_auctionOption.nItemIndex));
        m_btnSortCost.Clicked.Add(() => Turn(byEach: false));
        m_btnSortSeparateCost.Clicked.Add(() => Turn(byEach: true));
        m_btnLevelHelp.Clicked.Add(() => m_goLevelHelp.ActiveSelf = !m_goLevelHelp.ActiveSelf);
        m_goLevelInfo.ActiveSelf = ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_AUCTION_POINT);
        SetFilters();
        SetBatch();
        this.Hear(Net.AuctionListed, list => ResAuctionItemList(list.Type, list.Scroll));
        Net.cs_auction_level_info_req();
        this.HearMissedNews(() =>
        {
            Net.cs_auction_level_info_req();
            Data.AgeAuctionPages();
            ListAnew(); // offers that the player has bought may still be listed
        });
    }

    protected override void OnDraw()
    {
        if (Net.IsListingAuction)
        {
            return; // the old list stays readable until the new one has come
        }
        CNetData.EAuctionListType type = Data.m_currListType;
        m_btnLocation.Node.ActiveSelf = _found;
        m_btnBack.WhyOff = Needs.That(Data.AuctionPages > 0, "Need_FirstPage");
        m_btnClearSearch.WhyOff = Needs.That(!IsClearState(), "ERR_NOT_CHANGE_PROFILE");
        m_txtSearch.Text = _search;
        m_txtCondition.Text = Range(new Vector2(Data.m_auctionOption.byEnchantMinLevel, Data.m_auctionOption.byEnchantMaxLevel))
            + (Data.m_auctionOption.bySoulEnchant != 0 ? $" / {GetValue("Text_AuctionEnchantBless")}" : "");
        m_goKinds.ActiveSelf = type is ALT_CATEGORY or ALT_FAVORITE;
        m_goDetailSort.ActiveSelf = type == ALT_LIST;
        Mark(m_btnSortCost, !_sortsByEach, SortCostAscend);
        Mark(m_btnSortSeparateCost, _sortsByEach, SortSeparateCostAscend);
        m_scrollView.SetListItems(Rows.Count);
        m_txtEmpty.Node.ActiveSelf = Rows.Count == 0;
        m_txtEmpty.Text = GetValue(type != ALT_FAVORITE ? "Text_AuctionNothing"
            : HasFavourites ? "Text_ItemCollect_NotSelect" : "Text_AuctionNoFavourites"); // a favourite is listed even if nobody offers it
        ShowBatch(type == ALT_LIST && Rows.Count > 0);
        m_txtAuctionLevel.Text = Format("Text_AuctionSelllGrade",
            Math.Clamp(Data.m_nAuctionLevel, 1, Math.Max(1, CGameTable.AuctionLevel.Count)));
        m_txtRemainCount.Text = Format("Text_AuctionRemainSellCount",
            CUIItemInfo.PurchasesLeft() is { } left ? Math.Max(0, left) : GetValue("Text_AuctionRemainSellCountMax"));
    }

    protected override void OnVisible(bool visible)
    {
        ClearData();
        if (!visible)
        {
            CUIManager.s_Instance.GetWindow<CUIAutoComboBox>()?.CloseBomboBox();
        }
        else if (Window.m_blReqList)
        {
            ShowMarket();
        }
    }

    private void OnClickItemCategory(int main, int sub)
    {
        ClearData();
        if (main == AuctionCategories.Favourites)
        {
            ShowFavourites();
            return;
        }
        Ask(() => AuctionMarket.AskRows(ALT_CATEGORY, main, Math.Max(0, sub), 0, CGameTable.SAuctionCategoryData.Whole, category: true, 1));
    }

    private void Turn(bool byEach)
    {
        (SortCostAscend, SortSeparateCostAscend) = byEach ? (false, !SortSeparateCostAscend) : (!SortCostAscend, false);
        Sort(byEach);
    }

    /// <summary>
    /// Sorts by the price of the whole offer or of a single piece. Ties are broken by the other price, the higher one first,
    /// then by the end of the offer.
    /// </summary>
    private void Sort(bool byEach)
    {
        _sortsByEach = byEach;
        int up = (byEach ? SortSeparateCostAscend : SortCostAscend) ? 1 : -1;
        Rows.Sort((a, b) =>
        {
            int whole = a.nPrice.CompareTo(b.nPrice);
            int each = AuctionTexts.EachPrice(a).CompareTo(AuctionTexts.EachPrice(b));
            (int first, int second) = byEach ? (each, whole) : (whole, each);
            return first != 0 ? first * up : second != 0 ? -second : a.m_lExpireTime.CompareTo(b.m_lExpireTime);
        });
    }

    private static void Mark(Button button, bool chosen, bool up)
    {
        Node face = button.Node.Child(0);
        (face.Child(1).ActiveSelf, face.Child(2).ActiveSelf) = (up || !chosen, chosen && !up);
        face.AllBelow<Graphic>().ForEach(part => part.Color = Theme.Current.Color(chosen ? "text.strong" : "text.soft"));
    }

    private void GoBack()
    {
        if (Data.PopAuctionStack() is not { } page)
        {
            return;
        }
        m_blItemSearch = Data.m_auctionOption.nItemIndex != 0;
        Data.m_currListType = Data.m_eAuctionLastListType = page.Type;
        if (page.Type == ALT_FAVORITE)
        {
            Data.ClearAuctionStack();
            ShowFavourites();
            return;
        }
        if (page.Type == ALT_CATEGORY)
        {
            Data.ClearAuctionStack();
            Data.m_nAuctionLastItemIndex = 0; // a refresh then lists all items again
        }
        Data.m_auctionOption = page.Filter;
        Rows.Clear();
        Rows.AddRange(page.List);
        ResAuctionItemList(page.Type, page.Scroll);
        if (page.IsOld)
        {
            AskAgain();
        }
    }

    private void Refresh()
    {
        CGameUtility.Rest(m_btnRefresh, RefreshPause);
        ListAnew();
    }

    private void ListAnew()
    {
        if (Data.m_eAuctionLastListType != ALT_FAVORITE) // favourites are saved on this device
        {
            AskAgain();
        }
    }

    private void AskAgain()
    {
        if (Data.m_auctionOption.nItemIndex != 0)
        {
            SearchAgain();
        }
        else
        {
            double scroll = GetCurrScrollPos();
            Ask(() => Net.ReqAuctionOptionChange(scroll));
        }
    }
}
