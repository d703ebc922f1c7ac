/*
 * Holds the runes and the rows for enchanting them, which give the resulting rune, the price and
 * the probability.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static readonly RuneData _runeTableData = new();
    public static readonly RuneEnchantData _runeEnchantTableData = new();

    public static RuneData RuneTableData => _runeTableData;
    public static RuneEnchantData RuneEnchantTableData => _runeEnchantTableData;

    internal sealed class RuneData : TableNodeDictionary<uint, SRuneData>
    {
        /// <summary>
        /// -1 is returned only while the table is empty; an index without a row is left to
        /// GetValue.
        /// </summary>
        public int GetGradeFromRuneIndex(uint runeIndex) => Count == 0 ? -1 : GetValue(runeIndex).RuneGrade;
    }

    internal struct SRuneData
    {
        [Cell] public uint Index;
        [Cell(Names = true)] public EItemType ItemType;
        [Cell(Names = true)] public ERuneItemSubType RuneItemSubType;
        public EItemEquipSlot RuneEquipType;
        /// <summary>
        /// Stores the slot converted by EquipSlotOf in RuneEquipType, which has no column of its
        /// own.
        /// </summary>
        [Cell(Names = true)] private EItemTableEquipSlot RuneEquipType_Cell { set => RuneEquipType = EquipSlotOf(value); }
        [Cell] public int RuneGrade;
        [Cell] public int EffectID;
    }

    internal sealed class RuneEnchantData : TableNodeDictionary<uint, SRuneEnchantData>;

    internal struct SRuneEnchantData
    {
        [Cell] public uint Index;
        [Cell] public uint EnchantedRuneIndex;
        [Cell] public int Gold;
        [Cell] public int EnchantProbability;

        public readonly int CostGold => GetMoneyValue();

        /// <summary>
        /// Worked out at each call, as it depends on the player's current reduction: at 10 percent,
        /// 999 gold becomes 999 - 99 = 900.
        /// </summary>
        public readonly int GetMoneyValue() => CraftCost.OfRunes(Gold);
    }
}
