namespace Tiv.Engine;

/// <summary>The space that a camera sees. Its four sides lie next to each other in memory, so that one instruction tests them all.</summary>
internal readonly struct Frustum
{
    private readonly Matrix4x4 _sides;
    private readonly Vector4 _near;

    public Frustum(in Matrix4x4 m)
    {
        var x = new Vector4(m.M11, m.M21, m.M31, m.M41);
        var y = new Vector4(m.M12, m.M22, m.M32, m.M42);
        var w = new Vector4(m.M14, m.M24, m.M34, m.M44);
        _sides = Matrix4x4.Transpose(new Matrix4x4 { X = Plane(w + x), Y = Plane(w - x), Z = Plane(w + y), W = Plane(w - y) });
        _near = Plane(w);
    }

    public bool Sees(Vector3 middle, float radius) =>
        Vector4.GreaterThanAll(_sides.X * middle.X + _sides.Y * middle.Y + _sides.Z * middle.Z + _sides.W, new Vector4(-radius)) &&
        Vector4.Dot(_near, new Vector4(middle, 1)) > -radius;

    private static Vector4 Plane(Vector4 plane) => plane / MathF.Max(1e-9f, new Vector3(plane.X, plane.Y, plane.Z).Length());
}
