/*
 * Shows the season ranking as a scrolling list, with a row of buttons that choose between the
 * common ranking and one per class. Choosing a category restarts the renewal and lets OnFrame
 * request the records, which are read back from CNetData by ranking type. OnDraw rebuilds the
 * buttons, arranges the records into _places and tells the scroll view their number. The view then
 * fetches each entry by index, and SeasonRankingContent turns it into a row. The category buttons
 * find the ranking among the nodes above them and call Choose.
 */
using static Tiv.CLocalization;
using static Tiv.CNetData;

namespace Tiv;

/// <summary>The ranking by season points, for all classes or for one. The player's own entry stands first.</summary>
internal sealed class SeasonRanking : CUIGroupView
{
    [Widget] private CUIListView categoryView = null!;
    [Widget] private CUIScrollViewBaseUint contentView = null!;
    [Widget] private Label textRemainTime = null!;
    [Widget] private Node rankingNotice = null!;
    private RankingCharType selectRankingType;
    private readonly Renewal _renewal = new();
    /// <summary>
    /// The entries of the last draw. The scroll view reads them by index, so a new list has to go
    /// with a new count in SetListItems.
    /// </summary>
    private List<SeasonRankingData> _places = [];

    private static CNetData Data => s_Instance;
    /// <summary>
    /// Null while there are no records for the chosen type. Callers then use an empty list and a
    /// reset time of 0.
    /// </summary>
    private Ranking<CSeasonAchieveRankData>? Known => Data.dictSeasonRankData.GetValueOrDefault((int)selectRankingType);

    public void Choose(RankingCharType type)
    {
        // The type has to be set before OnFrame runs, as both the reset time and the request
        // depend on it.
        selectRankingType = type;
        _renewal.Begin();
        OnFrame(); // sends the request at once, as the page is only shown after the answer
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        // An index past the end gives null, which the row ignores.
        contentView.OnGetItem = at => _places.ElementAtOrDefault(at);
    }

    protected override void OnVisible(bool visible)
    {
        if (visible)
        {
            Choose(selectRankingType);
        }
    }

    /// <summary>The player's own entry, even without a rank, and then the whole ranking. Rankings of other classes have no own entry.</summary>
    internal static List<SeasonRankingData> Arrange(List<CSeasonAchieveRankData> records, RankingCharType type)
    {
        // The player's own record stays in this part too. Three valid records with the player's
        // among them thus give four entries: the own one in front and the three in their order.
        List<SeasonRankingData> places = [.. records
            .Where(static record => record.nPlayerUID != 0)
            .Select(static record => new SeasonRankingData(record, mine: false))];
        // A class ranking has the number of its class less one: type 2 is the ranking of class 3.
        if (type == RankingCharType.RANK_COMMON || (int)type + 1 == (int)Data.GetMyPlayerClass())
        {
            CSeasonAchieveRankData? own = records.Find(static record => record.nPlayerUID == Data.MyPlayerID);
            // Without a record of the player, an entry is made from local data, with its rank and
            // points left unset.
            places.Insert(0, new SeasonRankingData(own ?? new CSeasonAchieveRankData
            {
                nClass = (uint)Data.GetMyPlayerClass(),
                nPlayerUID = Data.MyPlayerID,
                strName = Data.GetMyPlayerName(),
                strGuildName = Data.GetGuildName(),
            }, mine: true));
        }
        return places;
    }

    /// <summary>Requests the ranking again as soon as the server has renewed it.</summary>
    protected override void OnFrame()
    {
        if (_renewal.IsDue(Known?.ResetTime ?? 0))
        {
            CNetHandler.s_Instance.cs_player_season_achieve_rank_list_req(Data.MyPlayerID, (int)selectRankingType);
        }
    }

    protected override void OnDraw()
    {
        // The loop adds a full set of buttons at each draw, so the previous ones have to go first.
        categoryView.ReleaseAllObject();
        for (RankingCharType type = RankingCharType.RANK_COMMON; type < RankingCharType.RANK_MAX; type++)
        {
            categoryView.AddObject<SeasonRankingCategory>().Show(type, type == selectRankingType);
        }
        List<CSeasonAchieveRankData> records = Known ?? [];
        textRemainTime.Text = SeasonWindow.IsOver
            ? GetValue("Text_QuestInfo_SeasonOff")
            : CGameUtility.GetEnd_RemainingTime(GetValue("Text_Ranking_RefreshTime"), Known?.ResetTime ?? 0);
        // This counts the records and not _places, which may hold the player's made-up entry even
        // when the ranking is empty.
        rankingNotice.ActiveSelf = records.Count == 0;
        _places = Arrange(records, selectRankingType);
        contentView.SetListItems(_places.Count);
    }
}

/// <summary>An entry of the ranking.</summary>
internal sealed class SeasonRankingData(CSeasonAchieveRankData record, bool mine) : CBaseScrollItem
{
    public CSeasonAchieveRankData Record => record;
    public bool IsMine => mine;
}

internal sealed class SeasonRankingCategory : CUIBase
{
    [Widget] private UIButton m_Touch = null!;
    [Widget] private Label textClass = null!;
    [Widget] private Picture imageClass = null!;
    [Widget] private Node goSelect = null!;
    private RankingCharType _type;

    public void Show(RankingCharType type, bool selected)
    {
        _type = type;
        goSelect.ActiveSelf = selected;
        imageClass.Sprite = type == RankingCharType.RANK_COMMON
            ? Sprites.Get("glyph.party")
            : CGameUtility.GetClassSprite((EPlayerClass)((int)type + 1));
        textClass.Text = type == RankingCharType.RANK_COMMON
            ? GetValue("Text_Ranking_All_Job")
            : CGameUtility.GetClassName((EPlayerClass)((int)type + 1));
    }

    /// <summary>
    /// Reads _type at the time of the click, so Show has to be called first. The button must stand
    /// below a SeasonRanking node.
    /// </summary>
    protected override void OnCreate() => m_Touch.Clicked.Add(() => Node.GetAbove<SeasonRanking>()!.Choose(_type));
}

internal sealed class SeasonRankingContent : CUIScrollSlotBase
{
    [Widget] private Node goMyRank = null!;
    [Widget] private Picture imageMask = null!;
    [Widget] private Picture imageRank = null!;
    [Widget] private Picture imageMark = null!;
    [Widget] private Label textRank = null!;
    [Widget] private Label textName = null!;
    [Widget] private Label textGuild = null!;
    [Widget] private Label textScore = null!;

    public override void OnUpdateViews(CBaseScrollItem? _item)
    {
        // For null or an entry of another kind the row keeps what it showed before.
        if (_item is not SeasonRankingData { Record: var record } place)
        {
            return;
        }
        goMyRank.ActiveSelf = place.IsMine;
        imageRank.Sprite = CGameUtility.GetRankImage((int)record.nRank);
        imageRank.Node.ActiveSelf = imageRank.Sprite != null;
        // Ranks up to 3 get no number, and neither does a rank of 0; rank 4 is the first to be
        // written out.
        textRank.Text = record.nRank <= 3 ? "" : $"{record.nRank}";
        imageMask.Sprite = CGameUtility.GetRankMaskImage(CGameUtility.GetRankingMask(record.nLastRank, record.nRank));
        // The record holds the class itself, so nothing is added here, unlike with a ranking type.
        imageMark.Sprite = CGameUtility.GetClassSprite((EPlayerClass)record.nClass);
        textName.Text = record.strName;
        textGuild.Text = record.strGuildName;
        textScore.Text = StringHelper.GroupSeparator(record.seasonAchivePoint);
    }
}
