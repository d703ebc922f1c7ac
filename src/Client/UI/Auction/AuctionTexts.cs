/*
 * Turns an auction row into the names, prices and icon that the auction shows, using the row and
 * the item table and keeping no state. What appears depends on whether the item has levels and on
 * the list type. Only in ALT_LIST does a row stand for a single offer, so only there are count,
 * soul and effects taken from it.
 */
using static Tiv.CNetData.EAuctionListType;

namespace Tiv;

/// <summary>How the auction writes the names and prices of items.</summary>
internal static class AuctionTexts
{
    /// <summary>
    /// IsTooDear compares thousandths, so fractions count: at an average of 2, three pieces for 30
    /// give 10000 against 10000 and are too dear, while 29 gives 9666 and is not.
    /// </summary>
    private const int TooDear = 5;

    public static bool HasLevels(uint item) => CGameUtility.IsEquipment(item) || CGameUtility.IsSoulStone(item);

    /// <summary>The item's name with its level and soul.</summary>
    public static string NameOf(CNetData.CAuctionData row) => HasLevels(row.nItemIndex)
        ? ItemMake.NameOf(row.nItemIndex, row.wItemPower, row.m_bySoulEnchant != 0)
        : PlainName(row.nItemIndex);

    /// <summary>The name for a list of levels, which also names level 0.</summary>
    public static string LevelName(CNetData.CAuctionData row)
    {
        // Items without levels, other levels and items missing from the table all fall back to
        // NameOf.
        bool isLevelZero = HasLevels(row.nItemIndex) && row.wItemPower == 0;
        if (!isLevelZero || CGameTable.ItemData.GetValue(row.nItemIndex) is not { } item)
        {
            return NameOf(row);
        }
        string colour = CGameUtility.GetItemGradeNameColor(item.m_Item_Type, item.m_Grade, item.Equip_Slot);
        return $"<color=#{colour}>+0</color> {item.Name}";
    }

    public static string PlainName(uint item) => CGameTable.ItemData.GetValue(item)?.Name ?? "";

    /// <summary>
    /// An empty row gives 0 instead of a division by zero.
    /// </summary>
    public static float EachPrice(CNetData.CAuctionData row) => row.wCount == 0 ? 0 : (float)row.nPrice / row.wCount;

    /// <summary>True if a single piece costs at least five times the average.</summary>
    public static bool IsTooDear(CNetData.CAuctionData row) =>
        row.wCount != 0 && row.m_fAvaragePrice > 0 && row.nPrice * 1000L / row.wCount >= (long)(row.m_fAvaragePrice * TooDear * 1000);

    public static void ShowIcon(Node holder, CNetData.CAuctionData row, CNetData.EAuctionListType type = ALT_LIST)
    {
        if (CUIUtile.GetSlotPool<CUIItemSlot>(holder, "UI/ItemSlot") is not { } slot)
        {
            return;
        }
        // A level row (ALT_GROUP) keeps its level on the icon but not its count or soul, which
        // differ between its offers.
        bool offer = type == ALT_LIST;
        slot.SetIcon(row.nItemIndex, EEquipType.ET_None, offer ? row.wCount : 1, offer || type == ALT_GROUP ? row.wItemPower : 0,
            offer && row.m_bySoulEnchant != 0, offer && (row.m_byBelong & CNetData.CItemData.SafeScrollUsed) != 0);
        slot.RemoveRaycast();
    }

    public static string EffectsOf(CNetData.CAuctionData row, CNetData.EAuctionListType type) =>
        CGameUtility.ItemGains(row.nItemIndex, row.wItemPower, type == ALT_LIST ? row.m_nEffectIDX : []);
}
