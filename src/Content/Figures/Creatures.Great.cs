/*
 * Adds the parts of each figure to a ShapeBuilder that the caller passes in, and returns nothing.
 * Large figures lay down a body and then place details through local functions such as Skin, Edge,
 * Lip and Face, which turn a place on the body into a point, so that details follow its form; Bent
 * draws the curved ones. Bones, Jitter, Gloss and Glow are state of the builder and are set before
 * the parts they are meant for, so the order of statements matters. MakeTurtle uses MakeTollHouse
 * and MakeCap, MakeCatfish uses MakeStall, and the three officials start from MakeEel.
 */
using Tiv.Content.Models;
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Figures;

/// <summary>
/// Makes the great creatures: a turtle under a ferry, a catfish with a market stall on its back, the moon's reflection,
/// and eels in office.
/// </summary>
internal static partial class Creatures
{
    /// <summary>A curved beam along a line. Width and height are those of its middle; it gets thinner towards both ends.</summary>
    /// <param name="across">The direction of its width; by default it is level.</param>
    private static void Bent(ShapeBuilder shape, int steps, Func<float, Vector3> way, float wide, float high,
        Vector3 color, float ends = 0.6f, int sides = 6, Vector3? across = null)
    {
        // There are steps + 1 rings, so steps must be at least 1; with 0 the place along the line
        // would be 0 / 0. The way function runs only inside this call, which is why callers can
        // hand over lambdas that capture a loop variable.
        List<Ring> rings = [];
        for (int i = 0; i <= steps; i++)
        {
            float at = i / (float)steps;
            // The direction comes from two points 0.02 to either side, cut off at 0 and 1, so way
            // is never asked for a place outside that range. The line must move within this span,
            // or there is no direction to normalise.
            Vector3 along = Unit(way(MathF.Min(1, at + 0.02f)) - way(MathF.Max(0, at - 0.02f)));
            // The cross product with the vertical gives a level side. It vanishes for a line that
            // itself runs vertically, so beyond a Y of 0.9 the Z axis takes over.
            Vector3 side = across ?? Unit(Vector3.Cross(MathF.Abs(along.Y) > 0.9f ? Vector3.UnitZ : Vector3.UnitY, along));
            // The sine is 0 at both ends and 1 in the middle, so the factor runs from ends up to 1
            // and back. Passing 1 for ends keeps the beam even, which closed loops and strips laid
            // side by side need.
            float thick = Noise.Mix(ends, 1, MathF.Sin(MathF.PI * at));
            rings.Add(new Ring(way(at), side, Vector3.Cross(along, side), wide * thick, high * thick, color, 3));
        }
        shape.Tube(sides, rings, 40);
    }

