/*
 * Serves both the level tab and the power tab: GroupViewID tells which one it is, and the window
 * tells whether one world or all are compared. Choosing a class rebuilds the class buttons and
 * restarts the renewal, and OnFrame then requests the list when it is due. OnDraw turns the list
 * held in CNetData into rows, which the scroll view fetches by index.
 */
using static Tiv.CUIRankingCharView.ERanking;

namespace Tiv;

/// <summary>Characters by level or by battle power: all of them, or those of one class.</summary>
internal sealed class CUIRankingCharView : CUIGroupView
{
    [Widget] private CUIScrollViewBaseUint m_scrollViewGrid = null!;
    [Widget] private CUIListView m_scrollCategoryViewGrid = null!;
    [Widget] private Label m_RankRefreshText = null!;
    [Widget] private Label m_RankNoticeText = null!;
    /// <summary>
    /// The rows in the order shown, with the player's own row, if there is one, at index 0.
    /// </summary>
    private readonly List<CRankingCharViewData> m_DicCharData = [];
    private readonly Renewal _renewal = new();
    private RankingCharType m_SortClassType;

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CNetData Data => CNetData.s_Instance;
    /// <summary>
    /// Looked up in the window at each use, so a switch there takes effect at once. The view must
    /// therefore sit below a CUIRanking.
    /// </summary>
    private bool Worldwide => Node.GetAbove<CUIRanking>()!.RankingType == CUIRanking.ERankingType.World;
    private bool ByPower => GroupViewID == (int)CUIRanking.ETap.PowerRanking;

    public enum ERanking { Level, Power, WorldLevel, WorldPower }

    private ERanking Shown => (ByPower, Worldwide) switch
    {
        (false, false) => Level,
        (false, true) => WorldLevel,
        (true, false) => Power,
        _ => WorldPower,
    };

    public override void Open()
    {
        base.Open();
        SetClassSortType(RankingCharType.RANK_COMMON);
    }

    /// <summary>Battle power is only compared within a class, at first the player's own.</summary>
    public void SetClassSortType(RankingCharType filter)
    {
        // Subtracting PC_COMMON is the reverse of ClassOf: the class PC_COMMON + 3 becomes filter
        // 3.
        m_SortClassType = ByPower && filter == RankingCharType.RANK_COMMON
            ? (RankingCharType)(Data.GetMyPlayerClass() - EPlayerClass.PC_COMMON)
            : filter;
        // A button gets its highlight in Show, so the whole list is rebuilt for each choice. On
        // the power tab it starts at RANK_WARRIOR, which leaves out the entry for all classes.
        m_scrollCategoryViewGrid.ReleaseAllObject();
        RankingCharType first = ByPower ? RankingCharType.RANK_WARRIOR : RankingCharType.RANK_COMMON;
        for (RankingCharType entry = first; entry < RankingCharType.RANK_MAX; entry++)
        {
            m_scrollCategoryViewGrid.AddObject<CUIRankingCharClassSlot>().Show(entry, entry == m_SortClassType);
        }
        _renewal.Begin();
        OnFrame(); // sends the request now, so that the page waits for its answer before it appears
    }

