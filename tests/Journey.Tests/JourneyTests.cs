using System.Diagnostics;

namespace Tiv;

/// <summary>The program as players start it, only without a window and with written input.</summary>
public class JourneyTests
{
    /// <summary>The journey takes seconds; the first time all content is built before.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(5);

    [Theory]
    [InlineData("first_day.txt")]
    [InlineData("all_windows.txt", "--character", "guest")]
    public async Task TheGameCanBePlayed(string script, params string[] more)
    {
        string here = AppContext.BaseDirectory;
        string data = Path.GetFullPath(Path.Combine(here, "../../../player"));
        Directory.CreateDirectory(data);
        foreach (string file in Directory.GetFiles(data))
        {
            File.Delete(file); // a new player; the finished content stays
        }
        var start = new ProcessStartInfo(Path.Combine(here, OperatingSystem.IsWindows() ? "tiv.exe" : "tiv"),
            ["--headless", "--step", "--data", data, "--run", Path.Combine(here, script), .. more])
        {
            RedirectStandardError = true,
            RedirectStandardOutput = true,
            WorkingDirectory = here,
        };
        using Process game = Process.Start(start)!;
        try
        {
            using var time = new CancellationTokenSource(Patience);
            Task<string> output = game.StandardOutput.ReadToEndAsync(time.Token);
            string errors = await game.StandardError.ReadToEndAsync(time.Token) + await output;
            await game.WaitForExitAsync(time.Token);
            Assert.True(game.ExitCode == 0, errors);
            Assert.DoesNotContain("Error:", errors, StringComparison.Ordinal);
            Assert.DoesNotContain("Nobody answers", errors, StringComparison.Ordinal);
        }
        finally
        {
            if (!game.HasExited)
            {
                game.Kill();
            }
        }
    }
}
