/*
 * Fills the popups of a war that is fought in rounds: the list of guilds, the help map and the
 * record of a match. The static Open of the record popup opens a window of the given type and
 * hands it the match. SetData then puts the sides in order with LeagueMatchSlot.InOrder and gives
 * the same team to a LeagueTeamSlot and a LeagueRecordSide. The two lists run in parallel, so an
 * index means the same side in both.
 */
using static Tiv.CNetData;

namespace Tiv;

/// <summary>All guilds that take part, from all worlds.</summary>
internal sealed class CUILeagueEntryPopup : InnerPopup
{
    [Widget] private CUIListView m_scList = null!;
    [Widget] private Node m_txtNobody = null!;

    public void Open(IReadOnlyList<stMonarchWarWorldGuild> guilds)
    {
        m_scList.ReleaseAllObject();
        foreach (stMonarchWarWorldGuild guild in guilds)
        {
            m_scList.AddObject<LeagueEntrySlot>().SetData(guild);
        }
        m_txtNobody.ActiveSelf = guilds.Count == 0;
        Open();
    }
}

internal sealed class LeagueEntrySlot : CUIBase
{
    [Widget] private Label m_Text_ServerName = null!;
    [Widget] private Label m_Text_GuildName = null!;

    public void SetData(stMonarchWarWorldGuild guild)
    {
        m_Text_ServerName.Text = LeagueGuild.World(guild.m_WorldID);
        // A guild whose name is empty still gets a row, with the Monarch_UI_NonParticipation text
        // in place of the name.
        m_Text_GuildName.Text = guild.m_Name.Length > 0 ? guild.m_Name : CLocalization.GetValue("Monarch_UI_NonParticipation");
    }
}

/// <summary>Shows the map on which a league is fought.</summary>
internal sealed class CUILeagueMapHelpPopup : CUIBidMapHelpPopup
{
    public override void SetMapId(int map)
    {
        // For a map that isn't in the table nothing is shown, since the title and the picture both
        // depend on its type.
        if (CGameTable.MapData.IsKey((uint)map))
        {
            bool oar = CGameTable.MapData.GetValue((uint)map).MapType == EMapType.MT_MONARCH_WAR;
            Show(CLocalization.GetValue(oar ? "Monarch_UI_MapInfo" : "WorldSiege_Map_Title"),
                oar ? "LocalMap_Monarch_Field_Battle" : "LocalMap_WorldSiege_Advice");
        }
    }
}

/// <summary>The players who fought in a match. Two sides are shown beside each other; of three, one is chosen.</summary>
internal abstract class CUILeagueRecordPopup : CUIPopup
{
    [Widget] private Label m_Text_Title = null!;
    [Widget] private Label m_Text_PlayTime = null!;
    [Widget] private List<LeagueTeamSlot> m_teamSlot = [];
    [Widget] private List<LeagueRecordSide> m_Sides = [];

    public static void Open<T>(string title, LeagueMatch match) where T : CUILeagueRecordPopup =>
        CUIManager.s_Instance.OpenWindow<T>()?.SetData(title, match);

    protected override void UIInitial()
    {
        base.UIInitial();
        for (int side = 0; side < m_teamSlot.Count; side++)
        {
            // A for loop has one variable for all its passes, so the handler needs a copy; with
            // side itself, a click would index m_Sides with the final count.
            int chosen = side;
            m_teamSlot[side].m_toggle?.Changed.Add(on => m_Sides[chosen].ACTIVE = on);
        }
    }

    private void SetData(string title, LeagueMatch match)
    {
        m_Text_Title.Text = title;
        // Splits the time into whole sixties and the rest: 125 gives 2 and 5.
        m_Text_PlayTime.Text = CLocalization.Format("Monarch_UI_RoundPlayTime", match.m_nPlayTime / 60, match.m_nPlayTime % 60);
        IReadOnlyList<LeagueTeam> teams = LeagueMatchSlot.InOrder(match);
        for (int side = 0; side < m_teamSlot.Count; side++)
        {
            LeagueTeam? team = teams.ElementAtOrDefault(side);
            m_teamSlot[side].SetData(team, match);
            m_Sides[side].SetData(team);
            if (m_teamSlot[side].m_toggle is { } toggle)
            {
                // If the match has fewer teams than slots, the slot left over is hidden together
                // with its toggle, so nobody can choose an empty side.
                m_teamSlot[side].ACTIVE = team != null;
                toggle.SetQuietly(side == 0);
                // Set here directly rather than left to the Changed handler, so that a new match
                // starts with the first side's players whatever was chosen before.
                m_Sides[side].ACTIVE = side == 0;
            }
        }
    }
}

[Window(UI_UID.MonarchWarBattleResultRecordPopup, "UI/OverLordBattleResultRecordPopup", Layer.Popup)]
internal sealed class CUIMonarchWarBattleResultRecordPopup : CUILeagueRecordPopup;

[Window(UI_UID.WorldSiegeWarResultRecordPopup, "UI/WorldSiegeBattleResultRecordPopup", Layer.Popup)]
internal sealed class CUIWorldSiegeWarResultRecordPopup : CUILeagueRecordPopup;

/// <summary>The players of one side.</summary>
internal sealed class LeagueRecordSide : CUIBase
{
    [Widget] private CUIListView m_scMembers = null!;
    [Widget] private Node m_objNoRecord = null!;
    [Widget(Optional = true)] private List<Label> m_Sums = [];

    public void SetData(LeagueTeam? team)
    {
        m_scMembers.ReleaseAllObject();
        foreach (LeagueMember member in team?.Members ?? [])
        {
            m_scMembers.AddObject<LeagueMemberSlot>().SetData(member);
        }
        // A missing team and a team without players both count as no record; the loop above adds
        // no rows for either.
        m_objNoRecord.ActiveSelf = team is null or { Members.Count: 0 };
        string[] sums = team == null ? [] : LeagueFigures.Sums(team);
        for (int place = 0; place < m_Sums.Count; place++)
        {
            m_Sums[place].Text = sums.ElementAtOrDefault(place) ?? "";
        }
    }
}
