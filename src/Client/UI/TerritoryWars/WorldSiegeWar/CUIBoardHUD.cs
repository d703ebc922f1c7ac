/*
 * Draws the ranking of the sides and the portal buttons from the shared WorldSiegeWar data, and
 * sends a warp request when a button is clicked. UIInitial connects the clicks and the events,
 * then hides the board. The flag _went links the parts: Go sets it, OnDraw hides the buttons while
 * it is set, and entering a zone or the fall of the player's own character clears it.
 */
using R3;
using static Tiv.EWorldSiegeWarTeam;

namespace Tiv;

/// <summary>The scores of the three sides on the bridges, and buttons that take fallen players to the towers.</summary>
internal sealed class CUIBoardHUD : CUIWindow
{
    [Widget] private List<CUIBoardHUDSlot> m_tfContent = [];
    [Widget] private List<UIButton> m_btnPortal = [];
    [Widget] private List<Label> m_txtPortal = [];

    /// <summary>True if the player has used a button. They can't use another one before they fall again.</summary>
    private bool _went;

    public CUIBoardHUD() => m_blUseEscape = m_blCloseDestroy = m_blCloseMoveScene = false;

    private static CNetData.CWorldSiegeWar War => CNetData.s_Instance.WorldSiegeWar;
    /// <summary>
    /// Worked out again on each read, so it follows the current team and plan. The third side
    /// counts as playing if the last entry of the team assignment isn't zero.
    /// </summary>
    private static int[] Portals =>
        LeagueRules.Portals(War.m_MyTeamIndex, thirdPlays: War.m_EntryTeamAssignment[^1] != 0, War.m_sOpenWorldSiegeData);

    /// <summary>Key of the text on a button; empty for none. The third button leads over the bridge of the third side, if that side doesn't take part.</summary>
    public static string GetPortalButtonLabel(EWorldSiegeWarTeam team, int way) => (team, way) switch
    {
        (BLUE_A, 0 or 1) => $"WorldSiege_WarpButton_A{way + 1}",
        (RED_B, 0 or 1) => $"WorldSiege_WarpButton_B{way + 1}",
        (PINK_C, 0 or 1) => $"WorldSiege_WarpButton_C{way + 1}",
        (BLUE_A, 2) => "WorldSiege_WarpButton_C1",
        (RED_B, 2) => "WorldSiege_WarpButton_C2",
        _ => "",
    };

    protected override void UIInitial()
    {
        base.UIInitial();
        for (int way = 0; way < m_btnPortal.Count; way++)
        {
            // The handler needs its own copy. A lambda that captured the loop variable would see
            // its final value, m_btnPortal.Count, whichever button was clicked.
            int chosen = way;
            m_btnPortal[way].Clicked.Add(() => Go(chosen));
        }
        this.Hear(CNetHandler.s_Instance.ZoneEntered, () => _went = false);
        // also received while another tab is open
        Broker.Receive<WorldMessages.OutOfReach>()
            .Subscribe(this, static (fallen, board) => board._went &= !fallen.Object.IsMyPlayer)
            .EndWith(this);
        SetVisible(false);
    }

    protected override void OnDraw()
    {
        // Points decide and the count breaks ties: with points and counts of 50/1, 30/2 and 30/4,
        // the order is 50/1, 30/4, 30/2.
        CNetData.stWorldSiegeWarTeamDataCLI[] teams = [.. War.m_WorldSiegeWarSituationData.m_teamDataCLI
            .OrderByDescending(static team => team.m_nOccupyPoint).ThenByDescending(static team => team.m_nOccupyCount)];
        // Places are indexes into the sorted array, so it must hold at least as many teams as
        // there are slots.
        for (int place = 0; place < m_tfContent.Count; place++)
        {
            m_tfContent[place].SetData(place + 1, teams[place]);
        }
        for (int way = 0; way < m_btnPortal.Count; way++)
        {
            // A portal of 0 means that this way isn't open to the side, so its button is hidden.
            // Before the round starts, the remaining buttons are visible but inactive.
            m_btnPortal[way].Node.ActiveSelf = !_went && Portals[way] != 0;
            m_txtPortal[way].Text = CLocalization.GetValue(GetPortalButtonLabel(War.m_MyTeamIndex, way));
            CGameUtility.SetButtonActive(m_btnPortal[way],
                Needs.That(War.m_eState.Value == EWorldSiegeWarState.STARTED, "ERR_WORLD_SIEGE_WAR_NOT_STARTED_ROUND"));
        }
    }

    private void Go(int way)
    {
        // Both the portal and its warp row must exist. Otherwise nothing is sent and _went stays
        // false, so the buttons remain.
        if (CMapManager.s_Instance.FindPortal((uint)Portals[way]) is { m_portalProperties.m_nWarpIndex: var warp }
            && CGameTable.WarpData.GetValue((uint)warp) != null)
        {
            CNetHandler.s_Instance.cs_world_siege_war_zone_warp_cost_req((uint)warp);
            // Set with the request, without waiting for an answer. The next draw then hides the
            // buttons.
            _went = true;
        }
    }
}

internal sealed class CUIBoardHUDSlot : CUIBase
{
    [Widget] private Label m_txtRank = null!;
    [Widget] private Label m_txtTeam = null!;
    [Widget] private Label m_txtOccupy = null!;
    [Widget] private Label m_txtForceRate = null!;
    [Widget] private Node m_goMine = null!;

    public void SetData(int rank, CNetData.stWorldSiegeWarTeamDataCLI team)
    {
        m_txtRank.Text = StringHelper.GroupSeparator(rank);
        m_txtTeam.Text = CGameUtility.GetWorldSiegeWarTeamNo(team.m_nTeamID);
        m_txtOccupy.Text = StringHelper.GroupSeparator(team.m_nOccupyCount);
        m_txtForceRate.Text = StringHelper.GroupSeparator(team.m_nOccupyPoint);
        m_goMine.ActiveSelf = team.m_nTeamID == (int)CNetData.s_Instance.WorldSiegeWar.m_MyTeamIndex;
    }
}
