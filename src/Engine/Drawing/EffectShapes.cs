using System.Runtime.InteropServices;

namespace Tiv.Engine;

/// <summary>The shapes of effects. The shader knows them by these numbers.</summary>
public enum EffectShape
{
    Disc = 0,
    Star = 1,
    SelectionRing = 2,
    Rays = 3,
    Shadow = 4,
    Trail = 5,
    ThinRing = 6,
    Plain = 7,

    // Solid shapes, as if cut from paper.
    Plus = 8,
    Chevron = 9,

    /// <summary>Stars: one with five points, one with six thin ones.</summary>
    Toy = 10,
    Flake = 11,

    /// <summary>Depending on its colour a flame, a petal, a leaf or a drop.</summary>
    Drop = 12,
    Crescent = 13,
    Page = 14,

    /// <summary>Round shapes: a clear one with a bright skin, a dark one with a burning edge, and a compact cloud.</summary>
    Bubble = 15,
    Orb = 16,
    Puff = 17,

    // Shapes that are drawn along a strip.
    Arrow = 18,
    Tail = 19,
    Bolt = 20,

    /// <summary>Marks a place that the player should leave. It covers the ground, so that it is also seen on bright sand.</summary>
    Danger = 21,

    /// <summary>Rings that spread on the water around a character.</summary>
    Ripples = 22,

    /// <summary>Steam or smoke without a sharp edge.</summary>
    Mist = 23,

    /// <summary>The sweep of a blade: bright in front, fading out behind and at both ends.</summary>
    Slash = 24,

    /// <summary>A chip of wood or shell, lit on one side.</summary>
    Splinter = 25,
}

/// <summary>
/// The glowing and covering shapes of one picture, gathered anew in each frame and drawn together. Shapes on the ground
/// follow its height.
/// </summary>
public sealed class EffectShapes
{
    [StructLayout(LayoutKind.Sequential)]
    internal struct Corner
    {
        public Vector3 Position;
        public Vector3 Shape;
        public uint Color;
    }

    /// <summary>The soft shadow of a character on the ground. Right and Ahead are half its width and half its length.</summary>
    private readonly record struct Shade(Vector3 Middle, Vector2 Right, Vector2 Ahead, float Darkness)
    {
        private float Reach => Right.Length() + Ahead.Length();

        public bool Meets(in Shade other) =>
            Vector3.DistanceSquared(Middle, other.Middle) < (Reach + other.Reach) * (Reach + other.Reach) / 2;

        /// <summary>How dark the shadow makes a place. The effect shader draws the same shape.</summary>
        public float At(Vector3 place)
        {
            var way = new Vector2(place.X - Middle.X, place.Z - Middle.Z);
            float area = Right.X * Ahead.Y - Right.Y * Ahead.X;
            float aside = (way.X * Ahead.Y - way.Y * Ahead.X) / area, ahead = (Right.X * way.Y - Right.Y * way.X) / area + 0.45f;
            float away = new Vector2(aside * float.Lerp(1, 1.4f, Math.Clamp(ahead, 0, 1)), ahead / (ahead < 0 ? 0.55f : 1.45f)).Length();
            float inside = Math.Clamp((1 - away) / 0.65f, 0, 1);
            return Darkness * inside * inside * (3 - 2 * inside);
        }
    }

    private const int MostParts = 24;

    /// <summary>How far shapes are raised above the ground or the water, so that they stay visible.</summary>
    private const float Above = 0.025f;

    /// <summary>Large shapes are raised more: they consist of coarser parts, through which the ground would show.</summary>
    private const float AboveByLength = 0.02f;

    internal List<Corner> Standing { get; } = [];
    internal List<Corner> Lying { get; } = [];

    /// <summary>Shadows, which are drawn below all other shapes.</summary>
    internal List<Corner> Shadows { get; } = [];

    private readonly List<Shade> _shades = [];
    private readonly List<Shade> _meeting = [];

    /// <summary>The shapes of the frame being drawn, for all cameras.</summary>
    public static EffectShapes Frame { get; } = new();

    /// <summary>A flat shape that faces the camera.</summary>
    public void Card(Vector3 middle, Vector2 half, float turn, EffectShape shape, Color color, Camera camera) =>
        Card(middle, half, turn, (float)shape, color, camera);

    /// <summary>The glow in the air round a light. It fades towards the ground instead of being cut off by it.</summary>
    /// <param name="high">How far the middle of the glow is above the ground.</param>
    public void Halo(Vector3 middle, float radius, float high, Color color, Camera camera) =>
        Card(middle, new Vector2(radius), 0,
            high / (radius * Vector3.TransformNormal(Vector3.UnitY, camera.Node.ToWorld).Y), color, camera);

    private void Card(Vector3 middle, Vector2 half, float turn, float kind, Color color, Camera camera)
    {
        Matrix4x4 view = camera.Node.ToWorld;
        Vector3 right = Vector3.TransformNormal(Vector3.UnitX, view);
        Vector3 up = Vector3.TransformNormal(Vector3.UnitY, view);
        (float sin, float cos) = MathF.SinCos(turn);
        Vector3 x = (right * cos + up * sin) * half.X;
        Vector3 y = (up * cos - right * sin) * half.Y;
        Quad(Standing, middle - x - y, middle + x - y, middle + x + y, middle - x + y, kind, color);
    }

