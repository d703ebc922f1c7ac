/*
 * Derives pseudo-random values from nothing but coordinates and a seed, with no stored state, so
 * equal arguments repeat the same pattern. Hash scrambles whole-number cells, Value blends the
 * hashes of a cell's four corners, and Layers sums Value at growing frequencies. Broken instead
 * uses Middle to shift one point per cell by two hashes and compares distances to them. The vector
 * overloads do the work on several points at once; the scalar overloads fill all lanes with one
 * point and take the first.
 */
using System.Runtime.CompilerServices;

namespace Tiv;

/// <summary>Random-looking values that are the same on every computer.</summary>
internal static class Noise
{
    /// <summary>A value from 0 to 1 for a pair of whole numbers.</summary>
    public static float Hash(int x, int y, int seed = 0) => Hash(new Vector<int>(x), new Vector<int>(y), seed).First;

    /// <summary>Smooth noise between the values of <see cref="Hash(int, int, int)"/>.</summary>
    public static float Value(float x, float y, int seed = 0) => Value((Lanes)x, y, seed).First;

    /// <summary>Adds coarse and fine noise.</summary>
    public static float Layers(float x, float y, int count, int seed = 0) => Layers((Lanes)x, y, count, seed).First;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Lanes Hash(Vector<int> x, Vector<int> y, int seed)
    {
        // Overflow is intended here and simply wraps. The bits become unsigned because a later
        // factor exceeds the range of int.
        var h = (x * 374761393 + y * 668265263 + new Vector<int>(unchecked(seed * 1442695041))).As<int, uint>();
        h = (h ^ (h >>> 13)) * 1274126177;
        h ^= h >>> 16;
        h *= 2246822519;
        h ^= h >>> 13;
        // Only 24 bits are kept, as a float holds such whole numbers exactly; dividing by the
        // largest one gives 0 to 1, both included.
        return (Lanes)(h & new Vector<uint>(0xFFFFFF)).As<uint, int>() / 16777215f;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static Lanes Value(Lanes x, Lanes y, int seed)
    {
        Vector<int> column = x.Floor();
        Vector<int> row = y.Floor();
        // The softened fractions have no slope at 0 and 1, so neighbouring cells join without a
        // visible crease.
        Lanes u = Soft(x - (Lanes)column);
        Lanes v = Soft(y - (Lanes)row);
        Lanes low = Mix(Hash(column, row, seed), Hash(column + Vector<int>.One, row, seed), u);
        Lanes high = Mix(Hash(column, row + Vector<int>.One, seed), Hash(column + Vector<int>.One, row + Vector<int>.One, seed), u);
        return Mix(low, high, v);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static Lanes Layers(Lanes x, Lanes y, int count, int seed)
    {
        Lanes sum = 0;
        float weight = 0.5f;
        float total = 0;
        for (int i = 0; i < count; i++)
        {
            // The sum is divided by the total weight, so the result stays from 0 to 1: three
            // layers weigh 0.5 + 0.25 + 0.125 = 0.875. The count must be at least 1, or this total
            // is 0.
            sum += weight * Value(x, y, seed + i * 17);
            total += weight;
            weight *= 0.5f;
            // With a plain doubling and no shift, corners of the coarse grid would also be corners
            // of each finer one.
            x = x * 2.03f + 3.1f;
            y = y * 2.03f + 1.7f;
        }
        return sum / total;
    }

    /// <summary>Divides the plane into irregular pieces. Returns how much farther the second nearest middle is than the nearest, and the cell of the nearest.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static (Lanes Edge, Vector<int> X, Vector<int> Z) Broken(Lanes x, Lanes z, float loose, int seed)
    {
        (Vector<float> nearest, Vector<float> second) = (new(9), new(9));
        (Vector<int> pieceX, Vector<int> pieceZ) = (default, default);
        Vector<int> column = x.Floor();
        Vector<int> row = z.Floor();
        for (int right = -1; right <= 1; right++)
        {
            for (int up = -1; up <= 1; up++)
            {
                Vector<int> i = column + new Vector<int>(right);
                Vector<int> j = row + new Vector<int>(up);
                (Lanes middleX, Lanes middleZ) = Middle(i, j, loose, seed);
                (Lanes dx, Lanes dz) = (middleX - x, middleZ - z);
                Vector<float> distance = Vector.SquareRoot<float>(dx * dx + dz * dz);
                Vector<int> nearer = Vector.LessThan(distance, nearest);
                // This must precede the update of nearest, whose old value moves to second.
                // Distances 0.8, 0.5, 0.6 end as nearest 0.5 and second 0.6.
                second = Vector.ConditionalSelect(nearer, nearest, Vector.Min(distance, second));
                nearest = Vector.Min(distance, nearest);
                pieceX = Vector.ConditionalSelect(nearer, i, pieceX);
                pieceZ = Vector.ConditionalSelect(nearer, j, pieceZ);
            }
        }
        // The difference is 0 on the border between two pieces and grows towards their middles.
        return (second - nearest, pieceX, pieceZ);
    }

    /// <summary>The middle of a cell's piece.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static (Lanes X, Lanes Z) Middle(Vector<int> x, Vector<int> z, float loose, int seed) =>
        ((Lanes)x + 0.5f + (Hash(x, z, seed) - 0.5f) * loose, (Lanes)z + 0.5f + (Hash(x, z, seed + 1) - 0.5f) * loose);

    public static float Mix(float a, float b, float t) => a + (b - a) * t;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Lanes Mix(Lanes a, Lanes b, Lanes t) => a + (b - a) * t;

    /// <summary>0 before <paramref name="from"/>, 1 after <paramref name="to"/>, and smooth in between. The two may be in reverse order.</summary>
    public static float Step(float from, float to, float x) => Soft(Math.Clamp((x - from) / (to - from), 0, 1));

    /// <summary>
    /// The ends must differ, as their difference is the divisor. In reverse order both signs
    /// cancel: from 3 to 1, x = 1.5 gives 0.75, softened to about 0.84.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Lanes Step(float from, float to, Lanes x) => Soft(((x - from) / (to - from)).Clamp(0, 1));

    private static float Soft(float t) => t * t * (3 - 2 * t);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Lanes Soft(Lanes t) => t * t * (3 - 2 * t);
}
