namespace Tiv;

/// <summary>The values that every placement has.</summary>
[Authored]
internal sealed class CObjectBaseProperties
{
    /// <summary>The number by which the map finds it.</summary>
    public uint m_nIndex;

    /// <summary>The key of its name.</summary>
    public string m_strBatchName = "";
    public Vector3 m_vPosition;

    /// <summary>In degrees. For people only the direction counts.</summary>
    public Vector3 m_vRotation;

    /// <summary>For a monster zone, places to fight at; for a portal, places where players arrive.</summary>
    public List<Vector3> m_listSubPositions = [];
    public EObjectBaseType m_eObjectType;
    public string m_strResourceName = "";
    public Vector3 m_vColliderCenter;
    public Vector3 m_vColliderSize;
}

[Authored]
internal sealed class CObjectProperties
{
    public uint m_nBatchIndex;
    public EObjectBaseType m_objectType;

    /// <summary>Its row in the table of its kind.</summary>
    public uint m_nDBIndex;
    public uint m_nShowType;
}

[Authored]
internal sealed class CNpcProperties
{
    public uint m_nBatchIndex;
    public uint m_nDBIndex;
    public uint m_nShowType;
    public UI_MINIMAP_ICON m_nIconType;

    /// <summary>0 means no shop.</summary>
    public uint m_nStoreID;
    public List<uint> m_listTeleport_ID = [];

    /// <summary>The person is here only while a quest leads here, and has another place for the rest of the time.</summary>
    public bool IsVisitor => m_nIconType == UI_MINIMAP_ICON.Npc_Quest;
}

[Authored]
internal sealed class CNpcActionProperties
{
    public uint m_nBatchIndex;
    public uint m_nDBIndex;
    public uint m_nShowType;
    public UI_MINIMAP_ICON m_nIconType;
}

[Authored]
internal sealed class CMonsterProperties
{
    public uint m_nDBIndex;
    public uint m_nShowType;

    /// <summary>The monster's level; 0 means the one in the table.</summary>
    public int m_nLevel;

    /// <summary>The zones where it lives.</summary>
    public List<CMonsterZoneListInfo> m_listMonsterZone = [];
}

[Authored]
internal sealed class CMonsterZoneListInfo
{
    public uint m_nMonsterZoneIndex;
}

[Authored]
internal sealed class CPortalProperties
{
    public uint m_nBatchIndex;
    public CEditorDefine.PortalType m_ePortalType;

    /// <summary>Whether the portal is open when the map loads. Later the server tells.</summary>
    public bool m_blAvailable = true;
    public uint m_nExitMapID;
    public uint m_nExitPortalID;

    /// <summary>A row in the table of warps, used instead of the exit.</summary>
    public uint m_nWarpIndex;
}

[Authored]
internal sealed class CZoneProperties
{
    public uint m_nMapID;
    public uint m_nBatchIndex;
    public string m_strZoneName = "";
    public EZoneType m_eZoneType;

    /// <summary>How many degrees the camera looks down there at most, where one should see far; 0 if it doesn't matter.</summary>
    public float m_fPitch;
}
