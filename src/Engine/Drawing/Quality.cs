namespace Tiv.Engine;

/// <summary>Settings that decide how much work a picture takes. They start low if there is no graphics card.</summary>
public static class Quality
{
    /// <summary>
    /// Works out the light only at the corners of triangles and skips the finishing steps: a tenth of the work for
    /// nearly the same picture.
    /// </summary>
    public static bool Cheap { get; set; }

    /// <summary>How many samples are taken for each pixel, to smooth edges.</summary>
    public static int Samples { get; set; } = 4;

    /// <summary>The greatest height of the world's picture in pixels. The window may be higher.</summary>
    public static int Lines { get; set; } = int.MaxValue;
    public static bool Shadows { get; set; } = true;
    public static bool Grass { get; set; } = true;
    public static bool Glow { get; set; } = true;
    public static bool Graded { get; set; } = true;
    public static bool Outlines { get; set; } = true;

    /// <summary>Whether a graphics card draws. If so, no work has to be saved.</summary>
    public static bool HasCard => Gpu.Ready && !Gpu.Software;

    internal static void Start()
    {
        if (Gpu.Software)
        {
            Cheap = true;
            Samples = 1;
            Shadows = false;
            Outlines = false;
        }
    }
}
