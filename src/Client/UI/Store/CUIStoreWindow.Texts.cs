/*
 * Builds the localized texts that describe goods in the store: price, limits, contents, possible
 * results of a draw and time left. The methods are static and keep no state; they read the game
 * tables, the current language and, for the end of a sale, the server's clock. GetLimitDataString,
 * GetRewardString and GetDrawString put their texts together from the private helpers further
 * down. An empty string means that there is nothing to say, and the callers then leave out the
 * heading or line as well.
 */
using System.Globalization;

namespace Tiv;

/// <summary>The texts about goods: their price, contents and conditions.</summary>
internal sealed partial class CUIStoreWindow
{
    public static bool IsPackageGoods(CGameTable.SStoreBase goods) => goods.rewardData.Count > 0;
    /// <summary>
    /// Goods of another type than SStoreDataInMoney give false here and in IsEmblemGoods.
    /// </summary>
    public static bool IsPetGoods(CGameTable.SStoreBase goods) => goods is CGameTable.SStoreDataInMoney { Pet_Pick_ID: not 0 };
    public static bool IsEmblemGoods(CGameTable.SStoreBase goods) => goods is CGameTable.SStoreDataInMoney { EmblemPick_Index: not 0 };

    /// <summary>
    /// The order of the cases matters: KRW goods that aren't charged must be caught before the
    /// price is written. The count only affects the last case, so a KRW price is for one purchase.
    /// The cast to long comes before the multiplication, so that a large product doesn't wrap at 32
    /// bits.
    /// </summary>
    public static string GetGoodsCostString(CGameTable.SStoreBase goods, int count) =>
        goods is CGameTable.SStoreDataKRW && !StorePurchases.IsCharged(goods) ? CLocalization.GetValue("Text_Free")
        : goods is CGameTable.SStoreDataKRW ? $"￦{StringHelper.GroupSeparator(goods.Use_Money_Amount)}"
        : StringHelper.GroupSeparator((long)count * goods.Use_Money_Amount);

    /// <summary>How often, at which levels and until when the goods can be bought; empty if there are no limits.</summary>
    public static string GetLimitDataString(CGameTable.SStoreBase goods)
    {
        // Drops empty limits before joining, so that a missing one leaves no blank line.
        string[] limits =
            [.. new[] { BuyLimit(goods), CGameUtility.GetStoreLevels(goods), SaleEnd(goods) }.Where(static limit => limit.Length > 0)];
        string text = limits.Length == 0 ? "" : $"\n{CLocalization.GetValue("Text_StoreGoodsDetailBuyLimit")}\n{string.Join('\n', limits)}";
        // This line is added even if there are no other limits, so the text isn't empty for such
        // goods.
        return goods.Buy_Type == EStoreBuyType.SBT_WORLD_MOVE
            ? $"{text}\n{CLocalization.GetValue("Text_Store_WorldMove_Period_Sale")}"
            : text;
    }

    /// <summary>An item and its quantity, such as "+7 Steel Sword × 1~3". Empty if the item doesn't exist.</summary>
    public static string GetPackageListDataString(CGameTable.stStoreDescItemInfo content)
    {
        if (CGameTable.ItemData.GetValue(content.m_nItemIndex) is not { } item)
        {
            return "";
        }
        string name = (content.m_nEnchant >= 1 ? $"+{content.m_nEnchant} " : "") + item.Name;
        // A maximum of 0 means a fixed quantity. Minimum 1 and maximum 3 give "1~3"; minimum 5 and
        // maximum 0 give "5"; minimum 1 and maximum 0 give the name alone.
        return content.m_nMaxCount != 0
            ? Counted(name, $"{StringHelper.GroupSeparator(content.m_nMinCount)}~{StringHelper.GroupSeparator(content.m_nMaxCount)}")
            : content.m_nMinCount != 1 ? Counted(name, StringHelper.GroupSeparator(content.m_nMinCount))
            : name;
    }

