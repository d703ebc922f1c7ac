namespace Tiv.Content.Maps.Pictures;

/// <summary>The colour of a place in the shade, and the light that the sun adds to it.</summary>
internal readonly record struct Lit(Vector3 Shade, Vector3 Sun)
{
    public static implicit operator Lit(Vector3 color) => new(color, Vector3.Zero);
    public static Lit operator +(Lit one, Lit other) => new(one.Shade + other.Shade, one.Sun + other.Sun);
    public static Lit operator *(Lit lit, float share) => new(lit.Shade * share, lit.Sun * share);
}
