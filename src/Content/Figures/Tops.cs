/*
 * Builds the mesh of a person's upper body as armour, coat, robe or shirt. Each public method
 * starts a new Human, lays rings around the trunk, adds details in front, lets Human.Sides run the
 * same steps for both arms, and ends with Build, so two garments share nothing. Within one garment
 * the ShapeBuilder keeps state: Gloss, Glow and the bones chosen through On or Bones hold for what
 * is added next. The order of calls therefore matters, and Gloss and Glow are set back to 0 after
 * use. Colours are hex text, which Rgb converts and Darker shades.
 */
using Tiv.Content.Models;
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Figures;

/// <summary>Makes the clothes that people wear above the belt, including arms and hands.</summary>
internal static class Tops
{
    private const string Gold = "e9b64c";

    /// <summary>A cuirass with a gem, three plates on each shoulder, and a cape.</summary>
    public static MeshData Plate(string name, string metal, string edge, string sleeve, string? cape, string gem = "e04a3a")
    {
        var human = new Human();
        ShapeBuilder shape = human.Shape;
        // The numbers come in fours: height, half the width, half the depth, and how far the ring
        // is shifted to the front. The sleeve cloth reaches up to 1.05 while the metal starts at
        // 1.02, so no gap shows below the cuirass.
        human.Trunk(sleeve, 60, .86f, .15f, .12f, 0, .96f, .15f, .118f, 0, 1.05f, .16f, .122f, 0);
        shape.Gloss = 0.75f;
        human.Trunk(metal, 38,
            1.02f, .165f, .13f, 0, 1.05f, .178f, .142f, .005f, 1.15f, .205f, .168f, .012f,
            1.25f, .235f, .182f, .016f, 1.33f, .232f, .168f, .006f, 1.385f, .17f, .13f, 0, 1.41f, .10f, .10f, 0);
        human.On("Bip01 Spine1");
        shape.Box(new Vector3(0, 1.235f, 0.19f), new Vector3(0.018f, 0.115f, 0.02f), edge, 0.008f);
        shape.Ball(new Vector3(0, 1.3f, 0.198f), new Vector3(0.05f, 0.05f, 0.022f), 2, edge);
        shape.Ball(new Vector3(0, 1.3f, 0.216f), new Vector3(0.027f, 0.027f, 0.016f), 1, gem);
        // This rim is wider than the metal it surrounds, .185 against .17 near height 1.38, and so
        // covers the place where the cuirass narrows towards the neck.
        shape.Upright(14, edge, 40, 1.375f, .185f, .148f, 0, 1.405f, .175f, .14f, 0, 1.42f, .13f, .12f, 0);
        Human.Sides((sign, side) =>
        {
            // The trunk leaves the gloss at 0.75, so it must be cleared before the cloth of the
            // arm. The 0 set before the hand also keeps the cape matt.
            shape.Gloss = 0;
            human.Arm(side, sleeve, sleeve, 1.08f);
            shape.Gloss = 0.75f;
            Shoulder(human, sign, side, metal, edge);
            human.Cuff(side, metal, .25f, .092f, .098f, .33f, .098f, .106f, .9f, .08f, .085f, .92f, .1f, .105f, 1.02f, .1f, .105f);
            shape.Gloss = 0;
            // There is no parameter for skin here, so the hand gets a fixed colour of its own.
            human.Hand(sign, side, "6b4634");
        });
        if (cape != null)
        {
            human.Cape(cape, Darker(cape), 0.98f);
        }
        return human.Build(name);
    }

    /// <summary>A coat with a collar, wide cuffs and a row of buttons.</summary>
    public static MeshData Coat(string name, string cloth, string trim, string skin, string? cape = null, bool fur = false)
    {
        var human = new Human();
        human.Trunk(cloth, 75,
            .88f, .17f, .14f, 0, .98f, .165f, .135f, 0, 1.1f, .178f, .146f, .006f,
            1.22f, .203f, .164f, .01f, 1.29f, .226f, .158f, .006f, 1.335f, .236f, .14f, .002f,
            1.38f, .225f, .116f, 0, 1.403f, .165f, .103f, -.004f, 1.428f, .083f, .083f, -.006f);
        Collar(human, trim, fur);
        for (int i = 0; i < 4; i++)
        {
            // The buttons sit at heights 1.02, 1.10, 1.18 and 1.26 and move forward from 0.15 to
            // 0.174, because the chest stands out further than the waist. The row lies 0.02 beside
            // the middle.
            Button(human.Shape, 1.02f + i * 0.08f, 0.15f + i * 0.008f, 0.02f);
        }
        Human.Sides((sign, side) =>
        {
            human.Arm(side, cloth, cloth, 1.02f);
            human.Cuff(side, trim, .68f, .062f, .066f, .7f, .076f, .08f, .98f, .08f, .085f, 1.02f, .07f, .075f);
            human.Hand(sign, side, skin);
        });
        if (cape != null)
        {
            human.Cape(cape, Darker(cape), 0.8f, 0.3f);
        }
        return human.Build(name);
    }

