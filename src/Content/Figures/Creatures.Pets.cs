/*
 * Builds the models of pets by adding balls, tubes, limbs and boxes to a ShapeBuilder, in the
 * one-unit space that Make later enlarges. The newt, the carp and the hare are modelled from
 * nothing, while the letter heron, the ladle frog and the braid first call a general maker and
 * then add their parts at places measured on its result. The builder carries state from one call
 * to the next: Bones decides what a new part is attached to, and Gloss and Glow how it looks, so
 * the order of the statements matters. MakeCarp, Canopy and MakeHare also serve as the base of the
 * larger relatives.
 */
using Tiv.Content.Models;
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Figures;

/// <summary>Makes pets that have something which their wild relatives lack.</summary>
internal static partial class Creatures
{
    /// <summary>A newt that wears mittens on its hands and feet.</summary>
    private static void MakeNewt(ShapeBuilder shape)
    {
        (Vector3 back, Vector3 belly) = (Rgb("e8823a"), Rgb("f9d9a8"));
        // The newt lies along Z, so one chain cannot serve it: the first leads forward from the
        // spine to the head and the second backward into the tail. Both start at the bone at Z =
        // 0, where the next assignment switches between them, so the body has the same first bone
        // on either side of the cut.
        Func<Vector3, BoneWeight> front = s_newt.Chain(0.12f, "Bip01 Spine", "Bip01 Head");
        Func<Vector3, BoneWeight> rear = s_newt.Chain(0.16f, "Bip01 Spine", "Tail", "Tail1");
        shape.Bones = place => place.Z > 0 ? front(place) : rear(place);
        // Cross sections from neck to tail tip. Their order matters, because the loop below finds
        // the direction of the body from neighbouring entries. Towards the end the tail curls to
        // negative X and rises.
        ReadOnlySpan<(float X, float Y, float Z, float Wide, float High)> trunk =
        [
            (0, .40f, .62f, .20f, .16f), (0, .36f, .42f, .25f, .20f), (0, .32f, .18f, .33f, .26f),
            (0, .31f, -.10f, .34f, .26f), (0, .29f, -.36f, .26f, .22f), (-.01f, .27f, -.58f, .18f, .19f),
            (-.05f, .25f, -.82f, .13f, .17f), (-.15f, .25f, -1.04f, .10f, .15f), (-.33f, .30f, -1.20f, .08f, .13f),
            (-.56f, .40f, -1.24f, .06f, .11f), (-.76f, .54f, -1.16f, .02f, .03f),
        ];
        List<Ring> body = [];
        for (int i = 0; i < trunk.Length; i++)
        {
            // The direction at a ring runs from the ring before to the ring after. At the ends the
            // index is held within the table, so the first ring uses entries 1 and 0, which gives
            // (0, -.04, -.20).
            Vector3 along = Middle(trunk[Math.Min(i + 1, trunk.Length - 1)]) - Middle(trunk[Math.Max(i - 1, 0)]);
            // The cross product with the Y axis gives a level vector at right angles to the body;
            // for the first ring it is (-1, 0, 0). It would be zero if two neighbours lay straight
            // above each other, so keep some X or Z between them.
            body.Add(new Ring(Middle(trunk[i]), Unit(Vector3.Cross(Vector3.UnitY, along)),
                Vector3.UnitY, trunk[i].Wide, trunk[i].High, back));
        }
        shape.Tube(16, body, 70, paint: (place, normal, color) =>
        {
            // The product confines the stripe to the top of the back, where the normal points
            // almost straight up. The second pair of bounds descends, so the stripe fades in from
            // Z = 0.3 down to 0.1 and leaves the neck plain.
            float stripe = Noise.Step(0.8f, 1, normal.Y) * Noise.Step(0.3f, 0.1f, place.Z);
            return Vector3.Lerp(belly, Vector3.Lerp(color, Rgb("c8582e"), stripe), Noise.Step(-0.4f, 0, normal.Y));
        });
        // Replaces the chains for the head, the eyes and the mouth, so that these move stiffly
        // with one bone. It stays in force until the limbs set their own.
        shape.Bones = s_newt.On("Bip01 Head");
        shape.Ball(new Vector3(0, 0.50f, 0.74f), new Vector3(0.42f, 0.30f, 0.36f), 3,
            way => Vector3.Lerp(belly, back, Noise.Step(-0.3f, 0.05f, way.Y)));
        Eyes(shape, new Vector3(0.25f, 0.66f, 0.92f), 0.145f);
        // The mouth follows the surface of the head through 100 degrees. In the middle it is at Y
        // = 0.44 and Z = 1.095, and at the ends, where the sine is 0.77, Y is about 0.50, so the
        // corners turn up. The radii 0.40 and 0.355 nearly match those of the head at this height;
        // change them together or the line sinks in or floats.
        Bent(shape, 10, static at =>
        {
            (float sin, float cos) = MathF.SinCos(Radians(100 * (at - 0.5f)));
            return new Vector3(sin * 0.40f, 0.44f + 0.08f * MathF.Abs(sin), 0.74f + cos * 0.355f);
        }, 0.017f, 0.017f, Rgb("5a2c28"), 0.6f);
        Pair(side =>
        {
            shape.Bones = s_newt.On($"{Side(side)} Paw");
            Arm(new Vector3(side * 0.24f, 0.30f, 0.26f), new Vector3(side * 0.50f, 0.13f, 0.40f));
            shape.Bones = s_newt.On($"{Side(side)} Heel");
            Arm(new Vector3(side * 0.20f, 0.28f, -0.34f), new Vector3(side * 0.47f, 0.13f, -0.28f));

            // Makes arms as well as legs, and takes the side from the enclosing action. The caller
            // must have set Bones to the paw or heel beforehand.
            void Arm(Vector3 from, Vector3 hand)
            {
                shape.Limb(7, from, hand, "e8823a", 60, 2, 0, .09f, .09f, 1, .065f, .065f);
                // The cuff covers the last 22 percent of the limb. It is thicker than the limb,
                // which has narrowed to about 0.07 where the cuff starts, so the skin does not
                // show through.
                shape.Limb(8, Vector3.Lerp(from, hand, 0.78f), hand, "f6efe2", 40, 2, 0, .095f, .095f, 1, .10f, .10f);
                shape.Ball(hand + new Vector3(side * 0.04f, -0.04f, 0.08f), new Vector3(0.14f, 0.09f, 0.17f), 2, "c8303a");
                // The thumb is moved against the side, towards the body, while the mitten itself
                // is moved outwards.
                shape.Ball(hand + new Vector3(side * -0.08f, -0.05f, 0.08f), new Vector3(0.065f, 0.05f, 0.08f), 1, "c8303a");
            }
        });

        static Vector3 Middle((float X, float Y, float Z, float, float) ring) => new(ring.X, ring.Y, ring.Z);
    }

