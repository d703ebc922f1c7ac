/*
 * Checks the game's own content and the messages that builders give for faulty sources. The first
 * tests build or load the real tables and look for gaps that a player would notice, such as
 * regions without destinations, missing pages or translations with other placeholders. The
 * theories at the end write tiny sources into the cache folder, run a builder or WorldCheck on
 * them, and expect a SourceFault that names file and line.
 */
using System.Text.RegularExpressions;
using Tiv.Content;
using Tiv.Content.Maps;
using Tiv.LocalWorld.Web;

namespace Tiv;

public partial class ContentTests
{
    /// <summary>
    /// Finds two languages side by side, after "= " or an opening quote, as in: Key = one | two.
    /// Neither side may contain a quote, a bar or a line break, so a match stays within one line.
    /// </summary>
    [GeneratedRegex(@"(?:= |"")([^""|\n]+) \| ([^""|\n]+)")]
    private static partial Regex Pair { get; }

    /// <summary>
    /// Leaves out the closing brace, so {0} and {0:N0} count as the same place.
    /// </summary>
    [GeneratedRegex(@"\{\d+")]
    private static partial Regex Place { get; }

    [Fact]
    public void AllTablesAreBuiltAndEveryRowIsRead()
    {
        Scenes.Assets = new BuiltAssets(TableBuilder.Build(ContentFolder.Find()));
        Assert.InRange(TableCheck.ReadAll(), 10_000, int.MaxValue);
    }

    /// <summary>For the gardens around the town, the map showed no destinations.</summary>
    [Fact]
    public void EveryRegionOfTheMapNamesDestinations()
    {
        TestWorld.LoadTables();
        // Collects the regions that a warp leads to; index 0 is left out, so it can't count as a
        // destination.
        uint[] reached = [.. CGameTable.WarpData.GetKeyList()
            .Select(static way => CGameTable.WarpData.GetValue(way)!.WorldMapListIndex)
            .Where(static region => region != 0)];
        CGameTable.CWorldMapData regions = CGameTable.WorldMapData;
        // A region is served by a warp of its own or by one into its town's map. Regions of type
        // MT_OCCUPY_FIELD are exempt.
        Assert.All(regions.GetKeyList().Select(regions.GetValue).Where(static region => region.WorldMapType != EMapType.MT_OCCUPY_FIELD),
            region => Assert.Contains(reached, way => way == region.Index || way == region.TownMapList));
    }

    /// <summary>The button for the chances opened a page that didn't exist.</summary>
    [Fact]
    public void TheLocalWorldHasEveryPageThatAButtonOpens()
    {
        TestWorld.LoadTables();
        Assert.All(CGameTable.HelpUrlData.GetKeyList().Select(CGameTable.HelpUrlData.GetValue),
            static page => Assert.NotNull(CommunityService.Find(page.Help_URL_KR)));
    }

    /// <summary>All groups had the texts of the last one.</summary>
    [Fact]
    public void EachGroupOfAListKeepsItsOwnWords()
    {
        TestWorld.LoadTables();
        Assert.Distinct(CGameTable.PetData.GetValue(1).ListBallonData.Select(static group => group.strBallonText));
    }

    [Fact]
    public void BothLanguagesFillTheSamePlaces()
    {
        string[] files = [.. new[] { "texts", "tables" }
            .SelectMany(static folder => Directory.EnumerateFiles(Path.Combine(ContentFolder.Find(), folder)))];
        Match[] pairs = [.. files.SelectMany(static file => Pair.Matches(File.ReadAllText(file)))];
        // Guards the next check, which would also pass if the pattern found no pairs with places
        // at all.
        Assert.Contains(pairs, static pair => Places(pair.Groups[1]) != "");
        Assert.DoesNotContain(pairs, static pair => Places(pair.Groups[1]) != Places(pair.Groups[2]));

        // Repeats and order don't matter, because languages arrange words differently: "{1} of
        // {0}" and "{0}: {1}, {0}" both give "{0{1".
        static string Places(Group text) => string.Concat(Place.Matches(text.Value).Select(static place => place.Value).Distinct().Order());
    }