    /// <summary>
    /// A turtle whose shell is a ferry turned upside down: nine planks on each side, painted below a cream line and weathered above
    /// it, a toll house on the keel, a lamp at the bow and a bench.
    /// </summary>
    private static void MakeTurtle(ShapeBuilder shape)
    {
        const int Planks = 9, New = 3, Line = 5;
        const float Half = 1.02f;
        shape.Bones = s_turtle.On("Bip01");
        shape.Jitter = 0.09f;
        Vector3 wood = Rgb("b07c4c");
        Vector3 dark = Rgb("3d2a22");

        // The dark hull is smaller than the planks, 0.96 against 1.01 and more, so it stays behind
        // them.
        Hull(0.96f, dark);
        for (int plank = 0; plank < Planks; plank++)
        {
            // Degrees down from the keel at the middle of the plank: plank 0 lies at about 6.9,
            // the cream line, plank 5, at about 55.8, and plank 8 at about 85.1.
            float low = (plank + 0.5f) / Planks * 88 + 2;
            Vector3 color = plank switch
            {
                > Line => Rgb("b8392f") * (0.84f + 0.2f * Noise.Hash(plank, 3)),
                Line => Rgb("fbecc8"),
                New => Rgb("f2cd8e"),
                _ => Vector3.Lerp(wood, Rgb(plank % 3 == 0 ? "d0a06a" : "7d5336"), 0.3f + 0.5f * Noise.Hash(plank, 3)),
            };
            // The last argument points from the hull's axis out through the plank, since Skin with
            // size 0 gives the axis. Thus 0.016 is the thickness outwards and 0.066 the breadth
            // around the hull. Odd planks stand 0.02 further out than even ones.
            Pair(side => Bent(shape, 10, at => Skin(at * 2 - 1, side * low, 1.01f + 0.02f * (plank % 2)), 0.016f, 0.066f, color, 0.85f, 4,
                Unit(Skin(0, side * low, 1) - Skin(0, 0, 0)))); // it lies flat on the hull
        }
        shape.Jitter = 0.05f;
        Bent(shape, 10, static at => Skin(at * 2 - 1, 0, 1.05f), 0.04f, 0.05f, Rgb("5a3d2c"), 0.9f);
        Pair(side => Bent(shape, 10, at => Skin(at * 2 - 1, side * 94, 1.06f), 0.03f, 0.045f, Rgb("b98a55"), 0.8f));
        foreach (float end in (ReadOnlySpan<float>)[-1, 1])
        {
            for (int board = 0; board < 4; board++)
            {
                // The boards get shorter upwards to follow the rounded end of the hull: about
                // 0.289 for the lowest and 0.170 for the highest. Dividing by 4.2 keeps the root
                // real, as the last board reaches only 3.4 / 4.2.
                float wide = 0.29f * MathF.Sqrt(1 - MathF.Pow((board + 0.4f) / 4.2f, 2));
                shape.Box(new Vector3(0, 0.46f + board * 0.058f, end * (Half + 0.005f)),
                    new Vector3(wide, 0.026f, 0.02f), board % 2 == 0 ? "a67a4e" : "8a5d3c", 0.006f);
            }
            // The post leans inwards by 0.1 over a rise of 0.34. Its direction has a Y of about
            // 0.96, so Bent takes its side from the Z axis here.
            Bent(shape, 4, at => new Vector3(0, 0.48f + at * 0.34f, end * (Half + 0.02f - at * 0.1f)), 0.045f, 0.045f, Rgb("5a3d2c"), 0.8f);
        }

        // an oar that is stuck under the rail, and a rope
        shape.In(Turn(0, 34, 0) * Matrix4x4.CreateTranslation(0.1f, 1.03f, -0.38f), () =>
        {
            shape.Limb(6, new Vector3(-0.7f, -0.04f, 0), new Vector3(0.72f, 0.1f, 0), "d8b983", 40, 2, 0, .022f, .022f, 1, .022f, .022f);
            shape.Ball(new Vector3(0.86f, 0.115f, 0), new Vector3(0.2f, 0.02f, 0.075f), 2, "e3c896");
        });
        // The rope goes from 92 degrees on one flank over the keel to 92 on the other; size 1.11
        // keeps it clear of the planks and of the keel beam at 1.05.
        Bent(shape, 12, static at => Skin(0.42f, at * 184 - 92, 1.11f), 0.026f, 0.026f, Rgb("e0cfa4"), 1, 5);

        // two benches stick out of the broken planks
        shape.In(Turn(8, 20, 24) * Matrix4x4.CreateTranslation(0.5f, 0.62f, -0.34f),
            () => shape.Box(Vector3.Zero, new Vector3(0.2f, 0.02f, 0.06f), "c79a68", 0.008f));
        shape.In(Turn(-6, -14, -30) * Matrix4x4.CreateTranslation(-0.52f, 0.6f, 0.1f),
            () => shape.Box(Vector3.Zero, new Vector3(0.17f, 0.02f, 0.06f), "b98a55", 0.008f));

        // moss hangs down from the keel, with flowers in it; shells sit where the water was
        for (int i = 0; i < 12; i++)
        {
            // The second argument of Hash differs for each property (1 for the place, 2 for the
            // length, 4 for the thickness, 7 and 8 for the shell), so that they do not vary in
            // step. Reusing a number would tie two of them together.
            float along = -0.84f + 1.6f * Noise.Hash(i, 1);
            float side = i % 2 == 0 ? 1 : -1;
            float length = 22 + 34 * Noise.Hash(i, 2);
            Bent(shape, 5, at => Skin(along + 0.05f * MathF.Sin(at * 5 + i), side * (4 + at * length), 1.05f),
                0.035f + 0.03f * Noise.Hash(i, 4), 0.016f, Rgb(i % 3 == 0 ? "7fa04a" : "567a3c"), 0.35f, 5);
            // The flower sits on the lower half of its strand: with a length of 22 degrees the
            // moss ends at 26 and the flower is at 21.2. Its size of 1.09 lifts it above the moss
            // at 1.05.
            shape.Ball(Skin(along + 0.03f, side * (8 + length * 0.6f), 1.09f), new Vector3(0.024f), 1, i % 3 == 0 ? "fff3c4" : "f3a6c4");
            // Shells start at 66 degrees, below the cream line at about 56, on the painted part of
            // the hull.
            shape.Ball(Skin(0.86f - 1.7f * Noise.Hash(i, 7), side * (66 + 20 * Noise.Hash(i, 8)), 1.05f),
                new Vector3(0.03f, 0.028f, 0.034f), 1, i % 3 == 0 ? "e8b4a4" : "f4e6d8");
        }

        // a lifebuoy on each flank
        Pair(side =>
        {
            for (int part = 0; part < 8; part++)
            {
                // Each part covers an eighth of the circle and ends where the next begins, and
                // ends is 1 so that the ring has no thin places at the joints. Eight separate
                // beams are needed because a beam has one colour.
                Bent(shape, 3, at =>
                {
                    (float sin, float cos) = MathF.SinCos(MathF.Tau * (part + at) / 8);
                    // The two radii are in different units: 0.125 of the hull's half length is
                    // about 0.128, and 12.5 degrees at this height is about 0.13, so the buoy
                    // comes out nearly round. A change to Half or Beam would squash it.
                    return Skin(0.24f + 0.125f * sin, side * (57 + 12.5f * cos), 1.1f);
                }, 0.036f, 0.036f, Rgb(part % 2 == 0 ? "d63a32" : "fbf3e6"), 1, 7);
            }
        });
        MakeTollHouse(shape);
        Bent(shape, 6, static at => new Vector3(0, 0.82f + 0.34f * MathF.Sin(at * 2.2f), 0.92f + at * 0.3f),
            0.018f, 0.018f, Rgb("4d4a55"), 1);
        // The arm above ends at a height of about 1.095, inside the lamp's lid, which goes from
        // 1.04 to 1.11; that is what makes the lamp hang from it. Move the two together.
        var lamp = new Vector3(0, 0.96f, 1.22f);
        shape.Glow = 1;
        shape.Box(lamp, new Vector3(0.055f, 0.075f, 0.055f), "ffd27a", 0.015f);
        shape.Glow = 0;
        shape.In(Matrix4x4.CreateTranslation(lamp + new Vector3(0, 0.08f, 0)),
            () => shape.Upright(6, "4a3d44", 20, 0, .09f, .09f, 0, .07f, .015f, .015f, 0));

        shape.Ball(new Vector3(0, 0.3f, 0), new Vector3(0.5f, 0.2f, 0.82f), 3,
            static way => Vector3.Lerp(Rgb("c9b98a"), Rgb("74835a"), Noise.Step(-0.6f, 0, way.Y)));
        On(shape, s_turtle.On("Neck"), () =>
        {
            for (int fold = 0; fold < 4; fold++)
            {
                // The folds are 0.13 apart and reach 0.1 to each side, so they overlap and leave
                // no gap; the last one runs into the head.
                shape.Ball(new Vector3(0, 0.31f + fold * 0.035f, 0.66f + fold * 0.13f),
                    new Vector3(0.17f - fold * 0.008f, 0.155f - fold * 0.008f, 0.1f), 2, fold % 2 == 0 ? "86a05a" : "76904e");
            }
            shape.Ball(new Vector3(0, 0.47f, 1.18f), new Vector3(0.24f, 0.2f, 0.25f), 3,
                static way => Vector3.Lerp(Rgb("f4e2a8"), Rgb("86a655"), Noise.Step(-0.35f, 0.05f, way.Y)));
            shape.Limb(8, new Vector3(0, 0.47f, 1.32f), new Vector3(0, 0.37f, 1.43f), "f0b44a", 50, 2.4f,
                0, .15f, .12f, .6f, .1f, .075f, 1, .025f, .02f);
            Eyes(shape, new Vector3(0.17f, 0.54f, 1.29f), 0.068f, "fff3d0");
            Pair(side =>
            {
                shape.Ball(new Vector3(side * 0.175f, 0.605f, 1.27f), new Vector3(0.09f, 0.03f, 0.08f), 2, "f6f1e4"); // white eyebrows
                shape.In(Turn(0, side * 28, side * -24) * Matrix4x4.CreateTranslation(side * 0.12f, 0.385f, 1.36f),
                    () => shape.Ball(Vector3.Zero, new Vector3(0.13f, 0.055f, 0.055f), 2, "f6f1e4")); // and a moustache
            });
            MakeCap(shape, Turn(-6, 0, 5) * Matrix4x4.CreateTranslation(0, 0.63f, 1.13f), "2b4f8e");
        });
        Pair(side =>
        {
            foreach (float z in (ReadOnlySpan<float>)[0.46f, -0.46f])
            {
                // The name of the bone is put together from the flank and the sign of z, so it has
                // to match a name in the turtle's skeleton.
                On(shape, s_turtle.On($"{Side(side)} {(z > 0 ? "Paw" : "Heel")}"), () =>
                {
                    var foot = new Vector3(side * 0.68f, 0.05f, z * 1.3f);
                    shape.Limb(9, new Vector3(side * 0.4f, 0.28f, z), foot, "86a05a", 60, 2, 0, .16f, .16f, .7f, .14f, .14f, 1, .15f, .15f);
                    // the foot from which the claws grow
                    shape.Ball(foot + new Vector3(side * 0.03f, 0.01f, 0.02f), new Vector3(0.17f, 0.08f, 0.16f), 2, "86a05a");
                    for (int toe = -1; toe <= 1; toe++)
                    {
                        // The offset of 0.14 does not depend on z, so the claws of the hind feet
                        // point to the bow too.
                        shape.Ball(foot + new Vector3(side * 0.05f + toe * 0.075f, -0.02f, 0.14f),
                            new Vector3(0.035f, 0.03f, 0.05f), 1, "d8c890");
                    }
                });
            }
        });

        // Size shrinks the length as well as the girth, unlike in Skin. The belly's plates are 0.2
        // long and split at the middle; rounding down keeps those around z = 0 apart, where a
        // plain cast would make one double plate of them.
        void Hull(float size, Vector3 color)
        {
            List<Ring> rings = [];
            for (int i = 0; i <= 10; i++)
            {
                float at = i / 5f - 1;
                float wide = Beam(at) * size;
                rings.Add(new Ring(new Vector3(0, 0.44f, at * Half * size), Vector3.UnitX, Vector3.UnitY, wide, wide * 0.84f, color));
            }
            // below it is a turtle's belly, in plates
            shape.Tube(16, rings, 60, paint: static (place, _, paint) => place.Y < 0.42f
                ? Rgb("cdb983") * (0.8f + 0.25f * Noise.Hash((int)MathF.Floor(place.Z * 5), place.X > 0 ? 1 : 0))
                : paint);
        }

        // Half the width of the hull, with at from -1 at the stern to 1 at the bow: 0.62 in the
        // middle and about 0.32 at the ends, so the ends are blunt. Beyond about 1.09 the root
        // would be of a negative number.
        static float Beam(float at) => 0.62f * MathF.Sqrt(1 - 0.74f * MathF.Pow(MathF.Abs(at), 3.4f));

        // a place on the hull: how far towards the bow, and how many degrees down from the keel
        static Vector3 Skin(float at, float degrees, float size)
        {
            (float sin, float cos) = MathF.SinCos(Radians(degrees));
            // Size changes only the distance from the axis, not the place along the hull. Negative
            // degrees give the other flank, which is how callers mirror with side; 0 degrees in
            // the middle at size 1 is a height of about 0.96.
            float wide = Beam(at) * size;
            return new Vector3(sin * wide, 0.44f + cos * wide * 0.84f, at * Half);
        }
    }

