namespace Tiv;

/// <summary>The growth of soul stones, and what can be done with one.</summary>
internal static partial class CSoulStoneHelper
{
    public const float Certain = 1000;
    public const int MAX_REGRANT_COUNT = 5;
    public const int MAX_ENCHANT_COUNT = 25;
    public const int MAX_ENGRAVED_MATERIAL_COUNT = 5;
    public const string RED_ENCHANT_COLOR_CODE = "FF5264FF";
    private const EItemGrade HighestGrade = EItemGrade.IG_LEGENDRY;

    /// <summary>The stone's row in the table; null if it isn't a soul stone.</summary>
    public static CGameTable.SItemDataSoulStone? Row(CNetData.CItemData? item) =>
        CGameTable.ItemData.GetValue(item?.m_item_index ?? 0) as CGameTable.SItemDataSoulStone;

    /// <summary>The number of soul stones in the bag.</summary>
    public static int GetSoulStoneCount() => CNetData.s_Instance.m_dicInvenItem.Values.Count(static item => IsSoulStone(item.m_item_index));

    public static IEnumerable<uint> GetAllEffectIds(CNetData.CItemData item) =>
        GetNormalOptionEffectIds(item.m_item_index, item.m_cPower).Concat(item.m_nEffectIDX);

    /// <param name="colour">The colour of the level; by default that of the name.</param>
    public static string GetItemLocalNameWithEnchant(CNetData.CItemData item, string colour = "")
    {
        if (Row(item) is not { } row)
        {
            return "";
        }
        string ofGrade = CGameUtility.GetItemGradeNameColor(row.m_Item_Type, row.m_Grade, row.m_EquipSlot);
        string level = item.m_cPower < 1 ? "" : $"<color=#{(colour.Length > 0 ? colour : ofGrade)}>+{item.m_cPower}</color>";
        return $"{level} {row.Name}";
    }

    public static bool IsMaxGrade(CNetData.CItemData item) => Row(item)?.m_Grade >= HighestGrade;
    public static bool IsMaxEnchanted(CNetData.CItemData item) => item.m_cPower >= Row(item)?.m_MaxEnchantCount;
    public static bool CanEvolutionItemData(CNetData.CItemData item) => !IsMaxGrade(item) && IsMaxEnchanted(item);
    public static bool CanRegrantItemData(CNetData.CItemData item) =>
        IsMaxGrade(item) && IsMaxEnchanted(item) && item.m_cRegrant < MAX_REGRANT_COUNT;
    public static bool CanDissolve(CNetData.CItemData item) =>
        Row(item) is { Dissolve_Check: true } && !IsEquiped(item.m_item_uid) && item is { m_blLock: false, m_bSoulEnchant: 0 };

    /// <summary>True if one stone can be used up to improve the other.</summary>
    public static bool IsSameKind(CNetData.CItemData one, CNetData.CItemData other) =>
        one.m_item_uid != other.m_item_uid && Row(one) is { } row && Row(other) is { } second
        && (row.m_Grade, row.m_EquipSlot) == (second.m_Grade, second.m_EquipSlot);
}
