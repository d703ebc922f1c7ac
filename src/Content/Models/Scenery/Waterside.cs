/*
 * Builds the meshes of things at the river in code, from boxes, limbs and upright bodies. A method
 * fills a fresh ShapeBuilder part by part, has Build turn it into a mesh under the given name and,
 * for all but the moon, passes that through OpenSky.Bake; the small wheel is the large one shrunk.
 * Nothing is kept between calls. Gloss and Glow are set on the builder between parts and count for
 * the parts that follow, so the order of statements matters. The wheel and its trestles fit
 * together because both take the axle's height from MillWheel.Hub.
 */
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Models.Scenery;

/// <summary>Makes buildings that use the river: mills, weirs, salt pans.</summary>
internal static class Waterside
{
    private const string Wood = "8a5c38";
    private const string Dark = "5f4431";

    /// <summary>A water wheel, five units high. It turns, so the trestles that carry it are a separate model.</summary>
    public static MeshData MakeWheel(string name)
    {
        // An even number, so that the two colours of the paddles alternate all the way round:
        // paddle 13 is dark and paddle 0 beside it is light. With an odd number two equal ones
        // would meet.
        const int Paddles = 14;
        const float Radius = 2.3f;
        const float Hub = MillWheel.Hub;
        var wheel = new ShapeBuilder(0.9f) { Jitter = 0.1f };
        for (int i = 0; i < Paddles; i++)
        {
            // The part is turned about the x axis while it is still at the origin, and only then
            // raised to the axle. In the other order it would swing around the ground instead. One
            // step is 360 / 14, about 25.7 degrees.
            Matrix4x4 turn = Matrix4x4.CreateRotationX(i * MathF.Tau / Paddles) * Matrix4x4.CreateTranslation(0, Hub, 0);
            wheel.In(turn, () =>
            {
                wheel.Box(new Vector3(0, Radius, 0), new Vector3(0.58f, 0.34f, 0.05f), i % 2 == 0 ? "a9754a" : "94633c");
                foreach (float side in (ReadOnlySpan<float>)[-0.56f, 0.56f])
                {
                    wheel.Box(new Vector3(side, Radius - 0.12f, 0.5f), new Vector3(0.06f, 0.1f, 0.52f), Wood);
                    // Only every second paddle gets a pair of spokes, which makes seven pairs. A
                    // spoke is centred halfway between the axle and the paddle.
                    if (i % 2 == 0)
                    {
                        wheel.Box(new Vector3(side, Radius / 2, 0), new Vector3(0.055f, Radius / 2, 0.07f), Dark);
                    }
                }
            });
        }
        // The axle runs from -1.1 to 1.1, so it sticks out 0.15 beyond the trestles, whose beams
        // stand at 0.95 on each side.
        wheel.Limb(9, new Vector3(-1.1f, Hub, 0), new Vector3(1.1f, Hub, 0), "6d4a30", 50, 2, 0, 0.2f, 0.2f, 1, 0.2f, 0.2f);
        return OpenSky.Bake(wheel.Build(name), 0.9f, 24);
    }

    /// <summary>A small water wheel, as high as a child.</summary>
    public static MeshData MakeSmallWheel(string name) =>
        MakeWheel(name).Change(static vertex => vertex with { Position = vertex.Position * 0.42f });

    /// <summary>The trestles on both sides of the wheel.</summary>
    public static MeshData MakeTrestles(string name)
    {
        // The two beams of a side start 1.1 before and behind the axle and meet 0.2 above its
        // centre, so they cross the axle's line at the top.
        var trestles = new ShapeBuilder(0.9f) { Jitter = 0.1f };
        foreach (float side in (ReadOnlySpan<float>)[-0.95f, 0.95f])
        {
            Joinery.Beam(trestles, new Vector3(side, 0, -1.1f), new Vector3(side, MillWheel.Hub + 0.2f, 0), 0.11f, Dark);
            Joinery.Beam(trestles, new Vector3(side, 0, 1.1f), new Vector3(side, MillWheel.Hub + 0.2f, 0), 0.11f, Dark);
        }
        return OpenSky.Bake(trestles.Build(name), 0.9f, 24);
    }

