namespace Tiv;

/// <summary>Who comes first when a target is looked for.</summary>
internal static partial class CGameUtility
{
    /// <summary>Automatic fighting takes the least: of those near whom the player prefers, then the nearest; farther off likewise. Nobody runs past everything near.</summary>
    public static (bool IsFar, int Disregard, float Away) Rank(CActorMonster monster) =>
        (!IsNear(monster.Node.Position), -Preference(monster.m_nTableIndex), Away(monster.Node.Position));

    /// <summary>
    /// More for creatures that begin fights, then those of a quest and of the guild's missions, each as the player wants it. Great beasts
    /// take friends and a long evening: whoever hunts by themselves isn't led to one, and turns to one last.
    /// </summary>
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

    public static bool IsNear(Vector3 place) => CActorMyPlayer.HasInstance && Vector3.Distance(place, CActorMyPlayer.s_Instance.Node.Position) <= c_fSearchNearness;

    /// <summary>In a maze the nearest are those with the shortest way.</summary>
    public static int SortObjectByPathDistance(CObjectBase a, CObjectBase b) => Away(a.Node.Position).CompareTo(Away(b.Node.Position));

    private static float Away(Vector3 place) =>
        CActorMyPlayer.HasInstance && CMapManager.HasInstance && CMapManager.s_Instance.IsMazeMap ? CalculatePathDistance(CActorMyPlayer.s_Instance.Node.Position, place)
        : CMainCamera.HasInstance ? CMainCamera.s_Instance.GetCameraTargetDist(place)
        : 0;

    /// <summary>From where the camera looks; without one all are alike.</summary>
    public static int SortObjectByDistance(CObjectBase a, CObjectBase b) => SortByDistance(a.Node.Position, b.Node.Position);

    public static int SortByDistance(Vector3 a, Vector3 b) =>
        CMainCamera.HasInstance ? CMainCamera.s_Instance.GetCameraTargetDist(a).CompareTo(CMainCamera.s_Instance.GetCameraTargetDist(b)) : 0;

}
