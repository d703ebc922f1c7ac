namespace Tiv;

/// <summary>Shows for a moment what was bought, and where it can be found.</summary>
[Window(UI_UID.StoreBuyResultPopup, "UI/StorePopup", Layer.Popup)]
internal sealed class CUIStoreBuyResultPopup : CUIWindow
{
    [Authored] private float m_fCloseTime = 2;
    [Widget] private Label m_txtBuyResultMessage = null!;
    [Widget] private Picture m_imgGoods = null!;
    [Widget] private Label m_txtCount = null!;
    [Widget] private Effect m_psFx = null!;
    [Widget] private Label m_txtBuyNotice = null!;

    public CUIStoreBuyResultPopup() => m_blUseEscape = false;

    /// <summary>Shows a purchase. If the popup is still open, its time begins anew.</summary>
    public void SetItem(CGameTable.SStoreBase goods, int count, bool waits = false)
    {
        if (!IsVisible)
        {
            Open();
        }
        CancelCalls(Close);
        CallAfter(m_fCloseTime, Close);
        m_txtBuyResultMessage.Text = CLocalization.Format("msg_item_buy_notice_2params", Graded(goods), count);
        m_imgGoods.Sprite = CSpriteAtlas.GetIconSprite(goods.StoreItem_Img);
        m_txtCount.Text = StringHelper.GroupSeparator(count);
        m_txtBuyNotice.Text = CLocalization.GetValue(waits || GoodsRules.IsKept(goods) ? "msg_store_money_buy_result_tip"
            : WorksAtOnce(goods) ? "msg_store_buy_result_at_once"
            : IsMoney(goods) ? "msg_store_buy_result_money" : "msg_store_buy_result_tip");
        m_psFx.Play();
    }

    /// <summary>The next step of a chain of goods can't be bought while this popup is open, so the other windows are told when it opens or closes.</summary>
    protected override void OnVisible(bool visible) => Redraw.Ask();

    /// <summary>The name of the goods. If they are a single kind of item, it has the colour of the item's grade.</summary>
    private static string Graded(CGameTable.SStoreBase goods)
    {
        if (goods.rewardData is not [{ Give_Reward_Type: (int)EPropertType.ITEM } only]
            || CGameTable.ItemData.GetValue(only.Give_Reward_ID) is not { } thing)
        {
            return goods.Item_Name;
        }
        string colour = CGameUtility.GetItemGradeNameColor(thing.m_Item_Type, thing.m_Grade, thing.Equip_Slot);
        return $"<color=#{colour}>{goods.Item_Name}</color>";
    }

    private static bool IsMoney(CGameTable.SStoreBase goods) =>
        goods.rewardData.Count > 0 && !goods.rewardData.Exists(static reward => reward.Give_Reward_Type == (int)EPropertType.ITEM);

    private static bool WorksAtOnce(CGameTable.SStoreBase goods) =>
        goods.Buy_Type is EStoreBuyType.SBT_SEASONPASS or EStoreBuyType.SBT_SEASONPASS_POINT or EStoreBuyType.SBT_PREMIUM_ATTENDANCE;
}
