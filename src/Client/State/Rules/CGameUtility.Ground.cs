namespace Tiv;

/// <summary>Positions and paths on the ground. If a map is loaded, its cells are used, otherwise only the walkable ground.</summary>
internal static partial class CGameUtility
{
    /// <summary>Distances, speeds and heights below this count as zero.</summary>
    public const float s_fEpsilon = 0.001f;
    public const float c_fVisibleDist = 15;
    public const float c_fSearchNearness = 15;
    public const float c_fSearchLongdistance = 40;

    private const float c_fNavPathMovePossibleDist = 5;
    private const float Detour = 15;
    private const float Tiny = 1e-5f;
    private const int Tries = 10;

    /// <summary>Marks the absence of a position.</summary>
    public static readonly Vector3 s_vInvalidPos = new(-99999.9f);

    private static readonly NavPath s_NavPath = new();

    /// <summary>Puts a point onto the ground. False if there is no ground; the point is then unchanged.</summary>
    public static bool SamplePosition(Vector3 position, out Vector3 ground, bool sampleAllowed)
    {
        ground = position;
        if (CMapManager.HasInstance && CMapManager.s_Instance.GetCellHeight(position) is > s_fEpsilon and var height)
        {
            ground = position with { Y = height };
            return true;
        }
        return (sampleAllowed || !CMapManager.HasInstance) && Navigation.Nearest(position, 2, out ground);
    }

    /// <summary>Finds a random point near another, at least <paramref name="minRange"/> away.</summary>
    public static bool GetArroundPos(Vector3 position, out Vector3 ground, float randomRange, float minRange)
    {
        for (int i = 0; i < Tries; i++)
        {
            Vector3 offset = new((Luck.Any.NextSingle() * 2 - 1) * randomRange, 0, (Luck.Any.NextSingle() * 2 - 1) * randomRange);
            if (offset.Length() < minRange)
            {
                offset = Direction(offset) * minRange;
            }
            if (SamplePosition(position + offset, out ground, sampleAllowed: true))
            {
                return true;
            }
        }
        ground = position;
        return false;
    }

    /// <summary>The corners of a path, from its start to its end; null if there is none.</summary>
    /// <param name="from">The start.</param>
    /// <param name="to">The goal.</param>
    /// <param name="strolls">True to avoid people and low trees where another path is possible.</param>
    public static Vector3[]? CalculatePath(Vector3 from, Vector3 to, bool strolls = false)
    {
        if (Navigation.FindPath(from, to, s_NavPath, strolls))
        {
            return [.. s_NavPath.Corners];
        }
        return SamplePosition(from, out Vector3 start, sampleAllowed: true)
            && SamplePosition(to + Direction(from - to), out Vector3 end, sampleAllowed: true)
            && Navigation.FindPath(start, end, s_NavPath, strolls) ? [.. s_NavPath.Corners] : null;
    }

    /// <summary>The length of the path. For unreachable points it is slightly more than the direct distance.</summary>
    public static float CalculatePathDistance(Vector3 from, Vector3 to)
    {
        if (CalculatePath(from, to) is not { } corners)
        {
            return Vector3.Distance(from, to) + Detour;
        }
        float length = 0;
        for (int i = 1; i < corners.Length; i++)
        {
            length += Vector3.Distance(corners[i - 1], corners[i]);
        }
        return length;
    }

    /// <summary>True if something blocks the straight way. Objects don't block a dash.</summary>
    public static bool HaveBarrierInPos(Vector3 from, Vector3 to, float boxRadius = 0, bool dash = false)
    {
        if (!CMapManager.HasInstance)
        {
            return CalculatePath(from, to) is not { Length: <= 2 };
        }
        Vector3 way = Flat(to - from);
        Vector3 step = Direction(way);
        for (float left = way.Length() - boxRadius; left > 1; left--)
        {
            if (!CMapManager.s_Instance.GetCellMovable(from, onlyMap: dash, portal: false))
            {
                return true;
            }
            from += step;
        }
        return false;
    }

    /// <summary>The point where a ray meets walkable ground.</summary>
    public static bool NavMeshRaycast(Ray ray, float distance, float radius, out Vector3 hit)
    {
        int steps = (int)MathF.Round(distance / (1.5f * radius), MidpointRounding.ToEven);
        for (int i = 0; i < steps; i++)
        {
            Vector3 at = ray.At(1.5f * radius * i + radius);
            if (Navigation.Nearest(at, radius, out hit) && MathF.Abs(hit.Y - at.Y) <= radius)
            {
                return true;
            }
        }
        hit = Vector3.Zero;
        return false;
    }

    /// <summary>The horizontal direction with length 1; zero if the points are above each other.</summary>
    public static Vector3 FlatDirection(Vector3 from, Vector3 to) => Direction(Flat(to - from));

    /// <summary>The smallest horizontal distance between a straight way and a place.</summary>
    public static float Passes(Vector3 from, Vector3 to, Vector3 place)
    {
        (Vector3 way, Vector3 aside) = (Flat(to - from), Flat(place - from));
        float passed = way == Vector3.Zero ? 0 : Math.Clamp(Vector3.Dot(aside, way) / way.LengthSquared(), 0, 1);
        return (aside - passed * way).Length();
    }

    public static Vector3 Flat(Vector3 vector) => vector with { Y = 0 };

    /// <summary>The vector with length 1, or zero if it is too short.</summary>
    public static Vector3 Direction(Vector3 vector) => vector.Length() is > Tiny and var length ? vector / length : Vector3.Zero;
}
