/*
 * Adds the hair to the shape of a head whose skull is already there. Hair lays a rounded cap
 * around s_crown and then, depending on the cut, adds locks, curls, buns, a tail or a plait. Most
 * locks go through Lock, which bends them around s_crown; parts that hang freely are built
 * directly as strands or limbs. The shape keeps its current bones between calls, so parts that lie
 * on the head come before those that tie the shape to other bones. Curled and Combed give the
 * pattern that shades the cap and varies its thickness.
 */
using Tiv.Content.Models;
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Figures;

/// <summary>Makes hair from a cap and locks that lie on it.</summary>
internal static partial class Heads
{
    /// <summary>The middle of the hair.</summary>
    private static readonly Vector3 s_crown = new(0, 1.755f, -0.025f);

    /// <summary>
    /// Expects the shape to be tied to the head bone, as Skull leaves it. Make skips this method
    /// for HairCut.None.
    /// </summary>
    private static void Hair(Human human, Face face)
    {
        ShapeBuilder shape = human.Shape;
        Vector3 hair = Rgb(face.Hair);
        Vector3 dark = hair * 0.86f;
        // The small addition gives even black hair a highlight, and the limit keeps bright hair
        // from going above 1.
        Vector3 light = Vector3.Min(hair * 1.1f + new Vector3(0.02f), Vector3.One);
        // Blends by how far the surface faces up and by the strand pattern. Facing up on a strand
        // gives 0.45 + 0.5 + 0.2 = 1.15, cut to 1 and fully light; facing down between two strands
        // gives -0.25, cut to 0 and fully dark.
        Vector3 Shine(Vector3 place, Vector3 normal, Vector3 color) =>
            Vector3.Lerp(dark, light, Math.Clamp(0.45f + 0.5f * normal.Y + 0.2f * Wave(place - s_crown), 0, 1));

        // Curled measures distances on a sphere of radius 1 and so needs a unit vector; Combed
        // uses angles, for which the length doesn't matter.
        float Wave(Vector3 direction) => face.Cut == HairCut.Curls ? Curled(Unit(direction)) : Combed(direction, face.Cut);
        // Scales the radius of the cap by direction. Straight ahead the factor falls to 0.72, so
        // the cap reaches about 0.167 from its middle and sinks behind the face; towards the top
        // and back it stays near 1.02, outside the skull.
        float Thick(Vector3 direction) =>
            Noise.Mix(1.02f + (face.Cut == HairCut.Curls ? 0.09f : 0.02f) * Wave(direction), 0.72f,
                Noise.Step(0.45f, 0.72f, direction.Z - direction.Y * 0.55f));
        int fine = face.Cut is HairCut.Buns or HairCut.Tail or HairCut.Plait or HairCut.Curls ? 3 : 2; // locks lie all over the others
        shape.Ball(s_crown, new Vector3(0.232f, 0.222f, 0.232f), fine, _ => dark, Thick, 80, Shine);
        // Shared by Lock and Temples, so that neighbouring locks get different tints. An extra
        // lock early in a cut shifts the tints of those after it.
        int locks = 0;
        switch (face.Cut)
        {
            case HairCut.Fringe:
                UnderHood();
                break;
            case HairCut.Short:
                // Sweeps the tips aside and flattens the arc: the outermost locks hang 0.03 lower
                // through it instead of 0.099.
                Fringe(0.022f, 0.3f);
                Sideburns();
                Nape(HairCut.Short);
                Spikes();
                break;
            case HairCut.Parted:
                Parting();
                Sideburns();
                Nape(HairCut.Short);
                break;
            case HairCut.Bob:
                Fringe();
                Nape(HairCut.Bob);
                break;
            case HairCut.Curls:
                CurlsAroundFace();
                break;
            case HairCut.Long:
                Fringe();
                Temples();
                Strands(human, face);
                break;
            case HairCut.Buns:
                TiedBack();
                Human.Sides((side, _) => shape.Ball(new Vector3(side * 0.17f, 1.93f, -0.1f), new Vector3(0.11f), 2, _ => dark,
                    direction => 1 + 0.04f * MathF.Sin(direction.Y * 14), 80, Shine));
                break;
            case HairCut.Tail:
                TiedBack();
                // Must come after TiedBack, whose locks belong to the head alone, and before the
                // limb, which is to bend from the head to the hair bone.
                human.Along(0.12f, "Bip01 Head", "Hair01");
                // The numbers come in threes: place along the tail, then two half widths. It
                // narrows at the tie, swells to 0.085 at about a third and ends in a point.
                shape.Limb(8, new Vector3(0, 1.86f, -0.2f), new Vector3(0.02f, 1.2f, -0.36f), face.Hair, 80, 2,
                    0, 0.05f, 0.05f, 0.12f, 0.04f, 0.04f, 0.35f, 0.085f, 0.075f, 0.8f, 0.06f, 0.055f, 1, 0.006f, 0.006f);
                break;
            case HairCut.Plait:
                TiedBack();
                Plait(human, hair);
                break;
        }

        void Lock(Vector3 root, Vector3 tip, float width, float thick, float bulge) =>
            Heads.Lock(shape, hair * Tint(locks++), root, tip, width, thick, bulge);

        // aside: how far all tips are swept to one side; round: how much longer the outer locks are
        void Fringe(float aside = 0, float round = 1)
        {
            for (int i = -3; i <= 3; i++)
            {
                float x = i * 0.052f;
                bool broad = i % 2 == 0;
                // Even locks are broad and hang 0.02 lower than the narrow ones between them. With
                // round 1 the middle tip is at 1.782 and the outermost at 1.802 - 0.099 = 1.703.
                Vector3 tip = OnFace(x * 1.12f + aside, (broad ? 1.782f : 1.802f) - 0.011f * i * i * round, 0.022f);
                Lock(new Vector3(x * 0.45f, 1.957f, 0.03f), tip, broad ? 0.047f : 0.037f, 0.026f, 0.016f);
            }
        }

        void UnderHood()
        {
            for (int i = -3; i <= 3; i++)
            {
                bool broad = i % 2 == 0;
                Vector3 tip = OnFace(i * 0.051f, (broad ? 1.782f : 1.802f) - 0.011f * i * i, 0.014f);
                // Roots farther forward and lower than in Fringe, and a smaller bulge, keep these
                // locks flat.
                Lock(new Vector3(i * 0.042f, 1.88f, 0.1f), tip, broad ? 0.047f : 0.037f, 0.026f, 0.004f);
            }
        }

        // combed from a parting over one eye; the farther away from it, the longer the locks
        void Parting()
        {
            for (int i = -3; i <= 3; i++)
            {
                // The roots run from front to back as i grows, at 0.205 from the middle of the
                // hair, which is just inside the cap.
                Vector3 root = Unit(new Vector3(-0.07f + 0.012f * i, 0.2f, 0.045f - 0.045f * i)) * 0.205f;
                // The arc of the tips is highest near i = -1.4: the tip is at about 1.834 for i =
                // -1 and at 1.68 for i = 3.
                Lock(s_crown + root, OnFace(i * 0.057f, 1.835f - 0.008f * (i + 1.4f) * (i + 1.4f), 0.026f), 0.052f, 0.028f, 0.012f);
            }
        }

        void CurlsAroundFace()
        {
            for (int i = -6; i <= 6; i++)
            {
                (float sin, float cos) = MathF.SinCos(i * 0.32f);
                // The ring spans about 110 degrees to either side of the top and is open below,
                // where the chin is. The vector is nearly of length 1, so the factors below are
                // distances from s_crown.
                Vector3 way = Vector3.TransformNormal(new Vector3(0.86f * sin, 0.86f * cos, 0.5f), Turn(28, 0, 0));
                Vector3 color = hair * Tint(i);
                shape.Ball(s_crown + way * (i % 2 == 0 ? 0.222f : 0.232f), new Vector3(0.056f), 1, _ => color, crease: 80, paint: Shine);
            }
        }

        void TiedBack()
        {
            Fringe();
            Temples();
            Sideburns();
        }

        void Sideburns() => Human.Sides((side, _) =>
            Lock(new Vector3(side * 0.13f, 1.91f, 0.01f), new Vector3(side * 0.212f, 1.625f, 0.062f), 0.05f, 0.03f, 0.006f));

        // Hangs past the cheek, so outward is measured level from the axis of the head; measured
        // from s_crown it would tilt downwards near the tip.
        void Temples() => Human.Sides((side, _) => shape.Strand(6, hair * Tint(locks++),
            static place => place - s_crown with { Y = place.Y },
            [
                (new Vector3(side * 0.12f, 1.93f, 0.05f), 0.035f, 0.026f), (new Vector3(side * 0.205f, 1.83f, 0.095f), 0.045f, 0.034f),
                (new Vector3(side * 0.229f, 1.7f, 0.105f), 0.05f, 0.034f), (new Vector3(side * 0.222f, 1.56f, 0.11f), 0.038f, 0.028f),
                (new Vector3(side * 0.205f, 1.44f, 0.118f), 0.003f, 0.003f),
            ]));

        // the hair from ear to ear
        void Nape(HairCut cut)
        {
            for (int i = 0; i < 9; i++)
            {
                // Angles count from straight ahead, and the fifth lock is at 180, right behind. A
                // bob runs from 76 to 284 degrees in steps of 26, the shorter nape from 100 to 260
                // in steps of 20.
                float from = cut == HairCut.Bob ? 76 : 100;
                (float sin, float cos) = MathF.SinCos(Radians(from + i * (360 - 2 * from) / 8));
                (float wide, float low) = cut == HairCut.Bob ? (0.205f, 1.47f + i % 2 * 0.02f) : (0.245f, 1.6f - i % 2 * 0.04f);
                Lock(new Vector3(0.07f * sin, 1.93f, 0.07f * cos), new Vector3(wide * sin, low, wide * cos - 0.01f),
                    cut == HairCut.Bob ? 0.074f : 0.056f, 0.03f, cut == HairCut.Bob ? 0.016f : 0);
            }
        }

        // an upper layer of locks whose tips stand out, and three that stand up
        void Spikes()
        {
            foreach ((float side, float up, float far) in (ReadOnlySpan<(float, float, float)>)
            [
                (-62, 16, .3f), (70, 22, .305f), (-104, 12, .315f), (112, 16, .31f), (-146, 20, .305f), (152, 10, .31f), (180, 26, .3f),
                (-80, 66, .325f), (-35, 78, .34f), (-150, 58, .325f),
            ])
            {
                // A hat would be pierced by these tips, which reach 0.3 or more from the middle
                // while the cap ends near 0.23.
                if (!face.Covered)
                {
                    // Roots gather almost at the top. The negative bulge draws the middle inwards,
                    // so that the tip stands out.
                    Lock(s_crown + Way(side, 88) * 0.21f, s_crown + Way(side, up) * far, up > 50 ? 0.045f : 0.078f, 0.036f, -0.012f);
                }
            }
        }

        // a direction from the middle of the hair, in degrees: 0, 0 is straight ahead
        static Vector3 Way(float side, float up)
        {
            (float sin, float cos) = MathF.SinCos(Radians(side));
            (float high, float flat) = MathF.SinCos(Radians(up));
            return new Vector3(sin * flat, high, cos * flat);
        }
    }

