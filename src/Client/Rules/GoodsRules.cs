namespace Tiv;

/// <summary>Of what the store sells.</summary>
internal static class GoodsRules
{
    /// <summary>In the purchase storage, not in the bag.</summary>
    public static bool IsKept(CGameTable.SStoreBase goods) => goods is CGameTable.SStoreDataKRW || (EStoreCategory)goods.Category is EStoreCategory.Package or EStoreCategory.StepUp;

    /// <summary>The points that open a gift, counted from 1; the last one takes the full gauge.</summary>
    public static int GetAddedPercent(CGameTable.SStoreBase goods, int step) =>
        step < 1 ? 0 : (int)((long)goods.LimitGachaMaxCount * step / goods.LimitGachaDivison);
}