    /// <summary>Describes an item of a package: its effects, its restrictions and, if it is a box, its contents.</summary>
    public static string GetRewardString(CGameTable.SStoreBase goods, CGameTable.CStoreRewardData reward)
    {
        // A reward that isn't an item, or whose item isn't in the table, falls back to the
        // description of the goods themselves.
        if (reward.Give_Reward_Type != (int)EPropertType.ITEM || CGameTable.ItemData.GetValue(reward.Give_Reward_ID) is not { } item)
        {
            return goods.Item_Description;
        }
        string text = $"{Counted(item.Name, StringHelper.GroupSeparator(reward.Give_Reward_Value))}\n";
        // For a buff item the effects come from its buff. If that buff isn't in the table,
        // ItemGains is asked as for other items.
        string gains = item is CGameTable.SItemDataConsumptionBuff food && CGameTable.BuffData.TryGet(food.m_Buff_Id, out var buff)
            ? CGameUtility.EffectListtoString([.. buff.Effect_Id], ", ") : CGameUtility.ItemGains(item.Index, 0, []);
        text += gains.Length > 0 ? $"{gains}\n" : "";
        text += CLocalization.Pair("Text_UseEffect", item.Description);
        string[] forbidden =
        [
            .. new[]
            {
                (item.Auction_Check, "Text_NoAuction"),
                (item.Personal_Trade_Check, "Text_NoParcel"),
                (item.Warehouse_Check, "Text_NoStorage"),
                (item.Sell_Check, "Text_NoNpcSell"),
                (item.Destroy_Check, "Text_NoDelete"),
            }.Where(static rule => !rule.Item1).Select(static rule => CLocalization.GetValue(rule.Item2)),
        ];
        // The flags say what is allowed, so the list holds the texts of those that are false. If
        // only Auction_Check is false, it holds just Text_NoAuction.
        if (forbidden.Length > 0)
        {
            text += $"\n\n{CLocalization.Pair("Text_StoreEtc", string.Join(", ", forbidden))}";
        }
        // Only boxes have contents to list. Fixed contents stand below the name of their class;
        // random ones are grouped by class, too, but without the name.
        if (item.ItemSubType == EItemSubType.ICT_BOX_TYPE)
        {
            text += Part("Text_StoreGoodsDetailFixedItems",
                string.Concat(ByClass(reward.m_fixedItemIndexList)
                    .Select(static group => $"[{CGameUtility.GetClassName(group.Key)}]\n{Names(group)}")));
            text += Part("Text_StoreGoodsDetailRandomItems", string.Join('\n', ByClass(reward.m_nonfixedItemIndexList).Select(Names)));
        }
        return text;
    }

    /// <summary>Lists everything that a draw may bring.</summary>
    public static string GetDrawString(CGameTable.SStoreDataInMoney goods)
    {
        // A pet pick takes precedence over an emblem pick. Display groups and pets that are
        // missing from their tables are filtered out before they are looked up. The emblem groups
        // are one text split at commas, so "3, 5" becomes "3" and "5".
        IEnumerable<string> names = goods.Pet_Pick_ID != 0
            ? (CGameTable.PetPickData.GetValue(goods.Pet_Pick_ID).DisplayGroupID ?? [])
                .Where(CGameTable.PetPickDisplayData.IsKey)
                .SelectMany(static group => CGameTable.PetPickDisplayData.GetValue(group).Pet_Ids)
                .Where(CGameTable.PetData.IsKey)
                .Select(static pet => CGameTable.PetData.GetValue(pet).Name)
            : Emblems((CGameTable.EmblemPickData.GetValue((int)goods.EmblemPick_Index).Emblem_Display_Group ?? "")
                .Split(',', StringSplitOptions.TrimEntries));
        return goods.Item_Name + Part("Text_StoreGoodsDetailRandomItems", string.Join(", ", names));
    }

    /// <summary>The time that is left in days, hours and minutes. Less than a minute is shown as one.</summary>
    public static string GetRemainTimeString(TimeSpan left)
    {
        (int Number, string Unit)[] parts = [((int)left.TotalDays, "sys_day"), (left.Hours, "sys_time"), (left.Minutes, "sys_minute")];
        bool chinese = CLocalization.LanguageIndex is CLocalization.ELanguage.ChineseS or CLocalization.ELanguage.ChineseT;
        // Parts that are 0 are left out, and seconds aren't shown: 26 hours and 5 seconds give 1
        // day and 2 hours.
        string time = string.Join(chinese ? "" : " ",
            parts.Where(static part => part.Number > 0).Select(static part => StringHelper.Unit(part.Number, part.Unit)));
        // With 45 seconds left all parts are 0, so one minute is shown. If no time is left, the
        // text stays empty and only the title remains.
        time = time.Length == 0 && left > TimeSpan.Zero ? $"1{CLocalization.GetValue("sys_minute")}" : time;
        string title = CLocalization.GetValue("Text_Store_RemainTime");
        return CLocalization.LanguageIndex switch
        {
            CLocalization.ELanguage.Indonesian or CLocalization.ELanguage.Thai => $"{title} {time}",
            CLocalization.ELanguage.ChineseS or CLocalization.ELanguage.ChineseT => title + time,
            _ => $"{time} {title}",
        };
    }

