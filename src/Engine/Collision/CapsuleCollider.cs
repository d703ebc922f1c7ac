/*
 * Treats the capsule as a cylinder side and two balls, casts the ray at each in local coordinates
 * and returns the nearest hit. All three tests end in the same quadratic equation.
 */
namespace Tiv.Engine;

/// <summary>An upright cylinder with round ends.</summary>
public sealed class CapsuleCollider : Collider
{
    public Vector3 Center { get; set; }
    public float Radius { get; set; } = 0.5f;

    /// <summary>The whole height, with both round ends.</summary>
    public float Height { get; set; } = 2;

    internal override (Vector3 Center, float Radius) Bounds =>
        (Vector3.Transform(Center, Node.ToWorld), MathF.Max(Height / 2, Radius) * LargestScale);

    internal override float? Cast(in Ray ray, float length)
    {
        if (!ToLocal(ray, out Ray local))
        {
            return null;
        }
        // Distance from the centre to each ball's centre: 0.5 for height 2 and radius 0.5. A
        // height below two radii gives 0, which leaves a single ball.
        float half = MathF.Max(0, Height / 2 - Radius);
        Vector3 origin = local.Origin - Center;
        float? best = Side(origin, local.Direction, half);
        best = Nearer(best, Ball(origin - new Vector3(0, half, 0), local.Direction));
        best = Nearer(best, Ball(origin + new Vector3(0, half, 0), local.Direction));
        // Comparing null is false, so a miss also ends in null.
        return best <= length ? best : null;
    }

    /// <summary>
    /// Solves for an endless upright cylinder by ignoring Y, then accepts the hit only between the
    /// ball centres.
    /// </summary>
    private float? Side(Vector3 origin, Vector3 direction, float half)
    {
        var flat = new Vector3(direction.X, 0, direction.Z);
        float? at = Enter(flat.LengthSquared(), origin.X * direction.X + origin.Z * direction.Z,
            origin.X * origin.X + origin.Z * origin.Z - Radius * Radius);
        return at is { } distance && MathF.Abs(origin.Y + direction.Y * distance) <= half ? distance : null;
    }

    private float? Ball(Vector3 origin, Vector3 direction) =>
        Enter(direction.LengthSquared(), Vector3.Dot(origin, direction), origin.LengthSquared() - Radius * Radius);

    /// <summary>The first solution of a·t² + 2·b·t + c = 0 that lies ahead on the ray; 0 if the ray starts inside the shape.</summary>
    private static float? Enter(float a, float b, float c)
    {
        if (c <= 0)
        {
            return 0;
        }
        // With the start 3 away from a ball of radius 0.5, b is -3, c 8.75 and the result 2.5.
        float root = b * b - a * c;
        if (a < 1e-12f || root < 0 || b > 0)
        {
            return null;
        }
        return (-b - MathF.Sqrt(root)) / a;
    }

    private static float? Nearer(float? a, float? b) => a is null || b < a ? b : a;
}