    /// <summary>A heron that carries a large letter in its bill, held by the edge below its face.</summary>
    private static void MakeLetterHeron(ShapeBuilder shape)
    {
        MakeHeron(shape, "f6efe2", "6d6570");
        // The matrices apply from left to right: shrink, turn, tilt, then move. The upper edge of
        // the letter ends near Y = 0.79 + 0.13 * 0.85 = 0.90, beside the tip of the bill at Y =
        // 0.89 and Z = 0.44. Being on the beak's bone, the letter follows the bill.
        On(shape, s_bird.On("Beak"), () =>
            shape.In(Matrix4x4.CreateScale(0.85f) * Turn(0, 62, 0) * Turn(-12, 0, 0) * Matrix4x4.CreateTranslation(0, 0.79f, 0.45f), () =>
            {
                shape.Box(Vector3.Zero, new Vector3(0.2f, 0.13f, 0.012f), "f7d998", 0.004f);
                // The folds and the seal are made on both faces, at 0.013 from the middle, because
                // the paper reaches 0.012 and would hide them if they lay any deeper.
                foreach (float face in (ReadOnlySpan<float>)[-0.013f, 0.013f])
                {
                    Pair(side => shape.Limb(4, new Vector3(side * 0.19f, 0.12f, face), new Vector3(0, -0.01f, face), "b98a4a", 40, 2,
                        0, .008f, .008f, 1, .008f, .008f));
                    shape.Ball(new Vector3(0, -0.01f, face), new Vector3(0.045f, 0.045f, 0.016f), 2, "d0282e");
                }
            }));
    }

