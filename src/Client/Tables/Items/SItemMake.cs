/*
 * Describes crafting recipes and turns their material columns into lists that are ready to use.
 * Each SItemMakeSlot is read as a main material with alternatives, Materials() flattens it into
 * one CItemMakeMaterialData, and the setter in SItemMake keeps the slots that name an item.
 * Callers then take the materials from MaterialDatas, the price from Money_Value and the
 * availability from IsOpen().
 */
using System.Globalization;

namespace Tiv;

internal static partial class CGameTable
{
    public const int MAX_ITEM_MAKE_MATERIAL_SLOT = 5;
    public const int MAX_ITEM_MAKE_MATERIAL_CHANGE_COUNT = 5;
    public const int ITEM_MAKE_TYPE_LIMITED_SERVER = 8;
    public const int ITEM_MAKE_TYPE_LIMITED_WORLD = 9;
    public const int ITEM_MAKE_LIMIT_TYPE_UNLIMITED = 0;
    public const int ITEM_MAKE_LIMIT_TYPE_CHARACTER = 1;
    public const int ITEM_MAKE_LIMIT_TYPE_SERVER = 3;
    public const int ITEM_MAKE_LIMIT_TYPE_WORLD = 4;

    /// <summary>A recipe: the materials for one item with a certain enchant level.</summary>
    internal sealed class SItemMake
    {
        [Cell] public uint Item_Id;
        [Cell] public int Result_Enchant_Value;
        [Cell] public int RootCategory;
        [Cell] public int Make_Type;
        [Cell] public int MakeSubType;
        [Cell] public int SortNumber;
        [Cell(Names = true)] public EUseClass Use_Class;
        [Cell(Names = true)] public EPropertType Money_Type;
        [Cell] public int MoneyValue;
        [Cell] public int MakeSoulUse;
        [Cell] public int MakeSpiritUs;
        [Cell] public int Failed_Rate;

        /// <summary>Without empty slots, so positions in this list aren't column numbers.</summary>
        public List<CItemMakeMaterialData> MaterialDatas = [];

        /// <summary>
        /// With items in only the first and third of the five slots, the list gets two entries, and
        /// the one at position 1 comes from the third slot.
        /// </summary>
        [Cell(Count = MAX_ITEM_MAKE_MATERIAL_SLOT)]
        private List<SItemMakeSlot> MaterialDatas_Cells
        {
            set => MaterialDatas = [.. value.Select(slot => slot.Materials()).Where(materials => materials.SubDatas.Count > 0)];
        }

        /// <summary>
        /// Both times stay text and are parsed on each call of IsOpen(), in the invariant culture,
        /// so 03/04 is the 4th of March. Text that isn't a date sets no limit on its side. The
        /// opening moment counts as open and the closing moment as closed.
        /// </summary>
        [Cell] public string Open_Time = "";
        [Cell] public string Closing_Time = "";
        [Cell] public byte Limit_Type;
        [Cell] public uint Limit_Amount;
        [Cell] public byte Reset_Type;

        public int Money_Value => GetMoneyValue();

        /// <summary>
        /// Only a price in GOLD goes through CraftCost.OfItems; other currencies use the cell
        /// unchanged. MoneyValue is the raw cell, so prices should be taken from here or from
        /// Money_Value.
        /// </summary>
        public int GetMoneyValue() => Money_Type == EPropertType.GOLD ? CraftCost.OfItems(MoneyValue) : MoneyValue;

        /// <summary>
        /// Goes by Make_Type 8 or 9 alone; Limit_Type has no say in it.
        /// </summary>
        public bool IsMakeTypeLimitedEdition => Make_Type is ITEM_MAKE_TYPE_LIMITED_SERVER or ITEM_MAKE_TYPE_LIMITED_WORLD;

        /// <summary>True if the recipe is available now. Without dates it always is.</summary>
        public bool IsOpen(DateTime now) => (!DateTime.TryParse(Open_Time, CultureInfo.InvariantCulture, out DateTime open) || now >= open)
            && (!DateTime.TryParse(Closing_Time, CultureInfo.InvariantCulture, out DateTime close) || now < close);
    }

    /// <summary>The materials for a slot, of which any one is enough.</summary>
    internal sealed class CItemMakeMaterialData
    {
        public List<CItemMakeMaterialSubData> SubDatas = [];
    }

    internal sealed class CItemMakeMaterialSubData
    {
        public uint ItemID;
        public int Enchant_Value;
        public int ItemCount;
    }

    internal struct SItemMakeSlot
    {
        [Cell] public uint ItemID;
        [Cell] public int Enchant_Value;
        [Cell] public int ItemCount;
        /// <summary>
        /// Null in a default struct, on which Materials() would throw, so the slot has to be filled
        /// first.
        /// </summary>
        [Cell(Count = MAX_ITEM_MAKE_MATERIAL_CHANGE_COUNT)] public List<SItemMakeAlternative> Alternatives;

        /// <summary>
        /// Lists the main material first and the alternatives after it in column order, without
        /// those whose item id is 0. A slot with ItemID 0 and one alternative still yields that
        /// alternative. If all ids are 0, SubDatas is empty and SItemMake drops the slot.
        /// </summary>
        public readonly CItemMakeMaterialData Materials()
        {
            // The copy is needed because a lambda inside a struct can't capture the struct's own
            // fields.
            int enchant = Enchant_Value; // the main material's level applies to all
            return new CItemMakeMaterialData
            {
                SubDatas = [.. Alternatives.Prepend(new SItemMakeAlternative { ItemID = ItemID, ItemCount = ItemCount })
                    .Where(material => material.ItemID != 0)
                    .Select(material =>
                        new CItemMakeMaterialSubData
                        {
                            ItemID = material.ItemID,
                            Enchant_Value = enchant,
                            ItemCount = material.ItemCount,
                        })],
            };
        }
    }

    /// <summary>
    /// Has no enchant level of its own; Materials() gives it the level of its slot.
    /// </summary>
    internal struct SItemMakeAlternative
    {
        [Cell] public uint ItemID;
        [Cell] public int ItemCount;
    }
}
