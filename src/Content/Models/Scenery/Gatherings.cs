/*
 * Builds props that share no state: each method fills a new ShapeBuilder, and OpenSky.Bake then
 * works out the light for the finished mesh. Limb takes groups of three numbers, a share of the
 * way from start to end and two radii there; Upright takes groups of four that begin with a height
 * and two radii. Parts that join are pushed a little into each other, and bands of colour stand
 * out slightly from what they surround, so that no two surfaces fall together. The last numbers
 * given to Bake are the reach and the number of rays.
 */
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Models.Scenery;

/// <summary>Makes the things that people bring to battles and feasts.</summary>
internal static class Gatherings
{
    private const string Wood = "8a5c38";

    public static MeshData MakeTent(string name, string cloth)
    {
        const int Strips = 8;
        var tent = new ShapeBuilder { Jitter = 0.03f };
        (Vector3 own, Vector3 pale) = (Rgb(cloth), Rgb("f6ecd8"));
        // Two panels next to each other share a colour, so 16 panels give 8 strips: panels 0 and 1
        // have the own colour, 2 and 3 the pale one.
        for (int i = 0; i < Strips * 2; i++)
        {
            Vector3 color = i / 2 % 2 == 0 ? own : pale;
            Vector3 At(float turn, float wide, float high)
            {
                (float sin, float cos) = MathF.SinCos(turn * MathF.Tau / (Strips * 2));
                return new Vector3(cos * wide, high, sin * wide);
            }
            // Colours belong to points, so each panel gets points of its own; shared ones couldn't
            // hold two colours where strips meet. The last place has width 0 and is the tip for
            // all panels.
            Vector3[] places = [At(i, 1.6f, 0), At(i + 1, 1.6f, 0), At(i + 1, 1.72f, 1.25f), At(i, 1.72f, 1.25f), At(i, 0, 2.9f)];
            int[] corners = [.. places.Select(place => tent.Point(place, color))];
            // Both faces list their corners in the same direction as seen from outside. Turning
            // one round would make it point inwards.
            tent.Face(corners[3], corners[2], corners[1], corners[0]);
            tent.Face(corners[4], corners[2], corners[3]);
            tent.Finish(60, closed: false);
        }
        tent.Box(new Vector3(0, 0.62f, -1.56f), new Vector3(0.36f, 0.62f, 0.1f), "4a3a36");
        tent.Limb(5, new Vector3(0, 2.7f, 0), new Vector3(0, 3.9f, 0), Wood, 50, 2, 0, 0.05f, 0.05f, 1, 0.03f, 0.03f);
        tent.Box(new Vector3(0.4f, 3.65f, 0), new Vector3(0.38f, 0.16f, 0.015f), cloth);
        return OpenSky.Bake(tent.Build(name), 0.8f, 24);
    }

