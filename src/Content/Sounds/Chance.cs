namespace Tiv.Content.Sounds;

/// <summary>Random numbers that are always the same for the same name, so that the same text always gives the same sound.</summary>
internal sealed class Chance
{
    private ulong _state;

    public Chance(ulong seed)
    {
        _state = seed * 0x9E3779B97F4A7C15UL + 0x1234567;
        for (int i = 0; i < 4; i++)
        {
            Step();
        }
    }

    public static ulong Seed(string name) =>
        name.Aggregate(14695981039346656037UL, static (hash, letter) => (hash ^ letter) * 1099511628211UL);

    /// <summary>A random number from 0 to 1.</summary>
    public double Share() => (Step() >> 11) * (1.0 / (1UL << 53));

    /// <summary>A random number from -1 to 1.</summary>
    public double Swing() => Share() * 2 - 1;

    public double Between(double from, double to) => from + (to - from) * Share();

    /// <summary>A random number that is mostly near 0, like the small errors of a musician's hands.</summary>
    public double Human() => (Share() + Share() + Share() + Share() - 2) * 1.73;

    public ulong NewSeed() => (ulong)(Share() * 1e12);

    private ulong Step()
    {
        _state ^= _state << 13;
        _state ^= _state >> 7;
        _state ^= _state << 17;
        return _state * 0x2545F4914F6CDD1DUL;
    }
}
