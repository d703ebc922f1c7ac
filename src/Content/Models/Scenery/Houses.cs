/*
 * Make puts a house together from a Plan, with all parts going into one ShapeBuilder, and bakes
 * the light at the end. The middle of the house is the origin, the front with door and porch looks
 * towards negative Z, and the ridge runs along X. Walls and Thatch serve twice, for the house and,
 * turned by 90 degrees, for its porch. Jitter, Glow and Gloss are shared state of the builder: a
 * method that changes one sets it back to the usual value before it returns. The seed varies only
 * the stones of the base and the thatch.
 */
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Models.Scenery;

/// <summary>Makes timbered houses with thatched roofs. Camera and sun always see two walls and both slopes of each roof.</summary>
internal static class Houses
{
    private const string Timber = "74492f";

    /// <summary>The height of the middle of a window.</summary>
    private const float Sight = 1.35f;

    /// <summary>
    /// The porch from side to side. Thatch leaves out the eaves over the same width, so both have
    /// to use this value.
    /// </summary>
    private const float PorchWidth = 1.56f;

    /// <summary>
    /// Width runs along X and Depth along Z. Wall is the height up to the eaves, Roof the height of
    /// the ridge above that, and Eaves how far the thatch sticks out.
    /// </summary>
    internal readonly record struct Plan(float Width, float Depth, float Wall, float Roof,
        string Thatch, string Plaster, string Shutter, float Eaves = 0.5f);

    /// <summary>
    /// Low and Long have to stay above the plans that copy them: static fields are set in the order
    /// they are written, and a copy made earlier would have sizes of 0.
    /// </summary>
    public static readonly Plan Low = new(4.6f, 3.9f, 2.2f, 1.95f, "b7964e", "f3e4c8", "4f8f8b");
    public static readonly Plan Long = new(5.6f, 3.7f, 2.25f, 1.8f, "a5874c", "e9d9bd", "6f8f4a");

    // Roofs in different colours, which help players to find their way.
    public static readonly Plan Madder = Low with { Thatch = "bf5a40" };
    public static readonly Plan Slate = Long with { Thatch = "5f8fb4", Shutter = "c9783a" };
    public static readonly Plan Moss = Low with { Thatch = "9a8f4e", Shutter = "b5524a" };

    /// <summary>
    /// Windows go only on the front and on the wall at negative X. At 0.31 of the width they keep
    /// clear of the porch: with Low the shutters start at x = 0.826, and the porch ends at 0.78.
    /// </summary>
    public static MeshData Make(string name, Plan plan, int seed)
    {
        var house = new ShapeBuilder { Jitter = 0.03f };
        Base(house, plan, seed);
        Walls(house, plan);
        Beams(house, plan);
        Thatch(house, plan, seed, porch: PorchWidth / 2);
        Chimney(house, plan);
        Porch(house, plan, seed);
        Window(house, plan, new Vector3(plan.Width * 0.31f, Sight, -plan.Depth / 2), 0);
        Window(house, plan, new Vector3(-plan.Width * 0.31f, Sight, -plan.Depth / 2), 0);
        Window(house, plan, new Vector3(-plan.Width / 2, Sight, 0), 90);
        return OpenSky.Bake(house.Build(name), 1.6f, 40, least: 0.28f);
    }

    /// <summary>The stone base of a house: two rows of single stones.</summary>
    private static void Base(ShapeBuilder house, Plan plan, int seed)
    {
        house.Jitter = 0.12f;
        // Even sides run along X, odd ones along Z; the first two lie on the negative side.
        for (int side = 0; side < 4; side++)
        {
            bool along = side % 2 == 0;
            float length = along ? plan.Width : plan.Depth;
            // Rounding to whole stones makes them fill the side exactly: a width of 4.6 gives 8
            // stones, 0.575 apart. The factor 0.96 below leaves narrow joints.
            int stones = (int)MathF.Round(length / 0.55f);
            for (int i = 0; i < stones * 2; i++)
            {
                // i / 2 is the place along the side and i % 2 the row, so two stones in a row of
                // the loop stand on top of each other.
                float at = (i / 2 + 0.5f) / stones * length - length / 2;
                float thick = 0.09f + 0.03f * Noise.Hash(i, seed + side);
                float half = length / stones / 2 * 0.96f;
                float far = (along ? plan.Depth : plan.Width) / 2 * (side < 2 ? -1 : 1);
                house.Box(along ? new Vector3(at, 0.08f + i % 2 * 0.25f, far) : new Vector3(far, 0.08f + i % 2 * 0.25f, at),
                    along ? new Vector3(half, 0.125f, thick) : new Vector3(thick, 0.125f, half), "a79f96");
            }
        }
        house.Jitter = 0.03f;
    }

