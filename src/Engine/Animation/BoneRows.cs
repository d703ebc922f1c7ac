using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Tiv.Engine;

/// <summary>
/// How poses lie in memory: one row for each number of a <see cref="BonePose"/>, in the same order, with the values of
/// all bones. So one instruction works out several bones.
/// </summary>
internal static unsafe class BoneRows
{
    public const int Rotation = 3;
    public const int Scale = 7;
    public const int All = 10;

    /// <summary>The length of a row: the number of bones, rounded up to fill whole vector registers.</summary>
    public static int Width(int bones) => (bones + Vector<float>.Count - 1) / Vector<float>.Count * Vector<float>.Count;

    public static float[] Of(BonePose[] pose, bool scaled)
    {
        ReadOnlySpan<float> numbers = MemoryMarshal.Cast<BonePose, float>(pose);
        int width = Width(pose.Length);
        float[] rows = new float[(scaled ? All : Scale) * width];
        rows.AsSpan((Scale - 1) * width, width).Fill(1); // the unused places at the end of the row hold a valid rotation, too
        for (int i = 0; i < rows.Length; i++)
        {
            if (i % width < pose.Length)
            {
                rows[i] = numbers[i % width * All + i / width];
            }
        }
        return rows;
    }

    /// <summary>
    /// Adds up the three axes of the parent bone, each times its share. The shares lie <paramref name="apart"/> numbers
    /// apart in memory.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Vector4 Mix(float* shares, int apart, Vector4 x, Vector4 y, Vector4 z) =>
        Vector4.MultiplyAddEstimate(x, new Vector4(shares[0]), y * shares[apart]) + z * shares[2 * apart];
}
