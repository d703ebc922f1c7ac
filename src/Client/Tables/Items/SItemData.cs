/*
 * Defines the record that all kinds of items share, and the conversion of equipment slots. The
 * fields hold the columns as they are read, and the properties give callers a read-only view or
 * turn a number into an answer, as for auctions and dissolving. Subclasses add columns and
 * override the virtual properties. EquipSlotOf maps six slots by name and casts the others by
 * number, so for those the two enums must have the same values.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public const int MAX_ITEM_EFFECT_COUNT = 10;

    /// <summary>The columns that all items have. Each kind of item adds those of its own file.</summary>
    internal class SItemData
    {
        public const int SOCKET_AMOUNT = 3;
        private const int InWorldAuction = 2;

        /// <summary>
        /// The index and the type have to stay the first two columns, in this order:
        /// CItemData.ReadData reads them ahead of the record to choose its class.
        /// </summary>
        [Cell] public uint m_Index;
        [Cell] public EItemType m_Item_Type;
        [Cell(LocalName = true)] public string m_Name = "";
        [Cell(LocalName = true)] public string m_Description = "";
        [Cell] public string m_Drop_Mesh_Name = "";
        [Cell] public string m_Drop_Sound_Patch = "";
        [Cell] public string m_Icon_Img = "";
        [Cell] public EUseClass m_UseClass;
        [Cell] public EItemGrade m_Grade;
        [Cell] public int m_Stack_Count;
        [Cell] public int m_Auction_Check;
        [Cell] public bool m_Personal_Trade_Check;
        [Cell] public bool m_Warehouse_Check;
        [Cell] public bool m_Sell_Check;
        [Cell] public EPropertType m_Sell_Money_Type;
        [Cell] public int m_Sell_Price;
        [Cell] public bool m_Enchant_Check;
        [Cell] public EItemDissolveType m_Dissolve_Check;
        [Cell] public bool m_Destroy_Check;
        [Cell] public bool m_Dead_Drop;
        [Cell] public uint m_Dissolve_Group_Index;
        [Cell] public uint m_SoulEnchant_GroupID;
        [Cell] public bool m_isPermanentItem;
        /// <summary>
        /// The setter is private, so outside code can't change it; the value comes from the column.
        /// </summary>
        [Cell] public bool ForceUse { get; private set; }

        /// <summary>Null for kinds of items without effects.</summary>
        public List<uint>? m_Efffect_Id;

        public uint Index => m_Index;
        public EItemType Item_Type => m_Item_Type;
        /// <summary>
        /// Adds colour tags for rich text, while NameNormal is the bare name. Equip_Slot is
        /// virtual, so the colour can depend on the subclass.
        /// </summary>
        public string Name => $"<color=#{CGameUtility.GetItemGradeNameColor(m_Item_Type, m_Grade, Equip_Slot)}>{m_Name}</color>";
        public string NameNormal => m_Name;
        public string Description => m_Description;
        public string Icon_Img => m_Icon_Img;
        public EUseClass UseClass => m_UseClass;
        public EItemGrade Grade => m_Grade;
        public int Stack_Count => m_Stack_Count;
        /// <summary>
        /// Anything above 0 allows the auction, and exactly 2 allows the world auction too: 1 gives
        /// true here and false for World_Auction_Check, 2 gives true for both.
        /// </summary>
        public bool Auction_Check => m_Auction_Check > 0;
        public bool World_Auction_Check => m_Auction_Check == InWorldAuction;
        public bool Personal_Trade_Check => m_Personal_Trade_Check;
        public bool Warehouse_Check => m_Warehouse_Check;
        public bool Sell_Check => m_Sell_Check;
        public EPropertType Sell_Moeny_Type => m_Sell_Money_Type;
        public int Sell_Price => m_Sell_Price;
        public bool Enchant_Check => m_Enchant_Check;
        /// <summary>
        /// Covers both values that permit dissolving. Dissolve_onlyAuto is narrower: an item with
        /// DT_DISSLOVE_NOTAUTO is true here and false there.
        /// </summary>
        public bool Dissolve_Check => m_Dissolve_Check is EItemDissolveType.DT_DISSOLVE_ENABLE or EItemDissolveType.DT_DISSLOVE_NOTAUTO;
        public bool Dissolve_onlyAuto => m_Dissolve_Check == EItemDissolveType.DT_DISSOLVE_ENABLE;
        public bool Destroy_Check => m_Destroy_Check;
        public uint Dissolve_Group_Index => m_Dissolve_Group_Index;
        public uint SoulEnchant_GroupID => m_SoulEnchant_GroupID;
        public bool IsPermanentItem => m_isPermanentItem;
        /// <summary>
        /// Null unless a subclass sets the field, as SItemDataConsumptionBuff does from its own
        /// columns, so check it before going through the effects.
        /// </summary>
        public List<uint>? Efffect_Id => m_Efffect_Id;

        /// <summary>True for items that are selected one by one instead of by number.</summary>
        public bool IsSingleSelection => m_Item_Type is EItemType.IT_WEAPON or EItemType.IT_ARMOR or EItemType.IT_ACCESSORY
            or EItemType.IT_PETORB or EItemType.IT_RELIC or EItemType.IT_JEWEL;

        /// <summary>
        /// This and the next three properties are defaults for kinds of items that lack the column.
        /// They let callers ask any item without a cast; a subclass with the column overrides them.
        /// </summary>
        public virtual EItemEquipSlot Equip_Slot => EItemEquipSlot.IES_NONE;
        public virtual EItemSubType ItemSubType => EItemSubType.ICT_NONE;
        public virtual EItemMaxHaveType ItemMaxHaveType => EItemMaxHaveType.ICLT_NONE;
        public virtual uint Enchant_Safe => 0;

        public bool IsUseClass() => CGameUtility.IsUseClass(m_UseClass);
    }

    /// <summary>Converts a slot's number in the tables to that of the equipment window.</summary>
    private static EItemEquipSlot EquipSlotOf(EItemTableEquipSlot cell) => cell switch
    {
        EItemTableEquipSlot.ITES_PENDANT => EItemEquipSlot.IES_PENDANT,
        EItemTableEquipSlot.ITES_RELIC => EItemEquipSlot.IES_RELIC,
        EItemTableEquipSlot.ITES_HALLOWS => EItemEquipSlot.IES_HALLOWS,
        EItemTableEquipSlot.ITES_BROACH => EItemEquipSlot.IES_BROACH,
        EItemTableEquipSlot.ITES_TIARA => EItemEquipSlot.IES_TIARA,
        EItemTableEquipSlot.ITES_TALISMAN => EItemEquipSlot.IES_TALISMAN,
        _ => (EItemEquipSlot)cell,
    };
}
