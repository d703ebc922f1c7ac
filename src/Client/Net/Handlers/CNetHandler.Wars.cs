namespace Tiv;

/// <summary>Messages that several wars have in common.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>Raised when a fight on this kind of map is about to begin, with its server time.</summary>
    public Signal<(EMapType War, long Start)> WarCountdown { get; } = new();

    /// <summary>Raised with a message of a war for all players, shown on the screen and in the chat.</summary>
    public Signal<string> WarAnnounced { get; } = new();

    private void ReadCountdown(long serverTime, long start, EMapType war)
    {
        GameTimer.HearServerTime(serverTime);
        WarCountdown.Raise((war, start));
    }

    /// <summary>Reads a war's state and its time. Unknown states and negative times are sent when there is nothing to announce.</summary>
    private static (T State, long Time) ReadWarState<T>(int state, long time) where T : struct, Enum
    {
        return Enum.IsDefined(typeof(T), state) ? ((T)(object)state, Math.Max(0, time)) : default;
    }

    private void Announce(string text)
    {
        WarAnnounced.Raise(text);
        ChattingHelper.SystemChat(text);
    }

    /// <summary>Messages that this client doesn't need.</summary>
    [Answer(Protocol.SC_GUILD_RACE_DUNGEON_ZONE_INFO_ACK)]
    [Answer(Protocol.SC_MONARCH_WAR_ROOT_STATE_NOTI)]
    [Answer(Protocol.SC_WORLD_SIEGE_WAR_JOIN_GUILD_INFO_NOTI)]
    [Answer(Protocol.SC_GUILD_DOMAIN_BID_ACK)]
    [Answer(Protocol.SC_SIEGEWARFARE_WAR_KICKOUT_GUILD_ACK)]
    [Answer(Protocol.SC_GUILD_SIEGEWARFARE_SIMPLE_LIST_ACK)]
    [Answer(Protocol.SC_GUILD_RACE_TIER_MARK_CLEAR_ACK)]
    [Answer(Protocol.SC_GUILD_AGIT_RESET_ACK)]
    [Answer(Protocol.SC_DOMAIN_CURRENT_GUILD_BID_CNT_ACK)]
    private void Ignore()
    {
    }
}
