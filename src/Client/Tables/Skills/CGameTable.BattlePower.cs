/*
 * Holds four static lookup tables and the row shapes they are filled with: battle power per option
 * type, stat constants, summon groups and armor reactions. Three of them only store rows. The stat
 * constant table also answers a query: its row setter keeps the two cells of the player's class,
 * and GetSecondStatsByFirstData then goes through the rows to collect those that depend on one
 * primary stat. The player's class must therefore be known before those rows are read, or the
 * query finds nothing.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CBattlePowerData BattlePowerData { get; } = new();
    public static CStatConstantData StatConstantData { get; } = new();
    public static CSummonGroupData SummonGroupData { get; } = new();
    public static readonly CArmorData s_ArmorData = new();

    internal sealed class CBattlePowerData : TableNodeDictionary<int, SBattlePowerData>;

    internal struct SBattlePowerData
    {
        [Cell(Names = true)] public EEffectOptionType Option_Type;
        [Cell(Names = true)] public EBattlePowerType BP_Type;
        [Cell] public string Option_Type_Name;
        [Cell] public int Power_Exchange;
        [Cell] public EVariantType Variant_Type;
        [Cell] public int Type_Show_Number;
    }

    /// <summary>
    /// None is -1, so a field left at its default of 0 reads as Value, not None.
    /// </summary>
    internal enum EVariantType
    {
        None = -1,
        Value = 0,
        Prob = 1,
        Rate = 2,
    }

    internal sealed class CStatConstantData : TableNodeDictionary<int, SStatConstantData>
    {
        /// <summary>How much each secondary stat rises by one point of a primary stat, for the player's class.</summary>
        public Dictionary<EStatType, float> GetSecondStatsByFirstData(EUI_Stat _eStat)
        {
            Dictionary<EStatType, float> constants = [];
            // The search runs over the rows because the table is keyed by the secondary stat,
            // while the caller knows the primary one.
            foreach (int stat in m_dicSrcPosition.Keys)
            {
                // my_Stat is null for a row read without a character; the empty list makes such a
                // row add nothing instead of throwing.
                foreach (SStatParam param in GetValue(stat).my_Stat ?? [])
                {
                    // The two enums are offset by one: the primary stat with value 0 matches
                    // option type 1. The row key becomes the secondary stat. If both cells of a
                    // row match, TryAdd keeps the first constant, where Add would throw.
                    if ((int)param.Stat_Type == (int)_eStat + 1) { constants.TryAdd((EStatType)stat, param.Stat_Constant); }
                }
            }
            return constants;
        }
    }

    internal struct SStatConstantData
    {
        [Cell(Names = true)] public EStatType Stat_Type;
        [Cell] public bool IsVisible;

        /// <summary>The constants for the player's class when the row was read; null without a character.</summary>
        public List<SStatParam>? my_Stat;
        [Cell(Count = 14)]
        private List<SStatParam> my_Stat_Cells
        {
            set
            {
                // The 14 cells are seven pairs, one per class in enum order from PC_WARRIOR. The
                // class after the warrior gives 1 * 2 = 2, so cells 2 and 3 are kept.
                int first = (MyPlayerClass - EPlayerClass.PC_WARRIOR) * 2;
                // A class below PC_WARRIOR gives a negative start and one past the last pair a
                // start beyond the list; both end as null.
                my_Stat = first >= 0 && first < value.Count ? value.GetRange(first, 2) : null;
            }
        }
    }

    internal struct SStatParam
    {
        [Cell(Names = true)] public EEffectOptionType Stat_Type;
        [Cell] public float Stat_Constant;
    }

    internal sealed class CSummonGroupData : TableNodeDictionary<uint, SSummonGroupData>
    {
    }

    internal struct SSummonGroupData
    {
        [Cell] public uint Index;
        [Cell] public uint WaveID;
        [Cell(LocalName = true)] public string Summon_Discription;
    }

    internal sealed class CArmorData : TableNodeDictionary<uint, SArmorData>;

    internal struct SArmorData
    {
        [Cell] public uint Index;
        [Cell] public EReactType Type;
        [Cell] public int Armor_Knockback_Prob;
        [Cell] public int Armor_Knockdown_Prob;
        [Cell] public int Armor_Knockpull_Prob;
        [Cell] public bool Armor_IsImmune;
        [Cell] public bool Armor_Ignore_Battle_Run_Speed_Decrement;
        [Cell] public bool Armor_Ignore_Attack_Speed_Decrement;
        [Cell] public bool Armor_Ignore_All_Debuff;
    }
}