    /// <summary>
    /// A shape that lies on the floor or the water and follows its height. On boards it stays flat, so that it doesn't
    /// bend over their edge.
    /// </summary>
    /// <param name="parts">
    /// Into how many parts each side is divided at least. Large shapes have more, so that the ground doesn't show
    /// through.
    /// </param>
    public void OnGround(Vector3 middle, float radius, EffectShape shape, Color color, int parts = 6) =>
        OnGround(Lying, middle, radius * Vector2.UnitX, radius * Vector2.UnitY, shape, color, parts);

    /// <summary>The shadow of a standing character: soft, and pointing away from the sun like the shadows of things.</summary>
    /// <param name="side">Half the width of the body, as a vector to its right.</param>
    /// <param name="front">Half the length of the body, as a vector to its front; animals on four feet are longer than wide.</param>
    public void Shadow(Vector3 foot, Vector2 side, Vector2 front, float height, float darkness)
    {
        const float Longest = 1.2f, Thin = 0.75f, Behind = 0.7f, Beyond = 0.4f;
        const float Stance = 0.4f; // share of the height: even slim characters stand with their feet apart
        Vector3 sun = Sunlight.Present.Direction;
        Vector2 away = new Vector2(-sun.X, -sun.Z) / MathF.Max(sun.Y, 0.1f);
        float length = height * MathF.Min(away.Length(), Longest);
        away = away == default ? Vector2.UnitY : Vector2.Normalize(away);
        var across = new Vector2(away.Y, -away.X);
        (float sideAway, float frontAway) = (Vector2.Dot(side, away), Vector2.Dot(front, away));
        // how far the body reaches towards the sun
        float along = MathF.Max(new Vector2(sideAway, frontAway).Length(), 1e-3f);
        // how far to the side that end lies
        float aslant = (sideAway * Vector2.Dot(side, across) + frontAway * Vector2.Dot(front, across)) / along;
        float breadth = side.Length() * front.Length() / along;
        float near = -MathF.Max(Behind * along, Stance * height), far = length + Beyond * along;
        Vector2 middle = away * (near + far) / 2;
        Vector2 right = MathF.Max(Thin * breadth, Stance * height) * across;
        Vector2 ahead = (far - near) / 2 * away + Thin * aslant * across;
        _shades.Add(new Shade(foot + new Vector3(middle.X, 0, middle.Y), right, ahead, darkness));
    }

    /// <summary>Draws the shadows once all of them are known. Where several overlap, the ground gets only as dark as under the darkest.</summary>
    internal void CastShadows()
    {
        const int Alone = 2, Shared = 5;
        foreach (Shade shade in _shades)
        {
            _meeting.Clear();
            foreach (Shade other in _shades)
            {
                if (shade.Meets(other))
                {
                    _meeting.Add(other);
                }
            }
            OnGround(Shadows, shade.Middle, shade.Right, shade.Ahead, EffectShape.Shadow,
                Color.Black.WithAlpha(shade.Darkness), _meeting.Count > 1 ? Shared : Alone, _meeting);
        }
    }

    /// <summary>The share of its darkness that each of the overlapping shadows keeps at a place.</summary>
    private static float ShareAt(Vector3 place, List<Shade> shades)
    {
        (float darkest, float sum) = (1e-3f, 1e-3f);
        foreach (Shade shade in shades)
        {
            float dark = shade.At(place);
            (darkest, sum) = (MathF.Max(darkest, dark), sum + dark);
        }
        return MathF.Min(1, darkest / sum);
    }

    /// <summary>
    /// Rings on the water around a character who stands in it. The land hides what reaches past the shore; in a basin
    /// the rings end at its border.
    /// </summary>
    public void Ripples(Vector3 foot, float radius, float strength)
    {
        GroundData? ground = Ground.Present?.Data;
        float depth = (ground?.WaterAt(foot.X, foot.Z) - ground?.HeightAt(foot.X, foot.Z)) ?? 1;
        float room = ground?.BasinAt(foot.X, foot.Z)?.RoomAt(foot.X, foot.Z) ?? float.MaxValue;
        // smaller in shallow water, because the bank is near
        float reach = MathF.Min(radius * (1 + Math.Clamp(4 * depth, 0, 1)), room);
        Vector3 middle = foot with { Y = (ground?.WaterAt(foot.X, foot.Z) ?? foot.Y) + Above };
        (Vector3 x, Vector3 z) = (Vector3.UnitX * reach, Vector3.UnitZ * reach);
        Quad(Lying, middle - x - z, middle + x - z, middle + x + z, middle - x + z,
            (float)EffectShape.Ripples, Color.White.WithAlpha(strength));
    }