    /// <summary>The cap of somebody in office, with a red band and a golden badge.</summary>
    private static void MakeCap(ShapeBuilder shape, Matrix4x4 place, string color) =>
        shape.In(place, () =>
        {
            // The origin is near the lower edge of the band, and peak and badge lie towards +Z, so
            // place must bring that point to the brow and turn +Z to the face. Gloss is 0
            // afterwards, whatever the caller had set.
            shape.Upright(14, "c8373b", 40, -.02f, .19f, .19f, 0, .05f, .185f, .185f, 0);
            shape.Upright(14, color, 40, .05f, .185f, .185f, 0, .12f, .26f, .25f, 0, .15f, .24f, .23f, 0, .17f, .12f, .12f, 0);
            shape.Gloss = 0.8f;
            shape.Ball(new Vector3(0, -0.005f, 0.2f), new Vector3(0.16f, 0.016f, 0.1f), 2, "1d2540");
            shape.Ball(new Vector3(0, 0.075f, 0.225f), new Vector3(0.06f, 0.06f, 0.02f), 2, "f6c644");
            shape.Gloss = 0;
        });

    /// <summary>What stands on the turtle's keel: a toll house with lit windows and a coin as its sign, its bell, a barrier, and lanterns from stern to bow.</summary>
    private static void MakeTollHouse(ShapeBuilder shape)
    {
        // The left matrix acts first: the house is scaled and turned about its own foot and only
        // then moved. Its floor starts at about 0.95, a little inside the keel beam, so no gap
        // shows although the house leans.
        shape.In(Matrix4x4.CreateScale(1.15f) * Turn(0, -8, 3) * Matrix4x4.CreateTranslation(0, 0.94f, -0.16f), () =>
        {
            shape.Box(new Vector3(0, 0.04f, 0), new Vector3(0.2f, 0.03f, 0.21f), "6a4632", 0.01f);
            shape.Box(new Vector3(0, 0.19f, 0), new Vector3(0.14f, 0.13f, 0.15f), "f0dcb0", 0.012f);
            Pair(side =>
            {
                foreach (float z in (ReadOnlySpan<float>)[-0.15f, 0.15f])
                {
                    shape.Box(new Vector3(side * 0.14f, 0.19f, z), new Vector3(0.018f, 0.135f, 0.018f), "7a4a30", 0.004f);
                }
                // Each slab reaches about 0.115 inwards and 0.096 upwards from its centre, so the
                // two meet near x = 0 at a height of 0.49. The limb along the ridge lies at that
                // height and covers the seam.
                shape.In(Turn(0, 0, side * -40) * Matrix4x4.CreateTranslation(side * 0.105f, 0.395f, 0),
                    () => shape.Box(Vector3.Zero, new Vector3(0.15f, 0.018f, 0.22f), "2aa39c", 0.006f));
                shape.In(Turn(0, 0, side * -40) * Matrix4x4.CreateTranslation(side * 0.205f, 0.315f, 0),
                    () => shape.Box(Vector3.Zero, new Vector3(0.022f, 0.024f, 0.225f), "1c7d7c", 0.005f));
                shape.Glow = 1;
                shape.Box(new Vector3(side * 0.142f, 0.2f, 0), new Vector3(0.006f, 0.065f, 0.08f), "ffd27a");
                // Here side picks the front or the back wall, not left or right, so one Pair gives
                // windows on four walls. They stand out of the wall by less than 0.01, enough to
                // be seen.
                shape.Box(new Vector3(0, 0.2f, side * 0.152f), new Vector3(0.075f, 0.065f, 0.006f), "ffd27a");
                shape.Glow = 0;
                // This bar comes after Glow is back at 0, so it stays dark against the lit window.
                shape.Box(new Vector3(side * 0.147f, 0.2f, 0), new Vector3(0.006f, 0.065f, 0.008f), "7a4a30");
            });
            shape.Limb(6, new Vector3(0, 0.49f, -0.23f), new Vector3(0, 0.49f, 0.23f), "f0c04a", 40, 2, 0, .024f, .024f, 1, .024f, .024f);
            shape.Gloss = 0.8f;
            Pair(side => shape.Ball(new Vector3(0, 0.37f, side * 0.225f), new Vector3(0.075f, 0.075f, 0.016f), 2, "f6c644")); // a coin on each gable
            shape.Ball(new Vector3(0, 0.6f, 0.08f), new Vector3(0.02f, 0.1f, 0.1f), 2, "f6c644"); // and a larger one on the roof
            shape.Gloss = 0;
        });

        // the barrier is up: somebody has just paid
        shape.Box(new Vector3(0, 1.02f, 0.18f), new Vector3(0.04f, 0.1f, 0.04f), "4a3d44", 0.01f);
        shape.In(Turn(-52, 20, 0) * Matrix4x4.CreateTranslation(0, 1.12f, 0.18f), () =>
        {
            // The arm turns about the local origin; this block lies behind it as a counterweight,
            // and the stripes run forwards from it.
            shape.Box(new Vector3(0, 0, -0.1f), new Vector3(0.05f, 0.05f, 0.055f), "4a3d44", 0.01f);
            for (int stripe = 0; stripe < 7; stripe++)
            {
                // Box takes half sizes: 0.0425 is half the step of 0.085, so the stripes touch
                // without gap or overlap.
                shape.Box(new Vector3(0, 0, stripe * 0.085f), new Vector3(0.028f, 0.028f, 0.0425f), stripe % 2 == 0 ? "d8372f" : "fdf6e8");
            }
        });
        shape.Gloss = 0.8f;
        shape.In(Matrix4x4.CreateTranslation(0, 0.96f, 0.5f),
            () => shape.Upright(10, "d9a441", 40, 0, .075f, .075f, 0, .02f, .07f, .07f, 0, .08f, .045f, .045f, 0, .11f, .015f, .015f, 0));
        shape.Gloss = 0;

        // lanterns on a line, from the stern over the roof to the lamp at the bow
        var stern = new Vector3(0, 1.34f, -0.86f);
        shape.Limb(6, new Vector3(0, 0.86f, -0.8f), stern, "5a3d2c", 40, 2, 0, .03f, .03f, 1, .022f, .022f);
        // Both lines are tied to the ends of the ridge: 0.49 * 1.15 + 0.94 gives a height of 1.5,
        // and -0.16 with 0.23 * 1.15 to either side gives z of -0.42 and 0.1. If the house is
        // moved or scaled, these points have to follow.
        Hang(stern, new Vector3(0.02f, 1.5f, -0.42f), 3);
        Hang(new Vector3(0.02f, 1.5f, 0.1f), new Vector3(0, 1.16f, 1.1f), 5);

        void Hang(Vector3 from, Vector3 to, int lanterns)
        {
            // The line sags by 0.1 in the middle and by nothing at its ends, so it still meets
            // both points.
            Vector3 At(float at) => Vector3.Lerp(from, to, at) - new Vector3(0, 0.1f * MathF.Sin(MathF.PI * at), 0);
            Bent(shape, 8, At, 0.008f, 0.008f, Rgb("3a2c30"), 1, 4);
            shape.Glow = 1;
            for (int i = 0; i < lanterns; i++)
            {
                // The half step keeps lanterns off the ends: three of them hang at 1/6, 1/2 and
                // 5/6 of the line.
                shape.Ball(At((i + 0.5f) / lanterns) - new Vector3(0, 0.045f, 0), new Vector3(0.042f, 0.048f, 0.042f), 1,
                    i % 2 == 0 ? "ffd27a" : "ffe9b8");
            }
            shape.Glow = 0;
        }
    }

