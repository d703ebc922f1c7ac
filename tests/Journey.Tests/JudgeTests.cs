using Tiv.Desktop;
using Tiv.Engine;

namespace Tiv;

/// <summary>A script that can't fail would find nothing. Nothing that these lines ask for ever comes true, as the game isn't running.</summary>
public class JudgeTests
{
    [Theory]
    [InlineData("until Nobody")]
    [InlineData("read Nothing")]
    [InlineData("near 1,1")]
    [InlineData("legible\nlegible names 1")] // at least one
    [InlineData("legible\nlegible overlaid -1")] // fewer than none
    public void JudgesConvict(string lines)
    {
        Environment.CurrentDirectory = AppContext.BaseDirectory; // a picture of the failure is left there
        string script = Path.GetFullPath("judged.txt");
        File.WriteAllText(script, lines);
        using var screen = new Screen("", 320, 180, headless: true);
        Assert.Equal(1, new Script(script, screen, new Loop(screen), stepped: true, services: null).Run());
        File.WriteAllText(script, "wait 1");
        Assert.Equal(0, new Script(script, screen, new Loop(screen), stepped: true, services: null).Run());
    }
}
