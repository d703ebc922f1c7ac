using System.Text.Json;
using System.Text.Json.Serialization;

namespace Tiv;

/// <summary>A map file, as written by the content builder: cells, placements and scenery.</summary>
internal sealed class MapFile
{
    private static readonly JsonSerializerOptions s_format = new() { IncludeFields = true };

    public uint Map;
    public int Width;
    public int Depth;

    // By cell, row by row along x.
    public float[] Heights = [];
    public bool[] Movable = [];
    public uint[] Zones = [];
    public uint[] Portals = [];
    public int[] Steps = [];

    /// <summary>The paint of each cell, as an index into <see cref="Paints"/>.</summary>
    public byte[] Paint = [];
    public List<string> Paints = [];

    public Vector3 Spawn;
    public string Light = "";

    /// <summary>The name of the effect that fills the air, such as snow, leaves or fireflies.</summary>
    public string Air = "";
    public string Music = "";

    /// <summary>Played instead when a war or a trial begins.</summary>
    public string FightMusic = "";

    /// <summary>No event and no repeated news disturb players here.</summary>
    public bool IsQuiet;

    public List<Person> People = [];
    public List<Monster> Monsters = [];
    public List<Thing> Objects = [];
    public List<Zone> Areas = [];
    public List<Hunt> MonsterZones = [];
    public List<Portal> Ways = [];
    public List<Scenery> Things = [];
    public List<SoundPlace> Sounds = [];

    internal sealed record Person(CObjectBaseProperties Base, CNpcProperties Npc);
    internal sealed record Monster(CObjectBaseProperties Base, CMonsterProperties Kind);
    internal sealed record Thing(CObjectBaseProperties Base, CObjectProperties Object);
    internal sealed record Zone(CObjectBaseProperties Base, CZoneProperties Named);
    internal sealed record Hunt(CObjectBaseProperties Base, float Radius);
    internal sealed record Portal(CObjectBaseProperties Base, CPortalProperties Way);

    /// <summary>All copies of one model, each with its position, its rotation in degrees and its size.</summary>
    internal sealed record Scenery(string Model, SceneryTraits Traits, List<Standing> Copies);
    internal readonly record struct Standing(float X, float Z, float Turn, float Size);

    /// <summary>A sound that is heard around a place, repeated at once or after pauses.</summary>
    internal sealed record SoundPlace(string Path, Vector3 Place, float Radius, float Least, float Most);

    /// <summary>A text that is the same for maps that look the same.</summary>
    public string Looks() => JsonSerializer.Serialize(new { Light, Spawn, Paints, Paint, Movable, Things }, s_format);

    public byte[] Write() => JsonSerializer.SerializeToUtf8Bytes(this, s_format);

    public static MapFile Read(byte[] bytes) =>
        JsonSerializer.Deserialize(bytes, MapFormat.Default.MapFile) ?? throw new InvalidDataException("it is empty");
}

/// <summary>The compiler generates the reader: reflection at each start would take longer than reading a map.</summary>
[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata)]
[JsonSerializable(typeof(MapFile))]
internal sealed partial class MapFormat : JsonSerializerContext;
