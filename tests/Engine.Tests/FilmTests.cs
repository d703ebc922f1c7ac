/*
 * Checks how a film is read from text and how its player moves through it. The player's tests hand
 * a parsed Film to a FilmPlayer and step the loop by tenths of a second, so the shot they see
 * depends on the sum of the steps so far. The other tests need no player: they look at the parsed
 * scene, or at the message of a rejected text.
 */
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
        // Ten steps are 1 s, inside the first shot of 2 s; 15 more make 2.5 s, inside the second;
        // 40 more make 6.5 s, past the end at 2 + 3 = 5 s.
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
        // 5.6 s of a film that lasts 5 s, so the first shot has been running again for 0.6 s.
        Frames(56, 0.1f);
        Assert.True(player.Playing);
        Assert.Equal(["One", "하나"], player.Caption);
        player.Stop();
        Assert.Equal((false, 0), (player.Playing, player.Caption.Count));
    }

    [Fact]
    public void ASceneSaysWhoIsThereAndWhen()
    {
        Film film = Read("""
            map = 4
            [8]
            eye = 1,2,3 > 3,2,3
            middle = 5,1,5
            light = night 1..3
            figure = player 34,42 45 Sit
            figure = Lamp 41,1.5,49 225 x2 4..
            sound = Sound/bell 4.5
            """);
        FilmScene scene = film.Shots[0].Scene!;
        Assert.Equal((4u, new Vector3(2, 2, 3), new Vector3(5, 1, 5)), (film.Map, scene.Eye.At(0.5f), scene.Middle.At(1)));
        // What a figure's line leaves out is filled in: null for the height, "Stand", a size of 1,
        // and Always for the times.
        Assert.Equal([new FilmFigure("player", new Vector2(34, 42), null, 45, "Sit", 1, FilmSpan.Always),
            new FilmFigure("Lamp", new Vector2(41, 49), 1.5f, 225, "Stand", 2, new FilmSpan(4, float.PositiveInfinity))], scene.Figures);
        // From 1 to 3 the share at 2 is (2 - 1) / (3 - 1) = 0.5; before and after, it stays at 0
        // and 1.
        Assert.Equal((0, 0.5f, 1), (scene.Light.When.Share(0), scene.Light.When.Share(2), scene.Light.When.Share(9)));
        Assert.Equal([("Sound/bell", 4.5f)], scene.Sounds);
    }

    /// <summary>
    /// The mistake is in the last line of each text, so the count of lines is also the number that
    /// the message must name.
    /// </summary>
    [Theory]
    [InlineData("[2]\neye = 1,2")]
    [InlineData("[2]\nfigure = player")]
    [InlineData("picture = early")]
    [InlineData("[two]")]
    [InlineData("[2]\nfrom = .5, .5")]
    [InlineData("[2]\nsubtitle = no")]
    public void AFaultNamesItsLine(string text) =>
        Assert.Contains($"line {text.Split('\n').Length}", Assert.Throws<InvalidDataException>(() => Read(text)).Message,
            StringComparison.Ordinal);
}
