namespace Tiv.LocalWorld.Game;

/// <summary>The one clock that players are told: whole seconds.</summary>
internal static class ServerClock
{
    /// <summary>Each world has a thread, and so a clock, of its own.</summary>
    [ThreadStatic] private static double s_ahead;

    [ThreadStatic] private static long s_set;

    public static long Now => s_set != 0 ? s_set : DateTimeOffset.UtcNow.ToUnixTimeSeconds() + (long)s_ahead;

    /// <summary>A world that runs faster than real time is ahead of it, and so are its players.</summary>
    public static void Advance(double seconds) => s_ahead += seconds;

    /// <summary>From now on real time doesn't count.</summary>
    public static void Set(long now) => s_set = now;
}
