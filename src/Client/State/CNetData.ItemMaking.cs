namespace Tiv;

/// <summary>Making items.</summary>
internal sealed partial class CNetData
{
    /// <summary>The last item asked for can be made only so often.</summary>
    public bool IsItemMakeLimitedEdition { get; set; }
    public List<SItemMadeCountData> ItemMadeCountDatas { get; } = [];

    /// <summary>Of the recipe that was asked for last.</summary>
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

        /// <summary>Not 0: with a soul.</summary>
        [Sent] public int IsSoulEnchant;
    }

    public partial struct SItemMadeCountData
    {
        [Sent] public int m_nItemIndex;
        [Sent] public short m_shItemPower;
        [Sent] public int m_nMakeCount;
    }

    /// <summary>What goes into a recipe: its place there, and the stack chosen for it.</summary>
    public partial struct MakeMaterial(int place, uint item, ulong uid)
    {
        [Sent] public int MatIndex = place;
        [Sent] public uint SelItemIndex = item;
        [Sent] public ulong SelItemUID = uid;
    }
}