    /// <summary>A catfish that lies in the water up to its lip, with a market stall on its back and a soup pot on its head.</summary>
    private static void MakeCatfish(ShapeBuilder shape)
    {
        // Two heights for one water surface: Waterline, 0.264, counts from the fish's own origin
        // and serves the parts in MakeBody, which is lowered by Sunk; Depth, 0.064, serves the
        // foam, which is not lowered.
        const float Sunk = 0.2f, Depth = 0.064f, Waterline = Sunk + Depth; // it lies on the bottom of shallow water
        Vector3 back = Rgb("f2ab3c"); // gold, since the pool around it is blue
        Vector3 dark = Rgb("9a4f22");
        Vector3 belly = Rgb("f6e6c0");
        (float Z, float Y, float Wide, float High)[] body =
        [
            (1.02f, .3f, .2f, .06f), (.96f, .32f, .44f, .14f), (.8f, .36f, .6f, .24f), (.55f, .41f, .66f, .34f),
            (.25f, .43f, .62f, .4f), (-.05f, .42f, .54f, .4f), (-.35f, .4f, .42f, .36f),
            (-.65f, .38f, .3f, .3f), (-.95f, .38f, .19f, .23f), (-1.2f, .4f, .11f, .17f), (-1.35f, .42f, .05f, .1f),
        ];
        shape.In(Matrix4x4.CreateTranslation(0, -Sunk, 0), MakeBody);

        // foam around its body; it stays on the water when the fish leaps
        On(shape, s_catfish.On("Water"), () =>
        {
            shape.Glow = 0.12f;
            Pair(side =>
            {
                Bent(shape, 22, at => Edge(side, at, 0.04f), 0.055f, 0.012f, Rgb("a8d0e4"), 0.7f, 4);
                Bent(shape, 12, at => Edge(side, 0.04f + 0.42f * at, 0.2f), 0.03f, 0.006f, Rgb("8fbcd4"), 0.1f, 4);
                Bent(shape, 12, at => Edge(side, 0.55f + 0.4f * at, 0.19f), 0.03f, 0.006f, Rgb("8fbcd4"), 0.1f, 4);
            });
            shape.Glow = 0;
        });

        void MakeBody()
        {
            shape.Bones = s_catfish.Chain(0.2f, "Bip01", "Tail", "Fluke");
            shape.Gloss = 0.55f;
            List<Ring> rings = [.. body.Select(ring =>
                new Ring(new Vector3(0, ring.Y, ring.Z), Vector3.UnitX, Vector3.UnitY, ring.Wide, ring.High, back, 2.2f))];
            shape.Tube(24, rings, 80, paint: (place, normal, color) =>
            {
                float waves = MathF.Sin(place.X * 13 + MathF.Sin(place.Z * 9) * 2) * MathF.Sin(place.Z * 11 + place.X * 4);
                // The waves lie between -1 and 1 and are brought to 0 to 1 first, so spots begin
                // where they rise above 0. The second step has its limits reversed: it is 1 up to
                // z = 0.3 and falls to 0 at 0.55.
                float spots = Noise.Step(0.5f, 0.62f, 0.5f + 0.5f * waves) * Noise.Step(0.55f, 0.3f, place.Z); // none on its face
                return Vector3.Lerp(belly, Vector3.Lerp(color, dark, spots), Noise.Step(-0.45f, 0.15f, normal.Y));
            });
            On(shape, s_catfish.On("Throat"), () => shape.Ball(new Vector3(0, 0.2f, 0.52f), new Vector3(0.54f, 0.15f, 0.4f), 3,
                way => Vector3.Lerp(belly, Rgb("e8c8b8"), Noise.Step(0, 1, -way.Y))));

            // The skin is finished, on a chain that includes the tail. From here on, parts without
            // a bone of their own go with the trunk, so this must not move above the tube.
            shape.Bones = s_catfish.On("Bip01");
            Bent(shape, 16, static at => Lip(at, 0.05f), 0.06f, 0.045f, Rgb("f4a68e"), 0.25f, 10);
            Bent(shape, 16, static at => Lip(at, -0.045f), 0.06f, 0.045f, Rgb("e08e78"), 0.25f, 10);
            Bent(shape, 16, static at => Lip(at, 0), 0.045f, 0.03f, Rgb("33202a"), 0.6f, 6);
            Eyes(shape, new Vector3(0.42f, 0.62f, 0.68f), 0.11f, "fff0c0");
            Pair(side => shape.Ball(new Vector3(side * 0.43f, 0.715f, 0.64f), new Vector3(0.15f, 0.05f, 0.12f), 2, "6a3a26"));

            Pair(side =>
            {
                On(shape, s_catfish.On($"{Side(side)} Whisker"), () =>
                {
                    Vector3 Raised(float at) =>
                        new(side * (0.4f + 0.62f * at), 0.34f + 0.34f * MathF.Sin(at * 2.6f), 0.9f + 0.5f * at - 0.3f * at * at);
                    Vector3 OnWater(float at) => new(side * (0.26f + 0.26f * at), Waterline + 0.02f, 0.98f + 0.34f * at);
                    Bent(shape, 10, Raised, 0.034f, 0.034f, Rgb("8a5430"), 0.3f);
                    Bent(shape, 8, OnWater, 0.026f, 0.026f, Rgb("e8d2b0"), 0.3f);
                });
                On(shape, s_catfish.On($"{Side(side)} Fin"), () =>
                {
                    // The fin is placed but not mirrored, so its paint multiplies by side to have
                    // the pale tip point outwards on both flanks.
                    Matrix4x4 place = Turn(0, side * 30, side * -8) * Matrix4x4.CreateTranslation(side * 0.82f, Waterline + 0.02f, 0.12f);
                    shape.In(place, () => shape.Ball(Vector3.Zero, new Vector3(0.34f, 0.035f, 0.2f), 3,
                        way => Vector3.Lerp(back, Rgb("ffd08a"), Noise.Step(0.1f, 1, way.X * side))));
                });
            });
            On(shape, s_catfish.On("Fluke"), () => Pair(side =>
            {
                // Here side means up and down: it gives the upper and the lower lobe of the tail
                // fin.
                Matrix4x4 place = Turn(side * -38, 0, 0) * Matrix4x4.CreateTranslation(0, 0.42f + side * 0.16f, -1.48f);
                shape.In(place, () => shape.Ball(Vector3.Zero, new Vector3(0.03f, 0.14f, 0.28f), 2, "ffd08a"));
            }));

            MakeStall(shape);
            // Must come after MakeStall, which leaves Gloss at 0.
            shape.Gloss = 0.7f;
            shape.In(Turn(-6, 0, 7) * Matrix4x4.CreateTranslation(0.04f, 0.72f, 0.5f), () =>
            {
                shape.Upright(16, "f3ead8", 40, 0, .09f, .09f, 0, .03f, .16f, .16f, 0, .1f, .21f, .21f, 0, .13f, .22f, .22f, 0);
                // The band is about 0.004 wider than the bowl at either edge, so that the two
                // surfaces do not coincide.
                shape.Upright(16, "c8503c", 40, .1f, .214f, .214f, 0, .125f, .222f, .222f, 0);
                shape.Glow = 0.35f;
                shape.Upright(14, "f0a850", 40, .12f, .19f, .19f, 0, .14f, .17f, .17f, 0);
                shape.Glow = 0;
            });
            shape.Gloss = 0;
        }

        // a place on the line where the water meets its body, from the lip to the tail
        Vector3 Edge(int side, float at, float away)
        {
            float z = Noise.Mix(1.03f, -1.1f, at);
            // This relies on the rings being sorted from lip to tail. For at = 0.5, z is -0.035,
            // the first ring not ahead of it is number 5 and share is 0.95. At the lip z is 1.03,
            // ahead of ring 0; the clamps then give ring 1 and a share of 0, which means the width
            // of ring 0.
            int behind = Math.Clamp(Array.FindIndex(body, ring => ring.Z <= z), 1, body.Length - 1);
            float share = Math.Clamp((body[behind - 1].Z - z) / (body[behind - 1].Z - body[behind].Z), 0, 1);
            float wide = Noise.Mix(WideAt(body[behind - 1]), WideAt(body[behind]), share);
            // Falls from 1 at the lip to 0 at a twelfth of the way. While it lasts it pulls x to
            // the middle and puts the distance in front of the fish instead of beside it, so the
            // foam of both flanks meets before the mouth.
            float front = MathF.Sqrt(MathF.Max(0, 1 - at * 12)); // around the lip
            return new Vector3(side * (wide + away) * (1 - front), Depth + 0.008f, z + away * front + 0.02f * MathF.Sin(at * 40));
        }

        // Half the width of the ring's ellipse at the height of the water. Ring 0 has its centre
        // 0.036 above it with a half height of 0.06, which leaves 0.8 of 0.2, or 0.16. A ring
        // wholly above the water, like the last, gives 0.
        static float WideAt((float Z, float Y, float Wide, float High) ring) =>
            ring.Wide * MathF.Sqrt(MathF.Max(0, 1 - MathF.Pow((ring.Y - Waterline) / ring.High, 2)));

        static Vector3 Lip(float at, float high) // kept exactly on the skin, because parts that sank into it had a torn edge
        {
            float side = 2 * at - 1;
            // At the corners the term with high vanishes, so both lips and the dark line between
            // them end at a height of 0.27, just above Waterline. The curve of z repeats the first
            // rings of body: at x = 0.45 it gives about 0.956, where the ring at 0.96 is 0.44
            // wide. Change both together.
            float x = side * 0.45f;
            return new Vector3(x, 0.3f + high * (1 - MathF.Pow(side, 4)) - 0.03f * side * side,
                1.03f - 1.67f * MathF.Pow(MathF.Abs(x), 3.9f));
        }
    }

