/*
 * Makes sure that scripts can fail: each case writes a tiny script, plays it with Program.Run and
 * expects exit code 1 and the reason in the output.
 */
namespace Tiv;

/// <summary>A script that can't fail would find nothing.</summary>
public class JudgeTests
{
    [Theory]
    [InlineData("in_vain", "until NoSuchPart")]
    [InlineData("too_few", "legible\nlegible names 1")] // nobody is there yet
    [InlineData("too_many", "legible\nlegible overlaid -1")]
    public async Task AScriptFailsWhereItsLineDoesNotComeTrue(string name, string lines)
    {
        // Run looks for scripts in this folder.
        await File.WriteAllTextAsync(Path.Combine(AppContext.BaseDirectory, $"{name}.txt"), lines, TestContext.Current.CancellationToken);
        (int code, string errors) = await Program.Run($"{name}.txt");
        Assert.Equal(1, code);
        Assert.Contains("did not come true", errors, StringComparison.Ordinal);
    }
}
