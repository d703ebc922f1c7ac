/*
 * Checks how store, bank and auction tables are built from their rows. A product consists of a
 * common row and a row of its own, loaded one after the other by WithMore; the currency in the
 * common row decides which record is created. The sorted list and the step-up chains are built by
 * separate calls after loading, which Store makes for the tests. One test reads the real tables
 * instead and compares packages with their descriptions.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Tiv;

public class StoreTableTests
{
    /// <summary>A row with: index, currency, price, on sale, hidden, category, place …, step-up group, next product.</summary>
    private static string Product(int index, EStoreCategory category, int group, int next, int onSale = 1, int money = 2) =>
        $"{index}|{money}|10|{onSale}|0|{(int)category}|1" + new string('|', 22) + $"{group}|{next}|1||||0|0|5";

    private static CGameTable.CStoreData Store(params string[] products)
    {
        var store = new CGameTable.CStoreData();
        foreach (string product in products)
        {
            // The second row holds nothing but the index, which is enough for the product to be
            // listed.
            store.WithMore(product, product.Split('|')[0]);
        }
        store.SetSortDictionary();
        store.SetStepUpItemDictionary();
        return store;
    }

    [Theory]
    [InlineData(EStoreCategory.StepUp, new uint[] { 1, 2, 3 })]
    [InlineData(EStoreCategory.Money, new uint[] { 2, 1, 3 })] // sorted in reverse order
    public void StepUpProductsFormAChain(object category, uint[] chain)
    {
        // Product 5 is not on sale and product 6 has group 0, so group 4 with its three products
        // has to be the only chain.
        CGameTable.CStoreData store = Store(
            Product(1, EStoreCategory.StepUp, 4, next: 2), Product(2, EStoreCategory.StepUp, 4, next: 3),
            Product(3, (EStoreCategory)category, 4, next: 0),
            Product(5, EStoreCategory.StepUp, 4, next: 0, onSale: 0), Product(6, EStoreCategory.StepUp, 0, next: 0));
        Assert.Equal(chain, Assert.Single(store.DicStepUpItemList).Value);
    }

    [Fact]
    public void AProductWithoutItsSecondRowIsLeftOut()
    {
        // Product 1 gets its common row but no second one, so it never reaches the sorted list.
        CGameTable.CStoreData store = new CGameTable.CStoreData()
            .WithMore(Product(2, EStoreCategory.General, 0, 0), "2")
            .With(Product(1, EStoreCategory.General, 0, 0));
        store.SetSortDictionary();
        Assert.Equal([2u], store.m_dicStoreList[EStoreCategory.General].Select(product => product.Index));
    }

    [Theory]
    [InlineData(EPropertType.KRW, typeof(CGameTable.SStoreDataKRW), 1)]
    [InlineData(EPropertType.SEASON_COIN, typeof(CGameTable.SStoreDataInMoney), 9)]
    [InlineData(EPropertType.GUILDRACE_COIN, typeof(CGameTable.SStoreBase), 0)]
    public void TheCurrencyDecidesTheRecord(object money, Type record, int stack)
    {
        CGameTable.SStoreBase product = new CGameTable.CStoreData()
            .WithMore(Product(1, EStoreCategory.General, 0, 0, money: (int)money),
                "1|1|1|9|0|0|100|0|5|||100|55|5|1,0,5,5,2,0,1,3,7").GetValue(1)!;
        Assert.Equal((record, stack), (product.GetType(), product.Max_Stack));
        Assert.Equal(5, product.LimitGachaUniqueValue);
        if (product is CGameTable.SStoreDataInMoney)
        {
            CGameTable.CStoreRewardData reward = Assert.Single(product.rewardData); // the first reward contains no item
            // The list is read in fours, with the item first and its largest count last: 1,0,5,5
            // is item 1 with 5, and 2,0,1,3 is item 2 with 3. The 7 left over is ignored.
            Assert.Equal([(1u, 5), (2u, 3)], reward.m_fixedItemIndexList.Select(item => (item.m_nItemIndex, item.m_nMaxCount)));
        }
    }

    [Fact]
    public void PackagesHoldAsMuchAsTheirDescriptionsCount()
    {
        TestWorld.LoadTables();
        CGameTable.SStoreBase[] packages = [.. CGameTable.StoreData.GetKeyList().Select(static key => CGameTable.StoreData.GetValue(key)!)
            .Where(static goods => goods.rewardData.Count > 0 && Counts(goods).Length > 0)];
        // Without this, the check of all packages would also pass if none were found.
        Assert.NotEmpty(packages);
        // Both sides are sorted, because a description may name its contents in another order than
        // the rewards.
        Assert.All(packages, static goods =>
            Assert.Equal(Counts(goods).Order(), goods.rewardData.Select(static reward => (int)reward.Give_Reward_Value).Order()));

        // Takes the numbers directly before the Korean words for pieces and gold, so that other
        // numbers in the text don't count. "1,000골드" gives 1000.
        static int[] Counts(CGameTable.SStoreBase goods) => [.. Regex.Matches(goods.Item_Description, "[0-9,]+(?=개|골드)")
            .Select(static count => int.Parse(count.Value, NumberStyles.AllowThousands, CultureInfo.InvariantCulture))];
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(15, 1000)]
    [InlineData(25, 9000)]
    public void TheBankHoldsWhatTheLevelAllows(int level, long gold)
    {
        // The cells after the index are a switch, the level and the gold. Row 2 is switched off,
        // so level 15 still gets the 1000 of level 1 instead of 5000.
        CGameTable.CBankData bank = new CGameTable.CBankData().With("1|1|1|1000", "2|0|10|5000", "3|1|20|9000");
        Assert.Equal((gold, 9000), (bank.GetBankMaxLevelGold(level), bank.m_BankMaxGold));
    }

    [Fact]
    public void AuctionTabSevenIsSortedByName()
    {
        // Tab 2 is sorted by the number in cell 3, so B (3) comes before A (9). In tab 7 the name
        // decides, and Alpha (2) precedes Zeta (1).
        CGameTable.CAuctionCategoryData tabs = new CGameTable.CAuctionCategoryData()
            .With("1|1|7|1|Seven|Zeta", "1|1|7|2|Seven|Alpha", "1|1|2|9|Two|A", "1|1|2|3|Two|B", "1|1|2|3|Two|B");
        tabs.SortData();
        Assert.Equal(["B", "B", "A", "Alpha", "Zeta"], tabs.ListContainer.Select(row => row.SubCategory_Name));
        Assert.Single(tabs.DataByCategory[2][3]); // equal rows are combined
    }
}
