/*
 * Ranks items from 0 to 7, so IG_MAX, 8, equals the number of grades.
 */
namespace Tiv;

internal enum EItemGrade
{
    IG_NARMAL,
    IG_GOOD,
    IG_RARE,
    IG_EPIC,
    IG_LEGENDRY,
    IG_MYTH,
    IG_ANCIENT,
    IG_PRIMORDIAL,
    IG_MAX,
}
