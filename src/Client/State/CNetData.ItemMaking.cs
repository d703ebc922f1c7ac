namespace Tiv;

/// <summary>Making items.</summary>
internal sealed partial class CNetData
{
    /// <summary>The last item asked for can be made only so often.</summary>
    public bool IsItemMakeLimitedEdition { get; set; }
    public List<SItemMadeCountData> ItemMadeCountDatas { get; } = [];

    /// <summary>Of the recipe that was asked for last.</summary>
    public SItemMadeCountData ItemMadeCountData { get; set; }

    public sealed class CItemMakeResult : IWireRecord
    {
        public uint MakeItemIndex;
        public uint BonusItemIndex;
        public int SuccessCount;
        public int GreatSuccessCount;
        public int FailCount;
        public int CancelCount;
        public int BonusCount;

        /// <summary>Not 0: with a soul.</summary>
        public int IsSoulEnchant;

        public void Fields(Wire wire)
        {
            wire.Field(ref MakeItemIndex);
            wire.Field(ref BonusItemIndex);
            wire.Field(ref SuccessCount);
            wire.Field(ref GreatSuccessCount);
            wire.Field(ref FailCount);
            wire.Field(ref CancelCount);
            wire.Field(ref BonusCount);
            wire.Field(ref IsSoulEnchant);
        }
    }

    public struct SItemMadeCountData : IWireRecord
    {
        public int m_nItemIndex;
        public short m_shItemPower;
        public int m_nMakeCount;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nItemIndex);
            wire.Field(ref m_shItemPower);
            wire.Field(ref m_nMakeCount);
        }
    }

    /// <summary>What goes into a recipe: its place there, and the stack chosen for it.</summary>
    public readonly record struct MakeMaterial(int MatIndex, uint SelItemIndex, ulong SelItemUID);
}
