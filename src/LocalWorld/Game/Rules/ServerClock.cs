namespace Tiv.LocalWorld.Game;

/// <summary>The one clock that players are told: whole seconds.</summary>
internal static class ServerClock
{
    /// <summary>Each world has a thread, and so a clock, of its own.</summary>
    [ThreadStatic] private static double s_ahead;

    public static long Now => DateTimeOffset.UtcNow.ToUnixTimeSeconds() + (long)s_ahead;

    /// <summary>A world that runs faster than real time is ahead of it, and so are its players.</summary>
    public static void Advance(double seconds) => s_ahead += seconds;
}
