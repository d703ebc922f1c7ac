namespace Tiv.Engine;

/// <summary>What a camera can see.</summary>
internal readonly struct Frustum
{
    private readonly Vector4 _left;
    private readonly Vector4 _right;
    private readonly Vector4 _bottom;
    private readonly Vector4 _top;
    private readonly Vector4 _near;

    public Frustum(in Matrix4x4 m)
    {
        var x = new Vector4(m.M11, m.M21, m.M31, m.M41);
        var y = new Vector4(m.M12, m.M22, m.M32, m.M42);
        var w = new Vector4(m.M14, m.M24, m.M34, m.M44);
        (_left, _right, _bottom, _top, _near) = (Plane(w + x), Plane(w - x), Plane(w + y), Plane(w - y), Plane(w));
    }

    public bool Sees(Vector3 middle, float radius)
    {
        var at = new Vector4(middle, 1);
        return Vector4.Dot(_left, at) > -radius && Vector4.Dot(_right, at) > -radius && Vector4.Dot(_bottom, at) > -radius &&
               Vector4.Dot(_top, at) > -radius && Vector4.Dot(_near, at) > -radius;
    }

    private static Vector4 Plane(Vector4 plane) => plane / MathF.Max(1e-9f, new Vector3(plane.X, plane.Y, plane.Z).Length());
}
