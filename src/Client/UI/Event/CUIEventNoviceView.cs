/*
 * Lists the missions for new characters. Open asks the server for them, and OnDraw rebuilds the
 * slots from the mission data held in CNetData, joined with the rows of the novice table. A row
 * with MissionNum 0 fills the fixed final slot, while the others get slots added to the list. When
 * a reward of this kind is collected while the view is visible, a popup names it.
 */
namespace Tiv;

/// <summary>The missions for new characters. The last one is done once all others are.</summary>
internal sealed class CUIEventNoviceView : CUIGroupView
{
    private const int Kind = (int)EMIssionType.MI_TYPE_NOVICE;
    private const float BelowFinal = 140;

    [Widget] private Label m_txtName = null!;
    [Widget] private CUIListView m_NoviceSlots = null!;
    [Widget] private EventMissionSlot m_FinalNoviceSlot = null!;

    public override void Open()
    {
        base.Open();
        CNetHandler.s_Instance.cs_mission_list_req(Kind);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        this.Hear(CNetHandler.s_Instance.MissionRewarded, rewarded =>
        {
            // Rewards of other kinds arrive here too, and their mission numbers must not be looked
            // up in the novice table.
            if (rewarded.Kind == Kind && IsVisible)
            {
                Announce(CGameTable.EventNovice.GetValue(rewarded.Mission));
            }
        });
    }

    /// <summary>Says that a reward was collected, at a place where the next mission isn't covered.</summary>
    private void Announce(CGameTable.SEventNovice row)
    {
        CUIManager.s_Instance.Node.Get<UIBox>()!.ToLocal(m_FinalNoviceSlot.Node.Get<UIBox>()!.ScreenMiddle, out Vector2 final);
        var reward = new CGameTable.SDungeonReward_DataItem
        {
            rewardType = row.RewardType,
            itemId = row.RewardID,
            count = row.RewardCount,
        };
        // The popup is placed 140 units less in y than the middle of the final slot: a middle at y
        // 500 gives 360.
        CUIAchieveCompletePopup.ShowAnew(reward, final - new Vector2(0, BelowFinal));
    }

    protected override void OnDraw()
    {
        m_txtName.Text = EventUIUtility.FinalNovice() is { } final ? CLocalization.GetValue(final.Event.NameKey) : "";
        // Without this, each redraw would add the same missions to the list again.
        m_NoviceSlots.ReleaseAllObject();
        foreach (CNetData.CMissionData mission in CNetData.s_Instance.m_dicEventNoviceMissionData.Values
            .Where(static mission => CGameTable.EventNovice.IsKey(mission.m_nIdx)))
        {
            CGameTable.SEventNovice row = CGameTable.EventNovice.GetValue(mission.m_nIdx);
            EventMissionSlot slot = row.MissionNum == 0 ? m_FinalNoviceSlot : m_NoviceSlots.AddObject<EventMissionSlot>();
            slot.Show(mission, CLocalization.GetValue(row.MissionNameKey),
                row.MissionCount, (row.RewardID, row.RewardType, row.RewardCount));
        }
    }
}
