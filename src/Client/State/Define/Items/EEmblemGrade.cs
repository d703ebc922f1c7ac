/*
 * Ranks emblems from 1, whereas EItemGrade starts at 0: rare is 3 here, 2 there.
 */
namespace Tiv;

internal enum EEmblemGrade
{
    EE_NONE,
    EE_NORMAL,
    EE_ADVANCED,
    EE_RARE,
    EE_HERO,
    EE_LEGEND,
    EE_MYTH,
    EE_MAX,
}
