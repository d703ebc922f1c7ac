/*
 * Holds two tables for crafting slots, one with the items and dia prices of a slot and one with
 * options, their effect, grade and probability.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CSlotCraft SlotCraft { get; } = new();
    public static CSlotCraftGroup SlotCraftGroup { get; } = new();

    internal sealed class CSlotCraft : TableNodeDictionary<uint, SSlotCraft>;

    internal struct SSlotCraft
    {
        [Cell] public uint ID;
        [Cell] public string Slot_Icon_ID;
        [Cell] public string Slot_Name;
        /// <summary>
        /// Signed, whereas ItemData has uint keys, so looking up this item or Item_ID_2 there takes
        /// a cast.
        /// </summary>
        [Cell] public int Item_ID;
        [Cell] public int Item_ID_2;
        [Cell] public int Item_Count;
        [Cell] public int Craft_Basic_Dia;
        [Cell] public int Craft_Lock1_Dia;
        [Cell] public int Craft_Lock2_Dia;
        [Cell] public int Craft_OptionGroup_ID;
    }

    internal sealed class CSlotCraftGroup : TableNodeDictionary<uint, SSlotCraftGroup>;

    internal struct SSlotCraftGroup
    {
        [Cell] public uint ID;
        [Cell] public int SlotCraft_OptionGroup_ID;
        [Cell] public int EffectID;
        [Cell] public int Option_Grade;
        [Cell] public int Option_Prob;
    }
}
