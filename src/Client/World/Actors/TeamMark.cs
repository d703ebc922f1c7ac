using static Tiv.CHudUnitManager;
using static Tiv.CHudUnitManager.EHUD_TYPE;
using static Tiv.EMapType;

namespace Tiv;

/// <summary>The sign of a team on the map of a war.</summary>
internal static class TeamMark
{
    /// <summary>HT_NONE on maps without a war. The sprite is empty for teams that don't take part in it.</summary>
    public static (EHUD_TYPE Type, string Sprite) Of(EMapType map, int team) => map switch
    {
        MT_FIELD_BATTLE => (HT_DOMAIN_TEAM_MARK, team is >= 5 and <= 10 ? $"UI_DomainWar_Icon_Team0{team - 4}" : ""),
        MT_CASTLE_BATTLE => (HT_TEAM_MARK, team switch
        {
            1 => "UI_SiegeWar_Icon_Defense_ON",
            >= 2 and <= 4 => $"UI_SiegeWar_Icon_AttackTeam{team - 1}_ON",
            _ => "",
        }),
        MT_OCCUPY_TOWN or MT_OCCUPY_FIELD => (HT_OCCUPY_TEAM_MARK, team is >= 11 and <= 14 ? $"UI_DomainWar_Icon_Team0{team - 10}" : ""),
        MT_MONARCH_WAR =>
            (HT_MONARCH_TEAM_MARK, team switch { 21 => "UI_Fx_OverLord_Mark_Blue", 22 => "UI_Fx_OverLord_Mark_Red", _ => "" }),
        MT_WORLD_SIEGE_WAR => (HT_WORLDSIEGEWAR_TEAM_MARK, team is >= 41 and <= 43 ? $"UI_WorldWar_Icon_Team0{team - 40}" : ""),
        _ => (HT_NONE, ""),
    };
}
