namespace Tiv;

/// <summary>The root of a map's scene, with its cells, rules and placements. It exists while a map is loaded.</summary>
internal sealed partial class CMapManager : Component
{
    private static CMapManager? s_Inst;

    /// <summary>The map's number in the table of maps.</summary>
    public uint m_nMapID;

    /// <summary>Kept here so that the map window doesn't have to read it again.</summary>
    public MapChart? Chart { get; set; }
    public Sunlight? Sun { get; set; }

    private CGameTable.SMapData m_sMapData;

    public static CMapManager s_Instance => s_Inst!;
    public static bool HasInstance => s_Inst != null;

    /// <summary>True if the server has let the player in.</summary>
    public static bool IsMapStart => HasInstance && Net.Journey.OnMap;

    /// <summary>True once the player's character has been placed on this map. Before that it still has its position from the last map.</summary>
    public bool HasPlayer { get; set; }

    public CGameTable.SMapData MapData => m_sMapData;

    protected override void OnCreate()
    {
        CNetData.End(Life.Map);
        s_Inst = this;
        m_sMapData = CGameTable.MapData.GetValue(m_nMapID);
        m_detailContainer.Index(Node);
        FillZoneProperties();
        LayGround();
    }

    protected override void OnDestroyed()
    {
        m_dicObstacleCell.Clear();
        if (ReferenceEquals(s_Inst, this))
        {
            if (CNetHandler.HasInstance)
            {
                Net.ClearRandomWarpTimeEvent();
            }
            s_Inst = null;
            Navigation.Ground = null;
        }
        if (CResManager.HasInstance && CGameManager.HasInstance)
        {
            bool fromLobby = CGameManager.s_Instance is
                { m_eCurrGameStep: CGameManager.EGameStep.GS_INGAME, m_ePrevGameStep: CGameManager.EGameStep.GS_LOBBY };
            CResManager.s_Instance.ClearAllGame(exceptMine: fromLobby);
        }
    }
}
