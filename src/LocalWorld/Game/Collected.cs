namespace Tiv.LocalWorld.Game;

/// <summary>What a character collects: emblems, items of collections, and creature cards.</summary>
internal sealed class Collected
{
    public const int EmblemPlaces = 4;

    public Dictionary<uint, OwnEmblem> Emblems { get; set; } = [];

    /// <summary>Worn emblems for each set of equipment; 0 for an empty place.</summary>
    public uint[][] WornEmblems { get; set; } = [new uint[EmblemPlaces], new uint[EmblemPlaces]];

    /// <summary>Number of fusions since the last better emblem, by grade.</summary>
    public Dictionary<int, int> EmblemFailures { get; set; } = [];
    public Dictionary<uint, HashSet<uint>> EmblemRows { get; set; } = [];

    /// <summary>Filled places of each collection.</summary>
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

/// <summary>A creature card, with the effect that was drawn for it.</summary>
internal sealed class OwnCard
{
    public uint Effect { get; set; }
    public bool Locked { get; set; }
}
