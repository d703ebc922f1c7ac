namespace Tiv;

/// <summary>Rules for maps on which several worlds meet in teams.</summary>
internal static class CUICrossWorldManager
{
    public const uint CROSSWORLD_LOBBY_MAP = 50901;
    public const uint CROSSWORLD_2NDFLOOR_MAP = 50903;

    public static Color GetCrossWorldNameColor(int team) => team switch
    {
        31 => CGameUtility.GetPlayerAlignmentColor(EPlayerAlignment.PA_ORDERLY),
        32 => CGameUtility.GetPlayerAlignmentColor(EPlayerAlignment.PA_DECIMATOR),
        33 => CGameUtility.GetPlayerAlignmentColor(EPlayerAlignment.PA_LAW_ABIDING),
        _ => Color.White,
    };

    public static bool IsSameTeamInCrossWorld(uint playerId) =>
        CActorMyPlayer.HasInstance
        && CResManager.s_Instance.FindPlayer(playerId) is { } player
        && player.m_nTeam == CActorMyPlayer.s_Instance.m_nTeam;

    /// <summary>Kind of zone that is shown for the landing, which uses the rules of its upper floor. None for all other maps, which show their own.</summary>
    public static EZoneType GetChangeZoneTypeCrossWorldUI(uint mapIndex) =>
        mapIndex == CROSSWORLD_LOBBY_MAP && CGameTable.MapData.IsKey(CROSSWORLD_2NDFLOOR_MAP)
            ? CGameTable.MapData.GetValue(CROSSWORLD_2NDFLOOR_MAP).Zone_Type
            : EZoneType.ZT_NONE;
}
