/*
 * Turns common creatures into their large relatives: a maker calls the general one, with other
 * colours or arguments, and then adds parts in the same one-unit space. The size itself comes from
 * the table of kinds, so the places here must fit the small base model and not the finished
 * creature. Parts that have to move with a limb are made inside On, which switches the bones and
 * gives them back. Gloss and Glow are not given back, so they are set before a part and cleared
 * after it.
 */
using Tiv.Content.Models;
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Figures;

/// <summary>Makes the larger relatives of common creatures.</summary>
internal static partial class Creatures
{
    /// <summary>A crab in a lacquered Sunday clog with a flower on the toe, and with a large claw.</summary>
    private static void MakeRightClog(ShapeBuilder shape)
    {
        // Set before the crab is made, because MakeCrab gives the clog no gloss of its own. It
        // lasts up to the eyes, which reset it to 0, so the clog and the body shine but the legs
        // and claws do not. That is also why it is set again below.
        shape.Gloss = 0.5f;
        MakeCrab(shape, 1, "7c2230");
        shape.Gloss = 0.8f;
        // A closed ring, as the path is at the same point for 0 and 1. Its radii, 0.31 and 0.38,
        // are a little larger than those of the dark opening that MakeCrab puts at Z = -0.25, so
        // it frames the opening.
        Bent(shape, 20, static at =>
        {
            (float sin, float cos) = MathF.SinCos(MathF.Tau * at);
            return new Vector3(0.31f * sin, 0.835f, -0.25f + 0.38f * cos);
        }, 0.035f, 0.03f, Rgb("e0b04a"), 1);
        // A strap over the toe: from X = -0.49 at a height of 0.6, up to 0.96 in the middle, and
        // down to X = 0.49.
        Bent(shape, 10, static at => new Vector3((at - 0.5f) * 0.98f, 0.6f + 0.36f * MathF.Sin(MathF.PI * at), 0.34f),
            0.04f, 0.016f, Rgb("e0b04a"), 1);
        shape.Gloss = 0;
        var flower = new Vector3(-0.03f, 0.95f, 0.5f);
        for (int petal = 0; petal < 6; petal++)
        {
            (float sin, float cos) = MathF.SinCos(MathF.Tau * petal / 6);
            shape.Ball(flower + new Vector3(0.1f * sin, -0.03f * cos, 0.09f * cos), new Vector3(0.07f, 0.03f, 0.07f), 2, "f6efe2");
        }
        shape.Ball(flower + new Vector3(0, 0.03f, 0), new Vector3(0.05f), 2, "f0b04a");
        for (int i = 0; i < 9; i++) // barnacles
        {
            // Even numbers go to positive X and odd ones to negative X, so of the nine barnacles
            // five are on one side and four on the other. The second argument of Hash differs
            // between the quantities, so that place and size do not vary in step.
            float side = i % 2 == 0 ? 1 : -1;
            float aside = side * (0.38f + 0.04f * Noise.Hash(i, 1));
            var place = new Vector3(aside, 0.42f + 0.26f * Noise.Hash(i, 2), -0.5f + 0.8f * Noise.Hash(i, 3));
            shape.Ball(place, new Vector3(0.045f + 0.03f * Noise.Hash(i, 4)), 1, "d8d2c0");
        }
        // Built round the ordinary right claw and on the same bone. The large ball takes in most
        // of the smaller one, so the crab seems to have one big claw and not two.
        On(shape, s_crab.On("R Claw"), () =>
        {
            shape.Ball(new Vector3(0.66f, 0.5f, 0.92f), new Vector3(0.27f, 0.25f, 0.32f), 3, "d9604a");
            shape.Limb(8, new Vector3(0.72f, 0.62f, 1.1f), new Vector3(0.44f, 0.6f, 1.44f), "f0907a", 50, 2, 0, .13f, .1f, 1, .015f, .015f);
            shape.Limb(8, new Vector3(0.6f, 0.42f, 1.1f), new Vector3(0.4f, 0.44f, 1.4f), "e8806a", 50, 2, 0, .1f, .09f, 1, .015f, .015f);
        });
    }