    /// <summary>The upper half of a robe, with a paper collar and very wide sleeves.</summary>
    public static MeshData Robe(string name, string cloth, string inside, string paper, string skin, string gem = "7ff0ff")
    {
        var human = new Human();
        human.Trunk(cloth, 60,
            .92f, .14f, .115f, 0, 1.0f, .128f, .108f, 0, 1.08f, .135f, .112f, 0, 1.18f, .163f, .142f, .012f,
            1.26f, .172f, .152f, .016f, 1.33f, .158f, .122f, .004f, 1.385f, .112f, .092f, 0);
        (int chest, int left, int right) = (Human.Body["Bip01 Spine1"], Human.Body["Bip01 L UpperArm"], Human.Body["Bip01 R UpperArm"]);
        // Up to 0.1 from the middle a point follows the chest alone. Further out the share of the
        // upper arm on that side grows to 0.28, reached at 0.26, so the edge gives way while the
        // neck stays in place.
        human.Shape.Bones = place => // the collar lies on the shoulders and is raised by them
            new BoneWeight(place.X < 0 ? left : right, chest, 0.28f * Noise.Step(0.1f, 0.26f, MathF.Abs(place.X)));
        human.Shape.Upright(16, paper, 45,
            1.445f, .105f, .10f, -.01f, 1.40f, .165f, .135f, -.008f,
            1.335f, .258f, .188f, -.004f, 1.285f, .29f, .208f, 0, 1.27f, .284f, .203f, 0);
        // Ends the blend set for the collar, so that the open front and the gem move with the
        // chest alone.
        human.On("Bip01 Spine1");
        Open(human.Shape, cloth,
            (1.44f, .078f, .06f), (1.4f, .13f, .082f), (1.335f, .186f, .072f), (1.285f, .209f, .048f), (1.26f, .204f, .03f));
        human.Shape.Glow = 0.5f;
        human.Shape.Ball(new Vector3(0, 1.275f, 0.215f), new Vector3(0.04f, 0.044f, 0.026f), 1, gem);
        human.Shape.Glow = 0;
        Human.Sides((sign, side) =>
        {
            human.Arm(side, cloth, skin, 0.9f);
            Sleeve(human, side, cloth,
                [(-.10f, .05f, .052f, 0), (.25f, .084f, .100f, .020f), (.6f, .104f, .160f, .070f), (1, .118f, .225f, .125f)]);
            // The hem starts at .97, before the cloth ends at 1, and is slightly wider (.120
            // against .118), which covers the seam.
            Sleeve(human, side, paper, [(.97f, .120f, .227f, .125f), (1.09f, .126f, .242f, .135f)]);
            // The shares fall from 1.09 to .7, which makes Sleeve treat this as the lining. It
            // fits within the hem (.122 against .126), and its last ring has no width, so the view
            // into the sleeve ends there.
            Sleeve(human, side, inside, [(1.09f, .122f, .236f, .135f), (.72f, .09f, .155f, .08f), (.7f, 0, 0, .08f)]);
            human.Hand(sign, side, skin);
        });
        return human.Build(name);
    }