    /// <summary>For a point on the head, -1 between two curls, 1 on a curl.</summary>
    private static float Curled(Vector3 direction)
    {
        // Spreads the curls evenly over a sphere: equal steps in height, each turned by the golden
        // angle from the last. The half step keeps them off the poles.
        const int Count = 60;
        // No two points on a unit sphere have a larger squared distance.
        float nearest = 4;
        for (int i = 0; i < Count; i++)
        {
            float up = 1 - 2 * (i + 0.5f) / Count;
            (float sin, float cos) = MathF.SinCos(i * 2.399963f);
            Vector3 curl = new(sin * MathF.Sqrt(1 - up * up), up, cos * MathF.Sqrt(1 - up * up));
            nearest = MathF.Min(nearest, Vector3.DistanceSquared(curl, direction));
        }
        // On a curl this gives 1; from a squared distance of 1/12 on it gives -1. Without the
        // lower limit the root of a negative number would be NaN.
        return 2 * MathF.Sqrt(MathF.Max(0, 1 - nearest * 12)) - 1;
    }

    private static void Plait(Human human, Vector3 hair)
    {
        const int Turns = 6;
        human.Along(0.1f, "Bip01 Spine1", "Bip01 Neck", "Bip01 Head");
        List<(Vector3, float, float)> rings = [];
        for (int i = 0; i <= Turns * 2; i++)
        {
            float at = i / (Turns * 2f);
            // Blending two blends gives a smooth curve from behind the head to the chest, drawn
            // towards the shoulder point without reaching it.
            Vector3 place = Vector3.Lerp(Vector3.Lerp(new(0.1f, 1.62f, -0.2f), new(0.25f, 1.45f, -0.05f), at),
                Vector3.Lerp(new(0.25f, 1.45f, -0.05f), new(0.11f, 1.1f, 0.235f), at), at);
            // Thin and thick rings alternate to form the knots, which shrink towards the end:
            // about 0.056 for the first thick ring, 0.043 for the last. The final ring closes the
            // tip.
            float thick = i == Turns * 2 ? 0.006f : (i % 2 == 0 ? 0.036f : 0.052f) * (1.1f - 0.3f * at);
            rings.Add((place + new Vector3(0, 0, 0.03f * MathF.Sin(at * MathF.PI)), thick, thick * 0.85f));
        }
        human.Shape.Strand(8, hair, static place => place - new Vector3(0, place.Y, 0), rings);
        // Ties what follows to the head again, since the plait was spread over spine, neck and
        // head.
        human.On("Bip01 Head");
    }

