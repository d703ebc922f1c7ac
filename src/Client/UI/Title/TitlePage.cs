/*
 * Draws a list of titles filtered by category and state, and the details of one of them. Clicks on
 * the slots come back through ChooseCategory and Choose, which only change the selection; OnDraw
 * then rebuilds tabs and list from the fields _category, _state and _chosen. The derived page
 * decides which titles belong to a category and which lists of news and favourites apply.
 * Favourites are loaded when the page becomes visible and saved by the slot at each click on a
 * star.
 */
using static Tiv.CLocalization;
using static Tiv.TitleHelper.ETitleState;

namespace Tiv;

/// <summary>A page of titles by category, with the details of the selected one.</summary>
internal abstract class TitlePage : CUIGroupView
{
    /// <summary>
    /// Indexed by ETitleState, so the order must follow that enum: TITLE_STATE_NOT_HAVE is 3 and
    /// reads the fourth text.
    /// </summary>
    private static readonly string[] s_empty =
        ["Text_NoTitleEvent", "Text_NoTitleequiped", "Text_NoTitleequipedable", "Text_NoTitlenothave"];

    [Widget] private DropdownField m_ddSlotState = null!;
    [Widget] private CUIListView m_tGroupCategory = null!;
    [Widget] private CUIListView m_tGroupTitleSlot = null!;
    [Widget] private CUITitleInfoGroup m_InfoGroup = null!;
    [Widget] private CUITitleCollectView m_titleCollectView = null!;
    [Widget] private ScrollArea m_rtScroll = null!;
    [Widget] private Label m_EmptyInfoText = null!;
    private TitleHelper.ETitleState _state;
    private int _category;
    /// <summary>
    /// 0 as long as the player has chosen nothing in the present list; OnDraw then shows the first
    /// title.
    /// </summary>
    private uint _chosen;

    /// <summary>The player's favourites among the titles of this page.</summary>
    public abstract TitleFavoriteManager Favorites { get; }

    /// <summary>The categories in the order of their tabs. The first one is selected when the page opens.</summary>
    protected abstract IReadOnlyList<(int Category, string Name)> Categories { get; }

    /// <summary>New titles that the player hasn't looked at yet.</summary>
    protected abstract ObservableList<uint> News { get; }

    protected abstract bool Belongs(in CGameTable.STitle title, int category);

    public void ChooseCategory(int category)
    {
        (_category, _chosen) = (category, 0);
        m_rtScroll.Place = Vector2.UnitY;
    }

    /// <summary>
    /// Called by a slot on a click. The details change at once, and the title stops being new. A
    /// title that OnDraw shows by default doesn't pass through here and so keeps its mark.
    /// </summary>
    public void Choose(uint title)
    {
        _chosen = title;
        m_InfoGroup.Choose(title);
        News.Remove(title);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_ddSlotState.Fill(Enum.GetValues<TitleHelper.ETitleState>().Select(TitleHelper.TitleStateToString), (int)TITLE_STATE_ALL);
        // The entries were filled in the order of the enum from 0, so the position in the dropdown
        // can be cast to a state.
        m_ddSlotState.Changed.Add(state =>
        {
            (_state, _chosen) = ((TitleHelper.ETitleState)state, 0);
            m_rtScroll.Place = Vector2.UnitY;
        });
    }

    protected override void OnVisible(bool visible)
    {
        if (visible)
        {
            // Both lists are needed on either page, because stars and sorting ask IsAnyFavorite.
            // Load replaces what is in memory, so changes must have been saved before.
            TitleFavoriteManager.Titles.Load();
            TitleFavoriteManager.SeasonTitles.Load();
            _category = Categories.Select(static category => category.Category).FirstOrDefault();
            _chosen = 0;
            m_rtScroll.Place = Vector2.UnitY;
        }
    }

