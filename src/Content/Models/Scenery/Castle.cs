/*
 * Each method fills a ShapeBuilder of its own with boxes and round profiles, builds the mesh and
 * passes it to OpenSky.Bake, which stores in the colours how much sky each corner sees. Sizes
 * given to Box are half sizes, so parts that should touch have to lie the sum of two halves apart.
 * Hashing row and column picks one of two stone colours.
 */
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Models.Scenery;

/// <summary>Makes the parts of a castle on a weir: river stone below, ship's planks above.</summary>
internal static class Castle
{
    private const float HalfLength = 1.42f;

    /// <summary>A piece of wall as high as a person, with a gap to look through.</summary>
    public static MeshData MakeWall(string name)
    {
        var wall = new ShapeBuilder { Jitter = 0.07f };
        for (int row = 0; row < 4; row++)
        {
            // Odd rows move by about half the distance between stones, 0.71, so that joints don't
            // lie above each other: the first stones have their middles at -1.23 and -0.88.
            float shift = row % 2 * 0.35f;
            for (int i = 0; i < 4; i++)
            {
                float middle = -HalfLength + 0.36f + i * 0.71f + shift - 0.17f;
                wall.Box(new Vector3(middle, 0.21f + row * 0.4f, 0), new Vector3(0.34f, 0.19f, 0.42f - 0.02f * row),
                    Noise.Hash(row, i, 5) > 0.5f ? "9c968f" : "8d8781", 0.05f);
            }
        }
        wall.Box(new Vector3(0, 1.68f, 0), new Vector3(HalfLength, 0.06f, 0.5f), "6d4a30", 0.02f);
        for (int i = 0; i < 4; i++)
        {
            // Blocks 0.44 wide at a distance of 0.71 leave gaps of 0.27 to look through.
            wall.Box(new Vector3(-HalfLength + 0.36f + i * 0.71f, 1.98f, -0.34f),
                new Vector3(0.22f, 0.26f - 0.04f * Noise.Hash(i, 9), 0.08f), i % 2 == 0 ? "8a5c38" : "7b5233", 0.03f);
        }
        return OpenSky.Bake(wall.Build(name), 1, 24);
    }

    /// <summary>A round tower with a ship's lantern under its roof.</summary>
    public static MeshData MakeTower(string name)
    {
        var tower = new ShapeBuilder { Jitter = 0.06f };
        for (int row = 0; row < 7; row++)
        {
            for (int i = 0; i < 8; i++)
            {
                // Eight stones fill the circle at steps of 45 degrees. The extra 22 degrees per
                // row are about half a stone and stagger the joints.
                tower.In(At(Vector3.Zero, i * 45 + row * 22), () =>
                    tower.Box(new Vector3(0.72f, 0.21f + row * 0.4f, 0), new Vector3(0.22f, 0.19f, 0.32f),
                        Noise.Hash(row, i, 7) > 0.5f ? "9c968f" : "8d8781", 0.05f));
            }
        }
        tower.Upright(10, "6d4a30", 30, 2.85f, 1.05f, 1.05f, 0, 2.98f, 1.08f, 1.08f, 0);
        for (int i = 0; i < 6; i++)
        {
            tower.In(At(Vector3.Zero, i * 60),
                () => tower.Box(new Vector3(0.82f, 3.4f, 0), new Vector3(0.06f, 0.45f, 0.06f), "8a5c38", 0.02f));
        }
        tower.Upright(10, "4c6f8f", 30, 3.82f, 1.3f, 1.3f, 0, 3.95f, 1.22f, 1.22f, 0, 4.9f, 0.12f, 0.12f, 0, 5.1f, 0.03f, 0.03f, 0);
        // Glow stays set on the builder and affects what is added afterwards, so the lantern comes
        // last.
        tower.Glow = 1;
        tower.Upright(8, "ffd27a", 60, 3, 0.2f, 0.2f, 0, 3.3f, 0.32f, 0.32f, 0, 3.65f, 0.2f, 0.2f, 0);
        return OpenSky.Bake(tower.Build(name), 1.2f, 24);
    }
}
