/*
 * Numbers stats from attack power, 1, to the minimum magic attack rate, 16; ST_None, 0, stands for
 * no stat.
 */
namespace Tiv;

internal enum EStatType
{
    ST_None,
    ST_Attack_Power,
    ST_Defence_Power,
    ST_Spell_Power,
    ST_Reduce_SP,
    ST_Short_Avoidance,
    ST_Long_Avoidance,
    ST_Accuracy,
    ST_SkillEffect_Hit_Rate,
    ST_MaxHP,
    ST_Regen_HP,
    ST_Max_MP,
    ST_Regen_MP,
    ST_MagicCritical_Hit_Rate,
    ST_MagicCritical_Reduce_Rate,
    ST_Magic_Penetration,
    ST_Min_Magic_Atk_Rate,
}