    protected override void OnDraw()
    {
        m_tGroupCategory.ReleaseAllObject();
        m_tGroupTitleSlot.ReleaseAllObject();
        foreach ((int category, string name) in Categories)
        {
            // A tab is marked if at least one new title belongs to it. Numbers that are missing
            // from the table are passed over.
            bool news = News.Any(title => CGameTable.TitleData.TryGet(title, out var row) && Belongs(row, category));
            m_tGroupCategory.AddObject<CUITitleCategorySlot>().SetSlot(category, name, category == _category, news);
        }
        // TitleComparer puts the worn title first, then favourites, then the rest, with the title
        // number deciding between equals.
        uint[] titles = [.. TitleHelper.GetAllTitleData
            .Where(title => Belongs(title, _category) && (_state == TITLE_STATE_ALL || _state == TitleHelper.GetTitleState(title.Index)))
            .Select(static title => title.Index).Order(new TitleComparer())];
        // A choice that the filter has removed gives way to the first title, without changing
        // _chosen. For an empty list this is 0, which is why the details are hidden and not filled
        // below.
        uint shown = titles.Contains(_chosen) ? _chosen : titles.FirstOrDefault();
        foreach (uint title in titles)
        {
            m_tGroupTitleSlot.AddObject<CUITitleSlot>().SetSlot(title, title == shown, News.Contains(title));
        }
        m_EmptyInfoText.Text = titles.Length > 0 ? "" : GetValue(s_empty[(int)_state]);
        m_InfoGroup.ACTIVE = titles.Length > 0;
        if (titles.Length > 0)
        {
            m_InfoGroup.Choose(shown);
        }
        m_titleCollectView.UpdateUI((ETitleCategory)_category);
    }
}

internal sealed class CUITitleCategorySlot : CUIBase
{
    [Widget] private UIButton m_toggle = null!;
    [Widget] private Label m_txtName = null!;
    [Widget] private Node m_Selected = null!;
    [Widget] private Node m_goSignal = null!;
    private int _category;

    public void SetSlot(int category, string name, bool selected, bool news)
    {
        _category = category;
        m_txtName.Text = name;
        (m_Selected.ActiveSelf, m_goSignal.ActiveSelf) = (selected, news);
    }

    /// <summary>
    /// Reads _category at the moment of the click, so the handler is added once and still fits
    /// after another SetSlot.
    /// </summary>
    protected override void OnCreate() => m_toggle.Clicked.Add(() => Node.GetAbove<TitlePage>()!.ChooseCategory(_category));
}

/// <summary>A title in the list, with its state, and a star to make it a favourite.</summary>
internal sealed class CUITitleSlot : CUIBase
{
    [Widget] private UIButton tgTitleSelect = null!;
    [Widget] private Node m_Selected = null!;
    [Widget] private UIButton tgFavorite = null!;
    [Widget] private Picture m_Star = null!;
    [Widget] private Label txtName = null!;
    [Widget] private Label txtGetType = null!;
    [Widget] private Label txtState = null!;
    [Widget] private Node goSignal = null!;
    [Widget] private Node m_goCover = null!;
    [Widget] private Label txtEffectDesc = null!;

    public uint Title { get; private set; }
    /// <summary>
    /// Found through the nodes above, so the slot only works inside a TitlePage.
    /// </summary>
    private TitlePage Page => Node.GetAbove<TitlePage>()!;

    /// <summary>
    /// The title must exist in the table, as its row is read without a check; OnDraw takes its
    /// numbers from that table.
    /// </summary>
    public void SetSlot(uint title, bool chosen, bool isNew)
    {
        (Title, m_Selected.ActiveSelf) = (title, chosen);
        txtName.Text = TitleHelper.GetTitleNameWithColor(title);
        txtGetType.Text = TitleHelper.GetTitlePathString(CGameTable.TitleData.GetValue(title));
        TitleHelper.ETitleState state = TitleHelper.GetTitleState(title);
        txtState.Text = TitleHelper.TitleStateToString(state);
        m_goCover.ActiveSelf = state == TITLE_STATE_NOT_HAVE;
        txtEffectDesc.Text = string.Join(", ", TitleHelper.GetTitleEffectDatas(title).Select(static effect => effect.GetEffectDisc()));
        goSignal.ActiveSelf = isNew;
        ShowStar();
    }

    protected override void OnCreate()
    {
        tgTitleSelect.Clicked.Add(() => Page.Choose(Title));
        // Removal is tested before the limit, so a full list can still be shortened. With 10
        // favourites, a click on an eleventh title gives the notice, whereas AddTitle alone would
        // return silently.
        tgFavorite.Clicked.Add(() =>
        {
            TitleFavoriteManager favorites = Page.Favorites;
            if (favorites.IsFavorite(Title))
            {
                favorites.RemoveTitle(Title);
            }
            else if (favorites.IsMax)
            {
                CNotice.Refuse(GetValue("Msg_Title_Favorite_Max_Count_Desc"));
            }
            else
            {
                favorites.AddTitle(Title);
            }
            favorites.Save(); // saved at once, as the game may end while the page is open
            ShowStar();
        });
    }

    /// <summary>
    /// Uses the same test as TitleComparer, so the gold stars match the titles that are sorted as
    /// favourites.
    /// </summary>
    private void ShowStar() => m_Star.Color = Theme.Current.Color(TitleFavoriteManager.IsAnyFavorite(Title) ? "gold" : "lacquer.line");
}