    /// <summary>A banner on a pole, with two oars on it.</summary>
    public static MeshData MakeBanner(string name, string cloth)
    {
        var banner = new ShapeBuilder { Jitter = 0.03f };
        banner.Limb(6, Vector3.Zero, new Vector3(0, 3.6f, 0), Wood, 50, 2, 0, 0.08f, 0.08f, 1, 0.05f, 0.05f);
        banner.Ball(new Vector3(0, 3.66f, 0), new Vector3(0.1f), 1, "e6b450");
        banner.Box(new Vector3(0, 3.35f, -0.1f), new Vector3(0.66f, 0.04f, 0.04f), Wood);
        for (int i = 0; i < 3; i++)
        {
            // The strips are 0.4 wide and 0.4 apart, so they lie edge to edge from -0.6 to 0.6,
            // just within the crossbar.
            banner.Box(new Vector3((i - 1) * 0.4f, 2.32f - (i == 1 ? 0 : 0.16f) + 0.08f, -0.12f),
                new Vector3(0.2f, i == 1 ? 1.05f : 0.9f, 0.02f), cloth);
        }
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            // Swapping the sign between start and end makes the two oars cross in the middle, at a
            // height of 2.425.
            Joinery.Beam(banner, new Vector3(-side * 0.34f, 1.95f, -0.15f), new Vector3(side * 0.34f, 2.9f, -0.15f), 0.035f, "f6ecd8");
        }
        return OpenSky.Bake(banner.Build(name), 0.5f, 20);
    }

    /// <summary>A piece of palisade of pointed logs, three units wide.</summary>
    public static MeshData MakePalisade(string name)
    {
        var logs = new ShapeBuilder(0.9f) { Jitter = 0.1f };
        for (int i = 0; i < 8; i++)
        {
            float x = -1.4f + i * 0.4f;
            float high = 1.5f + 0.25f * Noise.Hash(i, 6);
            // The logs start below the ground and lean to the front. They keep their thickness for
            // 0.8 of their length and then narrow to a point. At 0.38 wide and 0.4 apart they
            // nearly touch.
            logs.Limb(7, new Vector3(x, -0.2f, 0), new Vector3(x + 0.05f, high, -0.12f), i % 2 == 0 ? "9c6b40" : "84583a", 40, 2,
                0, 0.19f, 0.19f, 0.8f, 0.18f, 0.18f, 1, 0.01f, 0.01f);
        }
        logs.Box(new Vector3(0, 0.85f, 0.2f), new Vector3(1.65f, 0.07f, 0.06f), "5f4431");
        return OpenSky.Bake(logs.Build(name), 0.6f, 20);
    }

    /// <summary>A giant oar, sixteen units long.</summary>
    public static MeshData MakeOar(string name)
    {
        var oar = new ShapeBuilder { Jitter = 0.05f };
        oar.Limb(10, new Vector3(-7, 1.1f, 0), new Vector3(4.5f, 1.1f, 0), "c08a52", 50, 2,
            0, 0.2f, 0.2f, 0.06f, 0.26f, 0.26f, 0.1f, 0.2f, 0.2f, 1, 0.24f, 0.24f);
        for (int i = 0; i < 4; i++)
        {
            // The blade is made of four boxes that get wider towards the end. Each is 1.08 long at
            // a distance of 1.05, so they overlap by 0.03, and the first one covers the end of the
            // shaft at 4.5.
            oar.Box(new Vector3(5 + i * 1.05f, 1.1f, 0), new Vector3(0.54f, 0.1f, 0.66f + 0.16f * i),
                i % 2 == 0 ? "d9534a" : "f6ecd8", 0.04f);
        }
        for (int i = 0; i < 6; i++)
        {
            string grip = i < 3 ? "c8423c" : "3f6fb0";
            // Upright builds along the height, so the band is first laid on its side and then
            // moved to its place on the shaft. In the other order the move would be turned as
            // well.
            oar.In(Turn(0, 0, 90) * At(new Vector3(-5.4f + i * 1.5f, 1.1f, 0)),
                () => oar.Upright(10, grip, 40, -0.22f, 0.27f, 0.27f, 0, 0.22f, 0.27f, 0.27f, 0));
        }
        foreach (float x in (ReadOnlySpan<float>)[-6.4f, 3.6f])
        {
            foreach (float side in (ReadOnlySpan<float>)[-1, 1])
            {
                // Two beams cross at a height of about 0.83, right below the shaft, and the fork
                // above the crossing holds it.
                Joinery.Beam(oar, new Vector3(x, 0, side * 0.7f), new Vector3(x, 1.25f, -side * 0.35f), 0.1f, "5f4431");
            }
        }
        return OpenSky.Bake(oar.Build(name), 0.8f, 24);
    }

    /// <summary>A mast with a striped sail, half taken in.</summary>
    public static MeshData MakeMast(string name)
    {
        const float Diagonal = 1.41421356f; // for a tube with four sides: the distance to a corner, for a half width of 1
        var mast = new ShapeBuilder { Jitter = 0.04f };
        mast.Limb(8, Vector3.Zero, new Vector3(0, 6.2f, 0), Wood, 50, 2, 0, 0.18f, 0.18f, 1, 0.09f, 0.09f);
        mast.Limb(6, new Vector3(-2.3f, 5.3f, -0.15f), new Vector3(2.3f, 5.3f, -0.15f), "6d4a30", 50, 2,
            0, 0.07f, 0.07f, 0.5f, 0.1f, 0.1f, 1, 0.07f, 0.07f);
        for (int i = 0; i < 8; i++)
        {
            float x = -1.96f + i * 0.56f;
            // The lower edge rises to both sides: 2.698 for the stripes next to the middle, 3.286
            // for the outermost.
            float low = 2.6f + 0.35f * MathF.Abs(x);
            // The same slope as that of the lower edge, so that neighbours meet: at x = 0.56 the
            // edge lies at 2.796 for both stripes. No stripe has its middle at x = 0, so the sign
            // is never 0.
            float slant = 0.35f * MathF.Sign(x);
            Vector3 cloth = Rgb(i % 2 == 0 ? "f6ecd8" : "4f9f8f");
            List<Ring> rings = [];
            for (int row = 0; row <= 6; row++) // the stripes lie edge to edge; where one covered another, both would turn dark
            {
                float share = row / 6f;
                // The sine lets the sail belly out to the front by 0.24 halfway down and brings it
                // back at both ends. The slant grows with the share, because the upper edge is
                // level.
                rings.Add(new Ring(new Vector3(x, Noise.Mix(5.22f, low, share), -0.3f - 0.24f * MathF.Sin(share * MathF.PI)),
                    new Vector3(1, slant * share, 0), Vector3.UnitZ, 0.28f * Diagonal, 0.03f * Diagonal, cloth));
            }
            mast.Tube(4, rings, phase: 0.5f);
        }
        mast.Box(new Vector3(0.45f, 6.05f, 0), new Vector3(0.42f, 0.18f, 0.02f), "d9534a");
        return OpenSky.Bake(mast.Build(name), 0.8f, 24);
    }

    /// <summary>A giant ladle. The islets are named after it.</summary>
    public static MeshData MakeLadle(string name)
    {
        var ladle = new ShapeBuilder { Jitter = 0.03f, Gloss = 0.35f };
        ladle.Upright(16, "a9b3bd", 50, -0.2f, 0.9f, 0.9f, 0, 0.25f, 1.6f, 1.6f, 0, 1, 2, 2, 0, 1.12f, 2.05f, 2.05f, 0);
        // The filling ends at 1.16, a little above the rim at 1.12, or it wouldn't be seen.
        ladle.Upright(16, "d98a3c", 60, 1.08f, 1.85f, 1.85f, 0, 1.16f, 1.83f, 1.83f, 0);
        ladle.Limb(9, new Vector3(1.7f, 0.9f, 0), new Vector3(6.6f, 4.9f, 0), "a9b3bd", 50, 2.4f,
            0, 0.3f, 0.2f, 0.7f, 0.2f, 0.15f, 1, 0.3f, 0.2f);
        ladle.Ball(new Vector3(6.75f, 5.05f, 0), new Vector3(0.45f, 0.45f, 0.3f), 1, "8f9aa5");
        return OpenSky.Bake(ladle.Build(name), 1, 24);
    }

    /// <summary>
    /// A lid from a single stepped profile. The pale band is about 0.05 wider than the body at the
    /// same height, and the knob starts at 1.45, inside the top at 1.5.
    /// </summary>
    public static MeshData MakeLid(string name)
    {
        var lid = new ShapeBuilder { Jitter = 0.03f, Gloss = 0.35f };
        lid.Upright(22, "c0563f", 50,
            0, 3.1f, 3.1f, 0, 0.3f, 3.15f, 3.15f, 0, 0.8f, 2.6f, 2.6f, 0, 1.3f, 1.6f, 1.6f, 0, 1.5f, 0.5f, 0.5f, 0);
        lid.Upright(22, "e8d8c0", 50, 0.1f, 3.19f, 3.19f, 0, 0.26f, 3.19f, 3.19f, 0);
        lid.Upright(10, "4a4650", 50,
            1.45f, 0.3f, 0.3f, 0, 1.8f, 0.28f, 0.28f, 0, 1.95f, 0.55f, 0.55f, 0, 2.25f, 0.5f, 0.5f, 0, 2.35f, 0.25f, 0.25f, 0);
        return OpenSky.Bake(lid.Build(name), 1, 24);
    }

    /// <summary>
    /// A bowl with a foot, a band and a filling that rises 0.03 above the rim. If the profile
    /// changes, band and filling have to follow, because their radii are written out separately.
    /// </summary>
    public static MeshData MakeBowl(string name)
    {
        var bowl = new ShapeBuilder { Jitter = 0.02f, Gloss = 0.4f };
        bowl.Upright(22, "eef1ee", 50,
            0, 1.2f, 1.2f, 0, 0.3f, 1.15f, 1.15f, 0, 0.5f, 1.7f, 1.7f, 0, 1.5f, 2.7f, 2.7f, 0, 2, 2.85f, 2.85f, 0, 2.05f, 2.7f, 2.7f, 0);
        bowl.Upright(22, "3f6fa8", 50, 1.55f, 2.78f, 2.78f, 0, 1.8f, 2.85f, 2.85f, 0);
        bowl.Upright(20, "d99a4a", 60, 1.98f, 2.6f, 2.6f, 0, 2.08f, 2.55f, 2.55f, 0);
        for (int i = 0; i < 6; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * 1.9f);
            // Steps of 1.9 radians with a growing distance spread the pieces in a spiral. The last
            // lies 1.85 from the middle and reaches 2.17, well inside the filling's 2.55.
            bowl.Ball(new Vector3(cos * (0.6f + 0.25f * i), 2.1f, sin * (0.6f + 0.25f * i)),
                new Vector3(0.32f, 0.14f, 0.32f), 1, i % 2 == 0 ? "8fc05e" : "f0dfc0");
        }
        return OpenSky.Bake(bowl.Build(name), 1, 24);
    }

    /// <summary>
    /// A paddle that stands in the ground at a slant. Shaft and blade are tilted together about the
    /// origin and overlap by 0.3; the stone is added outside the tilt, so it lies flat and hides
    /// where the shaft enters the ground.
    /// </summary>
    public static MeshData MakePaddle(string name)
    {
        var paddle = new ShapeBuilder { Jitter = 0.05f };
        paddle.In(Turn(0, 0, -24), () =>
        {
            paddle.Limb(9, new Vector3(0, -0.6f, 0), new Vector3(0, 3.4f, 0), "b98a5e", 50, 2.4f, 0, 0.24f, 0.18f, 1, 0.28f, 0.18f);
            paddle.Limb(12, new Vector3(0, 3.1f, 0), new Vector3(0, 6.6f, 0), "c79a68", 50, 3,
                0, 0.3f, 0.14f, 0.15f, 1.05f, 0.16f, 0.85f, 1.25f, 0.14f, 1, 1, 0.08f);
        });
        paddle.Ball(new Vector3(-0.1f, 0, 0), new Vector3(0.9f, 0.4f, 0.8f), 1, "a59d92");
        return OpenSky.Bake(paddle.Build(name), 1, 24);
    }
}
