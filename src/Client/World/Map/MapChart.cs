namespace Tiv;

/// <summary>What can be shown of a map that isn't loaded: who lives there, and where its ways lead in.</summary>
internal sealed class MapChart(MapFile map) : EngineObject
{
    public List<MapFile.Person> People => map.People;

    public static MapChart? Of(uint map) => Scenes.Assets?.Get<MapChart>($"Scenes/Map_{map}");

    /// <summary>From the middle of the map, as shares of its width and depth.</summary>
    public Vector2 Share(Vector3 place) => new(place.X / map.Width - 0.5f, place.Z / map.Depth - 0.5f);

    /// <summary>Where somebody stands who comes through that portal.</summary>
    public Vector3? Arrival(uint portal) => map.Ways.Find(way => way.Base.m_nIndex == portal)?.Base is { } found ? found.m_listSubPositions.FirstOrDefault(found.m_vPosition) : null;
}
