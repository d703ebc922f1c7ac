namespace Tiv.LocalWorld.Game;

/// <summary>Growth of a character apart from its level and equipment.</summary>
internal sealed class Growth
{
    /// <summary>Lines engraved from soul stones.</summary>
    public SortedDictionary<byte, EngravedLine> Lines { get; set; } = [];

    /// <summary>Places of the body that were improved.</summary>
    public SortedDictionary<int, CraftedPlace> Places { get; set; } = [];

    /// <summary>Points of each track.</summary>
    public SortedDictionary<int, int> Tracks { get; set; } = [];
    public SortedDictionary<int, Imprint> Imprints { get; set; } = [];
    public SortedDictionary<int, Force> Forces { get; set; } = [];
}

internal sealed class EngravedLine
{
    public int Stone { get; set; }
    public int Engraved { get; set; }
    public bool Locked { get; set; }

    /// <summary>A new result that was paid for. It replaces the present line if the player chooses it.</summary>
    public EngravedLine? Offered { get; set; }
}

internal sealed class CraftedPlace
{
    public const int Lines = 3;

    public int[] Effects { get; set; } = new int[Lines];
    public bool[] Locks { get; set; } = new bool[Lines];
}

internal sealed class Imprint
{
    public int Count { get; set; }
    public int Points { get; set; }
    public int Value { get; set; }
    public bool Locked { get; set; }
}

internal sealed class Force
{
    public int Level { get; set; } = 1;
    public int Exp { get; set; }

    /// <summary>Options of both sets, one for each level.</summary>
    public List<ForceOption>[] Options { get; set; } = [[], []];

    /// <summary>Materials given for the next level; 0 for missing ones.</summary>
    public uint[] Given { get; set; } = new uint[CNetData.ForceData.MaxMaterialCount];
}

internal sealed class ForceOption
{
    public uint Value { get; set; }
    public int Effect { get; set; }
    public bool Locked { get; set; }
}
