namespace Tiv.Engine;

/// <summary>
/// The ground that can be walked on: square cells one unit wide, cell (x, z) round the point (x, z).
/// The same lists decide elsewhere what is walkable, so paths never disagree with them.
/// </summary>
public sealed class NavGrid
{
    private readonly IReadOnlyList<bool> _walkable;
    private readonly IReadOnlyList<float> _heights;
    private readonly int[] _blocked;

    public NavGrid(int width, int depth, IReadOnlyList<bool> walkable, IReadOnlyList<float> heights)
    {
        if (walkable.Count < width * depth || heights.Count < width * depth)
        {
            throw new ArgumentException($"A ground of {width} × {depth} cells needs as many heights and marks.");
        }
        (Width, Depth, _walkable, _heights) = (width, depth, walkable, heights);
        _blocked = new int[width * depth];
    }

    /// <summary>The same ground with nothing in the way.</summary>
    internal NavGrid(NavGrid other) : this(other.Width, other.Depth, other._walkable, other._heights) { }

    public int Width { get; }
    public int Depth { get; }

    public bool IsOpen(int x, int z) => IsGround(x, z) && _blocked[Width * z + x] == 0;

    /// <summary>Whatever stands on it.</summary>
    public bool IsGround(int x, int z) => (uint)x < (uint)Width && (uint)z < (uint)Depth && _walkable[Width * z + x];

    public bool IsOpen(Vector3 point) => IsOpen(Cell(point.X), Cell(point.Z));

    public Vector3 Center(int x, int z) => new(x, _heights[Width * z + x], z);

    /// <summary>The point at the height of its cell.</summary>
    public Vector3 OnGround(Vector3 point) =>
        point with { Y = _heights[Width * Math.Clamp(Cell(point.Z), 0, Depth - 1) + Math.Clamp(Cell(point.X), 0, Width - 1)] };

    public static int Cell(float at) => (int)MathF.Floor(at + 0.5f);

    internal void Block(int x, int z, int change)
    {
        if ((uint)x < (uint)Width && (uint)z < (uint)Depth)
        {
            _blocked[Width * z + x] += change;
        }
    }
}
