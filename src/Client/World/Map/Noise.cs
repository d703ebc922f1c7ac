namespace Tiv;

/// <summary>Chance that is the same in every build.</summary>
internal static class Noise
{
    /// <summary>0 to 1 for a pair of whole numbers.</summary>
    public static float Hash(int x, int y, int seed = 0)
    {
        uint h = unchecked((uint)(x * 374761393 + y * 668265263 + seed * 1442695041));
        h = (h ^ (h >> 13)) * 1274126177;
        h ^= h >> 16;
        h *= 2246822519;
        h ^= h >> 13;
        return (h & 0xFFFFFF) / 16777215f;
    }

    /// <summary>Hash values with soft ways between them.</summary>
    public static float Value(float x, float y, int seed = 0)
    {
        int column = (int)MathF.Floor(x);
        int row = (int)MathF.Floor(y);
        float u = Soft(x - column);
        float v = Soft(y - row);
        float low = Mix(Hash(column, row, seed), Hash(column + 1, row, seed), u);
        float high = Mix(Hash(column, row + 1, seed), Hash(column + 1, row + 1, seed), u);
        return Mix(low, high, v);
    }

    /// <summary>Coarse and fine noise together.</summary>
    public static float Layers(float x, float y, int count, int seed = 0)
    {
        float sum = 0;
        float weight = 0.5f;
        float total = 0;
        for (int i = 0; i < count; i++)
        {
            sum += weight * Value(x, y, seed + i * 17);
            total += weight;
            weight *= 0.5f;
            x = x * 2.03f + 3.1f;
            y = y * 2.03f + 1.7f;
        }
        return sum / total;
    }

    public static float Mix(float a, float b, float t) => a + (b - a) * t;

    /// <summary>0 below one edge, 1 above the other, soft between; the edges may be turned round.</summary>
    public static float Step(float from, float to, float x) => Soft(Math.Clamp((x - from) / (to - from), 0, 1));

    private static float Soft(float t) => t * t * (3 - 2 * t);
}
