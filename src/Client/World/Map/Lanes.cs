/*
 * Wraps a hardware vector of floats so that formulas can be written as for single numbers. Plain
 * floats convert implicitly and fill all lanes, so both mix in one expression.
 */
using System.Runtime.CompilerServices;

namespace Tiv;

/// <summary>Several numbers that the processor calculates with at once. Each operation applies to all of them.</summary>
internal readonly struct Lanes(Vector<float> all)
{
    private readonly Vector<float> _all = all;

    /// <summary>
    /// Depends on the processor, for example 4 or 8, so loops must step by it.
    /// </summary>
    public static int Count => Vector<float>.Count;

    public float First => _all[0];
    public float Last => _all[Count - 1];

    public static implicit operator Lanes(float same) => new(new Vector<float>(same));
    public static implicit operator Lanes(Vector<float> all) => new(all);
    public static implicit operator Vector<float>(Lanes lanes) => lanes._all;
    public static explicit operator Lanes(Vector<int> whole) => new(Vector.ConvertToSingle(whole));

    public static Lanes operator +(Lanes a, Lanes b) => a._all + b._all;
    public static Lanes operator -(Lanes a, Lanes b) => a._all - b._all;
    public static Lanes operator *(Lanes a, Lanes b) => a._all * b._all;
    public static Lanes operator /(Lanes a, Lanes b) => a._all / b._all;

    /// <summary>
    /// Rounds down before converting: -0.5 becomes -1, where a cast alone would give 0. Values must
    /// fit an int, as other results differ between processors.
    /// </summary>
    public Vector<int> Floor() => Vector.ConvertToInt32Native(Vector.Floor(_all));

    public Lanes Clamp(float least, float most) => Vector.Min(Vector.Max(_all, new Vector<float>(least)), new Vector<float>(most));

    /// <summary>Takes the values at several positions of a list.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static Lanes Pick(float[] values, Vector<int> places)
    {
        Span<float> picked = stackalloc float[Count];
        for (int i = 0; i < picked.Length; i++)
        {
            // Reads one lane at a time; a place outside the list throws.
            picked[i] = values[places[i]];
        }
        return new Vector<float>(picked);
    }
}
