/*
 * Builds meshes for trees, bushes, reeds, cabbages and rocks by filling a ShapeBuilder and passing
 * what it builds to OpenSky.Bake. Leafy plants do this through Dressed: the caller adds any wood,
 * Dressed adds the crowns as balls, bakes both together and only then sticks single leaves on.
 * MakeLampTree starts from the finished mesh of MakeOldWillow. No state is kept between calls;
 * shapes vary through seeds and loop indexes. A crown's ball and its leaves must get the same
 * seed, because Push and LeafColor are asked again for the leaves.
 */
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Models.Scenery;

/// <summary>Makes trees and everything else that grows higher than grass.</summary>
internal static class Plants
{
    /// <summary>
    /// About 137.5 degrees, in radians. Multiples of it do not line up in rows, so branches and
    /// leaves placed at i times this angle spread evenly round a circle, however many there are.
    /// </summary>
    private const float GoldenAngle = 2.39996f;

    /// <summary>The colours of leaves: dark inside the crown, light outside.</summary>
    internal readonly record struct Leaves(string Dark, string Light);

    public static readonly Leaves Willow = new("34683f", "93b658");
    public static readonly Leaves Blossom = new("c25f86", "ffc3cf");
    public static readonly Leaves Autumn = new("b0622c", "f2b548");
    private static readonly Leaves s_green = new("36733a", "88b64c");

