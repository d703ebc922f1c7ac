using static Tiv.CLocalization;
using static Tiv.CNetData.EAuctionListType;

namespace Tiv;

/// <summary>
/// Finds offers: the player chooses an item, then one of its levels, then an offer. Each of these steps is an <see
/// cref="AuctionPage"/>.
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

    /// <summary>The page that has been asked for; null if nothing is on its way.</summary>
    private AuctionPage? _next;

    /// <summary>True if the player's own offers in this market have been asked for. They are marked, as they can't be bought.</summary>
    private bool _knowsMine;

    private static AuctionPage Page => Data.AuctionPage;
    private static List<CNetData.CAuctionData> Rows => Page.m_currAuctionList;
    private static bool HasFavourites => COption.GetAuctionFavorite().Exists(static favourite => favourite.nItemIndex != 0);

    /// <summary>What the player wants to see. The answer may still be on its way.</summary>
    private AuctionQuestion Wanted => (_next ?? Page).Question;

    public double GetCurrScrollPos() => m_scrollView.Place.Y;

    /// <summary>Shows the favourites if there are any, otherwise all items. A search by name goes on in the other market.</summary>
    public void ShowMarket()
    {
        m_BatchPopup.ACTIVE = false; // like the rows, it still shows offers of the other market
        _knowsMine = false;
        uint searched = Wanted.Filter.nItemIndex;
        Data.AuctionPage = new AuctionPage(default);
        if (searched != 0)
        {
            ReqAuctionNameSearch(searched);
        }
        else
        {
            m_Categories.Choose(HasFavourites ? AuctionCategories.Favourites : AuctionCategories.Everything, 0);
        }
    }

    /// <summary>Opens a row: lists the levels of an item, or the offers.</summary>
    public void GoDeeper(CNetData.CAuctionData row, CNetData.EAuctionListType type)
    {
        Page.Scroll = GetCurrScrollPos();
        Ask(new AuctionPage(Wanted with { Type = type, Item = row.nItemIndex, Enchant = row.wItemPower }, Page));
    }

    /// <summary>With subcategory 0, the whole main category is listed.</summary>
    public void ChooseCategory(int main, int sub) => m_Categories.Choose(main, sub);

    public void ResAuctionItemList(AuctionPage page)
    {
        if (page.Question == _next?.Question)
        {
            _next = null;
        }
        if (page.m_currListType == ALT_LIST)
        {
            (SortCostAscend, SortSeparateCostAscend) = (true, false);
            Sort(byEach: false);
        }
        double scroll = page.Scroll ?? GetCurrScrollPos();
        m_scrollView.SetListItems(Rows.Count);
        m_scrollView.Place = new Vector2(0, (float)scroll);
        if (page.m_currListType == ALT_LIST && !_knowsMine)
        {
            _knowsMine = AuctionMarket.AskOffers();
        }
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
        m_btnLocation.Clicked.Add(static () => CUIItemMakeLocationPopup.Show(Page.Question.Filter.nItemIndex));
        m_btnSortCost.Clicked.Add(() => Turn(byEach: false));
        m_btnSortSeparateCost.Clicked.Add(() => Turn(byEach: true));
        m_btnLevelHelp.Clicked.Add(() => m_goLevelHelp.ActiveSelf = !m_goLevelHelp.ActiveSelf);
        m_goLevelInfo.ActiveSelf = ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_AUCTION_POINT);
        SetFilters();
        SetBatch();
        this.Hear(Net.AuctionListed, ResAuctionItemList);
        Net.cs_auction_level_info_req();
        this.HearMissedNews(() =>
        {
            Net.cs_auction_level_info_req();
            Page.Age(); // offers that the player has bought may still be listed
            if (_next != null)
            {
                Ask(_next);
            }
        });
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (Page.IsOld && _next == null)
        {
            AskAgain();
        }
    }

    protected override void OnDraw()
    {
        CNetData.EAuctionListType type = Page.m_currListType;
        ShowFilters();
        m_btnLocation.Node.ActiveSelf = Page.Question is { Type: ALT_CATEGORY, Filter.nItemIndex: not 0 };
        m_btnBack.WhyOff = Needs.That(Page.Before != null, "Need_FirstPage");
        m_btnClearSearch.WhyOff = Needs.That(!IsClearState(), "ERR_NOT_CHANGE_PROFILE");
        m_goKinds.ActiveSelf = type is ALT_CATEGORY or ALT_FAVORITE;
        m_goDetailSort.ActiveSelf = type == ALT_LIST;
        Mark(m_btnSortCost, !_sortsByEach, SortCostAscend);
        Mark(m_btnSortSeparateCost, _sortsByEach, SortSeparateCostAscend);
        m_scrollView.SetListItems(Rows.Count);
        m_txtEmpty.Node.ActiveSelf = Rows.Count == 0 && _next == null;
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
        m_goCondition.ActiveSelf = false;
        if (main == AuctionCategories.Favourites)
        {
            ShowFavourites(Everything(EPlayerClass.PC_COMMON));
            return;
        }
        Ask(new AuctionPage(Start with { Main = main, Sub = Math.Max(0, sub) }));
    }

    /// <summary>Asks for a page. The one before stays until the answer has come.</summary>
    private void Ask(AuctionPage page)
    {
        _next = page;
        Ask(() => AuctionMarket.AskRows(page));
    }

    /// <summary>Shows a page that is known already.</summary>
    private void Show(AuctionPage page)
    {
        StopAsking();
        _next = null;
        Data.AuctionPage = page;
        ResAuctionItemList(page);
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
        if (Page.Before is not { } page)
        {
            return;
        }
        if (page.m_currListType == ALT_FAVORITE)
        {
            ShowFavourites(page.Question.Filter); // some may have been added or removed
        }
        else
        {
            page.m_batchAuctionList.Clear();
            Show(page);
        }
    }

    private void Refresh()
    {
        CGameUtility.Rest(m_btnRefresh, RefreshPause);
        AskAgain();
    }

    private void AskAgain()
    {
        if (Page.m_currListType == ALT_FAVORITE)
        {
            ShowFavourites(Page.Question.Filter); // they are saved on this device
        }
        else
        {
            Ask(new AuctionPage(Page.Question, Page.Before) { Scroll = null });
        }
    }
}
