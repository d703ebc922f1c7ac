namespace Tiv.Content.Models;

/// <summary>Works out in advance how much open sky each corner of a mesh sees, and stores it in the fourth byte of its colour.</summary>
internal static class OpenSky
{
    private const float GoldenAngle = 2.399963f;

    /// <param name="shape">The mesh that gets darker where things are close together.</param>
    /// <param name="reach">The distance up to which things take away light.</param>
    /// <param name="ground">The height of a floor that also takes away light; null if there is none.</param>
    /// <param name="least">The smallest value; nothing gets darker than this.</param>
    public static MeshData Bake(MeshData shape, float reach = 1.2f, int rays = 40, float? ground = 0, float least = 0.25f)
    {
        var tree = new TriangleTree();
        tree.Add(shape);
        tree.Build();
        return Light(shape);

        // a place has several corners if its faces differ in colour; its light is worked out only once
        MeshData Light(MeshData seen)
        {
            (Vector3 Place, Vector3 Normal)[] corners = [.. seen.Vertices.Select(static vertex => (vertex.Position, vertex.Normal))];
            (Vector3 Place, Vector3 Normal)[] places = [.. corners.Distinct()];
            uint[] open = new uint[places.Length];
            Parallel.For(0, places.Length, Workshop.Here, i => open[i] = Open(places[i].Place, places[i].Normal));
            Dictionary<(Vector3, Vector3), uint> known = places.Zip(open).ToDictionary();
            return seen with
            {
                Vertices = [.. seen.Vertices.Select((vertex, i) =>
                    vertex with { Color = (vertex.Color & 0xFFFFFF) | known[corners[i]] << 24 })],
                Far = seen.Far == null ? null : Light(seen.Far),
            };
        }

        uint Open(Vector3 place, Vector3 normal)
        {
            Vector3 u = ShapeBuilder.Unit(Vector3.Cross(normal, MathF.Abs(normal.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX));
            Vector3 v = Vector3.Cross(normal, u);
            Vector3 from = place + normal * 0.012f;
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
            return (uint)(MathF.Max(least, 1 - taken / rays) * 255);
        }
    }
}
