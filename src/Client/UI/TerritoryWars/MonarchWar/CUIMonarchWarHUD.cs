/*
 * Draws the players left on each side, the player's victories and defeats, and the time of the
 * match. On other maps it hides its panel and stops there. The numbers come from the shared match
 * data, and the state decides whether they are shown or replaced by dashes.
 */
using static Tiv.EMonarchWarState;

namespace Tiv;

/// <summary>The display during a match at the Long Oar: the players who are left on each side, and the time.</summary>
internal sealed class CUIMonarchWarHUD : CUIBase
{
    [Widget] private Node m_goPanel = null!;
    [Widget] private Label m_Text_Red_Count = null!;
    [Widget] private Label m_Text_Blue_Count = null!;
    [Widget] private Label m_Text_KD_Count = null!;
    [Widget] private Label m_Text_LeftTime = null!;

    private static CNetData.CMonarchWar War => CNetData.s_Instance.MonarchWar;

    protected override void OnDraw()
    {
        m_goPanel.ActiveSelf = CMapManager.IsMonarchWarMap;
        if (!m_goPanel.ActiveSelf)
        {
            return;
        }
        int red = War.m_nMonarchWar_Survivor_RedTeam_Count;
        int blue = War.m_nMonarchWar_Survivor_BlueTeam_Count;
        bool waits = War.m_eState.Value == MS_WAR_ENTER;
        if (waits) // the server may not have counted the player yet
        {
            // Raises only the player's own side to at least 1: a red player sees 0 as 1 for red,
            // but the count for blue stays as told.
            red = War.GetMyGuildTeamType() == EMonarchWarTeam.MONARCH_TEAM_RED ? Math.Max(1, red) : red;
            blue = War.GetMyGuildTeamType() == EMonarchWarTeam.MONARCH_TEAM_BLUE ? Math.Max(1, blue) : blue;
        }
        bool runs = waits || War.m_eState.Value == MS_WAR_STARTED;
        int lasts = CGameTable.MonarchWar.MonarchRoundTime;
        // Before the start the clock stands at the full length of the round; after it, the time
        // runs from m_dateServerEvent. 125 seconds appear as 02:05.
        long left = waits ? lasts : LeagueRules.Left(War.m_dateServerEvent, lasts);
        m_Text_LeftTime.Text = runs ? $"{left / 60:d2}:{left % 60:d2}" : "-";
        m_Text_Red_Count.Text = runs ? StringHelper.GroupSeparator(red) : "-";
        m_Text_Blue_Count.Text = runs ? StringHelper.GroupSeparator(blue) : "-";
        m_Text_KD_Count.Text =
            $"{StringHelper.GroupSeparator(War.m_nMonarchWar_KillCount)} / {StringHelper.GroupSeparator(War.m_nMonarchWar_DeathCount)}";
    }
}
