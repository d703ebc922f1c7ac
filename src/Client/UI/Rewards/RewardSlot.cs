namespace Tiv;

/// <summary>An item or an amount of a currency that was won.</summary>
internal sealed class RewardSlot : CUIBase
{
    [Widget] private CUISlotBase m_Slot = null!;
    [Widget(Optional = true)] private Label? m_Name = null;

    /// <summary>Something that is neither a thing nor money.</summary>
    public void Show(string icon, int count, string name)
    {
        m_Slot.SetIcon(icon);
        m_Slot.SetCount(count);
        Name(name);
    }

    public void Show(CGameTable.SDungeonReward_DataItem reward)
    {
        if (reward.rewardType == ERewardType.ITEM)
        {
            m_Slot.SetIcon(reward.itemId, EEquipType.ET_None, reward.count, 0, false, false);
            m_Slot.SetIconCount(reward.count); // also of what doesn't lie on stacks
            Name(CGameTable.ItemData.GetValue(reward.itemId)?.Name ?? "");
        }
        else
        {
            m_Slot.SetIcon((EPropertType)reward.rewardType, reward.count);
            string name = Propert.Name((EPropertType)reward.rewardType);
            Name(reward.rewardType == ERewardType.EXP ? $"{name}\n{StringHelper.GroupSeparator(reward.count)}" : name); // its share of a level shrinks with the next one
        }
    }

    /// <summary>What has been paid already: it may have brought a level, of which the experience is a smaller share than was promised.</summary>
    public void ShowPaid(CGameTable.SDungeonReward_DataItem reward)
    {
        Show(reward);
        if (reward.rewardType == ERewardType.EXP)
        {
            m_Slot.SetIconCount(reward.count);
            Name(Propert.Name(EPropertType.EXP));
        }
    }

    /// <summary>An amount of 0 leaves the place empty.</summary>
    public void ShowOrHide(CGameTable.SDungeonReward_DataItem reward)
    {
        ACTIVE = reward is { rewardType: > 0, count: > 0 };
        if (ACTIVE)
        {
            Show(reward);
        }
    }

    /// <summary>Where many stand close together the card of the thing tells its name.</summary>
    private void Name(string name)
    {
        if (m_Name != null)
        {
            m_Name.Text = name;
        }
    }
}
