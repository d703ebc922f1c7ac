/*
 * Teams 11 to 14; START and END equal the first and last team, so a loop must include END.
 */
namespace Tiv;

internal enum EOccupyTeam
{
    OCCUPY_TEAM_START = 11,
    OCCUPY_TEAM_A = 11,
    OCCUPY_TEAM_B,
    OCCUPY_TEAM_C,
    OCCUPY_TEAM_D,
    OCCUPY_TEAM_END = 14,
}
