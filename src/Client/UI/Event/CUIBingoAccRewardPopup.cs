/*
 * Fills its slots from the reward table and remembers the rewards of the slot tapped last, so that
 * they can be shown once the server confirms.
 */
namespace Tiv;

/// <summary>The rewards for finished boards, shown above the board.</summary>
internal sealed class CUIBingoAccRewardPopup : InnerPopup
{
    [Widget] private AttrBingoAccRewardSlot[] m_rewardSlotList = [];
    private List<CGameTable.SDungeonReward_DataItem> _asked = [];

    public void SetEnableRewardBtn(bool[] received, int completed)
    {
        // Stops at the shorter array, as the server's list and the layout may differ in length.
        for (int i = 0; i < Math.Min(received.Length, m_rewardSlotList.Length); i++)
        {
            m_rewardSlotList[i].SetEnableGetReward(received[i], completed);
        }
    }

    public void ActivateRewardMsgPopup() => CUIManager.s_Instance.GetCreateWindow<CUIRewardPopup>()?.SetReward(_asked);

    protected override void UIInitial()
    {
        base.UIInitial();
        SetVisible(false);
        // Index 1 belongs to the first slot; rows without a slot in the layout are skipped.
        foreach (CGameTable.SBingoCoreReward row in CGameTable.BingoCoreReward.DicContainer.Values
            .Where(row => row.Index > 0 && row.Index <= m_rewardSlotList.Length))
        {
            m_rewardSlotList[row.Index - 1].SetData(row);
            m_rewardSlotList[row.Index - 1].Asked = slot => _asked = slot.Rewards;
        }
    }
}
