namespace Tiv.LocalWorld.Game;

/// <summary>The one clock that players are told: whole seconds.</summary>
internal static class ServerClock
{
    /// <summary>Each world has a thread, and so a clock, of its own.</summary>
    [ThreadStatic] private static long s_set;

    public static long Now => s_set != 0 ? s_set : DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    /// <summary>From now on real time doesn't count.</summary>
    public static void Set(long now) => s_set = now;
}
