using System.Runtime.InteropServices;

namespace Tiv.Engine;

[StructLayout(LayoutKind.Sequential)]
internal record struct UIVertex(Vector2 Position, Vector2 Uv, uint Color);

/// <summary>One piece of a picture, in the units of the graphic that draws it. Colours are sent multiplied by their opacity.</summary>
internal readonly record struct UIQuad(Texture? Texture, Vector2 Min, Vector2 Max, Vector2 UvMin, Vector2 UvMax, Color Color)
{
    /// <summary>The corners as shares of the rectangle, for pictures that are filled like a clock; null for the whole rectangle.</summary>
    public Vector2[]? Corners { get; init; }

    /// <summary>Whether the piece adds its light to what lies below instead of covering it.</summary>
    public bool Glows { get; init; }
}

/// <summary>What a graphic draws, in its own units. It is kept until the graphic changes.</summary>
public sealed class DrawList
{
    internal List<UIQuad> Quads { get; } = [];

    /// <summary>How many pixels a unit of the canvas has.</summary>
    public float Scale { get; internal set; } = 1;

    /// <summary>True while parts still have to be painted. Until then nothing of it is shown.</summary>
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
        Quads.Add(new UIQuad(part.Page, min, max, new Vector2(part.UvMin.X, part.UvMax.Y), new Vector2(part.UvMax.X, part.UvMin.Y), color)
        {
            Glows = true,
        });

    /// <summary>Adds a part of the atlas. <paramref name="min"/> is its lower left corner.</summary>
    internal void Add(AtlasPart part, Vector2 min, Vector2 max, Color color) =>
        Quads.Add(new UIQuad(part.Page, min, max, new Vector2(part.UvMin.X, part.UvMax.Y), new Vector2(part.UvMax.X, part.UvMin.Y), color));
}
