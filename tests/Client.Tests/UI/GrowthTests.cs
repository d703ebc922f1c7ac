/*
 * Checks rules of growth by calling them directly: how many potions can be bought, how a skill's
 * duration is written, how talents unlock each other and how a season dungeon's grade is read from
 * its name. Only the talent test loads the game's tables, because its cells and their links come
 * from there.
 */
namespace Tiv;

/// <summary>Rules of skills, talents and the hunting plan, tested without windows.</summary>
public sealed class GrowthTests
{
    /// <summary>
    /// The charges add 31.5 to a price of 300, and the half coin is dropped for each potion: 9 ×
    /// 331 is exactly 2979, while 9 × 331.5 would be too much. Negative room buys nothing.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 300, 9, 100_000, 9)]
    [InlineData(500, 10, 300, 9, 2979, 9)] // 331.5 each, rounded to whole coins
    [InlineData(500, 10, 300, 9, 1000, 3)]
    [InlineData(0, 0, 300, -2, 1000, 0)]
    public void PotionsFillWhatThePurseAllows(int commission, int tax, int price, int room, long gold, int count) =>
        Assert.Equal(count, CHuntSchedule.PotionCount(commission, tax, price, room, gold));

    /// <summary>
    /// Equal ends give one time. Two ends below a minute are joined by a tilde, and two whole
    /// minutes stay short, but if one end has seconds, both are written in full, hence "2m 0s".
    /// </summary>
    [Theory]
    [InlineData(45, 45, "45s")]
    [InlineData(120, 120, "2m")]
    [InlineData(90, 90, "1m 30s")]
    [InlineData(30, 50, "30s ~ 50s")]
    [InlineData(120, 180, "2m - 3m")]
    [InlineData(90, 120, "1m 30s - 2m 0s")]
    public void SkillsTellHowLongTheyLast(int least, int most, string text)
    {
        // Each entry is a key and its text, divided by a bar. Text_Pair puts the label before the
        // time.
        CGameTable.Localization.With("Text_Pair|{0}: {1}", "Text_Buff_LifeTime|Lasts", "sys_second|s", "sys_minute|m");
        Assert.Equal($"Lasts: {text}", CUISkillInfo.LifeTime(least, most));
    }

    [Fact]
    public void ATalentHoldsWhatItOpened()
    {
        TestWorld.LoadTables();
        var talents = new CNetData.CTalentData { nLevel = 10, nMaxPoint = 20 };
        // Seven points are just enough for the raises below: 3 + 1 + 3.
        talents.cListPartData[0].nCurPoint = 7;
        talents.cListPartData[0].sDicTreeData[0] = [];
        var tree = new TalentTree(talents, Set: 0, View: 0);
        int socks = 2111;
        int grip = 2113;
        int boots = 2122;
        // Nothing has been raised yet that would unlock this cell.
        Assert.False(tree.CanRaise(boots));
        Raise(socks, 3);
        Raise(boots, 1);
        // The boots now rest on the socks alone, so these could not be taken back.
        Assert.True(tree.IsNeeded(socks));
        Raise(grip, 3);
        Assert.False(tree.IsNeeded(socks)); // another talent unlocks it as well
        Assert.Equal(0, tree.Free);
        Assert.False(tree.CanRaise(boots));
        tree.Lower(boots);
        // Lowering returns the point to the free ones.
        Assert.Equal((1, 0), (tree.Free, tree.Level(boots)));

        void Raise(int cell, int times)
        {
            for (; times > 0; times--)
            {
                Assert.True(tree.CanRaise(cell));
                tree.Raise(cell);
            }
        }
    }

    /// <summary>
    /// Grades stay between 0 and 4: 7 becomes 4 and -3 becomes 0. A name without a number also
    /// gives 0.
    /// </summary>
    [Theory]
    [InlineData("Pantry_2_A", 2)]
    [InlineData("Pantry_7", 4)]
    [InlineData("Pantry_-3", 0)]
    [InlineData("Pantry", 0)]
    public void TheGradeOfASeasonDungeonIsTheFirstNumberInItsName(string name, int grade) =>
        Assert.Equal(grade, (int)CMapHelper.GetSeasonDifficulty(new CGameTable.SMapData { BatchSceneBundleName = name }));
}