    /// <summary>A shirt with a collar and rolled-up sleeves under an open vest with a belt.</summary>
    public static MeshData Shirt(string name, string cloth, string vest, string skin, float belly = 1)
    {
        var human = new Human();
        // The belly widens only the rings up to 1.1. Chest and shoulders keep their size, so
        // collar and arms fit at any value. The vest follows the same pattern with larger rings,
        // which keeps the shirt inside it.
        human.Trunk(cloth, 60,
            .92f, .17f * belly, .145f * belly, 0, .96f, .18f * belly, .16f * belly, .01f,
            1.1f, .19f * belly, .17f * belly, .012f, 1.22f, .205f, .168f, .01f, 1.31f, .2f, .15f, 0, 1.38f, .12f, .1f, 0);
        human.Trunk(vest, 75,
            .9f, .204f * belly, .186f * belly, .004f, .98f, .206f * belly, .19f * belly, .008f,
            1.1f, .207f * belly, .184f * belly, .01f, 1.2f, .215f, .18f, .008f, 1.29f, .23f, .164f, .004f,
            1.335f, .24f, .143f, 0, 1.38f, .227f, .12f, -.002f, 1.403f, .167f, .105f, -.004f, 1.428f, .088f, .088f, -.006f);
        // The first and last ring lie inside the vest (.2 against .204) and the two between them
        // outside, so the edges of the hem vanish in the cloth. The belt below is made in the same
        // way.
        human.Trunk(Darker(vest), 40,
            .885f, .2f * belly, .182f * belly, .004f, .89f, .212f * belly, .194f * belly, .004f,
            .925f, .213f * belly, .196f * belly, .005f, .93f, .2f * belly, .182f * belly, .006f);
        // Approximates how far the vest reaches forward at the buttons: 0.196 for a belly of 1,
        // 0.2518 for 1.3.
        float front = 0.01f + 0.186f * belly;
        // The lowest row goes 40 % of the way from front back to .19, because the bulge of the
        // belly fades out at this height: 0.1936 for a belly of 1, about 0.227 for 1.3. Its tiny
        // width lets the opening end in a point.
        Open(human.Shape, cloth, (1.42f, .088f, .07f), (1.36f, .126f, .07f), (1.3f, .158f, .064f), (1.22f, .187f, .04f),
            (1.15f, Noise.Mix(front, .19f, .4f), .006f));
        human.Shape.Gloss = 0.7f;
        Button(human.Shape, 1.125f, front);
        Button(human.Shape, 1.07f, front + 0.003f);
        human.Shape.Gloss = 0;
        human.Trunk("6b4230", 40,
            .96f, .205f * belly, .188f * belly, .008f, .965f, .219f * belly, .203f * belly, .008f,
            1.02f, .219f * belly, .201f * belly, .008f, 1.025f, .205f * belly, .186f * belly, .009f);
        // The buckle repeats the belt's own front, 0.008 + 0.203 * belly at height .965. Whoever
        // changes the belt must change this too, or the buckle floats or sinks in.
        human.Shape.Box(new Vector3(0, 0.992f, 0.008f + 0.203f * belly), new Vector3(0.042f, 0.036f, 0.014f), Gold, 0.01f);
        Collar(human, cloth);
        Human.Sides((sign, side) =>
        {
            human.Arm(side, cloth, skin, 1.05f);
            // Shares 0 to .24 of the forearm put the roll just below the elbow, where the cloth
            // ends and the bare arm begins.
            human.Cuff(side, cloth, 0, .074f, .078f, .04f, .084f, .088f, .2f, .084f, .088f, .24f, .074f, .078f);
            human.Hand(sign, side, skin);
        });
        return human.Build(name);
    }

    /// <summary>The cloth that is seen where a vest or a collar is open in front.</summary>
    /// <param name="rows">From the neck downwards: the height, how far it lies in front, and half the width.</param>
    private static void Open(ShapeBuilder shape, string cloth, params (float Height, float Ahead, float Wide)[] rows) =>
        shape.Tube(8, [.. rows.Select(row =>
            new Ring(new Vector3(0, row.Height, row.Ahead), Vector3.UnitX, Vector3.UnitZ, row.Wide, 0.016f, Rgb(cloth)))], 40);

    /// <summary>
    /// The limb narrows from .018 to .012 and stands out 0.013 from the given place, so ahead must
    /// be the surface of the cloth at that height.
    /// </summary>
    private static void Button(ShapeBuilder shape, float height, float ahead, float aside = 0) =>
        shape.Limb(8, new Vector3(aside, height, ahead), new Vector3(aside, height, ahead + 0.013f), Gold, 40, 2,
            0, .018f, .018f, 1, .012f, .012f);

    /// <summary>A collar that is folded down around the neck and open in front.</summary>
    /// <param name="fur">Makes it thick and closed.</param>
    private static void Collar(Human human, string color, bool fur = false)
    {
        const int Steps = 10;
        human.On("Bip01 Spine1");
        human.Shape.Upright(12, color, 60, 1.40f, .1f, .098f, -.008f, 1.462f, .092f, .09f, -.006f, 1.466f, .08f, .078f, -.006f);
        // The degrees left free on each side of the front middle: 14 leaves a gap between the
        // points, 2 almost none.
        float open = fur ? 2 : 14;
        List<(Vector3, float, float)> rings = [];
        for (int i = 0; i <= Steps; i++)
        {
            // At 0 the angle is 180 degrees, which puts the ring behind the neck at z -0.124. At
            // 1, with 14 degrees open, it is 346 degrees, which gives x -0.031 and z 0.108.
            float side = 2f * i / Steps - 1; // from one point of the collar behind the neck to the other
            (float sin, float cos) = MathF.SinCos(Radians(180 + side * (180 - open)));
            float front = Noise.Step(0.55f, 0.95f, MathF.Abs(side));
            // Only the first and last ring exceed 0.99, since their neighbours are at 0.8. There a
            // cloth collar shrinks to about 0.016 and so gets its points; fur keeps one width all
            // round.
            float wide = fur ? 0.052f : Noise.Mix(0.034f, 0.046f, front) * (MathF.Abs(side) > 0.99f ? 0.35f : 1);
            rings.Add((new Vector3(0.128f * sin, 1.428f - 0.014f * front - (fur ? 0.012f : 0), 0.118f * cos - 0.006f), wide,
                fur ? 0.036f : 0.013f));
        }
        // Replacing the height by a fixed 0.105 gives a vector that points away from the neck and
        // upwards, whatever the height of the ring.
        human.Shape.Strand(8, Rgb(color), static place => new Vector3(place.X, 0.105f, place.Z), rings);
    }

