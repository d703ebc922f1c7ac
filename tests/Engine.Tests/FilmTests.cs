using System.Text;

namespace Tiv.Engine;

public class FilmTests : TestWorld
{
    private const string Two = """
        # two shots
        music = Sound/BGM/title
        [2]
        picture = nowhere
        from = .5, .5, 1
        to = .4, .5, .5
        caption = One | 하나
        [3]
        caption = Two | 둘
        """;

    private static Film Read(string text) => Film.Read("test.film", Encoding.UTF8.GetBytes(text));

    private static FilmPlayer Open()
    {
        var node = new Node("Film");
        node.Add<UIBox>();
        return node.Add<FilmPlayer>();
    }

    [Fact]
    public void AFilmRunsFromShotToShotAndEndsOnce()
    {
        FilmPlayer player = Open();
        int ends = 0;
        player.Ended.Add(() => ends++);
        player.Play(Read(Two));
        Frames(10, 0.1f);
        Assert.Equal(["One", "하나"], player.Caption);
        Frames(15, 0.1f);
        Assert.Equal(["Two", "둘"], player.Caption);
        Assert.Equal((true, 0), (player.Playing, ends));
        Frames(40, 0.1f);
        Assert.Equal((false, 1), (player.Playing, ends));
    }

    [Fact]
    public void ALoopBeginsAgainAndAStopForgetsTheFilm()
    {
        FilmPlayer player = Open();
        player.Loops = true;
        player.Play(Read(Two));
        Frames(56, 0.1f);
        Assert.True(player.Playing);
        Assert.Equal(["One", "하나"], player.Caption);
        player.Stop();
        Assert.Equal((false, 0), (player.Playing, player.Caption.Count));
    }

    [Theory]
    [InlineData("picture = early")]
    [InlineData("[two]")]
    [InlineData("[2]\nfrom = .5, .5")]
    [InlineData("[2]\nsubtitle = no")]
    public void AFaultNamesItsLine(string text) =>
        Assert.Contains($"line {text.Split('\n').Length}", Assert.Throws<InvalidDataException>(() => Read(text)).Message,
            StringComparison.Ordinal);
}
