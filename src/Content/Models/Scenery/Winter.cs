/*
 * Builds the meshes of snowy and icy things, each in a ShapeBuilder of its own that is built under
 * the given name and then passed through OpenSky.Bake. Jars are the only part that is shared: Jar
 * draws one into any builder, so that a single jar and those on the shelf have the same shape. It
 * changes Gloss and Glow on that builder and leaves both at zero, which matters to whatever is
 * added after it. Faces and icicles are on the side of negative z.
 */
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Models.Scenery;

/// <summary>Makes the things of the Ice Pantry, in which last winter is kept in jars and blocks.</summary>
internal static class Winter
{
    private const string Board = "7b5a40";

    /// <summary>A pine with four layers of branches, each covered with snow.</summary>
    public static MeshData MakePine(string name)
    {
        var pine = new ShapeBuilder { Sway = -0.03f, Jitter = 0.06f };
        pine.Upright(6, "6b4a36", 40, 0, 0.2f, 0.2f, 0, 0.9f, 0.15f, 0.15f, 0);
        for (int i = 0; i < 4; i++)
        {
            // The layers start at 0.55, 1.27, 1.99 and 2.71. Each is 1.15 high but the next starts
            // only 0.72 above it, so they overlap and no trunk shows between them.
            float low = 0.55f + 0.72f * i;
            float wide = 1.3f - 0.27f * i;
            pine.Upright(9, i % 2 == 0 ? "2f6b62" : "3a7a6c", 40,
                low, wide * 0.6f, wide * 0.6f, 0, low + 0.06f, wide, wide, 0, low + 1.15f, 0.04f, 0.04f, 0);
            // The snow starts inside the branches and comes out just above its lower edge. On the
            // lowest layer, 0.38 up, it is about 1.01 wide where the green is about 0.93.
            pine.Upright(7, "f2f7fb", 40,
                low + 0.3f, wide * 0.74f, wide * 0.74f, 0, low + 0.38f, wide * 0.78f, wide * 0.78f, 0, low + 1.22f, 0.04f, 0.04f, 0);
        }
        return OpenSky.Bake(pine.Build(name), 1.2f, 24);
    }

