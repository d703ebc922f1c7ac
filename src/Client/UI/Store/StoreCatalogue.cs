namespace Tiv;

/// <summary>Which goods a tab of the store shows, and in which order.</summary>
internal static class StoreCatalogue
{
    private const int OtherMarket = 1;

    public static bool IsSoldOut(CGameTable.SStoreBase goods) => (goods.Max_Buy_Count >= 1 && goods.m_nBuyCount >= goods.Max_Buy_Count)
        || (goods.Buy_Type == EStoreBuyType.SBT_WORLD_MOVE && !WorldMoveManager.HasPlaces);

    /// <summary>True if the goods can be bought. The server can put goods on sale that are off sale in the table.</summary>
    public static bool IsOnSale(CGameTable.SStoreBase goods) =>
        (goods.On_Sale == 1 || CNetData.s_Instance.m_dicSaledProductOfServer.GetValueOrDefault(goods.Index).bIsSaleAtDB)
        && !(goods.Soldout_Hide_Check && IsSoldOut(goods));

    public static bool IsShow(CGameTable.SStoreBase? goods) => goods != null
        && (!goods.Content_Hide || ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_SHOP_ITEM_DISPLAY))
        && IsOpen(goods.Open_Time, goods.Closing_Time)
        && (goods is not CGameTable.SStoreDataKRW paid || IsMarket(paid.MarketType));

    /// <summary>The goods of a tab, with those that are sold out at the end. Only the present step of a chain is listed, and only the second of the wheel's goods.</summary>
    /// <param name="wheel">Receives the goods of the wheel.</param>
    public static List<CGameTable.SStoreBase> Goods(EStoreCategory category, List<CGameTable.SStoreBase> wheel)
    {
        List<CGameTable.SStoreBase> shown = [];
        HashSet<int> chains = [];
        foreach (CGameTable.SStoreBase goods in Sorted(category))
        {
            if (category is EStoreCategory.Money or EStoreCategory.StepUp && goods.StepUp_Group != 0)
            {
                if (goods.On_Sale != 0 && !chains.Contains(goods.StepUp_Group) && CurrentStep(goods) is { } step && IsShow(step))
                {
                    chains.Add(goods.StepUp_Group);
                    shown.Add(step);
                }
            }
            else if (IsShow(goods)
                && !(category == EStoreCategory.Special && goods.Buy_Type == EStoreBuyType.SBT_ROULETTE && !IsSecond(goods)))
            {
                shown.Add(goods);
            }
        }
        return shown;

        bool IsSecond(CGameTable.SStoreBase goods)
        {
            wheel.Add(goods);
            return wheel.Count == 2;
        }
    }

    /// <summary>The recommended goods; null if there are none. Goods that are sold out are replaced by their successor.</summary>
    public static CGameTable.SStoreBase? Recommended(EStoreCategory category, ERecommendGoodsShowType place)
    {
        List<CGameTable.SStoreFavorite> all = [.. CGameTable.StoreFavorite.GetKeyList().Select(CGameTable.StoreFavorite.GetValue)];
        List<CGameTable.SStoreFavorite> fitting = all.FindAll(row =>
            row.ShowType == place
            && (row.Category == EStoreCategory.None || row.Category == category)
            && IsOpen(row.Open_Time, row.Closing_Time)
            && IsMarket(row.MarketType));
        CGameTable.SStoreFavorite? chosen = fitting.FirstOrDefault();
        for (int tries = 1;
            tries < fitting.Count
                && chosen is { NextGoodsIndex: not 0 and var next }
                && CGameTable.StoreData.GetValue(chosen.PopupItem_ID) is { } goods
                && IsSoldOut(goods);
            tries++)
        {
            chosen = all.Find(row => row.PopupItem_ID == next);
        }
        return chosen != null && CGameTable.StoreData.GetValue(chosen.PopupItem_ID) is { } found && IsShow(found) ? found : null;
    }

    /// <summary>All steps of a chain, beginning with the first.</summary>
    public static List<CGameTable.SStoreBase> Chain(int group) =>
        [.. (CGameTable.StoreData.DicStepUpItemList.GetValueOrDefault(group) ?? [])
            .Select(CGameTable.StoreData.GetValue)
            .OfType<CGameTable.SStoreBase>()];

    private static IEnumerable<CGameTable.SStoreBase> Sorted(EStoreCategory category) =>
        (CGameTable.StoreData.m_dicStoreList.GetValueOrDefault(category) ?? [])
            .OrderBy(IsSoldOut)
            .ThenBy(static goods => goods.Show_Number)
            .ThenBy(static goods => goods.Index);

    /// <summary>The step of a chain that can be bought now; the last one if all are sold out.</summary>
    private static CGameTable.SStoreBase? CurrentStep(CGameTable.SStoreBase goods)
    {
        List<CGameTable.SStoreBase> chain = Chain(goods.StepUp_Group);
        return chain.Find(static step => step.Max_Buy_Count >= 1 && !IsSoldOut(step)) ?? chain.LastOrDefault();
    }

    public static bool IsOpen(DateTime from, DateTime until) =>
        from.Ticks == 0 || (GameTimer.GetServerTimeToDateTime() is var now && now >= from && now < until);

    private static bool IsMarket(int market) =>
        market == (int)ProjectSetting.MaketType || (ProjectSetting.MaketType == ProjectSetting.EMaketType.LOCAL && market == OtherMarket);
}
