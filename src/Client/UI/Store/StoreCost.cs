namespace Tiv;

/// <summary>The price of goods: an amount of a currency, red if the player has too little, or real money.</summary>
internal sealed class StoreCost : CUIBase
{
    private static readonly Color s_special = new(1, 0.9411f, 0);

    [Widget] private Picture m_imgCostType = null!;
    [Widget] private Label m_txtCost = null!;

    public void Show(CGameTable.SStoreBase goods, int count = 1)
    {
        bool paid = goods.Use_Money_Type == EPropertType.KRW;
        m_imgCostType.Node.ActiveSelf = !paid;
        m_imgCostType.Sprite = paid ? null : Propert.ItemIcon(goods.Use_Money_Type);
        m_txtCost.Text = CUIStoreWindow.GetGoodsCostString(goods, count);
        bool tooDear = !paid
            && !CNetData.s_Instance.m_PropertyData.PropertyCheck(goods.Use_Money_Type, (long)count * goods.Use_Money_Amount);
        m_txtCost.Color = tooDear ? CGameUtility.TooDear(m_txtCost)
            : goods.Recommender_Check_EventPatch == EStoreRecommendType.SRT_SPECIAL ? s_special
            : Color.White;
    }
}