    /// <summary>A frog that sits in a ladle and rows with a spoon.</summary>
    private static void MakeLadleFrog(ShapeBuilder shape)
    {
        const string Steel = "c3ccd6";
        // Shrinks the frog and lifts its feet from Y = 0 to 0.12, so that it sits inside the bowl,
        // whose outside begins at the ground.
        shape.In(Matrix4x4.CreateScale(0.86f) * Matrix4x4.CreateTranslation(0, 0.12f, 0),
            () => MakeFrog(shape, "7fae4a", "f0e6c0", "f6d890"));
        On(shape, s_frog.On("Bip01"), () =>
        {
            shape.Gloss = 0.8f;
            // The numbers come in fours: height, two radii, and the place along Z. After the rim
            // at 0.26 the last rings go down again with smaller radii, which gives the bowl an
            // inside.
            shape.Upright(18, Steel, 40,
                0, .3f, .3f, 0, .05f, .56f, .56f, 0, .15f, .7f, .7f, 0, .26f, .76f, .76f, 0, .27f, .72f, .72f, 0, .16f, .62f, .62f, 0);
            shape.Limb(7, new Vector3(0, 0.25f, -0.72f), new Vector3(0, 0.98f, -1.02f), Steel, 40, 2,
                0, .07f, .03f, .8f, .045f, .025f, 1, .06f, .03f);
            shape.Limb(6, new Vector3(0.5f, 0.62f, 0.36f), new Vector3(0.86f, 0.16f, 0.62f), "dfe6ee", 40, 2,
                0, .025f, .025f, 1, .03f, .03f);
            shape.In(Turn(0, 0, 38) * Matrix4x4.CreateTranslation(0.93f, 0.07f, 0.67f),
                () => shape.Ball(Vector3.Zero, new Vector3(0.09f, 0.15f, 0.04f), 2, "dfe6ee"));
            // On gives back the bones but not the gloss, so it has to be reset by hand.
            shape.Gloss = 0;
        });
    }

    /// <summary>A plaited eel with a ribbon at the end.</summary>
    private static void MakeBraid(ShapeBuilder shape)
    {
        const string Silk = "4aa68d";
        // A shorter eel comes out thicker, and the last argument plaits it. MakeEel leaves its
        // chain of bones in place, so the ribbon below moves with the tail.
        MakeEel(shape, "c8373b", "8a2630", 1.3f, 0.3f);
        // Lies near the end of the tail, which a length of 1.3 puts at Z = 0.6 - 1.3 = -0.70, with
        // X near 0.13 and Y near 0.57. If the length changes, move the knot too.
        var knot = new Vector3(0.13f, 0.58f, -0.62f);
        shape.Ball(knot, new Vector3(0.05f), 2, Silk);
        Pair(side =>
        {
            shape.In(Turn(0, 0, side * 25) * Matrix4x4.CreateTranslation(knot + new Vector3(side * 0.11f, 0.04f, 0)),
                () => shape.Ball(Vector3.Zero, new Vector3(0.1f, 0.055f, 0.03f), 2, Silk));
            shape.Limb(4, knot, knot + new Vector3(side * 0.08f, -0.22f, -0.06f), Silk, 30, 2, 0, .02f, .012f, 1, .045f, .012f);
        });
    }

