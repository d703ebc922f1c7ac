namespace Tiv;

internal static partial class CGameTable
{
    public static readonly CItemChangeSourceList s_ItemChangeSourceList = new();
    public static readonly CItemChangeTargetList s_ItemChangeTargeteList = new();
    public static readonly CItemChangeCost s_ItemChangeCost = new();

    public static CItemChangeSourceList ItemChangeSourceList => s_ItemChangeSourceList;
    public static CItemChangeTargetList ItemChangeTargetList => s_ItemChangeTargeteList;
    public static CItemChangeCost ItemChangeCost => s_ItemChangeCost;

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
        [Cell] public int EnchantLevel;
        [Cell] public int EnchantCost;
        [Cell] public int SoulEnchantCost;
        [Cell] public int SpiritEnchantCost;
    }
}
