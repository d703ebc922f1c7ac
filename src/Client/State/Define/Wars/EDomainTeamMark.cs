/*
 * Marks of six teams, 5 to 10; subtract E_A_TEAM to get an index from 0.
 */
namespace Tiv;

internal enum EDomainTeamMark
{
    E_NONE,
    E_A_TEAM = 5,
    E_B_TEAM,
    E_C_TEAM,
    E_D_TEAM,
    E_E_TEAM,
    E_F_TEAM,
}
