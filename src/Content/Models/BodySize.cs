namespace Tiv.Content.Models;

internal static class BodySize
{
    /// <summary>Ears, tails and leaves stick out; nobody bumps into those.</summary>
    private const float Solid = 0.75f;

    /// <summary>Creatures turn their heads to whoever fights them: nobody should stand in there.</summary>
    private const float Face = 0.85f;

    public static Vector3 Of(MeshData mesh)
    {
        (Vector3 low, Vector3 high) = Reach(mesh);
        return new Vector3((high.X - low.X) * Solid, high.Y, (high.Z - low.Z) * Solid);
    }

    public static Vector3 OfCreature(MeshData mesh)
    {
        Vector3 size = Of(mesh);
        return size with { Z = Math.Max(size.Z, 2 * Face * Reach(mesh).High.Z) };
    }

    private static (Vector3 Low, Vector3 High) Reach(MeshData mesh) => mesh.Vertices.Aggregate((Low: Vector3.Zero, High: Vector3.Zero),
        static (reach, vertex) => (Vector3.Min(reach.Low, vertex.Position), Vector3.Max(reach.High, vertex.Position)));
}
