/*
 * Handles the result of a map and the warnings before a random warp. A result goes through
 * sc_zone_clear_ack, which stores end times for some map types before it raises ZoneCleared, or
 * passes a loss on to TellLost. For warps, at most one routine is kept in _warpWarning; it checks
 * the clock each second and shows each warning once.
 */
using System.Collections;

namespace Tiv;

/// <summary>Events of a map: it is won, lost, or about to send players elsewhere.</summary>
internal sealed partial class CNetHandler
{
    private const int SendsElsewhere = 1;

    /// <summary>
    /// Must stay sorted from the shortest time to the longest: Warn takes the first entry that fits
    /// and uses its position to tell what has been shown.
    /// </summary>
    private static readonly (double Seconds, string Text)[] s_warpWarnings =
        [(60, "Text_Warning_1Min_Warp"), (180, "Text_Warning_3Min_Warp"), (300, "Text_Warning_5Min_Warp")];

    private Routine? _warpWarning;

    /// <summary>Raised when a dungeon is won or a floor of the tower is lost.</summary>
    public Signal<ZoneClear> ZoneCleared { get; } = new();

    /// <summary>Raised when the merchant who trades for points has appeared.</summary>
    public Signal PointShopOpened { get; } = new();

    public readonly record struct ZoneClear(uint Map, bool Won, uint Exp = 0,
        uint Gold = 0, int GuildExp = 0, int GuildCoin = 0, int SecondsLeft = 0);

    /// <summary>Warns the player before the next random warp; replaces an earlier time.</summary>
    public void SetRandomWarpWarningTime(DateTime next)
    {
        // Stops the earlier routine first; otherwise both would run and warn for different times.
        ClearRandomWarpTimeEvent();
        _warpWarning = StartRoutine(Warn(next));
    }

    public void ClearRandomWarpTimeEvent()
    {
        StopRoutine(_warpWarning);
        _warpWarning = null;
    }

    [Answer(Protocol.SC_ZONE_CLEAR_ACK)]
    private void sc_zone_clear_ack(Protocol.ErrorCode result, uint map, uint unused, uint unused2,
        uint unused3, uint exp, uint gold, int guildExp, int guildCoin, int secondsLeft)
    {
        var clear = new ZoneClear(map, result == 0, exp, gold, guildExp, guildCoin, secondsLeft);
        // A map without a row counts as MT_NONE, so it gets no special treatment below but is
        // still reported.
        EMapType type = CGameTable.MapData.TryGet(map, out var row) ? row.MapType : EMapType.MT_NONE;
        if (result != 0)
        {
            TellLost(result, map, type);
            return;
        }
        if (type == EMapType.MT_GUILDRAID_DUNGEON)
        {
            CNotice.Show(CLocalization.GetValue("Text_SucessGuildRaid"));
            NetData.m_dicGuildRaidState[(int)map] = CNetData.EGuildRaidStateType.RST_Clear;
            // The server sends seconds left, which are stored as a point in server time: 30
            // seconds at time 1000 gives 1030.
            NetData.m_dicProcessingGuildRaidRemainTime[(int)map] = GameTimer.GetServerTime() + clear.SecondsLeft;
        }
        else if (type == EMapType.MT_STYLE_DUNGEON)
        {
            NetData.StyleDungeonData.m_lMyStyleDungeonStopTime = GameTimer.GetServerTime() + clear.SecondsLeft;
        }
        else if (type == EMapType.MT_TOWER_OF_CHALLENGE)
        {
            cs_player_challenge_tower_req();
        }
        ZoneCleared.Raise(clear);
    }

    private void TellLost(Protocol.ErrorCode result, uint map, EMapType type)
    {
        // The two overtime results have their own texts, whatever the map type. Only then does a
        // lost tower floor raise ZoneCleared, without an error message, and the rest is told as a
        // server error.
        string? reason = result switch
        {
            Protocol.ErrorCode.ERR_GUILDRACE_DUNGEON_OVERTIME => "GuildRace_Dungeon_TimeUp",
            Protocol.ErrorCode.ERR_GUILDRAID_FAIL_OVERTIME => "Text_FailGuildRaid",
            _ => null,
        };
        if (reason != null)
        {
            CNotice.Refuse(CLocalization.GetValue(reason));
        }
        else if (type == EMapType.MT_TOWER_OF_CHALLENGE)
        {
            ZoneCleared.Raise(new ZoneClear(map, Won: false));
        }
        else
        {
            ServerErrorCode(result);
        }
    }

    [Answer(Protocol.SC_RANDOM_TELEPORT_CHANGE)]
    private void sc_random_teleport_change()
    {
        // Only maps whose event type is 1 warp players at intervals; on others the message is
        // ignored.
        if (CGameTable.MapData.TryGet(MapID, out var map) && map is { Map_Event_Type: SendsElsewhere })
        {
            NetData.nextRandomTeleportTime = GameTimer.GetNowDateTime().AddSeconds(map.Map_Event_Interval);
            SetRandomWarpWarningTime(NetData.nextRandomTeleportTime);
        }
    }

    [Answer(Protocol.SC_DUNGEON_CLEAR_SHOP_OPEN_NOTI)]
    private void sc_dungeon_clear_shop_open_noti()
    {
        if (CMapManager.On(EMapType.MT_COLOSSEUM_DUNGEON))
        {
            PointShopOpened.Raise();
        }
    }

    private static IEnumerator Warn(DateTime next)
    {
        // Holds the position of the last warning shown. The array's length means none yet, so that
        // any entry may come first.
        int told = s_warpWarnings.Length;
        for (double left = double.MaxValue; left >= 0;)
        {
            yield return Wait.RealSeconds(1);
            left = (next - GameTimer.GetNowDateTime()).TotalSeconds;
            // With 250 seconds left this finds entry 2 (300), with 170 entry 1, with 50 entry 0,
            // and -1 from 300 upwards. A warning is shown only if the position is lower than told,
            // so a start at 100 seconds shows the 3-minute text and skips the 5-minute one.
            int due = Array.FindIndex(s_warpWarnings, warning => left < warning.Seconds);
            if (due >= 0 && due < told)
            {
                told = due;
                CNotice.Show(CLocalization.GetValue(s_warpWarnings[due].Text), kind: NewsKind.Warning, stillTrue: CNotice.WhileHere());
            }
        }
    }
}
