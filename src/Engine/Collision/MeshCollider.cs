/*
 * Tests a ray against each triangle of the mesh in local coordinates and returns the nearest hit
 * within the length. The bounding sphere is worked out when the mesh is assigned, so that Bounds
 * only has to move and scale it.
 */
namespace Tiv.Engine;

/// <summary>A collider made of the triangles of a mesh.</summary>
public sealed class MeshCollider : Collider
{
    private MeshData? _mesh;
    private Vector3 _center;
    private float _radius;

    public MeshData? Mesh
    {
        get => _mesh;
        set
        {
            // Vertices changed later don't update the sphere; the mesh has to be assigned again.
            // Null or an empty mesh leaves the former sphere.
            _mesh = value;
            if (value is { Vertices.Length: > 0 })
            {
                var low = new Vector3(float.MaxValue);
                var high = new Vector3(float.MinValue);
                foreach (MeshVertex vertex in value.Vertices)
                {
                    low = Vector3.Min(low, vertex.Position);
                    high = Vector3.Max(high, vertex.Position);
                }
                _center = (low + high) / 2;
                _radius = (high - low).Length() / 2;
            }
        }
    }

    internal override (Vector3 Center, float Radius) Bounds =>
        (Vector3.Transform(_center, Node.ToWorld), _radius * LargestScale);

    internal override float? Cast(in Ray ray, float length)
    {
        if (_mesh == null || !ToLocal(ray, out Ray local))
        {
            return null;
        }
        float? best = null;
        MeshVertex[] vertices = _mesh.Vertices;
        uint[] indices = _mesh.Indices;
        for (int i = 0; i + 2 < indices.Length; i += 3)
        {
            Vector3 corner = vertices[indices[i]].Position;
            Vector3 one = vertices[indices[i + 1]].Position - corner;
            Vector3 two = vertices[indices[i + 2]].Position - corner;
            Vector3 across = Vector3.Cross(local.Direction, two);
            float area = Vector3.Dot(one, across);
            // The ray runs parallel to the triangle or the triangle has no area, and the divisions
            // below would fail. The sign is ignored, so both sides can be hit.
            if (MathF.Abs(area) < 1e-12f)
            {
                continue;
            }
            Vector3 from = local.Origin - corner;
            float u = Vector3.Dot(from, across) / area;
            Vector3 up = Vector3.Cross(from, one);
            float v = Vector3.Dot(local.Direction, up) / area;
            float distance = Vector3.Dot(two, up) / area;
            // The weights u and v place the hit between the corners; beyond a sum of 1 it lies
            // outside. The negated comparison also lets the first hit through, while best is null.
            if (u >= 0 && v >= 0 && u + v <= 1 && distance >= 0 && distance <= length && !(best <= distance))
            {
                best = distance;
            }
        }
        return best;
    }
}
