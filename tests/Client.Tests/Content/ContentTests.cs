using Tiv.Content;

namespace Tiv;

public class ContentTests
{
    [Fact]
    public void AllTablesAreBuiltAndEveryRowIsRead()
    {
        Scenes.Assets = new BuiltAssets(TableBuilder.Build(ContentFolder.Find()));
        Assert.InRange(TableCheck.ReadAll(), 10_000, int.MaxValue);
        Assert.Empty(FreshStateAttribute.Errors);
    }

    [Theory]
    [InlineData("[1 a]\nUse_Level = 1\nUse_Lewel = 2", "GuildMark.txt:3: there is no column Use_Lewel")]
    [InlineData("[1 a]\nUse_Level = many", "GuildMark.txt:1: column Use_Level")]
    [InlineData("[1 a]\n[1 b]", "GuildMark.txt:2: the key 1 stands here a second time")]
    [InlineData("[1 a]\nUse_Level = @nobody", "GuildMark.txt:2: no row is labelled nobody")]
    [InlineData("[1 a]\nUse_Level = {2 *}", "GuildMark.txt:2: 2 * can't be worked out")]
    [InlineData("| Index | Use_Level |\n| 1 |", "GuildMark.txt:2: the row has 1 cells")]
    public void AFaultInTheSourcesIsToldWithItsLine(string source, string told)
    {
        Directory.CreateDirectory(PathHelper.CachPath("tables"));
        Directory.CreateDirectory(PathHelper.CachPath("texts"));
        File.WriteAllText(PathHelper.CachPath("tables/GuildMark.txt"), source);
        Assert.Contains(told, Assert.Throws<SourceFault>(() => TableBuilder.Build(PathHelper.DataFolder)).Message);
    }
}
