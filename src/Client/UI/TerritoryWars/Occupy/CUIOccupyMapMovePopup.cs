/*
 * Lists the islets that can be fought for and takes the player to the chosen one. SetMapList
 * builds one entry per islet from the game table and adds the war data where there is some. It
 * runs when the popup is set up and again when news of the ways arrives. The start of the war
 * triggers a request for the ways, and its end closes the popup.
 */
using R3;
using static Tiv.CNetData;

namespace Tiv;

/// <summary>The boats to the islets, one for each islet. They leave while the islets are fought for.</summary>
[Window(UI_UID.OccupyMapMovePopup, "UI/OccupyMapPopup", Layer.Popup)]
internal sealed class CUIOccupyMapMovePopup : CUIPopup
{
    [Widget] private CUIListView m_trMapContent = null!;

    protected override void UIInitial()
    {
        base.UIInitial();
        this.Hear(CNetHandler.s_Instance.OccupyWarTold, news =>
        {
            if (news == CNetHandler.EOccupyWarNews.Ways)
            {
                SetMapList();
            }
        });
        // Skip(1) passes over the state that is current at the time of subscribing, so only later
        // changes send a request or close the popup. The current data is drawn by the call of
        // SetMapList below.
        CNetData.s_Instance.OccupyWar.m_eState.DistinctUntilChanged().Skip(1).Subscribe(state =>
        {
            if (state == EOccupyWarState.STATE_WAR_STARTED)
            {
                CNetHandler.s_Instance.cs_occupy_war_npc_warp_info_req();
            }
            else if (state == EOccupyWarState.STATE_WAR_END)
            {
                Close();
            }
        }).EndWith(this);
        SetMapList();
    }

    private void SetMapList()
    {
        m_trMapContent.ReleaseAllObject();
        List<stOccupyWarNPCWarpInfo> ways = CNetData.s_Instance.m_listOccupyWarNpcWarpInfo;
        foreach (CGameTable.SMapData map in OccupyWarHelper.GetOccupyMapDatas())
        {
            // This index serves two lists: m_listOccupyTeams must have the same order and length
            // as the ways, or an islet would show the scores of another. It is -1 for an islet
            // without war data, which then gets no way and no teams.
            int at = ways.FindIndex(way => (uint)way.m_WarData.m_nMapIndex == map.Index);
            CUIOccupyMapMoveInfo entry = m_trMapContent.AddObject<CUIOccupyMapMoveInfo>();
            if (at < 0)
            {
                entry.Initialize(map, null, []);
            }
            else
            {
                entry.Initialize(map, ways[at], CNetData.s_Instance.m_listOccupyTeams[at]);
            }
        }
    }
}

/// <summary>An islet: how many players of this world are there, and the scores of the worlds.</summary>
internal sealed class CUIOccupyMapMoveInfo : CUIBase
{
    [Widget] private Label m_txtMapName = null!;
    [Widget] private Label m_txtJoinMemberCount = null!;
    [Widget] private UIButton m_btnJoin = null!;
    [Widget] private Node m_txtWaitingOccupy = null!;
    [Widget] private CUIListView m_trContent = null!;
    private uint _map;

    /// <param name="way">Null before the war has begun.</param>
    public void Initialize(CGameTable.SMapData map, stOccupyWarNPCWarpInfo? way, List<stOccupyTeam> bestFirst)
    {
        int most = CGameTable.OccupyWar.Team_MaxUser_Count;
        int there = way?.nMyTeamMemberCnt ?? 0;
        _map = map.Index;
        m_txtMapName.Text = map.Name;
        m_txtJoinMemberCount.Text = $"{there} / {most}";
        m_txtWaitingOccupy.ActiveSelf = way == null;
        // A missing way is checked first, as there is 0 then and would pass the check for a free
        // place. The limit itself is refused: there must be less than most.
        CGameUtility.SetButtonActive(m_btnJoin,
            Needs.That(way != null, "ERR_NO_OCCUPY_WAR_START_TIME") ?? Needs.That(there < most, "ERR_OVER_OCCUPY_MEMBER_COUNT"));
        m_trContent.ReleaseAllObject();
        foreach (stOccupyTeam side in bestFirst.Where(static side => side.m_nWorldID != 0))
        {
            // Finds the side's place in the war data, which can differ from its rank in bestFirst;
            // it is -1 if the world isn't found. A null way never gets here, because SetMapList
            // passes an empty list with it.
            int team = Array.FindIndex(way!.m_WarData.m_OccupyTeam, other => other.m_nWorldID == side.m_nWorldID);
            // AddObject runs before ListCount is read, so the number passed as the rank already
            // includes this row.
            m_trContent.AddObject<CUIOccupyWorldSlot>().SetSlot(side, m_trContent.ListCount, team);
        }
    }

    /// <summary>
    /// The handler is added once and reads _map at the click, so it follows the islet set by the
    /// last Initialize. The popup closes only if EnterZone returns true; otherwise it stays open
    /// for another choice.
    /// </summary>
    protected override void OnCreate() => m_btnJoin.Clicked.Add(() =>
    {
        if (CNetHandler.s_Instance.EnterZone(Travel.Wish, _map, 0))
        {
            CUIManager.s_Instance.CloseWindow(UI_UID.OccupyMapMovePopup);
        }
    });
}
