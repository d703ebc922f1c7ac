namespace Tiv;

/// <summary>Crafting items.</summary>
internal sealed partial class CNetData
{
    /// <summary>True if the number of the last requested item is limited.</summary>
    public bool IsItemMakeLimitedEdition { get; set; }
    public List<SItemMadeCountData> ItemMadeCountDatas { get; } = [];

    /// <summary>For the recipe that was last requested.</summary>
    public SItemMadeCountData ItemMadeCountData { get; set; }

    public sealed partial class CItemMakeResult
    {
        [Sent] public uint MakeItemIndex;
        [Sent] public uint BonusItemIndex;
        [Sent] public int SuccessCount;
        [Sent] public int GreatSuccessCount;
        [Sent] public int FailCount;
        [Sent] public int CancelCount;
        [Sent] public int BonusCount;

        /// <summary>Not 0 if the item has a soul enchant.</summary>
        [Sent] public int IsSoulEnchant;
    }

    public partial struct SItemMadeCountData
    {
        [Sent] public int m_nItemIndex;
        [Sent] public short m_shItemPower;
        [Sent] public int m_nMakeCount;
    }

    /// <summary>A material for a recipe: its position there, and the chosen stack.</summary>
    public partial struct MakeMaterial(int place, uint item, ulong uid)
    {
        [Sent] public int MatIndex = place;
        [Sent] public uint SelItemIndex = item;
        [Sent] public ulong SelItemUID = uid;
    }
}
