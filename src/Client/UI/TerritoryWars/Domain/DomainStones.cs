namespace Tiv;

/// <summary>The guard stones of the boats on the present map.</summary>
internal static class DomainStones
{
    public const int FirstTeam = 5;
    private const int LastTeam = 10;

    /// <summary>The guard stones with their teams, sorted by team.</summary>
    public static IEnumerable<(CEditorObject Stone, int Team)> Here => Placed(EObjectBaseType.OT_OBJECT_DESTROY)
        .Where(static stone => CGameTable.ObjectDataDestroy.IsKey(stone.m_objectProperties.m_nDBIndex))
        .Select(static stone => (stone, Team: (int)CGameTable.ObjectDataDestroy.GetValue(stone.m_objectProperties.m_nDBIndex).TeamAttach))
        .Where(static entry => entry.Team is >= FirstTeam and <= LastTeam)
        .OrderBy(static entry => entry.Team);

    /// <summary>False if the stone is destroyed, or if its boat doesn't take part.</summary>
    public static bool Stands(CEditorObject stone) =>
        CResManager.s_Instance.FindDestroyObjectBatchIndex(stone.m_baseProperties.m_nIndex) is not { IsAlive: false };

    /// <summary>The stone's health in percent; null if the server hasn't told it.</summary>
    public static int? Left(CEditorObject stone) =>
        CNetData.s_Instance.m_DicSiegeWarDestroyState.GetValueOrDefault(stone.m_baseProperties.m_nIndex)?.Percent;

    public static IEnumerable<CEditorObject> Placed(EObjectBaseType type) =>
        !CMapManager.HasInstance
            ? []
            : CMapManager.s_Instance.DetailContainer.m_dicObject.Values
                .Where(placed => placed != null && placed.m_objectProperties.m_objectType == type);
}
