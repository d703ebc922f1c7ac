using static Tiv.EItemEquipSlot;
using static Tiv.EItemType;

namespace Tiv;

/// <summary>Questions about kinds of items.</summary>
internal static partial class CGameUtility
{
    /// <summary>Stands for a socket that can't be opened.</summary>
    private const int NoSocket = -1;

    public static EItemType GetItemType(uint index) => Row(index)?.m_Item_Type ?? IT_NONE;
    public static EItemGrade GetItemGrade(uint index) => Row(index)?.m_Grade ?? EItemGrade.IG_NARMAL;

    public static bool IsEquipment(uint index) => GetItemType(index) is IT_WEAPON or IT_ARMOR or IT_ACCESSORY or IT_RELIC or IT_JEWEL;
    public static bool IsRune(uint index) => GetItemType(index) == IT_RUNE;
    public static bool IsSoulStone(uint index) => GetItemType(index) == IT_SOUL_STONE;
    public static bool IsMonsterCard(uint index) => GetItemType(index) == IT_CARD_MONSTER;
    public static bool IsConsumption(uint index) =>
        GetItemType(index) is IT_CONSUMPTION_BUFF or IT_CONSUMPTION_SPECIAL or IT_CONSUMPTION_UICALL;

    public static bool IsCashAccessary(uint index) =>
        CGameTable.ItemData.GetValueAccessory(index)?.AccessoryType == EAccessoryType.TYPE_CASH;

    /// <summary>True if the item can get a spirit enchant instead of a soul enchant.</summary>
    public static bool TakesSpirit(uint index) => IsCashAccessary(index) || CGameTable.SpiritEnchantData.IsKey(index);

    /// <summary>The slots for accessories that are sold for real money.</summary>
    public static bool IsCashAccessary(EItemEquipSlot slot) =>
        slot is IES_RING_R or IES_EARRING_R or IES_BRACELET_R or IES_BROACH or IES_TIARA or IES_TALISMAN;

    public static bool IsDefaultEquipmentInEquipUI(EItemEquipSlot slot) =>
        !IsCashAccessary(slot) && slot is not (IES_PENDANT or IES_RELIC or IES_HALLOWS);

    /// <summary>True if a safe scroll for this kind of item has been used on it.</summary>
    public static bool UsedHighEnchantScroll(EItemSubType scroll, EItemType type, byte belong) =>
        (belong & CNetData.CItemData.SafeScrollUsed) != 0 && (scroll, type) is
            (EItemSubType.ICT_ENCHANT_WEA_SAFE, IT_WEAPON) or (EItemSubType.ICT_ENCHANT_ARM_SAFE, IT_ARMOR)
            or (EItemSubType.ICT_ENCHANT_ACC_SAFE, IT_ACCESSORY) or (EItemSubType.ICT_ENCHANTSCROLL_RELIC_SAFE, IT_RELIC)
            or (EItemSubType.ICT_ENCHANT_JEWEL_SAFE, IT_JEWEL);

    /// <summary>The special scroll that the next level needs, if any.</summary>
    public static EItemSubType GetEnchantItemScrollType(uint index, short level)
    {
        uint group = CGameTable.ItemData.GetValueEquip(index)?.Enchant_Normal_Group_ID
            ?? CGameTable.ItemData.GetValueAccessory(index)?.Enchant_Normal_Group_ID ?? 0;
        return CGameTable.ItemEnchant.GetValue(group, level + 1)?.Basic_Item_Type == EItemSubType.ICT_ENCHANT_EXPANSION
            ? EItemSubType.ICT_ENCHANT_EXPANSION
            : EItemSubType.ICT_NONE;
    }

    public static bool CanAttachRune(uint index) =>
        CGameTable.ItemData.IsKey(index)
        && CGameTable.ItemData.GetItemSocketConditions(index)?.Exists(condition => condition != NoSocket) == true;
    public static bool HasRuneInEquipment(CNetData.CItemData item) => item.runeIndexArray.Any(rune => rune != 0);

    /// <summary>The effects of the runes in an item.</summary>
    public static IEnumerable<uint> RuneEffects(CNetData.CItemData item) =>
        item.runeIndexArray.Where(CGameTable.RuneTableData.IsKey)
            .Select(static rune => (uint)CGameTable.RuneTableData.GetValue(rune).EffectID);

    private static CGameTable.SItemData? Row(uint index) => CGameTable.ItemData.GetValue(index);
    private static IEnumerable<CNetData.CItemData> Held(uint index) =>
        CNetData.s_Instance.m_dicInvenItem.Values.Where(item => item.m_item_index == index);
}
