/*
 * Checks the arithmetic and choices behind the windows for runes, forces and compared item
 * options. Most tests call a static rule with plain values; those about sockets and force food
 * load the game tables first, because item grades and socket levels come from there. The saved
 * choice of a force batch goes through Preferences, where the test also puts damaged text.
 */
namespace Tiv;

/// <summary>Rules for soul stones, runes, crafted places and forces.</summary>
public sealed class StoneTests
{
    /// <summary>
    /// Amounts move by 2 and go round at the ends: with 41 held the top is 40, so adding to 40
    /// gives 2, and removing from 2 gives the top. A bundle adds 10 but stops at the top. Gold
    /// limits only the last result, 100 / 10 = 10, and a price of 0 sets no limit. With a single
    /// rune the amount stays at 2, except that a bundle gives 0.
    /// </summary>
    [Theory]
    [InlineData(2, 40, 1000L, 10, 4, 40, 12, 40)]
    [InlineData(40, 41, 100L, 10, 2, 38, 40, 10)] // limited by the player's gold
    [InlineData(2, 200, 9000L, 0, 4, 80, 12, 80)] // at most eighty
    [InlineData(2, 1, 5L, 10, 2, 2, 0, 2)]
    public void RunesAreSpentInPairs(int now, int held, long gold, int price, int more, int less, int bundle, int all) =>
        Assert.Equal((more, less, bundle, all),
            (RuneAmounts.Add(now, held), RuneAmounts.Remove(now, held),
                RuneAmounts.AddBundle(now, held), RuneAmounts.All(held, gold, price)));

    [Fact]
    public void AFilterWithoutChoicesShowsAll()
    {
        List<int> chosen = [0];
        // The same list goes through all steps. 0 stands for no filter: it leaves when something
        // is chosen, and returns when the last choice is taken back or 0 itself is touched.
        foreach ((int touched, int[] left) in ((int, int[])[])[(12, [12]), (13, [12, 13]), (12, [13]), (13, [0]), (12, [12]), (0, [0])])
        {
            CUIRuneFilterPopup.Toggle(chosen, touched);
            Assert.Equal(left, chosen);
        }
    }

    [Fact]
    public void ComparedOptionsTellWhichSideHasMore()
    {
        const EEffectOptionType Attack = (EEffectOptionType)12, Health = (EEffectOptionType)6, Mana = (EEffectOptionType)7;
        // The first list is the one judged. Its two Attack entries are added up, 5 + 2 = 7 against
        // 4, which gives UP and a difference of 3. Mana is only in the second list and is reported
        // as DELETE with its old value.
        List<SAbilityInfo> compared = AbilityUtil.GetCompareEffectValue(
            [new(Attack, 5, false), new(Attack, 2, false), new(Health, 1500, true)],
            [new(Attack, 4, false), new(Mana, 9, false)]);
        Assert.Equal(
            [(Attack, 7f, EAbilityCompareType.UP), (Health, 1500f, EAbilityCompareType.NEW), (Mana, 9f, EAbilityCompareType.DELETE)],
            compared.Select(static ability => (ability.OptionType, ability.Value, ability.CompareType)));
        Assert.Equal(("<color=#00FF00>▲3</color>", "1.5%"), (compared[0].GetDiffWithCompare(), compared[1].GetValueTextDefault()));
    }

    [Fact]
    public void TheSocketThatOpensFirstIsFilledFirst()
    {
        TestWorld.LoadTables();
        var coat = new CNetData.CItemData { m_item_uid = 1, m_item_index = 10002, m_cPower = 15 };
        List<int> opensAt = CGameTable.ItemData.GetItemSocketConditions(coat.m_item_index)!;
        // The coat has level 15, so the first entry from 0 to 15 is the open socket. Negative
        // entries don't count.
        Assert.Equal(opensAt.FindIndex(static level => level is >= 0 and <= 15), CUIRuneManageView.FreeSocket(coat));
        Array.Fill(coat.runeIndexArray, 50004u);
        Assert.Equal(-1, CUIRuneManageView.FreeSocket(coat));
    }

    [Fact]
    public void ForcesEatThePlainestThingsFirst()
    {
        TestWorld.LoadTables();
        CNetData.CItemData[] things = [Thing(1, 10020, 0), Thing(2, 10033, 1), Thing(3, 10033, 0), Thing(4, 10033, 2)];
        var batch = new ForceBatch([EItemGrade.IG_NARMAL], Upgrade: 1, ApplyEnchantEquipment: true);
        // Thing 4 lies above upgrade 1, and 3 comes before 2 because its level is lower. For a
        // need of 5, thing 3 alone is enough.
        Assert.Equal([3, 2], Choose(batch, 100));
        Assert.Equal([3], Choose(batch, 5));
        Assert.Equal([3], Choose(batch with { ApplyEnchantEquipment = false }, 100));

        IEnumerable<ulong> Choose(ForceBatch of, int need) =>
            ForceFood.Choose(things, of, need, most: 30).Select(static item => item.m_item_uid);
        static CNetData.CItemData Thing(ulong uid, uint index, short level) =>
            new() { m_item_uid = uid, m_item_index = index, m_cPower = level, m_cCnt = 1 };
    }

    [Fact]
    public void ADamagedChoiceIsForgotten()
    {
        new ForceBatch([EItemGrade.IG_RARE], 90, false).Save();
        // An upgrade of 90 comes back as MaxEnchant. Unreadable text below gives the plainest
        // grade and 0 instead of an exception.
        Assert.Equal((EItemGrade.IG_RARE, ForceBatch.MaxEnchant), (ForceBatch.Load().Grades.Single(), ForceBatch.Load().Upgrade));
        foreach (string damaged in new[] { "?", "bnVsbA==", "e30=", "ezE=" })
        {
            Preferences.Current.Set("ForceBatchRegistrationConfig", damaged);
            Assert.Equal((EItemGrade.IG_NARMAL, 0), (ForceBatch.Load().Grades.Single(), ForceBatch.Load().Upgrade));
        }
    }

    /// <summary>
    /// Shares are held between 0 and 1. As a float 0.9 lies slightly below 0.9, so the text must be
    /// rounded, not cut off.
    /// </summary>
    [Theory]
    [InlineData(-1, "0%")]
    [InlineData(0.123456f, "12.3456%")]
    [InlineData(0.9f, "90%")]
    [InlineData(1.5f, "100%")]
    public void SharesHaveFourDecimalsAtMost(float share, string text) => Assert.Equal(text, CUIForceExp.PercentText(share));
}
