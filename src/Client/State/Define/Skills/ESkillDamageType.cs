/*
 * Whether a skill does physical (1) or magic (2) damage, or none (0).
 */
namespace Tiv;

internal enum ESkillDamageType
{
    SDT_NONE,
    SDT_Attack,
    SDT_Attack_Magic,
}
