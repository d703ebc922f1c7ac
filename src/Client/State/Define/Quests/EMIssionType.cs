/*
 * Numbers mission types in two ranges, 1 to 3 and 11 to 16, so MI_MAX, 17, isn't their count.
 */
namespace Tiv;

internal enum EMIssionType
{
    MI_TYPE_NORMAL = 1,
    MI_TYPE_GUILD,
    MI_TYPE_GUILD_CO,
    MI_TYPE_NOVICE = 11,
    MI_TYPE_DICE,
    MI_TYPE_SEASON_PASS,
    MI_TYPE_SEASON_DUNGEON,
    MI_TYPE_BINGO,
    MI_TYPE_MATCH,
    MI_MAX,
}
