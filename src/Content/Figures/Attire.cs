/*
 * Adds hats, hair, straps and other worn things to the shape of a Human in the pose in which
 * everything is modelled, with y up, z forwards and the person's right at positive x. The places
 * are fixed numbers, so parts that touch must be moved together. The bones chosen with On or Along
 * and the gloss belong to the Human and its shape, and apply to what is drawn next. Wreath, the
 * public Ribbon, Nape, Cap and Straw choose no bones and follow the caller's choice. Wire and the
 * private Ribbon turn rows of places into strands for other methods.
 */
using Tiv.Content.Models;
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Figures;

/// <summary>Makes what single people wear besides their clothes, so that each of them is known by something.</summary>
internal static class Attire
{
    /// <summary>
    /// Colours are six hexadecimal digits for red, green and blue. Classes has its own Paper with
    /// another value, so a change here doesn't reach the feathers there.
    /// </summary>
    private const string Paper = "f3ead8";
    private const string Brass = "e0b04a";

    /// <summary>Hair from ear to ear around a bald head.</summary>
    public static void Wreath(Human human, string hair)
    {
        const int Locks = 11;
        // The angle counts from straight ahead, as sine gives x and cosine z. It runs from 86 to
        // 274 degrees in ten steps of 18.8, from the right ear around the back to the left one.
        // Dividing by Locks - 1 puts the last lock on the far end.
        for (int i = 0; i < Locks; i++)
        {
            (float sin, float cos) = MathF.SinCos(Radians(86 + i * 188f / (Locks - 1)));
            // Odd locks are 5 percent darker and end 0.02 lower, at 1.63 instead of 1.65, so that
            // neighbours stay distinct.
            Heads.Lock(human.Shape, Rgb(hair) * (i % 2 == 0 ? 1 : 0.95f), new Vector3(0.17f * sin, 1.84f, 0.17f * cos - 0.01f),
                new Vector3(0.235f * sin, 1.65f - i % 2 * 0.02f, 0.235f * cos - 0.01f), 0.05f, 0.032f, 0.018f);
        }
    }

    /// <summary>A ribbon around a hood, tied behind, so that the hood is also recognised from there.</summary>
    public static void Ribbon(Human human, string cloth)
    {
        // The numbers for Upright come in fours: height, half width, half depth and shift along z.
        human.Shape.Upright(18, cloth, 50,
            1.858f, .23f, .23f, -.042f, 1.862f, .252f, .252f, -.042f, 1.935f, .222f, .226f, -.052f, 1.94f, .195f, .195f, -.06f);
        // The widest ring of the ribbon has its back at -0.042 - 0.252 = -0.294, and the knot sits
        // right there. If the ribbon gets wider, the knot has to move too.
        Vector3 knot = new(0, 1.887f, -0.295f);
        human.Shape.Ball(knot, new Vector3(0.034f, 0.03f, 0.024f), 1, cloth);
        // The numbers for Limb come in threes: the share of the way between its two places, then
        // two half thicknesses. These ends grow from 0.012 to 0.036 in one direction but stay thin
        // in the other, like cloth.
        Human.Sides((side, _) => human.Shape.Limb(6, knot, knot + new Vector3(side * 0.075f, -0.24f, -0.012f), cloth, 50, 2,
            0, .012f, .008f, .5f, .03f, .008f, 1, .036f, .006f));
    }

    /// <summary>The part of a hood that lies on the shoulders. Without it, the hood looks like a bald head from behind.</summary>
    public static void Nape(Human human, string cloth, string hem)
    {
        Ring Fold(float y, float wide, float deep, string color) =>
            new(new Vector3(0, y, -0.05f), Vector3.UnitX, Vector3.UnitZ, wide, deep, Rgb(color));
        // The folds narrow to 0.185 at the neck and then spread to 0.36 on the shoulders.
        human.Shape.Tube(18,
            [Fold(1.66f, .21f, .185f, cloth), Fold(1.55f, .185f, .16f, cloth),
                Fold(1.45f, .28f, .215f, cloth), Fold(1.33f, .36f, .285f, cloth)],
            60);
        // The hem begins 0.002 outside the last fold and so covers the edge of the cloth. Its last
        // ring turns back inwards, from 0.38 to 0.34, which makes the edge look thick.
        human.Shape.Tube(18, [Fold(1.33f, .362f, .287f, hem), Fold(1.285f, .38f, .3f, hem), Fold(1.29f, .34f, .26f, hem)], 60);
    }

