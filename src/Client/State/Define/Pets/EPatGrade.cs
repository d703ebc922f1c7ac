/*
 * Ranks pets from 1 to 8, one higher than the matching EItemGrade value.
 */
namespace Tiv;

internal enum EPatGrade
{
    EP_NONE,
    EP_NORMAL,
    EP_ADVANCED,
    EP_RARE,
    EP_HERO,
    EP_LEGEND,
    EP_MYTH,
    EP_ANCIENT,
    EP_PRIMORDIAL,
    EP_MAX,
}
