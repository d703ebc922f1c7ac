/*
 * Checks game rules that windows and maps ask for: entry conditions, play time, store limits and
 * prices, levelling, item descriptions, tax and stored numbers. Each test puts short text rows
 * into the static tables or sets fields of the shared player, then calls the rule and compares its
 * answer. A row is split at its bars and read by position, so the place of a cell matters. MapRow
 * builds the one row that is too long to write out, and verifies that its cells landed in the
 * right fields.
 */
using System.Globalization;

namespace Tiv;

public class RuleTests
{
    private const int Thing = 7;
    private const int Book = 8;

    [Theory]
    [InlineData(10, 5, 0, null)]
    [InlineData(4, 5, 0, "msg_not_join_min_level")]
    [InlineData(21, 5, 0, "msg_not_join_max_level")]
    [InlineData(10, 1, 0, "msg_not_join_alignment")]
    [InlineData(10, 5, 3, "msg_failed_dungeon_enter_not_enough_honor")]
    public void AMapAsksForLevelAlignmentAndHonour(int level, int alignment, int honour, string? refusal)
    {
        CNetData.s_Instance.m_MyPlayer.m_bLevel = (byte)level;
        CNetData.s_Instance.m_MyPlayer.m_byAlignment = (byte)alignment;
        MapRow(honour);
        Assert.Equal(refusal, CGameUtility.MapJoinRefusal(0, 3));
        // A null allows entry, so a map without a row must not give null: its refusal is an empty
        // string.
        Assert.Equal("", CGameUtility.MapJoinRefusal(0, 99));
    }

    /// <summary>The remaining time also has to run while its display is hidden.</summary>
    [Fact]
    public void TimeOnAMapRunsOnlyThereAndWhileNobodyLooks()
    {
        var map = new CNetData.CMapGroupData { nUsableSecond = 60, nChargeSecond = 600, IsVisited = true };
        // The free 60 seconds are used first and the other 40 come from the charged time: 600 - 40
        // = 560.
        FreshStateAttribute.Loop.Step(100);
        Assert.Equal((0, 560), (map.FreeTime, map.RemainTime()));
        map.IsVisited = false;
        FreshStateAttribute.Loop.Step(100);
        // Leaving has written the time used into the stored fields, and the second step of 100
        // takes nothing more.
        Assert.Equal((0, 560, 560), (map.nUsableSecond, map.nChargeSecond, map.RemainTime()));
    }

    [Theory]
    [InlineData(0, 0, 0, "")]
    [InlineData(10, 20, 3, "Level 10 to 20, daily, 1/3")]
    [InlineData(10, 20, 0, "Level 10 to 20, daily")]
    [InlineData(0, 20, 3, "up to 20, daily, 1/3")]
    [InlineData(10, 0, 3, "from 10, daily, 1/3")]
    [InlineData(0, 0, 3, "daily, 1/3")]
    public void TheStoreSaysForWhomAndHowOften(int min, int max, int most, string text)
    {
        CGameTable.Localization.With("Text_DungeonMinMaxLevel|Level {0} to {1}",
            "Text_Store_AndLessThan|up to {0}", "Text_Store_AndMoreThan|from {0}", "Text_Store_EveryDay|daily");
        // One purchase of product 5 is already counted, which is the 1 in "1/3". Without a
        // maximum, the count is left out.
        CNetData.s_Instance.m_dicStoreItemCountInfo[5] = new CNetData.CStoreItemCountInfo { nCount = 1 };
        Assert.Equal(text, CGameUtility.GetStoreBuyLimit(new CGameTable.SStoreBase
        {
            Index = 5, Min_Level = min, Max_Level = max, Max_Buy_Count = most, Reset_Type = text.Length == 0 ? 0 : 1,
        }));
    }

    /// <summary>
    /// Outside the live server the same product of 3300 is free, and the warning changes with the
    /// price.
    /// </summary>
    [Theory]
    [InlineData(false, "Free", "Text_BuyFree")]
    [InlineData(true, "￦3,300", "Text_BuyWarning")]
    public void RealMoneyIsNamedOnlyWhereItIsTaken(bool live, string price, string warning)
    {
        ProjectSetting.ServerSetting(new ProjectSettingData
        {
            Server = live ? ProjectSetting.EServer.KrLive : ProjectSetting.EServer.Develop,
        });
        CGameTable.Localization.With("Text_Free|Free");
        var goods = new CGameTable.SStoreDataKRW { Use_Money_Type = EPropertType.KRW, Use_Money_Amount = 3300 };
        Assert.Equal((price, warning), (CUIStoreWindow.GetGoodsCostString(goods, 1), StorePurchases.Warning(goods)));
    }

