/*
 * Lists the dice missions of one category and marks the categories where a reward waits. Opening
 * asks the server for the mission states, the toggles choose _category, and OnDraw rebuilds the
 * list from the table joined with the states in CNetData. Toggle i and red dot i both stand for
 * category Daily + i, so the two widget lists must keep the same order.
 */
namespace Tiv;

/// <summary>The missions of the day and the week that earn new dice.</summary>
[Window(UI_UID.DiceMissionPopup, "UI/DiceMissionPopup", Layer.Popup)]
internal sealed class CUIEventDiceMissionPopup : CUIPopup
{
    private const int Kind = (int)EMIssionType.MI_TYPE_DICE;
    private const int Daily = 1;

    [Widget] private List<UIToggle> m_Toggles = [];

    /// <summary>The red dots of the switches: a reward can be collected there.</summary>
    [Widget] private List<Node> _waits = [];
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
            // A local of the loop body, so that each handler keeps its own category; capturing i
            // would leave them all with its final value.
            int category = Daily + i;
            m_Toggles[i].Node.Parent!.ActiveSelf = Missions(category).Any();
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
        for (int i = 0; i < _waits.Count; i++)
        {
            _waits[i].ActiveSelf = Missions(Daily + i).Any(static row => StateOf(row).m_nState == CNetData.CMissionData.Complete);
        }
        m_listView.ReleaseAllObject();
        foreach (CGameTable.SDiceMission row in Missions(_category))
        {
            m_listView.AddObject<EventMissionSlot>()
                .Show(StateOf(row), $"{row.MissionNameKey}: {row.Description}", row.EventMissionCount,
                    (row.RewardID, row.RewardType, row.RewardCount));
        }
    }

    private static IEnumerable<CGameTable.SDiceMission> Missions(int category) =>
        CGameTable.DiceMission.DicContainer.Values.Where(row => row.EventMissionCategory == category);

    /// <summary>
    /// A mission without a stored state gets a blank record with its own ID, so callers needn't
    /// test for null. The blank isn't added to the dictionary.
    /// </summary>
    private static CNetData.CMissionData StateOf(CGameTable.SDiceMission row) =>
        CNetData.s_Instance.m_dicEventDiceMissionData.GetValueOrDefault(row.EventMissionID)
            ?? new CNetData.CMissionData { m_nIdx = row.EventMissionID, m_nType = Kind };
}