    /// <summary>A very old hare with long ears for sweeping, a scarf against the dust, and a broom on its back.</summary>
    private static void MakeBigBroom(ShapeBuilder shape)
    {
        MakeHare(shape, "b8a58c");
        // The scarf is 0.015 wider than the head and sits higher, so it covers the crown but
        // leaves the face free. It is on the head's bone, as are the ears.
        On(shape, s_lump.On("Bip01 Head"), () =>
        {
            shape.Ball(new Vector3(0, 0.78f, 0.03f), new Vector3(0.215f, 0.13f, 0.215f), 3, "c8373b");
            for (int i = 0; i < 7; i++)
            {
                (float sin, float cos) = MathF.SinCos(MathF.Tau * i / 7);
                shape.Ball(new Vector3(0.15f * sin, 0.84f, 0.03f + 0.15f * cos), new Vector3(0.026f), 1, "f6efe2");
            }
            Pair(side =>
            {
                shape.Ball(new Vector3(side * 0.06f, 0.72f, -0.2f), new Vector3(0.07f, 0.04f, 0.035f), 2, "c8373b");
                // broad and worn at the end
                shape.Limb(10, new Vector3(side * 0.46f, 0.2f, 0.02f), new Vector3(side * 0.5f, 0, 0.05f), "e0b050", 20, 2,
                    0, .07f, .06f, 1, .19f, .14f);
            });
        });
        On(shape, s_lump.On("Bip01 Spine"), () =>
        {
            // The stick runs slantwise behind the back, from the left hip to above the right
            // shoulder. The other parts are placed as fractions of this line, so moving an end
            // moves the whole broom.
            Vector3 low = new Vector3(-0.34f, 0.1f, -0.3f);
            Vector3 high = new Vector3(0.36f, 0.8f, -0.34f);
            shape.Limb(7, low, high, "8a5d3c", 40, 2, 0, .025f, .025f, 1, .025f, .025f);
            // The binding covers the stick from 90 to 110 percent of its length. The bristles
            // start at 108 percent, inside the binding, and end at 142.
            shape.Limb(10, Vector3.Lerp(low, high, 0.9f), high + (high - low) * 0.1f, "b8323c", 40, 2, 0, .05f, .045f, 1, .06f, .055f);
            shape.Limb(12, high + (high - low) * 0.08f, high + (high - low) * 0.42f, "d8a84a", 20, 2,
                0, .06f, .05f, .6f, .15f, .11f, 1, .2f, .14f);
        });
        // an apron
        On(shape, s_lump.On("Bip01"), () => shape.Ball(new Vector3(0, 0.24f, 0.1f), new Vector3(0.19f, 0.2f, 0.15f), 3, "7fa0c0"));
    }

