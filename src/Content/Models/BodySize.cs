namespace Tiv.Content.Models;

internal static class BodySize
{
    /// <summary>The share of its width and depth that a body takes up. Ears, tails and leaves stick out and are in nobody's way.</summary>
    private const float Solid = 0.75f;

    /// <summary>
    /// The share of its reach to the front that a creature keeps free. It turns towards its opponents, and nobody
    /// should stand inside its head.
    /// </summary>
    private const float Face = 0.85f;

    /// <summary>A share of the body's width. Parts at the top that are no wider than this, such as horns, don't count as the head.</summary>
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

    /// <summary>The height of the head without stalks and single horns. Names and signs are shown right above it.</summary>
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