    private static void OnGround(List<Corner> to, Vector3 middle, Vector2 right, Vector2 ahead,
        EffectShape shape, Color color, int parts, List<Shade>? shades = null)
    {
        GroundData? ground = Ground.Present?.Data;
        float flat = ground?.BoardsAt(middle.X, middle.Z) ?? middle.Y;
        // a selection ring on the water lies below boards instead of climbing over them
        bool floats = shape == EffectShape.SelectionRing
            && flat <= 0
            && ground?.HeightAt(middle.X, middle.Z) < ground?.WaterAt(middle.X, middle.Z);
        parts = flat > 0 ? parts : Math.Max(parts, (int)MathF.Min(2 * ahead.Length(), MostParts));
        float step = 2f / parts, above = Above + AboveByLength * MathF.Max(0, ahead.Length() - 3);
        int row = parts + 1;
        Span<Corner> points = stackalloc Corner[row * row];
        for (int i = 0; i < points.Length; i++)
        {
            (float u, float v) = (i / row * step - 1, i % row * step - 1);
            (float x, float z) = (middle.X + u * right.X + v * ahead.X, middle.Z + u * right.Y + v * ahead.Y);
            float y = flat;
            if (flat <= 0 && ground != null)
            {
                float floor = floats ? ground.HeightAt(x, z) : ground.FloorAt(x, z);
                y = MathF.Max(floor, ground.WaterAt(x, z));
            }
            var place = new Vector3(x, y + above, z);
            float share = shades is { Count: > 1 } ? ShareAt(place, shades) : 1;
            points[i] = new Corner
            {
                Position = place, Shape = new Vector3(u, v, (float)shape), Color = color.WithAlpha(color.A * share).Packed,
            };
        }
        for (int i = 0; i < parts * parts; i++)
        {
            int first = i / parts * row + i % parts;
            foreach (int corner in (ReadOnlySpan<int>)[first, first + row, first + row + 1, first, first + row + 1, first + 1])
            {
                to.Add(points[corner]);
            }
        }
    }

    /// <summary>A cylinder without ends, for rays that rise.</summary>
    public void Column(Vector3 foot, float radius, float height, Color color)
    {
        const int Sides = 20;
        for (int i = 0; i < Sides; i++)
        {
            Add(Standing, Point(i, 0), Point(i + 1, 0), Point(i + 1, 1), color);
            Add(Standing, Point(i, 0), Point(i + 1, 1), Point(i, 1), color);
        }

        (Vector3, Vector3) Point(int i, float up)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / Sides);
            float r = radius * (1 + .12f * up);
            return (foot + new Vector3(cos * r, up * height, sin * r), new Vector3(i / (float)Sides, up, (float)EffectShape.Rays));
        }
    }

    /// <summary>A strip between two places, turned so that the camera sees its full width.</summary>
    public void Strip(Vector3 from, Vector3 to, float half, EffectShape shape, Color color, Camera camera)
    {
        Vector3 side = Vector3.Cross(to - from, camera.Node.Position - from);
        side = side.LengthSquared() > 0 ? Vector3.Normalize(side) * half : Vector3.UnitX * half;
        Quad(Standing, from - side, from + side, to + side, to - side, (float)shape, color);
    }

    /// <summary>One piece of a blade's trail, between two moments. Ages run from 0, the oldest, to 1.</summary>
    public void Cut((Vector3 Middle, Vector3 Tip) before, (Vector3 Middle, Vector3 Tip) after, float ageBefore, float ageAfter, Color color)
    {
        (Vector3, Vector3) a = (before.Middle, new Vector3(ageBefore, 0, (float)EffectShape.Trail));
        (Vector3, Vector3) b = (before.Tip, new Vector3(ageBefore, 1, (float)EffectShape.Trail));
        (Vector3, Vector3) c = (after.Tip, new Vector3(ageAfter, 1, (float)EffectShape.Trail));
        (Vector3, Vector3) d = (after.Middle, new Vector3(ageAfter, 0, (float)EffectShape.Trail));
        Add(Standing, a, b, c, color);
        Add(Standing, a, c, d, color);
    }

    internal void Clear()
    {
        Standing.Clear();
        Lying.Clear();
        Shadows.Clear();
        _shades.Clear();
    }

    private static void Quad(List<Corner> to, Vector3 a, Vector3 b, Vector3 c, Vector3 d, float kind, Color color)
    {
        Add(to, (a, new Vector3(-1, -1, kind)), (b, new Vector3(1, -1, kind)), (c, new Vector3(1, 1, kind)), color);
        Add(to, (a, new Vector3(-1, -1, kind)), (c, new Vector3(1, 1, kind)), (d, new Vector3(-1, 1, kind)), color);
    }

    private static void Add(List<Corner> to, (Vector3 Position, Vector3 Shape) a,
        (Vector3 Position, Vector3 Shape) b, (Vector3 Position, Vector3 Shape) c, Color color)
    {
        uint packed = color.Packed;
        to.Add(new Corner { Position = a.Position, Shape = a.Shape, Color = packed });
        to.Add(new Corner { Position = b.Position, Shape = b.Shape, Color = packed });
        to.Add(new Corner { Position = c.Position, Shape = c.Shape, Color = packed });
    }
}
