namespace Tiv;

/// <summary>What the wars have in common.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>A fight on such a map begins at that server time.</summary>
    public Signal<(EMapType War, long Start)> WarCountdown { get; } = new();

    /// <summary>What a war's messages say to everybody: over the field and in the chat.</summary>
    public Signal<string> WarAnnounced { get; } = new();

    private void ReadCountdown(long serverTime, long start, EMapType war)
    {
        GameTimer.HearServerTime(serverTime);
        WarCountdown.Raise((war, start));
    }

    /// <summary>A state that doesn't exist, and a time before all times, come from servers that have nothing to announce.</summary>
    private static (T State, long Time) ReadWarState<T>(int state, long time) where T : struct, Enum
    {
        return Enum.IsDefined(typeof(T), state) ? ((T)(object)state, Math.Max(0, time)) : default;
    }

    /// <summary>Whoever has won a round has to come again at once.</summary>
    /// <param name="opens">The doors of the next one open; otherwise the war is over.</param>
    private static void CallWinners(CNetData.League war, bool opens)
    {
        if (opens && war.GoesOn)
        {
            ChattingHelper.Announce(CLocalization.GetValue("Text_League_GoesOn"), CNotice.NewsTime, kind: Kind.Warning, stillTrue: CNotice.WhileFresh());
        }
        war.GoesOn = false;
    }

    private void Announce(string text)
    {
        WarAnnounced.Raise(text);
        ChattingHelper.SystemChat(text);
    }

    /// <summary>Known, and of no use here.</summary>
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
