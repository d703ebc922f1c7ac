/*
 * Shows titles on two pages, one for the ordinary categories and one for the seasons. Both pages
 * only supply categories, favourites, new titles and a membership test; TitlePage does the
 * filtering and drawing with them. Closing the window empties the same two lists that the pages
 * expose as News, so marks that no click has removed are gone at the next opening.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The window for titles, with a page of its own for those of seasons.</summary>
[Window(UI_UID.Title, "UI/AnotherNameWindow", Layer.Full, Button = "Btn_Title", Content = [ContentDefine.CONTENT_TITLE])]
internal sealed class CUITitleWindow : CUIGroupWindow
{
    public enum ETab { NORMAL = 1, SEASON }

    public override void Open()
    {
        // Set before the base class opens the window, so that it starts from the normal page.
        SelectViewID = (int)ETab.NORMAL;
        base.Open();
    }

    /// <summary>Marks all new titles as seen.</summary>
    public override void Close()
    {
        CNetData.s_Instance.TitleData.m_listNewTitle.Clear();
        CNetData.s_Instance.TitleData.m_listSeasonTitle.Clear();
        base.Close();
    }
}

internal sealed class CUITitleViewNormal : TitlePage
{
    public override TitleFavoriteManager Favorites => TitleFavoriteManager.Titles;
    protected override IReadOnlyList<(int Category, string Name)> Categories { get; } =
        [.. Enum.GetValues<ETitleCategory>()
            .Where(static category => category <= ETitleCategory.TC_EVENT)
            .Select(static category => ((int)category, GetValue(category)))];
    protected override ObservableList<uint> News => CNetData.s_Instance.TitleData.m_listNewTitle;

    /// <summary>Titles of events are only listed in their own category.</summary>
    protected override bool Belongs(in CGameTable.STitle title, int category) =>
        (int)title.Category == category || (category == (int)ETitleCategory.TC_ALL && title.Category < ETitleCategory.TC_EVENT);
}

/// <summary>The titles of seasons, with a tab for each season, the newest first.</summary>
internal sealed class CUISeasonTitle : TitlePage
{
    private const int SEASON_TITLE_TYPE = 5;

    public override TitleFavoriteManager Favorites => TitleFavoriteManager.SeasonTitles;
    /// <summary>
    /// The tabs come from the title table, so a season without titles gets none. The number in the
    /// text key is the category less 5: category 7 reads Text_Season_Title_Category2. The highest
    /// category comes first and is therefore the one selected on opening.
    /// </summary>
    protected override IReadOnlyList<(int Category, string Name)> Categories { get; } =
        [.. TitleHelper.GetAllTitleData
            .Where(static title => title is { Title_Type: ETitleType.TT_SEASON, Category: > ETitleCategory.TC_EVENT })
            .Select(static title => (int)title.Category).Distinct().OrderDescending()
            .Select(static category => (category, GetValue($"Text_Season_Title_Category{category - SEASON_TITLE_TYPE}")))];
    protected override ObservableList<uint> News => CNetData.s_Instance.TitleData.m_listSeasonTitle;

    protected override bool Belongs(in CGameTable.STitle title, int category) => (int)title.Category == category;
}
