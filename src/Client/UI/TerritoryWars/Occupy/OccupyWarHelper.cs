using static Tiv.CNetData;

namespace Tiv;

/// <summary>Rules and pictures that all windows of the war for the islets share.</summary>
internal static class OccupyWarHelper
{
    private static CNetData Data => CNetData.s_Instance;

    /// <summary>The islets, in the order of their map numbers.</summary>
    public static IEnumerable<CGameTable.SMapData> GetOccupyMapDatas() =>
        CGameTable.MapData.GetMapIndexList(EMapType.MT_OCCUPY_FIELD).Order().Select(CGameTable.MapData.GetValue);

    /// <summary>The server time at which the present phase ends; null if there is no war.</summary>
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

    /// <summary>True if the player takes part. The list of all players may not have come yet, so the player's own entry is checked, too.</summary>
    public static bool IsJoinedCurrentCharacter() => HasRequestedCurCharacter() || Data.OccupyWar.IsSameWorldAsMe(Data.MyPlayerID);

    /// <summary>True if this character has signed up, and not another one of the account.</summary>
    public static bool HasRequestedCurCharacter() => (uint?)Data.OccupyWar.m_stMyReqInfo.Value?.m_nPlayerID == Data.MyPlayerID;

    /// <summary>The icon of a side; 0 is the first of the four.</summary>
    public static Sprite? GetOccupyTeamSprite(int team) => team is >= 0 and < GameDefine.OccupyWarConst.MAX_OCCUPY_TEAM_COUNT
        ? CSpriteAtlas.GetIconSprite($"UI_DomainWar_Icon_Team{team + 1:D2}")
        : null;

    /// <summary>The icon of a grade. 1 is the best; 0 means no grade.</summary>
    public static Sprite? GetOccupyGradeSprite(int grade) => grade < 1 ? null : CSpriteAtlas.GetIconSprite($"UI_Occupy_Rank_{grade:D2}");

    /// <summary>The sides that take part, the best first. Sides with equal scores stay in their order.</summary>
    public static IEnumerable<(int Team, stOccupyTeam Side)> BestFirst(IEnumerable<stOccupyTeam> sides) =>
        sides
            .Select(static (side, team) => (team, side))
            .Where(static entry => entry.side.m_nWorldID > 0)
            .OrderByDescending(static entry => entry.side.m_lScore);

    /// <summary>The rank and score of the player's world on an islet after the war; -1 if it wasn't there.</summary>
    public static (int Rank, long Score) Place(stOccupyTeam[] sides, uint world)
    {
        int mine = Array.FindIndex(sides, side => (uint)side.m_nWorldID == world);
        return mine < 0
            ? (-1, -1)
            : (1 + sides.Count(side => side.m_nWorldID > 0 && side.m_lScore > sides[mine].m_lScore), sides[mine].m_lScore);
    }

    public static bool HasReward(CGameTable.SOccupyGradeReward row) =>
        row is { RankingReward_Type: > 0, RankingReward_Conut: > 0 }
        || GetOccupyMapDatas().Any(map => IsletRewards.GetWinningItem(row, map.Index).itemId != 0);
}
