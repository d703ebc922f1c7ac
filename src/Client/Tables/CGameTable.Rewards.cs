namespace Tiv;

internal static partial class CGameTable
{
    public const int nMaxGuildShareRewardt = 3;
    public const int nGuildMissionMaxRewardCount = 2;
    public const int nAchieveMaxRewardCount = 3;

    /// <summary>A currency or an item, as missions, achievements, collections and the season pass give it.</summary>
    internal record struct SRewardTypeItem
    {
        [Cell] public EPropertType RewardType;
        [Cell] public uint ItemIndex;
        [Cell] public int ItemCount;
    }

    /// <summary>The same for dungeons and quests; the reward windows list these.</summary>
    internal record struct SDungeonReward_DataItem
    {
        [Cell] public ERewardType rewardType;
        [Cell] public uint itemId;
        [Cell] public int count;
    }
}
