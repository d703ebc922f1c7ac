namespace Tiv;

/// <summary>Named areas of the map, and cells with portals.</summary>
internal sealed partial class CMapManager
{
    private const uint NeverAsked = uint.MaxValue;

    // By cell; 0 means none. The portal list is empty on maps without portals.
    public List<uint> m_listZoneData = [];
    public List<uint> m_listPortalData = [];

    private readonly Dictionary<uint, CZoneProperties> m_dicZoneData = [];
    private uint m_nLastZoneTypeIndex = NeverAsked;
    private EZoneType m_eLastZoneType;
    private string m_strLastZoneName = "";

    /// <summary>True if nobody can be attacked at this place. If the area has no rule of its own, that of the whole map applies.</summary>
    public bool IsSaftyZone(Vector3 position)
    {
        EZoneType type = ZoneAt(position)?.m_eZoneType ?? EZoneType.ZT_NONE;
        return (type == EZoneType.ZT_NONE ? m_sMapData.Zone_Type : type) == EZoneType.ZT_SAFTY;
    }

    /// <summary>How many degrees the camera looks down at most while the player is at this place.</summary>
    public float PitchAt(Vector3 position) => ZoneAt(position) is { m_fPitch: > 0 and var pitch } ? pitch : float.PositiveInfinity;

    /// <summary>The key of the area's name.</summary>
    public string GetZoneName(Vector3 position) => ZoneAt(position)?.m_strZoneName ?? "";

    public uint GetZoneIndex(Vector3 position) => m_listZoneData.TryGetElementAt(GetCellIndex(position), out uint zone) ? zone : 0;

    public uint GetPortalIndex(Vector3 position) =>
        m_listPortalData.TryGetElementAt(GetCellIndex(position), out uint portal) ? portal : 0;

    /// <summary>True if the player has entered an area with another name or rule. The first call on a map always gives the map's name.</summary>
    public bool IsZoneTypeChange(Vector3 position, out EZoneType type, out string name)
    {
        (type, name) = (m_eLastZoneType, m_strLastZoneName);
        if (!m_listZoneData.TryGetElementAt(GetCellIndex(position), out uint zone) || zone == m_nLastZoneTypeIndex)
        {
            return false;
        }
        bool first = m_nLastZoneTypeIndex == NeverAsked;
        m_nLastZoneTypeIndex = zone;
        CZoneProperties? properties = m_dicZoneData.GetValueOrDefault(zone);
        type = properties?.m_eZoneType ?? (first ? type : EZoneType.ZT_NONE);
        name = properties is { m_strZoneName.Length: > 0 } ? CGameTable.LocalName.GetValue(properties.m_strZoneName) : "";
        if (first && name.Length == 0)
        {
            name = m_sMapData.Name;
        }
        if (type == m_eLastZoneType && name == m_strLastZoneName)
        {
            return false;
        }
        (m_eLastZoneType, m_strLastZoneName) = (type, name);
        return true;
    }

    private CZoneProperties? ZoneAt(Vector3 position) => m_dicZoneData.GetValueOrDefault(GetZoneIndex(position));

    private void FillZoneProperties()
    {
        foreach (uint zone in m_listZoneData)
        {
            if (!m_dicZoneData.ContainsKey(zone) && FindZone(zone) is { } placed && placed != null)
            {
                m_dicZoneData.Add(zone, placed.m_zoneProperties);
            }
        }
    }
}
