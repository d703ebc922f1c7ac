namespace Tiv;

/// <summary>The stones of the boats, as this map places them.</summary>
internal static class DomainStones
{
    public const int FirstTeam = 5;
    private const int LastTeam = 10;

    /// <summary>With their teams, the first boat's first.</summary>
    public static IEnumerable<(CEditorObject Stone, int Team)> Here => Placed(EObjectBaseType.OT_OBJECT_DESTROY)
        .Where(static stone => CGameTable.ObjectDataDestroy.IsKey(stone.m_objectProperties.m_nDBIndex))
        .Select(static stone => (stone, Team: (int)CGameTable.ObjectDataDestroy.GetValue(stone.m_objectProperties.m_nDBIndex).TeamAttach))
        .Where(static entry => entry.Team is >= FirstTeam and <= LastTeam)
        .OrderBy(static entry => entry.Team);

    /// <summary>False for one that has fallen, and for one whose boat has stayed ashore.</summary>
    public static bool Stands(CEditorObject stone) => CResManager.s_Instance.FindDestroyObjectBatchIndex(stone.m_baseProperties.m_nIndex) is not { IsAlive: false };

    public static IEnumerable<CEditorObject> Placed(EObjectBaseType type) => !CMapManager.HasInstance ? []
        : CMapManager.s_Instance.DetailContainer.m_dicObject.Values.Where(placed => placed != null && placed.m_objectProperties.m_objectType == type);
}
