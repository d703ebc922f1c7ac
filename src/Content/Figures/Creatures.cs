/*
 * Holds the table of creatures and turns an entry into a finished model. Make looks up the kind,
 * lets Shape run its maker on a fresh ShapeBuilder, bakes the light, and then enlarges the mesh,
 * the skeleton and the poses by the same factor. The makers share the small helpers On, Pair,
 * Side, Eyes and Arm, and several also serve as a base for richer creatures. They work through the
 * state of the builder: Bones, Gloss, Glow and Jitter apply to the parts added after they are set,
 * so parts cannot be reordered freely.
 */
using Tiv.Content.Models;
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Figures;

/// <summary>Makes creatures that hop, swell and flap. All are modelled one unit high and enlarged afterwards.</summary>
internal static partial class Creatures
{
    /// <summary>
    /// No limbs: just the three upright bones that With supplies. It suits creatures whose parts
    /// all follow the default chain or one of these bones.
    /// </summary>
    private static readonly Body s_lump = With("");
    /// <summary>
    /// A line reads name, parent and place, parted by bars. The throat hangs on the spine, so it
    /// moves with the body and can also move by itself.
    /// </summary>
    private static readonly Body s_frog = With("Throat|Bip01 Spine|0,.40,.16");
    /// <summary>
    /// The asterisk stands for the two sides: one line yields the bones that the makers ask for as
    /// "L Claw" and "R Claw". The place is given for positive X.
    /// </summary>
    private static readonly Body s_crab = With("* Claw|Bip01|.34,.28,.40\n* Legs|Bip01|.36,.28,-.05");
    private static readonly Body s_bird = With("Neck|Bip01|0,.56,.12\nBeak|Neck|0,.90,.12\n* Wing|Bip01|.06,.58,.06");
    private static readonly Body s_moth = With("* Wing|Bip01|.06,.62,-.06");
    /// <summary>
    /// The fish shapes hang on Front, Tail and Fin, which follow one another along Z. The canopy's
    /// place is that of the edge of the umbrella in MakeCarp, 0.76 high and at Z = 0.1, so it folds
    /// about the handle.
    /// </summary>
    private static readonly Body s_fish = With("Front|Bip01|0,.5,.30\nTail|Front|0,.5,.05\nFin|Tail|0,.5,-.28\nCanopy|Front|0,.76,.1");
    private static readonly Body s_turtle = With("Neck|Bip01|0,.32,.62\n* Paw|Bip01|.42,.26,.46\n* Heel|Bip01|.42,.26,-.46");
    /// <summary>
    /// Water has an empty parent, as Bip01 has, so it is a root of its own and does not follow the
    /// body. In s_moon, by contrast, Water hangs on Bip01.
    /// </summary>
    private static readonly Body s_catfish = With(
        "Throat|Bip01|0,0,.55\nTail|Bip01|0,.14,-.5\nFluke|Tail|0,.14,-1\n"
        + "* Whisker|Bip01|.3,.06,.84\n* Fin|Bip01|.5,.07,.2\nWater||0,0,0");
    /// <summary>
    /// Does not use With, because that stacks spine and head upwards, while the newt lies flat: its
    /// head is 0.40 in front of the spine and just 0.06 higher.
    /// </summary>
    private static readonly Body s_newt = new("""
        Bip01||0,0,0
        Bip01 Spine|Bip01|0,.28,0
        Bip01 Head|Bip01 Spine|0,.34,.40
        Tail|Bip01|0,.26,-.46
        Tail1|Tail|-.08,.25,-.90
        * Paw|Bip01|.22,.28,.30
        * Heel|Bip01|.20,.26,-.36
        """);
    private static readonly Body s_moon = With("* Wing|Bip01|.3,.58,0\nWater|Bip01|0,.08,0");

    /// <summary>
    /// How one creature is made. Movements names the files with movements that differ from those of all creatures;
    /// later files replace earlier ones.
    /// </summary>
    private readonly record struct Kind(float Size, Body Bones, string Movements, Action<ShapeBuilder> Make);