    /// <summary>A market stall: four posts, a striped roof, a counter with goods, and a lamp.</summary>
    private static void MakeStall(ShapeBuilder shape)
    {
        // The catfish is still glossy when it calls this; cloth and wood should not be.
        shape.Gloss = 0;
        shape.In(Turn(6, 12, -7) * Matrix4x4.CreateTranslation(-0.03f, 0.74f, -0.12f), () =>
        {
            Pair(side =>
            {
                foreach (float z in (ReadOnlySpan<float>)[-0.2f, 0.2f])
                {
                    shape.Limb(5, new Vector3(side * 0.26f, -0.06f, z), new Vector3(side * 0.26f, 0.42f, z), "8a5d3c", 40, 2,
                        0, .016f, .016f, 1, .014f, .014f);
                }
            });
            for (int stripe = 0; stripe < 8; stripe++)
            {
                // Stripes are centred from -0.294 to 0.294, and their half width of 0.042 is half
                // the step, so they close into one roof.
                float x = (stripe - 3.5f) * 0.084f;
                Vector3 cloth = Rgb(stripe % 2 == 0 ? "c8373b" : "f6efe2");
                Bent(shape, 6, at => new Vector3(x, 0.44f + 0.13f * MathF.Sin(MathF.PI * at) - 0.02f * MathF.Abs(x), (at - 0.5f) * 0.62f),
                    0.042f, 0.012f, cloth, 1, 4);
                // Ball takes its colour as text, so the stripe's colour is found again by its red
                // channel, which exceeds 0.9 only for the white cloth. Each tassel thus matches
                // its stripe.
                shape.Ball(new Vector3(x, 0.42f, 0.31f), new Vector3(0.042f, 0.035f, 0.012f), 1, cloth.X > 0.9f ? "f6efe2" : "c8373b");
            }
            shape.Box(new Vector3(0, 0.07f, 0.16f), new Vector3(0.27f, 0.07f, 0.05f), "a9753f", 0.01f);
            for (int i = 0; i < 5; i++)
            {
                shape.Ball(new Vector3(-0.2f + i * 0.1f, 0.17f, 0.16f), new Vector3(0.04f), 1,
                    (i % 3) switch { 0 => "e8a04a", 1 => "7fae4a", _ => "c8503c" });
            }
            shape.Glow = 1;
            shape.Ball(new Vector3(0.2f, 0.33f, 0.24f), new Vector3(0.045f, 0.06f, 0.045f), 2, "ffd27a");
            shape.Glow = 0;
        });
    }

