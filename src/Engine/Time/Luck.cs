namespace Tiv.Engine;

/// <summary>What chance decides.</summary>
public static class Luck
{
    /// <summary>Everybody draws from here, so that a stepped game can be played again.</summary>
#pragma warning disable RS0030 // the one place that may
    public static Random Any { get; private set; } = Random.Shared;
#pragma warning restore RS0030

    /// <summary>From now on the same number brings the same luck, as long as one thread draws.</summary>
    public static void Repeat(int seed) => Any = new Random(seed);
}
