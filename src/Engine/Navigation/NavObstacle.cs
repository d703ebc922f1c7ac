namespace Tiv.Engine;

/// <summary>Closes the cells under its node while it is shown.</summary>
public sealed class NavObstacle : Component
{
    private readonly List<(int X, int Z)> _closed = [];
    private NavGrid? _ground;
    private bool _passed;

    public Vector3 Center { get; set; }
    public Vector3 Size { get; set; } = Vector3.One;
    public bool Round { get; set; }

    /// <summary>Whether the obstacle is a character who will walk on. Such an obstacle doesn't cut the map into separate areas.</summary>
    public bool Passes { get; set; }

    protected override void OnShown() => Close();
    protected override void OnHidden() => Open();

    /// <summary>To be called when the node has moved or the size has changed.</summary>
    public void Refresh()
    {
        if (Running)
        {
            Open();
            Close();
        }
    }

    private void Close()
    {
        (_ground, _passed) = (Navigation.Ground, Passes);
        if (_ground == null || !Matrix4x4.Invert(Node.ToWorld, out Matrix4x4 back))
        {
            return;
        }
        Vector3 middle = Vector3.Transform(Center, Node.ToWorld);
        float reach = Vector3.TransformNormal(Size, Node.ToWorld).Length() / 2 + 1;
        (int firstX, int lastX) = Span(middle.X, reach, _ground.Width);
        (int firstZ, int lastZ) = Span(middle.Z, reach, _ground.Depth);
        for (int z = firstZ; z <= lastZ; z++)
        {
            for (int x = firstX; x <= lastX; x++)
            {
                Vector3 local = Vector3.Transform(new Vector3(x, middle.Y, z), back) - Center;
                if (Covers(local))
                {
                    _ground.Block(x, z, 1, _passed);
                    _closed.Add((x, z));
                }
            }
        }
    }

    /// <summary>The first and the last cell that the obstacle covers along one axis, within the map.</summary>
    private static (int First, int Last) Span(float middle, float reach, int size) =>
        (Math.Max(NavGrid.Cell(middle - reach), 0), Math.Min(NavGrid.Cell(middle + reach), size - 1));

    private bool Covers(Vector3 local) =>
        Round
            ? local.X * local.X + local.Z * local.Z <= Size.X * Size.X / 4
            : MathF.Abs(local.X) <= Size.X / 2 && MathF.Abs(local.Z) <= Size.Z / 2;

    private void Open()
    {
        foreach ((int x, int z) in _closed)
        {
            _ground!.Block(x, z, -1, _passed);
        }
        _closed.Clear();
    }
}