    /// <summary>
    /// Must stay below the bodies in this file: static fields are set from top to bottom, and the
    /// entries read the bodies at once. The body of an entry has to be the one its maker asks for
    /// bones; MakeMoth, for example, looks up its wings in s_moth. A maker can serve several
    /// entries that differ in size, such as the wild hare at 1.5 and the broom hare at 0.8.
    /// </summary>
    private static readonly Dictionary<string, Kind> s_kinds = new()
    {
        ["Monster/mud_dumpling"] = new(0.95f, s_lump, "dumpling", shape => MakeDumpling(shape, "7a4f38", "c08e62", "f2d3a4")),
        ["Monster/frozen_dumpling"] = new(3.2f, s_lump, "dumpling frozen_dumpling", MakeFrozenDumpling),
        ["Monster/bellows_frog"] = new(1.2f, s_frog, "frog", shape => MakeFrog(shape, "5f9a4c", "cfe0a0", "ff9a4a")),
        ["Monster/deep_breath"] = new(3.2f, s_frog, "frog deep_breath", MakeDeepBreath),
        ["Monster/somebodys_thimble"] = new(3.8f, s_lump, "snail somebodys_thimble", MakeSomebodysThimble),
        ["Monster/clog_crab"] = new(1, s_crab, "crab", shape => MakeCrab(shape, -1, "c79a5e")),
        ["Monster/right_clog"] = new(2.5f, s_crab, "crab right_clog", MakeRightClog),
        ["Monster/soot_heron"] = new(2.6f, s_bird, "heron", MakeSootHeron),
        ["Monster/other_leg"] = new(5.4f, s_bird, "heron other_leg", MakeOtherLeg),
        ["Monster/old_toll"] = new(4, s_turtle, "old_toll", MakeTurtle),
        ["Monster/moons_cousin"] = new(5.6f, s_moon, "moons_cousin", MakeMoon),
        ["Monster/uncle_below"] = new(5, s_catfish, "uncle_below", MakeCatfish),
        ["Monster/committee_eel"] = new(1.5f, s_fish, "fish", shape => MakeEel(shape, "4a5f4a", "c9a35a")),
        ["Monster/eel_chair"] = new(3.4f, s_fish, "eel_chair", MakeChair),
        ["Monster/eel_secretary"] = new(3.4f, s_fish, "eel_chair", MakeSecretary),
        ["Monster/eel_objector"] = new(3.6f, s_fish, "eel_chair", MakeObjector),
        ["Monster/wild_snail"] = new(1.1f, s_lump, "snail", MakeSnail),
        ["Monster/frog_upstairs"] = new(3, s_frog, "frog", MakeFrogUpstairs),
        ["Monster/landlord"] = new(3.8f, s_lump, "snail", MakeLandlord),
        ["Monster/wild_hare"] = new(1.5f, s_lump, "pet", shape => MakeHare(shape, "e6d3b4")),
        ["Monster/big_broom"] = new(3.4f, s_lump, "pet big_broom", MakeBigBroom),
        ["Monster/wild_carp"] = new(1.8f, s_fish, "fish", shape => MakeCarp(shape, "e8742a", "c8373b")),
        ["Monster/first_umbrella"] = new(3.6f, s_fish, "fish first_umbrella", MakeFirstUmbrella),
        ["Monster/wild_moth"] = new(1.7f, s_moth, "moth", shape => MakeMoth(shape, "7a5540", "c99a64", "ffbe62")),
        ["Monster/last_candle"] = new(4.2f, s_moth, "moth last_candle", MakeLastCandle),
        ["Monster/guest_soloist"] = new(2.8f, s_frog, "frog", MakeGuestSoloist),
        ["Monster/sunday_clogs"] = new(2, s_crab, "crab", MakeSundayClogs),
        ["Monster/the_inspector"] = new(3.6f, s_lump, "pet", MakeInspector),
        ["Pet/mitten_newt"] = new(0.55f, s_newt, "newt", MakeNewt),
        ["Pet/rope_otter"] = new(0.75f, s_lump, "pet", shape => MakeOtter(shape, "8a5d40", "e0c8a8", "d8b983")),
        ["Pet/letter_heron"] = new(1.1f, s_bird, "heron", MakeLetterHeron),
        ["Pet/braid_eel"] = new(1.1f, s_fish, "fish", MakeBraid),
        ["Pet/thimble_snail"] = new(0.55f, s_lump, "snail", MakeSnail),
        ["Pet/umbrella_carp"] = new(0.9f, s_fish, "fish", shape => MakeCarp(shape, "e8742a", "c8373b")),
        ["Pet/ladle_frog"] = new(0.65f, s_frog, "frog", MakeLadleFrog),
        ["Pet/candle_moth"] = new(0.8f, s_moth, "moth", shape => MakeMoth(shape, "7a5540", "c99a64", "ffbe62")),
        ["Pet/broom_hare"] = new(0.8f, s_lump, "pet", shape => MakeHare(shape, "e6d3b4")),
    };

    public static IEnumerable<string> Names => s_kinds.Keys;

    /// <summary>
    /// The common file comes first, so that the kind's own files can replace its movements. For the
    /// frozen dumpling the result is creatures, dumpling, frozen_dumpling. An unknown name throws,
    /// here as in SizeOf and Make.
    /// </summary>
    public static string[] MovementsOf(string name) => ["creatures", .. s_kinds[name].Movements.Split(' ')];

    /// <summary>
    /// Builds the whole shape again on each call in order to measure it, though without the baking,
    /// so keep the result if it is needed often. The factor of enlargement that Make accepts is not
    /// included.
    /// </summary>
    public static Vector3 SizeOf(string name) => BodySize.OfCreature(Shape(s_kinds[name])) * s_kinds[name].Size;

