using System.Text.Json;
using System.Text.Json.Serialization;

namespace Tiv;

/// <summary>A map as the content builder writes it: its cells, what its makers placed, and its scenery.</summary>
internal sealed class MapFile
{
    private static readonly JsonSerializerOptions Format = new() { IncludeFields = true };

    public uint Map;
    public int Width;
    public int Depth;

    // By cell, row by row along x.
    public float[] Heights = [];
    public bool[] Movable = [];
    public uint[] Zones = [];
    public uint[] Portals = [];
    public int[] Steps = [];

    /// <summary>What is painted on each cell, as a place in <see cref="Paints"/>.</summary>
    public byte[] Paint = [];
    public List<string> Paints = [];

    public Vector3 Spawn;
    public string Light = "";

    /// <summary>What the air is full of: snow, leaves, fireflies.</summary>
    public string Air = "";
    public string Music = "";

    /// <summary>Takes over when a war or a trial begins.</summary>
    public string FightMusic = "";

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

    /// <summary>Copies of one model: place, turn in degrees and size of each.</summary>
    internal sealed record Scenery(string Model, List<Standing> Copies);
    internal readonly record struct Standing(float X, float Z, float Turn, float Size);

    /// <summary>Heard round a place; again and again, or from time to time.</summary>
    internal sealed record SoundPlace(string Path, Vector3 Place, float Radius, float Least, float Most);

    /// <summary>The same for maps in which one sees the same.</summary>
    public string Looks() => JsonSerializer.Serialize(new { Light, Spawn, Paints, Paint, Movable, Things }, Format);

    public byte[] Write() => JsonSerializer.SerializeToUtf8Bytes(this, Format);

    public static MapFile Read(byte[] bytes) => JsonSerializer.Deserialize(bytes, MapFormat.Default.MapFile) ?? throw new InvalidDataException("it is empty");
}

/// <summary>Written by the compiler: finding out the same at each start would take longer than reading a map.</summary>
[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata)]
[JsonSerializable(typeof(MapFile))]
internal sealed partial class MapFormat : JsonSerializerContext;
