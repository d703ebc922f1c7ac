namespace Tiv;

/// <summary>The order of possible targets.</summary>
internal static partial class CGameUtility
{
    /// <summary>
    /// Ranks monsters for automatic fighting, the lowest first: near ones before distant ones, then by the player's preferences,
    /// then by distance. Bosses come last, as they are too strong for automatic hunting.
    /// </summary>
    public static (bool IsLater, int Disregard, float Away) Rank(CActorMonster monster) =>
        (!IsNear(monster.Node.Position) || monster.MonsterType == EMonsterType.MT_BOSS,
            -Preference(monster.m_nTableIndex), Away(monster.Node.Position));

    /// <summary>The player's preference for a kind of creature, from the options; the least for bosses.</summary>
    public static int Preference(uint creature)
    {
        if (!CGameTable.MonsterData.TryGet(creature, out var row) || row.Grade == EMonsterType.MT_BOSS)
        {
            return -1;
        }
        return (COption.AttackMonstersFirstSearch && row.Tendency ? 4 : 0)
            + (COption.QuestFirsetSearch && CQuestManager.Present?.GetQustMonsterIndexOfObject(creature) is > 0 ? 2 : 0)
            + (COption.MissionFirsetSearch && CNetData.s_Instance.m_listGuildMissionData.ContainsKey(creature) ? 1 : 0);
    }

    public static bool IsNear(Vector3 place) =>
        CActorMyPlayer.HasInstance && Vector3.Distance(place, CActorMyPlayer.s_Instance.Node.Position) <= c_fSearchNearness;

    /// <summary>Sorts by the length of the way, which matters in a maze.</summary>
    public static int SortObjectByPathDistance(CObjectBase a, CObjectBase b) => Away(a.Node.Position).CompareTo(Away(b.Node.Position));

    private static float Away(Vector3 place) =>
        CActorMyPlayer.HasInstance && CMapManager.HasInstance && CMapManager.s_Instance.IsMazeMap
            ? CalculatePathDistance(CActorMyPlayer.s_Instance.Node.Position, place)
        : CMainCamera.HasInstance ? CMainCamera.s_Instance.GetCameraTargetDist(place)
        : 0;

    /// <summary>Sorts by the distance from the point that the camera looks at.</summary>
    public static int SortObjectByDistance(CObjectBase a, CObjectBase b) => SortByDistance(a.Node.Position, b.Node.Position);

    public static int SortByDistance(Vector3 a, Vector3 b) =>
        CMainCamera.HasInstance
            ? CMainCamera.s_Instance.GetCameraTargetDist(a).CompareTo(CMainCamera.s_Instance.GetCameraTargetDist(b))
            : 0;
}
