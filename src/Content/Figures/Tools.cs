/*
 * Makes one mesh for each thing held in a hand. Most methods pass a drawing function to Make,
 * which binds it to the right hand's bone and gives it the position of the fist; long things on
 * poles go through Weapons.Staff instead. InLeft switches the builder to the left hand's bone, and
 * what it draws is placed around s_left. Gloss, Glow and Jitter stay set on the builder for all
 * that is drawn next, so each drawing that uses them sets them back to 0.
 */
using Tiv.Content.Models;
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Figures;

/// <summary>Makes what people of the river hold in their hands, mostly because of their work.</summary>
internal static class Tools
{
    private const string Wood = "a8713f";
    private const string Paper = "f3ead8";
    private const string Brass = "e0b04a";
    private const string Steel = "b9c3d4";
    private const string Feather = "c8553c";

    /// <summary>The length of a pole below the hand, so that it stands on the ground.</summary>
    private const float Pole = 1.32f;

    /// <summary>Where the left hand holds things.</summary>
    private static readonly Vector3 s_left = Human.At("Bip01 Prop2");

    /// <summary>A lantern on a pole.</summary>
    public static MeshData LongLantern(string name) => Weapons.Staff(name, "8a6a44", Lantern, Pole);

    public static void Lantern(ShapeBuilder shape, Vector3 end, Vector3 up)
    {
        const string Iron = "4a3d44";
        // The offset is along fixed axes and not along the pole, so the lantern hangs upright in
        // front of the pole even if that leans.
        Vector3 light = end + new Vector3(0.02f, 0.02f, 0.27f);
        shape.Limb(5, end - up * 0.02f, light + new Vector3(0, 0.24f, 0), Iron, 40, 2, 0, .02f, .02f, 1, .016f, .016f);
        shape.Glow = 1;
        shape.Limb(6, light - new Vector3(0, 0.13f, 0), light + new Vector3(0, 0.1f, 0), "ffbf5a", 30, 2,
            0, .085f, .085f, .2f, .11f, .11f, .8f, .1f, .1f, 1, .06f, .06f);
        shape.Glow = 0;
        // The lid starts at .08, below the top of the glowing body at .1, and is wider than it, so
        // no gap shows. The foot below overlaps the body's lower end in the same way.
        shape.Limb(6, light + new Vector3(0, 0.08f, 0), light + new Vector3(0, 0.23f, 0), Iron, 30, 2, 0, .145f, .145f, 1, .02f, .02f);
        shape.Limb(6, light - new Vector3(0, 0.155f, 0), light - new Vector3(0, 0.12f, 0), Iron, 30, 2, 0, .08f, .08f, 1, .105f, .105f);
    }

    /// <summary>A ring as large as a plate, with keys.</summary>
    public static MeshData Keys(string name) => Make(name, static (shape, fist) =>
    {
        const float Radius = 0.115f;
        shape.Gloss = 0.8f;
        // The centre is one radius below the fist, so the top of the ring passes through the hand.
        Vector3 middle = fist - new Vector3(0, Radius, 0);
        // Fifteen points at steps of a fourteenth of a turn: the last falls on the first and
        // closes the ring.
        Attire.Wire(shape, Brass, 0.012f, [.. Enumerable.Range(0, 15).Select(i => On(i * MathF.Tau / 14))]);
        for (int key = 0; key < 5; key++)
        {
            // The keys hang at 216, 243, 270, 297 and 324 degrees, evenly about the lowest point
            // at 270.
            Vector3 top = On(Radians(216 + key * 27));
            // The ends spread out from -.044 to .044, and every other key is .02 longer, so that
            // they can be told apart.
            Vector3 end = top + new Vector3((key - 2) * 0.022f, -0.13f - 0.02f * (key % 2), 0);
            string metal = key % 2 == 0 ? Steel : Brass;
            shape.Limb(6, top, end, metal, 40, 2, 0, .022f, .009f, .12f, .024f, .009f, .26f, .009f, .009f, 1, .009f, .009f);
            shape.Box(end + new Vector3(0.017f, 0.016f, 0), new Vector3(0.018f, 0.015f, 0.006f), metal);
        }
        shape.Gloss = 0;

        Vector3 On(float turn) => middle + new Vector3(MathF.Cos(turn), MathF.Sin(turn), 0) * Radius;
    });

