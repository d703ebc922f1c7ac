/*
 * Picks the text shown for a player in a war from the map type, the side, the mercenary flags and
 * the world. One switch on the map decides between the real name, an anonymous text, and a team or
 * other label with the player's number; maps without a rule of their own show the plain name.
 */
using System.Globalization;
using static Tiv.EMapType;

namespace Tiv;

/// <summary>The names of players in wars: opponents only show their team and a number.</summary>
internal static class WarName
{
    public readonly record struct Player(string Name, int Team, int Number, bool Mercenary, bool IsMe);

    public static string Of(EMapType map, Player player, int myTeam, bool iAmMercenary, bool sameWorld)
    {
        bool mySide = player.Team == myTeam;
        // In a castle battle, one's own label hides the name only if one is a mercenary; another
        // player's does so if they are an opponent or either of the two is a mercenary.
        return map switch
        {
            MT_FIELD_BATTLE => mySide ? player.Name : Numbered(CGameUtility.GetDomainTeam(player.Team), ""),
            MT_CASTLE_BATTLE => (player.IsMe ? iAmMercenary : !mySide || player.Mercenary || iAmMercenary)
                ? Numbered(CGameUtility.GetSiegeWarTeam(player.Team), "")
                : Numbered(player.Name, "_"),
            MT_COLOSSEUM_DUNGEON or MT_WORLDBOSS => CLocalization.GetValue("Text_WorldBoss_Anonymous"),
            MT_OCCUPY_TOWN => sameWorld ? player.Name : CLocalization.GetValue("Text_Anonymity_Player"),
            MT_OCCUPY_FIELD => sameWorld ? player.Name : Numbered(CGameUtility.GetOccupyTeam(player.Team), "_"),
            MT_WORLD_SIEGE_WAR => mySide ? player.Name : Numbered(CLocalization.GetValue("WorldSiege_NamePlate"), ""),
            _ => player.Name,
        };

        // Pads the number to three digits, so 7 with "_" gives "name_007"; longer numbers aren't
        // cut.
        string Numbered(string name, string between) =>
            string.Create(CultureInfo.InvariantCulture, $"{name}{between}{player.Number:D3}");
    }
}
