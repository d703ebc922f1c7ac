namespace Tiv;

/// <summary>How points for the jetty are gathered today.</summary>
internal sealed class CUIEventSeasonPassMissionPopup : CUIPopup
{
    private const int Kind = (int)EMIssionType.MI_TYPE_SEASON_PASS;

    [Widget] private CUIListView m_ListView = null!;

    public CUIEventSeasonPassMissionPopup() => m_nUID = UI_UID.SeasonPassMissionPopup;

    public override void Open()
    {
        base.Open();
        CNetHandler.s_Instance.cs_mission_list_req(Kind);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        this.Hear(CNetHandler.s_Instance.MissionsListed, OnListed);
    }

    private void OnListed((int Kind, List<CNetData.CMissionData> Missions) listed)
    {
        if (listed.Kind != Kind)
        {
            return;
        }
        m_ListView.ReleaseAllObject();
        foreach (CNetData.CMissionData mission in listed.Missions.Where(static mission => CGameTable.s_SeasonpassMission.IsKey(mission.m_nIdx)))
        {
            CGameTable.SSeasonpassMission row = CGameTable.s_SeasonpassMission.GetValue(mission.m_nIdx);
            m_ListView.AddObject<EventMissionSlot>().Show(mission, row.Name, row.Contents_count, (row.RewardItem.ItemIndex, (ERewardType)row.RewardItem.RewardType, row.RewardItem.ItemCount));
        }
    }
}
