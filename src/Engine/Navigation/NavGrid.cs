namespace Tiv.Engine;

/// <summary>
/// The walkable ground of a map: square cells, each one unit wide, with cell (x, z) around the point (x, z). Other code
/// decides by the same lists what is walkable, so ways always agree with it.
/// </summary>
public sealed class NavGrid
{
    private readonly IReadOnlyList<bool> _walkable;
    private readonly IReadOnlyList<float> _heights;
    private readonly int[] _blocked;
    private readonly int[] _shut;
    private readonly int[] _shunned;
    private readonly Stack<int> _spreads = new();

    /// <summary>For each cell the number of the connected area it belongs to. Null if obstacles have changed since it was last worked out.</summary>
    private int[]? _parts;

    public NavGrid(int width, int depth, IReadOnlyList<bool> walkable, IReadOnlyList<float> heights)
    {
        if (walkable.Count < width * depth || heights.Count < width * depth)
        {
            throw new ArgumentException($"A ground of {width} × {depth} cells needs as many heights and marks.");
        }
        Width = width;
        Depth = depth;
        _walkable = walkable;
        _heights = heights;
        _blocked = new int[width * depth];
        _shut = new int[width * depth];
        _shunned = new int[width * depth];
    }

    /// <summary>A copy of the ground without any obstacles.</summary>
    internal NavGrid(NavGrid other) : this(other.Width, other.Depth, other._walkable, other._heights) => _shunned = other._shunned;

    public int Width { get; }
    public int Depth { get; }

    public bool IsOpen(int x, int z) => IsGround(x, z) && _blocked[Width * z + x] == 0;

    /// <summary>Whether the cell is walkable ground, also if an obstacle stands on it.</summary>
    public bool IsGround(int x, int z) => (uint)x < (uint)Width && (uint)z < (uint)Depth && _walkable[Width * z + x];

    public bool IsOpen(Vector3 point) => IsOpen(Cell(point.X), Cell(point.Z));

    public Vector3 Center(int x, int z) => new(x, _heights[Width * z + x], z);

    /// <summary>Finds the nearest walkable point within the range.</summary>
    public bool Nearest(Vector3 point, float range, out Vector3 found)
    {
        found = point;
        if (IsOpen(point))
        {
            found = OnGround(point);
            return true;
        }
        float best = range * range;
        bool any = false;
        for (int z = Cell(point.Z - range); z <= Cell(point.Z + range); z++)
        {
            for (int x = Cell(point.X - range); x <= Cell(point.X + range); x++)
            {
                if (!IsOpen(x, z))
                {
                    continue;
                }
                // the nearest point of this cell, a little inside its edge
                float nearX = Math.Clamp(point.X, x - 0.49f, x + 0.49f);
                float nearZ = Math.Clamp(point.Z, z - 0.49f, z + 0.49f);
                float distance = (nearX - point.X) * (nearX - point.X) + (nearZ - point.Z) * (nearZ - point.Z);
                if (distance <= best)
                {
                    best = distance;
                    found = OnGround(new Vector3(nearX, 0, nearZ));
                    any = true;
                }
            }
        }
        return any;
    }

    /// <summary>The point, moved to the height of its cell.</summary>
    public Vector3 OnGround(Vector3 point) =>
        point with { Y = _heights[Width * Math.Clamp(Cell(point.Z), 0, Depth - 1) + Math.Clamp(Cell(point.X), 0, Width - 1)] };

    public static int Cell(float at) => (int)MathF.Floor(at + 0.5f);

    /// <summary>
    /// The middle of the point's cell, at the point's own height. Things beside an open cell may reach over its border,
    /// but never to its middle.
    /// </summary>
    public static Vector3 Middle(Vector3 point) => point with { X = Cell(point.X), Z = Cell(point.Z) };

    /// <param name="passing">Whether the obstacle is a character who will walk on.</param>
    internal void Block(int x, int z, int change, bool passing = false)
    {
        if ((uint)x < (uint)Width && (uint)z < (uint)Depth)
        {
            _blocked[Width * z + x] += change;
            if (!passing)
            {
                _shut[Width * z + x] += change;
                _parts = null;
            }
        }
    }

    /// <summary>Makes ways avoid the cells within the radius, unless there is no other way. A change of -1 undoes this.</summary>
    public void Shun(Vector3 middle, float radius, int change)
    {
        for (int z = Math.Max(Cell(middle.Z - radius), 0); z <= Math.Min(Cell(middle.Z + radius), Depth - 1); z++)
        {
            for (int x = Math.Max(Cell(middle.X - radius), 0); x <= Math.Min(Cell(middle.X + radius), Width - 1); x++)
            {
                if ((x - middle.X) * (x - middle.X) + (z - middle.Z) * (z - middle.Z) <= radius * radius)
                {
                    _shunned[Width * z + x] += change;
                }
            }
        }
    }

    public bool IsShunned(Vector3 point) => IsShunned(Cell(point.X), Cell(point.Z));

    internal bool IsShunned(int x, int z) => (uint)x < (uint)Width && (uint)z < (uint)Depth && _shunned[Width * z + x] > 0;

    /// <summary>
    /// The number of the connected area to which a cell belongs; 0 if an obstacle stands there. Two cells are connected
    /// by a way if their numbers are equal; characters in the way don't count.
    /// </summary>
    internal int Part(int x, int z) => IsGround(x, z) ? (_parts ??= Divide())[Width * z + x] : 0;

    internal int Part(Vector3 point) => Part(Cell(point.X), Cell(point.Z));

    private int[] Divide()
    {
        int[] parts = new int[Width * Depth];
        int last = 0;
        for (int cell = 0; cell < parts.Length; cell++)
        {
            if (!Take(cell % Width, cell / Width, last + 1))
            {
                continue;
            }
            last++;
            while (_spreads.TryPop(out int next))
            {
                (int x, int z) = (next % Width, next / Width);
                Take(x + 1, z, last);
                Take(x - 1, z, last);
                Take(x, z + 1, last);
                Take(x, z - 1, last);
            }
        }
        return parts;

        bool Take(int x, int z, int part)
        {
            if (!IsGround(x, z) || _shut[Width * z + x] != 0 || parts[Width * z + x] != 0)
            {
                return false;
            }
            parts[Width * z + x] = part;
            _spreads.Push(Width * z + x);
            return true;
        }
    }
}
