/*
 * Holds the rows for items that are worn or slotted into others: weapons and armour share an
 * abstract base, while accessories, soul stones and pet orbs derive straight from SItemData.
 * Members marked [Cell] are filled from the table, and as no attribute names a column, the order
 * of declaration and the Skip and Count values carry the layout. Where a cell needs converting, a
 * private set-only property takes the raw value and stores the result in a plain field. Read-only
 * properties then pass the fields on to callers.
 */
namespace Tiv;

internal static partial class CGameTable
{
    /// <summary>
    /// Weapon and armour rows share these columns, so a cell added, moved or removed here shifts
    /// the layout of both derived types.
    /// </summary>
    internal abstract class SItemDataEquip : SItemData
    {
        public EItemEquipSlot m_Equip_Slot;

        /// <summary>
        /// The table numbers slots by its own enum. Only the pendant is mapped by hand; other
        /// values keep their number through the cast, so both enums have to agree on those slots. A
        /// cast to an enum isn't checked, so an unknown number goes through as it is.
        /// </summary>
        [Cell(Skip = 2)]
        private EItemTableEquipSlot m_Equip_Slot_Cell
        {
            set => m_Equip_Slot = value == EItemTableEquipSlot.ITES_PENDANT ? EItemEquipSlot.IES_PENDANT : (EItemEquipSlot)value;
        }

        [Cell] public string m_Mesh_Name = "";
        /// <summary>
        /// The list goes to the inherited m_Efffect_Id, so code that works with a plain SItemData
        /// finds the effects as well.
        /// </summary>
        [Cell(Count = MAX_ITEM_EFFECT_COUNT, NonZero = true)] private List<uint> m_Efffect_Id_Cells { set => m_Efffect_Id = value; }
        [Cell] public uint m_Enchant_Normal_Group_ID;
        [Cell] public uint m_Enchant_Bonus_Group_ID;
        [Cell] public uint m_Enchant_Minus_Group_ID;
        [Cell] public uint m_Enchant_Safe;
        [Cell] public uint m_Skill_Id;
        [Cell(Scale = true)] public float m_Skill_Prob;
        [Cell] public uint m_Enchant_Data_Group_Id;

        /// <summary>Only armour can belong to a set.</summary>
        public uint m_Set_Group_Id;

        public override EItemEquipSlot Equip_Slot => m_Equip_Slot;
        public override uint Enchant_Safe => m_Enchant_Safe;
        public string Mesh_Name => m_Mesh_Name;
        public uint Enchant_Normal_Group_ID => m_Enchant_Normal_Group_ID;
        public uint Enchant_Bonus_Group_ID => m_Enchant_Bonus_Group_ID;
        public uint Enchant_Minus_Group_ID => m_Enchant_Minus_Group_ID;
        public float Skill_Prob => m_Skill_Prob;
        public uint Enchant_Data_Group_Id => m_Enchant_Data_Group_Id;
        public uint Set_Group_Id => m_Set_Group_Id;
    }

    internal sealed class SItemDataWeapon : SItemDataEquip
    {
        [Cell] public int m_Weapon_AtkPower;
        /// <summary>
        /// The sockets follow the weapon's own column, so moving this list up to the base would
        /// change the order of the cells.
        /// </summary>
        [Cell(Count = SOCKET_AMOUNT)] public List<int> runeSocketConditions = [];

        public int Weapon_AtkPower => m_Weapon_AtkPower;
        public List<int> RuneSocketConditions => runeSocketConditions;
    }

    internal sealed class SItemDataArmor : SItemDataEquip
    {
        /// <summary>
        /// The field lives in the base without a [Cell], as weapon rows have no such column.
        /// Nothing here fills it for a weapon, whose Set_Group_Id stays 0.
        /// </summary>
        [Cell] private uint m_Set_Group_Id_Cell { set => m_Set_Group_Id = value; }
        [Cell(Count = SOCKET_AMOUNT)] public List<int> runeSocketConditions = [];

        public List<int> RuneSocketConditions => runeSocketConditions;
    }

