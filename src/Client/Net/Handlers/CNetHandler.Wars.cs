namespace Tiv;

/// <summary>What the wars have in common.</summary>
internal sealed partial class CNetHandler
{
    private const int LastPage = 1;

    /// <summary>Lists of which the last page hasn't come.</summary>
    private readonly HashSet<int> _openLists = [];

    /// <summary>A fight on such a map begins at that server time.</summary>
    public Signal<(EMapType War, long Start)> WarCountdown { get; } = new();

    /// <summary>What a war's messages say to everybody: over the field and in the chat.</summary>
    public Signal<string> WarAnnounced { get; } = new();

    /// <summary>A request that names my character first.</summary>
    private void SendMine(int id, params ReadOnlySpan<int> values) => SendNumbers(id, [(int)NetData.MyPlayerID, .. values]);

    private void SendNumbers(int id, params ReadOnlySpan<int> values)
    {
        CNetMsg msg = FreeSendMsg(id);
        foreach (int value in values)
        {
            msg.Add(value);
        }
        Send(msg);
    }

    /// <summary>Appends a page; the one after a last page begins the list anew, so that two quick requests don't double it.</summary>
    private void ReadPage<T>(CNetMsg msg, List<T> list, bool last) where T : IWireRecord, new() => ReadPage(msg, list, last, msg.GetInt());

    private void ReadPage<T>(CNetMsg msg, List<T> list, bool last, int count) where T : IWireRecord, new()
    {
        if (_openLists.Add(msg.MsgID))
        {
            list.Clear();
        }
        msg.GetRecords(count, list);
        if (last)
        {
            _openLists.Remove(msg.MsgID);
        }
    }

    private void ReadCountdown(CNetMsg msg, EMapType war)
    {
        GameTimer.SetServerTime(msg.GetLong());
        WarCountdown.Raise((war, msg.GetLong()));
    }

    /// <summary>A state that doesn't exist, and a time before all times, come from servers that have nothing to announce.</summary>
    private static (T State, long Time) ReadWarState<T>(CNetMsg msg) where T : struct, Enum
    {
        (int state, long time) = (msg.GetInt(), msg.GetLong());
        return Enum.IsDefined(typeof(T), state) ? ((T)(object)state, Math.Max(0, time)) : default;
    }

    private void Announce(string text)
    {
        WarAnnounced.Raise(text);
        ChattingHelper.SystemChat(CUIChatting.EChatType.CT_SYSTEM_DEFAULT, text);
    }

    private static void ShowUrgent(string text)
    {
        CNotice.Show(text, now: true);
        ChattingHelper.SystemChat(CUIChatting.EChatType.CT_SYSTEM_DEFAULT, text);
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
    private void Ignore(CNetMsg msg)
    {
    }
}
