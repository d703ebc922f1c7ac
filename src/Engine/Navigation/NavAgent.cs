namespace Tiv.Engine;

/// <summary>Moves its node and keeps it on walkable ground.</summary>
public sealed class NavAgent : Component
{
    private const float WayBack = 5;

    /// <summary>A character that runs straight into a bush or a post slips past it if the way is free within this distance to either side.</summary>
    private const float Slips = 1.5f, SlipStep = 0.25f;
    private readonly NavPath _path = new();

    /// <summary>Where the agent walks by itself; null if other code moves it.</summary>
    public Vector3? Target { get; set; }

    /// <summary>Speed on the way to the target, in units per second.</summary>
    public float Speed { get; set; }

    /// <summary>Moves the node by a vector as far as the ground allows, and lets it slide along edges. Returns how far it really moved.</summary>
    public Vector3 Move(Vector3 step)
    {
        Vector3 start = Node.Position;
        if (Navigation.Ground is not { } ground)
        {
            return Vector3.Zero;
        }
        if (!IsGround(ground, start)) // the node was put down outside the ground, so any step leads it back
        {
            Node.Position = Navigation.Nearest(start, WayBack, out Vector3 open) ? open : start;
            return Node.Position - start;
        }
        if (!ground.IsOpen(start)) // an obstacle has appeared here: the node may leave it, but not the ground
        {
            Vector3 alongX = step with { Z = 0 }, alongZ = step with { X = 0 };
            Vector3 way = IsGround(ground, start + step) ? step
                : IsGround(ground, start + alongX) ? alongX
                : IsGround(ground, start + alongZ) ? alongZ
                : default;
            Node.Position = ground.OnGround(start + way);
            return Node.Position - start;
        }
        if (GridRay.Cast(ground, start, start + step, out Vector3 end))
        {
            Vector3 rest = start + step - end;
            Vector3 along = MathF.Abs(rest.X) > MathF.Abs(rest.Z) ? new Vector3(rest.X, 0, 0) : new Vector3(0, 0, rest.Z);
            Vector3 other = new Vector3(rest.X, 0, rest.Z) - along;
            if (GridRay.Cast(ground, end, end + along, out Vector3 slid) && (slid - end).LengthSquared() < 1e-6f)
            {
                GridRay.Cast(ground, end, end + other, out slid);
            }
            end = slid;
            if ((end - start).LengthSquared() < step.LengthSquared() * 0.01f)
            {
                GridRay.Cast(ground, start, start + WayPast(ground, start, step), out end);
            }
        }
        Node.Position = ground.OnGround(end);
        return Node.Position - start;
    }

    private static Vector3 WayPast(NavGrid ground, Vector3 start, Vector3 step)
    {
        Vector3 ahead = Vector3.Normalize(step with { Y = 0 }), right = new(ahead.Z, 0, -ahead.X);
        for (float aside = SlipStep; aside <= Slips; aside += SlipStep)
        {
            foreach (Vector3 side in (ReadOnlySpan<Vector3>)[right, -right])
            {
                Vector3 beside = start + side * aside;
                if (!GridRay.Cast(ground, start, beside, out _) && !GridRay.Cast(ground, beside, beside + ahead, out _))
                {
                    return side * step.Length();
                }
            }
        }
        return Vector3.Zero;
    }

    private static bool IsGround(NavGrid ground, Vector3 point) => ground.IsGround(NavGrid.Cell(point.X), NavGrid.Cell(point.Z));

    protected override void OnFrame()
    {
        if (Target is not { } target || Speed <= 0 || !Navigation.FindPath(Node.Position, target, _path))
        {
            return;
        }
        float left = Speed * Clock.Delta;
        for (int i = 1; i < _path.Corners.Count && left > 0; i++)
        {
            Vector3 way = _path.Corners[i] - Node.Position;
            way.Y = 0;
            float length = way.Length();
            Node.Position = length <= left ? _path.Corners[i] : Navigation.Ground!.OnGround(Node.Position + way * (left / length));
            left -= length;
        }
        if (left > 0)
        {
            Target = null;
        }
    }
}
