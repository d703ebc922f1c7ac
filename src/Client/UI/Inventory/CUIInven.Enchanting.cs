/*
 * Tells for one item at a time whether it has a part in enchanting, as a scroll or as a target.
 * CanBeEnchanted hands consumables to ShowCheckEnchantScroll and judges other items by enchant
 * type, tab and chosen scroll. Both methods only read and change no state.
 */
using static Tiv.EItemSubType;

namespace Tiv;

/// <summary>Decides which scrolls fit which items for enchanting.</summary>
internal sealed partial class CUIInven
{
    /// <param name="scroll">The chosen scroll. If there is none, all items that can be enchanted are shown.</param>
    public static bool CanBeEnchanted(EEnchantType type, EItemSubType scroll, int tab, CNetData.CItemData item)
    {
        // The lock counts only for this type; with others, locked items go on to the tests below.
        if (type == EEnchantType.ET_Equipment && item.m_blLock)
        {
            return false;
        }
        if (CGameTable.ItemData.GetValue(item.m_item_index) is not { } row)
        {
            return false;
        }
        if (row is CGameTable.SItemDataConsumption consumed)
        {
            return ShowCheckEnchantScroll(consumed);
        }
        // For souls, the last row of the group is taken as the highest grade, so the rows must be
        // in rising order. If it has grade 5, an item at 4 passes and one at 5 doesn't; an empty
        // group lets none pass.
        return row.m_Enchant_Check && type switch
        {
            EEnchantType.ET_Soul => CGameTable.SoulEnchantData.GetDataFromGroupId(row.m_SoulEnchant_GroupID) is [.., var best]
                && item.m_bSoulEnchant < best.Grade,
            EEnchantType.ET_Spirit => tab == 0
                ? CGameUtility.IsEquipment(row.m_Index)
                : item.m_bSoulEnchant == 0 && CGameTable.SpiritEnchantData.IsKey(row.m_Index),
            _ when tab == 0 || scroll == ICT_NONE => CGameUtility.IsEquipment(row.m_Index),
            _ => CGameUtility.IsEquipEnhancementPossible(type, row.m_Index, item.m_cPower, scroll)
                && !CGameUtility.UsedHighEnchantScroll(scroll, row.m_Item_Type, item.m_bBelong),
        };
    }

    /// <summary>
    /// The ranges depend on the numeric order of EItemSubType: a value inserted between two ends
    /// counts as a scroll too.
    /// </summary>
    public static bool ShowCheckEnchantScroll(CGameTable.SItemDataConsumption _consTableData) => _consTableData.ItemSubType
        is (>= ICT_ENCHANTSCROLL_WEA_NOR and <= ICT_ENCHANTSCROLL_ACC_MINUS) or ICT_ENCHANTSCROLL_SOUL or ICT_ENCHANTSCROLL_SPIRIT
        or (>= ICT_ENCHANT_WEA_SPECIAL and <= ICT_ENCHANT_ACC_EVENT) or ICT_ENCHANT_WEA_SAFE or ICT_ENCHANT_ARM_SAFE
        or (>= ICT_ENCHANT_ACC_SAFE and <= ICT_ENCHANTSCROLL_RELIC_VIP)
        or (>= ICT_ENCHANT_JEWEL_NOR and <= ICT_ENCHANT_JEWEL_SAFE_VIP) or ICT_ENCHANT_EXPANSION;
}
