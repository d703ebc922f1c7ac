using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Tiv.Engine;

/// <summary>
/// Poses as they lie in memory: each number of all bones has a row of its own, so that one instruction works out several
/// bones. The rows follow each other like the numbers of a <see cref="BonePose"/>.
/// </summary>
internal static unsafe class BoneRows
{
    public const int Rotation = 3;
    public const int Scale = 7;
    public const int All = 10;

    /// <summary>Of each row: whole registers.</summary>
    public static int Width(int bones) => (bones + Vector<float>.Count - 1) / Vector<float>.Count * Vector<float>.Count;

    public static float[] Of(BonePose[] pose, bool scaled)
    {
        ReadOnlySpan<float> numbers = MemoryMarshal.Cast<BonePose, float>(pose);
        int width = Width(pose.Length);
        float[] rows = new float[(scaled ? All : Scale) * width];
        rows.AsSpan((Scale - 1) * width, width).Fill(1); // what only fills a register isn't turned
        for (int i = 0; i < rows.Length; i++)
        {
            if (i % width < pose.Length)
            {
                rows[i] = numbers[i % width * All + i / width];
            }
        }
        return rows;
    }

    /// <summary>Three shares, so far apart in memory, of the three axes that something hangs on.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Vector4 Mix(float* shares, int apart, Vector4 x, Vector4 y, Vector4 z) =>
        Vector4.MultiplyAddEstimate(x, new Vector4(shares[0]), y * shares[apart]) + z * shares[2 * apart];
}