    /// <param name="enlarged">How many times larger than usual.</param>
    public static ModelData Make(string name, Movements movements, float enlarged = 1)
    {
        // The steps below run on the one-unit model first and enlarge last. The mesh, the places
        // of the bones and the positions in the poses must get the same factor, or the skin would
        // come away from its skeleton.
        Kind kind = s_kinds[name];
        float size = kind.Size * enlarged;
        // Done before enlarging, so the same numbers suit a newt of 0.55 and a moon of 5.6.
        MeshData made = OpenSky.Bake(Shape(kind), 0.28f, 32, ground: 0, least: 0.4f);
        // Positions suffice, since an equal factor in all directions leaves the directions of the
        // surface as they are.
        made = made.Change(vertex => vertex with { Position = vertex.Position * size });
        Skeleton small = kind.Bones.Skeleton;
        var skeleton = new Skeleton(small.Names, small.Parents, [.. small.Places.Select(place => place * size)]);
        // The movements are made for the small body, whose bones have not been enlarged, so their
        // poses are still in its units and are converted here.
        IEnumerable<ClipData> clips = movements.Make(kind.Bones, MovementsOf(name))
            .Select(clip => clip with { Poses = [.. clip.Poses.Select(Enlarged)] });
        // Measured on the enlarged mesh, so no further factor is needed here, unlike in SizeOf.
        return new ModelData(skeleton, [made], [.. clips]) { Size = BodySize.OfCreature(made) };

        // Turning a bone does not depend on size, so the position is the one thing to change.
        BonePose[] Enlarged(BonePose[] pose) => [.. pose.Select(bone => bone with { Position = bone.Position * size })];
    }

    private static MeshData Shape(Kind kind)
    {
        // A new builder for each shape, so whatever a maker leaves set cannot reach the next
        // creature. The chain is the default for parts whose maker chooses no other bones, and
        // makers rely on it without naming it.
        var shape = new ShapeBuilder
        {
            Far = new ShapeBuilder(ShapeBuilder.FarDetail), Jitter = 0.02f,
            Bones = kind.Bones.Chain(0.16f, "Bip01", "Bip01 Spine", "Bip01 Head"),
        };
        kind.Make(shape);
        return shape.Build("body");
    }

    /// <summary>A body with three bones, one above the other, and the given limbs.</summary>
    private static Body With(string limbs) => new($"""
        Bip01||0,0,0
        Bip01 Spine|Bip01|0,.34,0
        Bip01 Head|Bip01 Spine|0,.62,0
        {limbs}
        """);

    /// <summary>Attaches everything that the action makes to other bones than the rest.</summary>
    private static void On(ShapeBuilder shape, Func<Vector3, BoneWeight> bones, Action make)
    {
        // Kept in a local variable, so calls can be nested. Gloss, Glow and Jitter are not kept:
        // what the action sets stays set afterwards. If the action throws, the old bones are not
        // put back.
        Func<Vector3, BoneWeight> rest = shape.Bones;
        shape.Bones = bones;
        make();
        shape.Bones = rest;
    }

    /// <summary>
    /// Negative X is left. The result must match the first letter of the bone names, as in "L
    /// Wing".
    /// </summary>
    private static string Side(int side) => side < 0 ? "L" : "R";

    /// <summary>
    /// Makes both halves of a symmetrical creature. The action multiplies X by the side, and also
    /// the angles about Y and Z, to get the mirror image; what it does not multiply comes out alike
    /// on both sides.
    /// </summary>
    private static void Pair(Action<int> make)
    {
        make(-1);
        make(1);
    }

    /// <summary>
    /// The place is that of the eye at positive X; the other is its mirror image. The eyes go to
    /// the bones in force at the call. Whatever the caller had set, Gloss and Glow are 0
    /// afterwards, so a maker that wants them for later parts must set them again.
    /// </summary>
    private static void Eyes(ShapeBuilder shape, Vector3 place, float size, string white = "f6f1e8") => Pair(side =>
    {
        Vector3 at = place with { X = side * place.X };
        shape.Gloss = 0.6f;
        shape.Ball(at, new Vector3(size), 2, white);
        // The pupil is a smaller ball pushed forward. It reaches 0.55 + 0.62 = 1.17 times the
        // size, beyond the white at 1, so its front shows.
        shape.Ball(at + new Vector3(side * size * 0.12f, 0.02f, size * 0.55f), new Vector3(size * 0.62f), 2, "241c2a");
        (shape.Gloss, shape.Glow) = (0, 0.6f);
        // The shift along X is not multiplied by the side, so both glints lie on the same side of
        // their eyes, as if from one light.
        shape.Ball(at + new Vector3(size * -0.1f, size * 0.4f, size * 0.98f), new Vector3(size * 0.2f), 1, "ffffff");
        shape.Glow = 0;
    });

    /// <summary>An arm that is thicker at the shoulder and ends in a paw.</summary>
    private static void Arm(ShapeBuilder shape, Vector3 shoulder, Vector3 hand, string fur, string paw)
    {
        // The numbers after the detail come in threes: the place along the limb from 0 to 1, then
        // two radii. The quick growth from 0.03 to 0.06 in the first 12 percent rounds the
        // shoulder.
        shape.Limb(8, shoulder, hand, fur, 80, 2, 0, .03f, .03f, .12f, .06f, .06f, .5f, .065f, .065f, 1, .05f, .05f);
        shape.Ball(hand, new Vector3(0.06f, 0.055f, 0.06f), 2, paw);
    }

