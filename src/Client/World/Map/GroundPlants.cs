/*
 * Decides where small plants grow and builds their meshes, and builds the hills around the map
 * separately. Grow collects places from the map's own scenery, from the edges of the grass and
 * from a loose grid under trees, sorted into one list for each kind, then pairs each used list
 * with one shared mesh. Kinds are numbered with the tufts first, then one flower for each petal
 * colour, then the fern. All variation comes from Noise with fixed seeds and not from a random
 * generator.
 */
namespace Tiv;

/// <summary>Grass and flowers in the colour of the ground below them, and the distant hills.</summary>
internal static class GroundPlants
{
    private const int Kinds = 4;

    /// <summary>Distance between the plants along an edge, in cells.</summary>
    private const float Apart = 0.62f;
    private static readonly uint[] s_petals = [0xFFF6DA, 0xF7C93E, 0xE98BB0];
    /// <summary>
    /// With 4 tufts and 3 petal colours, flowers are kinds 4 to 6 and the fern is 7. This must stay
    /// below s_petals, as static fields are set in the order of the text.
    /// </summary>
    private static readonly int s_fern = Kinds + s_petals.Length;

    public static List<(MeshData Shape, Growth[] Places)> Grow(MapFile map, GroundData ground,
        Func<float, float, bool> isGrass, Func<float, float, bool> isUnderTrees)
    {
        List<Growth>[] grass = [.. Enumerable.Range(0, s_fern + 1).Select(static _ => new List<Growth>())];
        foreach (MapFile.Scenery plants in map.Things.Where(static things => things.Model is "grass" or "flowers"))
        {
            for (int i = 0; i < plants.Copies.Count; i++)
            {
                MapFile.Standing copy = plants.Copies[i];
                // Grass from the map is thinned where the slow noise is low. The hash moves the
                // limit for each copy, so that bare patches get a ragged border. Flowers only need
                // grass below them.
                if (!isGrass(copy.X, copy.Z)
                    || (plants.Model == "grass" && Noise.Layers(copy.X * 0.5f, copy.Z * 0.5f, 2, 52) < 0.34f + 0.2f * Noise.Hash(i, 7)))
                {
                    continue;
                }
                Plant(plants.Model == "flowers", i, copy.X, copy.Z, copy.Turn * MathF.PI / 180, copy.Size);
            }
        }
        foreach ((int i, float x, float z) in Edges(map, isGrass))
        {
            // Both conditions must hold, so flowers at edges are rare and keep to certain areas.
            bool flower = Noise.Hash(i, 56) < 0.125f && Noise.Layers(x * 0.4f, z * 0.4f, 2, 55) > 0.42f;
            Plant(flower, i, x, z, Noise.Hash(i, 57) * MathF.Tau, 0.8f + 0.4f * Noise.Hash(i, 58));
        }
        const float Between = 0.95f, Around = 14; // grass also grows outside the map, where the far bank of a river often is
        // The grid covers the map and a margin on all sides: a size of 100 gives 128 / 0.95, so
        // 134 places in each row.
        int row = (int)((ground.Size + 2 * Around) / Between);
        for (int i = 0; i < row * row; i++)
        {
            // Column and row come from the one number i, and the hash moves each plant within its
            // own grid square. Subtracting the margin starts the grid outside the map.
            float x = (i % row + Noise.Hash(i, 61)) * Between - Around, z = (i / row + Noise.Hash(i, 62)) * Between - Around;
            (float onMapX, float onMapZ) = ground.OnMap(x, z);
            // The trees are looked up at the place that OnMap returns, while the fern itself
            // stands at x, z.
            if (Noise.Layers(x * 0.3f, z * 0.3f, 2, 63) > 0.38f && isUnderTrees(onMapX, onMapZ))
            {
                grass[s_fern].Add(new Growth(new Vector3(x, ground.HeightAt(x, z) - 0.05f, z),
                    Noise.Hash(i, 64) * MathF.Tau, 1 + 0.7f * Noise.Hash(i, 65), Flower: true));
            }
        }
        // Kinds without places are left out, so a position in the result is not the number of a
        // kind.
        return [.. grass.Select((places, kind) => (Shape(kind), places.ToArray())).Where(static plant => plant.Item2.Length > 0)];

        MeshData Shape(int kind) => kind < Kinds ? Tuft(kind) : kind == s_fern ? Ferns() : Flower(kind);

        void Plant(bool flower, int i, float x, float z, float turn, float size)
        {
            // Slow noise chooses the flower, so neighbours mostly share a colour. Taking 0.01 off
            // the count keeps a noise value of 1 at 2.99, and so on the last petal colour instead
            // of the fern's number. Tufts simply take turns.
            int kind = flower ? Kinds + (int)(Noise.Value(x * 0.15f, z * 0.15f, 54) * (s_petals.Length - 0.01f)) : i % Kinds;
            grass[kind].Add(new Growth(new Vector3(x, ground.HeightAt(x, z) - 0.02f, z), turn, size, flower));
        }
    }

