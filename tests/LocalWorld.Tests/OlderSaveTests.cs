namespace Tiv;

/// <summary>Whoever played before goes on playing, also when tables have changed.</summary>
public sealed class OlderSaveTests
{
    /// <summary>When levels took more experience, players lost up to a whole level of it.</summary>
    [Theory]
    [InlineData("", 14, 103_720, 85)] // from before levels took longer
    [InlineData("", 26, 410_000, 12)]
    [InlineData("", 26, 429_984, 66)] // the same, though it could also be 1 % of a later program, whose levels above 20 took longer
    [InlineData("", 30, 649_480, 25)]
    [InlineData("", 15, 170_000, 36)] // from the last program that didn't save its sums
    [InlineData("\"LevelSums\": { \"2\": [0, 100, 200] },", 2, 150, 50)]
    public void ANewTableLeavesEverybodyTheirShareOfTheLevel(string sums, int level, long exp, long percent)
    {
        string path = Save($$"""{ {{sums}} "Accounts": [{ "Characters": [{ "Level": {{level}}, "Exp": {{exp}} }] }] }""");
        for (int start = 0; start < 2; start++)
        {
            using var world = new TestWorld(saveFile: path);
            long[] now = world.World.Data!.LevelSums[(int)EPlayerClass.PC_WARRIOR];
            long into = world.World.Accounts.Accounts[0].Characters[0].Exp - now[level - 1];
            Assert.Equal(percent, (100 * into + 99) / (now[level] - now[level - 1]));
            world.World.Accounts.Save();
        }
    }

    /// <summary>
    /// When a main quest had become a side quest, two of these were open. Clients showed the wrong one, and no other was offered
    /// any more.
    /// </summary>
    [Fact]
    public void OfSeveralOpenQuestsOfOneTypeThatStaysWhoseTurnItIs()
    {
        const uint HeRoundsDown = 1200030, FirstEvening = 1000039, NoAnswer = 1000041;
        using var world = new TestWorld(saveFile: Save($$"""
            { "Accounts": [{ "Characters": [{ "Level": 30, "Exp": 649480, "Quests": [
                { "Index": {{FirstEvening}}, "State": 2 }, { "Index": {{HeRoundsDown}}, "State": 1, "Count": 5 },
                { "Index": {{NoAnswer}}, "State": 1 }] }] }] }
            """));
        Assert.NotNull(world.World.Data);
        Assert.Equal([(HeRoundsDown, 5), (NoAnswer, 0)],
            world.World.Accounts.Accounts[0].Characters[0].Quests.Select(static quest => (quest.Index, quest.Count)));
    }

    private static string Save(string content)
    {
        string path = Path.Combine(PathHelper.DataFolder, "accounts.json");
        File.WriteAllText(path, content);
        return path;
    }
}
