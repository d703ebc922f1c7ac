namespace Tiv;

/// <summary>The goods of a counter, or what can be had back from it.</summary>
internal sealed class CUIShopList : CUIBase
{
    [Widget] private CUIListView m_listView = null!;
    [Widget] private Label m_txtPotionLimit = null!;
    private bool _showsCount = true;

    private IEnumerable<CUIShopSlot> Slots => m_listView.List.Select(static row => row.Get<CUIShopSlot>()!);

    /// <summary>True when none of the goods come in stacks.</summary>
    public bool ShowGoods(ShopTerms terms)
    {
        Clear(terms);
        bool single = true;
        foreach (CGameTable.SNpcStoreItem goods in CGameTable.NpcStoreItem.GetValue(terms.Store.Store_ID) ?? [])
        {
            if (CGameTable.ItemData.GetValue(goods.Item_Id) is { } row && row.IsUseClass())
            {
                m_listView.AddObject<CUIShopSlot>().SetItem(goods, terms);
                single &= row.Stack_Count < 2;
            }
        }
        SetShowType(_showsCount);
        return single;
    }

    /// <summary>Whatever was sold for gems is gone.</summary>
    public void ShowSellWithdrawList(IEnumerable<CNetData.CItemData> sold, ShopTerms terms)
    {
        Clear(terms);
        foreach (CNetData.CItemData item in sold)
        {
            if (CGameTable.ItemData.GetValue(item.m_item_index) is { m_Sell_Money_Type: not EPropertType.REDGEM })
            {
                m_listView.AddObject<CUIShopSlot>().SetItem(item, terms);
            }
        }
        SetShowType(_showsCount);
    }

    public void ClearGoods() => m_listView.ReleaseAllObject();

    /// <summary>Shows how many of the goods the player has, and how many potions may be carried.</summary>
    public void SetShowType(bool count)
    {
        _showsCount = count;
        foreach (CUIShopSlot slot in Slots)
        {
            slot.ShowLeftCount(count);
        }
        m_txtPotionLimit.Text = CLocalization.Format("Text_Npcshop_HpPotionTakeLimit", StringHelper.GroupSeparator(CNetData.s_Instance.m_dicCountLimit.GetValueOrDefault(EItemMaxHaveType.ICLT_HP)),
            StringHelper.GroupSeparator(CGameUtility.GetLimitCountByType(EItemMaxHaveType.ICLT_HP)));
    }

    public void UpdateSelect(Predicate<CUIShopSlot> chosen)
    {
        foreach (CUIShopSlot slot in Slots)
        {
            slot.SetSelect(chosen(slot));
        }
    }

    /// <summary>A new day has begun.</summary>
    public void UpdateGoodsLimitCount()
    {
        foreach (CUIShopSlot slot in Slots.Where(static slot => slot.SoldUID == 0))
        {
            slot.UpdateGoodsLimitCount();
        }
    }

    public void UpdateGoodsLimitCount(uint goods) => Slots.FirstOrDefault(slot => slot.Goods.Store_Item_ID == goods)?.UpdateGoodsLimitCount();

    private void Clear(ShopTerms terms)
    {
        m_txtPotionLimit.Node.ActiveSelf = terms.Store.MaxItemCountHP_info == 1;
        ClearGoods();
        m_listView.SetPosition(1);
    }
}