    protected override void OnFrame()
    {
        if (_renewal.IsDue(Until))
        {
            Ask(Data.MyPlayerID, (int)m_SortClassType);
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_scrollViewGrid.OnGetItem = at => m_DicCharData[at];
    }

    /// <summary>
    /// The cases must match those in Known. Otherwise the answer would fill one list while the page
    /// reads another.
    /// </summary>
    private void Ask(uint player, int filter)
    {
        switch (Shown)
        {
            case Level: Net.cs_player_character_rank_list_req(player, filter); break;
            case Power: Net.cs_player_power_rank_list_req(player, filter); break;
            case WorldLevel: Net.cs_world_character_rank_list_req(player, filter); break;
            default: Net.cs_world_power_rank_list_req(player, filter); break;
        }
    }

    /// <summary>
    /// Null while CNetData has no list for this class. Callers treat that as an empty list or as a
    /// reset time of 0.
    /// </summary>
    private IReadOnlyList<CNetData.CCharRankData>? Known(RankingCharType filter) => Shown switch
    {
        Level => Data.m_DicRankCharData.GetValueOrDefault((int)filter),
        Power => Data.m_DicRankPowerData.GetValueOrDefault((int)filter),
        WorldLevel => Data.m_DicWorldRankCharData.GetValueOrDefault((int)filter),
        _ => Data.m_DicWorldRankPowerData.GetValueOrDefault((int)filter),
    };

    private long Until => (Known(m_SortClassType) as CNetData.IRanking)?.ResetTime ?? 0;

    /// <summary>The player's own row stands above the others, and again in its place.</summary>
    protected override void OnDraw()
    {
        IReadOnlyList<CNetData.CCharRankData> ranks = Known(m_SortClassType) ?? [];
        // Needed to mark characters who are in the list of their class but not in that of all
        // classes. It stays null on the power tab and when all classes are shown, and then nobody
        // is marked. This reads what CNetData already holds and sends no request, so nobody is
        // marked while that list is missing or empty either.
        IReadOnlyList<CNetData.CCharRankData>? all = ByPower || m_SortClassType == RankingCharType.RANK_COMMON
            ? null
            : Known(RankingCharType.RANK_COMMON);
        m_RankNoticeText.Text = CLocalization.GetValue(ByPower ? "Text_Ranking_BPNotice" : "Text_Ranking_CharNotice");
        m_RankRefreshText.Text = CGameUtility.GetEnd_RemainingTime(CLocalization.GetValue("Text_Ranking_RefreshTime"), Until);
        m_DicCharData.Clear();
        // The player's own row appears if the filter covers their class: a warrior who looks at
        // another class gets no row on top.
        if (m_SortClassType == RankingCharType.RANK_COMMON || CRankingCharViewData.ClassOf(m_SortClassType) == Data.GetMyPlayerClass())
        {
            // Without an entry in the list both ranks become 0, and the row appears without a
            // place. Class, name and guild come from the player's own data, so they don't depend
            // on the entry.
            CNetData.CCharRankData? mine = ranks.FirstOrDefault(static rank => rank.nPlayerUID == Data.MyPlayerID);
            m_DicCharData.Add(Row(new CNetData.CCharRankData
            {
                nLastRank = mine?.nLastRank ?? 0,
                nRank = mine?.nRank ?? 0,
                nClass = (int)Data.GetMyPlayerClass(),
                strchName = Data.m_MyPlayer.m_strPlayerName,
                strGuildName = Data.GetGuildName(),
            }, Worldwide ? (int)Net.m_nWorldIndex : 0, mine: true));
            // the server doesn't send points for other players
            m_DicCharData[0].Points = ByPower ? Data.m_MyPlayer.m_nRealPower : Data.m_MyPlayer.m_bLevel;
        }
        bool first = m_DicCharData is [{ Ranking: 1 }]; // the player is the first, and needn't be listed twice
        // Entries with the player uid 0 are skipped. Entries that aren't CCharWorldRankData get
        // world 0, which hides the world label. If the player is 1st, their entry is dropped here;
        // if they are 7th, it stays as well as the row on top.
        m_DicCharData.AddRange(ranks.Where(rank => rank.nPlayerUID != 0 && !(first && rank.nPlayerUID == Data.MyPlayerID))
            .Select(rank => Row(rank, (rank as CNetData.CCharWorldRankData)?.nWorldID ?? 0,
                best: all is not { Count: > 0 } || all.Any(other => other.nPlayerUID == rank.nPlayerUID))));
        // Comes after the rows are complete, because OnGetItem indexes m_DicCharData directly and
        // the count must match it.
        m_scrollViewGrid.SetListItems(m_DicCharData.Count);
    }

    /// <param name="best">True if the character is also among the best of all classes.</param>
    private CRankingCharViewData Row(CNetData.CCharRankData rank, int world, bool mine = false, bool best = true) => new()
    {
        MyInfo = mine,
        ShowMask = !best,
        Ranking = (int)rank.nRank,
        RankingMask = CGameUtility.GetRankingMask(rank.nLastRank, rank.nRank),
        ClassType = (EPlayerClass)rank.nClass,
        Name = rank.strchName,
        GuildName = rank.strGuildName,
        nWorldID = world,
        BuffRanking = Shown switch
        {
            Level => RankingType.RANK_CHARACTER,
            Power => RankingType.RANK_POWER,
            WorldLevel => RankingType.RANK_WORLD_CHARACTER,
            _ => RankingType.RANK_WORLD_POWER,
        },
        SelectClassType = m_SortClassType,
    };
}

/// <summary>A class to choose, or all classes.</summary>
internal sealed class CUIRankingCharClassSlot : CUIBase
{
    [Widget] private UIButton m_Touch = null!;
    [Widget] private Node m_SelectFX = null!;
    [Widget] private Picture m_ClassImage = null!;
    [Widget] private Label m_ClassText = null!;
    private RankingCharType _filter;

    public void Show(RankingCharType filter, bool selected)
    {
        _filter = filter;
        NAME = $"Class{(int)filter}";
        m_SelectFX.ActiveSelf = selected;
        bool all = filter == RankingCharType.RANK_COMMON;
        // RANK_COMMON stands for no single class, so it has its own picture and text instead of
        // going through ClassOf.
        m_ClassImage.Sprite = all ? Sprites.Get("glyph.party") : CGameUtility.GetClassSprite(CRankingCharViewData.ClassOf(filter));
        m_ClassText.Text = all
            ? CLocalization.GetValue("Text_Ranking_All_Job")
            : CGameUtility.GetClassName(CRankingCharViewData.ClassOf(filter));
    }

    /// <summary>
    /// Reads _filter at the click, so it follows the last call of Show.
    /// </summary>
    protected override void OnCreate() => m_Touch.Clicked.Add(() => Node.GetAbove<CUIRankingCharView>()!.SetClassSortType(_filter));
}
