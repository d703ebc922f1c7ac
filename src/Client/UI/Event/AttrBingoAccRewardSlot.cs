/*
 * Shows one reward for finished boards and lets the player claim it. SetData must come before
 * SetEnableGetReward, which compares against the count stored there. A tap first tells the owner
 * through Asked and then sends the request.
 */
namespace Tiv;

/// <summary>The reward for a number of finished boards.</summary>
internal sealed class AttrBingoAccRewardSlot : CUIBase
{
    [Widget] private Label m_txtConditionCount = null!;
    [Widget] private CUIListView m_Rewards = null!;
    [Widget] private UIButton m_btnGetReward = null!;
    [Widget] private Node m_completeMark = null!;
    private int m_conditionCount;
    private int m_slotIndex;

    public List<CGameTable.SDungeonReward_DataItem> Rewards { get; private set; } = [];
    public Action<AttrBingoAccRewardSlot>? Asked { get; set; }

    /// <summary>
    /// Rows count from 1 but the request counts from 0, so row 3 is asked for as 2.
    /// </summary>
    public void SetData(CGameTable.SBingoCoreReward row)
    {
        (m_conditionCount, m_slotIndex) = (row.GetCoreCount, row.Index - 1);
        m_txtConditionCount.Text = CLocalization.Format("BingoGameUI_Popup_CoreCountReward_Count", row.GetCoreCount);
        // Drops rewards whose item isn't in the item table, so a row may yield fewer than three.
        Rewards = [.. new[]
            {
                (row.Reward1_Type, row.Reward1_ID, row.Reward1_Count),
                (row.Reward2_Type, row.Reward2_ID, row.Reward2_Count),
                (row.Reward3_Type, row.Reward3_ID, row.Reward3_Count),
            }
            .Where(static reward => CGameTable.ItemData.GetValue(reward.Item2) != null)
            .Select(static reward => new CGameTable.SDungeonReward_DataItem
            {
                rewardType = (ERewardType)reward.Item1,
                itemId = reward.Item2,
                count = reward.Item3,
            })];
        // Clears the list first, so a second call doesn't add to the old entries.
        m_Rewards.ReleaseAllObject();
        Rewards.ForEach(reward => m_Rewards.AddObject<RewardSlot>().Show(reward));
    }

    public void SetEnableGetReward(bool received, int completed)
    {
        m_completeMark.ActiveSelf = received;
        m_btnGetReward.Node.ActiveSelf = !received;
        // If 3 boards are needed, 2 give the reason "Need_Boards" and 3 enable the button.
        CGameUtility.SetButtonActive(m_btnGetReward, Needs.That(completed >= m_conditionCount, "Need_Boards"));
    }

    protected override void OnCreate() => m_btnGetReward.Clicked.Add(() =>
    {
        // Runs before the request, so the owner knows these rewards by the time the answer comes.
        Asked?.Invoke(this);
        CNetHandler.s_Instance.cs_get_bingo_accrue_reward_req(m_slotIndex);
    });
}