    /// <summary>A drop-shaped dumpling of clay with pleats, eyes like pebbles and a spoon in it.</summary>
    private static void MakeDumpling(ShapeBuilder shape, string foot, string skin, string top)
    {
        Vector3 low = Rgb(foot);
        Vector3 middle = Rgb(skin);
        Vector3 high = Rgb(top);
        shape.Gloss = 0.35f;
        List<Ring> rings = [];
        foreach ((float y, float radius) in (ReadOnlySpan<(float, float)>)
        [
            (0, .66f), (.04f, .8f), (.12f, .83f), (.25f, .8f), (.4f, .73f), (.54f, .62f), (.66f, .47f),
            (.75f, .34f), (.82f, .25f), (.88f, .21f), (.94f, .2f), (.98f, .15f), (1, .05f),
        ])
        {
            // Two blends follow one another with height. At Y = 0.3 the first is complete and the
            // second has not begun, which leaves the plain skin; from 0.92 upwards the colour is
            // that of the top.
            Vector3 color = Vector3.Lerp(Vector3.Lerp(low, middle, Noise.Step(0.02f, 0.28f, y)), high, Noise.Step(0.35f, 0.92f, y));
            rings.Add(new Ring(new Vector3(0, y, 0), Vector3.UnitX, Vector3.UnitZ, radius, radius * 0.96f, color));
        }
        // Seven pleats go round, and the height added to the angle makes them twist. The last
        // weight keeps them off below 0.4 and lets them change the brightness by up to 14 percent
        // above 0.72.
        shape.Tube(28, rings, 75,
            paint: (place, _, color) =>
                color * (1 + 0.14f * MathF.Sin(7 * (MathF.Atan2(place.X, place.Z) + place.Y * 1.2f)) * Noise.Step(0.4f, 0.72f, place.Y)));
        Pair(side =>
        {
            shape.Ball(new Vector3(side * 0.6f, 0.11f, 0.58f), new Vector3(0.19f, 0.11f, 0.19f), 2, _ => middle * 0.87f);
            // The left eye is larger than the right one.
            float larger = side < 0 ? 1.25f : 1.05f;
            shape.Ball(new Vector3(side * 0.27f, 0.5f, 0.6f), new Vector3(0.14f, 0.12f, 0.08f) * larger, 2, "a3aba9");
            // The shift of 0.04 is not mirrored, so both pupils look the same way.
            shape.Ball(new Vector3(side * 0.27f + 0.04f, 0.47f, 0.67f), new Vector3(0.06f) * larger, 1, "2a2530");
            shape.Ball(new Vector3(side * 0.27f, 0.58f, 0.6f), new Vector3(0.18f, 0.08f, 0.1f) * larger, 2, _ => middle * 1.05f);
        });
        shape.Ball(new Vector3(0.03f, 0.27f, 0.8f), new Vector3(0.1f, 0.025f, 0.03f), 1, "38241d");
        // Stays set when the method ends, so a caller that adds parts has to choose its own gloss.
        shape.Gloss = 0.8f;
        // The direction of the spoon leans by about 32 degrees to positive X, since 0.62 to 1 is
        // that slope. The turn of -32 below lines the bowl up with the handle; change them
        // together.
        Vector3 up = Unit(new Vector3(0.62f, 1, -0.05f));
        var stuck = new Vector3(0.03f, 0.9f, 0);
        shape.Limb(6, stuck, stuck + up * 0.34f, "c3ccd6", 40, 2, 0, .03f, .026f, 1, .032f, .026f);
        shape.In(Turn(0, 0, -32) * Matrix4x4.CreateTranslation(stuck + up * 0.43f),
            () => shape.Ball(Vector3.Zero, new Vector3(0.11f, 0.145f, 0.04f), 2, "dfe6ee"));
    }

    /// <summary>A frog with a pleated throat in which something glows.</summary>
    private static void MakeFrog(ShapeBuilder shape, string skin, string belly, string ember)
    {
        Vector3 back = Rgb(skin);
        Vector3 pale = Rgb(belly);
        // Skin above and belly below. Subtracting part of Z draws the pale colour up at the front:
        // straight ahead gives -0.3, which is still wholly belly.
        Vector3 Shade(Vector3 direction) => Vector3.Lerp(pale, back, Noise.Step(-0.25f, 0.25f, direction.Y - direction.Z * 0.3f));
        shape.Ball(new Vector3(0, 0.38f, -0.05f), new Vector3(0.5f, 0.36f, 0.56f), 3, Shade);
        shape.Ball(new Vector3(0, 0.6f, 0.2f), new Vector3(0.42f, 0.27f, 0.36f), 3, Shade);
        shape.Glow = 0.35f;
        // The throat has its own bone, so that it can swell apart from the body. The sine over X
        // makes about seven upright stripes between belly and ember, like pleats with light behind
        // them.
        On(shape, s_frog.On("Throat"), () =>
            shape.Ball(new Vector3(0, 0.4f, 0.36f), new Vector3(0.32f, 0.24f, 0.28f), 3,
                direction => Vector3.Lerp(pale, Rgb(ember), 0.5f + 0.5f * MathF.Sin(direction.X * 22))));
        shape.Glow = 0;
        Eyes(shape, new Vector3(0.24f, 0.84f, 0.26f), 0.13f);
        shape.Ball(new Vector3(0, 0.57f, 0.53f), new Vector3(0.26f, 0.018f, 0.04f), 1, "3a2c30");
        Pair(side =>
        {
            shape.Ball(new Vector3(side * 0.5f, 0.2f, -0.18f), new Vector3(0.16f, 0.2f, 0.3f), 2, skin);
            shape.Ball(new Vector3(side * 0.56f, 0.05f, 0.1f), new Vector3(0.14f, 0.05f, 0.26f), 1, skin);
            shape.Limb(7, new Vector3(side * 0.34f, 0.34f, 0.28f), new Vector3(side * 0.4f, 0.05f, 0.48f), skin, 60, 2,
                0, .09f, .09f, 1, .06f, .06f);
            shape.Ball(new Vector3(side * 0.41f, 0.04f, 0.54f), new Vector3(0.12f, 0.04f, 0.12f), 1, skin);
        });
    }

