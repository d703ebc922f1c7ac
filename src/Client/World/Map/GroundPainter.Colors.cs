/*
 * Calculates the ground's paint as packed colours, four bytes a place, in a square of PaintSize by
 * PaintSize. PaintAll shares the rows among threads, PaintRow cuts a row into groups of
 * neighbours, and ColorAt lays the kinds of ground over each other for one group, so that later
 * layers cover earlier ones. The fields it reads are shared by the threads and aren't changed
 * here. The depths in _ground have to be filled in before painting, as they decide where sand and
 * water appear.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using static Tiv.Colors;

namespace Tiv;

/// <summary>
/// The colours of the ground. As four million places have to be painted, several neighbours are calculated at once, by methods that
/// are fully optimised from the start.
/// </summary>
internal sealed partial class GroundPainter
{
    private byte[] PaintAll()
    {
        byte[] paint = new byte[PaintSize * PaintSize * 4];
        var here = new ParallelOptions { TaskScheduler = TaskScheduler.Current }; // keeps background painting on its own threads
        // Each row writes to its own slice of the array, so the threads need no lock.
        Parallel.For(0, PaintSize, here,
            row => PaintRow(row, MemoryMarshal.Cast<byte, Vector<uint>>(paint.AsSpan(row * PaintSize * 4, PaintSize * 4))));
        return paint;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void PaintRow(int row, Span<Vector<uint>> paint)
    {
        // Cells per painted place: with a size of 64, 64 / 2048 = 0.03125, and the first place is
        // sampled in its middle, at 0.015625.
        float cells = (float)_ground.Size / PaintSize;
        for (int i = 0; i < paint.Length; i++)
        {
            Lanes column = (Lanes)Vector.CreateSequence(i * Lanes.Count, 1);
            paint[i] = ColorAt((column + 0.5f) * cells, (row + 0.5f) * cells).Packed;
        }
    }

    /// <summary>
    /// The lanes must be neighbours in one row, with x ascending and z equal, because Frayed looks
    /// for edges just between the first and last x, at the first z.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private Colors ColorAt(Lanes x, Lanes z)
    {
        Lanes slow = Noise.Layers(x * 0.16f, z * 0.16f, 2, 21);
        Lanes patch = Noise.Layers(x * 0.8f + slow * 2, z * 0.8f, 3, 22);
        // Without _land, grass covers everything, which also hides the default colour below.
        Lanes green = _land == null ? 1 : Frayed(_grass, x, z);
        Colors color = _land?.Color(x, z, slow, patch, Fine(x, z, patch), Share(_shore, x, z)) ?? default;
        if (AnyOf(green))
        {
            color = Mix(color, Grass(x, z, slow, patch), green);
        }
        if (_land == null || _land.Grows)
        {
            color = Mix(color, Rgb(0x4F6E42) * (0.9f + 0.2f * patch), 0.6f * Share(_wood, x, z));
        }
        foreach ((GroundCover cover, float[] where) in _covers)
        {
            // _land is already the base, so it gets no second layer. Straight covers keep to the
            // cells' edges: a share up to 0.4 shows nothing, from 0.6 everything.
            Lanes share = cover == _land ? 0
                : cover.Straight || _land is { Straight: true } ? Noise.Step(0.4f, 0.6f, Share(where, x, z))
                : Frayed(where, x, z);
            if (AnyOf(share))
            {
                color = Mix(color, cover.Color(x, z, slow, patch, Fine(x, z, patch), Share(_shore, x, z)), share);
            }
        }
        Lanes path = Frayed(_path, x, z);
        if (AnyOf(path))
        {
            // The path is opaque from a share of 0.35, while Sunk darkens up to a share of 1, so
            // the shaded rim stays visible.
            color = Mix(color, Path(x, z, patch, path) * Sunk(path, 0.15f), Noise.Step(0, 0.35f, path));
        }
        Lanes paving = Frayed(_paving, x, z);
        if (AnyOf(paving))
        {
            color = Mix(color, Paving(x, z, Fine(x, z, patch)) * Sunk(paving, 0.27f), Noise.Step(0, 0.3f, paving));
        }
        if (_mosaic?.Share(x, z) is { } round && AnyOf(round))
        {
            color = Mix(color, _mosaic.Color(x, z, Fine(x, z, patch)), round);
        }
        // Positive under water. The patches shift the waterline: a patch of 0.75 takes 0.05 off
        // the depth.
        Lanes depth = DepthAt(x, z) - (patch - 0.5f) * 0.2f;
        Lanes beach = 1 - Noise.Step(0, 0.4f, Share(_wood, x, z)); // no beach on steep banks under trees, where the sand would look jagged
        Colors bank = Rgb(_land?.Bank ?? GroundCover.Sandy);
        Lanes uneven = 0.3f * (Noise.Layers(x * 0.45f, z * 0.45f, 2, 34) - 0.62f); // lets grass grow down to the water in some places
        // Sand begins above the water, at -0.17, and gets darker from -0.1 to the waterline.
        color = Mix(color, Mix(bank, bank * 0.86f, Noise.Step(-0.1f, 0, depth)), beach * Noise.Step(-0.17f, -0.06f, depth + uneven));
        // Comes last, so that water also tints paths and paving that run into it.
        return Mix(color, Rgb(0x8FA07A), Noise.Step(0.05f, 0.5f, depth));
    }

    /// <summary>
    /// One lane above zero is enough to calculate a layer; the others keep their colour through
    /// their share of 0.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static bool AnyOf(Lanes share) => Vector.GreaterThanAny<float>(share, Vector<float>.Zero);

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static Lanes Fine(Lanes x, Lanes z, Lanes patch) => Noise.Value(x * 9 + patch * 6, z * 9, 23);

    /// <summary>Darkens the edges of paths, which lie in the shade of the higher grass. Pale earth is darkened less than stones, or it would look burnt.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Lanes Sunk(Lanes share, float dark) => 1 - dark * Noise.Step(1, 0.3f, share);

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private Lanes DepthAt(Vector<float> x, Vector<float> z)
    {
        Span<float> depths = stackalloc float[Lanes.Count];
        for (int i = 0; i < depths.Length; i++)
        {
            depths[i] = _ground.DepthAt(x[i], z[i]);
        }
        return new Vector<float>(depths);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static Colors Grass(Lanes x, Lanes z, Lanes slow, Lanes patch)
    {
        Colors color = Mix(Rgb(0x64934A), Rgb(0x82A856), Noise.Step(0.3f, 0.7f, slow));
        color = Mix(color, Rgb(0xA0BA66), 0.4f * Noise.Step(0.5f, 0.68f, patch) * Noise.Step(0.3f, 0.6f, slow + 0.1f));
        // The limits are reversed: the dark tint grows as patch falls from 0.46 to 0.3.
        color = Mix(color, Rgb(0x4D7D4C), 0.35f * Noise.Step(0.46f, 0.3f, patch));
        return Mix(color, Rgb(0xB9B46C), 0.35f * Noise.Step(0.7f, 0.85f, Noise.Value(x * 0.26f, z * 0.26f, 31)))
            * GroundCover.Blades(x, z, slow, patch);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static Colors Path(Lanes x, Lanes z, Lanes patch, Lanes share)
    {
        Colors dark = Rgb(0xB58A5C);
        Colors color = Mix(Rgb(0xCFA877), dark, Noise.Step(0.45f, 0.7f, patch));
        color = Mix(color, Rgb(0xDDBF92), 0.5f * Noise.Step(0.5f, 0.66f, Noise.Layers(x * 1.3f, z * 1.3f, 2, 33)));
        return GroundCover.Strewn(Mix(dark * 0.84f, color, Noise.Step(0, 0.9f, share)), Rgb(0xD9C3A2), x, z);
    }

    /// <summary>Paving of rounded stones, lit by the evening sun. The joints are where the two nearest stones are equally far away.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static Colors Paving(Lanes x, Lanes z, Lanes fine)
    {
        const float Stones = 1.45f, Loose = 0.62f, Most = 0.8f;
        // Broken and Middle need the same seed and Loose, or the middles wouldn't belong to the
        // stones found.
        const int Seed = 41;
        (Lanes joint, Vector<int> stoneX, Vector<int> stoneZ) = Noise.Broken(x * Stones, z * Stones, Loose, Seed);
        (Lanes middleX, Lanes middleZ) = Noise.Middle(stoneX, stoneZ, Loose, Seed);
        // Signed distance from the stone's middle along the light: 0.3 in x and -0.2 in z give
        // 0.45 + 0.14 = 0.59, which darkens the rim by 0.34 * 0.59, about 20%. Negative values
        // brighten it.
        Lanes away = ((x * Stones - middleX) * 1.5f - (z * Stones - middleZ) * 0.7f).Clamp(-Most, Most);
        // Hashing the stone instead of the place gives each stone a single shade.
        Colors stone = Rgb(0xC9BDA8) * (0.88f + 0.2f * Noise.Hash(stoneX, stoneZ, 43)) * (1 + 0.06f * (fine - 0.5f));
        stone = Mix(stone, Rgb(0xB9A9B0), 0.5f * Noise.Hash(stoneX, stoneZ, 44) * Noise.Hash(stoneX, stoneZ, 45));
        return Mix(Rgb(0x8F8271), stone * (1 - 0.34f * away * Noise.Step(0.5f, 0.08f, joint)), Noise.Step(0.05f, 0.16f, joint));
    }
}
