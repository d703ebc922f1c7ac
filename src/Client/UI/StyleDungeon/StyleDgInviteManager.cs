namespace Tiv;

/// <summary>Players have to wait a moment before they can invite the same player again.</summary>
internal sealed class StyleDgInviteManager : Singleton<StyleDgInviteManager>
{
    private const double INVITE_DELAY_SECOND = 10;
    private readonly Dictionary<uint, double> _times = [];

    public static void SetInviteTime(uint player) => s_Instance._times[player] = Clock.RealNow;
    public static bool CanInvite(uint player) =>
        !s_Instance._times.TryGetValue(player, out double time) || Clock.RealNow > time + INVITE_DELAY_SECOND;
    public static void ClearInviteTime() => s_Instance._times.Clear();
}
