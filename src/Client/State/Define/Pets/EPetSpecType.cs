/*
 * Matches EPatGrade up to ancient, 7, then jumps to orb, 11, and skill, 12.
 */
namespace Tiv;

internal enum EPetSpecType
{
    EPS_NONE,
    EPS_NORMAL,
    EPS_ADVANCED,
    EPS_RARE,
    EPS_HERO,
    EPS_LEGEND,
    EPS_MYTH,
    EPS_ANCIENT,
    EPS_ORB = 11,
    EPS_SKILL,
    EPS_MAX,
}
