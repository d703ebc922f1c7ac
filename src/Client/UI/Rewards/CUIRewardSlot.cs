namespace Tiv;

/// <summary>A reward in a list: an item or an amount of a currency. The methods accept the different forms that the tables use.</summary>
internal sealed class CUIRewardSlot : CUIBase
{
    [Widget] private RewardSlot _RewardObj = null!;

    /// <summary>Shows the reward of an achievement. An amount without an item is a currency.</summary>
    public void AchieveReward(CGameTable.SRewardTypeItem reward) =>
        Show(reward.ItemIndex == 0 && reward.ItemCount > 0 ? (ERewardType)reward.RewardType : ERewardType.ITEM,
            reward.ItemIndex, reward.ItemCount);

    public void GuildShareMissionReward(CGameTable.SGuildShareRewardItem reward) =>
        AchieveReward(new CGameTable.SRewardTypeItem
        {
            RewardType = (EPropertType)reward.ItemRewardType,
            ItemIndex = reward.ItemIndex,
            ItemCount = reward.ItemCount,
        });

    /// <summary>Shows an item. If it doesn't exist, the slot stays as it is.</summary>
    public void GuildExpenseReward(uint itemIndex, uint count)
    {
        if (count > 0 && CGameTable.ItemData.GetValue(itemIndex) != null)
        {
            Show(ERewardType.ITEM, itemIndex, (int)Math.Min(count, int.MaxValue));
        }
    }

    public void EventMissionReward(uint itemIndex, ERewardType itemType, int count)
    {
        if (itemType != ERewardType.ITEM || CGameTable.ItemData.GetValue(itemIndex) != null)
        {
            Show(itemType, itemIndex, count);
        }
    }

    private void Show(ERewardType type, uint item, int count)
    {
        _RewardObj.ACTIVE = true;
        _RewardObj.Show(new CGameTable.SDungeonReward_DataItem { rewardType = type, itemId = item, count = count });
    }
}