    public static void Cap(Human human, string cloth)
    {
        human.Shape.Ball(new Vector3(0, 1.865f, -0.01f), new Vector3(0.225f, 0.085f, 0.225f), 2, cloth);
        // The band must stay outside the ball. At height 1.825 the ball has a half width of about
        // 0.199 and the band 0.222; at 1.855 both have about 0.224, so the band ends flush.
        human.Shape.Upright(14, Tops.Darker(cloth), 40,
            1.82f, .205f, .205f, -.005f, 1.825f, .222f, .222f, -.005f, 1.855f, .224f, .224f, -.005f);
    }

    /// <summary>A ladle in a loop of the belt, at the side where the hands don't hide it.</summary>
    public static void Ladle(Human human)
    {
        const string Steel = "aab6c6", Leather = "6b4230";
        human.On("Bip01 Pelvis");
        Vector3 hook = new(0.2f, 1.0f, 0.2f), bowl = new(0.25f, 0.66f, 0.26f);
        // The loop reaches down a quarter of the way to the bowl, to height 0.915, and hides where
        // the stem meets its bent end. It is drawn before the gloss is raised, so the leather
        // stays dull.
        human.Shape.Limb(8, hook + new Vector3(0, 0.05f, 0), Vector3.Lerp(hook, bowl, 0.25f), Leather, 40, 2,
            0, .03f, .02f, .4f, .036f, .034f, 1, .034f, .034f);
        human.Shape.Gloss = 0.8f;
        human.Shape.Limb(6, hook - new Vector3(0, 0.04f, 0.06f), hook, Steel, 40, 2, 0, .016f, .016f, 1, .018f, .018f);
        human.Shape.Limb(6, hook, bowl, Steel, 40, 2, 0, .018f, .018f, 1, .022f, .022f);
        human.Shape.Ball(bowl, new Vector3(0.105f, 0.095f, 0.06f), 2, Steel);
        human.Shape.Gloss = 0;
        // the hollow of the ladle
        human.Shape.Ball(bowl + new Vector3(0.005f, 0.005f, 0.035f), new Vector3(0.08f, 0.07f, 0.04f), 2, "59606e");
    }

    /// <summary>A bundle of belongings in a cloth on the back.</summary>
    public static void Bundle(Human human, string cloth)
    {
        human.On("Bip01 Spine1");
        human.Shape.Ball(new Vector3(0, 1.3f, -0.33f), new Vector3(0.23f, 0.2f, 0.17f), 2, cloth);
        // The top of the bundle is at 1.3 + 0.2 = 1.5, where the knot and both corners of the
        // cloth begin.
        human.Shape.Ball(new Vector3(0, 1.5f, -0.33f), new Vector3(0.06f, 0.05f, 0.05f), 1, Tops.Darker(cloth));
        Human.Sides((side, _) => human.Shape.Limb(6, new Vector3(0, 1.5f, -0.33f),
            new Vector3(side * 0.13f, 1.6f, -0.35f), Tops.Darker(cloth), 40, 2,
            0, .02f, .012f, 1, .05f, .012f));
    }

    public static void Scarf(Human human, string cloth)
    {
        human.On("Bip01 Spine1");
        human.Shape.Upright(14, cloth, 45,
            1.37f, .16f, .14f, 0, 1.38f, .184f, .165f, 0, 1.43f, .17f, .156f, -.004f, 1.46f, .12f, .115f, -.008f);
        human.Shape.Ball(new Vector3(0.02f, 1.385f, 0.16f), new Vector3(0.035f, 0.032f, 0.026f), 2, cloth);
        // These are the x places of the two ends, not signs as in Human.Sides. From the knot at
        // 0.02 they part by 0.055 to the left and 0.05 to the right.
        foreach (float side in (ReadOnlySpan<float>)[-0.035f, 0.07f])
        {
            human.Shape.Limb(6, new Vector3(0.02f, 1.385f, 0.165f), new Vector3(side, 1.25f, 0.212f), Tops.Darker(cloth), 40, 3,
                0, .02f, .012f, .8f, .038f, .014f, 1, .034f, .012f);
        }
    }