    /// <summary>
    /// Keeps 68 % of each channel, cut down to a whole number, and returns hex text again, because
    /// the other methods take colours in that form. For example, 4aa68d (74, 166, 141) becomes
    /// 32705f (50, 112, 95).
    /// </summary>
    internal static string Darker(string color)
    {
        Vector3 dark = Rgb(color) * 0.68f * 255;
        return FormattableString.Invariant($"{(int)dark.X:x2}{(int)dark.Y:x2}{(int)dark.Z:x2}");
    }

    /// <summary>Three plates on a shoulder. The upper one hardly moves; the other two move with the arm.</summary>
    private static void Shoulder(Human human, int sign, string side, string metal, string edge)
    {
        Vector3 shoulder = Human.At($"Bip01 {side} UpperArm");
        Vector3 elbow = Human.At($"Bip01 {side} Forearm");
        human.On($"Bip01 {side} UpperArm");
        human.Shape.Limb(12, Vector3.Lerp(shoulder, elbow, 0.3f), Vector3.Lerp(shoulder, elbow, 0.72f), metal, 36, 2,
            0, .1f, .1f, .8f, .108f, .112f, .81f, .116f, .12f, 1, .112f, .116f);
        // This plate covers .05 to .5 of the upper arm and the one before starts at .3. Being
        // wider, it lies over the other like a tile. The jump in width between .8 and .81 forms a
        // raised lip.
        human.Shape.Limb(12, Vector3.Lerp(shoulder, elbow, 0.05f), Vector3.Lerp(shoulder, elbow, 0.5f), Darker(metal), 36, 2,
            0, .11f, .11f, .8f, .12f, .124f, .81f, .128f, .132f, 1, .124f, .128f);
        human.On($"Bip01 {side} Clavicle");
        Ring Flat(float y, float wide, string color) =>
            new(new Vector3(0, y, 0), Vector3.UnitX, Vector3.UnitZ, 0.172f * wide, 0.179f * wide, Rgb(color));
        // The rings are laid around the origin, so the turn has to come before the shift to the
        // shoulder; otherwise the plate would swing away from the joint. The sign mirrors tilt and
        // offset for the other side.
        human.Shape.In(Turn(0, 0, -sign * 22) * Matrix4x4.CreateTranslation(shoulder + new Vector3(sign * 0.02f, 0.065f, 0)), () =>
            human.Shape.Tube(12,
                [Flat(.085f, .18f, metal), Flat(.07f, .6f, metal), Flat(.02f, .95f, metal),
                    Flat(-.03f, 1.06f, metal), Flat(-.034f, 1.1f, edge), Flat(-.055f, 1.08f, edge)],
                36));
    }

    /// <summary>
    /// A sleeve that is open at both ends. If the last ring lies nearer to the elbow than the one before, it forms the
    /// dark inside of the sleeve.
    /// </summary>
    /// <param name="rings">For each ring: its place along the forearm, half its width, half its depth, and how far it hangs down.</param>
    private static void Sleeve(Human human, string side, string color, (float Share, float Width, float Depth, float Drop)[] rings)
    {
        human.On($"Bip01 {side} Forearm");
        Vector3 elbow = Human.At($"Bip01 {side} Forearm");
        Vector3 wrist = Human.At($"Bip01 {side} Hand");
        Vector3 along = Unit(wrist - elbow);
        // Removes from the z axis the part that runs along the forearm, which leaves a direction
        // square to it. A forearm parallel to the z axis would leave nothing to work with.
        Vector3 z = Unit(Vector3.UnitZ - along * along.Z);
        bool inside = rings[^1].Share < rings[0].Share;
        // Select also hands over the index of each ring, on which the shade of the lining depends.
        human.Shape.Tube(14, [.. rings.Select(Ring)], 45, closed: false);

        Ring Ring((float Share, float Width, float Depth, float Drop) ring, int at)
        {
            Vector3 middle = Vector3.Lerp(elbow, wrist, ring.Share) - z * ring.Drop;
            // An outer sleeve keeps its colour. The lining has 0.9 of it at the rim, its first
            // ring, and 0.6 further in, which looks like depth.
            float bright = !inside ? 1 : at > 0 ? 0.6f : 0.9f;
            return new Ring(middle, Vector3.Cross(z, along), z, ring.Width, ring.Depth, Rgb(color) * bright);
        }
    }
}