    /// <summary>A crab that lives in a clog, nearly always a left one.</summary>
    /// <param name="foot">-1 for a left clog, 1 for a right one.</param>
    private static void MakeCrab(ShapeBuilder shape, int foot, string wood)
    {
        // Rougher than usual for the wood. It is set back below to the value that Shape starts
        // with, so if that one changes, change both.
        shape.Jitter = 0.05f;
        List<Ring> clog = [];
        foreach ((float z, float y, float width, float height) in (ReadOnlySpan<(float, float, float, float)>)
        [
            (-.72f, .5f, .16f, .12f), (-.62f, .5f, .34f, .26f), (-.2f, .52f, .4f, .3f), (.2f, .56f, .44f, .32f),
            (.52f, .6f, .4f, .28f), (.72f, .7f, .24f, .18f), (.82f, .82f, .06f, .06f),
        ])
        {
            // Bends the clog sideways along its length. For a left clog the toe at Z = 0.82 moves
            // to X = 0.041 and the heel at -0.72 to X = -0.036; for a right one it is the other
            // way round.
            clog.Add(new Ring(new Vector3(-foot * 0.05f * z, y, z), Vector3.UnitX, Vector3.UnitY, width, height, Rgb(wood), 2.4f));
        }
        shape.Tube(14, clog, 50);
        shape.Ball(new Vector3(0, 0.78f, -0.25f), new Vector3(0.28f, 0.08f, 0.34f), 2, "4a3428");
        shape.Jitter = 0.02f;
        shape.Ball(new Vector3(0, 0.3f, 0.1f), new Vector3(0.46f, 0.2f, 0.5f), 2, "c8503c");
        // This also ends any gloss the caller has set, so the limbs below come out dull;
        // MakeRightClog counts on that.
        Eyes(shape, new Vector3(0.16f, 0.42f, 0.62f), 0.09f);
        Pair(side =>
        {
            // The three legs of a side share one bone, so they move together.
            On(shape, s_crab.On($"{Side(side)} Legs"), () =>
            {
                for (int i = 0; i < 3; i++)
                {
                    // The legs spread as they go out: the steps along Z are 0.26 at the body, 0.30
                    // at the knee and 0.32 at the foot.
                    var knee = new Vector3(side * 0.72f, 0.34f, 0.2f - i * 0.3f);
                    shape.Limb(6, new Vector3(side * 0.36f, 0.26f, 0.18f - i * 0.26f), knee, "b8432f", 60, 2, 0, .06f, .06f, 1, .05f, .05f);
                    shape.Limb(6, knee, new Vector3(side * 0.86f, 0, 0.22f - i * 0.32f), "a8382a", 60, 2, 0, .05f, .05f, 1, .012f, .012f);
                }
            });
            On(shape, s_crab.On($"{Side(side)} Claw"), () =>
            {
                shape.Limb(7, new Vector3(side * 0.34f, 0.28f, 0.4f), new Vector3(side * 0.58f, 0.34f, 0.72f), "c8503c", 60, 2,
                    0, .07f, .07f, 1, .08f, .08f);
                shape.Ball(new Vector3(side * 0.56f, 0.4f, 0.86f), new Vector3(0.15f, 0.13f, 0.2f), 2, "d9604a");
                shape.Limb(6, new Vector3(side * 0.5f, 0.48f, 0.94f), new Vector3(side * 0.38f, 0.44f, 1.14f), "e8806a", 50, 2,
                    0, .06f, .05f, 1, .01f, .01f);
            });
        });
    }

    /// <summary>A dark heron with a glowing coal at the tip of its bill.</summary>
    private static void MakeSootHeron(ShapeBuilder shape)
    {
        MakeHeron(shape, "2f2c38", "716a80");
        shape.Glow = 1;
        // Placed at the end of the bill that MakeHeron makes, at Y = 0.89 and Z = 0.44, and on the
        // same bone.
        On(shape, s_bird.On("Beak"), () => shape.Ball(new Vector3(0, 0.888f, 0.45f), new Vector3(0.02f), 1, "ff7a3a"));
        shape.Glow = 0;
    }

