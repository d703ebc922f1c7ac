/*
 * Hits a box that may be moved, turned and scaled by bringing the ray into the box's own
 * coordinates and cutting it against three pairs of parallel faces.
 */
namespace Tiv.Engine;

public sealed class BoxCollider : Collider
{
    public Vector3 Center { get; set; }
    public Vector3 Size { get; set; } = Vector3.One;

    internal override (Vector3 Center, float Radius) Bounds =>
        (Vector3.Transform(Center, Node.ToWorld), Size.Length() / 2 * LargestScale);

    internal override float? Cast(in Ray ray, float length)
    {
        if (!ToLocal(ray, out Ray local))
        {
            return null;
        }
        Vector3 half = Size / 2;
        // Starting at 0 makes a ray that begins inside the box hit at distance 0.
        float near = 0;
        float far = length;
        for (int axis = 0; axis < 3; axis++)
        {
            float origin = local.Origin[axis] - Center[axis];
            float direction = local.Direction[axis];
            // A ray parallel to these faces would divide by almost zero; it can only hit if it
            // already runs between them.
            if (MathF.Abs(direction) < 1e-9f)
            {
                if (MathF.Abs(origin) > half[axis])
                {
                    return null;
                }
                continue;
            }
            float a = (-half[axis] - origin) / direction;
            float b = (half[axis] - origin) / direction;
            near = MathF.Max(near, MathF.Min(a, b));
            far = MathF.Min(far, MathF.Max(a, b));
            if (near > far)
            {
                return null;
            }
        }
        return near;
    }
}
