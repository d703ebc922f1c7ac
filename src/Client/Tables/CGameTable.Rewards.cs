namespace Tiv;

internal static partial class CGameTable
{
    public const int nMaxGuildShareRewardt = 3;
    public const int nGuildMissionMaxRewardCount = 2;
    public const int nAchieveMaxRewardCount = 3;

    /// <summary>A reward of missions, achievements, collections or the season pass: a currency or an item.</summary>
    internal record struct SRewardTypeItem
    {
        [Cell] public EPropertType RewardType;
        [Cell] public uint ItemIndex;
        [Cell] public int ItemCount;
    }

    /// <summary>A reward of a dungeon or quest. The reward windows use this type.</summary>
    internal record struct SDungeonReward_DataItem
    {
        [Cell] public ERewardType rewardType;
        [Cell] public uint itemId;
        [Cell] public int count;
    }
}
