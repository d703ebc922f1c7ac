namespace Tiv;

/// <summary>Shows a reward: an item or an amount of a currency.</summary>
internal sealed class RewardSlot : CUIBase
{
    [Widget] private CUISlotBase m_Slot = null!;
    [Widget(Optional = true)] private Label? m_Name = null;

    /// <summary>Shows a reward that is neither an item nor a currency.</summary>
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
            m_Slot.SetIconCount(reward.count); // shows the number even for items that can't be stacked
            Name(CGameTable.ItemData.GetValue(reward.itemId)?.Name ?? "");
        }
        else
        {
            m_Slot.SetIcon((EPropertType)reward.rewardType, reward.count);
            string name = Propert.Name((EPropertType)reward.rewardType);
            // also as a number, because its percentage of a level becomes smaller with the next level
            Name(reward.rewardType == ERewardType.EXP ? $"{name}\n{StringHelper.GroupSeparator(reward.count)}" : name);
        }
    }

    /// <summary>Shows a reward that the player has already received. Experience may have brought a new level, of which it would be a smaller percentage than announced.</summary>
    public void ShowPaid(CGameTable.SDungeonReward_DataItem reward)
    {
        Show(reward);
        if (reward.rewardType == ERewardType.EXP)
        {
            m_Slot.SetIconCount(reward.count);
            Name(Propert.Name(EPropertType.EXP));
        }
    }

    /// <summary>Shows a reward, or hides the slot if the amount is 0.</summary>
    public void ShowOrHide(CGameTable.SDungeonReward_DataItem reward)
    {
        ACTIVE = reward is { rewardType: > 0, count: > 0 };
        if (ACTIVE)
        {
            Show(reward);
        }
    }

    /// <summary>Writes the name, if the template has room for it. Otherwise the player can read it by tapping the item.</summary>
    private void Name(string name)
    {
        if (m_Name != null)
        {
            m_Name.Text = name;
        }
    }
}