    /// <summary>
    /// A box up to the eaves with a prism on it that fills the space under the roof. The box starts
    /// at the ground.
    /// </summary>
    private static void Walls(ShapeBuilder house, Plan plan)
    {
        Vector3 plaster = Rgb(plan.Plaster);
        (float x, float z) = (plan.Width / 2, plan.Depth / 2);
        house.Box(new Vector3(0, plan.Wall / 2, 0), new Vector3(x, plan.Wall / 2, z), plaster);
        int[] gable = new int[6];
        for (int end = 0; end < 2; end++)
        {
            float at = end == 0 ? -x : x;
            // At each end the points are front, back and ridge: 0 to 2 at negative X, 3 to 5 at
            // positive X.
            gable[end * 3] = house.Point(new Vector3(at, plan.Wall, -z), plaster);
            gable[end * 3 + 1] = house.Point(new Vector3(at, plan.Wall, z), plaster);
            gable[end * 3 + 2] = house.Point(new Vector3(at, plan.Wall + plan.Roof, 0), plaster);
        }
        // Two gables, two slopes and a bottom close the prism. All list their corners in the same
        // direction as seen from outside, so they point outwards.
        house.Face(gable[0], gable[1], gable[2]);
        house.Face(gable[3], gable[5], gable[4]);
        house.Face(gable[0], gable[2], gable[5], gable[3]);
        house.Face(gable[1], gable[4], gable[5], gable[2]);
        house.Face(gable[0], gable[3], gable[4], gable[1]);
        house.Finish(30);
    }