    /// <summary>A large wooden spoon.</summary>
    public static MeshData Spoon(string name) => Make(name, static (shape, fist) =>
    {
        shape.Limb(7, fist - Weapons.Forward * 0.13f, fist + Weapons.Forward * 0.3f, Wood, 60, 2,
            0, .02f, .02f, .1f, .026f, .026f, 1, .022f, .022f);
        shape.Ball(fist + Weapons.Forward * 0.37f, new Vector3(0.075f, 0.03f, 0.1f), 2, "b9824c");
        // The darker ball reaches down to -.038 and the bowl only to -.03, so the dark colour
        // comes through on the underside alone. The ladle's two balls work likewise.
        shape.Ball(fist + Weapons.Forward * 0.37f + new Vector3(0, -0.018f, 0), new Vector3(0.056f, 0.02f, 0.078f), 2, "8a5a34");
    });

    /// <summary>A soup ladle.</summary>
    public static MeshData Ladle(string name) => Make(name, static (shape, fist) =>
    {
        Vector3 way = Weapons.Forward, bowl = fist + way * 0.42f;
        shape.Gloss = 0.8f;
        shape.Limb(7, fist - way * 0.16f, bowl, Steel, 60, 2, 0, .02f, .02f, .6f, .016f, .016f, 1, .02f, .02f);
        shape.Ball(bowl + new Vector3(0, 0.01f, 0.06f), new Vector3(0.1f, 0.06f, 0.1f), 2, Steel);
        // Set back before the dark inside is drawn, so that only the metal shines.
        shape.Gloss = 0;
        shape.Ball(bowl + new Vector3(0, -0.016f, 0.06f), new Vector3(0.082f, 0.042f, 0.082f), 2, "59606e");
    });

    /// <summary>A board with a list on it, in the left hand, and a quill in the right one.</summary>
    public static MeshData List(string name) => Make(name, static (shape, fist) =>
    {
        // a feather with a notch, because a smooth one looks like a blade; it is broad both from the front and from the side
        Vector3 along = Weapons.Forward, wide = Unit(Vector3.Cross(along, new Vector3(0.7f, 0.7f, 0))), flat = Vector3.Cross(along, wide);
        // Bends the feather by the square of the distance from the fist: nothing at the hand, .096
        // at .4.
        Ring Cut(float at, float half, string color) => new(fist + along * at + flat * (0.6f * at * at), wide, flat, half, 0.007f, Rgb(color));
        // The notch is the sudden step from a half width of .054 at .24 to .036 at .25. Moving
        // these two cuts apart would turn it into a gentle taper.
        shape.Tube(6,
            [Cut(-.12f, .002f, "3a3044"), Cut(-.09f, .008f, Paper), Cut(.09f, .008f, Paper), Cut(.12f, .034f, Feather),
                Cut(.24f, .054f, Feather), Cut(.25f, .036f, Feather), Cut(.34f, .044f, Feather), Cut(.4f, .026f, Feather),
                Cut(.43f, .004f, Feather)], 60);
        InLeft(shape, () =>
        {
            // Box takes half sizes, so the layers can be checked by adding: the board's top is at
            // .05 + .012 = .062, the paper reaches from .060 to .068, and the writing stands out
            // .002 above it.
            shape.Box(s_left + new Vector3(0.02f, 0.05f, 0.05f), new Vector3(0.1f, 0.012f, 0.15f), "8a5a3a", 0.006f);
            shape.Box(s_left + new Vector3(0.02f, 0.064f, 0.045f), new Vector3(0.085f, 0.004f, 0.13f), Paper);
            shape.Box(s_left + new Vector3(0.02f, 0.07f, -0.085f), new Vector3(0.035f, 0.01f, 0.014f), Brass, 0.004f);
            for (int line = 0; line < 5; line++)
            {
                // Odd lines are shorter by as much as they are shifted, so one margin is straight
                // and the other ragged: even lines run from -.045 to .075, odd ones from -.045 to
                // .051.
                shape.Box(s_left + new Vector3(0.015f - line % 2 * 0.012f, 0.068f, 0.13f - line * 0.04f),
                    new Vector3(0.06f - line % 2 * 0.012f, 0.002f, 0.006f), "6a5a66");
            }
        });
    });

