/*
 * Defines three tables for changing one item into another: source items, target items and costs.
 * They have the ItemChangeGroup column in common, and nothing here joins them, so a caller has to
 * match the groups itself.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CItemChangeSourceList ItemChangeSourceList { get; } = new();
    public static CItemChangeTargetList ItemChangeTargetList { get; } = new();
    public static CItemChangeCost ItemChangeCost { get; } = new();

    internal sealed class CItemChangeSourceList : TableNodeDictionary<uint, SItemChangeSourceList>;

    internal struct SItemChangeSourceList
    {
        [Cell] public uint ItemIndex;
        [Cell] public int ItemChangeGroup;
    }

    internal sealed class CItemChangeTargetList : TableNodeDictionary<uint, SItemChangeTargetList>;

    internal struct SItemChangeTargetList
    {
        [Cell] public uint ItemIndex;
        [Cell] public int ItemChangeGroup;
    }

    internal sealed class CItemChangeCost : TableNodeDictionary<int, SItemChangeCost>;

    internal struct SItemChangeCost
    {
        [Cell] public int Index;
        [Cell] public int ItemChangeGroup;
        /// <summary>
        /// Costs differ by level as well as by group, so compare both columns when choosing a row.
        /// </summary>
        [Cell] public int EnchantLevel;
        [Cell] public int EnchantCost;
        [Cell] public int SoulEnchantCost;
        [Cell] public int SpiritEnchantCost;
    }
}
