namespace Tiv.Engine;

/// <summary>The time of the present frame. Only the loop changes it.</summary>
public static class Clock
{
    /// <summary>In seconds. Longer frames count as this long, so that nothing jumps after the program was stuck.</summary>
    internal const float LongestFrame = 1 / 3f;

    /// <summary>The game's time in seconds. Like <see cref="Delta"/>, it runs slower or faster when the game does.</summary>
    public static float Now => (float)ScaledNow;

    public static float Delta { get; private set; }
    public static double RealNow { get; private set; }
    public static float RealDelta { get; private set; }
    public static float FixedDelta { get; set; } = 0.02f;
    public static float Scale { get; set; } = 1;
    public static int Frame { get; private set; }

    internal static double ScaledNow { get; private set; }

    /// <summary>
    /// Whether a moment has been reached. A tiny shortfall is allowed, because added up frames can fall just short of a
    /// round time, which would cost a whole frame.
    /// </summary>
    internal static bool Reached(double due) => ScaledNow >= due - Hair;

    internal static bool ReachedReal(double due) => RealNow >= due - Hair;

    private const double Hair = 1e-4;

    internal static void Advance(float seconds)
    {
        RealDelta = seconds;
        RealNow += seconds;
        Delta = Math.Min(seconds, LongestFrame) * Scale;
        ScaledNow += Delta;
        Frame++;
    }

    internal static void Reset()
    {
        ScaledNow = RealNow = 0;
        Delta = RealDelta = 0;
        FixedDelta = 0.02f;
        Scale = 1;
        Frame = 0;
    }
}
