namespace Tiv.Content.Models;

internal static class BodySize
{
    /// <summary>Ears, tails and leaves stick out; nobody bumps into those.</summary>
    private const float Solid = 0.75f;

    public static Vector3 Of(MeshData mesh)
    {
        Vector3 low = mesh.Vertices.Aggregate(Vector3.Zero, static (least, vertex) => Vector3.Min(least, vertex.Position));
        Vector3 high = mesh.Vertices.Aggregate(Vector3.Zero, static (most, vertex) => Vector3.Max(most, vertex.Position));
        return new Vector3((high.X - low.X) * Solid, high.Y, (high.Z - low.Z) * Solid);
    }
}
