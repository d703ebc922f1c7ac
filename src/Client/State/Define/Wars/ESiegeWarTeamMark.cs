/*
 * Teams of a siege; the defenders are 1, so each numbered team is one higher than its name:
 * E_1_TEAM is 2.
 */
namespace Tiv;

internal enum ESiegeWarTeamMark
{
    E_NONE,
    E_DEFENCE_TEAM,
    E_1_TEAM,
    E_2_TEAM,
    E_3_TEAM,
}
