using System.Runtime.CompilerServices;
using static Tiv.Colors;

namespace Tiv;

/// <summary>A round mosaic in a paved square: two waters that meet in a wave, a lamp in each, and rings of dark stones around them.</summary>
/// <param name="middle">In cells, as is the radius.</param>
internal sealed class GroundMosaic(Vector2 middle, float radius)
{
    /// <summary>The name of its paint. A map says by its cells where the mosaic lies and how large it is.</summary>
    public const string Paint = "mosaic";
    private const float StoneWidth = 0.44f, StoneLength = 0.62f;

    /// <summary>How many rings of stones lie around the waters.</summary>
    private const int Border = 3;

    /// <summary>The mosaic of a map; null if it has none.</summary>
    /// <param name="cells">1 for each cell with this paint.</param>
    public static GroundMosaic? Find(float[] cells, int width)
    {
        Vector2[] places = [.. Enumerable.Range(0, cells.Length).Where(cell => cells[cell] > 0)
            .Select(cell => new Vector2(cell % width, cell / width))];
        return places.Length == 0 ? null
            : new GroundMosaic(places.Aggregate(static (sum, place) => sum + place) / places.Length, MathF.Sqrt(places.Length / MathF.PI));
    }

    /// <summary>1 on the mosaic, 0 beside it.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Lanes Share(Lanes x, Lanes z) => Noise.Step(radius, radius - 0.06f, Length(x - middle.X, z - middle.Y));

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Colors Color(Lanes x, Lanes z, Lanes fine)
    {
        const float Diagonal = 0.7071f;
        (Lanes aside, Lanes ahead) = (x - middle.X, z - middle.Y);
        (Lanes right, Lanes up) = ((aside - ahead) * Diagonal, (aside + ahead) * Diagonal); // as one sees it
        Lanes away = Length(aside, ahead) + 0.001f;
        Lanes rings = (radius - away) / StoneWidth; // counted from outside, where they have to end with whole stones
        Vector<int> ring = rings.Floor();
        Lanes around = (radius - ((Lanes)ring + 0.5f) * StoneWidth) * MathF.Tau;
        Lanes count = (Lanes)(around / (2 * StoneLength) + 0.5f).Clamp(1, 1000).Floor() * 2; // even, as two colours take turns
        Lanes turn = Turn(right, up) + 0.5f * Odd(ring) / count;
        turn = (turn - (Lanes)turn.Floor()) * count;
        Vector<int> stone = turn.Floor();
        (Lanes across, Lanes along) = (rings - (Lanes)ring - 0.5f, turn - (Lanes)stone - 0.5f);
        Lanes joint = Vector.Min<float>((0.5f - Size(across)) * StoneWidth, (0.5f - Size(along)) * away * MathF.Tau / count);

        float waters = radius - Border * StoneWidth;
        Colors color = Water(right / waters, up / waters);
        Lanes pale = Odd(stone) * Noise.Step(1, 0.99f, rings); // every other stone of the outermost ring
        color = Mix(color, Mix(Rgb(0x665062), Rgb(0xCDB9A0), pale), Noise.Step(waters - 0.01f, waters + 0.01f, away));
        // the evening sun lights the side of each stone that faces it, as it does with paving
        Lanes shaded = ((0 - across) * aside - along * ahead) / away * 1.5f - ((0 - across) * ahead + along * aside) / away * 0.7f;
        color *= (0.88f + 0.22f * Noise.Hash(ring, stone, 46)) * (1 - 0.16f * shaded) * (0.97f + 0.06f * fine);
        return Mix(Rgb(0x54463F), color, Noise.Step(0.012f, 0.05f, joint));
    }

    /// <summary>The picture in the middle, whose edge is one away from its middle.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static Colors Water(Lanes right, Lanes up)
    {
        const float Soft = 0.012f, Lamp = 0.155f;
        (Lanes ebb, Lanes flood) = (Length(right + 0.5f, up), Length(right - 0.5f, up));
        Lanes ebbs = Vector.Max<float>(Noise.Step(-Soft, Soft, up), Noise.Step(0.5f + Soft, 0.5f - Soft, ebb));
        Colors color = Mix(Rgb(0x3F83A6), Rgb(0xDCC7A4), ebbs * Noise.Step(0.5f - Soft, 0.5f + Soft, flood));
        Lanes lamp = Vector.Min<float>(ebb, flood);
        color = Mix(color, Rgb(0x4C3A44), Noise.Step(Lamp + 0.03f, Lamp + 0.015f, lamp));
        return Mix(color, Rgb(0xF0AE3C), Noise.Step(Lamp, Lamp - 0.015f, lamp));
    }

    /// <summary>The direction of a place as a share of a whole turn.</summary>
    private static Lanes Turn(Vector<float> right, Vector<float> up)
    {
        Span<float> turns = stackalloc float[Lanes.Count];
        for (int i = 0; i < turns.Length; i++)
        {
            turns[i] = 0.5f + MathF.Atan2(up[i], right[i]) / MathF.Tau;
        }
        return new Vector<float>(turns);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Lanes Length(Lanes x, Lanes y) => Vector.SquareRoot<float>(x * x + y * y);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Lanes Size(Lanes value) => Vector.Abs<float>(value);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Lanes Odd(Vector<int> whole) => (Lanes)(whole & Vector<int>.One);
}