    /// <summary>Places where grass ends beside a path, a square or a shore. Plants there hide the edge, which would look cut out.</summary>
    private static IEnumerable<(int Number, float X, float Z)> Edges(MapFile map, Func<float, float, bool> isGrass)
    {
        (int columns, int rows) = ((int)(map.Width / Apart), (int)(map.Depth / Apart));
        bool[] grows = [.. Enumerable.Range(0, columns * rows).Select(i => isGrass(i % columns * Apart, i / columns * Apart))];
        // Leaves out the first and last row, so that the neighbours one row away stay inside the
        // array.
        for (int i = columns; i < grows.Length - columns; i++)
        {
            // Keeps a grid point with grass if at least one of its four neighbours has none.
            if (grows[i] && !(grows[i - 1] && grows[i + 1] && grows[i - columns] && grows[i + columns]))
            {
                // The shift is at most 0.3 of the grid's distance either way for a hash from 0 to
                // 1, about 0.19 cells. That can carry a plant over the edge, so the ground is
                // checked again at the final place.
                float x = (i % columns + 0.6f * (Noise.Hash(i, 59) - 0.5f)) * Apart;
                float z = (i / columns + 0.6f * (Noise.Hash(i, 60) - 0.5f)) * Apart;
                if (isGrass(x, z))
                {
                    yield return (i, x, z);
                }
            }
        }
    }

    /// <summary>A ring of hills around the map, out of sight from its middle: over a small one, the camera steps back for great creatures.</summary>
    public static MeshData Hills(int size)
    {
        const float Nearest = 42;
        const int Sides = 72;
        const int Rings = 9;
        var vertices = new MeshVertex[Sides * Rings];
        for (int ring = 0; ring < Rings; ring++)
        {
            for (int side = 0; side < Sides; side++)
            {
                // The distance between rings grows outwards: ring 1 is 4.1 beyond the first, ring
                // 8 is 94.4. For a size of 100 they reach from 66 to about 160 from the middle.
                float distance = MathF.Max(Nearest, size * 0.66f) + ring * ring * 1.1f + ring * 3;
                (float sin, float cos) = MathF.SinCos(side * MathF.Tau / Sides);
                // The innermost ring lies low, and the possible height grows with each ring. The
                // noise is read on a circle through cos and sin, so the last side fits the first
                // without a step.
                float height = ring == 0 ? -3 : -1 + 16f * ring / Rings * Noise.Layers(cos * 2.2f + 5, sin * 2.2f + ring * 0.25f, 2, 61);
                vertices[ring * Sides + side] = new MeshVertex
                {
                    Position = new Vector3(size / 2f + cos * distance, height, size / 2f + sin * distance),
                    Normal = Vector3.Normalize(new Vector3(-cos * 0.4f, 1, -sin * 0.4f)),
                    Color = new Color(0.33f + 0.02f * ring, 0.49f + 0.01f * ring, 0.33f + 0.03f * ring).Packed,
                };
            }
        }
        List<uint> indices = [];
        for (int ring = 0; ring + 1 < Rings; ring++)
        {
            for (int side = 0; side < Sides; side++)
            {
                // These numbers repeat the layout of the loop above, ring by ring. The remainder
                // joins the last side to the first, and the order of the corners makes the
                // triangles face upwards.
                uint a = (uint)(ring * Sides + side);
                uint b = (uint)(ring * Sides + (side + 1) % Sides);
                indices.AddRange([a, b, a + Sides, b, b + Sides, a + Sides]);
            }
        }
        return new MeshData("Hills", vertices, [.. indices]);
    }

    private static MeshData Tuft(int seed)
    {
        List<MeshVertex> vertices = [];
        List<uint> indices = [];
        Blades(vertices, indices, seed, 7);
        return new MeshData("Grass", [.. vertices], [.. indices]);
    }

