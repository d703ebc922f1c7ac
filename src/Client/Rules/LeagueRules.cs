namespace Tiv;

/// <summary>The rules of wars that are fought in rounds: no widgets, no socket.</summary>
internal static class LeagueRules
{
    /// <summary>So many guilds meet in a match of the Long Oar, and at the Three Bridges.</summary>
    public const int Pair = 2, Three = 3;

    /// <summary>How many matches the next round will have: the winners of the last one meet, and at first all who came.</summary>
    public static int NextMatches(int lastMatches, int guilds, int sides) => ((lastMatches > 0 ? lastMatches : guilds) + sides - 1) / sides;

    public static string RoundName(int round, int matches, int sides) =>
        matches < 2 ? CLocalization.GetValue("Monarch_UI_RoundFinal")
        : matches <= sides ? CLocalization.GetValue("Monarch_UI_RoundSemiFinal")
        : CLocalization.Format("Monarch_UI_RoundNumbering", round);

    /// <summary>Seconds until a phase ends, or a part of it; never below 0.</summary>
    public static long Left(DateTime began, int lasts) => Math.Max(0, (long)(lasts - Since(began)));

    public static double Since(DateTime began) => (GameTimer.GetNowDateTime() - began).TotalSeconds;

    /// <summary>Whether somebody may go to a round now, or come back to it: before it begins, and for a while after it has begun.</summary>
    /// <param name="gathers">Null once it is over, false while it is fought.</param>
    /// <param name="fights">Their guild has a match to fight.</param>
    /// <param name="hasLives">They haven't fallen too often.</param>
    /// <param name="sinceEvent">Seconds since the phase began.</param>
    public static bool MayCome(bool? gathers, bool fights, bool hasLives, double sinceEvent, int gathering, int comesBack) =>
        fights && (gathers == true ? sinceEvent < gathering : gathers == false && hasLives && sinceEvent < comesBack);

    /// <summary>What the buttons of the Three Bridges look like.</summary>
    /// <param name="Bid">Null while it is hidden, false while it is off.</param>
    /// <param name="Join">The same.</param>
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

    /// <summary>The winner first, then whoever holds most towers, then most points.</summary>
    public static List<CNetData.CWorldSiegeWarTeamInfo> SortTeamListByRound(int winner, IEnumerable<CNetData.CWorldSiegeWarTeamInfo> teams) =>
        [.. teams.OrderByDescending(team => team.m_nGuildID == winner).ThenByDescending(static team => team.m_nOccupyCount).ThenByDescending(static team => team.m_nOccupyPoint)];

    /// <summary>The portals that a side may use from where it began: its own two, and one of the third side's when nobody plays it.</summary>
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
