/*
 * Top categories of skills, numbered 1 to 3, with 0 for none.
 */
namespace Tiv;

internal enum ESkillRootCategory
{
    SRC_NONE,
    SRC_COMMON,
    SRC_PRIVATE,
    SRC_PASSIVE,
}
