using System.Runtime.InteropServices;

namespace Tiv.Engine;

[StructLayout(LayoutKind.Sequential)]
internal record struct UIVertex(Vector2 Position, Vector2 Uv, uint Color);

/// <summary>A patch of a picture in the units of whoever draws it. Colours are sent with their opacity multiplied in.</summary>
internal readonly record struct UIQuad(Texture? Texture, Vector2 Min, Vector2 Max, Vector2 UvMin, Vector2 UvMax, Color Color)
{
    /// <summary>Corners moved inwards along the edge, for pictures that are filled like a clock; null for a rectangle.</summary>
    public Vector2[]? Corners { get; init; }

    /// <summary>Adds its light to what lies below instead of covering it.</summary>
    public bool Glows { get; init; }
}

/// <summary>What one graphic draws, in its own units, until something about it changes.</summary>
public sealed class DrawList
{
    internal List<UIQuad> Quads { get; } = [];

    /// <summary>Pixels for each unit of the canvas.</summary>
    public float Scale { get; internal set; } = 1;

    /// <summary>Nothing of it is shown before all of it has been painted.</summary>
    internal bool Awaited { get; private set; }

    internal void Clear()
    {
        Quads.Clear();
        Awaited = false;
    }

    internal void Await()
    {
        Quads.Clear();
        Awaited = true;
    }

    /// <summary>A rectangle of one colour.</summary>
    public void Fill(Vector2 min, Vector2 max, Color color)
    {
        AtlasPart white = Sprites.White;
        Vector2 middle = (white.UvMin + white.UvMax) / 2;
        Quads.Add(new UIQuad(white.Page, min, max, middle, middle, color));
    }

    internal void Glow(AtlasPart part, Vector2 min, Vector2 max, Color color) =>
        Quads.Add(new UIQuad(part.Page, min, max, new Vector2(part.UvMin.X, part.UvMax.Y), new Vector2(part.UvMax.X, part.UvMin.Y), color) { Glows = true });

    /// <summary>A part of an atlas, its lower edge at <paramref name="min"/>.</summary>
    internal void Add(AtlasPart part, Vector2 min, Vector2 max, Color color) =>
        Quads.Add(new UIQuad(part.Page, min, max, new Vector2(part.UvMin.X, part.UvMax.Y), new Vector2(part.UvMax.X, part.UvMin.Y), color));
}
