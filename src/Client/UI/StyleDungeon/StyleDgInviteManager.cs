namespace Tiv;

/// <summary>Nobody is invited over and over.</summary>
internal static class StyleDgInviteManager
{
    private const double INVITE_DELAY_SECOND = 10;
    private static readonly Dictionary<uint, double> s_times = [];

    public static void SetInviteTime(uint player) => s_times[player] = Clock.RealNow;
    public static bool CanInvite(uint player) => !s_times.TryGetValue(player, out double time) || Clock.RealNow > time + INVITE_DELAY_SECOND;
    public static void ClearInviteTime() => s_times.Clear();
}