    private static void Beams(ShapeBuilder house, Plan plan)
    {
        float x = plan.Width / 2;
        float z = plan.Depth / 2;
        float top = plan.Wall - 0.08f;
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            foreach (float other in (ReadOnlySpan<float>)[-1, 1])
            {
                Joinery.Beam(house, new Vector3(side * x, 0.3f, other * z), new Vector3(side * x, plan.Wall, other * z), 0.105f, Timber);
                // Slanting braces stand only on the two end walls. They lean away from the corners
                // but leave the middle free, where a window may be.
                Joinery.Beam(house, new Vector3(side * x, 0.55f, other * z * 0.98f),
                    new Vector3(side * x, top, other * z * 0.55f), 0.055f, Timber);
            }
            Joinery.Beam(house, new Vector3(-x, top, side * z), new Vector3(x, top, side * z), 0.085f, Timber);
            Joinery.Beam(house, new Vector3(side * x, top, -z), new Vector3(side * x, top, z), 0.085f, Timber);
            // This post ends 0.1 below the ridge, so that it stays under the thatch.
            Joinery.Beam(house, new Vector3(side * x, plan.Wall, 0), new Vector3(side * x, plan.Wall + plan.Roof - 0.1f, 0), 0.07f, Timber);
        }
    }

    /// <summary>
    /// The roof, made of rows of reed bundles that overlap. In front of the porch, half its width to each side, there
    /// are no eaves.
    /// </summary>
    private static void Thatch(ShapeBuilder house, Plan plan, int seed, float porch = 0)
    {
        // Low as an example: run 2.45 at a slope of 45 degrees gives a length of 3.46, so 7 rows,
        // and a width of 5.6 gives 12 bundles per row.
        float run = plan.Depth / 2 + plan.Eaves;
        float slope = MathF.Atan2(plan.Roof, plan.Depth / 2);
        float length = run / MathF.Cos(slope);
        float ridge = plan.Wall + plan.Roof + 0.1f;
        float wide = plan.Width + 2 * plan.Eaves;
        Vector3 straw = Rgb(plan.Thatch);
        house.Jitter = 0.07f;
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            // down follows the slope towards the eaves and up stands at a right angle to it, away
            // from the roof.
            var down = new Vector3(0, -MathF.Sin(slope), side * MathF.Cos(slope));
            var up = new Vector3(0, MathF.Cos(slope), side * MathF.Sin(slope));
            int rows = (int)MathF.Round(length / 0.48f);
            int bundles = (int)(wide / 0.45f);
            for (int i = 0; i < rows * bundles; i++)
            {
                (int row, int column) = (i / bundles, i % bundles);
                float x = (column + 0.5f) / bundles * wide - wide / 2;
                Vector3 at = new Vector3(x, ridge, 0)
                    + down * (length * (row + 0.56f) / rows)
                    + up * (0.03f * Noise.Hash(column, row, seed));
                // Only bundles beyond the front wall are left out. With Low, the middles at 0.233
                // and 0.7 on both sides lie within 0.78, so the last row loses four. With porch at
                // 0 nothing is left out.
                if (at.Z < -plan.Depth / 2 && MathF.Abs(x) < porch)
                {
                    continue;
                }
                // Tilting lifts the lower end of a bundle over the upper end of the next row. The
                // two directions stay at right angles, because both use 0.16.
                Vector3 along = Unit(down + up * 0.16f);
                Vector3 over = Unit(up - down * 0.16f);
                // The rows are the bundle's own axes for width, thickness and length, then its
                // position.
                var place = new Matrix4x4(1, 0, 0, 0, over.X, over.Y, over.Z, 0, along.X, along.Y, along.Z, 0, at.X, at.Y, at.Z, 1);
                Vector3 color = straw * (0.74f + 0.34f * Noise.Hash(column, row, seed + 9)) * (1 - 0.12f * (rows - row) / rows);
                house.In(place,
                    () => house.Box(Vector3.Zero, new Vector3(wide / bundles / 2 * 1.04f, 0.085f, length / rows * 0.64f), color, 0.03f));
            }
        }
        house.Limb(9, new Vector3(-wide / 2 - 0.04f, ridge + 0.02f, 0), new Vector3(wide / 2 + 0.04f, ridge + 0.02f, 0), "8f7440", 50, 2,
            0, 0.17f, 0.14f, 0.5f, 0.15f, 0.12f, 1, 0.17f, 0.14f);
        house.Jitter = 0.03f;
    }

    /// <summary>
    /// The stack follows the size of the plan and stands behind the ridge. Its lowest stone lies
    /// 0.3 below foot, to reach into the roof.
    /// </summary>
    private static void Chimney(ShapeBuilder house, Plan plan)
    {
        var foot = new Vector3(plan.Width * 0.22f, plan.Wall + plan.Roof * 0.9f, plan.Depth * 0.16f);
        house.Jitter = 0.1f;
        for (int i = 0; i < 4; i++)
        {
            house.Box(foot + new Vector3(0, i * 0.28f - 0.3f, 0),
                new Vector3(0.25f - i % 2 * 0.012f, 0.14f, 0.25f - i % 2 * 0.012f), "a8988a", 0.03f);
        }
        house.Box(foot + new Vector3(0, 0.76f, 0), new Vector3(0.31f, 0.06f, 0.31f), "8b7c72", 0.03f);
        house.Jitter = 0.03f;
    }

    /// <summary>A porch with a gable of its own. Under the eaves a door would be too low, and it couldn't be seen from above.</summary>
    private static void Porch(ShapeBuilder house, Plan plan, int seed)
    {
        const float Before = 0.42f;
        Plan porch = plan with { Width = 1.6f, Depth = PorchWidth, Wall = 2.25f, Roof = 0.7f, Eaves = 0.2f };
        // After the turn the porch's Width runs along Z. With Low its middle is at -1.57 and its
        // front at -2.37, which is 0.42 before the wall; the rest reaches into the house, so no
        // gap shows between the roofs.
        house.In(At(new Vector3(0, 0, (porch.Width - plan.Depth) / 2 - Before), 90), () =>
        {
            Walls(house, porch);
            Thatch(house, porch, seed);
        });
        Door(house, -plan.Depth / 2 - Before);
    }

    /// <summary>A door that is higher than anyone with a hat.</summary>
    private static void Door(ShapeBuilder house, float front)
    {
        house.Box(new Vector3(0, 1.08f, front - 0.05f), new Vector3(0.66f, 1.12f, 0.07f), Timber, 0.03f);
        for (int i = 0; i < 5; i++)
        {
            // Five planks, 0.21 wide and 0.22 apart, stand out 0.04 from the frame behind them.
            house.Box(new Vector3(i * 0.22f - 0.44f, 1.04f, front - 0.11f), new Vector3(0.105f, 1.02f, 0.05f), "a9683c", 0.015f);
        }
        house.Ball(new Vector3(0.38f, 1, front - 0.19f), new Vector3(0.05f), 1, "f0c25a");
        // a flat step, because characters walk at the height of the ground
        house.Box(new Vector3(0, 0, front - 0.34f), new Vector3(0.76f, 0.07f, 0.26f), "b3aba0", 0.03f);
    }

    /// <summary>
    /// Builds a window around its own middle, with negative Z pointing out of the wall; yaw turns
    /// it to the wall it belongs to. Glow and Gloss are on only for the pane and go back to 0, or
    /// the parts added later would shine too.
    /// </summary>
    private static void Window(ShapeBuilder house, Plan plan, Vector3 place, float yaw) => house.In(At(place, yaw), () =>
    {
        house.Box(new Vector3(0, 0, -0.03f), new Vector3(0.33f, 0.36f, 0.06f), Timber, 0.02f);
        (house.Glow, house.Gloss) = (0.55f, 0.6f);
        house.Box(new Vector3(0, 0, -0.06f), new Vector3(0.25f, 0.28f, 0.045f), "ffd98a");
        (house.Glow, house.Gloss) = (0, 0);
        house.Box(new Vector3(0, 0, -0.1f), new Vector3(0.025f, 0.28f, 0.02f), Timber);
        house.Box(new Vector3(0, 0, -0.1f), new Vector3(0.25f, 0.022f, 0.02f), Timber);
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            house.Box(new Vector3(side * 0.47f, 0, -0.05f), new Vector3(0.13f, 0.35f, 0.035f), plan.Shutter, 0.015f);
        }
        house.Box(new Vector3(0, -0.47f, -0.16f), new Vector3(0.4f, 0.08f, 0.12f), "8a5a3a", 0.02f);
        for (int i = 0; i < 7; i++)
        {
            // The flowers are wider than their distance of 0.11, so they merge into one row, and
            // they sit partly inside the box.
            house.Ball(new Vector3(i * 0.11f - 0.33f, -0.36f + 0.03f * (i % 2), -0.17f),
                new Vector3(0.08f), 0, (i % 3) switch { 0 => "6fa24a", 1 => "e8607a", _ => "f6c14a" });
        }
    });
}
