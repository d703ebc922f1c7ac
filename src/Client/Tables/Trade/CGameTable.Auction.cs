/*
 * Loads the auction's tables: categories, auto-complete names and levels, each kept in one static
 * instance. The category table builds its index by main and sub category while the rows are read,
 * whereas SetData and SortData work on m_listValue and so have to follow the load. An item is
 * matched to a category row by Holds, which compares the type first and then a second number whose
 * meaning depends on the kind of item.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CAuctionCategoryData AuctionCategoryData { get; } = new();
    public static CAuctionData AuctionData { get; } = new();
    public static CAuctionAutoCompleteData AuctionAutoCompleteData { get; } = new();
    public static CAuctionLevel AuctionLevel { get; } = new();

    internal sealed class CAuctionAutoCompleteData : TableLoadList<SAuctionAutoCompleteData>
    {
        /// <summary>
        /// A ContentsType of 0 marks a row that goes into both lists built by SetData.
        /// </summary>
        private const int BothLists = 0;

        public readonly Dictionary<EAutoComplete, List<SAuctionAutoCompleteData>> m_DicData = [];

        /// <summary>Runs once the table is loaded.</summary>
        public void SetData()
        {
            m_DicData[EAutoComplete.AUCTIONTYPE] =
                m_listValue.FindAll(row => row.ContentsType is BothLists or (int)EAutoComplete.AUCTIONTYPE);
            // Takes each row that is not purely of AUCTIONTYPE, so the shared rows of type 0 land
            // here as well, and so would a row with any other number.
            m_DicData[EAutoComplete.ITEMCOLLECTTYPE] = m_listValue.FindAll(row => row.ContentsType != (int)EAutoComplete.AUCTIONTYPE);
        }

        /// <summary>
        /// Gives the stored list itself, or null for a type without a list, which includes any call
        /// before SetData.
        /// </summary>
        public List<SAuctionAutoCompleteData>? GetAutoCompleteType(EAutoComplete _Type) => m_DicData.GetValueOrDefault(_Type);

        public override void Clear(bool blAll)
        {
            // A partial clear keeps the lists; they then stay as they are until SetData replaces
            // them.
            if (blAll) { m_DicData.Clear(); }
            base.Clear(blAll);
        }
    }

    internal struct SAuctionAutoCompleteData
    {
        [Cell] public uint ItemIndex;
        [Cell] public int ContentsType;
        [Cell(LocalName = true)] public string ItemName;
    }

    internal sealed class CAuctionLevel : TableNodeSequence<SAuctionLevel>;

    internal sealed class SAuctionLevel
    {
        [Cell] public int AuctionLevel;
        [Cell] public int AuctionPoint;
        [Cell] public int BuyMaxCount;
    }

    internal sealed class CAuctionCategoryData : TableLoadList<SAuctionCategoryData>
    {
        /// <summary>The tab whose categories are sorted by name.</summary>
        private const int ByName = 7;

        /// <summary>By main and sub category.</summary>
        public readonly Dictionary<int, Dictionary<int, List<SAuctionCategoryData>>> m_dicDataByCategory = [];

        public Dictionary<int, Dictionary<int, List<SAuctionCategoryData>>> DataByCategory => m_dicDataByCategory;

        protected override int LoadData(CTableReader reader, out SAuctionCategoryData data)
        {
            int key = base.LoadData(reader, out data);
            // The index is filled row by row, so its lists keep the loading order and SortData
            // does not touch them. As the row is a struct, the index holds its own copy, apart
            // from the one in m_listValue.
            m_dicDataByCategory.GetOrCreateValue(data.MainCategory).GetOrCreateValue(data.SubCategory).AddNotOverlap(data);
            return key;
        }

        /// <summary>Runs once the table is loaded.</summary>
        public void SortData() => m_listValue.Sort((l, r) =>
            l.MainCategory != r.MainCategory ? l.MainCategory.CompareTo(r.MainCategory)
            : l.MainCategory == ByName ? string.Compare(l.SubCategory_Name, r.SubCategory_Name, StringComparison.CurrentCulture)
            : l.SubCategory.CompareTo(r.SubCategory));
    }

    internal record struct SAuctionCategoryData
    {
        /// <summary>Stands for all categories.</summary>
        public const int Whole = -1;

        [Cell] public int ItemType;
        /// <summary>
        /// Whole takes in all items of ItemType. Otherwise Holds compares this with GroupMap_id for
        /// a monster card, with Equip_Slot for equipment and with ItemSubType for the rest. A
        /// pendant is looked up under IES_TALISMAN; its case must stay ahead of the equipment case,
        /// which would return the pendant's own slot.
        /// </summary>
        [Cell] public int ItemSubTypeSlot;
        [Cell] public int MainCategory;
        [Cell] public int SubCategory;
        [Cell(LocalName = true)] public string MainCategory_Name;
        [Cell(LocalName = true)] public string SubCategory_Name;
        [Cell] public int MainCategory_Inter;
        [Cell] public int SubCategory_Inter;
        [Cell(LocalName = true)] public string MainCategory_Name_Inter;
        [Cell(LocalName = true)] public string SubCategory_Name_Inter;

        /// <summary>Whether the item belongs to this category. Equipment is divided by slot, monster cards by area, everything else by sub type.</summary>
        public readonly bool Holds(SItemData item) =>
            ItemType == (int)item.m_Item_Type && (ItemSubTypeSlot == Whole || ItemSubTypeSlot == item switch
            {
                SItemMonsterCard card => card.GroupMap_id,
                { Equip_Slot: EItemEquipSlot.IES_PENDANT } => (int)EItemEquipSlot.IES_TALISMAN,
                { m_Item_Type: EItemType.IT_WEAPON or EItemType.IT_ARMOR or EItemType.IT_ACCESSORY
                    or EItemType.IT_RELIC or EItemType.IT_JEWEL or EItemType.IT_SOUL_STONE } => (int)item.Equip_Slot,
                _ => (int)item.ItemSubType,
            });
    }
}