    /// <summary>A full moon above; below, it drips, and ripples cut it into slices that are shifted against each other.</summary>
    private static void MakeMoon(ShapeBuilder shape)
    {
        const int Slices = 6;
        const float Middle = 0.6f, Size = 0.38f, Deep = 0.7f;
        Vector3 rim = Rgb("8496d8");
        Vector3 light = Rgb("ffe8a4");
        Vector3 sea = Rgb("e6c98a");
        Vector3[] seas = [Unit(new(0.5f, 0.8f, 0.5f)), Unit(new(-0.6f, 0.6f, 0.2f)),
            Unit(new(-0.2f, 0.9f, -0.5f)), Unit(new(0.7f, 0.3f, -0.5f))];
        shape.Jitter = 0;
        shape.Glow = 0.4f;
        shape.Ball(new Vector3(0, Middle, 0), new Vector3(Size, Size, Size * Deep) * 1.04f, 4, way =>
        {
            // Taking the maximum keeps overlapping seas from adding up. The limits are cosines: a
            // sea is full within about 18 degrees of its centre and gone at about 26.
            float inSea = seas.Max(at => Noise.Step(0.9f, 0.95f, Vector3.Dot(at, way)));
            return Vector3.Lerp(Vector3.Lerp(light, sea, inSea), rim, Noise.Step(0.6f, 1, MathF.Abs(way.X)));
        });
        for (int slice = 0; slice < Slices; slice++)
        {
            // Multiplying by 0.8f first makes this a float; slice / Slices alone would be 0 each
            // time. The values go from -0.15 to about -0.82, so the root below stays real.
            float up = -0.15f - 0.8f * slice / Slices;
            // The ball above stays whole. These flat discs are slightly wider than it at their
            // height, and that rim, moved aside more and more, looks like a cut.
            float wide = Size * MathF.Sqrt(1 - up * up) + 0.03f;
            float aside = 0.016f * slice * MathF.Sin(slice * 2.1f);
            shape.Ball(new Vector3(aside, Middle + up * Size, 0), new Vector3(wide, 0.022f, wide * Deep), 3,
                way => Vector3.Lerp(light, rim, Noise.Step(0.6f, 1, MathF.Abs(way.X))));
        }

        // a sleeping face on both sides, because a reflection has no back
        shape.Glow = 0;
        foreach (float turn in (ReadOnlySpan<float>)[0, 180])
        {
            shape.In(Matrix4x4.CreateRotationY(Radians(turn)), () =>
            {
                Pair(side => Bent(shape, 8, at => Face(side * (0.07f + 0.15f * at), 0.68f - 0.045f * MathF.Sin(MathF.PI * at)),
                    0.02f, 0.02f, Rgb("33407c"), 0.5f));
                Bent(shape, 8, static at => Face((at - 0.5f) * 0.2f, 0.5f - 0.05f * MathF.Sin(MathF.PI * at)),
                    0.018f, 0.02f, Rgb("33407c"), 0.5f);
                Pair(side => shape.Ball(Face(side * 0.22f, 0.57f), new Vector3(0.055f, 0.026f, 0.03f), 2, "f0a8a0"));
            });
        }

        shape.Glow = 0.5f;
        Pair(side => On(shape, s_moon.On($"{Side(side)} Wing"), () =>
        {
            // An arc of 140 degrees with ends of only 0.08, which gives a crescent with sharp
            // tips.
            Bent(shape, 12, at =>
            {
                (float sin, float cos) = MathF.SinCos(Radians(-70 + 140 * at));
                return new Vector3(side * (0.2f + 0.36f * cos), 0.58f + 0.46f * sin, -0.02f);
            }, 0.035f, 0.05f, Rgb("cfd8ff"), 0.08f);
            shape.Ball(new Vector3(side * 0.64f, 0.58f, 0.02f), new Vector3(0.03f), 1, "fff6d8");
        }));

        // a whirl of water under it
        shape.Glow = 0.15f;
        shape.Gloss = 0.9f;
        On(shape, s_moon.On("Water"), () =>
        {
            shape.Upright(18, "3f6f96", 60,
                0, .3f, .3f, 0, .03f, .22f, .22f, 0, .08f, .12f, .12f, 0, .16f, .07f, .07f, 0, .25f, .05f, .05f, 0);
            for (int i = 0; i < 3; i++)
            {
                float turn = i * 120;
                // Each arm winds 330 degrees inwards from 0.34 to 0.1 while it rises from 0.02 to
                // 0.32; the three start 120 degrees apart.
                Bent(shape, 12, at =>
                {
                    (float sin, float cos) = MathF.SinCos(Radians(turn + at * 330));
                    float far = 0.34f - 0.24f * at;
                    return new Vector3(sin * far, 0.02f + at * 0.3f, cos * far);
                }, 0.03f, 0.03f, Rgb("8fc0dc"), 0.15f);
            }
        });
        (shape.Glow, shape.Gloss) = (0, 0);

        static Vector3 Face(float x, float y)
        {
            // Gives the front of the moon at x and y, flattened by Deep. The extra 0.035 lifts the
            // features off the ball, which is itself 1.04 times larger: 0.301 against about 0.277
            // in the middle. Outside the disc the root is held at 0.
            float left = Size * Size - x * x - (y - Middle) * (y - Middle);
            return new Vector3(x, y, MathF.Sqrt(MathF.Max(0, left)) * Deep + 0.035f);
        }
    }