    /// <summary>A willow with a short trunk and hanging crowns. For woods there is a coarser version, because they have hundreds.</summary>
    public static MeshData MakeWillow(string name, int seed, bool fine, Leaves leaves)
    {
        var tree = new ShapeBuilder(fine ? 1 : 0.6f) { Sway = -0.09f, Jitter = 0.06f };
        Trunk(tree, seed, 3);
        List<Crown> crowns = [new(new Vector3(0.05f, 3.05f, 0), new Vector3(1.05f, 0.85f, 1.05f))];
        const int Around = 5; // few enough for the crown to look like several clouds and not like one ball
        for (int i = 0; i < Around; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / Around + seed * 0.7f);
            float size = 0.66f + 0.32f * Noise.Hash(i, seed);
            float low = 0.7f * Noise.Hash(i, seed, 2);
            crowns.Add(new Crown(new Vector3(cos * 1.12f, 2.6f - low, sin * 1.12f), new Vector3(size, size * 0.86f, size)));
        }
        // With six crowns, the fine tree gets 2040 single leaves and the coarse one 504. The
        // coarse leaves are 1.5 times as long and wide, which gives back part of the cover: 84 *
        // 2.25 is 189, against 340.
        return Dressed(tree, name, crowns, leaves, seed, fine ? 340 : 84, fine ? 1 : 1.5f);
    }

    /// <summary>A large willow with a flat crown. Its branches hang nearly to the ground and carry many small lamps.</summary>
    public static MeshData MakeOldWillow(string name)
    {
        const int Seed = 4, Branches = 64, LeavesEach = 10;
        var wood = new ShapeBuilder { Sway = -0.09f, Jitter = 0.06f };
        Trunk(wood, Seed, 4, 1.6f);
        for (int i = 0; i < 7; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / 7 + 0.5f * Noise.Hash(i, Seed, 7));
            float reach = 0.95f + 0.4f * Noise.Hash(i, Seed, 8);
            wood.Limb(6, new Vector3(cos * 0.2f, 0.6f, sin * 0.2f), new Vector3(cos * reach, -0.08f, sin * reach), "6b4a36", 45, 2,
                0, .2f, .2f, .5f, .15f, .17f, 1, .05f, .06f);
        }
        List<Crown> crowns = [new(new Vector3(0, 3.3f, 0), new Vector3(1.3f, 0.7f, 1.3f))];
        for (int i = 0; i < 5; i++) // several domes, because a single one would look bald from above
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / 5 + 0.3f);
            crowns.Add(new Crown(new Vector3(cos * 0.62f, 3.55f + 0.16f * Noise.Hash(i, Seed, 6), sin * 0.62f),
                new Vector3(0.58f, 0.42f, 0.58f)));
        }
        for (int i = 0; i < 8; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / 8);
            crowns.Add(new Crown(new Vector3(cos * 1.15f, 3 - 0.2f * Noise.Hash(i, Seed), sin * 1.15f), new Vector3(0.7f, 0.5f, 0.7f)));
        }
        List<(Vector3 From, Vector3 To)> branches = [];
        for (int i = 0; i < Branches; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * GoldenAngle);
            float away = 1.2f + 0.6f * Noise.Hash(i, Seed, 1);
            bool parted = i % 3 > 0 && sin + cos < -0.6f; // leaves a gap on the camera's side, through which the trunk is seen
            // Parted branches end between 1.9 and 2.7 for hashes from 0 to 1, the others between
            // 0.75 and 1.55. Branch 2 stands at 4.8 radians, where sin + cos is about -0.91, and
            // is cut short; branches 0, 3, 6 and so on stay long even on that side.
            float end = (parted ? 1.9f : 0.75f) + 0.8f * Noise.Hash(i, Seed, 2);
            branches.Add((new Vector3(cos * away, 3.05f, sin * away), new Vector3(cos * (away + 0.22f), end, sin * (away + 0.22f))));
            wood.Limb(5, branches[i].From, branches[i].To, i % 3 == 0 ? "5c8c48" : i % 3 == 1 ? "74a04e" : "4a7c42", 60, 2,
                0, 0.12f, 0.12f, 0.4f, 0.1f, 0.1f, 0.8f, 0.06f, 0.06f, 1, 0.01f, 0.01f);
        }
        var tree = new ShapeBuilder { Sway = -0.09f };
        // Dressed has already baked the wood, branches and crowns. What goes into this second
        // builder from here on is not baked, so the hanging leaves do not darken each other or the
        // crown.
        tree.Add(Dressed(wood, name, crowns, Willow, Seed, 170, 1), Matrix4x4.Identity);
        (Vector3 dark, Vector3 light) = (Rgb(Willow.Dark), Rgb(Willow.Light));
        for (int i = 0; i < Branches * LeavesEach; i++)
        {
            (Vector3 from, Vector3 to) = branches[i / LeavesEach];
            // Ten leaves sit at 0.05, 0.15 and so on up to 0.95 of their branch. Leaf 23 belongs
            // to branch 2, at 0.35 of its length, and gets a colour 0.56 of the way from dark to
            // light.
            float along = (i % LeavesEach + 0.5f) / LeavesEach;
            (float sin, float cos) = MathF.SinCos(i * GoldenAngle);
            Leaf(tree, Vector3.Lerp(from, to, along) + new Vector3(cos, 0, sin) * 0.06f,
                new Vector3(cos * 0.13f, -0.26f, sin * 0.13f), 0.07f, Vector3.Lerp(dark, light, 0.35f + 0.6f * along));
        }
        foreach (Vector3 place in HungLamps.InLeaves)
        {
            // Scaling comes before moving, so the lantern shrinks around its own origin and still
            // hangs at the place listed. The other way round, the place would shrink towards the
            // trunk's foot too.
            tree.In(Matrix4x4.CreateScale(0.6f) * Matrix4x4.CreateTranslation(place), () => Joinery.Lantern(tree, Vector3.Zero, "ffd27a"));
        }
        return tree.Build(name);
    }

    /// <summary>A tree with boughs that stick out of its crown, on which larger lamps can hang.</summary>
    public static MeshData MakeLampTree(string name)
    {
        var tree = new ShapeBuilder { Sway = -0.09f };
        tree.Add(MakeOldWillow(name), Matrix4x4.Identity);
        // The boughs get a builder of their own because Dressed bakes whatever its builder holds;
        // the old willow has been baked already and would be shaded a second time.
        var boughs = new ShapeBuilder { Sway = -0.09f, Jitter = 0.06f };
        List<Crown> crowns = [];
        foreach (Vector3 tip in HungLamps.OnWillow)
        {
            boughs.Limb(5, new Vector3(0, 2.5f, 0), tip + Vector3.UnitY * 0.15f, "6b4a36", 40, 2, 0, 0.1f, 0.1f, 1, 0.035f, 0.035f);
            crowns.Add(new Crown(tip + Vector3.UnitY * 0.25f, new Vector3(0.5f, 0.28f, 0.5f)));
        }
        tree.Add(Dressed(boughs, name, crowns, Willow, 5, 110, 0.8f), Matrix4x4.Identity);
        return tree.Build(name);
    }

    /// <summary>A dead tree without leaves.</summary>
    public static MeshData MakeBareTree(string name, int seed)
    {
        var tree = new ShapeBuilder { Jitter = 0.08f };
        Vector3 top = new(0.25f, 2.1f, 0.1f);
        tree.Limb(7, new Vector3(0, -0.2f, 0), top, "4d4145", 40, 2, 0, 0.3f, 0.3f, 0.2f, 0.19f, 0.19f, 1, 0.11f, 0.11f);
        for (int i = 0; i < 5; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * GoldenAngle + seed);
            // Forks sit at 0.55 to 0.95 of the way up. A sixth bough would come to 1.05 and start
            // in the air above the trunk.
            Vector3 fork = Vector3.Lerp(Vector3.Zero, top, 0.55f + 0.1f * i);
            Vector3 bend = fork + new Vector3(cos * 0.8f, 0.55f + 0.15f * i, sin * 0.8f);
            tree.Limb(5, fork, bend, "574a4d", 40, 2, 0, 0.09f, 0.09f, 1, 0.055f, 0.055f);
            tree.Limb(4, bend, bend + new Vector3(cos * 0.25f, 0.7f, sin * 0.25f), "63555a", 40, 2, 0, 0.055f, 0.055f, 1, 0.008f, 0.008f);
            tree.Limb(4, bend, bend + new Vector3(cos * 0.6f - sin * 0.3f, 0.25f, sin * 0.6f + cos * 0.3f), "63555a", 40, 2,
                0, 0.045f, 0.045f, 1, 0.008f, 0.008f);
        }
        return OpenSky.Bake(tree.Build(name), 0.8f, 20);
    }

    /// <summary>
    /// Has no trunk: the lowest of its three crowns has its middle at 0.3 and a height radius of
    /// 0.4, so it reaches into the ground and shows no gap.
    /// </summary>
    public static MeshData MakeBush(string name, int seed)
    {
        var bush = new ShapeBuilder { Sway = -0.1f };
        List<Crown> crowns = [];
        for (int i = 0; i < 3; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * 2.1f + seed);
            crowns.Add(new Crown(new Vector3(cos * 0.32f, 0.3f + 0.08f * i, sin * 0.32f),
                new Vector3(0.46f, 0.4f, 0.46f) * (1 - 0.1f * i)));
        }
        return Dressed(bush, name, crowns, s_green, seed, 90, 0.8f);
    }

    /// <summary>
    /// Burning changes only the colours. The stalks are placed from the seed alone, so a burnt
    /// clump can take the place of a green one with the same seed.
    /// </summary>
    public static MeshData MakeReeds(string name, int seed, bool burnt)
    {
        var reeds = new ShapeBuilder { Sway = -0.07f, Jitter = 0.05f };
        for (int i = 0; i < 9; i++)
        {
            (float sin, float cos) = MathF.SinCos(Noise.Hash(i, seed) * MathF.Tau);
            float away = 0.34f * Noise.Hash(i, seed, 1);
            var root = new Vector3(cos * away, -0.3f, sin * away);
            Vector3 tip = root * new Vector3(1.8f, 0, 1.8f) + new Vector3(0, 0.65f + 0.55f * Noise.Hash(i, seed, 2), 0);
            bool headed = i % 3 == 0;
            reeds.Limb(3, root, tip, burnt ? "4a4042" : headed ? "a9b765" : "6f9a4a", 40, 2, 0, 0.03f, 0.013f, 1, 0.003f, 0.003f);
            if (headed)
            {
                // Lerp does not stop at 1, so the head reaches 6 percent past the tip and covers
                // the stalk's end.
                reeds.Limb(5, Vector3.Lerp(root, tip, 0.86f), Vector3.Lerp(root, tip, 1.06f), burnt ? "2c2527" : "7a4b30", 70, 2,
                    0, 0.034f, 0.034f, 0.85f, 0.036f, 0.036f, 1, 0.014f, 0.014f);
            }
        }
        return OpenSky.Bake(reeds.Build(name), 0.5f, 16);
    }

    public static MeshData MakeCabbage(string name)
    {
        var cabbage = new ShapeBuilder { Jitter = 0.05f };
        cabbage.Ball(new Vector3(0, 0.02f, 0), new Vector3(0.4f, 0.09f, 0.36f), 1, "8a6244");
        cabbage.Ball(new Vector3(0, 0.2f, 0), new Vector3(0.17f, 0.155f, 0.17f), 1, "aad070");
        Vector3 rib = Rgb("dcebae");
        for (int i = 0; i < 9; i++)
        {
            bool outer = i < 5;
            // The leaf is tilted, moved out and only then turned, so it swings round the cabbage
            // and not on the spot. Outer leaves are 72 degrees apart and inner ones 90: for i = 5
            // the angle is 480, the same as 120.
            Matrix4x4 leaf = Turn(outer ? -52 : -22, 0, 0) * Matrix4x4.CreateTranslation(0, outer ? 0.13f : 0.17f, outer ? 0.2f : 0.15f)
                * Turn(0, outer ? i * 72 : i * 90 + 30, 0);
            cabbage.In(leaf, () => cabbage.Ball(Vector3.Zero, new Vector3(0.155f, 0.165f, 0.03f), 1, direction =>
            {
                Vector3 green = Vector3.Lerp(Rgb("5f9a4c"), Rgb("8fc05e"), direction.Y * 0.5f + 0.5f);
                return Vector3.Lerp(rib, green, Noise.Step(0.05f, 0.35f, MathF.Abs(direction.X)));
            }));
        }
        return OpenSky.Bake(cabbage.Build(name), 0.5f, 32);
    }

    public static MeshData MakeRock(string name, int seed)
    {
        var rock = new ShapeBuilder { Jitter = 0.05f };
        Vector3 low = Rgb("7d7a80");
        Vector3 high = Rgb("b9b3a8");
        Vector3 moss = Rgb("86a552");
        for (int i = 0; i < 3; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * 2.2f + seed);
            float size = i == 0 ? 1 : 0.45f;
            Vector3 middle = i == 0 ? new Vector3(0, 0.22f, 0) : new Vector3(cos * 0.75f, 0.1f, sin * 0.7f);
            int own = seed + i;
            rock.Ball(middle, new Vector3(0.72f, 0.55f, 0.6f) * size, 2, _ => low,
                direction => 0.72f * (0.75f + 0.5f * Lumps(direction, 1.6f, own)) + 0.28f * Broken(direction), 25,
                (_, normal, _) =>
                {
                    Vector3 stone = Vector3.Lerp(low, high, Math.Clamp(normal.Y * 0.6f + 0.45f, 0, 1));
                    // Moss begins at 0.72 with a share of 0, so it has no hard edge, and reaches
                    // its full 0.65 at about 0.89. Some stone colour still shows through it there.
                    return normal.Y > 0.72f ? Vector3.Lerp(stone, moss, 0.65f * Math.Clamp((normal.Y - 0.72f) * 6, 0, 1)) : stone;
                });
        }
        return OpenSky.Bake(rock.Build(name), 0.8f, 40);
    }

    /// <summary>A leaf that is seen and lit from both sides, because light shines through it.</summary>
    public static void Leaf(ShapeBuilder shape, Vector3 root, Vector3 outwards, float half, Vector3 color)
    {
        // The extra 0.01 keeps the cross product from being zero when a leaf points straight up or
        // down. A leaf without length would still give zero.
        Vector3 side = Unit(Vector3.Cross(outwards, Vector3.UnitY + new Vector3(0.01f, 0, 0))) * half;
        int a = shape.Point(root, color);
        int b = shape.Point(root + outwards * 0.5f + side, color);
        int c = shape.Point(root + outwards, color);
        int d = shape.Point(root + outwards * 0.5f - side, color);
        shape.Face(a, b, c, d);
        // The same four points in the opposite order make the back. The normals of two opposite
        // faces cancel out, which is why Finish is given one direction for the light.
        shape.Face(a, d, c, b);
        shape.Finish(closed: false, lit: Vector3.UnitY);
    }

    /// <summary>A leaf that lies flat on its crown, points down and is lit like the crown. It has only an outer side, so there can be many.</summary>
    public static void Shingle(ShapeBuilder shape, Vector3 root, Vector3 normal, float size, Vector3 color, int number, int seed)
    {
        (float sin, float cos) = MathF.SinCos(number * GoldenAngle + seed);
        // at the top, leaves point away from each other
        Vector3 down = Unit(normal * normal.Y - Vector3.UnitY + new Vector3(cos, 0, sin) * 0.12f);
        // The line above finds the downhill direction on the crown. It shrinks to nothing at the
        // very top, where the small push from number decides. This adds up to 1.2 to either side,
        // so leaves do not hang in combed rows.
        Vector3 aside = Unit(Vector3.Cross(down, normal)) * 2.4f * (Noise.Hash(number, seed, 6) - 0.5f);
        size *= 0.62f + 0.85f * Noise.Hash(number, seed, 4);
        Vector3 way = Unit(down + aside + normal * (0.25f + 0.6f * Noise.Hash(number, seed, 5)));
        Vector3 side = Unit(Vector3.Cross(way, normal)) * 0.1f * size;
        way *= 0.31f * size;
        // With this order of points the single face looks along normal; swapping the two side
        // points would turn it into the crown. A dark root and a light tip set overlapping leaves
        // apart.
        shape.Face(shape.Point(root, color * 0.72f), shape.Point(root + way * 0.45f + side, color),
            shape.Point(root + way, color * 1.16f), shape.Point(root + way * 0.45f - side, color));
        shape.Finish(closed: false, lit: Unit(normal + 0.25f * Vector3.UnitY));
    }

    private readonly record struct Crown(Vector3 Middle, Vector3 Radius);

    private static void Trunk(ShapeBuilder tree, int seed, float height, float thick = 1)
    {
        List<Ring> rings = [];
        for (int i = 0; i < 6; i++)
        {
            float share = i / 5f;
            float radius = Noise.Mix(0.27f, 0.12f, MathF.Pow(share, 0.6f)) * (i == 0 ? 1.5f : 1) * thick;
            // Both bends are multiplied by share, so the foot stands at the origin for any seed
            // and the trunk strays more the higher it gets.
            var middle = new Vector3(MathF.Sin(share * 2.5f + seed) * 0.16f * share,
                share * height * 0.72f, MathF.Cos(share * 2 + seed) * 0.14f * share);
            rings.Add(new Ring(middle, Vector3.UnitX, Vector3.UnitZ, radius, radius, Vector3.Lerp(Rgb("6b4a36"), Rgb("8c6a4c"), share)));
        }
        tree.Tube(7, rings, 35);
        for (int i = 0; i < 3; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * 2.1f + seed);
            tree.Limb(5, new Vector3(0, height * 0.5f, 0), new Vector3(cos * 0.75f, height * 0.78f, sin * 0.75f), "6b4a36", 40, 2,
                0, 0.09f, 0.09f, 1, 0.05f, 0.05f);
        }
    }

    /// <summary>Adds leaves to a tree. Single leaves are added after the light has been worked out, because they would darken each other.</summary>
    private static MeshData Dressed(ShapeBuilder wood, string name, List<Crown> crowns, Leaves leaves, int seed, int single, float size)
    {
        (Vector3 dark, Vector3 light) = (Rgb(leaves.Dark), Rgb(leaves.Light));
        (Vector3 cool, Vector3 warm) = (new Vector3(0.66f, 0.82f, 0.84f), new Vector3(1.02f, 1, 0.86f));
        // Set on the caller's builder after its wood has been added, so here it holds for the
        // crowns, and it stays set afterwards.
        wood.Facet = 0.12f;
        for (int i = 0; i < crowns.Count; i++)
        {
            // Must stay the same as the number given to StickOn below. With another one, Push
            // would answer differently, and leaves would float over the ball or sink into it.
            int own = seed + i * 3;
            wood.Ball(crowns[i].Middle, crowns[i].Radius, 2,
                direction => LeafColor(direction, own), direction => Push(direction, own), 180);
        }
        MeshData baked = OpenSky.Bake(wood.Build(name), 1.5f, 32, least: 0.3f);
        if (single == 0)
        {
            return baked;
        }
        var dressed = new ShapeBuilder { Sway = wood.Sway, Jitter = 0.06f };
        dressed.Add(baked, Matrix4x4.Identity);
        for (int i = 0; i < crowns.Count; i++)
        {
            StickOn(dressed, crowns[i], seed + i * 3, single);
        }
        return dressed.Build(name);

        // Each crown has a green of its own, and is shaded from its top on: from above, one sees little more of woods.
        Vector3 LeafColor(Vector3 direction, int own) => Vector3.Lerp(cool, warm, Noise.Hash(own, seed, 9))
            * Vector3.Lerp(dark, light, Noise.Step(0.05f, 1.05f, direction.Y + 0.4f * (Lumps(direction, 3, own + 3) - 0.5f)));

        void StickOn(ShapeBuilder shape, Crown crown, int own, int count)
        {
            for (int i = 0; i < count; i++)
            {
                // Even steps in y cut a sphere into bands of equal area, so leaves are as dense at
                // the top as at the sides. With 84 leaves y runs from 0.991 to -0.541: the
                // underside stays bare, and the square roots below never get a negative number.
                float y = 1 - 1.55f * (i + 0.5f) / count;
                (float sin, float cos) = MathF.SinCos(i * GoldenAngle + own);
                Vector3 direction = new(MathF.Sqrt(1 - y * y) * cos, y, MathF.Sqrt(1 - y * y) * sin);
                // Dividing the direction by Radius gives the normal of an ellipsoid; on a flat
                // crown the direction itself would lean too far outwards.
                Shingle(shape, crown.Middle + direction * crown.Radius * Push(direction, own),
                    Unit(direction / crown.Radius), size, LeafColor(direction, own), i, own);
            }
        }
    }

    /// <summary>
    /// Swells or dents a crown: lumps from 0 to 1 give 0.84 to 1.18 of its radius. The balls and
    /// the single leaves both use it, so they agree on the surface.
    /// </summary>
    private static float Push(Vector3 direction, int seed) => 0.84f + 0.34f * Lumps(direction, 2.1f, seed);

    /// <summary>
    /// Noise.Value takes two coordinates, so two slices that mix X, Y and Z differently are
    /// averaged; a single plain slice would draw streaks along the axis it leaves out.
    /// </summary>
    private static float Lumps(Vector3 d, float size, int seed) =>
        (Noise.Value(d.X * size + d.Z * 1.7f + 9, d.Y * size + 3, seed) + Noise.Value(d.Z * size - d.Y + 5, d.X * size + 7, seed + 5)) / 2;

    /// <summary>Gives a stone flat faces, as if it were broken.</summary>
    private static float Broken(Vector3 d) =>
        new Vector3(MathF.Round(d.X * 2.2f), MathF.Round(d.Y * 2.2f), MathF.Round(d.Z * 2.2f)).Length() / 2.2f;
}
