using System.Diagnostics;

namespace Tiv;

/// <summary>Each script has a class of its own, because classes run in parallel.</summary>
public class FirstDayTests
{
    [Fact]
    public Task ANewPlayerComesFarOnTheFirstDay() => Program.Play("first_day.txt");
}

/// <summary>See <see cref="FirstDayTests"/>.</summary>
public class AllWindowsTests
{
    [Fact]
    public Task EveryWindowCanBeUsedAndLeft() => Program.Play("all_windows.txt", "--character", "guest");
}

/// <summary>See <see cref="FirstDayTests"/>.</summary>
public class SquareTests
{
    [Fact]
    public Task NamesAreReadOnTheSquareAndStandStill() => Program.Play("square.txt", "--character", "owner");
}

/// <summary>See <see cref="FirstDayTests"/>.</summary>
public class QuickHandsTests
{
    [Fact]
    public Task NothingIsPaidForThatWasNotRead() => Program.Play("quick_hands.txt", "--character", "collector");
}

/// <summary>See <see cref="FirstDayTests"/>.</summary>
public class TirelessTests
{
    [Fact]
    public Task WhateverComesToHandBreaksNothing() => Program.Play("tireless.txt", "--character", "smith");
}

/// <summary>See <see cref="FirstDayTests"/>.</summary>
public class HuntingPlanTests
{
    [Fact]
    public Task APlanBuysPotionsOnTheWay() => Program.Play("hunting_plan.txt", "--character", "walker");

    [Fact]
    public Task APlanPaysOnceForAFullGround() => Program.Play("full_ground.txt", "--character", "guest");

    [Fact]
    public Task APlanLeadsWhoeverSearchesNearbyToTheCreatures() => Program.Play("near_plan.txt", "--character", "keeper");

    [Fact]
    public Task APlanLeavesAloneWhoeverWentElsewhere() => Program.Play("left_alone.txt", "--character", "smith");

    [Fact]
    public Task APlanLeavesAloneWhoeverLeavesTheCounter() => Program.Play("left_counter.txt", "--character", "walker");
}

/// <summary>See <see cref="FirstDayTests"/>.</summary>
public class BossTests
{
    [Fact]
    public Task WhoeverHasBeatenABossStandsAtHome() => Program.Play("boss_beaten.txt", "--character", "keeper");
}

/// <summary>See <see cref="FirstDayTests"/>.</summary>
public class TrueWindowsTests
{
    [Fact]
    public Task OpenWindowsSayWhatIsTrue() => Program.Play("true_windows.txt", "--character", "collector");
}

/// <summary>See <see cref="FirstDayTests"/>.</summary>
public class KeptPromisesTests
{
    [Fact]
    public Task DotsLeadSomewhereAndSwitchesGoBack() => Program.Play("kept_promises.txt", "--character", "captain");
}

/// <summary>See <see cref="FirstDayTests"/>.</summary>
public class LostFusionTests
{
    [Fact]
    public Task AFusionWhoseAnswerWasLostStillOffersOneMore() => Program.Play("lost_fusion.txt", "--character", "collector");
}

/// <summary>See <see cref="FirstDayTests"/>.</summary>
public class LostOfferTests
{
    [Fact]
    public Task AnOfferWhoseAnswerWasLostCanBeWithdrawn() => Program.Play("lost_offer.txt", "--character", "porter");
}

/// <summary>See <see cref="FirstDayTests"/>.</summary>
public class HandoverTests
{
    [Fact]
    public Task WhoeverHandsOverSignsInAgain() => Program.Play("handover.txt", "--character", "captain");
}

/// <summary>Starts the program as players do, but without a window and with a script as its input.</summary>
internal static class Program
{
    /// <summary>
    /// Highest duration of a script. It usually takes seconds, but the first one also builds all content, and the computer may be
    /// busy. So only a game that never ends reaches it.
    /// </summary>
    private static readonly TimeSpan s_patience = TimeSpan.FromHours(1);

    public static async Task Play(string script, params string[] more)
    {
        (int code, string errors) = await Run(script, more);
        Assert.True(code == 0, errors);
        Assert.DoesNotContain("Error:", errors, StringComparison.Ordinal);
        Assert.DoesNotContain("Nobody answers", errors, StringComparison.Ordinal);
    }

    public static async Task<(int Code, string Errors)> Run(string script, params string[] more)
    {
        string here = AppContext.BaseDirectory;
        string data = Path.GetFullPath(Path.Combine(here, "../../../journeys", Path.GetFileNameWithoutExtension(script)));
        if (Directory.Exists(data))
        {
            Directory.Delete(data, recursive: true); // begins with a new player
        }
        var start = new ProcessStartInfo(Path.Combine(here, OperatingSystem.IsWindows() ? "tiv.exe" : "tiv"),
            // at a time far from the beginning of a new day
            ["--headless", "--step", "--since", "2026-12-02T12:00Z", "--data", data, "--run", Path.Combine(here, script), .. more])
        {
            RedirectStandardError = true,
            RedirectStandardOutput = true,
            WorkingDirectory = here,
        };
        using Process game = Process.Start(start)!;
        try
        {
            using var time = new CancellationTokenSource(s_patience);
            Task<string> output = game.StandardOutput.ReadToEndAsync(time.Token);
            string errors = await game.StandardError.ReadToEndAsync(time.Token) + await output;
            await game.WaitForExitAsync(time.Token);
            return (game.ExitCode, errors);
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
