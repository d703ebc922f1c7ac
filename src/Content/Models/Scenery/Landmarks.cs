/*
 * Builds larger and rarer pieces, such as an overgrown arch, a pool and the lamp on a far bank.
 * Each public method fills a ShapeBuilder and returns a mesh, mostly after a pass through
 * OpenSky.Bake. MakeArch is the exception in two stages: it bakes the stone first, adds it to a
 * second builder and lets Creep cover it with ivy. The ropes, poles and logs of the pot come from
 * Joinery.Beam. Several lambdas read the counter of their for loop, so they count on In calling
 * them at once.
 */
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Models.Scenery;

/// <summary>Makes things that exist on only one map.</summary>
internal static class Landmarks
{
    /// <summary>A broken stone arch on two pillars, seven units high. Ivy covers the left pillar and most of the arch.</summary>
    public static MeshData MakeArch(string name)
    {
        const int Stones = 14, Keystone = Stones / 2;
        // Half the distance between the pillars, the height where the curve begins, and its rise
        // above that. The stones and the ivy both use them, so they change together.
        const float Wide = 2.7f, Springs = 4.3f, High = 2.3f;
        var arch = new ShapeBuilder { Jitter = 0.05f };
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            arch.Box(new Vector3(side * Wide, 2.1f, 0), new Vector3(0.68f, 2.1f, 0.68f), "6f6a68"); // dark stone that is seen in the joints
            for (int i = 0; i < 7; i++)
            {
                // The stones shrink upwards, yet even the smallest is about 0.7, still more than
                // the dark core at 0.68. Below that the core would show on the faces and not just
                // in the joints of 0.05.
                float half = 0.92f - 0.03f * i - 0.04f * Noise.Hash(i, (int)side, 3);
                arch.In(At(new Vector3(side * Wide, 0.3f + i * 0.6f, 0), Noise.Hash(i, 4) * 5 - 2.5f),
                    () => arch.Box(Vector3.Zero, new Vector3(half, 0.275f, half), i % 3 == 1 ? "a8a198" : "9c968f", 0.07f));
            }
        }
        for (int i = 0; i <= Stones; i++)
        {
            // Fifteen stones, since both ends count. Stone 0 sits on the left pillar turned by 90
            // degrees, stone 7 is upright at the top at 6.6, and stone 14 lies on the right.
            float angle = i * MathF.PI / Stones;
            Matrix4x4 place = Turn(0, 0, 90 - angle * 180 / MathF.PI)
                * Matrix4x4.CreateTranslation(-MathF.Cos(angle) * Wide, Springs + MathF.Sin(angle) * High, 0);
            float proud = i == Keystone ? 0.1f : i % 2 * 0.05f; // the stones differ in depth, because faces in the same plane would flicker
            arch.In(place,
                () => arch.Box(Vector3.Zero, new Vector3(0.37f, 0.62f + proud, 0.72f + proud), i == Keystone ? "b9b3a8" : "a29b93", 0.06f));
        }
        var grown = new ShapeBuilder { Jitter = 0.08f };
        // Only the stone goes through OpenSky.Bake. The ivy is added to the finished mesh and
        // keeps its own colours.
        grown.Add(OpenSky.Bake(arch.Build(name), 1.4f, 32), Matrix4x4.Identity);
        const int Tufts = 24;
        for (int i = 0; i < Tufts * 2; i++)
        {
            // Tufts come in pairs, one at each face, with i / 2 as the step along the way.
            float front = i % 2 * 2 - 1;
            // The length of the path from the foot, up to 9.66. Up to 4.3 it climbs the left
            // pillar, after that it follows the arch.
            float way = i / 2 * 0.42f;
            float size = 1.1f - 0.5f * (i / 2) / Tufts;
            float aside = MathF.Sin(i * 1.3f) * 0.42f;
            // The remaining length divided by the half width gives an angle in radians, and below
            // zero the tuft is still on the pillar. The last pair has (9.66 - 4.3) / 2.7, nearly
            // 2, so the ivy ends a little past the top.
            float angle = (way - Springs) / Wide;
            var middle = new Vector3(aside - Wide, 0.25f + way, front * 0.9f);
            if (angle >= 0)
            {
                // On the arch the sideways sway moves the tuft in and out from the curve instead.
                float wide = Wide + 0.3f + aside / 2;
                float high = High + 0.3f + aside / 2;
                middle = new Vector3(-MathF.Cos(angle) * wide, Springs + MathF.Sin(angle) * high, front * 0.74f);
            }
            Creep(grown, middle, size, i);
        }
        return grown.Build(name);
    }

    /// <summary>Ivy: leaves that overlap like scales, darker below.</summary>
    private static void Creep(ShapeBuilder wall, Vector3 middle, float size, int seed)
    {
        (Vector3 dark, Vector3 light) = (Rgb("3f6f38"), Rgb("86ad4f"));
        // A flat patch, thin in z, so that it clings to the face of the wall.
        Vector3 radius = new Vector3(0.4f, 0.36f, 0.12f) * size;
        wall.Ball(middle, radius, 1, "3f6f38");
        for (int i = 0; i < 34; i++)
        {
            Vector3 away = new(Noise.Hash(i, seed) * 2 - 1, Noise.Hash(i, seed, 2) * 2 - 1, 0);
            // Scales points near the middle up by 1.15 and pulls the corners of the square back to
            // a circle of that size.
            away *= 1.15f / MathF.Max(1, away.Length());
            // Completes the vector to a length of about 1.153, so each leaf sits just outside the
            // ball. The sign of middle.Z picks the face the leaves look out from, so middle.Z must
            // not be 0.
            away.Z = MathF.Sign(middle.Z) * MathF.Sqrt(MathF.Max(0, 1.33f - away.LengthSquared()));
            // The leaf direction is flattened towards z, and its colour grows lighter with height:
            // at away.Y = -1 the share of light is at most 0.25, at 1 it is at least 0.85.
            Plants.Shingle(wall, middle + away * radius, Unit(away * new Vector3(0.4f, 0.4f, 1)), 0.8f,
                Vector3.Lerp(dark, light, Math.Clamp(away.Y * 0.5f + 0.35f + 0.4f * Noise.Hash(i, seed, 5), 0, 1)), i, seed);
        }
    }

    /// <summary>A round basin, light at the edge and dark in the middle, with leaves and one flower.</summary>
    public static MeshData MakePool(string name)
    {
        const float Level = 0.008f; // lower than the rings on the water around characters who wade through it
        var pool = new ShapeBuilder { Jitter = 0.1f };
        for (int i = 0; i < 14; i++)
        {
            float size = 0.85f + 0.4f * Noise.Hash(i, 3);
            // Fourteen stones share the full circle evenly at a distance of 0.97 and hide the edge
            // of the water at 0.92.
            pool.In(At(Vector3.Zero, i * 360 / 14f),
                () => pool.Ball(new Vector3(0.97f, 0.08f, 0), new Vector3(0.2f, 0.19f, 0.24f) * size, 1, i % 4 == 1 ? "8f9a78" : "a59d92"));
        }
        (pool.Jitter, pool.Gloss) = (0.02f, 0.9f);
        ReadOnlySpan<string> depths = ["9adfd6", "56b3b4", "32858f", "1f6f7a"];
        for (int i = 0; i < depths.Length; i++)
        {
            float wide = 0.92f - 0.2f * i;
            // Each darker disc is 0.2 narrower and 0.002 higher than the one before. Without that
            // step they would lie in one plane and flicker, and a wider disc on top would hide the
            // rest.
            pool.Upright(16, depths[i], 60, -0.05f, wide, wide, 0.03f * i, Level + 0.002f * i, wide, wide, 0.03f * i);
        }
        pool.Gloss = 0.2f;
        for (int i = 0; i < 4; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * 1.9f + 0.6f);
            float wide = 0.1f + 0.06f * Noise.Hash(i, 8);
            // The leaves float 0.025 above Level, higher than the top disc at 0.006 above it. At
            // most 0.65 from the middle and 0.16 wide, they stay inside the basin.
            pool.In(At(new Vector3(cos, 0, sin) * (0.45f + 0.2f * Noise.Hash(i, 9)) + new Vector3(0, Level + 0.025f, 0), i * 100), () =>
                pool.Upright(9, i % 2 == 0 ? "6fa04c" : "86b45a", 40, 0, wide, wide * 0.9f, 0, 0.012f, wide, wide * 0.9f, 0));
        }
        pool.Ball(new Vector3(0.36f, Level + 0.07f, 0.3f), new Vector3(0.06f, 0.05f, 0.06f), 1, "f6c9d4");
        return OpenSky.Bake(pool.Build(name), 0.5f, 24);
    }

    /// <summary>Worn steps, half sunk into the bank.</summary>
    public static MeshData MakeSteps(string name)
    {
        var steps = new ShapeBuilder { Jitter = 0.05f, Gloss = 0.6f };
        for (int i = 0; i < 5; i++)
        {
            float half = 1.12f - 0.06f * i;
            // Small shifts of up to 0.08 and turns of up to 4 degrees make the steps look worn.
            Matrix4x4 place = At(new Vector3((Noise.Hash(i, 2) - 0.5f) * 0.16f, 0, i * 0.42f - 0.84f), Noise.Hash(i, 5) * 8 - 4);
            string clay = i % 2 == 0 ? "8b6850" : "9a765a";
            // All steps start at -0.1 and only their tops rise, from 0.13 to 0.53, so there is no
            // hollow under them. They are 0.72 deep at steps of 0.42 and overlap.
            steps.In(place, () =>
                steps.Upright(14, clay, 35,
                    -0.1f, half, 0.36f, 0, 0.08f + i * 0.1f, half, 0.36f, 0, 0.13f + i * 0.1f, half - 0.06f, 0.3f, 0));
        }
        (steps.Gloss, steps.Facet) = (0, 0.2f);
        for (int i = 0; i < 6; i++) // earth and moss between the steps
        {
            float side = i % 2 * 2 - 1;
            // The heaps lie by turns at the left and right ends of the steps, and move inwards and
            // up as the steps do.
            steps.Ball(new Vector3(side * (1.08f - 0.05f * i), 0.04f + 0.035f * i, i / 2 * 0.62f - 0.6f),
                new Vector3(0.2f, 0.16f + 0.03f * i, 0.3f), 1, i % 3 == 0 ? "7fa84f" : "a08a68");
        }
        return OpenSky.Bake(steps.Build(name), 0.6f, 24);
    }

    /// <summary>A lost wooden clog.</summary>
    public static MeshData MakeClog(string name)
    {
        var clog = new ShapeBuilder { Jitter = 0.06f };
        clog.Ball(new Vector3(0, 0.07f, 0), new Vector3(0.085f, 0.07f, 0.19f), 1, "c79a5e");
        // The dark opening is no real hole: its top at 0.145 comes just through the wood, which
        // ends at 0.14.
        clog.Ball(new Vector3(0, 0.1f, -0.06f), new Vector3(0.06f, 0.045f, 0.09f), 1, "5c4030");
        clog.Ball(new Vector3(0, 0.1f, 0.18f), new Vector3(0.045f, 0.05f, 0.07f), 1, "c79a5e");
        return OpenSky.Bake(clog.Build(name), 0.3f, 16);
    }

    /// <summary>The town's soup pot over a fire.</summary>
    public static MeshData MakePot(string name)
    {
        var pot = new ShapeBuilder { Jitter = 0.04f };
        for (int i = 0; i < 3; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * 2.094f);
            // Three poles, a third of a circle apart, meet at 2.5 above the pot.
            Joinery.Beam(pot, new Vector3(cos * 0.98f, 0, sin * 0.98f), new Vector3(0, 2.5f, 0), 0.045f, "6f4a32");
        }
        var hook = new Vector3(0, 1.5f, 0);
        Joinery.Beam(pot, hook, new Vector3(0, 2.4f, 0), 0.014f, "5a4a4e");
        // Two thin lines from the hook hold the pot at its rim, 0.43 to each side.
        Joinery.Beam(pot, hook, new Vector3(0.43f, 1.04f, 0), 0.014f, "5a4a4e");
        Joinery.Beam(pot, hook, new Vector3(-0.43f, 1.04f, 0), 0.014f, "5a4a4e");
        pot.Upright(14, "4a4650", 50,
            0.45f, 0.2f, 0.2f, 0, 0.55f, 0.42f, 0.42f, 0, 0.8f, 0.5f, 0.5f, 0, 1, 0.42f, 0.42f, 0, 1.05f, 0.46f, 0.46f, 0);
        // The soup ends at 1.07, just above the rim at 1.05, so it can be seen from the side.
        pot.Upright(12, "e0a94e", 50, 1.04f, 0.4f, 0.4f, 0, 1.07f, 0.39f, 0.39f, 0);
        pot.Upright(12, "3d3438", 50, -0.05f, 0.5f, 0.5f, 0, 0.02f, 0.46f, 0.46f, 0, 0.03f, 0.3f, 0.3f, 0);
        for (int i = 0; i < 5; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * 1.257f + 0.5f);
            // Each log rises towards the fire and ends 0.04 past the middle, so that all five lean
            // on each other.
            Joinery.Beam(pot, new Vector3(cos * 0.46f, 0.05f, sin * 0.46f),
                new Vector3(-cos * 0.04f, 0.15f, -sin * 0.04f), 0.055f, i % 2 == 0 ? "5b3d2c" : "6f4a32");
        }
        pot.Glow = 1;
        for (int i = 0; i < 5; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * 1.257f);
            var foot = new Vector3(cos * 0.15f, 0.04f, sin * 0.15f);
            // The tallest flames end at 0.44, just under the pot's bottom at 0.45. Their angles
            // lack the 0.5 of the logs, so they rise between them. Limb takes threes here: a share
            // of the length and two half widths, which end in a thin tip.
            pot.Limb(6, foot, foot + new Vector3(cos * 0.04f, 0.32f + 0.08f * (i % 2), sin * 0.04f),
                i % 2 == 0 ? "ffb04a" : "ff7a3a", 50, 2, 0, .09f, .09f, .3f, .11f, .11f, .7f, .06f, .06f, 1, .008f, .008f);
        }
        return OpenSky.Bake(pot.Build(name), 0.6f, 24);
    }

    /// <summary>A distant light, drawn without a lamp.</summary>
    public static MeshData MakeFarLamp(string name)
    {
        var lamp = new ShapeBuilder { Glow = 1 };
        // Nothing but a glowing ball, returned without OpenSky.Bake.
        lamp.Ball(new Vector3(0, 1.7f, 0), new Vector3(0.12f), 1, "ffd27a");
        return lamp.Build(name);
    }

    /// <summary>The lamp on the far bank, under a pointed hood.</summary>
    public static MeshData MakeFarBankLamp(string name, string? light)
    {
        const string Stone = "9c968f", Wood = "6d4a30", Iron = "4a3d44";
        var lamp = new ShapeBuilder { Jitter = 0.05f };
        // Three stone tiers. A pair of heights only 0.01 apart, such as 0.2 and 0.21, makes the
        // flat top of a tier where the width drops.
        lamp.Upright(9, Stone, 30,
            0, 1.05f, 1.05f, 0, 0.2f, 1, 1, 0, 0.21f, 0.74f, 0.74f, 0,
            0.46f, 0.68f, 0.68f, 0, 0.47f, 0.42f, 0.42f, 0, 0.72f, 0.36f, 0.36f, 0);
        lamp.Upright(7, Wood, 40, 0.7f, 0.15f, 0.15f, 0, 1.9f, 0.11f, 0.11f, 0);
        lamp.Upright(8, Iron, 30, 1.86f, 0.16f, 0.16f, 0, 1.98f, 0.42f, 0.42f, 0, 2.05f, 0.42f, 0.42f, 0);
        for (int i = 0; i < 4; i++)
        {
            // Four bars at the corners, from 45 degrees on. They run from 2.02 to 2.86, so both
            // ends are hidden in the tray and the hood.
            lamp.In(Matrix4x4.CreateRotationY(i * MathF.PI / 2 + MathF.PI / 4),
                () => lamp.Box(new Vector3(0.37f, 2.44f, 0), new Vector3(0.018f, 0.42f, 0.018f), Iron, 0.006f));
        }
        lamp.Upright(10, "f3ead8", 40, 2.8f, 0.6f, 0.6f, 0, 2.88f, 0.57f, 0.57f, 0, 3.2f, 0.28f, 0.28f, 0, 3.75f, 0.02f, 0.02f, 0);
        (lamp.Glow, lamp.Gloss) = light == null ? (0, 0.6f) : (1, 0);
        float wide = light == null ? 1 : 1.05f; // so that the light covers the dark glass of a lamp at the same place
        // Even widened by 1.05 the glass measures at most 0.326, and the bars begin at 0.352, so
        // it stays inside them.
        lamp.Upright(8, light ?? "8fa6b4", 60,
            2.06f, 0.2f * wide, 0.2f * wide, 0, 2.4f, 0.31f * wide, 0.31f * wide, 0, 2.78f, 0.2f * wide, 0.2f * wide, 0);
        return OpenSky.Bake(lamp.Build(name), 0.8f, 24);
    }
}
