namespace Tiv.Engine;

/// <summary>The source of all random numbers.</summary>
public static class Luck
{
    /// <summary>Used by all code, so that a game played step by step can be repeated exactly.</summary>
#pragma warning disable RS0030 // only here the shared random numbers may be used
    public static Random Any { get; private set; } = Random.Shared;
#pragma warning restore RS0030

    /// <summary>Starts the random numbers from a seed. The same seed gives the same numbers, as long as only one thread draws them.</summary>
    public static void Repeat(int seed) => Any = new Random(seed);
}
