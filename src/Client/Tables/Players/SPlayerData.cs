/*
 * Describes a row of the class table: the class and its name, its basic stats, its normal skills
 * and the upper limits of its attributes and rates. The stats form a struct of their own, nested
 * in the row.
 */
namespace Tiv;

internal static partial class CGameTable
{
    internal struct SPlayerData
    {
        /// <summary>
        /// Names is set here but not on Player_Class in SPlayerLevel, so the attribute can't simply
        /// be copied between the two tables.
        /// </summary>
        [Cell(Names = true)] public EPlayerClass Player_Class;
        [Cell(Names = true)] public EFightType Player_Fight_Type;
        [Cell(LocalName = true)] public string Name;
        [Cell] public string Res_Root_Path;
        /// <summary>
        /// Takes up eight values of the row, one for each field of SPlayerStat.
        /// </summary>
        [Cell] public SPlayerStat PlayerStat;
        [Cell(Count = 6)] public uint[] Normal_Skill;
        [Cell] public uint Min_Magic_Atk_Rate;
        /// <summary>
        /// The limits are unsigned while the attributes in SPlayerLevel are int. Comparing them is
        /// done in long, so a negative attribute still counts as below its limit.
        /// </summary>
        [Cell] public uint Max_STR;
        [Cell] public uint Max_CON;
        [Cell] public uint Max_DEX;
        [Cell] public uint Max_INT;
        [Cell] public uint Max_WIZ;
        [Cell] public uint Max_SkillEffect_Hit_Rate;
        [Cell] public uint Max_Critical_Hit_Rate;
        [Cell] public uint Max_Critical_Reduce_Rate;
        [Cell] public uint Max_Critical_Hit_Damage_Rate;
        [Cell] public uint Max_Critical_Reduce_Damage_Rate;
        [Cell] public uint Max_Attack_Speed_Rate;
        [Cell] public uint Max_Run_Speed_Rate;
        [Cell] public uint Max_DOT_Ignore;
        [Cell] public uint Max_CC_Resist;
        [Cell] public uint Max_MagicMinAtk_Rate;
        [Cell] public uint Max_MagicCritical_Hit_Rate;
        [Cell] public uint Max_MagicCritical_Reduce_Rate;
        [Cell] public uint HealSkill_Recover_Reduced_Rate;
        [Cell] public uint Max_Spell_Critical_Hit_Damage_Rate;
        [Cell] public uint Max_Spell_Critical_Reduce_Damage_Rate;
        [Cell] public float Model_Scale;
    }

    internal struct SPlayerStat
    {
        [Cell] public int Regen_Tick_HP;
        [Cell] public int Regen_Tick_MP;
        [Cell] public int Attack_Speed;
        [Cell] public float Run_Speed;
        [Cell] public int Aggro_Rate;
        [Cell] public float Target_Reset_Range;
        [Cell] public float Attackable_Range;
        [Cell] public float Attackable_Range_Change;
    }
}