    /// <summary>A carp under three umbrellas, one above the other, with a lamp at each corner. Rain falls under them.</summary>
    private static void MakeFirstUmbrella(ShapeBuilder shape)
    {
        MakeCarp(shape, "33508c", "2f4a8a");
        // The umbrellas are stacked without touching: the carp's own ends at 0.76 + 0.20 = 0.96,
        // this one reaches from 0.98 to about 1.13, and the next from 1.15 to about 1.25. If one
        // moves, the others and the knob at 1.27 must follow.
        Canopy(shape, 0.98f, 0.34f, "e0b04a");
        Canopy(shape, 1.15f, 0.22f, "2f4a8a");
        On(shape, s_fish.On("Canopy"), () =>
        {
            shape.Gloss = 0.8f;
            shape.Ball(new Vector3(0, 1.27f, 0.1f), new Vector3(0.035f, 0.05f, 0.035f), 2, "f0c050");
            shape.Gloss = 0;
            // The half step puts the lamps at 30, 90, 150 degrees and so on. These are angles at
            // which the paint of Canopy has a rib, so the lamps hang from ribs. Their radius of
            // 0.45 is just inside the edge at 0.46.
            for (int i = 0; i < 6; i++)
            {
                (float sin, float cos) = MathF.SinCos(MathF.Tau * (i + 0.5f) / 6);
                var hook = new Vector3(0.45f * sin, 0.76f, 0.1f + 0.45f * cos);
                shape.Limb(4, hook, hook - new Vector3(0, 0.07f, 0), "4a3d44", 30, 2, 0, .006f, .006f, 1, .006f, .006f);
                // Switched on for the lamp alone; otherwise the next thread would glow as well.
                shape.Glow = 1;
                shape.Ball(hook - new Vector3(0, 0.1f, 0), new Vector3(0.03f, 0.04f, 0.03f), 2, "ffd27a");
                shape.Glow = 0;
            }
        });
        On(shape, s_fish.On("Front"), () => Pair(side =>
        {
            // A barbel goes outwards evenly but sinks with the square of the way, so it leaves the
            // mouth almost level and then droops, from Y = 0.32 to 0.12.
            Bent(shape, 8, at => new Vector3(side * (0.05f + 0.2f * at), 0.32f - 0.2f * at * at, 0.47f + 0.14f * MathF.Sin(at * 2.4f)),
                0.014f, 0.014f, Rgb("e0b04a"), 0.3f);
            shape.Ball(new Vector3(side * 0.085f, 0.475f, 0.36f), new Vector3(0.06f, 0.016f, 0.035f), 1, "f6efe2"); // eyebrows that frown
        }));
    }

    /// <summary>A frog that holds its breath: both cheeks are full, and a water lily lies on its head.</summary>
    private static void MakeDeepBreath(ShapeBuilder shape)
    {
        MakeFrog(shape, "3f7f78", "e8dca0", "ffb04a");
        // Holds for the cheeks although it is set outside On, since On changes nothing but the
        // bones. The cheeks are on the throat's bone, so they move with the throat that MakeFrog
        // made.
        shape.Glow = 0.2f;
        On(shape, s_frog.On("Throat"),
            () => Pair(side => shape.Ball(new Vector3(side * 0.3f, 0.47f, 0.32f), new Vector3(0.24f, 0.21f, 0.22f), 3, "f0c878")));
        shape.Glow = 0;
        On(shape, s_frog.On("Bip01 Head"), () =>
        {
            // it squints with the effort
            Pair(side => shape.Ball(new Vector3(side * 0.24f, 0.93f, 0.3f), new Vector3(0.16f, 0.07f, 0.13f), 2, "35706a"));
            shape.Ball(new Vector3(0, 0.86f, 0.05f), new Vector3(0.33f, 0.02f, 0.3f), 2, "7fae4a");
            // Two wreaths of six. The whole-number division petal / 6 is 0 for the first six and 1
            // for the rest, which turns the inner wreath by 0.5 radians, nearly half the gap of 60
            // degrees. With a fraction in its place the petals would drift round one by one.
            for (int petal = 0; petal < 12; petal++)
            {
                (float sin, float cos) = MathF.SinCos(MathF.Tau * petal / 6 + petal / 6 * 0.5f);
                // The outer petals reach 0.13 sideways and end at 0.99; the inner ones reach 0.07
                // and end at 1.04, so they stand steeper.
                float wide = petal < 6 ? 0.13f : 0.07f;
                var foot = new Vector3(0.03f * sin, 0.88f, 0.05f + 0.03f * cos);
                shape.Limb(6, foot, new Vector3(wide * sin, petal < 6 ? 0.99f : 1.04f, 0.05f + wide * cos),
                    petal < 6 ? "f0a8b8" : "fbe2e6", 50, 2,
                    0, .02f, .012f, .6f, .045f, .018f, 1, .008f, .006f);
            }
            shape.Ball(new Vector3(0, 0.93f, 0.05f), new Vector3(0.035f), 1, "f0c050");
        });
    }