    /// <summary>A heron that stands on one leg. The long feathers of its wings have a colour of their own.</summary>
    private static void MakeHeron(ShapeBuilder shape, string feathers, string quills)
    {
        Vector3 dark = Rgb(feathers);
        // Upper sides are lighter, up to 1.2 times the colour. The clamp keeps everything that
        // faces down at 0.85, where it would otherwise grow darker still.
        Vector3 Shade(Vector3 direction) => dark * (0.85f + 0.35f * Math.Clamp(direction.Y, 0, 1));
        // Sets the bones directly and does not restore them: when the method ends they are those
        // of the beak. Callers therefore choose bones with On for what they add.
        shape.Bones = s_bird.On("Bip01");
        shape.Limb(6, new Vector3(0.03f, 0, 0), new Vector3(0.02f, 0.42f, -0.02f), "5a4a44", 50, 2,
            0, .03f, .03f, .48f, .022f, .022f, .52f, .03f, .03f, 1, .03f, .03f);
        shape.Ball(new Vector3(0.03f, 0.01f, 0.05f), new Vector3(0.07f, 0.014f, 0.1f), 1, "5a4a44");
        shape.Ball(new Vector3(0, 0.52f, -0.06f), new Vector3(0.15f, 0.14f, 0.27f), 3, Shade);
        Pair(side => On(shape, s_bird.On($"{Side(side)} Wing"), () =>
        {
            shape.Ball(new Vector3(side * 0.12f, 0.57f, -0.03f), new Vector3(0.05f, 0.09f, 0.17f), 2, Shade);
            for (int row = 0; row < 3; row++) // each row hangs out below the one before
            {
                // The three rows get 0, 0.5 and 1 of the second colour, so the lowest row is
                // wholly in the colour of the quills.
                Vector3 color = Vector3.Lerp(dark * 1.15f, Rgb(quills), row / 2f);
                for (int feather = 0; feather < 6; feather++)
                {
                    // A row starts 0.042 lower than the one before and a little nearer the body,
                    // so the upper row overlaps it. Along a row the feathers step backwards by
                    // 0.05.
                    var root = new Vector3(side * (0.182f - 0.009f * row), 0.635f - 0.042f * row - 0.012f * feather,
                        0.07f - 0.03f * row - 0.05f * feather);
                    Vector3 tip = root + new Vector3(side * -0.012f, -0.07f - 0.012f * row, -0.1f - 0.045f * row);
                    // Every second feather is 12 percent darker; without that, neighbours would
                    // merge into one surface.
                    Bent(shape, 3, at => Vector3.Lerp(root, tip, at), 0.012f, 0.034f, color * (1 - 0.12f * (feather % 2)), 0.45f, 4);
                }
            }
        }));
        shape.Bones = s_bird.Chain(0.12f, "Bip01", "Neck", "Beak");
        List<Ring> neck = [];
        for (int i = 0; i <= 8; i++)
        {
            float at = i / 8f;
            // The sine bends the neck into an S: Z goes from 0.14 out to 0.21 about a quarter of
            // the way up, and back to 0.12 at the top, just behind the head's middle.
            neck.Add(new Ring(new Vector3(0, 0.56f + at * 0.34f, 0.14f + 0.07f * MathF.Sin(at * 6)),
                Vector3.UnitX, Vector3.UnitZ, Noise.Mix(0.075f, 0.042f, at), Noise.Mix(0.075f, 0.042f, at), dark * 1.1f));
        }
        shape.Tube(8, neck, 60);
        shape.Bones = s_bird.On("Beak");
        shape.Ball(new Vector3(0, 0.93f, 0.16f), new Vector3(0.065f, 0.06f, 0.09f), 2, Shade);
        shape.Limb(5, new Vector3(0, 0.95f, 0.1f), new Vector3(0, 0.92f, -0.12f), feathers, 50, 2, 0, .02f, .02f, 1, .003f, .003f);
        shape.Limb(6, new Vector3(0, 0.925f, 0.22f), new Vector3(0, 0.89f, 0.44f), "c9a35c", 50, 2, 0, .028f, .024f, 1, .006f, .006f);
        Eyes(shape, new Vector3(0.05f, 0.945f, 0.19f), 0.02f, "ffd27a");
    }

