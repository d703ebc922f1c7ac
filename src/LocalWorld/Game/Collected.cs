namespace Tiv.LocalWorld.Game;

/// <summary>What a character gathers for good: emblems, places of collections, and creature cards.</summary>
internal sealed class Collected
{
    public const int EmblemPlaces = 4;

    public Dictionary<uint, OwnEmblem> Emblems { get; set; } = [];

    /// <summary>For each set of equipment; 0 for an empty place.</summary>
    public uint[][] WornEmblems { get; set; } = [new uint[EmblemPlaces], new uint[EmblemPlaces]];

    /// <summary>By grade: fusions since the last that brought a better one.</summary>
    public Dictionary<int, int> EmblemFailures { get; set; } = [];
    public Dictionary<uint, HashSet<uint>> EmblemRows { get; set; } = [];

    /// <summary>By collection: its filled places.</summary>
    public Dictionary<uint, HashSet<int>> ThingRows { get; set; } = [];
    public HashSet<uint> Favourites { get; set; } = [];
    public Dictionary<int, OwnCard> Cards { get; set; } = [];

    public int ThingCount => ThingRows.Values.Sum(static places => places.Count);
}

internal sealed class OwnEmblem
{
    public int Level { get; set; } = 1;
    public int Count { get; set; }
}

/// <summary>A card in the book, with the effect that it drew.</summary>
internal sealed class OwnCard
{
    public uint Effect { get; set; }
    public bool Locked { get; set; }
}
