namespace Tiv;

/// <summary>The goods of a shop, or the items that the player can buy back.</summary>
internal sealed class CUIShopList : CUIBase
{
    [Widget] private CUIListView m_listView = null!;
    [Widget] private Label m_txtPotionLimit = null!;

    public static IEnumerable<CGameTable.SNpcStoreItem> GoodsOf(CGameTable.SNpcStore store) =>
        (CGameTable.NpcStoreItem.GetValue(store.Store_ID) ?? [])
            .Where(static goods => CGameTable.ItemData.GetValue(goods.Item_Id) is { } row && row.IsUseClass());

    /// <summary>Scrolls to the top for another shop.</summary>
    public void Begin() => m_listView.SetPosition(1);

    /// <param name="counts">True to show how many of the goods the player has.</param>
    public void Show(ShopTerms terms, IEnumerable<CGameTable.SNpcStoreItem> goods, IEnumerable<CNetData.CItemData> sold,
        bool counts, Predicate<CUIShopSlot> chosen)
    {
        m_txtPotionLimit.Node.ActiveSelf = terms.Store.MaxItemCountHP_info == 1;
        string held = StringHelper.GroupSeparator(CNetData.s_Instance.m_dicCountLimit.GetValueOrDefault(EItemMaxHaveType.ICLT_HP));
        string most = StringHelper.GroupSeparator(CGameUtility.GetLimitCountByType(EItemMaxHaveType.ICLT_HP));
        m_txtPotionLimit.Text = CLocalization.Format("Text_Npcshop_HpPotionTakeLimit", held, most);
        m_listView.ReleaseAllObject();
        foreach (CGameTable.SNpcStoreItem row in goods)
        {
            m_listView.AddObject<CUIShopSlot>().SetItem(row, terms);
        }
        foreach (CNetData.CItemData item in sold)
        {
            // items sold for gems can't be bought back
            if (CGameTable.ItemData.GetValue(item.m_item_index) is { m_Sell_Money_Type: not EPropertType.REDGEM })
            {
                m_listView.AddObject<CUIShopSlot>().SetItem(item, terms);
            }
        }
        foreach (Node row in m_listView.List)
        {
            CUIShopSlot slot = row.Get<CUIShopSlot>()!;
            slot.ShowLeftCount(counts);
            slot.SetSelect(chosen(slot));
        }
    }
}
