namespace Tiv.Engine;

/// <summary>Follows a straight line over the grid from cell to cell.</summary>
internal static class GridRay
{
    /// <summary>True if a closed cell blocks the line; <paramref name="end"/> then lies just before that cell.</summary>
    public static bool Cast(NavGrid ground, Vector3 from, Vector3 to, out Vector3 end) => Cast(ground, from, to, out end, out _);

    /// <param name="shunned">Returns how many cells the line crosses that ways should avoid; the first cell doesn't count.</param>
    public static bool Cast(NavGrid ground, Vector3 from, Vector3 to, out Vector3 end, out int shunned)
    {
        shunned = 0;
        int x = NavGrid.Cell(from.X);
        int z = NavGrid.Cell(from.Z);
        end = from;
        if (!ground.IsOpen(x, z))
        {
            return true;
        }
        Vector3 way = to - from;
        int stepX = Math.Sign(way.X);
        int stepZ = Math.Sign(way.Z);
        float perX = stepX == 0 ? float.PositiveInfinity : MathF.Abs(1 / way.X);
        float perZ = stepZ == 0 ? float.PositiveInfinity : MathF.Abs(1 / way.Z);
        float nextX = stepX == 0 ? float.PositiveInfinity : (x + 0.5f * stepX - from.X) / way.X;
        float nextZ = stepZ == 0 ? float.PositiveInfinity : (z + 0.5f * stepZ - from.Z) / way.Z;
        while (MathF.Min(nextX, nextZ) <= 1)
        {
            float at = MathF.Min(nextX, nextZ);
            bool corner = MathF.Abs(nextX - nextZ) < 1e-6f;
            int wasX = x;
            int wasZ = z;
            if (corner || nextX < nextZ)
            {
                x += stepX;
                nextX += perX;
            }
            if (corner || at == nextZ && x == wasX)
            {
                z += stepZ;
                nextZ += perZ;
            }
            // diagonally, nobody can pass between two closed cells that touch at their corners
            if (!ground.IsOpen(x, z) || (corner && (!ground.IsOpen(x, wasZ) || !ground.IsOpen(wasX, z))))
            {
                end = from + way * MathF.Max(0, at - 0.01f / MathF.Max(way.Length(), 0.01f));
                return true;
            }
            shunned += ground.IsShunned(x, z) ? 1 : 0;
        }
        end = to;
        return false;
    }
}