    /// <summary>A satchel on a strap across the chest, with a letter in it.</summary>
    public static void Satchel(Human human)
    {
        const string Leather = "a8713f", Dark = "7a4e30";
        const int Pieces = 7;
        human.On("Bip01 Spine1");
        foreach (float front in (ReadOnlySpan<float>)[1, -1])
        {
            // Seven pieces need eight places, so Strap is also asked for place 7, where its share
            // is 1.
            for (int i = 0; i < Pieces; i++)
            {
                human.Shape.Limb(6, Strap(i), Strap(i + 1), Dark, 40, 2, 0, .019f, .019f, 1, .019f, .019f);
            }

            Vector3 Strap(int piece)
            {
                float share = piece / (float)Pieces;
                (float x, float y) = (0.14f - 0.35f * share, 1.41f - 0.44f * share);
                // This goes from 0 at height 1.22 to 1 at 1.42. With it the chest shrinks from a
                // half width of 0.225 to 0.15, and from a half depth of 0.205 to 0.13.
                float narrow = Noise.Step(1.22f, 1.42f, y);
                // Solves the ellipse of the chest for z, so that the strap lies on the body. At
                // the lower end x is -0.21 and the half width 0.225, which gives a root of 0.36
                // and a z of 0.074. Max keeps the root from becoming NaN if x is changed to lie
                // beyond the chest.
                float round = MathF.Sqrt(MathF.Max(0, 1 - MathF.Pow(x / Noise.Mix(0.225f, 0.15f, narrow), 2)));
                return new Vector3(x, y, front * round * Noise.Mix(0.205f, 0.13f, narrow));
            }
        }
        // The strap follows the chest, but the bag hangs at the left hip and has to move with the
        // pelvis.
        human.On("Bip01 Pelvis");
        human.Shape.Box(new Vector3(-0.255f, 0.85f, 0.06f), new Vector3(0.05f, 0.1f, 0.12f), Leather, 0.02f);
        // The flap is slightly larger than the bag. Its outer face is at -0.262 - 0.055 = -0.317,
        // and the clasp sits on it.
        human.Shape.Box(new Vector3(-0.262f, 0.9f, 0.06f), new Vector3(0.055f, 0.06f, 0.126f), Dark, 0.02f);
        human.Shape.Ball(new Vector3(-0.318f, 0.86f, 0.06f), new Vector3(0.014f, 0.02f, 0.02f), 1, "e9b64c");
        human.Shape.Box(new Vector3(-0.25f, 0.98f, 0.1f), new Vector3(0.008f, 0.06f, 0.05f), Paper, 0.002f); // a letter that sticks out
    }

