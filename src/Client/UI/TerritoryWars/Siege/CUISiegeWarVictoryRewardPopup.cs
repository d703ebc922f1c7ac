namespace Tiv;

/// <summary>The reward that a guild gets for holding a castle for several weeks.</summary>
internal sealed class CUISiegeWarVictoryRewardPopup : InnerPopup
{
    [Widget] private Label m_txtLastWeekRewardGuildGold = null!;
    [Widget] private Label m_txtThisWeekRewardGuildGold = null!;

    public void SetData(long lastWeek, long thisWeek)
    {
        m_txtLastWeekRewardGuildGold.Text = StringHelper.GroupSeparator(lastWeek);
        m_txtThisWeekRewardGuildGold.Text = StringHelper.GroupSeparator(thisWeek);
        Open();
    }
}
