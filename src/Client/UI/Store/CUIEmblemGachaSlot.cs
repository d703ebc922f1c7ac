/*
 * Shows one emblem draw and opens the purchase window for it. SetData keeps the goods in
 * storeData, and the button's handler, added in OnCreate, reads that field at the click, so it
 * follows whatever goods the slot was given last.
 */
namespace Tiv;

/// <summary>Several emblems that are drawn at once, and their price.</summary>
internal sealed class CUIEmblemGachaSlot : CUIBase
{
    [Widget] private UIButton buttonBuy = null!;
    [Widget] private StoreCost m_Cost = null!;
    [Widget] private Picture imageGoods = null!;
    [Widget] private Label textPickCount = null!;
    [Widget] private Label textLimit = null!;
    [Widget] private Node goMileage = null!;
    [Widget] private Label textMileage = null!;
    [Widget] private Node goFinish = null!;
    private CGameTable.SStoreBase? storeData;

    /// <param name="goods">Null hides the slot.</param>
    public void SetData(CGameTable.SStoreBase? goods)
    {
        storeData = goods;
        ACTIVE = goods != null;
        if (goods == null)
        {
            return;
        }
        imageGoods.Sprite = CSpriteAtlas.GetIconSprite(goods.StoreItem_Img);
        // The pick count is read from SStoreDataInMoney rows; goods of another type leave the
        // label empty.
        textPickCount.Text = goods is CGameTable.SStoreDataInMoney draw
            ? CLocalization.Format("Limit Count_02", draw.EmblemPick_Count)
            : "";
        textLimit.Text = CGameUtility.GetStorePurchasesLeft(goods);
        // Mileage appears only if the price is in diamonds and the amount is above 0.
        goMileage.ActiveSelf = goods.Use_Money_Type == EPropertType.DIA && goods.Get_Mileage > 0;
        textMileage.Text = StringHelper.GroupSeparator(goods.Get_Mileage);
        goFinish.ActiveSelf = StoreCatalogue.IsSoldOut(goods);
        // Reads back the node set on the line before, so the two must stay in this order.
        buttonBuy.Enabled = !goFinish.ActiveSelf;
        m_Cost.Show(goods);
    }

    protected override void OnCreate() => buttonBuy.Clicked.Add(() =>
    {
        if (storeData != null)
        {
            CUIManager.s_Instance.GetCreateWindow<CUIStorePopupBuyInfo>()?.OpenPopup(storeData);
        }
    });
}
