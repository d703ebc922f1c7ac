using Tiv.Desktop;
using Tiv.Engine;

namespace Tiv;

/// <summary>A script that can't fail would find nothing.</summary>
public class JudgeTests
{
    [Fact]
    public async Task WhoeverWaitsInVainFails() =>
        Assert.Contains("did not come true", (await Program.Run("in_vain.txt")).Errors, StringComparison.Ordinal);

    /// <summary>The game isn't running, so there is nothing to read.</summary>
    [Theory]
    [InlineData("legible\nlegible names 1")] // at least one
    [InlineData("legible\nlegible overlaid -1")] // fewer than none
    public void LimitsAreKept(string lines)
    {
        Environment.CurrentDirectory = AppContext.BaseDirectory; // a picture of the failure is left there
        string script = Path.GetFullPath("judged.txt");
        File.WriteAllText(script, lines);
        using var screen = new Screen("", 320, 180, headless: true);
        Assert.Equal(1, new Script(script, screen, new Loop(screen), stepped: true, services: null).Run());
    }
}