    /// <summary>A weir of willow woven between posts.</summary>
    public static MeshData MakeWeir(string name)
    {
        var weir = new ShapeBuilder { Jitter = 0.1f };
        for (int i = 0; i < 7; i++)
        {
            // Seven posts stand half a unit apart, from -1.5 to 1.5. The hash of the post's number
            // gives each its own lean and height, with a different second argument for each of the
            // two.
            float x = -1.5f + i * 0.5f;
            weir.Limb(5, new Vector3(x, -0.6f, 0),
                new Vector3(x + 0.06f * (Noise.Hash(i, 4) - 0.5f), 1.1f + 0.35f * Noise.Hash(i, 2), 0), Dark, 50, 2,
                0, 0.08f, 0.08f, 1, 0.06f, 0.06f);
        }
        for (int row = 0; row < 6; row++)
        {
            for (int i = 0; i < 6; i++)
            {
                // A rod passes from one side of the posts to the other, and the next rod starts
                // where it ended. In row 0 the first goes from 0.07 to -0.07 and the second from
                // -0.07 to 0.07; row 1 does the opposite, which gives the weave.
                float front = (i + row) % 2 == 0 ? 0.07f : -0.07f;
                float height = 0.02f + row * 0.16f;
                weir.Limb(4, new Vector3(-1.5f + i * 0.5f, height, front), new Vector3(-1 + i * 0.5f, height + 0.02f, -front),
                    row % 2 == 0 ? "b08a55" : "977044", 50, 2, 0, 0.05f, 0.05f, 1, 0.05f, 0.05f);
            }
        }
        return OpenSky.Bake(weir.Build(name), 0.5f, 20);
    }

    /// <summary>A net that dries on a bar between two posts.</summary>
    public static MeshData MakeNets(string name)
    {
        var nets = new ShapeBuilder(0.9f) { Jitter = 0.05f };
        foreach (float side in (ReadOnlySpan<float>)[-1.3f, 1.3f])
        {
            nets.Limb(6, new Vector3(side, -0.5f, 0), new Vector3(side * 0.97f, 2.5f, 0), Wood, 50, 2, 0, 0.09f, 0.09f, 1, 0.06f, 0.06f);
        }
        nets.Limb(6, new Vector3(-1.5f, 2.35f, 0), new Vector3(1.5f, 2.35f, 0), Wood, 50, 2, 0, 0.05f, 0.05f, 1, 0.05f, 0.05f);
        // The height at which cord i ends, so that the lower edge hangs in waves between 0.4 and
        // 1.1. Cord 0 ends at 0.75, cord 2 at about 1.09, cord 5 at about 0.41.
        float Low(int i) => 0.75f + 0.35f * MathF.Sin(i * 0.9f);
        for (int i = 0; i < 9; i++)
        {
            float x = -1.1f + i * 0.275f;
            nets.Limb(3, new Vector3(x, 2.33f, 0), new Vector3(x * 0.9f, Low(i), -0.18f), "d9cdb0", 60, 2,
                0, 0.018f, 0.018f, 1, 0.018f, 0.018f);
            // Nine cords have eight gaps, so the last cord starts no cross cords.
            for (int row = 0; row < 5 && i < 8; row++)
            {
                // Runs from 0.2 to 1. At 1 the cross cord joins the lower ends of both cords, and
                // this bottom row has a colour of its own.
                float share = (row + 1) / 5f;
                Vector3 from = Vector3.Lerp(new Vector3(x, 2.33f, 0), new Vector3(x * 0.9f, Low(i), -0.18f), share);
                // This is the next cord, worked out again with the same formula. The step of
                // 0.275, the factor 0.9 and the depth must match those of the cord above, or the
                // knots come loose.
                Vector3 to = Vector3.Lerp(new Vector3(x + 0.275f, 2.33f, 0), new Vector3((x + 0.275f) * 0.9f, Low(i + 1), -0.18f), share);
                nets.Limb(3, from, to, row == 4 ? "e07b4a" : "c8ba9a", 60, 2, 0, 0.016f, 0.016f, 1, 0.016f, 0.016f);
            }
        }
        return OpenSky.Bake(nets.Build(name), 0.4f, 16);
    }

