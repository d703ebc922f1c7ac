namespace Tiv;

/// <summary>The goods of the store.</summary>
internal static class GoodsRules
{
    /// <summary>True for goods that go to the purchase storage instead of the bag.</summary>
    public static bool IsKept(CGameTable.SStoreBase goods) =>
        goods is CGameTable.SStoreDataKRW || (EStoreCategory)goods.Category is EStoreCategory.Package or EStoreCategory.StepUp;

    /// <summary>The points at which a gift opens. Steps count from 1; the last needs the full gauge.</summary>
    public static int GetAddedPercent(CGameTable.SStoreBase goods, int step) =>
        step < 1 ? 0 : (int)((long)goods.LimitGachaMaxCount * step / goods.LimitGachaDivison);
}