    /// <summary>Ferns, for slopes under trees.</summary>
    private static MeshData Ferns()
    {
        // Each frond is four points: the root, two at the bend and the tip. With a reach of 0.4
        // the bend is 0.24 out and 0.3 high, the tip 0.5 out and only 0.2 high, so the frond hangs
        // over.
        const int Fronds = 9;
        List<MeshVertex> vertices = [];
        List<uint> indices = [];
        uint dark = Packed(0x3E6A3E), green = Packed(0x5E9048), light = Packed(0x8DB658);
        for (int i = 0; i < Fronds; i++)
        {
            (float sin, float cos) = MathF.SinCos((i + 0.5f * Noise.Hash(i, 66)) * MathF.Tau / Fronds);
            float reach = 0.34f + 0.14f * Noise.Hash(i, 67);
            Vector3 away = new(cos, 0, sin);
            Vector3 side = new Vector3(-sin, 0, cos) * 0.075f;
            Vector3 bend = away * reach * 0.6f + new Vector3(0, 0.3f, 0);
            uint first = (uint)vertices.Count;
            vertices.AddRange([Corner(Vector3.Zero, dark, 0), Corner(bend - side, green, 0.3f),
                Corner(bend + side, green, 0.3f), Corner(away * reach * 1.25f + new Vector3(0, 0.2f, 0), light, 0.5f)]);
            // Two triangles, each listed again in reverse order to show from below as well.
            indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 1,
                first + 1, first + 3, first + 2, first + 1, first + 2, first + 3]);
        }
        return new MeshData("Ferns", [.. vertices], [.. indices]);
    }

    private static MeshData Flower(int kind)
    {
        List<MeshVertex> vertices = [];
        List<uint> indices = [];
        Blades(vertices, indices, kind, 3);
        // Kinds here start after the tufts; a tuft's number would give a negative index.
        uint petal = Packed(s_petals[kind - Kinds]);
        for (int i = 0; i < 3; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * 2.1f + kind);
            Blossom(vertices, indices, new Vector3(cos * 0.13f, 0.26f + 0.07f * i, sin * 0.13f), 0.07f, petal);
        }
        return new MeshData("Flower", [.. vertices], [.. indices]);
    }

    /// <summary>Adds blades of grass, one triangle each, visible from both sides. All lean outwards, as upright ones beside a path would look cut off.</summary>
    private static void Blades(List<MeshVertex> vertices, List<uint> indices, int seed, int count)
    {
        const float Leaning = 0.14f;
        uint green = Packed(0x7FA84C);
        for (int i = 0; i < count; i++)
        {
            (float sin, float cos) = MathF.SinCos(Noise.Hash(i, seed) * MathF.Tau);
            // The root moves off the middle in the same direction in which the tip leans, so the
            // blades spread apart and don't cross the tuft.
            Vector3 root = new Vector3(cos, 0, sin) * 0.16f * Noise.Hash(i, seed, 1);
            (float wideZ, float wideX) = MathF.SinCos(Noise.Hash(i, seed, 3) * MathF.Tau);
            Vector3 side = new Vector3(wideX, 0, wideZ) * 0.035f;
            Vector3 tip = root + new Vector3(cos * Leaning, 0.2f + 0.2f * Noise.Hash(i, seed, 2), sin * Leaning);
            uint first = (uint)vertices.Count;
            vertices.AddRange([Corner(root - side, green, 0), Corner(root + side, green, 0), Corner(tip, green, 0.5f)]);
            indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 1]);
        }
    }

    private static void Blossom(List<MeshVertex> vertices, List<uint> indices, Vector3 middle, float size, uint color)
    {
        const int Petals = 5;
        uint first = (uint)vertices.Count;
        // The raised middle makes the blossom a shallow cone, with one triangle for each petal
        // that faces upwards only.
        vertices.Add(Corner(middle + new Vector3(0, size * 0.4f, 0), color, 0.5f));
        for (int i = 0; i < Petals; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / Petals);
            vertices.Add(Corner(middle + new Vector3(cos, 0, sin) * size, color, 0.5f));
        }
        for (uint i = 0; i < Petals; i++)
        {
            uint next = (i + 1) % Petals;
            indices.AddRange([first, first + 1 + next, first + 1 + i]);
        }
    }

    /// <summary>
    /// Normals point up whatever the slant, so plants are lit like flat ground. Callers pass a sway
    /// of 0 at the root and more higher up. The colour must already be packed.
    /// </summary>
    private static MeshVertex Corner(Vector3 place, uint color, float sway) => new()
    {
        Position = place, Normal = Vector3.UnitY, Color = color, Surface = new Color(sway, 0, 0, 0).Packed, Bones = 255u << 16,
    };

    private static uint Packed(uint hex) => new Color((hex >> 16 & 255) / 255f, (hex >> 8 & 255) / 255f, (hex & 255) / 255f).Packed;
}
