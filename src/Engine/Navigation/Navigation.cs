namespace Tiv.Engine;

/// <summary>A way over the ground. Each search fills it anew.</summary>
public sealed class NavPath
{
    public List<Vector3> Corners { get; } = [];

    /// <summary>Whether the way reaches its goal. If not, it ends at the reachable point nearest to the goal.</summary>
    public bool Complete { get; internal set; }
}

/// <summary>Answers questions about the walkable ground of the present map. Without a map nothing is walkable.</summary>
public static class Navigation
{
    private static readonly PathSearch s_search = new();

    static Navigation() => Loop.Restarted += static () => Ground = null;

    public static NavGrid? Ground { get; set; }

    /// <summary>Finds the nearest walkable point within the range.</summary>
    public static bool Nearest(Vector3 point, float range, out Vector3 found)
    {
        found = point;
        return Ground is { } ground && ground.Nearest(point, range, out found);
    }

    /// <summary>Finds the shortest way. False if there is no walkable ground near the start.</summary>
    /// <param name="from">Where the way begins.</param>
    /// <param name="to">Where the way shall end.</param>
    /// <param name="path">Receives the corners of the way.</param>
    /// <param name="strolls">Whether the way avoids people and low treetops, if there is another way.</param>
    public static bool FindPath(Vector3 from, Vector3 to, NavPath path, bool strolls = false)
    {
        path.Corners.Clear();
        path.Complete = false;
        return Ground is { } ground && s_search.Run(ground, from, to, path, strolls);
    }

    /// <summary>
    /// Whether any way leads to the place, or to within the given distance of it if an obstacle stands there. Much
    /// faster than finding the way.
    /// </summary>
    public static bool Leads(Vector3 from, Vector3 to, float near)
    {
        if (Ground is not { } ground)
        {
            return false;
        }
        int here = ground.Part(from), there = ground.Part(to);
        if (here == 0 && Nearest(from, PathSearch.WayOut, out Vector3 open))
        {
            here = ground.Part(open);
        }
        if (here == 0 || there != 0)
        {
            return here != 0 && here == there;
        }
        for (int z = NavGrid.Cell(to.Z - near); z <= NavGrid.Cell(to.Z + near); z++)
        {
            for (int x = NavGrid.Cell(to.X - near); x <= NavGrid.Cell(to.X + near); x++)
            {
                if (ground.Part(x, z) == here)
                {
                    return true;
                }
            }
        }
        return false;
    }

    /// <summary>True if something blocks the straight line; <paramref name="edge"/> is where it ends.</summary>
    public static bool Cast(Vector3 from, Vector3 to, out Vector3 edge)
    {
        edge = from;
        if (Ground is not { } ground)
        {
            return true;
        }
        bool stopped = GridRay.Cast(ground, from, to, out Vector3 end);
        edge = ground.OnGround(end);
        return stopped;
    }
}