    /// <summary>A heap of salt.</summary>
    public static MeshData MakeSalt(string name)
    {
        var salt = new ShapeBuilder { Jitter = 0.03f, Gloss = 0.15f };
        salt.Ball(new Vector3(0, 0, 0), new Vector3(1.3f, 0.2f, 1.25f), 1, "ecd5cc");
        salt.Upright(12, "f3ece6", 60, 0, 1.1f, 1.05f, 0, 0.4f, 0.78f, 0.76f, 0, 0.85f, 0.36f, 0.36f, 0, 1.08f, 0.08f, 0.08f, 0);
        salt.In(At(new Vector3(0.95f, 0, -0.55f), 0, 0.5f),
            () => salt.Upright(9, "f4e9e2", 60, 0, 1, 1, 0, 0.5f, 0.55f, 0.55f, 0, 0.9f, 0.06f, 0.06f, 0));
        // The salt above shines a little; the wooden tool below must not, so the gloss is taken
        // off before its parts are added.
        salt.Gloss = 0;
        salt.Limb(5, new Vector3(-1.1f, 0.02f, -0.7f), new Vector3(-0.35f, 1.3f, -0.3f), Wood, 50, 2, 0, 0.035f, 0.035f, 1, 0.035f, 0.035f);
        salt.In(At(new Vector3(-1.1f, 0.06f, -0.7f), 40), () => salt.Box(Vector3.Zero, new Vector3(0.3f, 0.06f, 0.04f), "a8744a"));
        return OpenSky.Bake(salt.Build(name), 0.7f, 24);
    }

    /// <summary>A small windmill on legs that pumps brine into the salt pans.</summary>
    public static MeshData MakeWindpump(string name)
    {
        var mill = new ShapeBuilder(0.9f) { Jitter = 0.06f };
        for (int i = 0; i < 4; i++)
        {
            (float x, float z) = (i % 2 * 2 - 1, i / 2 * 2 - 1);
            Joinery.Beam(mill, new Vector3(x * 1.1f, 0, z * 1.1f), new Vector3(x * 0.35f, 3.6f, z * 0.35f), 0.1f, Wood);
        }
        foreach (float height in (ReadOnlySpan<float>)[1.2f, 2.4f])
        {
            // Follows the slope of the legs, which come in from 1.1 to 0.35 over a height of 3.6,
            // about 0.21 for each unit. At height 1.2 the braces reach 0.848, at 2.4 they reach
            // 0.596. Other legs need another factor here.
            float wide = 1.1f - height * 0.21f;
            foreach (float side in (ReadOnlySpan<float>)[-1, 1])
            {
                Joinery.Beam(mill, new Vector3(-wide, height, side * wide), new Vector3(wide, height, side * wide), 0.06f, Dark);
                Joinery.Beam(mill, new Vector3(side * wide, height, -wide), new Vector3(side * wide, height, wide), 0.06f, Dark);
            }
        }
        mill.Upright(8, "d8e4e4", 30, 3.5f, 0.62f, 0.62f, 0, 4.3f, 0.56f, 0.56f, 0);
        mill.Upright(8, "3f8f9a", 30, 4.25f, 0.8f, 0.8f, 0, 4.35f, 0.78f, 0.78f, 0, 5.1f, 0.05f, 0.05f, 0);
        for (int i = 0; i < 4; i++)
        {
            // The sails are turned about their own hub first and then moved to 0.8 before the
            // middle, clear of the body, whose radius is at most 0.8 at the roof and 0.62 below.
            // The action reads i, one variable for the whole loop, so In has to run it before the
            // next round.
            mill.In(Turn(0, 0, i * 90 + 28) * Matrix4x4.CreateTranslation(0, 3.95f, -0.8f), () =>
            {
                mill.Box(new Vector3(0, 1.15f, 0), new Vector3(0.05f, 1.2f, 0.05f), Dark);
                mill.Box(new Vector3(0.34f, 1.4f, 0.02f), new Vector3(0.3f, 0.85f, 0.02f), i % 2 == 0 ? "fbf3e4" : "f0b9a8");
            });
        }
        return OpenSky.Bake(mill.Build(name), 1, 24);
    }