    [Fact]
    public void ParticlesFollowTheNameBefore()
    {
        string texts = string.Concat(Directory.EnumerateFiles(Path.Combine(ContentFolder.Find(), "texts")).Select(File.ReadAllText));
        // Collects marks of Korean letters in angle brackets and removes the four that
        // StringHelper defines. A misspelt mark would remain and fail the test.
        Assert.Empty(Regex.Matches(texts, "<[가-힣]+>")
            .Select(static mark => mark.Value)
            .Except([StringHelper.JONGSUNG_EUNNEUN, StringHelper.JONGSUNG_LEEGA,
                StringHelper.JONGSUNG_EULREUL, StringHelper.JONGSUNG_EURO]));
        // "Guild Lamp II" is spoken as "two", so no rule finds the right particle
        Assert.DoesNotMatch("Text_AskGuildPreminumBuff = .*<[가-힣]+>", texts);
    }

    [Theory]
    [InlineData("[1 a]\nUse_Level = 1\nUse_Lewel = 2", "GuildMark.txt:3: there is no column Use_Lewel")]
    [InlineData("[1 a]\nUse_Level = many", "GuildMark.txt:1: column Use_Level")]
    [InlineData("[1 a]\n[1 b]", "GuildMark.txt:2: the key 1 stands here a second time")]
    [InlineData("[1 a]\nUse_Level = @nobody", "GuildMark.txt:2: no row is labelled nobody")]
    [InlineData("[1 a]\nUse_Level = {2 *}", "GuildMark.txt:2: 2 * can't be worked out")]
    [InlineData("| Index | Use_Level |\n| 1 |", "GuildMark.txt:2: the row has 1 cells")]
    [InlineData("OpenLevel = 5\nOpenLevel = 6", "AuctionData.txt:2: OpenLevel is written twice")]
    public void AFaultInTheSourcesIsToldWithItsLine(string source, string told)
    {
        Directory.CreateDirectory(PathHelper.CachPath("tables"));
        Directory.CreateDirectory(PathHelper.CachPath("texts"));
        // The expected message also names the file to write: "GuildMark.txt:3: ..." puts the
        // source into tables/GuildMark.txt.
        File.WriteAllText(PathHelper.CachPath($"tables/{told.Split(':')[0]}"), source);
        Assert.Contains(told, Assert.Throws<SourceFault>(() => TableBuilder.Build(PathHelper.DataFolder)).Message);
    }

    [Theory]
    [InlineData("grass | 1 | disc 4,4 2", "pond.txt:6: column Shape: disc is no shape")]
    [InlineData("gras | 1 | all", "pond.txt:6: column Paint: gras is no paint")]
    [InlineData("grass | @nobody | all", "pond.txt:6: no row is labelled nobody")]
    public void SoIsAFaultInAMap(string row, string told)
    {
        Directory.CreateDirectory(PathHelper.CachPath("maps"));
        File.WriteAllText(PathHelper.CachPath("maps/pond.txt"),
            $"map = 1\nsize = 8, 8\nspawn = 4,4\n[ground]\n| Paint | Step | Shape |\n| {row} |");
        Assert.Contains(told, Assert.Throws<SourceFault>(static () => MapBuilder.BuildAll(PathHelper.DataFolder, new Labels())).Message);
    }

    /// <summary>If a new creature was missing in one of its files, the game tried for minutes to enter the world.</summary>
    [Theory]
    [InlineData("8 | 1", "pond.txt:5: 7 has no row in world/drops.txt")]
    [InlineData("7 | 1", "MonsterData_New.txt:3: Actor/Monster/newt is missing among the Kinds of Creatures")]
    [InlineData("@nobody | 1", "drops.txt:2: no row is labelled nobody")]
    public void SoIsWhatTheLocalWorldLacks(string drops, string told)
    {
        Array.ForEach(["tables", "texts", "maps", "world"], static folder => Directory.CreateDirectory(PathHelper.CachPath(folder)));
        // Creature 7 stands in the fifth line, which is the place reported when drops.txt has no
        // row for it.
        File.WriteAllText(PathHelper.CachPath("maps/pond.txt"), "map = 1\n\n[monsters]\n| m_nDBIndex |\n| 7 |");
        File.WriteAllText(PathHelper.CachPath("world/drops.txt"), $"| Creature | Gold |\n| {drops} |");
        // The pattern row fills {label} from the row's heading, so creature 7 gets
        // Actor/Monster/newt. This kind is missing in each case, but it is reported only when the
        // drops are in order.
        File.WriteAllText(PathHelper.CachPath("tables/MonsterData_New.txt"), "[*]\nResPatch = Actor/Monster/{label}\n[7 newt]");
        Assert.Contains(told, Assert.Throws<SourceFault>(static () => WorldCheck.ReadAll(PathHelper.DataFolder)).Message);
    }
}