    /// <summary>Stacked blocks of ice with straw between them.</summary>
    public static MeshData MakeIceBlocks(string name)
    {
        var stack = new ShapeBuilder { Jitter = 0.05f, Gloss = 0.8f };
        string[] ice = ["a9dcec", "8cc8e2", "c8ecf5"];
        for (int i = 0; i < 8; i++)
        {
            (int row, int column) = (i < 4 ? 0 : i < 7 ? 1 : 2, i < 4 ? i : i < 7 ? i - 4 : 0);
            // Four blocks lie below, three on them and one on top. The remainder and the
            // whole-number quotient of the column by 2 pick a place in a square of two by two, and
            // each row is shifted by 0.12. Block 5 is row 1, column 1, and so lies at (0.58, 1,
            // -0.46).
            Vector3 place = new((column % 2 - 0.5f) * 0.92f + 0.12f * row, 0.32f + row * 0.68f, (column / 2 - 0.5f) * 0.92f);
            stack.In(At(place, Noise.Hash(i, 3) * 14 - 7),
                () => stack.Box(Vector3.Zero, new Vector3(0.43f, 0.3f, 0.43f), ice[i % 3], 0.06f));
        }
        // Straw is dull, so the gloss of the ice has to end before it is added.
        stack.Gloss = 0;
        for (int i = 0; i < 10; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * 2.4f);
            // Steps of 2.4 radians, about 137.5 degrees, spread the straw without lining it up.
            // Even ones lie on the ground at a distance of 0.99, odd ones at 0.72 and height 0.66,
            // in the middle of the gap between the first two rows of ice.
            stack.Box(
                new Vector3(cos * 0.9f, i % 2 == 0 ? 0.03f : 0.66f, sin * 0.9f)
                    * new Vector3(i % 2 == 0 ? 1.1f : 0.8f, 1, i % 2 == 0 ? 1.1f : 0.8f),
                new Vector3(0.2f, 0.03f, 0.05f), "d9bd72");
        }
        return OpenSky.Bake(stack.Build(name), 0.8f, 24);
    }

    /// <summary>A glass jar as high as a child, with a piece of last year in it.</summary>
    public static MeshData MakeJar(string name, string kept)
    {
        var jar = new ShapeBuilder { Jitter = 0.02f };
        Jar(jar, kept);
        return OpenSky.Bake(jar.Build(name), 0.5f, 24);
    }

    /// <summary>A giant shelf with three boards full of jars; there is snow on the top one.</summary>
    public static MeshData MakeShelf(string name)
    {
        var shelf = new ShapeBuilder(0.8f) { Jitter = 0.07f };
        string[] kept = ["f0a04a", "7fb6e8", "d8606e", "9cc46a", "f3dc8a"];
        foreach (float side in (ReadOnlySpan<float>)[-2.8f, 0, 2.8f])
        {
            shelf.Box(new Vector3(side, 2.4f, 0.3f), new Vector3(0.13f, 2.4f, 0.13f), "5f4431");
        }
        for (int row = 0; row < 3; row++)
        {
            float height = 0.5f + row * 1.75f;
            shelf.Box(new Vector3(0, height, 0), new Vector3(3, 0.09f, 0.55f), Board);
            // The boards are at 0.5, 2.25 and 4, and only the lower two carry jars, five each. The
            // top one is left for the snow.
            for (int i = 0; i < 5 && row < 2; i++)
            {
                float size = 0.8f + 0.35f * Noise.Hash(i, row, 2);
                // Row 1 starts two colours further on, so no jar stands above one of its own
                // colour. The scale is 1.15 for a hash of 1, which makes a jar about 1.13 high.
                // The action reads i and row, which the loops change, so In has to run it at once.
                shelf.In(At(new Vector3(-2.3f + i * 1.15f, height + 0.09f, -0.05f), 0, size), () => Jar(shelf, kept[(i + row * 2) % 5]));
            }
        }
        // The heaps are centred about at the top of the upper board, so their lower halves are
        // hidden in it. They are dull because the last jar left the gloss at zero.
        shelf.Ball(new Vector3(-0.6f, 4.1f, 0), new Vector3(2.4f, 0.3f, 0.56f), 2, "f4f8fb");
        shelf.Ball(new Vector3(1.8f, 4.08f, 0), new Vector3(1.2f, 0.2f, 0.5f), 1, "e6eef6");
        for (int i = 0; i < 9; i++)
        {
            float x = -2.7f + i * 0.66f;
            // Icicles start inside the upper board, near its front edge, and taper almost to a
            // point. The hash makes their lengths differ.
            shelf.Limb(4, new Vector3(x, 3.95f, -0.5f), new Vector3(x, 3.6f - 0.3f * Noise.Hash(i, 6), -0.5f), "c4e6f2", 50, 2,
                0, 0.06f, 0.06f, 1, 0.005f, 0.005f);
        }
        return OpenSky.Bake(shelf.Build(name), 1, 24);
    }

    /// <summary>A snowman.</summary>
    public static MeshData MakeSnowman(string name)
    {
        var man = new ShapeBuilder { Jitter = 0.02f };
        // The three balls overlap, so that no gap shows: the lowest reaches up to 0.92 and the
        // next begins at 0.74.
        man.Ball(new Vector3(0, 0.42f, 0), new Vector3(0.56f, 0.5f, 0.56f), 2, "f1f6fa");
        man.Ball(new Vector3(0, 1.12f, 0), new Vector3(0.41f, 0.38f, 0.41f), 2, "f6f9fc");
        man.Ball(new Vector3(0, 1.66f, 0), new Vector3(0.29f, 0.27f, 0.29f), 2, "f9fbfd");
        man.Limb(6, new Vector3(0, 1.66f, -0.26f), new Vector3(0, 1.62f, -0.6f), "ee8a3c", 50, 2, 0, 0.06f, 0.06f, 1, 0.005f, 0.005f);
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            man.Ball(new Vector3(side * 0.1f, 1.74f, -0.25f), new Vector3(0.035f), 0, "2f2a33");
            man.Limb(4, new Vector3(side * 0.34f, 1.2f, 0), new Vector3(side * 0.95f, 1.5f, -0.1f), "6b4a36", 50, 2,
                0, 0.035f, 0.035f, 1, 0.02f, 0.02f);
        }
        // The scarf hides the seam between the body, which ends at 1.5, and the head, which begins
        // at 1.39.
        man.Upright(10, "b8463f", 50, 1.4f, 0.31f, 0.31f, 0, 1.5f, 0.3f, 0.3f, 0);
        // a pot for a hat
        man.Upright(10, "4a4650", 40, 1.86f, 0.3f, 0.3f, 0, 1.9f, 0.29f, 0.29f, 0, 1.92f, 0.2f, 0.2f, 0, 2.16f, 0.24f, 0.24f, 0);
        return OpenSky.Bake(man.Build(name), 0.6f, 24);
    }

    /// <summary>
    /// Draws a jar 0.98 high with a radius of 0.4, standing on the builder's current origin. The
    /// kept colour fills it up to 0.66 and is the only part that glows. Whatever Gloss and Glow the
    /// caller had set is lost, and both are zero afterwards.
    /// </summary>
    private static void Jar(ShapeBuilder shape, string kept)
    {
        (shape.Gloss, shape.Glow) = (0.8f, 0.22f);
        shape.Upright(10, kept, 60, 0.02f, 0.36f, 0.36f, 0, 0.12f, 0.4f, 0.4f, 0, 0.66f, 0.4f, 0.4f, 0);
        // The clear shoulder of the jar still shines like glass but must not glow like what is
        // kept below it.
        shape.Glow = 0;
        shape.Upright(10, "d3e9ee", 60, 0.66f, 0.4f, 0.4f, 0, 0.86f, 0.28f, 0.28f, 0);
        shape.Gloss = 0;
        // The lid starts at 0.82, a little below the upper end of the glass at 0.86, and is wider
        // there, so it closes over the rim.
        shape.Upright(10, "c9564c", 40, 0.82f, 0.36f, 0.36f, 0, 0.9f, 0.31f, 0.31f, 0, 0.98f, 0.26f, 0.26f, 0);
    }
}