    /// <summary>A buoy with a bell.</summary>
    public static MeshData MakeBuoy(string name)
    {
        var buoy = new ShapeBuilder { Jitter = 0.04f };
        buoy.Upright(12, "c24a3e", 40, -0.4f, 0.5f, 0.5f, 0, 0.1f, 0.72f, 0.72f, 0, 0.42f, 0.6f, 0.6f, 0);
        // A painted band, slightly wider than the hull at the same height: 0.735 against about
        // 0.705 at its lower edge. With equal radii the two surfaces would coincide.
        buoy.Upright(12, "f3e8d6", 40, 0.14f, 0.735f, 0.735f, 0, 0.28f, 0.7f, 0.7f, 0);
        for (int i = 0; i < 4; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * 1.571f + 0.785f);
            // The angles are about 45, 135, 225 and 315 degrees, and the beams lean in from 0.5 to
            // 0.1 to carry the light above the bell.
            Joinery.Beam(buoy, new Vector3(cos * 0.5f, 0.4f, sin * 0.5f), new Vector3(cos * 0.1f, 1.75f, sin * 0.1f), 0.04f, "5a5560");
        }
        buoy.Upright(10, "d9a441", 40, 0.85f, 0.24f, 0.24f, 0, 0.95f, 0.19f, 0.19f, 0, 1.25f, 0.1f, 0.1f, 0);
        // Set only now, so that the lamp glows but the hull, the frame and the bell don't.
        buoy.Glow = 1;
        buoy.Ball(new Vector3(0, 1.85f, 0), new Vector3(0.14f), 1, "ffcf7a");
        return OpenSky.Bake(buoy.Build(name), 0.5f, 20);
    }

    /// <summary>The moon's reflection on the water.</summary>
    public static MeshData MakeMoon(string name)
    {
        const float Step = 0.06f; // thinner layers would show through each other from a distance
        var moon = new ShapeBuilder { Jitter = 0, Glow = 0.04f };
        string[] rings = ["7f92bc", "a9b8d8", "cfd8ec"];
        for (int i = 0; i < rings.Length; i++)
        {
            float wide = 4 - i * 0.55f;
            // Each disc starts at the height where the one below ends: 0.06 to 0.12, 0.12 to 0.18,
            // 0.18 to 0.24. As they get narrower, from 4 to 2.9, a rim of each lower one stays
            // visible.
            moon.Upright(26, rings[i], 60, Step * (i + 1), wide, wide, 0, Step * (i + 2), wide, wide, 0);
        }
        foreach ((float x, float z, float size) in (ReadOnlySpan<(float, float, float)>)
        [
            (1, 0.8f, 0.6f), (-0.9f, 1.3f, 0.4f), (-0.4f, -1.1f, 0.75f), (1.5f, -0.8f, 0.3f),
        ])
        {
            // The spots lie on the top disc, which ends at Step * 4, and all stay within its
            // radius of 2.9. Another ring would bury them unless both factors are raised.
            moon.In(At(new Vector3(x, 0, z)),
                () => moon.Upright(14, "aebbd8", 60, Step * 4, size, size * 0.9f, 0, Step * 5, size, size * 0.9f, 0));
        }
        return moon.Build(name);
    }
}
