/*
 * Whom a skill affects, as a single choice from 0 to 4, unlike the combinable
 * ESkillApplayTargetType.
 */
namespace Tiv;

internal enum ESkillAffectType
{
    SAT_NONE,
    SAT_ALL,
    SAT_ENEMY,
    SAT_OUR_FORCE,
    SAT_PARTY,
}
