/*
 * Who or what owns a skill; ST_MAX (6) is one above the last real value.
 */
namespace Tiv;

internal enum ESkillTableType
{
    ST_NONE,
    ST_PLAYER_SKILL,
    ST_MONSTER_SKILL,
    ST_OBJECT_SKILL,
    ST_ACTIONNPC_SKILL,
    ST_ITEM_SKILL,
    ST_MAX,
}