    /// <summary>A snail in a large thimble, with a name plate, a needle as long as an oar, and red thread.</summary>
    private static void MakeSomebodysThimble(ShapeBuilder shape)
    {
        MakeSnail(shape);
        shape.Gloss = 0.8f;
        // At this height the thimble has a radius of about 0.25 round Z = -0.08, so its front is
        // near Z = 0.17. The plate reaches from 0.165 to 0.205 and thus sits partly in the metal.
        shape.Box(new Vector3(0, 0.5f, 0.185f), new Vector3(0.13f, 0.055f, 0.02f), "e0b04a", 0.01f);
        shape.Gloss = 0;
        for (int letter = 0; letter < 5; letter++) // letters that are too worn to be read
        {
            // The five strokes are centred on the plate, from X = -0.088 to 0.088. The remainders
            // vary them: two widths in turn, and three heights. At Z = 0.206 they stand just clear
            // of the plate.
            shape.Box(new Vector3(-0.088f + letter * 0.044f, 0.5f, 0.206f),
                new Vector3(0.007f + 0.006f * (letter % 2), 0.026f - 0.01f * (letter % 3), 0.003f), "6a4a24");
        }
        shape.Ball(new Vector3(0, 0.82f, -0.08f), new Vector3(0.17f, 0.1f, 0.17f), 3, "c8373b"); // a pincushion
        Vector3 eye = new Vector3(0.34f, 1.28f, -0.3f);
        // Lies inside the pincushion, so that the needle looks stuck in. The thickness below grows
        // from the tip towards the eye.
        Vector3 tip = new Vector3(-0.05f, 0.78f, -0.04f);
        shape.Gloss = 0.9f;
        shape.Limb(6, tip, eye, "dfe6ee", 40, 2, 0, .006f, .006f, .3f, .016f, .016f, .9f, .018f, .018f, 1, .012f, .012f);
        shape.Gloss = 0;
        for (int pin = 0; pin < 4; pin++)
        {
            (float sin, float cos) = MathF.SinCos(1 + pin * 1.7f);
            shape.Ball(new Vector3(0.12f * sin, 0.92f, -0.08f + 0.12f * cos), new Vector3(0.026f), 1,
                (pin % 3) switch { 0 => "f6efe2", 1 => "f0b04a", _ => "5a8ac8" });
        }
        // The thread starts 0.04 below the end of the needle and finishes on the ground far behind
        // the snail, at Y = 0.02 and Z = -1.05. The power 0.7 makes it fall fast at first and then
        // trail: halfway it is already down at about 0.49.
        Bent(shape, 26,
            at => new Vector3(0.34f - 0.3f * at + 0.16f * MathF.Sin(at * 9), 1.24f - 1.22f * MathF.Pow(at, 0.7f), -0.3f - 0.75f * at),
            0.013f, 0.013f, Rgb("d8402c"), 0.8f, 5);
    }

