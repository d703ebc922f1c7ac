/*
 * Loads the item records, which are put together from a row of common columns and a row of columns
 * for the kind of item. ReadData takes the type from the common row, NewRow picks the class for it
 * and ReadBoth fills the record. The getters for one kind cast the result of GetValue, so they
 * give null for an item of another kind. SetMonsterCardMapData then goes through the items and
 * groups the cards by map.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CItemData ItemData { get; } = new();

    /// <summary>All items. The type in the common row determines the class of the record.</summary>
    internal sealed class CItemData : TableMultiNodeDictionary<uint, SItemData?>
    {
        /// <summary>The monster cards of each group of maps.</summary>
        public readonly Dictionary<int, List<uint>> m_dicMonsterCardGroupList = [];

        protected override SItemData? ReadData(uint key)
        {
            if (SetPosition(key) is not { } common)
            {
                return null;
            }
            // Reads past the first column, the index, to get to the type in the second.
            common.ReadUInt();
            EItemType type = (EItemType)common.ReadUInt();
            CTableReader? own = SetOwnPosition(key);
            // Without a row of its own an item becomes a plain SItemData whatever its type, as
            // there is nothing to fill the special columns from. The common row is looked up again
            // because two of its values have been read already; it was found above, so it can't be
            // missing now.
            return ReadBoth(own == null ? new SItemData() : NewRow(type), SetPosition(key)!, own);
        }

        /// <summary>
        /// Types that aren't named here become a plain SItemData, so a new class needs an entry or
        /// its getter returns null. Relics and jewels share the class of the accessories.
        /// </summary>
        public static SItemData NewRow(EItemType type) => type switch
        {
            EItemType.IT_WEAPON => new SItemDataWeapon(),
            EItemType.IT_ARMOR => new SItemDataArmor(),
            EItemType.IT_ACCESSORY or EItemType.IT_RELIC or EItemType.IT_JEWEL => new SItemDataAccessory(),
            EItemType.IT_CONSUMPTION_BUFF => new SItemDataConsumptionBuff(),
            EItemType.IT_CONSUMPTION_SPECIAL => new SItemDataConsumptionSpecial(),
            EItemType.IT_CONSUMPTION_UICALL => new SItemDataConsumptionUICall(),
            EItemType.IT_MATERIAL => new ItemDataMaterial(),
            EItemType.IT_SOUL_STONE => new SItemDataSoulStone(),
            EItemType.IT_CARD_MONSTER => new SItemMonsterCard(),
            EItemType.IT_PETORB => new SItemPetOrb(),
            _ => new SItemData(),
        };

        public SItemDataEquip? GetValueEquip(uint key) => GetValue(key) as SItemDataEquip;
        public SItemDataWeapon? GetValueWeapon(uint key) => GetValue(key) as SItemDataWeapon;
        public SItemDataArmor? GetValueArmor(uint key) => GetValue(key) as SItemDataArmor;
        public SItemDataAccessory? GetValueAccessory(uint key) => GetValue(key) as SItemDataAccessory;
        /// <summary>
        /// Matches the buff, special and UI call classes, which derive from SItemDataConsumption.
        /// Materials and monster cards don't, so they give null.
        /// </summary>
        public SItemDataConsumption? GetValueConsumption(uint key) => GetValue(key) as SItemDataConsumption;
        public SItemDataConsumptionBuff? GetValueConsumptionBuff(uint key) => GetValue(key) as SItemDataConsumptionBuff;
        public SItemDataConsumptionSpecial? GetValueConsumptionSpecial(uint key) => GetValue(key) as SItemDataConsumptionSpecial;
        public ItemDataMaterial? GetValueMaterial(uint key) => GetValue(key) as ItemDataMaterial;
        public SItemMonsterCard? GetValueMonsterCard(uint key) => GetValue(key) as SItemMonsterCard;
        public SItemPetOrb? GetValueItemPetOrb(uint key) => GetValue(key) as SItemPetOrb;

        /// <summary>One condition for each rune socket; null if the item has none.</summary>
        public List<int>? GetItemSocketConditions(uint key) => GetValue(key) switch
        {
            SItemDataWeapon weapon => weapon.RuneSocketConditions,
            SItemDataArmor armor => armor.RuneSocketConditions,
            SItemDataAccessory accessory => accessory.RuneSocketConditions,
            _ => null,
        };

        /// <summary>
        /// False if the item is of another kind or has a Map_UseOnly of 0.
        /// </summary>
        public bool IsMapUseOnly(uint key) => GetValueConsumptionSpecial(key) is { Map_UseOnly: > 0 };

        /// <summary>Prepares the groups of monster cards, once the cards are loaded. This reads all items before them.</summary>
        public void SetMonsterCardMapData()
        {
            foreach (uint key in GetKeyList())
            {
                if (GetValueMonsterCard(key) is { } card)
                {
                    // The lists are extended and not cleared first, so this method is meant to run
                    // once; a second run would enter each card again.
                    m_dicMonsterCardGroupList.GetOrCreateValue(card.GroupMap_id).Add(card.Index);
                }
            }
        }
    }
}