    /// <summary>A thick book under the left arm.</summary>
    public static MeshData Ledger(string name) => Make(name, static (shape, fist) => InLeft(shape, () =>
    {
        Vector3 middle = s_left + new Vector3(0.02f, 0.09f, 0.045f);
        shape.Box(middle, new Vector3(0.115f, 0.15f, 0.03f), Paper);
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            // The covers reach from .026 to .042 on either side, so they sink slightly into the
            // pages, which end at .03, and they stand out .01 beyond them at the edges.
            shape.Box(middle + new Vector3(0, 0, side * 0.034f), new Vector3(0.125f, 0.16f, 0.008f), "a8443a", 0.004f);
        }
        shape.Box(middle + new Vector3(-0.122f, 0, 0), new Vector3(0.008f, 0.16f, 0.04f), "8a342e", 0.004f);
        shape.Ball(middle + new Vector3(0, 0.03f, 0.043f), new Vector3(0.035f, 0.035f, 0.006f), 1, Brass);
    }));

    /// <summary>An abacus in the left hand.</summary>
    public static MeshData Abacus(string name) => Make(name, static (shape, fist) => InLeft(shape, () =>
    {
        string[] beads = ["c8503c", "4aa68d", "e0b04a", "5a7ac8"];
        Vector3 middle = s_left + new Vector3(0.03f, 0.12f, 0.05f);
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            // One loop makes all four bars: side moves this one along X and the next one along Y.
            shape.Box(middle + new Vector3(side * 0.15f, 0, 0), new Vector3(0.014f, 0.12f, 0.02f), Wood, 0.005f);
            shape.Box(middle + new Vector3(0, side * 0.11f, 0), new Vector3(0.16f, 0.014f, 0.02f), Wood, 0.005f);
        }
        for (int row = 0; row < 4; row++)
        {
            float y = 0.068f - row * 0.045f;
            shape.Limb(4, middle + new Vector3(-0.15f, y, 0), middle + new Vector3(0.15f, y, 0), Steel, 40, 2,
                0, .004f, .004f, 1, .004f, .004f);
            for (int bead = 0; bead < 5; bead++)
            {
                // The limit is 1, 3, 1, 3 for the four rows, so two or four beads stay at one end
                // and the rest are pushed .09 across. In row 0 they are at -.12, -.083, .044, .081
                // and .118. With a radius of .017 the last ends at .135, just short of the frame's
                // inner edge at .136.
                float x = -0.12f + bead * 0.037f + (bead > (row * 2 + 1) % 4 ? 0.09f : 0);
                shape.Ball(middle + new Vector3(x, y, 0), new Vector3(0.017f, 0.02f, 0.02f), 0, beads[row]);
            }
        }
    }));

    /// <summary>A broom that stands on its stick, to spare the bristles.</summary>
    public static MeshData Broom(string name) => Weapons.Staff(name, Wood, static (shape, end, up) =>
    {
        Vector3 from = end - up * 0.2f;
        // Roughens the bristles only; it is back at 0 before the smooth band is tied round them.
        shape.Jitter = 0.12f;
        shape.Limb(12, from, from + up * 0.4f, "d9b05c", 30, 2.6f, 0, .036f, .034f, .15f, .062f, .046f, .3f, .085f, .05f, 1, .17f, .07f);
        shape.Jitter = 0;
        shape.Limb(12, from + up * 0.07f, from + up * 0.12f, "a8443a", 40, 2.6f, 0, .07f, .052f, 1, .09f, .057f);
    }, Pole);

    /// <summary>A paddle that stands on its grip.</summary>
    public static MeshData Paddle(string name) => Weapons.Staff(name, "b98a55", static (shape, end, up) =>
        shape.Limb(10, end - up * 0.22f, end + up * 0.28f, "4fa0b4", 50, 2.4f,
            0, .03f, .03f, .2f, .085f, .024f, .6f, .108f, .02f, .92f, .09f, .018f, 1, .05f, .012f), Pole);

    /// <summary>A kettle with a dent, at its handle.</summary>
    public static MeshData Kettle(string name) => Make(name, static (shape, fist) =>
    {
        const string Copper = "c8784a";
        Vector3 middle = fist - new Vector3(0, 0.2f, 0);
        shape.Gloss = 0.7f;
        // The last function scales the radius by direction: one patch in front, on the side of
        // positive X, is pressed in to 0.9, which is the dent.
        shape.Ball(middle, new Vector3(0.125f, 0.105f, 0.125f), 2, _ => Rgb(Copper), static way => way.Z > 0.6f && way.X > 0 ? 0.9f : 1);
        shape.Limb(10, middle + new Vector3(0, 0.085f, 0), middle + new Vector3(0, 0.125f, 0), Tops.Darker(Copper), 40, 2,
            0, .07f, .07f, .6f, .06f, .06f, 1, .02f, .02f);
        shape.Strand(6, Rgb(Copper), static _ => Vector3.UnitY,
            [(middle + new Vector3(0, -0.02f, 0.1f), 0.034f, 0.034f), (middle + new Vector3(0, 0.03f, 0.17f), 0.025f, 0.025f),
                (middle + new Vector3(0, 0.1f, 0.21f), 0.019f, 0.019f)]);
        // Half an ellipse from front to back. Its top, at i = 4, is .2 above the middle and so
        // exactly in the fist; its ends at .115 are inside the body, whose radius is .125.
        Attire.Wire(shape, "5a4a4e", 0.013f, [.. Enumerable.Range(0, 9).Select(i =>
            middle + new Vector3(0, 0.2f * MathF.Sin(i * MathF.PI / 8), 0.115f * MathF.Cos(i * MathF.PI / 8)))]);
        shape.Gloss = 0;
    });

    /// <summary>A cut stone between the fingers.</summary>
    public static MeshData Gem(string name) => Make(name, static (shape, fist) =>
    {
        shape.Gloss = 0.9f;
        shape.Glow = 0.35f;
        // Moves the origin to just above the fist, so the heights of the stone count from its
        // lower point.
        shape.In(Matrix4x4.CreateTranslation(fist + new Vector3(0, 0.035f, 0)), () =>
            shape.Upright(8, "e0506a", 10, 0, .01f, .01f, 0, .075f, .068f, .068f, 0, .105f, .05f, .05f, 0, .107f, .01f, .01f, 0));
        (shape.Glow, shape.Gloss) = (0, 0);
    });

    /// <summary>A basket of apples on the left arm, and one apple in the right hand.</summary>
    public static MeshData Basket(string name) => Make(name, static (shape, fist) =>
    {
        shape.Ball(fist + new Vector3(0, 0.085f, 0), new Vector3(0.055f), 1, "c8413a");
        shape.Limb(4, fist + new Vector3(0, 0.13f, 0), fist + new Vector3(0.012f, 0.17f, 0), "5b3a2c", 60, 2,
            0, .006f, .006f, 1, .006f, .006f);
        // Must come after the apple in the right hand, because InLeft doesn't switch the bones
        // back.
        InLeft(shape, () => Apples(shape));
    });

    private static void Apples(ShapeBuilder shape)
    {
        const string Willow = "b9853f";
        Vector3 middle = s_left + new Vector3(0.02f, -0.2f, 0.02f);
        Ring Row(float y, float radius, float bright) => new(middle + new Vector3(0, y, 0), Vector3.UnitX, Vector3.UnitZ, radius * 1.2f,
            radius, Rgb(Willow) * bright);
        // Pairs of rows only .005 apart jump between light and dark, which gives sharp bands like
        // wickerwork. The last row turns inwards and slightly down to give the rim its thickness.
        shape.Tube(14, [Row(-.09f, .09f, .8f), Row(-.045f, .115f, 1), Row(-.04f, .113f, .84f), Row(0, .13f, 1), Row(.005f, .128f, .84f),
            Row(.045f, .142f, 1), Row(.06f, .145f, 1.1f), Row(.055f, .12f, .7f)], 50);
        // The arc peaks at .05 + .16 = .21 above the middle, which is .2 below the hand, so the
        // handle passes just over the hand's position.
        Attire.Wire(shape, Willow, 0.013f, [.. Enumerable.Range(0, 9).Select(i =>
            middle + new Vector3(0.155f * MathF.Cos(i * MathF.PI / 8), 0.05f + 0.16f * MathF.Sin(i * MathF.PI / 8), 0))]);
        for (int apple = 0; apple < 6; apple++)
        {
            (float sin, float cos) = MathF.SinCos(apple * MathF.Tau / 5);
            // Five apples lie in a ring, a fifth of a turn apart; the sixth goes to the centre and
            // .025 higher, on top of them.
            float aside = apple == 5 ? 0 : 0.085f;
            shape.Ball(middle + new Vector3(aside * cos, apple == 5 ? 0.095f : 0.07f, aside * sin * 0.8f), new Vector3(0.045f), 1,
                apple % 3 == 1 ? "d8b04a" : "c8413a");
        }
    }

    /// <summary>A closed umbrella that somebody has left behind.</summary>
    public static MeshData Umbrella(string name) => Make(name, static (shape, fist) =>
    {
        Vector3 up = Weapons.Forward;
        shape.Limb(10, fist + up * 0.1f, fist + up * 0.62f, "7a4a9a", 40, 2,
            0, .05f, .05f, .06f, .058f, .058f, .5f, .045f, .045f, .96f, .02f, .02f, 1, .008f, .008f);
        shape.Limb(10, fist + up * 0.2f, fist + up * 0.235f, Brass, 40, 2, 0, .057f, .057f, 1, .056f, .056f);
        shape.Limb(6, fist - up * 0.12f, fist + up * 0.7f, "5b3a2c", 60, 2, 0, .016f, .016f, .9f, .012f, .012f, 1, .006f, .006f);
        // A half circle of radius .05 that starts at the lower end of the stick and finishes .1
        // below it, which makes the crook.
        Attire.Wire(shape, Wood, 0.017f, [.. Enumerable.Range(0, 6).Select(i =>
            fist - up * (0.12f + 0.05f * MathF.Sin(i * MathF.PI / 5)) + new Vector3(0, 0.05f * (MathF.Cos(i * MathF.PI / 5) - 1), 0))]);
    });

    /// <summary>A cattail in the left hand.</summary>
    public static MeshData Cattail(string name) => Make(name, static (shape, fist) => InLeft(shape, () =>
    {
        // Upright instead of along Weapons.Forward. The brown head covers .42 to .62 of a stalk
        // that goes on to .72, so a thin tip is left above it.
        Vector3 way = Vector3.UnitY;
        shape.Limb(5, s_left - way * 0.3f, s_left + way * 0.72f, "8fae55", 60, 2, 0, .012f, .012f, 1, .007f, .007f);
        shape.Limb(8, s_left + way * 0.42f, s_left + way * 0.62f, "7a4a30", 60, 2,
            0, .012f, .012f, .12f, .034f, .034f, .88f, .034f, .034f, 1, .012f, .012f);
    }));

    /// <summary>A hammer.</summary>
    public static MeshData Hammer(string name) => Make(name, static (shape, fist) =>
    {
        Vector3 way = Weapons.Forward, head = fist + way * 0.3f;
        // The handle ends .02 past the middle of the head, which is .034 thick there, so its end
        // stays hidden.
        shape.Limb(7, fist - way * 0.12f, head + way * 0.02f, Wood, 60, 2, 0, .026f, .026f, 1, .022f, .022f);
        shape.Gloss = 0.8f;
        shape.Limb(8, head - new Vector3(0, 0.09f, 0), head + new Vector3(0, 0.1f, 0), "8a94a0", 35, 3,
            0, .04f, .04f, .3f, .044f, .044f, .35f, .034f, .034f, .6f, .034f, .034f, 1, .008f, .036f);
        shape.Gloss = 0;
    });

    /// <summary>
    /// Each call starts a new Human, so nothing set on the builder carries over from one thing to
    /// the next.
    /// </summary>
    private static MeshData Make(string name, Action<ShapeBuilder, Vector3> make)
    {
        Human human = new Human().On("Bip01 Prop1");
        make(human.Shape, Human.Fist);
        return human.Build(name);
    }

    /// <summary>
    /// Leaves the left hand's bone set when it returns, so anything for the right hand must be
    /// drawn before this call.
    /// </summary>
    private static void InLeft(ShapeBuilder shape, Action make)
    {
        shape.Bones = Human.Body.On("Bip01 Prop2");
        make();
    }
}
