/*
 * Shows a waiting player's place, the presents earned so far and a bar that fills towards the last
 * present. SetData takes over each report on the queue, and OnFrame moves the bar on between
 * reports by adding real time to _waited. Close resets both counters, so that the next queue
 * starts afresh, and signs out.
 */
namespace Tiv;

/// <summary>The player's place in the queue for a full world. Waiting players get presents.</summary>
internal sealed class CUIServerConnectDelayPopup : CUIBase
{
    private Label m_txtStandByServerConnect = null!;
    private Label m_txtCurrentRewardItemCount = null!;
    private Picture m_sliderStandByServerConnectTime = null!;
    private UIButton m_btnCancelStandByServerConnect = null!;
    private Node m_goRewards = null!;
    private RewardSlot m_itemSlotRewardItem = null!;
    private Node m_particleGetRewardItem = null!;
    /// <summary>
    /// The count in the previous report; -1 means there was none, so presents already earned do not
    /// shine at the first report.
    /// </summary>
    private int m_nCurrentRewardItemCnt = -1;
    private float _waited;
    private float _whole;

    public void SetData(CNetData.CStandByServerConnectData queue)
    {
        m_txtStandByServerConnect.Text = CLocalization.Format("Text_LoginServerDelayMessage", queue.nMyWatingSeq);
        m_goRewards.ActiveSelf = queue.nMaxRewardCnt > 0;
        m_txtCurrentRewardItemCount.Text = $"{queue.nNowRewardCnt}/{queue.nMaxRewardCnt}";
        m_itemSlotRewardItem.Show(new CGameTable.SDungeonReward_DataItem
        {
            rewardType = (ERewardType)queue.nRewardType, itemId = (uint)queue.nRewardItemIndex, count = queue.nRewardValuePerOneTime,
        });
        // Switched off first, so that a second present in a row turns it on anew.
        m_particleGetRewardItem.ActiveSelf = false;
        // shines when there is one more present
        m_particleGetRewardItem.ActiveSelf = m_nCurrentRewardItemCnt >= 0 && queue.nNowRewardCnt != m_nCurrentRewardItemCnt;
        m_nCurrentRewardItemCnt = queue.nNowRewardCnt;
        _whole = queue.nMaxRewardCnt * queue.nRewardIntervalSec;
        // A report can only push the bar forward: with 2 presents at 60 seconds each, 90 becomes
        // 120, but 130 stays.
        _waited = Math.Max(_waited, queue.nNowRewardCnt * queue.nRewardIntervalSec);
    }

    /// <summary>Leaves the queue and signs out.</summary>
    public void Close()
    {
        ACTIVE = false;
        (_waited, m_nCurrentRewardItemCnt) = (0, -1);
        CNetHandler.s_Instance.SignOut();
    }

    protected override void OnCreate() => m_btnCancelStandByServerConnect.Clicked.Add(Close);

    protected override void OnFrame()
    {
        // Capped at _whole, so the bar stops when full. Without rewards _whole is 0, and the next
        // line avoids dividing by it.
        _waited = Math.Min(_waited + Clock.RealDelta, _whole);
        m_sliderStandByServerConnectTime.Fill = _whole > 0 ? _waited / _whole : 0;
    }
}
