namespace Tiv;

/// <summary>Players have to wait a moment before they can invite the same player again.</summary>
internal sealed class StyleDgInviteManager : Singleton<StyleDgInviteManager>
{
    private const float INVITE_DELAY_SECOND = 10;
    private readonly Dictionary<uint, Pause> _invited = [];

    public static void SetInviteTime(uint player)
    {
        s_Instance._invited.TryAdd(player, new Pause(INVITE_DELAY_SECOND));
        s_Instance._invited[player].Begin();
    }

    public static bool CanInvite(uint player) => !s_Instance._invited.TryGetValue(player, out Pause? invited) || !invited.Runs;
    public static void ClearInviteTime() => s_Instance._invited.Clear();
}
