namespace Tiv;

/// <summary>The arithmetic of walking along corners.</summary>
internal static class PathEnd
{
    /// <summary>Takes a length off the end of the way, round its corners: who only left out the last one could end up inside whom they went to. The first step stays.</summary>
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

    /// <summary>The announced way begins as the known one does, and is no longer.</summary>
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

    /// <summary>Where a step leads, past as many corners as it reaches; false when it reaches the last. Heights don't count.</summary>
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
