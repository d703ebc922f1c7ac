namespace Tiv.Engine;

/// <summary>What the drawing may cost. Starts low where the processor draws.</summary>
public static class Quality
{
    /// <summary>Light per corner, finished colours at once: a tenth of the work, nearly the same picture.</summary>
    public static bool Cheap { get; set; }

    /// <summary>Samples a pixel for smooth edges.</summary>
    public static int Samples { get; set; } = 4;

    /// <summary>At most so many lines has the picture of the world; the window may have more.</summary>
    public static int Lines { get; set; } = int.MaxValue;
    public static bool Shadows { get; set; } = true;
    public static bool Grass { get; set; } = true;
    public static bool Glow { get; set; } = true;
    public static bool Graded { get; set; } = true;
    public static bool Outlines { get; set; } = true;

    /// <summary>A graphics card draws, so nothing has to be spared.</summary>
    public static bool HasCard => Gpu.Ready && !Gpu.Software;

    internal static void Start()
    {
        if (Gpu.Software)
        {
            (Cheap, Samples, Shadows, Outlines) = (true, 1, false, false);
        }
    }
}
