namespace Tiv;

/// <summary>The taxes that a shop adds to its prices, or subtracts from what it pays.</summary>
/// <param name="Commission">In thousandths of a percent.</param>
/// <param name="LocalTax">In percent.</param>
internal readonly record struct ShopTerms(CGameTable.SNpcStore Store, int Commission, int LocalTax)
{
    /// <summary>The price with taxes, used wherever a price is shown or checked.</summary>
    public long Price(CGameTable.SNpcStoreItem goods) => goods.Money_Value + (IsFree(goods.Money_Type) ? 0 : Fee(goods.Money_Value));

    public long Fee(int price) => CGameUtility.NpcShopTax(price, Commission, LocalTax);

    /// <summary>The fee for buying back an item, which has no local tax.</summary>
    public long ReturnFee(int price) => CGameUtility.NpcShopTax(price, Commission, 0);

    private bool IsFree(EPropertType currency) => currency is EPropertType.ITEM or EPropertType.SEASON_COIN or EPropertType.REDGEM
        || Store.Store_Type is ENpcShopType.NST_EVENT or ENpcShopType.NST_SEASONCOIN or ENpcShopType.NST_REDGEM
        || Store is { Store_Type: ENpcShopType.NST_GENERAL, Commission_Money_Type: EPropertType.ITEM };
}
