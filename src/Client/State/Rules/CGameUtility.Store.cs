namespace Tiv;

/// <summary>Purchase limits of the store, and event tickets.</summary>
internal static partial class CGameUtility
{
    /// <summary>The levels, the period and the count so far: "Level 10 to 20, daily, 1/3".</summary>
    public static string GetStoreBuyLimit(CGameTable.SStoreBase row) => Listed(GetStoreLevels(row), GetStorePeriodLimit(row));

    /// <summary>The levels that can buy it; empty if all can.</summary>
    public static string GetStoreLevels(CGameTable.SStoreBase row) => (row.Min_Level, row.Max_Level) switch
    {
        ( < 1, < 1) => "",
        ( < 1, _) => CLocalization.Format("Text_Store_AndLessThan", row.Max_Level),
        (_, < 1) => CLocalization.Format("Text_Store_AndMoreThan", row.Min_Level),
        _ => CLocalization.Format("Text_DungeonMinMaxLevel", row.Min_Level, row.Max_Level),
    };

    /// <summary>The period and the count, without the levels.</summary>
    public static string GetStorePeriodLimit(CGameTable.SStoreBase row)
    {
        string count = row.Max_Buy_Count >= 1 ? $"{row.m_nBuyCount}/{row.Max_Buy_Count}" : "";
        return Listed(GetStorePeriod(row), count);
    }

    /// <summary>The period and the number of purchases left.</summary>
    public static string GetStorePurchasesLeft(CGameTable.SStoreBase row) =>
        row.Max_Buy_Count < 1
            ? ""
            : Listed(GetStorePeriod(row),
                CLocalization.Format("Text_Store_PurchasesLeft", row.Max_Buy_Count - row.m_nBuyCount, row.Max_Buy_Count));

    private static string Listed(params string[] parts) => string.Join(", ", parts.Where(static part => part.Length > 0));

    /// <summary>The period after which a limit is reset, or to whom it applies.</summary>
    private static string GetStorePeriod(CGameTable.SStoreBase row)
    {
        string period = (row.Reset_Type, row.Account_Type) switch
        {
            (1, _) => "Text_Store_EveryDay",
            (2, _) => "Text_Store_EveryWeek",
            (3, _) => "Text_Store_EveryMonth",
            (4, 1) => "Text_Store_Character",
            (4, 2) => "Text_Store_Account",
            (4, 3) => "Text_Store_EverySeason",
            (5, _) => "Text_Store_AllDay",
            _ => "",
        };
        return period.Length == 0 ? "" : CLocalization.GetValue(period);
    }

    /// <summary>The price for five more storage slots, which rises with their number.</summary>
    public static int GetStorageExpansionCost(CGameTable.CGameConfig config, int places) => places switch
    {
        < 100 => config.Warehouse_Expansion_Dia,
        < 150 => config.Warehouse_Expansion_Dia02,
        < 200 => config.Warehouse_Expansion_Dia03,
        _ => config.Warehouse_Expansion_Dia04,
    };

    public static int GetMostStorage(CGameTable.CGameConfig config) => 20 + 5 * config.Warehouse_Expansion_Max;

    public static int GetDiceCount() => Tickets(CGameTable.EventConfig.Dice_NormalDiceItemIndex);
    public static int GetBingoTicketCount() => Tickets(CGameTable.EventList.GetBingoEventData()?.EventItemIndex ?? 0);
    public static int GetMatchTicketCount() => Tickets(CGameTable.EventList.GetMatchEventData()?.EventItemIndex ?? 0);

    /// <summary>Always true: the store sells the season's goods all year.</summary>
    public static bool isDuringSeason() => true;

    /// <summary>The number of tickets that can be used. Dots ask for it all the time, so it allocates nothing.</summary>
    private static int Tickets(uint item)
    {
        int count = 0;
        foreach (CNetData.CItemData held in CNetData.s_Instance.m_dicInvenItem.Values)
        {
            count += held.m_item_index == item && !held.m_blLock ? held.m_cCnt : 0;
        }
        return count;
    }
}
