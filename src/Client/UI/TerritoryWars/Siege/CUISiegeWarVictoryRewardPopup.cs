namespace Tiv;

/// <summary>What a guild gets for keeping a castle week after week.</summary>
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