    /// <summary>A hat plaited of straw, with a ribbon.</summary>
    /// <param name="wide">The radius of its brim.</param>
    /// <param name="high">How high it is above the brim.</param>
    /// <param name="flat">The radius of its top.</param>
    public static void Straw(Human human, string straw, string ribbon, float wide = 0.39f, float high = 0.24f, float flat = 0.05f)
    {
        const float Brim = 1.87f, Head = 0.245f;
        // Counts the straw rings of brim and crown together, in the order in which they are
        // listed; even ones are darker. A ring with its own colour doesn't count, because row++ is
        // then not reached.
        int row = 0;
        Ring Plait(float y, float radius, string? color = null) => new(new Vector3(0, y, -0.01f), Vector3.UnitX, Vector3.UnitZ, radius,
            radius,
            Rgb(color ?? straw) * (color == null && row++ % 2 == 0 ? 0.93f : 1));
        // The rings run outwards along the underside, around the edge and back inwards over the
        // top, so the brim has two faces. Its edge hangs lower than its middle.
        human.Shape.Tube(24,
            [
                Plait(Brim - 0.012f, Head - 0.03f), Plait(Brim - 0.035f, wide - 0.01f), Plait(Brim - 0.02f, wide),
                Plait(Brim - 0.005f, Noise.Mix(Head, wide, 0.75f)), Plait(Brim + 0.004f, Noise.Mix(Head, wide, 0.5f)),
                Plait(Brim + 0.01f, Noise.Mix(Head, wide, 0.22f)), Plait(Brim + 0.014f, Head - 0.004f),
            ],
            80);
        float top = Brim + high;
        // The ribbon's upper ring is 0.004 wider than the straw ring just above it, so the ribbon
        // stands out. The next ring is at 0.45 of the height; if high were below about 0.102, it
        // would lie under the ribbon's upper edge.
        human.Shape.Tube(20,
            [
                Plait(Brim, Head, ribbon), Plait(Brim + 0.045f, Noise.Mix(Head, flat, 0.12f) + 0.004f, ribbon),
                Plait(Brim + 0.046f, Noise.Mix(Head, flat, 0.12f)), Plait(Noise.Mix(Brim, top, 0.45f), Noise.Mix(Head, flat, 0.3f)),
                Plait(Noise.Mix(Brim, top, 0.72f), Noise.Mix(Head, flat, 0.55f)),
                    Plait(Noise.Mix(Brim, top, 0.93f), Noise.Mix(Head, flat, 0.86f)),
                Plait(top, flat * 0.8f), Plait(top + 0.006f, 0.01f),
            ],
            70);
    }

    /// <summary>Round glasses.</summary>
    public static void Glasses(Human human, string metal)
    {
        human.On("Bip01 Head");
        human.Shape.Gloss = 0.7f;
        Human.Sides((side, _) =>
        {
            // The thirteenth place repeats the first and closes the circle.
            Wire(human.Shape, metal, 0.0065f, [.. Enumerable.Range(0, 13).Select(i => Rim(i * MathF.Tau / 12))]);
            Wire(human.Shape, metal, 0.0065f, Rim(0), new Vector3(side * 0.212f, 1.69f, 0.06f), new Vector3(side * 0.212f, 1.69f, -0.02f));

            // The rim bends back only on its outer half, where the cosine is positive. Its
            // outermost place is at x 0.16 and z 0.197, where the wire to the ear begins.
            Vector3 Rim(float turn) =>
                new(side * (0.09f + 0.07f * MathF.Cos(turn)), 1.66f + 0.07f * MathF.Sin(turn),
                    0.232f - 0.035f * MathF.Max(0, MathF.Cos(turn)));
        });
        Wire(human.Shape, metal, 0.0065f, new Vector3(-0.022f, 1.67f, 0.232f), new Vector3(0, 1.678f, 0.238f),
            new Vector3(0.022f, 1.67f, 0.232f));
        human.Shape.Gloss = 0;
    }

    /// <summary>A magnifying glass before one eye, on a band around the head.</summary>
    public static void Loupe(Human human)
    {
        human.On("Bip01 Head");
        human.Shape.Upright(20, "6b4230", 50, 1.785f, .25f, .25f, -.008f, 1.79f, .258f, .262f, -.008f, 1.815f, .258f, .26f, -.008f,
            1.82f, .25f, .25f, -.008f);
        human.Shape.Gloss = 0.8f;
        Vector3 eye = new(0.09f, 1.745f, 0.255f);
        human.Shape.Limb(10, eye, eye + new Vector3(0.012f, 0.014f, 0.07f), Brass, 40, 2,
            0, .05f, .05f, .8f, .062f, .062f, 1, .058f, .058f);
        // The glass is narrower than the tube, 0.048 against 0.062, and bulges 0.012 past its end.
        human.Shape.Ball(eye + new Vector3(0.012f, 0.014f, 0.068f), new Vector3(0.048f, 0.048f, 0.014f), 1, "a8e4f0");
        human.Shape.Gloss = 0;
    }

