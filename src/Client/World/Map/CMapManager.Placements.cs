/*
 * Looks up placed things in one container of dictionaries, which the searches for monsters read as
 * well. Results can be null, so callers such as LeavePortal test them before use.
 */
namespace Tiv;

/// <summary>Finds what is placed on the map, by the numbers that the server uses, too.</summary>
internal sealed partial class CMapManager
{
    private CMapObjectContainer m_detailContainer = new();

    public CMapObjectContainer DetailContainer => m_detailContainer;

    /// <summary>
    /// A number that isn't in the dictionary gives the default, null, instead of an exception.
    /// </summary>
    public CEditorNpc? FindNpc(uint index) => m_detailContainer.m_dicNpc.GetValueOrDefault(index).Alive();
    public CEditorNpcAction? FindNpcAction(uint index) => m_detailContainer.m_dicNpcAction.GetValueOrDefault(index).Alive();
    public CEditorMonster? FindMonster(uint index) => m_detailContainer.m_dicMonster.GetValueOrDefault(index).Alive();
    public CEditorObject? FinObject(uint index) => m_detailContainer.m_dicObject.GetValueOrDefault(index).Alive();
    public CEditorZone? FindZone(uint index) => m_detailContainer.m_dicZone.GetValueOrDefault(index).Alive();
    public CEditorPath? FindPath(uint index) => m_detailContainer.m_dicPath.GetValueOrDefault(index).Alive();
    public CEditorPortal? FindPortal(uint index) => m_detailContainer.m_dicPortal.GetValueOrDefault(index).Alive();

    /// <summary>
    /// Searches by the portal's exit map, not by its key, so it goes through the values until one
    /// matches; null if none does.
    /// </summary>
    public CEditorPortal? FindPortalTargetMap(uint map) =>
        m_detailContainer.m_dicPortal.Values.FirstOrDefault(portal => portal != null && portal.m_portalProperties.m_nExitMapID == map);
}