    /// <summary>A heron that stands on the other leg than most herons, and wears knitted stockings on both.</summary>
    private static void MakeOtherLeg(ShapeBuilder shape)
    {
        MakeHeron(shape, "8ea2b8", "39404e");
        const string Wool = "c8373b", Stripe = "f6efe2";
        On(shape, s_bird.On("Bip01"), () =>
        {
            // Wraps the leg that MakeHeron puts at nearly the same X, whose radius is 0.03 at
            // most. The step from 0.04 to 0.052 near the top is the turned-down edge.
            shape.Limb(8, new Vector3(0.03f, 0.015f, 0), new Vector3(0.025f, 0.2f, -0.01f), Wool, 60, 2,
                0, .045f, .045f, .8f, .04f, .04f, .85f, .052f, .052f, 1, .05f, .05f);
            shape.Ball(new Vector3(0.03f, 0.025f, 0.06f), new Vector3(0.055f, 0.032f, 0.1f), 2, Wool);
            // Just thicker than the stocking, which measures about 0.042 here, so that the stripe
            // lies on top of it.
            shape.Limb(8, new Vector3(0.028f, 0.1f, 0), new Vector3(0.027f, 0.13f, 0), Stripe, 60, 2, 0, .045f, .045f, 1, .045f, .045f);
            // MakeHeron makes one leg, so the raised one is built here: the thigh goes forward to
            // the knee, and the shin folds back from Z = 0.14 to -0.06 under the body.
            var knee = new Vector3(-0.07f, 0.28f, 0.14f);
            shape.Limb(6, new Vector3(-0.05f, 0.42f, -0.02f), knee, "5a4a44", 50, 2, 0, .026f, .026f, 1, .022f, .022f);
            shape.Limb(8, knee, new Vector3(-0.08f, 0.33f, -0.06f), Wool, 60, 2, 0, .034f, .034f, 1, .04f, .04f);
            shape.Ball(new Vector3(-0.08f, 0.345f, -0.1f), new Vector3(0.038f, 0.03f, 0.07f), 2, Wool);
            shape.Ball(new Vector3(-0.08f, 0.352f, -0.15f), new Vector3(0.034f, 0.026f, 0.03f), 2, Stripe);
        });
        On(shape, s_bird.On("Neck"), () =>
        {
            // The neck is a curve, and between these heights its middle is at a Z of 0.17 to 0.20;
            // hence the last number of each four. The radii are larger than the neck's 0.07.
            shape.Upright(12, Wool, 50, .62f, .078f, .078f, .19f, .645f, .095f, .095f, .19f, .69f, .09f, .09f, .2f, .71f, .07f, .07f, .2f);
            shape.Limb(6, new Vector3(0.05f, 0.66f, 0.27f), new Vector3(0.08f, 0.42f, 0.27f), Wool, 40, 2,
                0, .03f, .014f, .8f, .036f, .014f, 1, .036f, .012f);
            shape.Limb(6, new Vector3(0.077f, 0.46f, 0.27f), new Vector3(0.08f, 0.435f, 0.27f), Stripe, 40, 2,
                0, .038f, .016f, 1, .038f, .016f);
        });
    }