    /// <summary>A quill behind the right ear.</summary>
    public static void Quill(Human human)
    {
        human.On("Bip01 Head");
        human.Shape.Limb(6, new Vector3(0.226f, 1.70f, 0.12f), new Vector3(0.29f, 1.93f, -0.24f), Paper, 60, 2,
            0, .004f, .004f, .25f, .007f, .007f, .4f, .034f, .008f, .8f, .036f, .008f, 1, .004f, .004f);
    }

    /// <summary>The bib of an apron with a pocket, over a belly.</summary>
    public static void Bib(Human human, string cloth, float belly)
    {
        // The bib spans three bones, so their weights blend around each joint and it bends with
        // the belly.
        human.Along(0.08f, "Bip01 Pelvis", "Bip01 Spine", "Bip01 Spine1");
        // A belly of 1 gives 0.22. Only the lower three rings depend on it; the upper ones are
        // fixed, so that the straps meet them at any size.
        float front = 0.036f + 0.184f * belly;
        Ring Sheet(float y, float wide, float ahead, string color) =>
            new(new Vector3(0, y, ahead - 0.05f), Vector3.UnitX, Vector3.UnitZ, wide, 0.052f, Rgb(color), 3);
        human.Shape.Tube(14,
            [Sheet(1.03f, .165f, front + .004f, cloth), Sheet(1.12f, .155f, front, cloth),
                Sheet(1.2f, .142f, Noise.Mix(front, .212f, .7f), cloth),
                Sheet(1.275f, .125f, .2f, cloth), Sheet(1.28f, .126f, .2f, Tops.Darker(cloth)),
                    Sheet(1.3f, .122f, .19f, Tops.Darker(cloth))],
            70);
        Human.Sides((side, _) => Ribbon(human.Shape, cloth, 0.02f, new Vector3(side * 0.1f, 1.29f, 0.17f),
            new Vector3(side * 0.105f, 1.365f, 0.125f), new Vector3(side * 0.1f, 1.422f, 0.02f), new Vector3(side * 0.06f, 1.43f, -0.1f)));
    }

    /// <summary>Wide lapels that run from the collar of a coat to its belt.</summary>
    public static void Lapels(Human human, string cloth) => Human.Sides((side, _) =>
        Ribbon(human.On("Bip01 Spine1").Shape, cloth, 0.034f, new Vector3(side * 0.075f, 1.415f, 0.09f),
            new Vector3(side * 0.1f, 1.36f, 0.128f),
            new Vector3(side * 0.092f, 1.29f, 0.158f), new Vector3(side * 0.06f, 1.19f, 0.178f), new Vector3(side * 0.03f, 1.09f, 0.165f)));

    /// <summary>A striped towel over the left shoulder.</summary>
    public static void Towel(Human human, string cloth, string stripe)
    {
        human.On("Bip01 Spine1");
        Vector3 dye = Rgb(stripe);
        // The function gives the direction away from a place inside the shoulder, so the flat side
        // of the towel faces outwards in front, on top and behind.
        human.Shape.Strand(8, Rgb(cloth), static place => place - new Vector3(-0.12f, 1.2f, 0),
            [
                (new Vector3(-0.12f, 1.06f, 0.178f), 0.074f, 0.012f), (new Vector3(-0.12f, 1.1f, 0.182f), 0.074f, 0.012f),
                (new Vector3(-0.12f, 1.13f, 0.184f), 0.074f, 0.012f), (new Vector3(-0.122f, 1.26f, 0.184f), 0.072f, 0.013f),
                (new Vector3(-0.125f, 1.36f, 0.14f), 0.068f, 0.015f), (new Vector3(-0.125f, 1.425f, 0.03f), 0.064f, 0.016f),
                (new Vector3(-0.125f, 1.385f, -0.12f), 0.068f, 0.015f), (new Vector3(-0.12f, 1.1f, -0.17f), 0.072f, 0.012f),
            ],
            (place, _, color) => place.Z > 0 && place.Y is > 1.08f and < 1.12f ? dye : color);
    }

