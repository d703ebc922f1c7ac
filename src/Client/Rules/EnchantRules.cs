using static Tiv.EItemSubType;

namespace Tiv;

/// <summary>Enchanting, as the tables describe it.</summary>
internal static class EnchantRules
{
    public const int MostLevels = 20;
    private const float Certain = 100_000;

    public static bool IsNormal(EItemSubType scroll) =>
        scroll is ICT_ENCHANTSCROLL_WEA_NOR or ICT_ENCHANTSCROLL_ARM_NOR or ICT_ENCHANTSCROLL_ACC_NOR;
    public static bool IsMinus(EItemSubType scroll) =>
        scroll is ICT_ENCHANTSCROLL_WEA_MINUS or ICT_ENCHANTSCROLL_ARM_MINUS or ICT_ENCHANTSCROLL_ACC_MINUS;

    /// <summary>True for scrolls that never break the item.</summary>
    public static bool Spares(EItemSubType scroll) => IsSafe(scroll) || scroll == ICT_ENCHANT_EXPANSION;

    /// <summary>True for safe scrolls. An item only accepts the safe scroll of its own kind.</summary>
    public static bool IsSafe(EItemSubType scroll) => scroll is ICT_ENCHANT_WEA_SAFE or ICT_ENCHANT_ARM_SAFE or ICT_ENCHANT_ACC_SAFE
        or ICT_ENCHANT_WEA_SAFE_VIP or ICT_ENCHANT_ARM_SAFE_VIP or ICT_ENCHANT_ACC_SAFE_VIP
        or ICT_ENCHANTSCROLL_RELIC_SAFE or ICT_ENCHANTSCROLL_RELIC_VIP
        or ICT_ENCHANT_JEWEL_SAFE or ICT_ENCHANT_JEWEL_SAFE_VIP;

    /// <summary>The text that tells the result. It names the soul's grade, as a soul enchant may have gained some before its last try failed.</summary>
    public static string Outcome(EEnchantType type, CNetData.CItemData item, bool success, bool breaks) => CLocalization.Format(type switch
    {
        EEnchantType.ET_Soul => success ? "Text_SoulEnchantSuccess" : "Text_SoulEnchantFail",
        EEnchantType.ET_Spirit => success ? "Text_SpiritEnchantSuccess" : "Text_SpiritEnchantFail",
        _ => success ? "Text_EnchantSuccess" : breaks ? "Text_EnchantFail" : "msg_fail_enchant_safe_enchant",
    }, item.m_bSoulEnchant);

    /// <summary>The table groups of an item: steps up, steps down, and the values of each level.</summary>
    public static (uint Normal, uint Minus, uint Data) Groups(CGameTable.SItemData? item) => item switch
    {
        CGameTable.SItemDataEquip worn => (worn.Enchant_Normal_Group_ID, worn.Enchant_Minus_Group_ID, worn.Enchant_Data_Group_Id),
        CGameTable.SItemDataAccessory jewel => (jewel.Enchant_Normal_Group_ID, jewel.Enchant_Minus_Group_ID, jewel.Enchant_Data_Group_Id),
        _ => default,
    };

    public static CGameTable.SItemEnchant? Step(uint item, int level) =>
        CGameTable.ItemEnchant.GetValue(Groups(CGameTable.ItemData.GetValue(item)).Normal, level);

    /// <summary>The chance to gain the next level, from 0 to 1.</summary>
    public static float Chance(CGameTable.SItemEnchant? step) => 1 - ((step?.Failed_Prob ?? 0) / Certain);

    /// <summary>The chance to gain the soul's next grade, from 0 to 1.</summary>
    public static float SoulChance(CNetData.CItemData item) =>
        CGameTable.SoulEnchantData.GetValue(CGameTable.ItemData.GetValue(item.m_item_index)?.SoulEnchant_GroupID ?? 0,
            (byte)(item.m_bSoulEnchant + 1)).SuccessProb / Certain;

    public static float SpiritChance(CNetData.CItemData item, CNetData.CItemData scroll)
    {
        var chances = CGameTable.SpiritEnchantData.GetValue(item.m_item_index).MaterialProbDatas;
        return (chances?.GetValueOrDefault(scroll.m_item_index).Succeed_Prob ?? 0) / Certain;
    }

    /// <summary>The highest level that can be reached without any risk.</summary>
    public static int GetSafeEnchantLevel(uint item)
    {
        if (!CGameTable.ItemData.IsKey(item))
        {
            return 0;
        }
        int level = 0;
        while (level < MostLevels && Step(item, level + 1) is not { Failed_Prob: > 0 })
        {
            level++;
        }
        return level;
    }

    /// <summary>The highest level. Steps that need special scrolls don't count.</summary>
    public static int GetEnchantMaxLevel(uint item)
    {
        if (!CGameTable.ItemData.IsKey(item))
        {
            return MostLevels;
        }
        int levels = 0;
        for (int level = 1; Step(item, level) is { } step; level++)
        {
            levels += step.SeparateFlag ? 0 : 1;
        }
        return levels;
    }
}
