namespace Tiv;

/// <summary>The way off a war map. It is asked for again until the server lets the player go, so nobody stays behind or in the dark.</summary>
internal static class WarExit
{
    private const uint Town = 4;

    /// <summary>Once a frame, from the moment the player is to leave. The window stays until the next map closes it.</summary>
    public static void Go(CNetData.TeamBattleResult result)
    {
        if (!GameTimer.NextSecond() || CNetHandler.s_Instance.ZoneSelecting)
        {
            return;
        }
        (uint map, int portal) = result.m_nMoveForceMapIndex != 0 ? (result.m_nMoveForceMapIndex, result.m_nMoveForcePortalIndex) : (Town, 0);
        CNetHandler.s_Instance.EnterZone(Travel.Order, map, portal);
    }
}
