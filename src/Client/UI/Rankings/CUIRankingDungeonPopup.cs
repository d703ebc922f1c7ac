/*
 * Requests the colosseum ranking each time the popup becomes visible and draws whatever CNetData
 * holds at the time. OnDraw builds the rows, and the scroll view fetches them by index.
 */
namespace Tiv;

/// <summary>The ranking of the colosseum.</summary>
[Window(UI_UID.DungeonRankingPopup, "UI/DungeonRankingPopup", Layer.Popup)]
internal sealed class CUIRankingDungeonPopup : CUIPopup
{
    [Widget] private CUIScrollViewBaseUint m_scrollViewGrid = null!;
    private readonly List<CRankingCharViewData> m_DicCharData = [];

    private static CNetData Data => CNetData.s_Instance;

    protected override void UIInitial()
    {
        base.UIInitial();
        m_scrollViewGrid.OnGetItem = at => m_DicCharData[at];
    }

    protected override void OnVisible(bool visible)
    {
        if (visible)
        {
            CNetHandler.s_Instance.cs_colosseum_rank_get_req();
        }
    }

    protected override void OnDraw()
    {
        CNetData.CColosseumRank mine = Data.m_MyColosseumRank;
        m_DicCharData.Clear();
        // The player's own row is added even without a place. The list below isn't filtered, so a
        // ranked player can appear in it again.
        m_DicCharData.Add(CRankingCharViewData.Mine(RankingType.RANK_COLOSSED, mine.m_nRank, mine.m_nScore));
        m_DicCharData.AddRange(Data.m_listColosseumRank.Select(static rank =>
            CRankingCharViewData.ByPoints(RankingType.RANK_COLOSSED, rank.m_nRank, rank.m_nScore,
                rank.m_nClass, rank.m_strPlayerName, rank.m_strGuildName)));
        // The count is set last, since OnGetItem reads m_DicCharData by index.
        m_scrollViewGrid.SetListItems(m_DicCharData.Count);
    }
}
