/*
 * Turns one row of the reward table into a world's list of rewards. GetRewards filters the war's
 * results by winner, looks up each map's item and puts the ranking reward in front, so a world
 * with two islets gets three entries and one with none still gets one. The list is lazy: each
 * enumeration reads the results again.
 */
using static Tiv.CNetData;

namespace Tiv;

/// <summary>The rewards of the islet war.</summary>
internal static class IsletRewards
{
    /// <summary>
    /// These must match the map numbers in the war's results, as GetWinningItem picks the columns
    /// by them.
    /// </summary>
    private const uint OCCUPY_MAP_INDEX_LADLE = 30004;
    private const uint OCCUPY_MAP_INDEX_LID = 30005;
    private const uint OCCUPY_MAP_INDEX_BOWL = 30006;
    private const uint OCCUPY_MAP_INDEX_PADDLE = 30007;

    /// <summary>The reward for winning an islet.</summary>
    public static CGameTable.SDungeonReward_DataItem GetWinningItem(CGameTable.SOccupyGradeReward row, uint map) => map switch
    {
        OCCUPY_MAP_INDEX_LADLE => Reward(EPropertType.ITEM, row.Ladle_WinningItem_ID, row.Ladle_WinningItem_Count),
        OCCUPY_MAP_INDEX_LID => Reward(EPropertType.ITEM, row.Lid_WinningItem_ID, row.Lid_WinningItem_Count),
        OCCUPY_MAP_INDEX_BOWL => Reward(EPropertType.ITEM, row.Bowl_WinningItem_ID, row.Bowl_WinningItem_Count),
        OCCUPY_MAP_INDEX_PADDLE => Reward(EPropertType.ITEM, row.Paddle_WinningItem_ID, row.Paddle_WinningItem_Count),
        _ => default,
    };

    /// <summary>The reward for the world's grade, then one for each islet it won. An islet without a reward gives an empty entry.</summary>
    public static IEnumerable<CGameTable.SDungeonReward_DataItem> GetRewards(CGameTable.SOccupyGradeReward row,
        stOccupyWarTotalResult result, uint world) =>
        result.m_WarResult.Where(map => (uint)map.m_nWinWorldID == world)
            .Select(map => GetWinningItem(row, (uint)map.m_nMapIndex))
            .Prepend(GetRankingReward(row));

    /// <summary>
    /// The type comes from the row, whereas islet rewards are always items.
    /// </summary>
    public static CGameTable.SDungeonReward_DataItem GetRankingReward(CGameTable.SOccupyGradeReward row) =>
        Reward(row.RankingReward_Type, row.RankingReward_Id, row.RankingReward_Conut);

    /// <summary>
    /// The cast keeps the number, so both enums must number their types alike.
    /// </summary>
    public static CGameTable.SDungeonReward_DataItem Reward(EPropertType type, uint item, int count) =>
        new() { rewardType = (ERewardType)type, itemId = item, count = count };
}
