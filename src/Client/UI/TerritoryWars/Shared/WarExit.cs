namespace Tiv;

/// <summary>Takes the player away from the map of a war. The request is repeated until the server lets them go, so that nobody is left behind.</summary>
internal static class WarExit
{
    private const uint Town = 4;

    /// <summary>Has to be called in every frame from the moment when the player leaves. The window stays open until the next map closes it.</summary>
    public static void Go(CNetData.TeamBattleResult result)
    {
        if (!GameTimer.NextSecond() || CNetHandler.s_Instance.ZoneSelecting)
        {
            return;
        }
        (uint map, int portal) = result.m_nMoveForceMapIndex != 0
            ? (result.m_nMoveForceMapIndex, result.m_nMoveForcePortalIndex)
            : (Town, 0);
        CNetHandler.s_Instance.EnterZone(Travel.Order, map, portal);
    }
}
