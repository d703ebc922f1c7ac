namespace Tiv.Engine;

/// <summary>Finds the shortest way from cell to cell and straightens it. Its arrays are reused by the next search.</summary>
internal sealed class PathSearch
{
    /// <summary>How far to look for open ground if the start itself is blocked by an obstacle.</summary>
    public const float WayOut = 6;

    private const float Diagonal = 1.41421356f;

    /// <summary>How many steps a way may be longer in order to avoid the first cell that is to be avoided.</summary>
    private const float Detour = 6;

    /// <summary>
    /// The same for each further such cell. It is less, so that a way passes between two people who stand close
    /// together instead of leading round a house.
    /// </summary>
    private const float Among = 2;
    private static readonly (int X, int Z)[] s_steps = [(1, 0), (-1, 0), (0, 1), (0, -1), (1, 1), (1, -1), (-1, 1), (-1, -1)];

    private readonly PriorityQueue<int, float> _open = new();
    private readonly List<Vector3> _cells = [];
    private float[] _cost = [];
    private int[] _from = [];
    private int[] _seen = [];
    private int _run;
    private bool _strolls;

    /// <param name="ground">The ground to search.</param>
    /// <param name="from">Where the way begins.</param>
    /// <param name="to">Where the way shall end.</param>
    /// <param name="path">Receives the corners of the way.</param>
    /// <param name="strolls">Whether the way avoids cells that are marked as such, if there is another way.</param>
    public bool Run(NavGrid ground, Vector3 from, Vector3 to, NavPath path, bool strolls = false)
    {
        _strolls = strolls;
        if (!ground.IsOpen(from))
        {
            // an obstacle stands on the start: the way first leads out of it
            if (!ground.Nearest(from, WayOut, out Vector3 open) || !Run(ground, open, to, path, strolls))
            {
                return false;
            }
            path.Corners.Insert(0, from);
            return true;
        }
        if (!GridRay.Cast(ground, from, to, out _, out int shunned) && (shunned == 0 || !strolls))
        {
            path.Corners.Add(from);
            path.Corners.Add(ground.OnGround(to));
            path.Complete = true;
            return true;
        }
        int start = Index(ground, from);
        int goal = ground.IsOpen(to) ? Index(ground, to) : -1;
        int end = Find(ground, start, goal, to);
        path.Complete = end == goal;
        Collect(ground, start, end, from, path.Complete ? ground.OnGround(to) : null);
        Straighten(ground, path.Corners);
        return true;
    }

    private static int Index(NavGrid ground, Vector3 at) => ground.Width * NavGrid.Cell(at.Z) + NavGrid.Cell(at.X);

    /// <summary>Returns the goal, or the reachable cell nearest to it.</summary>
    private int Find(NavGrid ground, int start, int goal, Vector3 to)
    {
        int size = ground.Width * ground.Depth;
        if (_cost.Length < size)
        {
            _cost = new float[size];
            _from = new int[size];
            _seen = new int[size];
            _run = 0;
        }
        _run++;
        _open.Clear();
        _cost[start] = 0;
        _from[start] = start;
        _seen[start] = _run;
        int best = start;
        float bestLeft = Left(ground, start, to);
        _open.Enqueue(start, bestLeft);
        while (_open.TryDequeue(out int cell, out float promised))
        {
            float left = Left(ground, cell, to);
            if (cell == goal)
            {
                return cell;
            }
            if (promised > _cost[cell] + left + 1e-3f)
            {
                continue; // this cell has already been reached on a shorter way
            }
            if (left < bestLeft)
            {
                (best, bestLeft) = (cell, left);
            }
            Spread(ground, cell, to);
        }
        return best;
    }

    private void Spread(NavGrid ground, int cell, Vector3 to)
    {
        int x = cell % ground.Width;
        int z = cell / ground.Width;
        foreach ((int stepX, int stepZ) in s_steps)
        {
            bool diagonal = stepX != 0 && stepZ != 0;
            if (!ground.IsOpen(x + stepX, z + stepZ) || (diagonal && (!ground.IsOpen(x + stepX, z) || !ground.IsOpen(x, z + stepZ))))
            {
                continue;
            }
            int next = cell + ground.Width * stepZ + stepX;
            float shunned = !_strolls || !ground.IsShunned(x + stepX, z + stepZ) ? 0 : ground.IsShunned(x, z) ? Among : Detour;
            float cost = _cost[cell] + (diagonal ? Diagonal : 1) + shunned;
            if (_seen[next] != _run || cost < _cost[next] - 1e-4f)
            {
                _cost[next] = cost;
                _from[next] = cell;
                _seen[next] = _run;
                _open.Enqueue(next, cost + Left(ground, next, to));
            }
        }
    }

    private static float Left(NavGrid ground, int cell, Vector3 to)
    {
        float x = MathF.Abs(cell % ground.Width - to.X);
        float z = MathF.Abs(cell / ground.Width - to.Z);
        return MathF.Max(x, z) + (Diagonal - 1) * MathF.Min(x, z);
    }

    private void Collect(NavGrid ground, int start, int end, Vector3 from, Vector3? goal)
    {
        _cells.Clear();
        if (goal is { } last)
        {
            _cells.Add(last);
        }
        for (int cell = end; cell != start; cell = _from[cell])
        {
            _cells.Add(ground.Center(cell % ground.Width, cell / ground.Width));
        }
        _cells.Add(from);
        _cells.Reverse();
    }

    /// <summary>Keeps only the points at which the way has to change its direction.</summary>
    private void Straighten(NavGrid ground, List<Vector3> corners)
    {
        corners.Add(_cells[0]);
        for (int i = 0; i < _cells.Count - 1;)
        {
            int next = i + 1;
            int borne = Shunned(ground, next);
            while (next + 1 < _cells.Count
                && !GridRay.Cast(ground, _cells[i], _cells[next + 1], out _, out int shunned)
                && (!_strolls || shunned <= borne + Shunned(ground, next + 1)))
            {
                next++;
                borne += Shunned(ground, next);
            }
            corners.Add(_cells[next]);
            i = next;
        }
    }

    private int Shunned(NavGrid ground, int corner) =>
        ground.IsShunned(NavGrid.Cell(_cells[corner].X), NavGrid.Cell(_cells[corner].Z)) ? 1 : 0;
}
