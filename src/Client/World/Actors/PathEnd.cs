namespace Tiv;

/// <summary>Calculations for walking along a path.</summary>
internal static class PathEnd
{
    /// <summary>
    /// Shortens the path at its end by a length, also around corners, so that the character doesn't stop inside the one it goes to.
    /// The first part is never removed completely.
    /// </summary>
    public static void Shorten(List<Vector3> path, Vector3 start, float length)
    {
        while (length > 0)
        {
            Vector3 back = (path.Count > 1 ? path[^2] : start) - path[^1];
            float last = back.Length();
            if (last > length)
            {
                path[^1] += back / last * length;
                return;
            }
            if (path.Count == 1)
            {
                return;
            }
            path.RemoveAt(path.Count - 1);
            length -= last;
        }
    }

    /// <summary>True if the new path begins like the known one and isn't longer.</summary>
    public static bool IsSame(List<Vector3> known, Vector3[] next)
    {
        if (next.Length == 0 || known.Count < next.Length)
        {
            return false;
        }
        for (int i = 0; i < next.Length; i++)
        {
            if (Vector3.Distance(known[i], next[i]) > CGameUtility.s_fEpsilon)
            {
                return false;
            }
        }
        return true;
    }

    /// <summary>Calculates one step along the path, which may pass several corners. False if it reaches the end.</summary>
    public static bool Advance(List<Vector3> path, ref int corner, Vector3 from, float step, out Vector3 way)
    {
        way = Vector3.Zero;
        while (corner < path.Count)
        {
            Vector3 next = CGameUtility.Flat(path[corner] - from - way);
            float length = next.Length();
            if (step <= length)
            {
                way += CGameUtility.Direction(next) * step;
                return true;
            }
            way += next;
            step -= length;
            corner++;
        }
        corner = Math.Max(0, path.Count - 1);
        return false;
    }
}
