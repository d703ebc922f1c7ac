using System.Runtime.CompilerServices;
using static Tiv.Colors;

namespace Tiv;

/// <summary>Kinds of ground besides grass and stone, such as snow, salt, clay or floors. Maps refer to them by the name of a paint.</summary>
/// <param name="Color">Calculates the colours of several places from three kinds of noise: wide areas, patches and fine strokes.
/// Patches may only differ slightly, or the ground looks like camouflage. Shore is 1 at water and 0 far from it.</param>
/// <param name="Bank">The colour at the edge of water.</param>
/// <param name="Grows">True if grass and flowers grow on it.</param>
/// <param name="Rises">True if it rises to hills as woods do, as nobody walks there.</param>
/// <param name="Straight">True for floors, whose edges are straight.</param>
internal sealed record GroundCover(GroundCover.Paint Color, uint Bank = GroundCover.Sandy,
    bool Grows = false, bool Rises = false, bool Straight = false)
{
    internal delegate Colors Paint(Lanes x, Lanes z, Lanes slow, Lanes patch, Lanes fine, Lanes shore);

    public const uint Sandy = 0xDCC795;

    /// <summary>How many times smaller the tracks of crabs are than those of people.</summary>
    private const float Crab = 2.4f;

    private static readonly GroundCover s_snow = new(Snow, 0xC4D8E6);

    public static Dictionary<string, GroundCover> All { get; } = new()
    {
        ["snow"] = s_snow,
        ["snowdrift"] = s_snow with { Rises = true },
        ["ice"] = new(Ice, 0xC4E2EC),
        ["salt"] = new(Salt, 0xE6D6CC),
        ["sand"] = new(Sand),
        ["clay"] = new(Clay, 0x7A5A42),
        ["ash"] = new(Ash, 0x6B5D55),
        ["marsh"] = new(Marsh, 0x8C9455, Grows: true),
        ["heath"] = new(Heath, Grows: true),
        ["boards"] = new(Boards, 0x7A5638, Straight: true),
        ["carpet"] = new(Carpet, Straight: true),
        ["tiles"] = new(Tiles, 0xB8A692, Straight: true),
        ["bricks"] = new(Bricks, 0x5F6B70, Straight: true),
    };

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static Colors Snow(Lanes x, Lanes z, Lanes slow, Lanes patch, Lanes fine, Lanes shore)
    {
        Colors color = Mix(Rgb(0xCFDCE8), Rgb(0xE6EDF3), Noise.Step(0.45f, 0.56f, patch));
        color = Mix(color, Rgb(0xB2C8DF), 0.7f * Noise.Step(0.46f, 0.3f, patch));
        color *= (0.985f + 0.03f * fine) * Drifts(x, z, slow, patch, 0.15f);
        return Mix(color, Rgb(0x8FACCB), 0.75f * Tracks(x, z));
    }

    /// <summary>Footprints of somebody who walked up the screen.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static Lanes Tracks(Lanes x, Lanes z)
    {
        const float Apart = 5.5f, Step = 0.5f, Stride = 0.15f;
        Lanes along = (x + z) * 0.7071f, across = (x - z) * (0.7071f / Apart) + Noise.Value(along * 0.14f, 0.5f, 89) * 1.4f;
        (Vector<int> walker, Vector<int> foot) = (across.Floor(), (along / Step).Floor());
        Lanes aside = (across - (Lanes)walker - 0.5f) * Apart - (Odd(foot) - 0.5f) * 2 * Stride;
        Lanes ahead = along - ((Lanes)foot + 0.5f) * Step;
        Lanes away = aside * aside / (0.1f * 0.1f) + ahead * ahead / (0.18f * 0.18f);
        return Noise.Step(1.2f, 0.6f, away) * Noise.Step(0.45f, 0.46f, Noise.Hash(walker, walker, 90));
    }

    /// <summary>Ice: clear where it is thick, with white cracks.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static Colors Ice(Lanes x, Lanes z, Lanes slow, Lanes patch, Lanes fine, Lanes shore)
    {
        (Lanes edge, Lanes shade) = Plates(x * 0.42f, z * 0.42f);
        Colors color = Mix(Rgb(0x7DBAD6), Rgb(0xA5D6E6), 0.7f * shade + 0.3f * Noise.Step(0.5f, 0.56f, patch));
        color = Mix(color, Rgb(0x5796BC), 0.6f * Noise.Step(0.43f, 0.35f, patch));
        return Mix(Rgb(0xEAF7FB), color, Noise.Step(0.015f, 0.06f, edge + 0.02f * fine));
    }

    /// <summary>Salt, dried in plates with raised edges. Towards the water, more and more of them are broken into small ones.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static Colors Salt(Lanes x, Lanes z, Lanes slow, Lanes patch, Lanes fine, Lanes shore)
    {
        const float Whole = 0.75f, Broken = 2.1f;
        (Lanes edge, Lanes shade) = Plates(x * Whole, z * Whole);
        Lanes broken = Noise.Step(0.5f, 0.51f, shore + 0.7f * (shade - 0.5f));
        if (Vector.GreaterThanAny<float>(broken, Vector<float>.Zero))
        {
            (Lanes smallEdge, Lanes smallShade) = Plates(x * Broken, z * Broken);
            edge = Noise.Mix(edge, Vector.Min<float>(edge, smallEdge * (Whole / Broken)), broken);
            shade = Noise.Mix(shade, smallShade, broken);
        }
        Colors color = Mix(Rgb(0xB3A5A2), Rgb(0xD0C3BA), shade);
        color = Mix(color, Rgb(0xC79089), 0.8f * Noise.Step(0.46f, 0.38f, patch));
        color = Mix(Rgb(0xE6DCD4), color, 0.25f + 0.75f * Noise.Step(0.02f, 0.09f, edge));
        return color * (0.98f + 0.04f * fine);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static Colors Sand(Lanes x, Lanes z, Lanes slow, Lanes patch, Lanes fine, Lanes shore)
    {
        Colors color = Mix(Rgb(0xD3B67C), Rgb(0xE2CA96), Noise.Step(0.3f, 0.7f, slow));
        color = Mix(color, Rgb(0xC2A062), 0.25f * Noise.Step(0.5f, 0.3f, patch));
        color *= (1 + 0.04f * (fine - 0.5f)) * Drifts(x, z, slow, patch, 0.13f);
        color = Mix(color, Rgb(0xA4834E), 0.6f * Tracks(x * Crab, z * -Crab)); // crabs walk across the screen
        return Strewn(color, Mix(Rgb(0xF6EAD8), Rgb(0xE8A990), Noise.Step(0.45f, 0.55f, patch)), x, z); // shells
    }

    /// <summary>Wet brown clay, which looks ploughed.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static Colors Clay(Lanes x, Lanes z, Lanes slow, Lanes patch, Lanes fine, Lanes shore)
    {
        Colors color = Mix(Rgb(0x7A5540), Rgb(0x906A50), Noise.Step(0.3f, 0.7f, slow));
        color = Mix(color, Rgb(0x553B33), 0.5f * Noise.Step(0.47f, 0.36f, patch)); // damp
        color *= (0.97f + 0.06f * fine) * Drifts(x * 1.5f, z * 1.5f, slow, patch, 0.34f); // trodden ridges
        return Strewn(color, Rgb(0xB0917A), x, z);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static Colors Ash(Lanes x, Lanes z, Lanes slow, Lanes patch, Lanes fine, Lanes shore)
    {
        Colors color = Mix(Rgb(0x4F474A), Rgb(0x665C5E), Noise.Step(0.3f, 0.7f, slow));
        color = Mix(color, Rgb(0x3A3438), 0.35f * Noise.Step(0.5f, 0.3f, patch));
        return Strewn(color * (0.95f + 0.1f * fine), Rgb(0x978D8B), x, z);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static Colors Marsh(Lanes x, Lanes z, Lanes slow, Lanes patch, Lanes fine, Lanes shore)
    {
        Colors color = Mix(Rgb(0x6A964A), Rgb(0x92AC56), Noise.Step(0.3f, 0.7f, slow));
        return Mix(color, Rgb(0x55804A), 0.3f * Noise.Step(0.5f, 0.3f, patch)) * (0.97f + 0.06f * fine) * Blades(x, z, slow, patch);
    }

    /// <summary>Autumn grass with heather.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static Colors Heath(Lanes x, Lanes z, Lanes slow, Lanes patch, Lanes fine, Lanes shore)
    {
        Colors color = Mix(Rgb(0xB99149), Rgb(0xCFAA58), Noise.Step(0.3f, 0.7f, slow));
        color = Mix(color, Rgb(0x9C7743), 0.3f * Noise.Step(0.5f, 0.3f, patch));
        Lanes heather = Noise.Step(0.52f, 0.7f, Noise.Layers(x * 0.5f, z * 0.5f, 2, 72))
            * Noise.Step(0.4f, 0.75f, Noise.Value(x * 2.6f, z * 2.6f, 73)); // in tufts, as thinly spread heather would look like dirt
        return Mix(color, Rgb(0xBE86A8), 0.55f * heather) * (0.97f + 0.06f * fine) * Blades(x, z, slow, patch);
    }

    /// <summary>Boards that run up the screen.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static Colors Boards(Lanes x, Lanes z, Lanes slow, Lanes patch, Lanes fine, Lanes shore)
    {
        Lanes across = (x - z) * 1.35f;
        Vector<int> board = across.Floor();
        Lanes along = (x + z) * 0.3f + Noise.Hash(board, board, 81) * 7;
        Lanes joint = Vector.Min<float>(Edge(across) * 0.74f, Edge(along) * 3.3f);
        Colors color = Mix(Rgb(0x9C6B40), Rgb(0xBE8B58), Noise.Hash(board, along.Floor(), 82));
        color *= 0.95f + 0.1f * Noise.Value(across * 5, along * 4, 83);
        return Mix(Rgb(0x4F3424), color, Noise.Step(0.02f, 0.07f, joint)) * (0.98f + 0.04f * fine);
    }

    /// <summary>A carpet with a diamond pattern.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static Colors Carpet(Lanes x, Lanes z, Lanes slow, Lanes patch, Lanes fine, Lanes shore)
    {
        Lanes middle = Vector.Max<float>(Edge(x * 0.5f), Edge(z * 0.5f));
        Colors color = Mix(Rgb(0x8F2F34), Rgb(0xB23F3F), Noise.Step(0.3f, 0.32f, middle));
        color = Mix(color, Rgb(0xE0AE56), Noise.Step(0.425f, 0.435f, middle) * Noise.Step(0.475f, 0.465f, middle));
        return color * (0.94f + 0.08f * fine + 0.04f * patch);
    }

    /// <summary>Kitchen tiles, alternately cream and red.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static Colors Tiles(Lanes x, Lanes z, Lanes slow, Lanes patch, Lanes fine, Lanes shore)
    {
        (Vector<int> column, Vector<int> row) = (x.Floor(), z.Floor());
        Colors color = Mix(Rgb(0xF0DFC0), Rgb(0xC8694C), Odd(column + row));
        color *= 0.93f + 0.1f * Noise.Hash(column, row, 84) + 0.04f * (fine - 0.5f) - 0.06f * Noise.Step(0.44f, 0.38f, patch);
        return Mix(Rgb(0x8F7A68), color, Noise.Step(0.02f, 0.06f, Vector.Min<float>(Edge(x), Edge(z))));
    }

    /// <summary>Worn, damp bricks with moss in the joints.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static Colors Bricks(Lanes x, Lanes z, Lanes slow, Lanes patch, Lanes fine, Lanes shore)
    {
        Lanes across = z * 1.6f;
        Vector<int> row = across.Floor();
        Lanes along = x * 0.8f + Odd(row) * 0.5f;
        Colors color = Mix(Rgb(0x76858C), Rgb(0x9AA7AA), Noise.Hash(along.Floor(), row, 85));
        color = Mix(color, Rgb(0x4C6470), 0.7f * Noise.Step(0.46f, 0.38f, patch)); // wet
        Colors joint = Mix(Rgb(0x43525A), Rgb(0x5E7A48), Noise.Step(0.5f, 0.58f, patch));
        return Mix(joint, color, Noise.Step(0.03f, 0.07f, Vector.Min<float>(Edge(across) / 1.6f, Edge(along) / 0.8f)))
            * (0.97f + 0.06f * fine);
    }

    /// <summary>Tufts of grass seen from above. Each is dark at its root and light at its tips, and partly covers the next one up the screen.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static Lanes Blades(Lanes x, Lanes z, Lanes slow, Lanes patch)
    {
        const float Loose = 0.9f, Most = 0.6f;
        const int Seed = 32;
        Lanes across = (x - z) * 1.5f + slow * 3;
        Lanes up = (x + z) * 1.15f + patch * 1.1f - 0.62f * Noise.Value(across * 6.5f, (x + z) * 0.8f, 36);
        (_, Vector<int> column, Vector<int> row) = Noise.Broken(across, up, Loose, Seed);
        (_, Lanes middle) = Noise.Middle(column, row, Loose, Seed);
        Lanes height = (up - middle + 0.35f * Noise.Value(across * 9, up * 1.5f, 37) - 0.17f).Clamp(-Most, Most);
        return 1 + 0.25f * height * (0.4f + Noise.Step(0.35f, 0.6f, patch)) + 0.05f * (Noise.Hash(column, row, 38) - 0.5f);
    }

    /// <summary>Drifts made by the wind: long, low waves across the screen with one steep side.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static Lanes Drifts(Lanes x, Lanes z, Lanes slow, Lanes patch, float strength)
    {
        Lanes wave = (x + z) * 0.8f + slow * 5 + patch * 1.2f;
        Lanes height = wave - (Lanes)wave.Floor();
        return 1 + strength * (height * Noise.Step(1, 0.8f, height) - 0.4f) * (0.3f + 0.7f * Noise.Step(0.4f, 0.6f, patch));
    }

    /// <summary>Small stones that lie on the ground here and there. The evening sun lights one side, and a little shadow lies beside the other.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static Colors Strewn(Colors ground, Colors stone, Lanes x, Lanes z)
    {
        const float Places = 2.3f, Loose = 0.5f, One = 0.33f;
        const int Seed = 35;
        (Vector<int> column, Vector<int> row) = ((x * Places).Floor(), (z * Places).Floor());
        Lanes there = Noise.Step(One, One - 0.01f, Noise.Hash(column, row, 39));
        (Lanes middleX, Lanes middleZ) = Noise.Middle(column, row, Loose, Seed);
        Lanes size = 0.1f + 0.14f * Noise.Hash(column, row, 40);
        (Lanes right, Lanes up) = ((x * Places - middleX) / size, (z * Places - middleZ) / size);
        Lanes shadow = Vector.SquareRoot<float>((right - 0.35f) * (right - 0.35f) + (up + 0.2f) * (up + 0.2f));
        Lanes away = Vector.SquareRoot<float>(right * right + up * up);
        ground *= 1 - 0.4f * there * Noise.Step(1.2f, 0.8f, shadow);
        return Mix(ground, stone * (1 - 0.2f * (right * 0.9f - up * 0.42f)), there * Noise.Step(1, 0.75f, away));
    }

    /// <summary>Distance to the nearest whole number.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Lanes Edge(Lanes at) => Vector.Abs<float>(at - (Lanes)(at + 0.5f).Floor());

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Lanes Odd(Vector<int> whole) => (Lanes)(whole & Vector<int>.One);

    /// <summary>Plates as in dried or frozen ground: the distance to the next crack, and a random value for each plate.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static (Lanes Edge, Lanes Shade) Plates(Lanes x, Lanes z)
    {
        (Lanes edge, Vector<int> column, Vector<int> row) = Noise.Broken(x, z, 0.8f, 86);
        return (edge, Noise.Hash(column, row, 88));
    }
}
