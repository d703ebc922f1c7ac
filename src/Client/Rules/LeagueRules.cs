namespace Tiv;

/// <summary>Rules of the wars that are fought in rounds.</summary>
internal static class LeagueRules
{
    /// <summary>Guilds in one match: two in the Long Oar, three at the Three Bridges.</summary>
    public const int Pair = 2, Three = 3;

    /// <summary>How many matches the next round will have. In the first round all guilds play, later the winners of the last one.</summary>
    public static int NextMatches(int lastMatches, int guilds, int sides) => ((lastMatches > 0 ? lastMatches : guilds) + sides - 1) / sides;

    public static string RoundName(int round, int matches, int sides) =>
        matches < 2 ? CLocalization.GetValue("Monarch_UI_RoundFinal")
        : matches <= sides ? CLocalization.GetValue("Monarch_UI_RoundSemiFinal")
        : CLocalization.Format("Monarch_UI_RoundNumbering", round);

    /// <summary>Seconds until a phase, or a part of it, ends; never below 0.</summary>
    public static long Left(DateTime began, int lasts) => Math.Max(0, (long)(lasts - Since(began)));

    public static double Since(DateTime began) => (GameTimer.GetNowDateTime() - began).TotalSeconds;

    /// <summary>Whether a player may enter a round or come back to it: before it begins, and for some time afterwards.</summary>
    /// <param name="gathers">True before the round begins, false during it, null when it is over.</param>
    /// <param name="fights">True if the player's guild has a match in this round.</param>
    /// <param name="hasLives">True if the player hasn't lost all lives.</param>
    /// <param name="sinceEvent">Seconds since the phase began.</param>
    public static bool MayCome(bool? gathers, bool fights, bool hasLives, double sinceEvent, int gathering, int comesBack) =>
        fights && (gathers == true ? sinceEvent < gathering : gathers == false && hasLives && sinceEvent < comesBack);

    /// <summary>The state of the buttons at the Three Bridges.</summary>
    /// <param name="Bid">Null means hidden, false disabled.</param>
    /// <param name="Join">Null means hidden, false disabled.</param>
    public readonly record struct Buttons(bool? Bid, bool? Join, string Caption = "");

    public static Buttons BridgeButtons(EWorldSiegeWarState state, bool mayCome, bool fights, bool master) => state switch
    {
        EWorldSiegeWarState.BID => new Buttons(master, null),
        EWorldSiegeWarState.READY => new Buttons(false, null),
        _ when mayCome => new Buttons(null, true, "Monarch_UI_EnterBTN"),
        EWorldSiegeWarState.ENTER when fights => new Buttons(null, false, "Monarch_HUD_Wait"),
        EWorldSiegeWarState.RESULT => new Buttons(null, false, "Monarch_HUD_Wait"),
        _ => new Buttons(null, false, "Text_DUI_OccupyWar_Limit"),
    };

    /// <summary>Sorts the teams: the winner first, then by towers, then by points.</summary>
    public static List<CNetData.CWorldSiegeWarTeamInfo> SortTeamListByRound(int winner,
        IEnumerable<CNetData.CWorldSiegeWarTeamInfo> teams) =>
        [.. teams.OrderByDescending(team => team.m_nGuildID == winner)
            .ThenByDescending(static team => team.m_nOccupyCount)
            .ThenByDescending(static team => team.m_nOccupyPoint)];

    /// <summary>The portals that a team can use from its start: its own two, and one of the third team's if that has no players.</summary>
    public static int[] Portals(EWorldSiegeWarTeam team, bool thirdPlays, CGameTable.SWorldSiegeMain plan) => team switch
    {
        EWorldSiegeWarTeam.BLUE_A => [plan.A_Attack_Potal_ID01, plan.A_Attack_Potal_ID02, thirdPlays ? 0 : plan.C_Attack_Potal_ID01],
        EWorldSiegeWarTeam.RED_B => [plan.B_Attack_Potal_ID01, plan.B_Attack_Potal_ID02, thirdPlays ? 0 : plan.C_Attack_Potal_ID02],
        EWorldSiegeWarTeam.PINK_C => [plan.C_Attack_Potal_ID01, plan.C_Attack_Potal_ID02, 0],
        _ => [0, 0, 0],
    };

    public static int StartPortal(EWorldSiegeWarTeam team, CGameTable.SWorldSiegeMain plan) => team switch
    {
        EWorldSiegeWarTeam.BLUE_A => plan.A_Starting_Potal_ID,
        EWorldSiegeWarTeam.RED_B => plan.B_Starting_Potal_ID,
        EWorldSiegeWarTeam.PINK_C => plan.C_Starting_Potal_ID,
        _ => 0,
    };
}