    /// <summary>Each lock is a little lighter or darker than its neighbours.</summary>
    private static float Tint(int number) => 1 + 0.06f * (Noise.Hash(number, 3, 5) * 2 - 1);

    /// <summary>A lock of hair that bends around the head.</summary>
    /// <param name="bulge">How far its middle stands out.</param>
    internal static void Lock(ShapeBuilder shape, Vector3 color, Vector3 root, Vector3 tip, float width, float thick, float bulge)
    {
        shape.Strand(6, color, static place => place - s_crown,
            [At(0, 0.8f), At(0.28f, 1.05f), At(0.54f, 1.1f), At(0.79f, 0.66f), At(1, 0.04f)]);

        (Vector3, float, float) At(float share, float size)
        {
            // Direction and distance are blended separately, because a straight line from root to
            // tip would cut through the head. Root and tip must not lie on opposite sides of
            // s_crown, or the direction could vanish on the way.
            Vector3 way = Vector3.Lerp(root - s_crown, tip - s_crown, share);
            // The bulge is 0 at both ends and full halfway; at 0.28 it is about 0.81 of the full
            // value.
            float far = Noise.Mix((root - s_crown).Length(), (tip - s_crown).Length(), share) + bulge * 4 * share * (1 - share);
            return (s_crown + Unit(way) * far, width * size, thick * size);
        }
    }

