namespace Tiv;

/// <summary>Where one can stand and how one gets there. The map's cells answer while there is a map, else the walkable ground alone.</summary>
internal static partial class CGameUtility
{
    /// <summary>Smaller distances, speeds and heights count as none.</summary>
    public const float s_fEpsilon = 0.001f;
    public const float c_fVisibleDist = 15;
    public const float c_fSearchNearness = 15;
    public const float c_fSearchLongdistance = 40;

    private const float c_fNavPathMovePossibleDist = 5;
    private const float Detour = 15;
    private const float Tiny = 1e-5f;
    private const int Tries = 10;

    /// <summary>Stands for no place at all.</summary>
    public static readonly Vector3 s_vInvalidPos = new(-99999.9f);

    private static readonly NavPath s_NavPath = new();

    /// <summary>The point on the ground. Without any, the point stays as it is.</summary>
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

    /// <summary>A random point near another, at least so far away.</summary>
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

    /// <summary>The corners of the way, from its start to where it ends; null without one.</summary>
    /// <param name="from">Where it begins.</param>
    /// <param name="to">Where it shall end.</param>
    /// <param name="strolls">Round people and low crowns, where there is another way.</param>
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

    /// <summary>What can't be reached counts as a little farther than it looks.</summary>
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

    /// <summary>Something stands in the straight way. A dash passes what objects block.</summary>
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

    /// <summary>Where a ray meets the ground that can be walked on.</summary>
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

    /// <summary>The direction on the ground, of length 1; nothing for a point straight above.</summary>
    public static Vector3 FlatDirection(Vector3 from, Vector3 to) => Direction(Flat(to - from));

    /// <summary>How near a straight way comes to a place, seen from above.</summary>
    public static float Passes(Vector3 from, Vector3 to, Vector3 place)
    {
        (Vector3 way, Vector3 aside) = (Flat(to - from), Flat(place - from));
        float passed = way == Vector3.Zero ? 0 : Math.Clamp(Vector3.Dot(aside, way) / way.LengthSquared(), 0, 1);
        return (aside - passed * way).Length();
    }

    public static Vector3 Flat(Vector3 vector) => vector with { Y = 0 };

    /// <summary>Length 1, or nothing when there is hardly any.</summary>
    public static Vector3 Direction(Vector3 vector) => vector.Length() is > Tiny and var length ? vector / length : Vector3.Zero;
}
