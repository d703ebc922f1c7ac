namespace Tiv.Content.Models;

internal static class BodySize
{
    /// <summary>Ears, tails and leaves stick out; nobody bumps into those.</summary>
    private const float Solid = 0.75f;

    /// <summary>Creatures turn their heads to whoever fights them: nobody should stand in there.</summary>
    private const float Face = 0.85f;

    /// <summary>Of a body's width: what is no wider and stands out at the top is no head.</summary>
    private const float Thin = 0.3f;

    public static Vector3 Of(MeshData mesh)
    {
        (Vector3 low, Vector3 high) = Reach(mesh);
        return new Vector3((high.X - low.X) * Solid, high.Y, (high.Z - low.Z) * Solid);
    }

    public static Vector3 OfCreature(MeshData mesh)
    {
        Vector3 size = Of(mesh);
        return new Vector3(size.X, Head(mesh, size.X * Thin), Math.Max(size.Z, 2 * Face * Reach(mesh).High.Z));
    }

    /// <summary>How high it is without stalks and single horns: names and signs stand right over the head.</summary>
    private static float Head(MeshData mesh, float thin)
    {
        (Vector3 low, Vector3 high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (Vector3 place in mesh.Vertices.Select(static vertex => vertex.Position).OrderByDescending(static place => place.Y))
        {
            (low, high) = (Vector3.Min(low, place), Vector3.Max(high, place));
            if (Math.Max(high.X - low.X, high.Z - low.Z) > thin)
            {
                return place.Y;
            }
        }
        return high.Y;
    }

    private static (Vector3 Low, Vector3 High) Reach(MeshData mesh) => mesh.Vertices.Aggregate((Low: Vector3.Zero, High: Vector3.Zero),
        static (reach, vertex) => (Vector3.Min(reach.Low, vertex.Position), Vector3.Max(reach.High, vertex.Position)));
}