    /// <summary>A kerchief over the hair, tied above the forehead.</summary>
    public static void Kerchief(Human human, string cloth)
    {
        human.On("Bip01 Head");
        Vector3 light = Rgb(cloth);
        // The last function scales the ball by direction. Straight ahead gives 0.92, above the
        // step, so the ball shrinks to 0.7 and lies behind the face; straight up gives -0.48 and
        // keeps its full size.
        human.Shape.Ball(new Vector3(0, 1.765f, -0.03f), new Vector3(0.282f, 0.258f, 0.284f), 3, _ => light,
            static way => Noise.Mix(1, 0.7f, Noise.Step(0.42f, 0.52f, way.Z * 0.8f - way.Y * 0.6f + 0.12f)), 80);
        Vector3 knot = new(0, 1.972f, 0.155f);
        human.Shape.Ball(knot, new Vector3(0.032f), 1, Tops.Darker(cloth));
        Human.Sides((side, _) => human.Shape.Limb(6, knot, knot + new Vector3(side * 0.15f, 0.085f, 0.01f), cloth, 80, 2,
            0, .014f, .014f, .6f, .045f, .022f, 1, .012f, .01f));
    }

    /// <summary>A saucepan, worn as a hat.</summary>
    public static void Pan(Human human, string metal)
    {
        human.On("Bip01 Head");
        human.Shape.Gloss = 0.75f;
        // The turn comes first and the shift second, as matrices here apply from left to right. So
        // the pan tilts around the middle of its own rim, at y 0.
        human.Shape.In(Turn(-7, 0, 9) * Matrix4x4.CreateTranslation(0, 1.86f, -0.02f), () =>
        {
            human.Shape.Upright(20, metal, 50, 0, .262f, .262f, 0, .005f, .278f, .278f, 0, .025f, .278f, .278f, 0, .03f, .262f, .262f, 0,
                .14f, .25f, .25f, 0, .165f, .225f, .225f, 0, .168f, .05f, .05f, 0);
            human.Shape.Limb(8, new Vector3(0.24f, 0.075f, 0.06f), new Vector3(0.56f, 0.1f, 0.14f), "5b3a2c", 50, 2,
                0, .018f, .018f, .3f, .024f, .024f, 1, .03f, .03f);
        });
        human.Shape.Gloss = 0;
    }

    /// <summary>A guard's helmet with a brim all round.</summary>
    public static void Helmet(Human human, string metal, string edge)
    {
        human.On("Bip01 Head");
        human.Shape.Gloss = 0.75f;
        human.Shape.Upright(20, edge, 40, 1.80f, .25f, .25f, -.01f, 1.80f, .335f, .335f, -.01f, 1.815f, .34f, .34f, -.01f, 1.835f,
            .262f, .262f, -.01f);
        // The dome begins at 1.825, below the brim's upper edge at 1.835, so no gap shows. The
        // knob covers the small hole that the last ring leaves.
        human.Shape.Upright(20, metal, 60, 1.825f, .264f, .264f, -.01f, 1.9f, .256f, .256f, -.01f, 1.98f, .205f, .205f, -.01f,
            2.035f, .12f, .12f, -.01f, 2.055f, .03f, .03f, -.01f);
        human.Shape.Ball(new Vector3(0, 2.065f, -0.01f), new Vector3(0.034f), 1, edge);
        human.Shape.Gloss = 0;
    }

    /// <summary>A thin wire through some places.</summary>
    internal static void Wire(ShapeBuilder shape, string metal, float thick, params Vector3[] places) =>
        shape.Strand(4, Rgb(metal), static _ => Vector3.UnitZ, [.. places.Select(place => (place, thick, thick))]);

    /// <summary>
    /// The flat side faces away from a place in the middle of the chest, so this suits only strips
    /// that lie around the upper body.
    /// </summary>
    private static void Ribbon(ShapeBuilder shape, string cloth, float wide, params Vector3[] places) =>
        shape.Strand(6, Rgb(cloth), static place => place - new Vector3(0, 1.24f, 0), [.. places.Select(place => (place, wide, 0.01f))]);
}