    /// <summary>An eel that leads the meeting: it has a white wig, a chain of office, and a gavel as long as an oar.</summary>
    private static void MakeChair(ShapeBuilder shape)
    {
        MakeEel(shape, "2f6a52", "d9534a");
        shape.Ball(new Vector3(0.03f, 0.7f, 0.42f), new Vector3(0.115f, 0.075f, 0.1f), 2, "f6f1e4");
        Pair(side =>
        {
            for (int curl = 0; curl < 4; curl++)
            {
                // Curls go down, outwards and back by less than their own width, so they form one
                // lock.
                shape.Ball(new Vector3(0.03f + side * (0.115f + 0.012f * curl), 0.69f - 0.06f * curl, 0.41f - 0.02f * curl), new Vector3(0.046f),
                    1, curl % 2 == 0 ? "fffaf0" : "e6dcc8");
            }
        });
        shape.Gloss = 0.8f;
        for (int link = 0; link < 9; link++)
        {
            (float sin, float cos) = MathF.SinCos(MathF.Tau * link / 9);
            // Links are 40 degrees apart, about 0.072, and 0.06 wide, so they show as separate
            // beads.
            shape.Ball(new Vector3(0.1f + 0.105f * sin, 0.5f + 0.105f * cos, 0.3f), new Vector3(0.03f), 1, "f6c644");
        }
        shape.Gloss = 0;
        shape.Limb(6, new Vector3(-0.12f, 0.4f, 0), new Vector3(-0.12f, 1.12f, 0), "8a5d3c", 40, 2, 0, .02f, .02f, 1, .02f, .02f);
        // The head reaches from -0.33 to 0.09, which centres it on the handle at -0.12, and the
        // handle ends inside it.
        shape.Limb(10, new Vector3(-0.33f, 1.14f, 0), new Vector3(0.09f, 1.14f, 0), "b5713c", 40, 2,
            0, .11f, .11f, .2f, .11f, .11f, .25f, .09f, .09f, .75f, .09f, .09f, .8f, .11f, .11f, 1, .11f, .11f);
    }

