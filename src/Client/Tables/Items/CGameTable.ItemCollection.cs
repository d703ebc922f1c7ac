/*
 * Defines the item collections, each a set of slots that accept certain items and a list of
 * effects given in return. A row drops its empty slots as it is read, and its methods then find
 * the slot for an item or the first item of a slot. The table also keeps a count of collections,
 * which is set by a separate call after loading and leaves out the excluded categories.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CItemCollection ItemCollection { get; } = new();

    internal sealed class CItemCollection : TableNodeDictionary<uint, SItemCollection>
    {
        public int m_TotalItemCollectionCnt;

        /// <summary>Counts the collections, once the table is loaded. This reads all rows.</summary>
        public void SetTotalItemCollectCnt() => m_TotalItemCollectionCnt = GetKeyList().Count(key => !GetValue(key).IsCollectExcluded());

        public int GetTotalItemCollectCnt() => m_TotalItemCollectionCnt;
    }

    internal struct SItemCollection
    {
        [Cell] public uint Index;
        [Cell] public int CategoryIdx;
        [Cell(LocalName = true)] public string strTitle;
        [Cell] public bool bRecommend;
        [Cell] public char cGroupType;
        public List<SItemCollectData> ListCollectData;
        /// <summary>
        /// Empty slots are dropped, so positions are those of the filtered list, not of the cells:
        /// if the second of three slots is empty, the third gets index 1.
        /// </summary>
        [Cell(Count = 8)]
        private List<SItemCollectData> ListCollectData_Cells { set => ListCollectData = value.FindAll(slot => slot.listMaxCnt() > 0); }
        [Cell(Count = 4, NonZero = true)] public List<uint> ListTableEffectData;

        /// <summary>The kinds of options that the collection gives.</summary>
        public readonly IEnumerable<uint> ListOptionIdx =>
            ListTableEffectData.Where(EffectData.IsKey).Select(static effect => (uint)EffectData.GetValue(effect).Option_Type);

        [Cell] public SRewardTypeItem RewardItem;

        /// <summary>The position of the first slot for this item; -1 if there is none.</summary>
        public readonly int GetItemSlotInfo(uint _ItemIdx) => ListCollectData?.FindIndex(slot => slot.GetItemIdx(_ItemIdx)) ?? -1;

        /// <summary>
        /// Gives 0 for a position out of range, so the -1 from GetItemSlotInfo can be passed
        /// straight in.
        /// </summary>
        public readonly uint GetItemSlotBaseItem(int _ItemSlot) =>
            ListCollectData != null && _ItemSlot >= 0 && _ItemSlot < ListCollectData.Count
                ? ListCollectData[_ItemSlot].GetBaseRegistrationItem() : 0;

        /// <summary>
        /// Decides what SetTotalItemCollectCnt leaves out, so a change here also changes the total.
        /// </summary>
        public readonly bool IsCollectExcluded() => CategoryIdx is 5 or 6;
    }

    /// <summary>A slot of a collection, with the items that it accepts.</summary>
    internal struct SItemCollectData
    {
        [Cell(Count = 10, NonZero = true)] public List<uint> listData;
        public short ItemEnchant;
        /// <summary>
        /// The cast keeps the low 16 bits and doesn't throw, even in a checked build: 40000 becomes
        /// 40000 - 65536 = -25536.
        /// </summary>
        [Cell] private int ItemEnchant_Cell { set => ItemEnchant = unchecked((short)value); }
        [Cell] public int ItemQuantity;
        [Cell] public int SubItemCode;
        [Cell] public int SubItemQuantity;

        public void Init()
        {
            // Creates the list only if there is none; items already in it stay, while the four
            // numbers go back to 0.
            listData ??= [];
            SetData(0, 0, 0, 0);
        }

        public void SetData(short itemEnchant, int itemQuantity, int subItemCode, int subItemQuantity) =>
            (ItemEnchant, ItemQuantity, SubItemCode, SubItemQuantity) = (itemEnchant, itemQuantity, subItemCode, subItemQuantity);

        public readonly int listMaxCnt() => listData?.Count ?? 0;

        public readonly uint GetBaseRegistrationItem() => GetItemSlot(0);

        public readonly short GetItemEnchant() => ItemEnchant;

        /// <summary>
        /// 0 stands for no item, whether the index is out of range or the list is null.
        /// </summary>
        public readonly uint GetItemSlot(int _SlotIdx) => _SlotIdx >= 0 && _SlotIdx < listMaxCnt() ? listData[_SlotIdx] : 0;

        /// <summary>
        /// Tells whether the slot accepts the item and, despite the name, returns no index. 0 is
        /// refused because it stands for no item.
        /// </summary>
        public readonly bool GetItemIdx(uint _ItemIdx) => _ItemIdx != 0 && listData != null && listData.Contains(_ItemIdx);
    }
}
