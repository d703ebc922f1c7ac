/*
 * Lists the season pass missions: Open asks the server for their state, and OnDraw builds one slot
 * for each row of the mission table, with the progress found in CNetData.
 */
namespace Tiv;

/// <summary>The missions of the day that earn points for the season pass.</summary>
[Window(UI_UID.SeasonPassMissionPopup, "UI/SeasonPassMissionPopup", Layer.Popup)]
internal sealed class CUIEventSeasonPassMissionPopup : CUIPopup
{
    private const int Kind = (int)EMIssionType.MI_TYPE_SEASON_PASS;

    [Widget] private CUIListView m_ListView = null!;

    public override void Open()
    {
        base.Open();
        CNetHandler.s_Instance.cs_mission_list_req(Kind);
    }

    protected override void OnDraw()
    {
        m_ListView.ReleaseAllObject();
        foreach (CGameTable.SSeasonpassMission row in CGameTable.SeasonpassMission.DicContainer.Values)
        {
            // The table decides what is listed, so a mission without server data still gets a
            // slot. Its record carries the id and kind, because the slot sends both when a reward
            // is requested.
            CNetData.CMissionData mission = CNetData.s_Instance.m_dicSeasonpassMissionData.GetValueOrDefault(row.Mission_id)
                ?? new CNetData.CMissionData { m_nIdx = row.Mission_id, m_nType = Kind };
            m_ListView.AddObject<EventMissionSlot>().Show(mission, $"{row.Name}: {row.Description}", row.Contents_count,
                (row.RewardItem.ItemIndex, (ERewardType)row.RewardItem.RewardType, row.RewardItem.ItemCount));
        }
    }
}
