/*
 * Targets as powers of two that can be combined: SATT_PC | SATT_MONSTER is 18, which has no name
 * of its own.
 */
namespace Tiv;

internal enum ESkillApplayTargetType
{
    SATT_NONE,
    SATT_SELF,
    SATT_PC,
    SATT_PARTY = 4,
    SATT_GUILD = 8,
    SATT_MONSTER = 16,
    SATT_NPC = 32,
    SATT_OBJECT = 64,
}
