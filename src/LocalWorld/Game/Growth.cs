namespace Tiv.LocalWorld.Game;

/// <summary>What a character has become beside its level and its things.</summary>
internal sealed class Growth
{
    /// <summary>Engraved from soul stones, by line.</summary>
    public SortedDictionary<byte, EngravedLine> Lines { get; set; } = [];

    /// <summary>Places on the body that were chiselled.</summary>
    public SortedDictionary<int, CraftedPlace> Places { get; set; } = [];

    /// <summary>Points of all tracks ever followed, by kind.</summary>
    public SortedDictionary<int, int> Tracks { get; set; } = [];
    public SortedDictionary<int, Imprint> Imprints { get; set; } = [];
    public SortedDictionary<int, Force> Forces { get; set; } = [];
}

internal sealed class EngravedLine
{
    public int Stone { get; set; }
    public int Engraved { get; set; }
    public bool Locked { get; set; }

    /// <summary>Paid for; it takes this one's place if the player likes it better.</summary>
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

    /// <summary>One option for each level, in both sets.</summary>
    public List<ForceOption>[] Options { get; set; } = [[], []];

    /// <summary>What was given for the next level; 0 for what is missing.</summary>
    public uint[] Given { get; set; } = new uint[CNetData.ForceData.MaxMaterialCount];
}

internal sealed class ForceOption
{
    public uint Value { get; set; }
    public int Effect { get; set; }
    public bool Locked { get; set; }
}