    /// <summary>A carp that swims through the air under an umbrella of oiled paper.</summary>
    private static void MakeCarp(ShapeBuilder shape, string spots, string paper)
    {
        (Vector3 white, Vector3 spotted) = (Rgb("f6efe2"), Rgb(spots));
        shape.Bones = s_fish.Chain(0.15f, "Front", "Tail", "Fin");
        List<Ring> rings = [];
        foreach ((float z, float high, float wide) in (ReadOnlySpan<(float, float, float)>)
        [
            (.5f, .03f, .03f), (.47f, .07f, .06f), (.36f, .13f, .1f), (.2f, .18f, .13f),
            (0, .19f, .13f), (-.2f, .14f, .09f), (-.36f, .08f, .05f), (-.46f, .06f, .03f),
        ])
        {
            // The table gives the height before the width, but a ring takes the width first.
            rings.Add(new Ring(new Vector3(0, 0.36f, z), Vector3.UnitX, Vector3.UnitY, wide, high, white));
        }
        // The sine makes bands along the body and the second term favours the back: it adds 0.6 at
        // Y = 0.55 and takes away 0.92 at the belly, Y = 0.17. So the spots are broad above and
        // almost vanish below.
        shape.Tube(14, rings, 60, paint: (place, _, color) =>
            Vector3.Lerp(color, spotted, Noise.Step(-0.15f, 0.15f, MathF.Sin(place.Z * 11 + 0.6f) + (place.Y - 0.4f) * 4)));
        shape.Ball(new Vector3(0, 0.36f, -0.58f), new Vector3(0.015f, 0.17f, 0.15f), 2, "f0a860");
        shape.Ball(new Vector3(0, 0.55f, -0.08f), new Vector3(0.015f, 0.08f, 0.16f), 2, "f0a860");
        Pair(side =>
        {
            shape.In(Turn(0, side * -30, side * 40) * Matrix4x4.CreateTranslation(side * 0.17f, 0.27f, 0.16f),
                () => shape.Ball(Vector3.Zero, new Vector3(0.11f, 0.012f, 0.07f), 2, "f0a860"));
            shape.Limb(4, new Vector3(side * 0.04f, 0.33f, 0.48f), new Vector3(side * 0.13f, 0.25f, 0.53f), "f0a860", 40, 2,
                0, .012f, .012f, 1, .005f, .005f);
        });
        Eyes(shape, new Vector3(0.085f, 0.41f, 0.36f), 0.045f);
        // The handle is on the bone that is also the parent of the canopy, so the two stay
        // together while the body bends. It stands at Z = 0.1, the axis that Canopy uses.
        On(shape, s_fish.On("Front"),
            () => shape.Limb(6, new Vector3(0, 0.5f, 0.1f), new Vector3(0, 1, 0.1f), "8a5d40", 40, 2, 0, .014f, .014f, 1, .014f, .014f));
        Canopy(shape, 0.76f, 0.46f, paper);
    }

    /// <summary>An umbrella of oiled paper on ribs. It folds when the creature dies.</summary>
    private static void Canopy(ShapeBuilder shape, float high, float wide, string paper) => On(shape, s_fish.On("Canopy"), () =>
    {
        List<Ring> canopy = [];
        foreach ((float y, float radius) in (ReadOnlySpan<(float, float)>)
        [
            (0, .957f), (.015f, 1), (.09f, .717f), (.16f, .37f), (.2f, .065f),
        ])
        {
            // Heights shrink in proportion to the width, so smaller canopies keep the same form.
            // For a width of 0.34 the top is 0.2 * 0.34 / 0.46 = 0.15 above the edge.
            canopy.Add(new Ring(new Vector3(0, high + y * wide / 0.46f, 0.1f),
                Vector3.UnitX, Vector3.UnitZ, radius * wide, radius * wide, Rgb(paper)));
        }
        // The angle is taken round the axis at Z = 0.1. The absolute value of the sine touches
        // zero twelve times in a turn, which makes twelve dark ribs with lighter paper between
        // them.
        shape.Tube(24, canopy, 30,
            paint: (place, _, color) => color * (0.9f + 0.22f * MathF.Abs(MathF.Sin(6 * MathF.Atan2(place.X, place.Z - 0.1f)))));
    });

