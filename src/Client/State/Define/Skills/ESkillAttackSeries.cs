/*
 * Series of attack skills, numbered from 1, so the default 0 names none of them.
 */
namespace Tiv;

internal enum ESkillAttackSeries
{
    SAS_BASE_SKILL = 1,
    SAS_SPELL_SKILL,
    SAS_LINK_SKILL,
}
