namespace Tiv;

/// <summary>An item or an amount of a currency that was won.</summary>
internal sealed class RewardSlot : CUIBase
{
    [Widget] private CUISlotBase m_Slot = null!;
    [Widget] private Label m_Name = null!;

    /// <summary>Something that is neither a thing nor money.</summary>
    public void Show(string icon, int count, string name)
    {
        m_Slot.SetIcon(icon);
        m_Slot.SetCount(count);
        m_Name.Text = name;
    }

    public void Show(CGameTable.SDungeonReward_DataItem reward)
    {
        if (reward.rewardType == ERewardType.ITEM)
        {
            m_Slot.SetIcon(reward.itemId, EEquipType.ET_None, reward.count, 0, false, false);
            m_Name.Text = CGameTable.ItemData.GetValue(reward.itemId)?.Name ?? "";
        }
        else
        {
            m_Slot.SetIcon((EPropertType)reward.rewardType, reward.count);
            m_Name.Text = Propert.Name((EPropertType)reward.rewardType);
        }
    }
}
