namespace Tiv.LocalWorld.Game;

/// <summary>The one clock that players are told: whole seconds.</summary>
internal static class ServerClock
{
    public static long Now => DateTimeOffset.UtcNow.ToUnixTimeSeconds();
}
