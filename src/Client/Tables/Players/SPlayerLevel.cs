/*
 * Describes what a class has at one level: experience, suggested attributes, fighting values,
 * resistances and limits. CPlayerLevel keeps these rows under a pair of int keys. Nearly all cells
 * are stored as they are read; only the count limits are reshaped, by the setter
 * CountLimitList_Cells.
 */
namespace Tiv;

internal static partial class CGameTable
{
    internal struct SPlayerLevel
    {
        [Cell] public EPlayerClass Player_Class;
        [Cell] public int Level;
        /// <summary>
        /// Experience is long here, in Lv_Up_Need_Exp and in Dead_Penalty_Exp. Keep sums in long
        /// too, because an int ends at 2,147,483,647.
        /// </summary>
        [Cell] public long Exp;
        [Cell] public long Lv_Up_Need_Exp;
        [Cell] public int Lv_Up_Free_AP;
        [Cell] public int Encourage_STR;
        [Cell] public int Encourage_CON;
        [Cell] public int Encourage_DEX;
        [Cell] public int Encourage_INT;
        [Cell] public int Encourage_WIZ;
        [Cell] public int STR;
        [Cell] public int CON;
        [Cell] public int DEX;
        [Cell] public int INT;
        [Cell] public int WIZ;
        [Cell] public int Max_HP;
        [Cell] public int Regen_HP;
        [Cell] public int Recovery_HP_Rate;
        [Cell] public int Max_MP;
        [Cell] public int Regen_MP;
        [Cell] public int Recovery_MP_Rate;
        [Cell] public int Attack_Power;
        [Cell] public int Defence_Power;
        [Cell] public int Spell_Power;
        [Cell] public int Reduce_SP;
        [Cell] public int Short_Avoidance;
        [Cell] public int Long_Avoidance;
        [Cell] public int Accuracy;
        [Cell] public int SkillEffect_Hit_Rate;
        [Cell] public int Reduce_DMG;
        [Cell] public int Attack_Speed_Rate;
        [Cell] public int Run_Speed_Rate;
        [Cell] public int Reward_Exp;
        [Cell] public int Reward_Gold;
        [Cell] public int Critical_Hit_Rate;
        [Cell] public int Critical_Reduce_Rate;
        [Cell] public int Critical_Hit_Damage_Rate;
        [Cell] public int Critical_Reduce_Damage_Rate;
        [Cell] public int Posion_Ignore;
        [Cell] public int Bleed_Ignore;
        [Cell] public int Burn_Ignore;
        [Cell] public int Stun_Resist;
        [Cell] public int Sleep_Resist;
        [Cell] public int Hold_Resist;
        [Cell] public int Petrification_Resist;
        /// <summary>
        /// The damage and PVP values from here on are unsigned, unlike most above. Subtracting a
        /// larger one from a smaller one wraps in unchecked code: 5 - 7 becomes 4,294,967,294.
        /// </summary>
        [Cell] public uint Undead_Damage;
        [Cell] public uint Demon_Damage;
        [Cell] public uint Spirit_Damage;
        [Cell] public uint PVP_Attack;
        [Cell] public uint PVP_Defense;
        [Cell] public long Dead_Penalty_Exp;
        /// <summary>
        /// Stands apart from the other resistances above, so code that goes through them all has to
        /// include it by name.
        /// </summary>
        [Cell] public int Silence_Resist;

        /// <summary>The limits are counted from 1, so the first entry is unused.</summary>
        public List<int> CountLimitList;
        /// <summary>
        /// Puts a 0 in front: cells 3, 5 and 8 become 0, 3, 5, 8, so limit 1 is at index 1 and the
        /// last at index 3.
        /// </summary>
        [Cell(Count = 3)] private List<int> CountLimitList_Cells { set => CountLimitList = [0, .. value]; }
        [Cell] public uint MagicCritical_Hit_Rate;
        [Cell] public uint MagicCritical_Reduce_Rate;
        [Cell] public uint Bagic_Reduce_DMG;
        [Cell] public uint Long_Reduce_DMG;
        [Cell] public uint PVP_Reduce_DMG;
        [Cell] public uint PVP_Pierce_DMG;
        [Cell] public uint PVP_Long_Avoidance;
        [Cell] public uint PVP_Short_Avoidance;
        [Cell] public uint Magic_Penetration;
        [Cell] public uint Min_Magic_Atk_Rate;
        /// <summary>
        /// SPlayerData has limits with the same five names for the class as a whole. They are
        /// separate cells, so changing one table leaves the other as it was.
        /// </summary>
        [Cell] public uint Max_STR;
        [Cell] public uint Max_CON;
        [Cell] public uint Max_DEX;
        [Cell] public uint Max_INT;
        [Cell] public uint Max_WIZ;
    }
}