    /// <summary>A hare with ears so long that they sweep the ground.</summary>
    private static void MakeHare(ShapeBuilder shape, string fur)
    {
        (Vector3 back, Vector3 pale) = (Rgb(fur), Rgb("faf4e6"));
        // Pale where the surface faces forward and somewhat down: straight ahead gives 1 and so
        // the pale colour, straight up gives -0.4 and so the fur.
        Vector3 Shade(Vector3 direction) => Vector3.Lerp(back, pale, Noise.Step(0.3f, 0.8f, direction.Z - direction.Y * 0.4f));
        shape.Ball(new Vector3(0, 0.27f, -0.04f), new Vector3(0.23f, 0.27f, 0.26f), 3, Shade);
        shape.Ball(new Vector3(0, 0.27f, -0.32f), new Vector3(0.08f), 2, "faf4e6");
        shape.Ball(new Vector3(0, 0.68f, 0.06f), new Vector3(0.2f, 0.2f, 0.21f), 3, Shade);
        shape.Ball(new Vector3(0, 0.62f, 0.24f), new Vector3(0.09f, 0.06f, 0.05f), 2, "faf4e6");
        shape.Ball(new Vector3(0, 0.655f, 0.285f), new Vector3(0.028f, 0.02f, 0.02f), 1, "d98a86");
        shape.Box(new Vector3(0, 0.575f, 0.27f), new Vector3(0.022f, 0.03f, 0.008f), "ffffff");
        Eyes(shape, new Vector3(0.11f, 0.72f, 0.2f), 0.042f, "2c2226");
        Pair(side =>
        {
            shape.Ball(new Vector3(side * 0.18f, 0.14f, 0.02f), new Vector3(0.11f, 0.14f, 0.17f), 2, fur);
            shape.Ball(new Vector3(side * 0.16f, 0.04f, 0.2f), new Vector3(0.075f, 0.04f, 0.17f), 1, fur);
            Arm(shape, new Vector3(side * 0.17f, 0.42f, 0.06f), new Vector3(side * 0.07f, 0.3f, 0.25f), fur, "faf4e6");
            On(shape, s_lump.On("Bip01 Head"), () =>
            {
                // Must agree with the last ring of the ear, where X = 0.27 + 0.19 = 0.46, Y = 0.84
                // - 0.64 = 0.20 and Z = 0.02. The binding and the broom hang from it.
                var tip = new Vector3(side * 0.46f, 0.2f, 0.02f);
                List<Ring> ear = [];
                for (int i = 0; i <= 12; i++)
                {
                    float at = i / 12f;
                    (float sin, float cos) = MathF.SinCos(MathF.PI * MathF.Min(1, at * 1.6f)); // the ear goes up, over and down
                    // The arch ends at 1 / 1.6 = 0.625 of the length, after which X stays at 0.46.
                    // The drop sets in at 0.3, before the arch is over, so the ear bends smoothly
                    // into its fall.
                    var middle = new Vector3(side * (0.27f - 0.19f * cos),
                        0.84f + 0.12f * sin - 0.64f * Noise.Step(0.3f, 1, at), 0.02f * at);
                    // At right angles to the arch, so that the ear keeps its breadth while it
                    // bends over. It starts level, points up at the top of the arch, and is level
                    // again in the falling part.
                    var across = Unit(new Vector3(side * -cos, sin, 0));
                    ear.Add(new Ring(middle, across, Vector3.UnitZ, 0.045f + 0.035f * MathF.Sin(MathF.PI * at), 0.04f, back));
                }
                shape.Tube(8, ear, 60);
                shape.Limb(8, tip + new Vector3(0, 0.02f, 0), tip with { Y = 0.15f }, "b8323c", 40, 2, 0, .055f, .05f, 1, .06f, .055f);
                // Starts 0.01 above the lower end of the binding, so there is no gap, and widens
                // down to the ground at Y = 0.
                shape.Limb(10, tip with { Y = 0.16f }, tip with { Y = 0 }, "d8a84a", 20, 2, 0, .055f, .05f, 1, .12f, .09f);
            });
        });
    }
}
