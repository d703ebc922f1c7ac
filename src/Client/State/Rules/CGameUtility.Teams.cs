namespace Tiv;

/// <summary>
/// The teams of all wars: 1 to 4 fight for a castle, 5 to 10 for a domain, 11 to 14 in the islet war, 41 to 43 at the Three
/// Bridges, 51 to 54 at the cross-world boss.
/// </summary>
internal static partial class CGameUtility
{
    /// <summary>Makes the teams' dark blue and violet lighter, so that they can be read on a dark background.</summary>
    private const float SiegeLight = 0.4f;

    private static readonly string[] s_siegeColours = ["1143fe", "b608fe", "f1c80b", "ee0b0b"];
    private static readonly string[] s_domainColours = ["c9e1ff", "ffe2c9", "c9ffd1", "ffc9ff", "ffa39e", "fffaa2"];

    /// <summary>Stronger colours of the six domain teams, whose names are all nearly white.</summary>
    private static readonly string[] s_boatColours = ["#007CFF", "#FF7500", "#00FF4A", "#FF00F0", "#FF0000", "#FFD000"];

    private static readonly string[] s_siegeNames =
        ["Text_siegewarfare_Team1", "Text_siegewarfare_Team2", "Text_siegewarfare_Team3", "Text_siegewarfare_Team4"];
    private static readonly string[] s_towerNames =
        ["Text_DefenceTower", "Text_SiegeWarfare1TeamTower", "Text_SiegeWarfare2TeamTower", "Text_SiegeWarfare3TeamTower"];
    private static readonly string[] s_siegeSides =
        ["GuildWar_Siege_Defence", "GuildWar_Siege_Attack_01", "GuildWar_Siege_Attack_02", "GuildWar_Siege_Attack_03"];
    private static readonly string[] s_domainSides =
        ["GuildWar_Domain_A", "GuildWar_Domain_B", "GuildWar_Domain_C", "GuildWar_Domain_D", "GuildWar_Domain_E", "GuildWar_Domain_F"];
    private static readonly string[] s_occupySides =
        ["Text_Ocuupywarfare_Team1", "Text_Ocuupywarfare_Team2", "Text_Ocuupywarfare_Team3", "Text_Ocuupywarfare_Team4"];
    private static readonly string[] s_worldSides =
        ["WorldSiege_Minimap_TeamtagA", "WorldSiege_Minimap_TeamtagB", "WorldSiege_Minimap_TeamtagC"];

    public static string GetSiegeWarColor(int team) => Of(s_siegeColours, team - 1, "");
    public static string GetSiegeWarTeamName(int team) => Coloured(GetSiegeWarColor(team), Text(s_siegeNames, team - 1), SiegeLight);
    public static string GetSiegeWarTeamTowerName(int team) => Coloured(GetSiegeWarColor(team), TowerName(team), SiegeLight);

    /// <summary>The tower's name without a colour, for places where its picture has it already.</summary>
    public static string TowerName(int team) => Text(s_towerNames, team - 1);
    public static string GetSiegeWarTeam(int team) => Text(s_siegeSides, team - 1);

    public static string GetDomainTeamColor(int team) => Of(s_domainColours, team - 5, "");
    public static Color GetBoatColor(int team) => Color.Parse(Of(s_boatColours, team - 5, "#FFFFFF"));
    public static string GetDomainTeamName(int team) => Coloured(GetDomainTeamColor(team), SideName(team));
    public static string GetDomainTeam(int team) => Text(s_domainSides, team - 5);
    public static string GetTeamName(int team) => team < 5 ? GetSiegeWarTeamName(team) : GetDomainTeamName(team);

    /// <summary>The name of a team without its last character, which name labels replace by a number.</summary>
    public static string SideName(int team) =>
        (team < 5 ? GetSiegeWarTeam(team) : GetDomainTeam(team)) is { Length: > 0 } name ? name[..^1] : "";
    public static string GetOccupyTeam(int team) => Text(s_occupySides, team - 11);

    public static string GetWorldSiegeWarTeamNo(int team) => team is >= 41 and <= 43 ? Text(s_worldSides, team - 41) : "-";

    public static Color GetCrossWorldBossColor(int team) => team switch
    {
        51 => RGBToColor(16, 167, 255),
        52 => RGBToColor(149, 218, 75),
        53 => RGBToColor(255, 126, 0),
        54 => RGBToColor(255, 74, 74),
        _ => Color.White,
    };

    /// <summary>The text in a colour; empty if the team has none.</summary>
    /// <param name="light">How much lighter than the given colour, from 0 to 1.</param>
    private static string Coloured(string colour, string text, float light = 0) =>
        colour.Length == 0 ? "" : $"<color={ColorToHexString(Color.Lerp(Color.Parse($"#{colour}"), Color.White, light))}>{text}</color>";
}
