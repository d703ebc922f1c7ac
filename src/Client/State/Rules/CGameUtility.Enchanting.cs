/*
 * Decides whether a scroll fits an item at its present level. The item's row names up to three
 * groups of enchant steps; for each, the row of the next level up or down is looked up, and the
 * scroll must match the basic scroll named there. Safe scrolls are first translated into their
 * plain counterpart, so the table needs to name just the plain ones. A missing row means that the
 * step doesn't exist, and the answer is no.
 */
using static Tiv.EItemSubType;

namespace Tiv;

/// <summary>Which scrolls can enchant an item.</summary>
internal static partial class CGameUtility
{
    /// <summary>Whether this scroll can raise or lower the level of the item.</summary>
    public static bool IsEquipEnhancementPossible(EEnchantType type, uint index, short level, EItemSubType scroll)
    {
        (uint Normal, uint Bonus, uint Minus) groups = CGameTable.ItemData.GetValueEquip(index) is { } worn
            ? (worn.Enchant_Normal_Group_ID, worn.Enchant_Bonus_Group_ID, worn.Enchant_Minus_Group_ID)
            : CGameTable.ItemData.GetValueAccessory(index) is { } jewel
                ? (jewel.Enchant_Normal_Group_ID, jewel.Enchant_Bonus_Group_ID, jewel.Enchant_Minus_Group_ID)
                : default;
        // The normal and bonus groups are searched upwards and the minus group downwards; one
        // match is enough. An item that is neither equipment nor an accessory searches with group
        // 0 three times.
        return type == EEnchantType.ET_Equipment && (IsEquipEnchantPossible(groups.Normal, level, scroll, true)
            || IsEquipEnchantPossible(groups.Bonus, level, scroll, true) || IsEquipEnchantPossible(groups.Minus, level, scroll, false));
    }

    /// <summary>The row for enchanting by one level, up or down.</summary>
    public static CGameTable.SItemEnchant? GetEnchantDataFromLevel(uint groupId, short level, bool blPlus)
    {
        // Level 0 isn't looked up as a goal; the row of the present level is used instead. From 3
        // upwards this reads row 4, from 0 downwards row -1, but from 1 downwards row 1 and from
        // -1 upwards row -1.
        int next = level + (blPlus ? 1 : -1);
        return CGameTable.ItemEnchant.GetValue(groupId, next == 0 ? level : next);
    }

    /// <summary>Whether the scroll can be used for that level.</summary>
    public static bool IsEquipEnchantPossible(uint groupId, short level, EItemSubType scrollType, bool blPlus) =>
        GetEnchantDataFromLevel(groupId, level, blPlus) is { } step
        && (BasicScroll(scrollType) == step.Basic_Item_Type || IsExpandEnchantPossible(groupId, level, scrollType, blPlus));

    public static bool IsExpandEnchantPossible(uint groupId, short level, EItemSubType scrollType, bool blPlus) =>
        scrollType == ICT_ENCHANT_EXPANSION && blPlus && CGameTable.ItemEnchant.GetValue(groupId, level == 0 ? 1 : level) == null
        && CGameTable.ItemEnchant.GetValue(groupId, level) is { SeparateFlag: true };

    /// <summary>The plain scroll that has the same effect as a safe one.</summary>
    public static EItemSubType BasicScroll(EItemSubType scroll) => scroll switch
    {
        ICT_ENCHANT_WEA_SAFE or ICT_ENCHANT_WEA_SAFE_VIP => ICT_ENCHANTSCROLL_WEA_NOR,
        ICT_ENCHANT_ARM_SAFE or ICT_ENCHANT_ARM_SAFE_VIP => ICT_ENCHANTSCROLL_ARM_NOR,
        ICT_ENCHANT_ACC_SAFE or ICT_ENCHANT_ACC_SAFE_VIP => ICT_ENCHANTSCROLL_ACC_NOR,
        ICT_ENCHANTSCROLL_RELIC_SAFE or ICT_ENCHANTSCROLL_RELIC_VIP => ICT_ENCHANTSCROLL_RELIC_NOR,
        ICT_ENCHANT_JEWEL_SAFE or ICT_ENCHANT_JEWEL_SAFE_VIP => ICT_ENCHANT_JEWEL_NOR,
        _ => scroll,
    };
}