    private static string Counted(string name, string count) => CLocalization.Format("msg_item_buy_notice_2params", name, count);

    private static string BuyLimit(CGameTable.SStoreBase goods)
    {
        // A maximum below 1 means that there is no limit.
        if (goods.Max_Buy_Count < 1)
        {
            return "";
        }
        // Matches unless the reward is exactly one item. This text names only the number, without
        // scope or period.
        if (goods.rewardData is not [{ Give_Reward_Type: (int)EPropertType.ITEM }]
            && goods is { Category: (int)EStoreCategory.Special, Show_Number: 1 })
        {
            return CLocalization.Format("Info_LuckyRoulette_Limit", goods.Max_Buy_Count) + WeekBegins(goods);
        }
        // An unknown scope or period stays empty and is passed to the format as an empty argument.
        // Account_Type 1, Reset_Type 2 and a maximum of 3 give Text_Char, Text_EveryWeek and "3",
        // followed by the line from WeekBegins.
        string scope = goods.Account_Type switch { 3 => "Text_HUD_Season", 2 => "Text_Server", 1 => "Text_Char", _ => "" };
        string period = goods.Reset_Type switch
        {
            1 => "Text_EveryDay",
            2 => "Text_EveryWeek",
            3 => "Text_EveryMonth",
            5 => "Text_Store_AllDay",
            _ => "",
        };
        bool isThing = goods.rewardData is [{ Give_Reward_Type: (int)EPropertType.ITEM }];
        string limit = CLocalization.Format(isThing ? "Text_StoreGoodsDetailLimitCountThing" : "Text_StoreGoodsDetailLimitCount",
            scope.Length == 0 ? "" : CLocalization.GetValue(scope),
            period.Length == 0 ? "" : CLocalization.GetValue(period) + " ",
            StringHelper.GroupSeparator(goods.Max_Buy_Count));
        return limit + WeekBegins(goods);
    }

    /// <summary>
    /// Reset_Type 2 is the weekly period, as in BuyLimit.
    /// </summary>
    private static string WeekBegins(CGameTable.SStoreBase goods) =>
        goods.Reset_Type == 2 ? $"\n{CLocalization.GetValue("Text_StoreWeekReset")}" : "";

    /// <summary>
    /// Empty from the very moment of closing on, measured by the server's time. LimitedGacha shows
    /// this text as well.
    /// </summary>
    public static string SaleEnd(CGameTable.SStoreBase goods) => goods.Closing_Time <= GameTimer.GetServerTimeToDateTime() ? ""
        : StringHelper.Until(goods.Closing_Time_Text != 0 ? "Text_SellPeriod_Check" : "Text_SellPeriod", goods.Closing_Time);

    /// <summary>
    /// Brings its own blank line in front, so the result can be appended as it is.
    /// </summary>
    private static string Part(string title, string text) => text.Length == 0 ? "" : $"\n\n{CLocalization.GetValue(title)}\n{text}";

    /// <summary>
    /// Items that aren't in the table must be removed first, as the grouping reads UseClass without
    /// a check for null.
    /// </summary>
    private static IEnumerable<IGrouping<EUseClass, CGameTable.stStoreDescItemInfo>> ByClass(
        List<CGameTable.stStoreDescItemInfo> contents) =>
        contents
            .Where(static content => CGameTable.ItemData.GetValue(content.m_nItemIndex) != null)
            .GroupBy(static content => CGameTable.ItemData.GetValue(content.m_nItemIndex)!.UseClass);

    private static string Names(IEnumerable<CGameTable.stStoreDescItemInfo> contents) =>
        string.Join(", ", contents.Select(GetPackageListDataString));

    /// <summary>
    /// The group number is turned into text to compare it with the split names. Whole entries must
    /// match, so "3" doesn't find group 30. Sorting keeps the emblems of a group together.
    /// </summary>
    private static IEnumerable<string> Emblems(string[] groups) =>
        CGameTable.EmblemDisplay.GetKeyList()
            .Select(CGameTable.EmblemDisplay.GetValue)
            .Where(row =>
                groups.Contains(row.DisplayGroup.ToString(CultureInfo.InvariantCulture))
                && CGameTable.EmblemData.IsKey(row.EmblemIndex))
            .OrderBy(static row => row.DisplayGroup)
            .Select(static row => CGameTable.EmblemData.GetValue(row.EmblemIndex).Name);
}
