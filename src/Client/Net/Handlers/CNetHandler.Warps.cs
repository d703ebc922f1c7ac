namespace Tiv;

/// <summary>Journeys that cost something. The server takes the price and decides whether the player may go.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>Raised when the journey has ended on the same map. Windows then close.</summary>
    public Signal WarpedHere { get; } = new();
    public Signal<Protocol.ErrorCode> WarpRefused { get; } = new();

    /// <summary>True while the server decides about a journey. No other can begin meanwhile.</summary>
    public bool IsPayingForWay => IsAsked(Protocol.CS_ZONE_WARP_COST_REQ) || IsAsked(Protocol.CS_ZONE_FREE_WARP_COST_REQ)
        || IsAsked(Protocol.CS_ZONE_COLOSSEUM_WARP_COST_REQ) || IsAsked(Protocol.CS_ZONE_SIEGEWARFARE_WARP_COST_REQ);

    public bool cs_zone_warp_cost_req(uint nWarpIndex) => CanWarp(nWarpIndex) && SendWarp(CS_ZONE_WARP_COST_REQ(nWarpIndex));

    public bool cs_zone_colosseum_warp_cost_req(uint nWarpIndex) =>
        CGameTable.WarpData.GetValue(nWarpIndex)?.MapID != MapID && CanWarp(nWarpIndex)
        && SendWarp(CS_ZONE_COLOSSEUM_WARP_COST_REQ(nWarpIndex));

    /// <summary>Only for places on the map of a battle.</summary>
    public bool cs_zone_siegewarfare_warp_cost_req(uint nWarpIndex) => CMapManager.HasInstance
        && CGameTable.WarpData.GetValue(nWarpIndex)?.MapID == CMapManager.s_Instance.MapID
        && CGameTable.MapDataBattle.IsKey(CMapManager.s_Instance.MapID)
        && CanWarp(nWarpIndex) && SendWarp(CS_ZONE_SIEGEWARFARE_WARP_COST_REQ(nWarpIndex));

    /// <param name="nBatchIndex">The person or object that brings the player there.</param>
    public bool cs_zone_free_warp_cost_req(uint nWarpIndex, uint nBatchIndex)
    {
        if (CGameTable.WarpData.GetValue(nWarpIndex) == null || !CGameUtility.IsPosibleWarp(true))
        {
            return false;
        }
        return SendWarp(CS_ZONE_FREE_WARP_COST_REQ(nWarpIndex, nBatchIndex));
    }

    public bool cs_zone_teleport_cost_req(uint nWarpIndex)
    {
        Ask(CS_ZONE_TELEPORT_COST_REQ(nWarpIndex));
        return true;
    }

    private static bool CanWarp(uint warp) =>
        CGameTable.WarpData.GetValue(warp) != null && CGameUtility.IsPosibleWarp(false) && CGameUtility.MapJoinCheck(warp, 0);

    /// <summary>Sends the request and blocks all buttons, so that the player can't pay for a second journey.</summary>
    private bool SendWarp(CNetMsg request)
    {
        StandStill();
        SendAndWait(request);
        return true;
    }

    private static void StandStill()
    {
        if (CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.ResetControl(resetAttackTarget: true);
        }
    }

    [Answer(Protocol.SC_ZONE_WARP_COST_ACK)]
    private void sc_zone_warp_cost_ack(Protocol.ErrorCode result, uint index, uint unused, uint unused2) => ReadWarp(result, index);

    [Answer(Protocol.SC_ZONE_FREE_WARP_COST_ACK)]
    private void sc_zone_free_warp_cost_ack(Protocol.ErrorCode result, uint index, uint unused, uint unused2) => ReadWarp(result, index);

    [Answer(Protocol.SC_ZONE_COLOSSEUM_WARP_COST_ACK)]
    private void sc_zone_colosseum_warp_cost_ack(Protocol.ErrorCode result, uint index, uint unused, uint unused2) =>
        ReadWarp(result, index);

    [Answer(Protocol.SC_ZONE_SIEGEWARFARE_WARP_COST_ACK)]
    private void sc_zone_siegewarfare_warp_cost_ack(Protocol.ErrorCode result, uint index, uint unused, uint unused2) =>
        ReadWarp(result, index);

    [Answer(Protocol.SC_ZONE_TELEPORT_COST_ACK)]
    private void sc_zone_teleport_cost_ack(Protocol.ErrorCode result, uint unused, uint unused2, uint unused3) => TellFailure(result);

    private void ReadWarp(Protocol.ErrorCode result, uint index)
    {
        TellFailure(result);
        if (result != 0)
        {
            WarpRefused.Raise(result);
        }
        else if (CGameTable.WarpData.GetValue(index) is { } warp)
        {
            if (warp.MapID == MapID)
            {
                HuntOn(warp.MapID, MapChart.Of(warp.MapID)?.Arrival(warp.PortalIndex) ?? MyPosition);
                CResManager.s_Instance.LeaveDropitems();
                WarpedHere.Raise();
            }
            else
            {
                EnterZone(Travel.Order, warp.MapID, (int)warp.PortalIndex); // an order, as the player has paid for it
            }
        }
    }
}