    /// <summary>
    /// Levels 2 and 3 cost 100 and 200 points, and the character starts at level 1 with 30. Nine
    /// books are offered, but three give 330, which covers both steps, so six are kept. At the
    /// highest level the rest is given as the full 200 of the last step and not as the 30 left
    /// over. An extra 270 reaches the same level exactly, without a book.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, 30, 0, false)]
    [InlineData(1, 0, 1, 30, 1, false)] // 130 of the 100 points that level 2 needs
    [InlineData(9, 0, 2, 200, 3, true)] // at the highest level, books aren't used up
    [InlineData(0, 270, 2, 200, 0, true)]
    [InlineData(0, 80, 1, 10, 0, false)]
    public void TalentBooksLiftALevelAfterAnother(int books, int extra, int levels, int left, int used, bool highest)
    {
        CGameTable.TalentLevel.With("2|100", "3|200", "4|300");
        CGameTable.ItemData.WithMore($"{Book}|5", $"{Book}|5|161|0|0|0|0||0|0|0|100");
        // Makes sure that the book is worth 100 points, since the expected numbers are built on
        // it.
        Assert.Equal(100, CGameTable.ItemData.GetValueConsumptionSpecial(Book)!.Add_Soul);
        // The third value is all the points put in: the extra ones and 100 for each book used.
        Assert.Equal(new CGameUtility.LevelUpData(levels, left, extra + used * 100, used, highest),
            CGameUtility.CheckUseTalentItemCount(Book, books, extra, level: 1, exp: 30, maxLevel: 3));
    }

    /// <summary>At the highest level, characters still collect experience. The window for transferring it showed 853%.</summary>
    [Theory]
    [InlineData(1050, 0.25)]
    [InlineData(2700, 1)]
    public void NoLevelIsMoreThanFull(long experience, double share)
    {
        // Level 30 begins at 1000 and takes 200 more, so 1050 is a quarter. 2700 would be 8.5
        // times the level and is held at 1.
        CGameTable.PlayerLevel.With("2|30|1000|200");
        Assert.Equal(StringHelper.PercentDecimalDigits(share, 4), CGameUtility.ExpToPercent(playerClass: 2, level: 30, experience));
    }

    [Theory]
    [InlineData("12|100|0|0", 0, "+100")]
    [InlineData("12|1500|0|1", 0, "+1.5%")]
    [InlineData("12|0|3500|0", 0, "3.5%")]
    [InlineData("12|100|0|0", 5, "+120 (100<color=#ffd700>+20</color>)")]
    [InlineData("12|1500|0|1", 5, "+1.52% (1.5%<color=#ffd700>+0.02%</color>)")]
    public void AnItemTellsWhatItDoesAndWhatItsLevelAdds(string effect, int level, string line)
    {
        string[] cells = effect.Split('|');
        // Effect 1 belongs to the item itself and effect 2 to level 5 of its enchantment group.
        // Both share the percent flag, so 1500 and 20 become 1.5% and 0.02%. At level 0 no
        // enchantment row applies and the brackets disappear.
        CGameTable.EffectData.With($"1|{cells[0]}|0|{cells[1]}|{cells[2]}|{cells[3]}", $"2|12|0|20|0|{cells[3]}");
        CGameTable.ItemEnchantData.With("9|5|2");
        // The sixteen bars move the 9 to cell 20, counted from 0, where the item names its
        // enchantment group.
        CGameTable.ItemData.WithMore($"{Thing}|2", $"{Thing}|2|0|mesh|1" + new string('|', 16) + "9");
        CGameTable.Localization.With("Text_Pair|{0}: {1}");
        Assert.Equal($"Text_ItemInfo_Stats\nEOT_Attack: {line}", CGameUtility.ItemInfoToString(Thing, level, [], soulGrade: 0));
    }

    /// <summary>
    /// The results fit a shop rate in thousandths of a percent that is cut to whole percents: 10500
    /// counts as 10, and a local 5 makes it 15. A rate of -1 means no tax.
    /// </summary>
    [Theory]
    [InlineData(1000, 10500, 0, 100)]
    [InlineData(1000, 10500, 5, 150)]
    [InlineData(1000, -1, 0, 0)]
    public void ShopsTakeATax(int price, int shop, int local, long tax) => Assert.Equal(tax, CGameUtility.NpcShopTax(price, shop, local));

    /// <summary>
    /// The third value exceeds 32 bits and the top bit of its lower half is set, so joining two
    /// signed halves carelessly would change it. The square of the smallest long needs more than 64
    /// bits.
    /// </summary>
    [Theory]
    [InlineData(-1)]
    [InlineData(long.MinValue)]
    [InlineData(0x1_8000_0000)]
    public void PreferencesKeepLargeNumbers(long value)
    {
        CGameUtility.SetLong("key", value);
        CGameUtility.SetBigInteger("big", new BigInteger(value) * value);
        Assert.Equal((value, new BigInteger(value) * value), (CGameUtility.GetLong("key"), CGameUtility.GetBigInteger("big")));
    }

    /// <summary>Adds a row for map 3, which is open to levels 5 to 20 and alignments 2 to 5.</summary>
    private static void MapRow(int honour)
    {
        // Cells that no test cares about are 0, so that the row is long enough and each number can
        // be parsed.
        string[] cells = [.. Enumerable.Repeat("0", 60)];
        cells[0] = "3";
        (cells[14], cells[15]) = ("5", "20");
        (cells[16], cells[17]) = ("2", "5");
        cells[37] = honour.ToString(CultureInfo.InvariantCulture);
        CGameTable.MapData.With(string.Join('|', cells));
        Assert.Equal(((long)honour, 20), (CGameTable.MapData.GetValue(3).HonorMin, CGameTable.MapData.GetValue(3).Level_Max));
    }
}
