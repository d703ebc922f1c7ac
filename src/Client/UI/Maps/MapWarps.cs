using static Tiv.EOccupyWarState;

namespace Tiv;

/// <summary>The journeys that maps offer, and when the war for the islets closes them.</summary>
internal static class MapWarps
{
    /// <summary>All journeys of one kind, in the order of the table. They are numbered here, so that all maps show the same numbers.</summary>
    public static List<CGameTable.SWarpData> All(EWorldMapKind kind)
    {
        CGameTable.SWarpData[] shown = [.. CGameTable.WarpData.GetKeyList()
            .Order()
            .Select(CGameTable.WarpData.GetValue)
            .OfType<CGameTable.SWarpData>()
            .Where(warp => warp.ShowList == EMapShowListType.ST_LOCAL_MAP
                && warp.WorldMapKind == kind
                && (kind == EWorldMapKind.Normal || IsOpenInWar(warp)))];
        for (int at = 0; at < shown.Length; at++)
        {
            shown[at].m_nNumber = at + 1;
        }
        return [.. shown];
    }

    /// <summary>Key of the reason why the war closes a journey; empty if it is open.</summary>
    public static string WarRefusal(EOccupyWarState state, EMapType here, EMapType there) => (state, here, there) switch
    {
        (STATE_WAR_END, _, _) => "",
        (_, EMapType.MT_OCCUPY_FIELD, _) => "Msg_OccupyWar_MoveFail_Started",
        (STATE_WAR_REQUEST, _, EMapType.MT_OCCUPY_TOWN) => "Msg_OccupyWar_MoveFail_NotReady",
        (STATE_WAR_STARTED, EMapType.MT_OCCUPY_TOWN, EMapType.MT_OCCUPY_FIELD) => "Msg_OccupyWar_MoveFail_useNPC",
        (STATE_WAR_STARTED, _, EMapType.MT_OCCUPY_FIELD) => "Msg_OccupyWar_MoveFail_Started",
        (STATE_WAR_READY, EMapType.MT_OCCUPY_TOWN, EMapType.MT_OCCUPY_FIELD) => "Msg_OccupyWar_MoveFail_NotStart",
        (STATE_WAR_READY, _, EMapType.MT_OCCUPY_FIELD) => "Msg_OccupyWar_MoveFail_Ready",
        (STATE_WAR_REQUEST, _, EMapType.MT_OCCUPY_FIELD) => "Msg_OccupyWar_MoveFail_Request",
        _ => "",
    };

    /// <summary>Whether the journey is offered now. Some exist only during the war, others only outside of it.</summary>
    private static bool IsOpenInWar(CGameTable.SWarpData warp) =>
        CGameTable.MapData.GetValue(warp.MapID).Cross_World != (CNetData.s_Instance.OccupyWar.m_eState.Value == STATE_WAR_END ? 1 : 0);
}