    /// <summary>A moth. Only the rims of its wings glow; if they glowed all over, they would look like the flash of a blow.</summary>
    private static void MakeMoth(ShapeBuilder shape, string fur, string wings, string light)
    {
        shape.Ball(new Vector3(0, 0.5f, 0), new Vector3(0.13f, 0.24f, 0.13f), 2,
            direction => Vector3.Lerp(Rgb(fur), Rgb(wings), MathF.Abs(MathF.Sin(direction.Y * 7)) * 0.5f));
        shape.Ball(new Vector3(0, 0.78f, 0.02f), new Vector3(0.14f, 0.13f, 0.13f), 2, fur);
        Eyes(shape, new Vector3(0.07f, 0.8f, 0.12f), 0.045f, light);
        Pair(side =>
        {
            // Done by hand what On does: the wings need their own bones, and the feelers in the
            // same action go back to those of the body.
            Func<Vector3, BoneWeight> body = shape.Bones;
            shape.Bones = s_moth.On($"{Side(side)} Wing");
            // The wing is shaped round its own middle, then turned, then moved out. The move of
            // 0.36 about equals the half width of 0.34, so the inner end meets the body.
            Wing(Turn(0, side * 24, side * -24) * Matrix4x4.CreateTranslation(side * 0.36f, 0.68f, -0.08f), 0.34f, 0.3f);
            Wing(Turn(0, side * 20, side * 30) * Matrix4x4.CreateTranslation(side * 0.26f, 0.36f, -0.08f), 0.22f, 0.24f);
            shape.Bones = body;
            shape.Limb(4, new Vector3(side * 0.05f, 0.88f, 0.04f), new Vector3(side * 0.16f, 1.02f, 0.12f), light, 40, 2,
                0, .012f, .012f, 1, .022f, .022f);
        });
        shape.Glow = 1;
        shape.Ball(new Vector3(0, 0.26f, 0), new Vector3(0.07f, 0.09f, 0.07f), 2, light);
        shape.Glow = 0;

        void Wing(Matrix4x4 place, float width, float height) => shape.In(place, () =>
        {
            // The coloured disc is thicker than the glowing one but 0.045 smaller all round. It
            // hides the light in the middle, and just the rim stays visible.
            shape.Ball(Vector3.Zero, new Vector3(width - 0.045f, height - 0.045f, 0.026f), 3,
                direction => Vector3.Lerp(Rgb(fur), Rgb(wings), Noise.Step(0.1f, 0.5f, new Vector2(direction.X, direction.Y).Length())));
            shape.Glow = 0.6f;
            shape.Ball(Vector3.Zero, new Vector3(width, height, 0.014f), 2, light);
            shape.Glow = 0;
        });
    }

    /// <summary>A flat head with low ears, whiskers, and a tail as thick as a rope.</summary>
    private static void MakeOtter(ShapeBuilder shape, string fur, string belly, string load)
    {
        const string Dark = "2c2226";
        Vector3 back = Rgb(fur);
        Vector3 pale = Rgb(belly);
        Vector3 Shade(Vector3 direction) => Vector3.Lerp(back, pale, Noise.Step(0.35f, 0.8f, direction.Z - direction.Y * 0.4f));
        // Weighs the height more than Shade does, so the pale colour keeps to the lower face and
        // the brow stays dark.
        Vector3 Face(Vector3 direction) => Vector3.Lerp(back, pale, Noise.Step(0.45f, 0.75f, direction.Z - direction.Y * 1.3f));
        shape.Ball(new Vector3(0, 0.3f, 0), new Vector3(0.24f, 0.3f, 0.23f), 3, Shade);
        shape.Ball(new Vector3(0, 0.71f, 0.05f), new Vector3(0.26f, 0.19f, 0.23f), 3, Face);
        shape.Ball(new Vector3(0, 0.7f, 0.3f), new Vector3(0.05f, 0.034f, 0.03f), 1, Dark);
        Eyes(shape, new Vector3(0.12f, 0.77f, 0.21f), 0.04f, Dark);
        shape.Limb(9, new Vector3(0, 0.14f, -0.12f), new Vector3(0.12f, 0.05f, -0.78f), fur, 60, 2,
            0, .13f, .1f, .5f, .1f, .07f, 1, .03f, .025f);
        Pair(side =>
        {
            shape.Ball(new Vector3(side * 0.23f, 0.83f, -0.02f), new Vector3(0.035f, 0.045f, 0.03f), 1, fur);
            shape.Ball(new Vector3(side * 0.055f, 0.65f, 0.26f), new Vector3(0.075f, 0.055f, 0.055f), 2, belly);
            for (int i = -1; i <= 1; i++)
            {
                // The three whiskers of a side fan out: they start 0.02 apart and end 0.055 apart.
                shape.Limb(4, new Vector3(side * 0.1f, 0.655f + i * 0.02f, 0.29f),
                    new Vector3(side * 0.29f, 0.63f + i * 0.055f, 0.27f), Dark, 40, 2,
                    0, .005f, .005f, 1, .002f, .002f);
            }
            shape.Ball(new Vector3(side * 0.13f, 0.04f, 0.14f), new Vector3(0.08f, 0.045f, 0.13f), 1, fur);
            Arm(shape, new Vector3(side * 0.21f, 0.42f, 0.06f), new Vector3(side * 0.13f, 0.28f, 0.25f), fur, fur);
        });
        for (int i = 0; i < 3; i++)
        {
            // Three turns of rope round the body. They lie 0.05 apart and are 0.06 high, so they
            // touch, and the larger radius in the middle rounds them. The tilt comes before the
            // move, so the turns stay parallel.
            shape.In(Turn(0, 0, 35) * Matrix4x4.CreateTranslation(0, 0.34f + i * 0.05f, 0), () =>
                shape.Upright(16, load, 40, -.03f, .27f, .26f, 0, 0, .29f, .28f, 0, .03f, .27f, .26f, 0));
        }
    }

