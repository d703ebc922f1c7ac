/*
 * Teams of a world siege: 41 to 43, apart from the numbers of the other wars' teams.
 */
namespace Tiv;

internal enum EWorldSiegeWarTeam
{
    NONE,
    BLUE_A = 41,
    RED_B,
    PINK_C,
}