    /// <summary>
    /// Not an SItemDataEquip, though many members look the same: an accessory has a type, a buff
    /// and a set column but no mesh or skill. A type check for SItemDataEquip passes over
    /// accessories.
    /// </summary>
    internal sealed class SItemDataAccessory : SItemData
    {
        public EItemEquipSlot m_Equip_Slot;
        /// <summary>
        /// Converts through EquipSlotOf instead of the pendant rule in SItemDataEquip, so a change
        /// to one of the mappings doesn't reach the other.
        /// </summary>
        [Cell(Skip = 2)] private EItemTableEquipSlot m_Equip_Slot_Cell { set => m_Equip_Slot = EquipSlotOf(value); }
        [Cell] public EAccessoryType m_AccessoryType;
        [Cell(Count = MAX_ITEM_EFFECT_COUNT, NonZero = true)] private List<uint> m_Efffect_Id_Cells { set => m_Efffect_Id = value; }
        [Cell] public uint m_Enchant_Normal_Group_ID;
        [Cell] public uint m_Enchant_Bonus_Group_ID;
        [Cell] public uint m_Enchant_Minus_Group_ID;
        [Cell] public uint m_Enchant_Safe;
        [Cell] public uint m_Enchant_Data_Group_Id;
        [Cell] public uint m_Set_Group_Id;
        [Cell] public uint m_Buff_Id;
        [Cell(Count = SOCKET_AMOUNT)] public List<int> runeSocketConditions = [];

        public override EItemEquipSlot Equip_Slot => m_Equip_Slot;
        public override uint Enchant_Safe => m_Enchant_Safe;
        public EAccessoryType AccessoryType => m_AccessoryType;
        public uint Enchant_Normal_Group_ID => m_Enchant_Normal_Group_ID;
        public uint Enchant_Bonus_Group_ID => m_Enchant_Bonus_Group_ID;
        public uint Enchant_Minus_Group_ID => m_Enchant_Minus_Group_ID;
        public uint Enchant_Data_Group_Id => m_Enchant_Data_Group_Id;
        public uint Set_Group_Id => m_Set_Group_Id;
        public uint Buff_Id => m_Buff_Id;
        public List<int> RuneSocketConditions => runeSocketConditions;
    }

    internal sealed class SItemDataSoulStone : SItemData
    {
        /// <summary>
        /// Read straight into EItemEquipSlot, so this column has to use the numbers of that enum
        /// and not those of EItemTableEquipSlot.
        /// </summary>
        [Cell(Skip = 2)] public EItemEquipSlot m_EquipSlot { get; private set; }
        [Cell] public int m_MaxEnchantCount { get; private set; }
        [Cell] public uint m_EffectID { get; private set; }
        [Cell] public uint m_SoulStoneEnchantGroupID { get; private set; }
        [Cell] public long m_EvolutionGold { get; private set; }
        [Cell] public int m_EvolutionSuccessProb { get; private set; }
        [Cell] public uint m_EvolutionID { get; private set; }
        [Cell] public long m_RegrantGold { get; private set; }
        [Cell] public int m_RegrantDurability { get; private set; }

        public override EItemEquipSlot Equip_Slot => m_EquipSlot;
    }

    /// <summary>
    /// Doesn't override Equip_Slot, unlike the other items here. The place of an orb is
    /// PetEquipSlot, which has an enum of its own.
    /// </summary>
    internal sealed class SItemPetOrb : SItemData
    {
        [Cell(Skip = 2)] public EPatGrade m_PetEquipGrade;
        [Cell] public EPetEquipSlotType m_PetEquipSlotType;
        [Cell] public uint m_UniqueEffectId;
        [Cell] public uint m_RandomEffectGroup;
        [Cell] public uint m_RandomEffectCnt;

        public EPatGrade PetEquipGrade => m_PetEquipGrade;
        public EPetEquipSlotType PetEquipSlot => m_PetEquipSlotType;
        public uint UniqueEffectId => m_UniqueEffectId;
    }
}
