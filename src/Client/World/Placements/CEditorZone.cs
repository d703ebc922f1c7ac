namespace Tiv;

/// <summary>A named part of the map; the cells say where it lies.</summary>
internal sealed class CEditorZone : CEditorObjectBase
{
    public CZoneProperties m_zoneProperties = new();
}
