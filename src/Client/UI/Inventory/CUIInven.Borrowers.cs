namespace Tiv;

/// <summary>Implemented by windows that decide themselves which items of the bag they show.</summary>
internal interface IInvenFilter
{
    bool VisibleCheck(CNetData.CItemData _item, int _nTab);
}

/// <summary>Decides which items are shown while another window uses the bag.</summary>
internal sealed partial class CUIInven
{
    public bool VisibleCheck(CNetData.CItemData _item, int _nTab) =>
        m_receiver.Alive() is not { } window || (window is IInvenFilter own ? own.VisibleCheck(_item, _nTab) : IsUsable(window.UID, _item));

    /// <summary>Whether an item may leave the bag: it is neither locked nor worn.</summary>
    public static bool IsFree(CNetData.CItemData item) => WhyKept(item) == null;

    /// <summary>Why an item can't be given away or used up; null if it can.</summary>
    public static string? WhyKept(CNetData.CItemData item) =>
        Needs.Unlocked(!item.m_blLock) ?? Needs.That(!IsWorn(item), "ERR_ITEMCOLLECTION_ITEM_EQUIP");

    /// <summary>Whether an item can be sold without regret: it is free, and neither enchanted nor filled with a soul.</summary>
    public static bool CheckDefaultSellItem(CNetData.CItemData itemData) =>
        IsFree(itemData)
        && itemData is { m_cPower: < 1, m_bSoulEnchant: 0 }
        && CGameTable.ItemData.GetValue(itemData.m_item_index) is { m_Sell_Check: true };

    public static bool SetShopInventoryFilter(ENpcShopType npcShop, CNetData.CItemData itemData)
    {
        bool forGems = CGameTable.ItemData.GetValue(itemData.m_item_index)?.m_Sell_Money_Type == EPropertType.REDGEM;
        return npcShop is not (ENpcShopType.NST_REDGEM or ENpcShopType.NST_SELL)
            || (CheckDefaultSellItem(itemData) && forGems == (npcShop == ENpcShopType.NST_REDGEM));
    }

    /// <summary>Whether a window can use an item. Also called for pages inside these windows.</summary>
    public static bool IsUsable(UI_UID window, CNetData.CItemData item)
    {
        CGameTable.SItemData? row = CGameTable.ItemData.GetValue(item.m_item_index);
        return window switch
        {
            UI_UID.Dissolve => IsFree(item)
                && (row is { Dissolve_Check: true } || Config.DissolveResultItemList.Contains(item.m_item_index)),
            UI_UID.Storage => IsFree(item) && row is { m_Warehouse_Check: true },
            UI_UID.Post => IsFree(item)
                && row is { m_Personal_Trade_Check: true }
                && (item.m_bBelong & CNetData.CItemData.SafeScrollUsed) == 0,
            UI_UID.Auction => IsFree(item) && row != null && (Data.AuctionType != 0 ? row.World_Auction_Check : row.Auction_Check),
            UI_UID.RuneWindow => item.m_item_uid != 0
                && CGameTable.ItemData.GetItemSocketConditions(item.m_item_index) is [var first, ..]
                && first != -1
                && item.m_cPower >= first,
            UI_UID.ItemChoiceWindow => !item.m_blLock
                && row is CGameTable.SItemDataConsumption { ItemSubType: EItemSubType.ICT_ITEM_CHOICE },
            UI_UID.ItemChange => IsFree(item)
                && CGameUtility.IsEquipment(item.m_item_index)
                && CGameTable.ItemChangeSourceList.IsKey(item.m_item_index),
            _ => true,
        };
    }

    private static bool IsWorn(CNetData.CItemData item) =>
        Data.m_MyPlayer.IsContainEquipItemAllSet(item.m_item_uid) || CSoulStoneHelper.IsEquiped(item.m_item_uid);
}
