namespace Tiv.Content.Models;

/// <summary>Works out once how much open sky each corner sees, and keeps it in the fourth byte of its colour.</summary>
internal static class OpenSky
{
    private const float GoldenAngle = 2.399963f;

    /// <param name="shape">The mesh that gets darker where things touch.</param>
    /// <param name="reach">How far away something still takes light.</param>
    /// <param name="ground">Height of a floor that counts as a hit; null for none.</param>
    /// <param name="least">Nothing gets darker than this.</param>
    /// <param name="others">What else stands in the way.</param>
    public static MeshData Bake(MeshData shape, float reach = 1.2f, int rays = 40, float? ground = 0, float least = 0.25f, params MeshData[] others)
    {
        var tree = new TriangleTree();
        tree.Add(shape);
        foreach (MeshData other in others)
        {
            tree.Add(other);
        }
        tree.Build();
        MeshVertex[] vertices = [.. shape.Vertices];
        Parallel.For(0, vertices.Length, i =>
        {
            ref MeshVertex vertex = ref vertices[i];
            Vector3 normal = vertex.Normal;
            Vector3 u = ShapeBuilder.Unit(Vector3.Cross(normal, MathF.Abs(normal.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX));
            Vector3 v = Vector3.Cross(normal, u);
            Vector3 from = vertex.Position + normal * 0.012f;
            float taken = 0;
            for (int ray = 0; ray < rays; ray++)
            {
                float r = MathF.Sqrt((ray + 0.5f) / rays);
                (float sin, float cos) = MathF.SinCos(ray * GoldenAngle);
                Vector3 direction = u * (r * cos) + v * (r * sin) + normal * MathF.Sqrt(1 - r * r);
                float distance = tree.Cast(from, direction, reach);
                if (ground is { } floor && direction.Y < 0 && (floor - from.Y) / direction.Y is >= 0 and float down && down < distance)
                {
                    distance = down;
                }
                if (distance < reach)
                {
                    taken += 1 - 0.75f * distance / reach;
                }
            }
            uint open = (uint)(MathF.Max(least, 1 - taken / rays) * 255);
            vertex.Color = (vertex.Color & 0xFFFFFF) | open << 24;
        });
        return shape with { Vertices = vertices };
    }
}
