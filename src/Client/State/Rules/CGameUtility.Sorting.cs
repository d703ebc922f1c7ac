namespace Tiv;

/// <summary>Who comes first when a target is looked for.</summary>
internal static partial class CGameUtility
{
    /// <summary>Monsters that begin fights, then those of a quest and of the guild's missions, each as the player wants it; then the nearest.</summary>
    public static int SortMonsterByPathDistance(CActorMonster a, CActorMonster b)
    {
        int order = Preferred(COption.AttackMonstersFirstSearch, a.AttackFirst && !IsGreat(a), b.AttackFirst && !IsGreat(b));
        order = order != 0 ? order : Preferred(COption.QuestFirsetSearch, a.IsQustObject && !IsGreat(a), b.IsQustObject && !IsGreat(b));
        order = order != 0 ? order : Preferred(COption.MissionFirsetSearch, IsMissionTarget(a), IsMissionTarget(b));
        return order != 0 ? order : SortObjectByPathDistance(a, b);
    }

    /// <summary>In a maze the nearest are those with the shortest way.</summary>
    public static int SortObjectByPathDistance(CObjectBase a, CObjectBase b)
    {
        if (!CActorMyPlayer.HasInstance || !CMapManager.HasInstance || !CMapManager.s_Instance.IsMazeMap)
        {
            return SortObjectByDistance(a, b);
        }
        Vector3 from = CActorMyPlayer.s_Instance.Node.Position;
        return CalculatePathDistance(from, a.Node.Position).CompareTo(CalculatePathDistance(from, b.Node.Position));
    }

    /// <summary>From where the camera looks; without one all are alike.</summary>
    public static int SortObjectByDistance(CObjectBase a, CObjectBase b) => SortByDistance(a.Node.Position, b.Node.Position);

    public static int SortByDistance(Vector3 a, Vector3 b) =>
        CMainCamera.HasInstance ? CMainCamera.s_Instance.GetCameraTargetDist(a).CompareTo(CMainCamera.s_Instance.GetCameraTargetDist(b)) : 0;

    /// <summary>Great beasts take friends and a long evening: whoever hunts by themselves isn't led to one from all over the map.</summary>
    private static bool IsGreat(CActorMonster monster) => monster.MonsterType == EMonsterType.MT_BOSS;

    private static bool IsMissionTarget(CActorMonster monster) => CNetData.s_Instance.m_listGuildMissionData.ContainsKey(monster.m_nTableIndex);

    private static int Preferred(bool wanted, bool a, bool b) => wanted ? b.CompareTo(a) : 0;
}