    /// <param name="braid">The depth of the knots, if the eel is plaited; else 0.</param>
    private static void MakeEel(ShapeBuilder shape, string skin, string tip, float length = 1.8f, float braid = 0)
    {
        const int Steps = 40;
        // Left in place at the end, so that callers can add parts which follow the body.
        shape.Bones = s_fish.Chain(0.15f, "Front", "Tail", "Fin");
        List<Ring> body = [];
        List<Ring> fin = [];
        for (int i = 0; i <= Steps; i++)
        {
            float at = i / (float)Steps;
            // Dividing by the length makes short eels thick: at most about 0.09 for 1.8 but 0.125
            // for 1.3. The sine tapers both ends, and the lower limit guards the root if its
            // numbers are changed. With a braid of 0.3 the cosine pinches the body to between 0.7
            // and 1 of this, about seven times along it.
            float thick = 0.1625f / length * MathF.Sqrt(MathF.Max(0.02f, MathF.Sin(MathF.PI * (0.1f + at * 0.88f))))
                * (1 - braid * (0.5f + 0.5f * MathF.Cos(at * 46)));
            // A wave to the side and another in height, with different lengths, so the body winds
            // and does not lie in a plane. It runs from Z = 0.6 back to 0.6 less the length.
            var middle = new Vector3(0.13f * MathF.Sin(at * length * 6.15f),
                0.5f + 0.1f * MathF.Cos(at * length * 5.4f), 0.6f - at * length);
            body.Add(new Ring(middle, Vector3.UnitX, Vector3.UnitY, thick, thick,
                Vector3.Lerp(Rgb(skin), Rgb(tip), Noise.Step(0.8f, 1, at))));
            if (at > 0.25f)
            {
                // Lifted by the thickness at this point, so the fin sits on the back even where a
                // plaited body is pinched. It begins after the first quarter, and its height grows
                // from 0.02 to 0.09 and back again.
                fin.Add(new Ring(middle + new Vector3(0, thick, 0), Vector3.UnitX, Vector3.UnitY, 0.012f,
                    0.02f + 0.07f * MathF.Sin(MathF.PI * Noise.Step(0.25f, 1, at)), Rgb(tip)));
            }
        }
        shape.Tube(12, body, 60);
        shape.Tube(6, fin, 60);
        // it holds its head to one side
        shape.In(Matrix4x4.CreateTranslation(0.04f, 0, 0), () => Eyes(shape, new Vector3(0.06f, 0.66f, 0.55f), 0.045f));
    }

    private static void MakeSnail(ShapeBuilder shape)
    {
        // Kept apart from the shell, because MakeLandlord puts a house on the same body.
        SnailBody(shape);
        shape.Gloss = 0.8f;
        shape.Upright(14, "c3ccd6", 35,
            .12f, .3f, .3f, -.08f, .2f, .33f, .33f, -.08f, .24f, .3f, .3f, -.08f, .72f, .22f, .22f, -.08f, .8f, .1f, .1f, -.08f);
        // A brass band a little wider than the thimble at the same height, so that it stands out.
        shape.Upright(14, "d9a441", 35,
            .225f, .31f, .31f, -.08f, .235f, .325f, .325f, -.08f, .285f, .318f, .318f, -.08f, .295f, .295f, .295f, -.08f);
        shape.Gloss = 0;
        // Four rows of eleven: i / 11 is a whole number and gives the row. Odd rows are turned by
        // half a step, so the dimples are staggered.
        for (int i = 0; i < 44; i++) // dimples like those of a thimble
        {
            float high = 0.37f + i / 11 * 0.095f;
            (float sin, float cos) = MathF.SinCos((i + i / 11 % 2 * 0.5f) * MathF.Tau / 11);
            // Follows the wall, which narrows from 0.30 at Y = 0.24 to 0.22 at 0.72, thus by a
            // sixth of the height. Starting from 0.293 sinks the middles by 0.007, so the small
            // balls show as low bumps. It must change with the profile above.
            float round = 0.293f - (high - 0.24f) / 6;
            shape.Ball(new Vector3(round * sin, high, round * cos - 0.08f), new Vector3(0.024f), 0, "8793a2");
        }
    }

    private static void SnailBody(ShapeBuilder shape)
    {
        const string Skin = "e0b98a", Mouth = "8a4a44";
        shape.Ball(new Vector3(0, 0.1f, 0.05f), new Vector3(0.2f, 0.1f, 0.5f), 2, Skin);
        shape.Ball(new Vector3(0, 0.21f, 0.46f), new Vector3(0.15f, 0.14f, 0.14f), 2, Skin);
        Pair(side => shape.Ball(new Vector3(side * 0.1f, 0.19f, 0.55f), new Vector3(0.035f, 0.026f, 0.02f), 1, "ee9a84"));
        // Two strokes that start together in the middle and rise by 0.02 to the sides, which makes
        // a smile.
        Pair(side => shape.Limb(5, new Vector3(0, 0.165f, 0.592f), new Vector3(side * 0.045f, 0.185f, 0.584f), Mouth, 40, 2,
            0, .009f, .009f, 1, .006f, .006f));
        Pair(side => shape.Limb(5, new Vector3(side * 0.06f, 0.28f, 0.46f), new Vector3(side * 0.12f, 0.46f, 0.5f), Skin, 50, 2,
            0, .03f, .03f, 1, .02f, .02f));
        // The eyes sit on the ends of the stalks made just before, at X = 0.12 and Y = 0.46, and
        // overlap them.
        Eyes(shape, new Vector3(0.12f, 0.5f, 0.5f), 0.06f);
    }
}
