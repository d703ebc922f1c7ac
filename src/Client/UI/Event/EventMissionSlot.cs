/*
 * Shows one event mission for the views that list them. Show stores the mission and draws its
 * state, and the handlers set up in OnCreate use the stored mission to request its reward and to
 * play an effect once the server confirms it.
 */
namespace Tiv;

/// <summary>A mission of an event: its progress, its reward, and the button that collects it.</summary>
internal sealed class EventMissionSlot : CUIBase
{
    [Widget] private CUIRewardSlot m_rewardSlot = null!;
    [Widget] private Label m_txtTitle = null!;
    [Widget] private UIBarLong m_uiBar = null!;
    [Widget] private UIButton m_btnGetReward = null!;
    [Widget] private Node m_goCompleted = null!;
    [Widget] private Effect m_goCompletedFX = null!;
    private CNetData.CMissionData _mission = new();

    public void Show(CNetData.CMissionData mission, string title, int count, (uint Id, ERewardType Type, int Count) reward)
    {
        _mission = mission;
        m_txtTitle.Text = title;
        m_rewardSlot.EventMissionReward(reward.Id, reward.Type, reward.Count);
        var state = (EQuestState)mission.m_nState;
        // A complete or collected mission fills the bar whatever its counter says. Otherwise the
        // counter is capped: with a count of 5, 3 stays 3 and 7 becomes 5.
        m_uiBar.Init(count, state is EQuestState.QS_COMPLETE or EQuestState.QS_DONE ? count : Math.Min(mission.m_nCnt, count));
        m_btnGetReward.Node.ActiveSelf = state == EQuestState.QS_COMPLETE;
        m_goCompleted.ActiveSelf = state == EQuestState.QS_DONE;
    }

    protected override void OnCreate()
    {
        m_btnGetReward.Clicked.Add(() => CNetHandler.s_Instance.cs_mission_reward_req(_mission.m_nIdx, _mission.m_nType));
        this.Hear(CNetHandler.s_Instance.MissionRewarded, rewarded =>
        {
            // Each slot hears of each reward, so kind and index must both match.
            if (rewarded == (_mission.m_nType, _mission.m_nIdx))
            {
                m_goCompletedFX.Play();
            }
        });
    }
}
