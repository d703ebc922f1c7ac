namespace Tiv;

/// <summary>What windows show of a map, even if it isn't loaded: its inhabitants and its portals.</summary>
internal sealed class MapChart(MapFile map) : EngineObject
{
    public MapFile File => map;
    public List<MapFile.Person> People => map.People;
    public List<MapFile.Monster> Creatures => map.Monsters;

    public static MapChart? Of(uint map) => Scenes.Assets?.Get<MapChart>($"Scenes/Map_{map}");

    /// <summary>The picture of a map from above; null if there is none, or if it is still being made at a first start.</summary>
    /// <param name="part">Empty for the map itself.</param>
    public static Texture? Picture(string? name, string part = "") =>
        string.IsNullOrEmpty(name) ? null : Scenes.Assets?.Get<Texture>($"UITexture/Map/MiniMap/{name}{part}");

    /// <summary>The place relative to the map's middle, as shares of the map's width and depth.</summary>
    public Vector2 Share(Vector3 place) => new(place.X / map.Width - 0.5f, place.Z / map.Depth - 0.5f);

    /// <summary>The size of the picture that includes the surroundings, relative to the map.</summary>
    public Vector2 WithSurroundings => Vector2.One + new Vector2(2 * MapScene.Beyond) / new Vector2(map.Width, map.Depth);

    /// <summary>The middle of a creature's home. Bosses have one fixed place.</summary>
    public Vector3 Home(MapFile.Monster creature)
    {
        if (CGameTable.MonsterData.TryGet(creature.Kind.m_nDBIndex, out var row) && row.Grade == EMonsterType.MT_BOSS)
        {
            return creature.Base.m_vPosition;
        }
        MapFile.Hunt? zone = map.MonsterZones.Find(zone =>
            creature.Kind.m_listMonsterZone.Exists(lives => lives.m_nMonsterZoneIndex == zone.Base.m_nIndex));
        return zone?.Base.m_vPosition ?? creature.Base.m_vPosition;
    }

    /// <summary>The creature whose home is nearest to a place.</summary>
    public MapFile.Monster? Neighbour(Vector3 place) => map.Monsters.MinBy(creature => Vector3.Distance(Home(creature), place));

    /// <summary>The level of the creatures near a place; 0 if there are none.</summary>
    public int LevelAt(Vector3 place) =>
        Neighbour(place)?.Kind is not { } kind ? 0
        : kind.m_nLevel != 0 ? kind.m_nLevel
        : CGameTable.MonsterData.GetValue(kind.m_nDBIndex).Level;

    /// <summary>Where players arrive through this portal.</summary>
    public Vector3? Arrival(uint portal) =>
        map.Ways.Find(way => way.Base.m_nIndex == portal)?.Base is { } found
            ? found.m_listSubPositions.FirstOrDefault(found.m_vPosition) : null;
}
