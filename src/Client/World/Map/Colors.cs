/*
 * Holds red, green and blue with one lane per place, as shares of full brightness; Mix and light
 * may push them outside 0 to 1, and only Packed clamps them.
 */
using System.Runtime.CompilerServices;

namespace Tiv;

/// <summary>The colours of several neighbouring places, calculated together.</summary>
internal readonly record struct Colors(Lanes R, Lanes G, Lanes B)
{
    /// <summary>The colours as bytes: red, green, blue and full opacity.</summary>
    public Vector<uint> Packed
    {
        // Red ends up in the lowest byte, the reverse of Rgb's order: 0xFF8000 comes back as
        // 0xFF0080FF.
        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        get => Byte(R) | Byte(G) << 8 | Byte(B) << 16 | new Vector<uint>(255u << 24);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static Colors Rgb(uint hex) => new((hex >> 16 & 255) / 255f, (hex >> 8 & 255) / 255f, (hex & 255) / 255f);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Colors operator *(Colors colors, Lanes light) => new(colors.R * light, colors.G * light, colors.B * light);

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static Colors Mix(Colors from, Colors to, Lanes share) =>
        new(Vector.Lerp(from.R, to.R, share), Vector.Lerp(from.G, to.G, share), Vector.Lerp(from.B, to.B, share));

    /// <summary>
    /// Clamping keeps a share from spilling into the next colour's byte; adding 0.5 makes the
    /// truncating conversion round, so 0.5 gives 128.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static Vector<uint> Byte(Lanes share) => Vector.ConvertToInt32Native(share.Clamp(0, 1) * 255 + 0.5f).As<int, uint>();
}
