/*
 * Whether a skill is aimed at its user (1) or at a target (2).
 */
namespace Tiv;

internal enum ESkillTargetType
{
    STT_NONE,
    STT_SELF,
    STT_TARGET,
}
