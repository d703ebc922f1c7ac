namespace Tiv.LocalWorld.Game;

/// <summary>The server's clock, in whole seconds. All times sent to players come from here.</summary>
internal static class ServerClock
{
    /// <summary>Each world has its own thread, and therefore its own clock.</summary>
    [ThreadStatic] private static long s_set;

    public static long Now => s_set != 0 ? s_set : DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    /// <summary>Sets a fixed time; the real one no longer counts.</summary>
    public static void Set(long now) => s_set = now;
}
