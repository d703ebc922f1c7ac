namespace Tiv.LocalWorld.Game;

/// <summary>The rewards of great bosses. They come by mail, so that nothing is lost if the bag is full.</summary>
internal static class BossLetters
{
    public const string Memo = "post_boss";

    public static CGameTable.SDungeonReward_DataItem Of(in CGameTable.SWorldBossGrade grade) =>
        new() { rewardType = (ERewardType)grade.GradeReward_Type, itemId = (uint)grade.GradeReward_Id, count = grade.GradeReward_Count };

    public static List<CGameTable.SDungeonReward_DataItem> Row(GameData data, int row) =>
        data.DungeonRewards.TryGetValue((uint)row, out CGameTable.SDungeonReward rewards) ? rewards.ListReward : [];
}