    /// <summary>A moth covered in wax, with a flame like a candle.</summary>
    private static void MakeLastCandle(ShapeBuilder shape)
    {
        MakeMoth(shape, "e8d2a0", "f0dcae", "ff9a3a");
        const string Wax = "fbf0d4", Brass = "c9973a";
        shape.Upright(12, Wax, 45, .2f, .15f, .15f, 0, .3f, .19f, .19f, 0, .62f, .165f, .165f, 0);
        // Eleven runs of wax, spaced a little unevenly by the hash. They start just above the top
        // ring of the wax coat, lean out from a radius of 0.15 to 0.19, and end at differing
        // heights.
        for (int i = 0; i < 11; i++) // wax that has run down
        {
            (float sin, float cos) = MathF.SinCos(MathF.Tau * (i + 0.4f * Noise.Hash(i, 1)) / 11);
            float low = 0.24f + 0.22f * Noise.Hash(i, 2);
            shape.Limb(6, new Vector3(0.15f * sin, 0.64f, 0.15f * cos), new Vector3(0.19f * sin, low, 0.19f * cos), "f2e2b8", 50, 2,
                0, .03f, .03f, .8f, .028f, .028f, 1, .04f, .04f);
        }
        shape.Gloss = 0.8f;
        shape.Upright(14, Brass, 40, .12f, .1f, .1f, 0, .16f, .27f, .27f, 0, .2f, .29f, .29f, 0, .21f, .16f, .16f, 0);
        // The handle is an upright ring with its middle at X = 0.36 and a radius of 0.08. Its
        // inner side comes to X = 0.28, just within the dish at 0.29, so the two join.
        Bent(shape, 12, static at =>
        {
            (float sin, float cos) = MathF.SinCos(MathF.Tau * at);
            return new Vector3(0.36f + 0.08f * sin, 0.18f + 0.08f * cos, 0);
        }, 0.018f, 0.018f, Rgb(Brass), 1);
        shape.Gloss = 0;
        On(shape, s_moth.On("Bip01 Head"), () =>
        {
            shape.Upright(10, Wax, 45, .86f, .1f, .1f, .01f, .9f, .115f, .115f, .01f, 1.04f, .095f, .095f, .01f, 1.05f, .05f, .05f, .01f);
            shape.Limb(4, new Vector3(0, 1.04f, 0.01f), new Vector3(0.01f, 1.1f, 0.01f), "3a2c30", 40, 2, 0, .01f, .01f, 1, .008f, .008f);
            shape.Glow = 1;
            // Starts at 1.07, below the end of the wick at 1.10, so that the wick reaches into the
            // flame. It is widest at 0.3 of its height and closes to a point.
            shape.Limb(8, new Vector3(0, 1.07f, 0.01f), new Vector3(0.02f, 1.34f, 0.01f), "ffb43a", 60, 2,
                0, .02f, .02f, .3f, .06f, .06f, .6f, .045f, .045f, 1, .004f, .004f);
            shape.Ball(new Vector3(0.004f, 1.14f, 0.012f), new Vector3(0.035f, 0.06f, 0.045f), 2, "fff2c0");
            shape.Glow = 0;
        });
    }

    /// <summary>A frozen dumpling: on a sheet of ice, with icicles behind it and snow on its head.</summary>
    private static void MakeFrozenDumpling(ShapeBuilder shape)
    {
        MakeDumpling(shape, "1f5f9c", "4fa8dc", "d8f4ff");
        // MakeDumpling ends with the gloss of its spoon still set, so the ice sets its own value
        // here, and it is cleared below before the snow.
        shape.Gloss = 0.9f;
        shape.Upright(9, "cfeaf6", 20, 0, 0.98f, 0.94f, 0, 0.07f, 1, 0.96f, 0, 0.12f, 0.9f, 0.86f, 0); // the ice on which it lies
        // Seven icicles stand from 99 to 261 degrees, with the fourth at 180, straight behind.
        for (int i = 0; i < 7; i++)
        {
            (float sin, float cos) = MathF.SinCos(MathF.PI * (0.55f + 0.9f * i / 6)); // leaves the face free
            float high = 0.45f + 0.6f * Noise.Hash(i, 6);
            var foot = new Vector3(0.74f * sin, 0.04f, 0.7f * cos);
            var lean = new Vector3(0.34f * sin, high, 0.34f * cos);
            // An icicle is made in two pieces so that its upper 26 percent can glow. Both have the
            // radii 0.125 and 0.105 where they meet; keep these equal, or a step will show.
            shape.Limb(6, foot, foot + lean * 0.74f, i % 2 == 0 ? "58b4ea" : "9ad6f6", 20, 2, 0, .16f, .13f, 1, .125f, .105f);
            shape.Glow = 0.35f;
            shape.Limb(6, foot + lean * 0.74f, foot + lean, "f4fcff", 20, 2, 0, .125f, .105f, 1, .012f, .012f);
            shape.Glow = 0;
        }
        shape.Gloss = 0;
        shape.Ball(new Vector3(0, 0.86f, 0), new Vector3(0.33f, 0.14f, 0.32f), 3, "fbfdff"); // snow on its head
        shape.Ball(new Vector3(-0.2f, 0.78f, 0.14f), new Vector3(0.17f, 0.08f, 0.16f), 2, "fbfdff");
    }
}
