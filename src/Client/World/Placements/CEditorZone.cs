namespace Tiv;

/// <summary>A named part of the map; the cells say where it lies.</summary>
internal sealed class CEditorZone : CEditorObjectBase
{
    public CZoneProperties m_zoneProperties = new();

    private string m_strZoneName = "";

    public string ZoneName => m_strZoneName.Length > 0 ? m_strZoneName : m_strZoneName = CGameTable.LocalName.GetValue(m_zoneProperties.m_strZoneName);
}
