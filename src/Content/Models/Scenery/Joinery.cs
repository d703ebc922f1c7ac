/*
 * Builds street and shore furniture, from lamps and barrels to stalls and a ferry, as meshes in
 * code. A public Make method fills its own ShapeBuilder, and most then send the built mesh through
 * OpenSky.Bake. The helpers Beam, Lantern, Shingle and Awning add to the builder of their caller
 * instead and return nothing, so they also see and can change its settings. Glow and Jitter count
 * for the shapes added afterwards, so a part that shines has to be followed by a reset if more
 * parts come.
 */
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Models.Scenery;

/// <summary>Makes things for streets, markets and shores, mostly of wood.</summary>
internal static class Joinery
{
    private const string Iron = "5a4a4e";
    private const string Post = "8a5a3a";

    /// <summary>
    /// Adds a square beam between two points, with half as half its thickness. It builds three axes
    /// at right angles with z along the beam, then places a box in that space. The points must
    /// differ, because otherwise the beam has no direction.
    /// </summary>
    public static void Beam(ShapeBuilder shape, Vector3 from, Vector3 to, float half, string color)
    {
        Vector3 z = Unit(to - from);
        // The cross product needs a second direction that isn't nearly parallel to the beam. UnitY
        // serves until the beam is almost upright, then UnitX takes over. For z = (0, 1, 0) this
        // gives x = (0, 0, 1) and y = (1, 0, 0).
        Vector3 x = Unit(Vector3.Cross(MathF.Abs(z.Y) > 0.95f ? Vector3.UnitX : Vector3.UnitY, z));
        Vector3 y = Vector3.Cross(z, x);
        Vector3 middle = (from + to) / 2;
        // The rows are the axes and the last row is the middle, because Matrix4x4 multiplies
        // vectors from the left. The box inside can then lie around zero.
        var place = new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, middle.X, middle.Y, middle.Z, 1);
        shape.In(place, () => shape.Box(Vector3.Zero, new Vector3(half, half, Vector3.Distance(from, to) / 2), color, half * 0.25f));
    }

    /// <param name="name">The name of the model.</param>
    /// <param name="light">The colour of its light; null if the lamp is out.</param>
    public static MeshData MakeLamp(string name, string? light)
    {
        var lamp = new ShapeBuilder();
        lamp.Upright(8, Iron, 40, 0, 0.16f, 0.16f, 0, 0.14f, 0.15f, 0.15f, 0, 0.2f, 0.07f, 0.07f, 0, 2, 0.05f, 0.05f, 0);
        lamp.Box(new Vector3(0.18f, 2, 0), new Vector3(0.24f, 0.035f, 0.035f), Iron, 0.01f);
        // The tip of the lantern's hood is 0.29 above its middle, at 2.01, and so ends inside the
        // arm at 2.
        Lantern(lamp, new Vector3(0.36f, 1.72f, 0), light);
        return OpenSky.Bake(lamp.Build(name), 0.5f, 24);
    }

    /// <summary>A paper lamp with a tassel. Its place is the upper end of the cord on which it hangs.</summary>
    public static MeshData MakeHungLamp(string name)
    {
        var lamp = new ShapeBuilder();
        // The cord goes 0.03 above zero, so it runs a little into whatever the lamp hangs from.
        // Everything else lies below.
        lamp.Upright(5, Iron, 40, -0.3f, 0.016f, 0.016f, 0, 0.03f, 0.016f, 0.016f, 0);
        lamp.Upright(8, Iron, 30, -0.38f, 0.13f, 0.13f, 0, -0.34f, 0.12f, 0.12f, 0, -0.28f, 0.03f, 0.03f, 0);
        lamp.Upright(8, Iron, 30, -0.84f, 0.07f, 0.07f, 0, -0.79f, 0.12f, 0.12f, 0);
        lamp.Upright(5, "c8423c", 40, -1.06f, 0.04f, 0.04f, 0, -0.84f, 0.015f, 0.015f, 0);
        foreach (float hoop in (ReadOnlySpan<float>)[-0.71f, -0.59f, -0.47f])
        {
            // The hoops sit at the same heights as the widest rings of the paper below and are
            // 0.01 wider, so they stay visible. Comparing floats exactly works here because hoop
            // is the same literal, not a computed value.
            float half = hoop == -0.59f ? 0.255f : 0.22f;
            lamp.Upright(10, "b04a22", 30, hoop - 0.012f, half, half, 0, hoop + 0.012f, half, half, 0);
        }
        // Only the paper shines, so it comes last and no reset is needed.
        lamp.Glow = 0.5f;
        lamp.Upright(10, "ee6c30", 20,
            -0.8f, 0.12f, 0.12f, 0, -0.71f, 0.21f, 0.21f, 0, -0.59f, 0.245f, 0.245f, 0, -0.47f, 0.21f, 0.21f, 0, -0.37f, 0.12f, 0.12f, 0);
        // This mesh is returned as built, without OpenSky.Bake, unlike the other models here.
        return lamp.Build(name);
    }

    /// <summary>A stone with a light on it, for the edge of arenas.</summary>
    public static MeshData MakeRingLamp(string name, string light)
    {
        var lamp = new ShapeBuilder { Jitter = 0.08f };
        lamp.Upright(8, "9a938c", 30, 0, 0.3f, 0.3f, 0, 0.5f, 0.22f, 0.22f, 0, 0.56f, 0.28f, 0.28f, 0, 0.66f, 0.26f, 0.26f, 0);
        // The light can't be null here, so this lantern is lit in every case.
        Lantern(lamp, new Vector3(0, 0.82f, 0), light);
        return OpenSky.Bake(lamp.Build(name), 0.5f, 24);
    }

    /// <summary>
    /// Three units of fence with four posts one unit apart. The posts start at -0.08, so they still
    /// reach the ground where it dips slightly.
    /// </summary>
    public static MeshData MakeFence(string name)
    {
        var fence = new ShapeBuilder { Jitter = 0.08f };
        foreach (float x in (ReadOnlySpan<float>)[-1.5f, -0.5f, 0.5f, 1.5f])
        {
            fence.Box(new Vector3(x, 0.42f, 0), new Vector3(0.075f, 0.5f, 0.075f), "a87b52", 0.03f);
        }
        // Both rails lean by about a degree in opposite directions and look nailed by hand. Over
        // 1.5 units that shifts a rail by only 0.02 to 0.03, so it stays on the posts, and it ends
        // 0.12 past the middle of the outer ones.
        fence.In(Turn(0, 0, 0.8f), () => fence.Box(new Vector3(0, 0.62f, 0), new Vector3(1.62f, 0.055f, 0.04f), "b98a5e", 0.015f));
        fence.In(Turn(0, 0, -1), () => fence.Box(new Vector3(0, 0.33f, 0), new Vector3(1.62f, 0.055f, 0.04f), "b08256", 0.015f));
        return OpenSky.Bake(fence.Build(name), 0.5f, 32);
    }

    /// <summary>
    /// A round stone well with water, a bucket and a small roof on two posts.
    /// </summary>
    public static MeshData MakeWell(string name)
    {
        var well = new ShapeBuilder { Jitter = 0.12f };
        for (int i = 0; i < 30; i++)
        {
            int row = i / 10;
            // Ten stones a row, 36 degrees apart, with each row turned by half a stone. Stone 10
            // is the first of row 1 and stands at 10.5 * 36 = 378, which is 18 degrees, over the
            // joint between two stones.
            Matrix4x4 place = At(new Vector3(0, row * 0.24f + 0.1f, 0), (i + row * 0.5f) * 36);
            well.In(place, () => well.Box(new Vector3(0.78f, 0, 0), new Vector3(0.13f, 0.118f, 0.23f), "aba39a", 0.035f));
        }
        // The rough stones are done, and the smoother parts want less variation.
        well.Jitter = 0.04f;
        // The water is 0.68 wide at its surface while the stones begin at 0.65, so its edge
        // disappears in the wall.
        well.Upright(12, "3f9aa8", 50, 0.3f, 0.7f, 0.7f, 0, 0.42f, 0.68f, 0.68f, 0);
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            well.Box(new Vector3(side * 0.78f, 1.15f, 0), new Vector3(0.07f, 0.85f, 0.07f), Post, 0.02f);
            // Turning by side * 38 makes both halves slope down and outwards from the ridge. The
            // shift of 0.33 is chosen against the length of the shingles, so the halves meet near
            // z = 0; change one with the other.
            well.In(Turn(side * 38, 0, 0) * Matrix4x4.CreateTranslation(0, 2.1f, side * 0.33f), () => Shingle(well, side));
        }
        Beam(well, new Vector3(-0.9f, 1.62f, 0), new Vector3(0.9f, 1.62f, 0), 0.06f, Post);
        well.Box(new Vector3(0.1f, 1.15f, 0), new Vector3(0.012f, 0.4f, 0.012f), "d8b983");
        well.Upright(8, "9b6a42", 40, 0.72f, 0.13f, 0.13f, 0, 0.98f, 0.16f, 0.16f, 0);
        return OpenSky.Bake(well.Build(name), 1, 40);
    }

    /// <summary>One side of a small roof: three rows of shingles that overlap.</summary>
    private static void Shingle(ShapeBuilder roof, float side)
    {
        (Vector3 light, Vector3 dark) = (Rgb("5f8fa0"), Rgb("3f6a80"));
        for (int i = 0; i < 21; i++)
        {
            (int row, int column) = (i / 7, i % 7);
            // Seven columns around x = 0, and rows 0.3 apart that start at the ridge. A shingle is
            // 0.36 long, so it covers the next row by 0.06, and each row lies 0.035 lower so that
            // the upper one is on top.
            var middle = new Vector3((column - 3) * 0.3f, 0.05f - row * 0.035f, side * (row - 1) * 0.3f);
            // The side goes into the hash as 4 or 6, which gives the two halves different patterns
            // of colour.
            roof.Box(middle, new Vector3(0.146f, 0.03f, 0.18f), Vector3.Lerp(dark, light, Noise.Hash(column, row, (int)side + 5)), 0.015f);
        }
    }

    /// <summary>
    /// A barrel with its widest point at 0.42, half its height, and two hoops that mirror each
    /// other around it.
    /// </summary>
    public static MeshData MakeBarrel(string name)
    {
        var barrel = new ShapeBuilder { Jitter = 0.06f };
        barrel.Upright(12, "a8713f", 40,
            0, 0.26f, 0.26f, 0, 0.2f, 0.33f, 0.33f, 0, 0.42f, 0.36f, 0.36f, 0, 0.64f, 0.33f, 0.33f, 0, 0.84f, 0.26f, 0.26f, 0);
        // A hoop has to follow the bulge a little outside it: at 0.16 the wood measures about
        // 0.316 and the hoop 0.335.
        barrel.Upright(12, "6c6a74", 40, 0.16f, 0.335f, 0.335f, 0, 0.26f, 0.355f, 0.355f, 0);
        barrel.Upright(12, "6c6a74", 40, 0.58f, 0.355f, 0.355f, 0, 0.68f, 0.335f, 0.335f, 0);
        return OpenSky.Bake(barrel.Build(name), 0.6f, 32);
    }

    /// <summary>
    /// A box with wooden strips along its twelve edges. Each of the four rounds adds one post and
    /// two strips.
    /// </summary>
    public static MeshData MakeCrate(string name)
    {
        var crate = new ShapeBuilder { Jitter = 0.08f };
        crate.Box(new Vector3(0, 0.36f, 0), new Vector3(0.34f), "b98a55");
        for (int i = 0; i < 4; i++)
        {
            (float a, float b) = (i % 2 * 2 - 1, i / 2 * 2 - 1);
            // The signs a and b run through (-1, -1), (1, -1), (-1, 1) and (1, 1), thanks to
            // whole-number division. The posts reach 0.39 outwards and the strips 0.385, so their
            // faces don't lie in the same plane.
            crate.Box(new Vector3(a * 0.34f, 0.36f, b * 0.34f), new Vector3(0.05f, 0.37f, 0.05f), "8f6238", 0.015f);
            crate.Box(new Vector3(0, 0.36f + a * 0.33f, b * 0.35f), new Vector3(0.37f, 0.05f, 0.035f), "8f6238", 0.012f);
            crate.Box(new Vector3(b * 0.35f, 0.36f + a * 0.33f, 0), new Vector3(0.035f, 0.05f, 0.37f), "8f6238", 0.012f);
        }
        return OpenSky.Bake(crate.Build(name), 0.6f, 32);
    }

    /// <summary>A counter with goods, with or without a striped roof.</summary>
    public static MeshData MakeStall(string name, bool roof)
    {
        var stall = new ShapeBuilder { Jitter = 0.05f };
        stall.Box(new Vector3(0, 0.5f, -0.25f), new Vector3(1.1f, 0.4f, 0.42f), "b07c4c", 0.02f);
        stall.Box(new Vector3(0, 0.93f, -0.28f), new Vector3(1.18f, 0.045f, 0.5f), "d0a068", 0.015f);
        if (roof)
        {
            Awning(stall, "d9534a");
        }
        string[] wares = ["e2574a", "f3b13c", "7fae3f", "e98bb0"];
        for (int i = 0; i < 22; i++)
        {
            // Two rows of eleven: i / 2 is a whole number and picks the place along the counter,
            // while i % 2 picks the row. Goods 6 and 7 thus share x = -0.43.
            var ware = new Vector3(i / 2 * 0.19f - 1, 1.03f + 0.03f * (i % 2), -0.42f + i % 2 * 0.2f);
            // Each kind gets six pieces and the last one the remaining four. Math.Min keeps the
            // index inside the array if the count is raised above 24.
            stall.Ball(ware, new Vector3(0.09f, 0.08f, 0.09f), 2, wares[Math.Min(3, i / 6)]);
            stall.Ball(ware + new Vector3(0, 0.08f, 0), new Vector3(0.025f, 0.02f, 0.025f), 0, "5f8f46");
        }
        return OpenSky.Bake(stall.Build(name), 1, 40);
    }

    /// <summary>A stall with lamps: small ones on the counter, larger ones below, and a very bright one on the bottom shelf.</summary>
    public static MeshData MakeLampStall(string name)
    {
        var stall = new ShapeBuilder { Jitter = 0.05f };
        Awning(stall, "46549a");
        stall.Box(new Vector3(0, 0.93f, -0.28f), new Vector3(1.18f, 0.045f, 0.5f), "d0a068", 0.015f);
        stall.Box(new Vector3(0, 0.14f, -0.28f), new Vector3(1.12f, 0.04f, 0.46f), "b07c4c", 0.015f);
        for (int i = 0; i < 4; i++)
        {
            // Four legs from the same pattern: i % 2 gives left or right and i / 2 gives z = -0.66
            // or 0.1.
            stall.Box(new Vector3((i % 2 * 2 - 1) * 1.04f, 0.46f, i / 2 * 0.76f - 0.66f), new Vector3(0.05f, 0.46f, 0.05f), Post, 0.015f);
        }
        string[] lights = ["f7a23c", "ee6c30", "ffd060", "6fc0c8"];
        for (int i = 0; i < 8; i++)
        {
            // The feet stand at 0.975, exactly the top of the counter. The colour index runs 0, 1,
            // 3, 0, 2, 3, 1, 2, so each colour comes twice and lamps side by side differ.
            Stand(new Vector3(i / 2 * 0.56f - 0.84f, 0.975f, i % 2 * 0.4f - 0.52f),
                0.8f + 0.5f * Noise.Hash(i, 3), lights[(i + i / 2) % 4], 0.5f);
        }
        Stand(new Vector3(-0.74f, 0.18f, -0.3f), 1.3f, lights[1], 0.5f);
        Stand(new Vector3(-0.22f, 0.18f, -0.3f), 1.6f, lights[0], 0.5f);
        // The largest lamp is 2.2 * 0.28 = 0.62 high and ends at about 0.8. The counter above
        // begins at 0.885, which limits the size.
        Stand(new Vector3(0.55f, 0.18f, -0.36f), 2.2f, "ffc050", 0.6f);
        return OpenSky.Bake(stall.Build(name), 1, 40);

        // The scale comes before the shift, so a lamp grows from its foot and stays on the shelf
        // at any size.
        void Stand(Vector3 foot, float size, string paper, float glow) =>
            stall.In(Matrix4x4.CreateScale(size) * Matrix4x4.CreateTranslation(foot), () =>
            {
                stall.Upright(8, Iron, 30, 0, 0.07f, 0.07f, 0, 0.03f, 0.08f, 0.08f, 0);
                stall.Upright(8, Iron, 30, 0.25f, 0.08f, 0.08f, 0, 0.28f, 0.05f, 0.05f, 0);
                stall.Glow = glow;
                stall.Upright(10, paper, 20,
                    0.02f, 0.08f, 0.08f, 0, 0.08f, 0.14f, 0.14f, 0, 0.14f, 0.155f, 0.155f, 0,
                    0.2f, 0.14f, 0.14f, 0, 0.26f, 0.08f, 0.08f, 0);
                // The next lamp begins with its iron foot, which would glow without this.
                stall.Glow = 0;
            });
    }

    /// <summary>A striped roof on four posts.</summary>
    private static void Awning(ShapeBuilder stall, string color)
    {
        for (int i = 0; i < 8; i++)
        {
            string cloth = i % 2 == 0 ? "f4ead2" : color;
            // Strips 0.31 wide at steps of 0.31 lie edge to edge. Each moves sideways, then all
            // tilt about the same axis, then they rise to 2.12, so together they form one flat
            // slope that is lower towards -z.
            Matrix4x4 strip = Matrix4x4.CreateTranslation((i - 3.5f) * 0.31f, 0, 0)
                * Turn(-16, 0, 0)
                * Matrix4x4.CreateTranslation(0, 2.12f, -0.05f);
            stall.In(strip, () =>
            {
                stall.Box(Vector3.Zero, new Vector3(0.155f, 0.025f, 0.92f), cloth, 0.01f);
                // The flap that hangs from the lower edge of the cloth.
                stall.Box(new Vector3(0, -0.1f, -0.92f), new Vector3(0.13f, 0.1f, 0.015f), cloth);
            });
        }
        for (int i = 0; i < 4; i++)
        {
            (float a, float b) = (i % 2 * 2 - 1, i / 2 * 2 - 1);
            // Half the height of the post, used as its middle too, so the foot stands at 0. The
            // posts at -z are 1.9 high and the others 2.3, in keeping with the slope.
            float half = b < 0 ? 0.95f : 1.15f;
            stall.Box(new Vector3(a * 1.05f, half, b * 0.6f), new Vector3(0.05f, half, 0.05f), Post, 0.015f);
        }
    }

    /// <summary>
    /// A post with two boards that point to opposite sides. Each turns around the post rather than
    /// around its own middle, so it stays attached at any angle.
    /// </summary>
    public static MeshData MakeSign(string name)
    {
        var sign = new ShapeBuilder { Jitter = 0.06f };
        sign.Box(new Vector3(0, 0.75f, 0), new Vector3(0.06f, 0.8f, 0.06f), Post, 0.02f);
        sign.In(Turn(0, 20, 2), () => sign.Box(new Vector3(0.2f, 1.25f, -0.07f), new Vector3(0.42f, 0.13f, 0.03f), "cf9f68", 0.02f));
        sign.In(Turn(0, -30, -3), () => sign.Box(new Vector3(-0.2f, 0.92f, -0.07f), new Vector3(0.4f, 0.12f, 0.03f), "c08f5a", 0.02f));
        return OpenSky.Bake(sign.Build(name), 0.5f, 24);
    }

    /// <summary>A door in its frame without a house, with a mat.</summary>
    public static MeshData MakeDoor(string name)
    {
        var door = new ShapeBuilder { Jitter = 0.05f };
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            door.Box(new Vector3(side * 0.64f, 1.12f, 0), new Vector3(0.09f, 1.12f, 0.12f), Post, 0.02f);
        }
        door.Box(new Vector3(0, 2.3f, 0), new Vector3(0.82f, 0.1f, 0.16f), "8f6238", 0.02f);
        // The first shift moves the hinge edge of the leaf, at -0.52, to zero, so the turn swings
        // the door about that edge and not about its middle. The last shift takes the hinge to the
        // left post, and the door stands 24 degrees open.
        door.In(Matrix4x4.CreateTranslation(0.52f, 0, 0) * Turn(0, 24, 0) * Matrix4x4.CreateTranslation(-0.54f, 0, 0), () =>
        {
            for (int board = 0; board < 4; board++)
            {
                // The boards end at 0.06 above the ground, level with the top of the mat, so the
                // open leaf doesn't cut into it.
                door.Box(new Vector3(-0.39f + board * 0.26f, 1.12f, 0),
                    new Vector3(0.125f, 1.06f, 0.045f), board % 2 == 0 ? "4f8f86" : "47827a", 0.02f);
            }
            foreach (float height in (ReadOnlySpan<float>)[0.5f, 1.75f])
            {
                // Boards end at z = -0.045, so these bars at -0.08 stand out on that face.
                door.Box(new Vector3(0, height, -0.06f), new Vector3(0.5f, 0.06f, 0.02f), "3d5f5a", 0.01f);
            }
            door.Ball(new Vector3(0.4f, 1.1f, -0.11f), new Vector3(0.05f), 1, "e0b04a");
        });
        door.Box(new Vector3(0, 0.03f, -0.55f), new Vector3(0.5f, 0.03f, 0.28f), "c8a06a", 0.01f);
        return OpenSky.Bake(door.Build(name), 0.5f, 24);
    }

    /// <summary>A bed of silvergrass under a quilt. Whoever lies in it looks away from the pillow.</summary>
    public static MeshData MakeBed(string name)
    {
        var bed = new ShapeBuilder { Jitter = 0.08f };
        bed.Box(new Vector3(0, 0.14f, 0), new Vector3(0.52f, 0.14f, 1.02f), "d8c070", 0.08f);
        bed.Jitter = 0.03f;
        for (int patch = 0; patch < 15; patch++)
        {
            // Three columns of five patches. Five isn't a multiple of three, so the colour by
            // patch % 3 changes along a column and also between columns: patches 0, 5 and 10 take
            // colours 0, 2 and 1.
            var place = new Vector3(-0.34f + patch / 5 * 0.34f, 0.31f, -0.5f + patch % 5 * 0.33f);
            bed.Box(place, new Vector3(0.17f, 0.05f, 0.165f), (patch % 3) switch { 0 => "c8373b", 1 => "f0e2c4", _ => "4a7ba6" }, 0.03f);
        }
        bed.Ball(new Vector3(0, 0.36f, -0.82f), new Vector3(0.4f, 0.11f, 0.18f), 2, "f6f1e8");
        return OpenSky.Bake(bed.Build(name), 0.5f, 24);
    }

    /// <summary>
    /// A plank on two supports, whose tops at 0.4 end inside the plank.
    /// </summary>
    public static MeshData MakeBench(string name)
    {
        var bench = new ShapeBuilder { Jitter = 0.06f };
        bench.Box(new Vector3(0, 0.42f, 0), new Vector3(0.8f, 0.045f, 0.22f), "b98a5e", 0.02f);
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            bench.Box(new Vector3(side * 0.6f, 0.2f, 0), new Vector3(0.06f, 0.2f, 0.18f), "8f6238", 0.02f);
        }
        return OpenSky.Bake(bench.Build(name), 0.5f, 24);
    }

    /// <summary>A flat boat with raised ends, two benches and a lamp at the bow.</summary>
    public static MeshData MakeFerry(string name)
    {
        const float Half = 1.75f;
        var ferry = new ShapeBuilder { Jitter = 0.05f };
        List<Ring> hull = [];
        for (int i = 0; i <= 8; i++)
        {
            float at = i / 4f - 1;
            // Nine rings from end to end, with at from -1 to 1. The square lifts both ends by 0.2
            // and leaves the middle at 0, and Beamy narrows the ends.
            hull.Add(new Ring(new Vector3(at * Half, 0.2f * at * at, 0), Vector3.UnitZ, Vector3.UnitY,
                0.6f * Beamy(at), 0.17f, Rgb("7a5238"), 3.2f));
        }
        ferry.Tube(12, hull, 40);
        for (int i = 0; i < 8; i++)
        {
            float at = (i - 3.5f) / 4;
            // Eight deck planks that follow the rise of the hull. The width is taken 0.12 further
            // out than the plank's middle, just past its outer edge at about 0.114, so no corner
            // sticks out through the narrowing side.
            ferry.In(Matrix4x4.CreateTranslation(at * Half, 0.175f + 0.2f * at * at, 0),
                () => ferry.Box(Vector3.Zero, new Vector3(0.2f, 0.02f, 0.55f * Beamy(MathF.Abs(at) + 0.12f)), "c79a68", 0.008f));
        }
        // Planks 0.11 high at steps of 0.1 overlap slightly and close the side.
        foreach ((float height, string wood) in (ReadOnlySpan<(float, string)>)[(0.1f, "7d5432"), (0.2f, "8f6238"), (0.3f, "a9753f")])
        {
            for (int i = 0; i < 8; i++)
            {
                Beam(ferry, Rail(i, -1, height), Rail(i + 1, -1, height), 0.055f, wood);
                Beam(ferry, Rail(i, 1, height), Rail(i + 1, 1, height), 0.055f, wood);
            }
            foreach (int end in (ReadOnlySpan<int>)[0, 8])
            {
                // A side of 1.2 instead of 1 carries the end planks past the side planks and
                // closes the corners.
                Beam(ferry, Rail(end, -1.2f, height), Rail(end, 1.2f, height), 0.06f, wood);
            }
        }
        ferry.Box(new Vector3(0.85f, 0.42f, 0), new Vector3(0.13f, 0.03f, 0.54f), "b98a55", 0.01f);
        ferry.Box(new Vector3(-1.62f, 0.85f, 0), new Vector3(0.04f, 0.48f, 0.04f), Iron, 0.01f);
        // The pole ends at 1.33 and the lantern begins at 1.28, so it sits on the pole.
        Lantern(ferry, new Vector3(-1.62f, 1.42f, 0), "ffd27a");
        // Amidships the hull reaches down to about -0.17, below zero, and this call sets ground
        // itself where the others leave its default.
        return OpenSky.Bake(ferry.Build(name), 0.8f, 32, ground: -1);

        // The share of the full width at a place along the boat: 1 in the middle and about 0.45 at
        // the ends. The fourth power keeps it nearly constant for most of the length. The lower
        // bound protects the root beyond about 1.05, where the term would turn negative.
        static float Beamy(float at) => MathF.Sqrt(MathF.Max(0.02f, 1 - 0.8f * at * at * at * at));

        // A point on the side for step i from 0 to 8, at the given height amidships. Neighbouring
        // planks ask for the same point, so they join without gaps.
        static Vector3 Rail(int i, float side, float height)
        {
            float at = i / 4f - 1;
            return new Vector3(at * Half, height + 0.22f * at * at, side * 0.6f * Beamy(at));
        }
    }

    /// <summary>
    /// Adds a lantern body around place with a small pointed hood. With a null light the body is
    /// grey and doesn't glow. Whatever Glow the caller had set is lost, because it is 0 afterwards.
    /// </summary>
    internal static void Lantern(ShapeBuilder shape, Vector3 place, string? light)
    {
        shape.Glow = light == null ? 0 : 1;
        shape.Box(place, new Vector3(0.1f, 0.14f, 0.1f), light ?? "4d4a55", 0.03f);
        shape.Glow = 0;
        shape.In(Matrix4x4.CreateTranslation(place + new Vector3(0, 0.15f, 0)),
            () => shape.Upright(6, "4a3d44", 20, 0, 0.17f, 0.17f, 0, 0.14f, 0.03f, 0.03f, 0));
    }
}
