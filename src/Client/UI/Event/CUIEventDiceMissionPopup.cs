namespace Tiv;

/// <summary>The missions of the day and the week that earn new dice.</summary>
[Window(UI_UID.DiceMissionPopup, "UI/DiceMissionPopup", Layer.Popup)]
internal sealed class CUIEventDiceMissionPopup : CUIPopup
{
    private const int Kind = (int)EMIssionType.MI_TYPE_DICE;
    private const int Daily = 1;

    [Widget] private List<UIToggle> m_Toggles = [];
    [Widget] private CUIListView m_listView = null!;
    private int _category = Daily;

    public override void Open()
    {
        base.Open();
        CNetHandler.s_Instance.cs_mission_list_req(Kind);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        for (int i = 0; i < m_Toggles.Count; i++)
        {
            int category = Daily + i;
            m_Toggles[i].Node.ActiveSelf = CGameTable.DiceMission.DicContainer.Values.Any(row => row.EventMissionCategory == category);
            m_Toggles[i].Changed.Add(on =>
            {
                if (on)
                {
                    _category = category;
                }
            });
        }
        m_Toggles[0].On = true;
    }

    protected override void OnDraw()
    {
        m_listView.ReleaseAllObject();
        foreach (CGameTable.SDiceMission row in CGameTable.DiceMission.DicContainer.Values
            .Where(row => row.EventMissionCategory == _category))
        {
            CNetData.CMissionData mission = CNetData.s_Instance.m_dicEventDiceMissionData.GetValueOrDefault(row.EventMissionID)
                ?? new CNetData.CMissionData { m_nIdx = row.EventMissionID, m_nType = Kind };
            m_listView.AddObject<EventMissionSlot>()
                .Show(mission, $"{row.MissionNameKey}: {row.Description}",
                    row.EventMissionCount, (row.RewardID, row.RewardType, row.RewardCount));
        }
    }
}
