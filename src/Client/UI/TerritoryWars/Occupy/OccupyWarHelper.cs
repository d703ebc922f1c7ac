using static Tiv.CNetData;

namespace Tiv;

/// <summary>What all windows of the war over the islets go by.</summary>
internal static class OccupyWarHelper
{
    private static CNetData Data => CNetData.s_Instance;

    /// <summary>The islets, in the order of their numbers.</summary>
    public static IEnumerable<CGameTable.SMapData> GetOccupyMapDatas() => CGameTable.MapData.GetMapIndexList(EMapType.MT_OCCUPY_FIELD).Order().Select(CGameTable.MapData.GetValue);

    /// <summary>Server time at which the present phase ends; null while there is no war.</summary>
    public static long? GetPhaseEnd()
    {
        CGameTable.COccupyWar rules = CGameTable.OccupyWar;
        int? seconds = Data.OccupyWar.m_eState.Value switch
        {
            EOccupyWarState.STATE_WAR_REQUEST => rules.Subscription_Time,
            EOccupyWarState.STATE_WAR_READY => rules.PlayWait_Time,
            EOccupyWarState.STATE_WAR_STARTED => rules.Play_Time,
            _ => null,
        };
        return GameTimer.DateTimeToUnixTime(Data.OccupyWar.m_dateServerEvent) + seconds;
    }

    public static bool IsMyWorld(int world) => (uint)world == CNetHandler.s_Instance.m_nWorldIndex;

    /// <summary>The list of all may not be here yet.</summary>
    public static bool IsJoinedCurrentCharacter() => HasRequestedCurCharacter() || Data.OccupyWar.IsSameWorldAsMe(Data.MyPlayerID);

    /// <summary>Another character of the account may have signed up.</summary>
    public static bool HasRequestedCurCharacter() => (uint?)Data.OccupyWar.m_stMyReqInfo.Value?.m_nPlayerID == Data.MyPlayerID;

    /// <summary>The sign of a side by its place among the four, from 0.</summary>
    public static Sprite? GetOccupyTeamSprite(int team) => team is >= 0 and < GameDefine.OccupyWarConst.MAX_OCCUPY_TEAM_COUNT
        ? CSpriteAtlas.GetIconSprite($"UI_DomainWar_Icon_Team{team + 1:D2}")
        : null;

    /// <summary>1 is the best; 0 means none.</summary>
    public static Sprite? GetOccupyGradeSprite(int grade) => grade < 1 ? null : CSpriteAtlas.GetIconSprite($"UI_Occupy_Rank_{grade:D2}");

    /// <summary>Sides that are there, the best first and of equals the one that stands first.</summary>
    public static IEnumerable<(int Team, stOccupyTeam Side)> BestFirst(IEnumerable<stOccupyTeam> sides) =>
        sides.Select(static (side, team) => (team, side)).Where(static entry => entry.side.m_nWorldID > 0).OrderByDescending(static entry => entry.side.m_lScore);

    /// <summary>The player's world on an islet that is no longer fought for; without a score it wasn't there.</summary>
    public static (int Rank, long Score) Place(stOccupyTeam[] sides, uint world)
    {
        int mine = Array.FindIndex(sides, side => (uint)side.m_nWorldID == world);
        return mine < 0 ? (-1, -1) : (1 + sides.Count(side => side.m_nWorldID > 0 && side.m_lScore > sides[mine].m_lScore), sides[mine].m_lScore);
    }

    public static bool HasReward(CGameTable.SOccupyGradeReward row) =>
        row is { RankingReward_Type: > 0, RankingReward_Conut: > 0 } || GetOccupyMapDatas().Any(map => IsletRewards.GetWinningItem(row, map.Index).itemId != 0);
}