    /// <summary>
    /// For a point on the head, how the strands of hair run there towards the place where they are tied: -1 between two
    /// strands, 1 on a strand.
    /// </summary>
    private static float Combed(Vector3 from, HairCut cut)
    {
        // The tail and bun directions are the places where Hair puts them, minus s_crown. Move
        // both together, or the strands will run to the wrong spot.
        Vector3 tied = Vector3.Normalize(cut switch
        {
            HairCut.Tail => new Vector3(0, 0.105f, -0.175f),
            HairCut.Buns => new Vector3(from.X < 0 ? -0.17f : 0.17f, 0.175f, -0.075f),
            _ => Vector3.UnitY,
        });
        Vector3 ahead = Vector3.Normalize(Vector3.Cross(Vector3.UnitX, tied));
        // The angle around the tie, times 11, gives eleven strands. A whole number is needed for
        // the pattern to meet itself without a seam.
        return MathF.Sin(MathF.Atan2(Vector3.Dot(from, Vector3.Cross(tied, ahead)), Vector3.Dot(from, ahead)) * 11);
    }

    private static void Strands(Human human, Face face)
    {
        (int head, int swings) = (Human.Body["Bip01 Head"], Human.Body["Hair01"]);
        // Above 1.7 the hair follows the head, below 1.4 the swinging bone, and at 1.55 both
        // equally.
        human.Shape.Bones = point => new BoneWeight(swings, head, Noise.Step(1.7f, 1.4f, point.Y)); // it lies on the head and hangs below
        for (int i = 0; i < 9; i++)
        {
            (float sin, float cos) = MathF.SinCos(Radians(94 + i * 21.5f));
            // The two outer strands end at 1.3. Behind, the middle one ends at 1.02 and its
            // neighbours at 1.095, for an uneven edge.
            float end = i is 0 or 8 ? 1.3f : 1.02f + 0.05f * (i % 2) + 0.025f * MathF.Abs(i - 4); // on the shoulders, or behind them
            // Above s_crown outward points away from it; below, the direction stays level, so the
            // hanging part doesn't tilt.
            human.Shape.Strand(6, Rgb(face.Hair) * Tint(i), static place => place - s_crown with { Y = MathF.Min(place.Y, s_crown.Y) },
            [
                (new Vector3(0.07f * sin, 1.95f, 0.07f * cos - 0.02f), 0.03f, 0.026f),
                (new Vector3(0.19f * sin, 1.87f, 0.19f * cos - 0.025f), 0.062f, 0.036f),
                (new Vector3(0.228f * sin, 1.72f, 0.228f * cos - 0.03f), 0.08f, 0.042f),
                (new Vector3(0.238f * sin, 1.45f, 0.238f * cos - 0.05f), 0.088f, 0.05f),
                (new Vector3(0.245f * sin, Noise.Mix(1.45f, end, 0.65f), 0.245f * cos - 0.08f), 0.072f, 0.042f),
                (new Vector3(0.24f * sin, end, 0.24f * cos - 0.1f), 0.006f, 0.006f),
            ]);
        }
        // Replaces the bone rule set above, so that shapes added later don't swing with the hair.
        human.On("Bip01 Head");
    }
}
