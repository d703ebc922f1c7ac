namespace Tiv.LocalWorld.Game;

/// <summary>The one clock that players are told: whole seconds.</summary>
internal static class ServerClock
{
    private static readonly DateTimeOffset s_start = DateTimeOffset.UtcNow;

    /// <summary>How much faster than usual it runs: who plays fast has to see the end of each phase when it comes.</summary>
    public static int Pace { get; set; } = 1;

    public static long Now => (s_start + (DateTimeOffset.UtcNow - s_start) * Pace).ToUnixTimeSeconds();
}
