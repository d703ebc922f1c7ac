/*
 * Dresses up a frog and a snail as residents of the tower. The frog is a complete MakeFrog with
 * finery added, while the landlord takes the bare SnailBody and builds a house of five floors
 * where the thimble would be. Additions use the coordinates of the base model, so spectacles, tie
 * and hat depend on where MakeFrog and SnailBody put the eyes, the throat and the head. Gloss and
 * Glow are switched on for single parts and cleared afterwards, because the builder keeps them.
 */
using Tiv.Content.Models;

namespace Tiv.Content.Figures;

/// <summary>Makes the creatures that live at the top of the tower.</summary>
internal static partial class Creatures
{
    /// <summary>A frog dressed for a visit: with spectacles, a bow tie, and a quill at its head.</summary>
    private static void MakeFrogUpstairs(ShapeBuilder shape)
    {
        const string Brass = "e0b04a", Silk = "c8373b";
        MakeFrog(shape, "5f8f86", "efe6c4", "ffcf7a");
        shape.Gloss = 0.7f;
        Pair(side =>
        {
            // A corner of a rim with fourteen sides, centred almost on the frog's eye. Corner 14
            // falls on corner 0 again, so the loop closes the rim without a special case. Z = 0.5
            // keeps it in front of the eye, which reaches to about 0.41.
            Vector3 Rim(int i) =>
                new(side * 0.25f + 0.17f * MathF.Cos(i * MathF.Tau / 14), 0.84f + 0.17f * MathF.Sin(i * MathF.Tau / 14), 0.5f);
            for (int i = 0; i < 14; i++)
            {
                shape.Limb(5, Rim(i), Rim(i + 1), Brass, 30, 1, 0, .022f, .022f, 1, .022f, .022f);
            }
            shape.Limb(5, new Vector3(side * 0.42f, 0.86f, 0.5f), new Vector3(side * 0.43f, 0.78f, 0.05f), Brass, 30, 2,
                0, .018f, .018f, 1, .018f, .018f);
        });
        // The rims come to within about 0.083 of the middle at this height, so ends at 0.09 sink
        // into them and leave no gap.
        shape.Limb(5, new Vector3(-0.09f, 0.87f, 0.5f), new Vector3(0.09f, 0.87f, 0.5f), Brass, 30, 2, 0, .018f, .018f, 1, .018f, .018f);
        shape.Gloss = 0;
        // On the throat's bone, so the tie moves with the throat and does not vanish into it.
        On(shape, s_frog.On("Throat"), () =>
        {
            shape.Ball(new Vector3(0, 0.42f, 0.66f), new Vector3(0.05f), 1, Tops.Darker(Silk));
            Pair(side => shape.Limb(6, new Vector3(0, 0.42f, 0.65f), new Vector3(side * 0.24f, 0.42f, 0.62f), Silk, 30, 2,
                0, .03f, .03f, 1, .12f, .04f));
        });
        // Made outside On, so it follows the default chain of bones. It is a thin shaft that
        // spreads to 0.09 by 0.02 at 0.6 of its length, which gives the flat vane.
        shape.Limb(5, new Vector3(0.38f, 0.72f, 0.18f), new Vector3(0.56f, 1.3f, -0.22f), "f6efe2", 40, 3,
            0, .014f, .014f, .35f, .02f, .02f, .6f, .09f, .02f, 1, .01f, .01f);
    }

    /// <summary>A snail whose shell is a tower that it lets to others: with lit windows and a leaking roof.</summary>
    private static void MakeLandlord(ShapeBuilder shape)
    {
        const string Brick = "a8988c", Dark = "8a7c74", Brass = "e0b04a";
        SnailBody(shape);
        for (int floor = 0; floor < 5; floor++)
        {
            // The floors start at 0.14, 0.27, 0.40, 0.53 and 0.66 and narrow from 0.33 to 0.258. A
            // wall is 0.125 high on a step of 0.13; the ledge made next, from 0.115 to 0.135,
            // hides the gap.
            float high = 0.14f + floor * 0.13f, round = 0.33f - floor * 0.018f;
            shape.Upright(12, floor % 2 == 0 ? Brick : Dark, 25,
                high, round, round, -.08f, high + 0.125f, round - 0.012f, round - 0.012f, -.08f);
            shape.Upright(12, "6d5f5a", 25,
                high + 0.115f, round + 0.012f, round + 0.012f, -.08f, high + 0.135f, round + 0.01f, round + 0.01f, -.08f);
            for (int i = 0; i < 6; i++)
            {
                (float sin, float cos) = MathF.SinCos((i + floor % 2 * 0.5f) * MathF.Tau / 6);
                // Dark when the sum of window and floor divides by four, which gives 8 of the 30.
                // The colour below uses the same test; change both together, or a dark pane will
                // glow.
                shape.Glow = (i + floor) % 4 == 0 ? 0 : 1; // some of the windows are dark
                shape.Ball(new Vector3(round * sin, high + 0.06f, round * cos - 0.08f),
                    new Vector3(0.036f, 0.045f, 0.036f), 1, (i + floor) % 4 == 0 ? "3a3440" : "ffd27a");
                shape.Glow = 0;
            }
        }
        shape.Upright(12, "b04a3c", 25, .78f, .33f, .33f, -.08f, .82f, .3f, .3f, -.08f, 1.02f, .13f, .13f, -.08f, 1.03f, .1f, .1f, -.08f);
        shape.Ball(new Vector3(0.02f, 1.02f, -0.06f), new Vector3(0.1f, 0.03f, 0.1f), 1, "3a3440"); // the remains of the roof
        shape.Limb(6, new Vector3(-0.2f, 0.9f, -0.14f), new Vector3(-0.22f, 1.12f, -0.16f), Dark, 30, 2, 0, .045f, .045f, 1, .05f, .05f);
        shape.Gloss = 0.8f;
        for (int i = 0; i < 9; i++) // a ring of keys round the neck
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / 9);
            shape.Ball(new Vector3(0.155f * sin, 0.2f + 0.13f * cos, 0.36f), new Vector3(0.022f), 1, Brass);
        }
        shape.Gloss = 0;
        // The brim lies at 0.56, the height that the tops of the eyes reach, so the hat rests on
        // the eyes well above the head.
        shape.Upright(12, "2f2a36", 25, .56f, .1f, .1f, .5f, .575f, .1f, .1f, .5f, .58f, .065f, .065f, .5f, .72f, .07f, .07f, .5f); // a hat
        shape.Upright(12, "b04a3c", 25, .585f, .069f, .069f, .5f, .61f, .07f, .07f, .5f);
    }
}