    /// <summary>An eel that takes the minutes: it has spectacles, a quill, and the book under one fin.</summary>
    private static void MakeSecretary(ShapeBuilder shape)
    {
        MakeEel(shape, "41669a", "e8dcc0");
        shape.Gloss = 0.8f;
        // The rings are 0.136 apart between centres with a radius of 0.062, so their inner edges
        // overlap a little and need no bridge.
        Pair(side => Bent(shape, 14, at =>
        {
            (float sin, float cos) = MathF.SinCos(MathF.Tau * at);
            return new Vector3(0.04f + side * 0.068f + 0.062f * sin, 0.68f + 0.062f * cos, 0.61f);
        }, 0.011f, 0.011f, Rgb("e0b04a"), 1));
        shape.Gloss = 0;
        shape.Limb(8, new Vector3(0.1f, 0.74f, 0.44f), new Vector3(0.24f, 1.16f, 0.26f), "f6f1e8", 50, 2,
            0, .01f, .01f, .3f, .01f, .01f, .42f, .055f, .012f, .75f, .05f, .012f, 1, .004f, .004f);
        shape.In(Turn(0, 20, 8) * Matrix4x4.CreateTranslation(-0.09f, 0.46f, 0.2f), () =>
        {
            shape.Box(Vector3.Zero, new Vector3(0.035f, 0.13f, 0.1f), "f0e4c4", 0.01f);
            // The cover is larger than the pages by 0.005 and overlaps them in depth, so it shows
            // an edge without a gap.
            shape.Box(new Vector3(-0.038f, 0, 0), new Vector3(0.006f, 0.135f, 0.105f), "8c3a32");
        });
    }

    /// <summary>An eel that objects to everything: it has a speaking trumpet and a sign with a cross.</summary>
    private static void MakeObjector(ShapeBuilder shape)
    {
        MakeEel(shape, "8a4a78", "ffc45a");
        shape.Gloss = 0.7f;
        shape.Limb(14, new Vector3(0, 0.62f, 0.62f), new Vector3(0, 0.68f, 0.98f), "d8a24a", 50, 2,
            0, .035f, .035f, .6f, .06f, .06f, 1, .15f, .15f);
        // A dark disc that stands 0.007 out of the trumpet's end and is narrower than it, 0.125
        // against 0.15, so that the end looks hollow with a rim.
        shape.Limb(14, new Vector3(0, 0.68f, 0.975f), new Vector3(0, 0.682f, 0.987f), "5f3a22", 50, 2, 0, .125f, .125f, 1, .125f, .125f);
        shape.Gloss = 0;
        shape.Limb(6, new Vector3(-0.12f, 0.4f, 0), new Vector3(-0.12f, 1.1f, 0), "8a5d3c", 40, 2, 0, .018f, .018f, 1, .018f, .018f);
        shape.In(Matrix4x4.CreateTranslation(-0.12f, 1.2f, 0), () =>
        {
            shape.Box(Vector3.Zero, new Vector3(0.23f, 0.17f, 0.015f), "f6efe2", 0.01f);
            // Inside the sign's own frame a turn is enough to place the bars. They are thicker
            // than the board, 0.024 against 0.015, so the cross shows on both faces.
            Pair(side => shape.In(Turn(0, 0, side * 42), () => shape.Box(Vector3.Zero, new Vector3(0.17f, 0.026f, 0.024f), "c8373b")));
        });
    }
}
