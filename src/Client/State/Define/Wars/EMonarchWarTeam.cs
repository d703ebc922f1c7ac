/*
 * Teams of a monarch war: 21 and 22, which don't overlap the team numbers of EOccupyTeam.
 */
namespace Tiv;

internal enum EMonarchWarTeam
{
    MONARCH_TEAM_NONE,
    MONARCH_TEAM_BLUE = 21,
    MONARCH_TEAM_RED,
}
