namespace Tiv.Engine;

/// <summary>A way over the ground, filled anew by each search.</summary>
public sealed class NavPath
{
    public List<Vector3> Corners { get; } = [];

    /// <summary>It reaches the goal; otherwise it ends at the nearest point that can be reached.</summary>
    public bool Complete { get; internal set; }
}

/// <summary>Questions about the walkable ground of the present map. Without a map nothing is walkable.</summary>
public static class Navigation
{
    private static readonly PathSearch Search = new();

    static Navigation() => Loop.Restarted += static () => Ground = null;

    public static NavGrid? Ground { get; set; }

    /// <summary>The nearest walkable point within the range.</summary>
    public static bool Nearest(Vector3 point, float range, out Vector3 found)
    {
        found = point;
        return Ground is { } ground && ground.Nearest(point, range, out found);
    }

    /// <summary>The corners of the shortest way. False when there is no ground around the start.</summary>
    /// <param name="from">Where it begins.</param>
    /// <param name="to">Where it shall end.</param>
    /// <param name="path">Takes the corners.</param>
    /// <param name="strolls">Round people and low crowns, where there is another way.</param>
    public static bool FindPath(Vector3 from, Vector3 to, NavPath path, bool strolls = false)
    {
        path.Corners.Clear();
        path.Complete = false;
        return Ground is { } ground && Search.Run(ground, from, to, path, strolls);
    }

    /// <summary>Whether a way leads there, or so near to something that stands there. Costs next to nothing, unlike the way.</summary>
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

    /// <summary>True when an edge stops the straight way; the point is where it ends.</summary>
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
