/*
 * Shows the PvP ranking as one scrolling list, with the player's own row on top and the ranked
 * players below it. Open starts the renewal and runs OnFrame at once; OnFrame requests new data
 * when the renewal says it is due. OnDraw then rebuilds m_DicPvpData from CNetData, and the grid
 * fetches its rows from that list by index.
 */
namespace Tiv;

/// <summary>The players who have won the most fights against others.</summary>
internal sealed class CUIRankingPvpView : CUIGroupView
{
    [Widget] private CUIScrollViewBaseUint m_scrollViewGrid = null!;
    [Widget] private Label m_RankResetText = null!;
    [Widget] private Label m_RankRefreshText = null!;
    private readonly List<CRankingCharViewData> m_DicPvpData = [];
    private readonly Renewal _renewal = new();

    private static CNetData Data => CNetData.s_Instance;

    public override void Open()
    {
        base.Open();
        _renewal.Begin();
        OnFrame(); // sends the request now, so that the page waits for its answer before it appears
    }

    protected override void OnFrame()
    {
        // The earlier of the two times counts, so whichever of them comes first makes the data
        // due.
        if (_renewal.IsDue(Math.Min(Data.m_MyPkRankData.lResetTime, Data.m_MyPkRankData.lRefreshTime)))
        {
            CNetHandler.s_Instance.cs_player_my_pk_rank_req((int)Data.MyPlayerID);
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_scrollViewGrid.OnGetItem = at => m_DicPvpData[at];
    }

    protected override void OnDraw()
    {
        CNetData.CPkMyRankInfo mine = Data.m_MyPkRankData;
        m_RankResetText.Text = CGameUtility.GetEnd_RemainingTime(CLocalization.GetValue("Text_Ranking_PvpRefresh"), mine.lResetTime);
        m_RankRefreshText.Text = CGameUtility.GetEnd_RemainingTime(CLocalization.GetValue("Text_Ranking_Pvp_Init"), mine.lRefreshTime);
        m_DicPvpData.Clear();
        m_DicPvpData.Add(CRankingCharViewData.Mine(RankingType.RANK_PVP, mine.nRank, mine.nPKPoint));
        // A player in first place already has the top row, so the entry with rank 1 is left out.
        // With rank 5, the own row stands above the complete list.
        m_DicPvpData.AddRange(Data.m_PkRankListData.Where(rank => mine.nRank != 1 || rank.nRank != 1).Select(static rank =>
            CRankingCharViewData.ByPoints(RankingType.RANK_PVP, rank.nRank, rank.nPKPoint, rank.nClass, rank.PlayerName, rank.GuildName)));
        m_scrollViewGrid.SetListItems(m_DicPvpData.Count);
    }
}
