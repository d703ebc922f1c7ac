/*
 * Shapes of the area that a skill hits, with 0 for none.
 */
namespace Tiv;

internal enum ESkillTargetRange
{
    STR_NONE,
    STR_POINT,
    STR_SECTOR,
    STR_RECTANGLE,
    STR_CIRCLE,
}
