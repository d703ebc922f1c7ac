/*
 * Kinds of skills; 7 to 9 are unassigned, because ST_Passive is set to 10 after ST_Grab (6).
 */
namespace Tiv;

internal enum ESkillType
{
    ST_NONE,
    ST_Attack,
    ST_Buff,
    ST_Debuff,
    ST_Change,
    ST_Dash,
    ST_Grab,
    ST_Passive = 10,
    ST_Hide,
}
