namespace Tiv.Engine;

/// <summary>Works out the light of all lamps on a map, seen from above: four numbers for each place, the last one unused.</summary>
internal static class LampLight
{
    /// <summary>How many places there are along each side of a cell.</summary>
    public const int Fine = 4;

    public static float[] OnGround(int size, IEnumerable<Lamp> lamps)
    {
        int side = size * Fine;
        float[] light = new float[side * side * 4];
        foreach ((Vector3 place, Vector3 color, float reach, _) in lamps)
        {
            int left = Math.Max(0, (int)((place.X - reach) * Fine)), right = Math.Min(side - 1, (int)((place.X + reach) * Fine));
            int low = Math.Max(0, (int)((place.Z - reach) * Fine)), high = Math.Min(side - 1, (int)((place.Z + reach) * Fine));
            for (int row = low; row <= high; row++)
            {
                for (int column = left; column <= right; column++)
                {
                    float away = new Vector2((column + .5f) / Fine - place.X, (row + .5f) / Fine - place.Z).Length() / reach;
                    float share = MathF.Max(0, 1 - away * away);
                    share = share * share / (1 + away * away * 16);
                    int at = (row * side + column) * 4;
                    light[at] += color.X * share;
                    light[at + 1] += color.Y * share;
                    light[at + 2] += color.Z * share;
                }
            }
        }
        return light;
    }
}
