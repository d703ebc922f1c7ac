namespace Tiv.LocalWorld.Game;

/// <summary>What the great bosses leave comes by post, so that a full bag loses nothing.</summary>
internal static class BossLetters
{
    public static CGameTable.SDungeonReward_DataItem Of(in CGameTable.SWorldBossGrade grade) =>
        new() { rewardType = (ERewardType)grade.GradeReward_Type, itemId = (uint)grade.GradeReward_Id, count = grade.GradeReward_Count };

    public static List<CGameTable.SDungeonReward_DataItem> Row(GameData data, int row) =>
        data.DungeonRewards.TryGetValue((uint)row, out CGameTable.SDungeonReward rewards) ? rewards.ListReward : [];

    public static void Send(World world, uint player, IEnumerable<CGameTable.SDungeonReward_DataItem> rewards, string memo = "post_boss")
    {
        foreach (CGameTable.SDungeonReward_DataItem reward in rewards.Where(static reward => reward.count > 0))
        {
            bool thing = reward.rewardType == ERewardType.ITEM;
            world.Get<PostRequests>().Send(player, Letter.Present(memo, thing ? CNetData.EPostAttachType.PAT_ITEM : CNetData.EPostAttachType.PAT_GOLD, thing ? reward.itemId : (uint)reward.count, thing ? reward.count : 0));
        }
    }
}
