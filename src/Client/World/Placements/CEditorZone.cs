namespace Tiv;

/// <summary>A named area of the map. The map's cells define where it is.</summary>
internal sealed class CEditorZone : CEditorObjectBase
{
    public CZoneProperties m_zoneProperties = new();
}
