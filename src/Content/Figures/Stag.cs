/*
 * Makes a stag's model from its name: s_kinds holds the Stag for each name, with its colours, its
 * lamps and the method that draws its antlers. Make has Shape draw trunk, head, legs, antlers and
 * lamps into one ShapeBuilder, bakes the mesh and joins it with skeleton and movements. The parts
 * share the builder's state: each sets Bones before it draws, and whatever raises Glow sets it
 * back to 0. Body and antlers take their bones from s_bones, lamps from _bones.
 */
using Tiv.Content.Models;
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Figures;

/// <summary>Makes stags. The lantern stag is slate grey and has nine small lamps in its antlers.</summary>
/// <param name="coat">The colour of its coat.</param>
/// <param name="back">The colour of surfaces that face upwards.</param>
/// <param name="belly">The colour of surfaces that face downwards.</param>
/// <param name="antlers">Makes its antlers and everything else that other stags lack.</param>
/// <param name="lamps">Its lamps, and the bone from which each hangs.</param>
/// <param name="movements">The files with movements of its own.</param>
internal sealed partial class Stag(string coat, string back, string belly,
    Action<ShapeBuilder> antlers, Stag.Hung[] lamps, params string[] movements)
{
    /// <summary>
    /// How far the antlers may reach above the height at which the name is shown. If the name stood higher, it could be
    /// taken for that of another stag in the herd.
    /// </summary>
    private const float Tines = 0.25f;

    /// <summary>
    /// The mesh gets bones from here and from _bones but is bound to _bones.Skeleton, so the common
    /// bones must mean the same in both. MakeBody starts both from the same frame and adds lamps
    /// only at its end.
    /// </summary>
    private static readonly Body s_bones = MakeBody([]);

    /// <summary>The same skeleton with an additional bone for each lamp.</summary>
    private readonly Body _bones = MakeBody(lamps);

    private static readonly Dictionary<string, Stag> s_kinds = new()
    {
        ["Monster/lantern_stag"] = new("73839a", "46536b", "dde2e6", Antlers, Lamps),
        ["Monster/tenth_lamp"] = new("5b4768", "33284a", "f0b266", GreatAntlers, GreatLamps, "tenth_lamp") { Room = 1.25f },
    };

    /// <summary>
    /// The shared movements come first, then the stag's own: "stag" and "tenth_lamp" for the tenth
    /// lamp, just "stag" for the lantern stag.
    /// </summary>
    private string[] Files => ["stag", .. movements];

    /// <summary>
    /// A factor for the space that the stag takes up. A stag that lowers great antlers to strike reaches far, and
    /// nobody should stand in that space.
    /// </summary>
    private float Room { get; init; } = 1;

    /// <summary>One lamp under each tip of the antlers, and the ninth on a twig of its own.</summary>
    private static Hung[] Lamps =>
    [
        .. new Vector3[]
        {
            new(-.17f, 2.00f, .90f), new(-.66f, 1.96f, .52f), new(-.30f, 2.25f, .34f), new(-.54f, 2.27f, .56f),
            new(.17f, 2.00f, .90f), new(.66f, 1.96f, .52f), new(.30f, 2.25f, .34f), new(.54f, 2.27f, .56f), new(.04f, 2.10f, .50f),
        }.Select(static place => new Hung(Lamp, place, 1, .13f)),
    ];

    public static IEnumerable<string> Names => s_kinds.Keys;

    public static string[] MovementsOf(string name) => s_kinds[name].Files;

    /// <summary>
    /// Draws the whole shape on each call and measures it without baking. A name that isn't in
    /// s_kinds throws a KeyNotFoundException, as it does in MovementsOf and Make.
    /// </summary>
    public static Vector3 SizeOf(string name) => s_kinds[name].Size(s_kinds[name].Shape());

    public static ModelData Make(string name, Movements movements) => s_kinds[name].Make(movements);

    private ModelData Make(Movements all)
    {
        MeshData made = OpenSky.Bake(Shape(), 0.28f, 32, ground: 0, least: 0.4f);
        return new ModelData(_bones.Skeleton, [made], all.Make(_bones, Files)) { Size = Size(made) };
    }

    private Vector3 Size(MeshData body)
    {
        Vector3 size = BodySize.OfCreature(body);
        // Room widens the floor space only, and Tines lowers only the height. With a Room of 1.25,
        // a mesh of 2 by 3.2 by 2.4 gives 2.5 by 2.95 by 3.
        return new Vector3(size.X * Room, size.Y - Tines, size.Z * Room);
    }

    private MeshData Shape()
    {
        var shape = new ShapeBuilder { Far = new ShapeBuilder(FarDetail), Jitter = 0.03f };
        Trunk(shape);
        Head(shape);
        foreach (string side in (ReadOnlySpan<string>)["L", "R"])
        {
            Leg(shape, side, "UpperArm", "Forearm", "Hand", "Spine1", 0.13f);
            Leg(shape, side, "Thigh", "Calf", "Foot", "Pelvis", 0.17f);
        }
        antlers(shape);
        for (int i = 0; i < lamps.Length; i++)
        {
            // The number must be the lamp's index in the array, because MakeBody names the bones
            // by the same index. Only _bones has these bones.
            shape.Bones = _bones.On($"Lamp{i}");
            lamps[i].Make(shape, lamps[i].Place, lamps[i].Size);
        }
        return shape.Build("body");
    }

    /// <summary>
    /// Colours by the slope of the surface alone; the place and the ring's own colour are ignored.
    /// The two ranges of normal.Y don't touch, so between -0.25 and 0.4, as on the flanks, the
    /// plain coat remains.
    /// </summary>
    private Vector3 Fur(Vector3 place, Vector3 normal, Vector3 color) =>
        Vector3.Lerp(Vector3.Lerp(Rgb(belly), Rgb(coat), Noise.Step(-0.75f, -0.25f, normal.Y)), Rgb(back),
            Noise.Step(0.4f, 0.85f, normal.Y));

    private static List<Ring> AlongZ(ReadOnlySpan<(float Z, float Y, float Width, float Height)> rings, string color)
    {
        List<Ring> made = [];
        foreach ((float z, float y, float width, float height) in rings)
        {
            made.Add(new Ring(new Vector3(0, y, z), Vector3.UnitX, Vector3.UnitY, width, height, Rgb(color), 2.1f));
        }
        return made;
    }

    private void Trunk(ShapeBuilder shape)
    {
        shape.Bones = s_bones.Chain(0.12f, "Bip01 Pelvis", "Bip01 Spine", "Bip01 Spine1", "Bip01 Neck");
        List<Ring> trunk = AlongZ(
            [
                (-.69f, 1.10f, .05f, .07f), (-.62f, 1.10f, .15f, .165f), (-.45f, 1.09f, .205f, .215f), (-.22f, 1.08f, .185f, .19f),
                (.02f, 1.09f, .205f, .22f), (.22f, 1.12f, .215f, .25f), (.37f, 1.17f, .175f, .22f), (.47f, 1.23f, .09f, .12f),
            ],
            coat);
        shape.Tube(12, trunk, 60, paint: Fur);
        shape.Bones = s_bones.Chain(0.1f, "Bip01 Spine1", "Bip01 Neck", "Bip01 Head");
        // The neck starts inside the trunk, whose ring at Z .22 has the same height of 1.12, so
        // that no gap opens between them.
        shape.Limb(10, new Vector3(0, 1.12f, .30f), new Vector3(0, 1.66f, .60f), coat, 60, 2.1f,
            0, .16f, .20f, .3f, .145f, .175f, .7f, .105f, .125f, 1, .095f, .11f);
        for (int i = 0; i < 9; i++) // a pale bib of pointed tufts
        {
            (int row, int column) = (i / 3, i % 3 - 1);
            // Columns run from -1 to 1, and the outer ones lie further back. For i = 5, row 1 and
            // column 1, the tuft goes from (.065, 1.38, .52) to (.12, 1.15, .51). It starts above
            // the tips of row 0 at 1.25, so the rows overlap like shingles.
            shape.Limb(5, new Vector3(column * .065f, 1.49f - row * .11f, .60f - row * .05f - MathF.Abs(column) * .03f),
                new Vector3(column * .12f, 1.25f - row * .10f, .62f - row * .06f - MathF.Abs(column) * .05f), belly,
                40, 2, 0, .042f, .042f, .35f, .07f, .056f, 1, .004f, .004f);
        }
        shape.Bones = s_bones.Chain(0.06f, "Bip01 Pelvis", "Bip01 Tail", "Bip01 Tail1");
        shape.Limb(7, new Vector3(0, 1.20f, -.60f), new Vector3(0, 1.06f, -.84f), belly, 50, 2,
            0, .05f, .04f, .45f, .08f, .06f, 1, .004f, .004f);
    }

    private void Head(ShapeBuilder shape)
    {
        Vector3 fur = Rgb(coat);
        shape.Bones = s_bones.On("Bip01 Head");
        shape.Ball(new Vector3(0, 1.65f, .66f), new Vector3(.165f, .16f, .2f), 2, _ => fur, null, 60, Fur);
        List<Ring> muzzle = AlongZ(
            [(.74f, 1.62f, .13f, .12f), (.89f, 1.585f, .093f, .09f), (1.03f, 1.555f, .075f, .068f), (1.07f, 1.55f, .043f, .04f)], coat);
        // Here the colour depends on Z instead of the slope: the ring at .89 keeps the coat's
        // colour, and the one at 1.03 has that of the belly.
        shape.Tube(9, muzzle, 55, paint: (place, _, color) => Vector3.Lerp(color, Rgb(belly), Noise.Step(0.92f, 1.02f, place.Z)));
        shape.Ball(new Vector3(0, 1.575f, 1.075f), new Vector3(.045f, .034f, .03f), 1, "26202a");
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            shape.Limb(7, new Vector3(side * .11f, 1.74f, .58f), new Vector3(side * .39f, 1.79f, .44f), coat, 45, 2,
                0, .037f, .037f, .45f, .093f, .037f, .8f, .062f, .025f, 1, .004f, .004f);
            // GreatAntlers later puts a larger glowing ball around each eye, which hides this one
            // and its glint on the tenth lamp's stag.
            shape.Ball(new Vector3(side * .139f, 1.675f, .78f), new Vector3(.037f, .057f, .045f), 1, "20202c");
            shape.Glow = 0.6f;
            shape.Ball(new Vector3(side * .159f, 1.695f, .80f), new Vector3(.014f, .016f, .014f), 1, "ffffff");
            shape.Glow = 0;
            shape.Ball(new Vector3(side * .129f, 1.727f, .77f), new Vector3(.05f, .017f, .055f), 1, back);
        }
    }

    private void Leg(ShapeBuilder shape, string side, string upper, string middle, string end, string trunk, float thigh)
    {
        shape.Bones = s_bones.Chain(0.06f, $"Bip01 {trunk}", $"Bip01 {side} {upper}", $"Bip01 {side} {middle}", $"Bip01 {side} {end}");
        // The joints are read from the skeleton, so a leg follows when the frame in MakeBody
        // changes. The limbs start a little above hip and knee to overlap with what is above them.
        Vector3 hip = s_bones.At($"Bip01 {side} {upper}");
        Vector3 knee = s_bones.At($"Bip01 {side} {middle}");
        Vector3 hoof = s_bones.At($"Bip01 {side} {end}");
        shape.Limb(8, hip + new Vector3(0, .09f, .02f), knee, coat, 55, 2,
            0, .075f, thigh * .85f, .3f, .1f, thigh, .8f, .054f, .066f, 1, .054f, .062f);
        shape.Limb(8, knee + new Vector3(0, .02f, 0), hoof, back, 55, 2,
            0, .052f, .06f, .2f, .046f, .05f, .85f, .042f, .046f, 1, .052f, .056f);
        // The hoof follows the end bone alone, so it stays rigid while the leg above it bends. Its
        // middle line ends at .11 - .088 = .022, just above the ground at 0.
        shape.Bones = s_bones.On($"Bip01 {side} {end}");
        shape.Limb(7, hoof + new Vector3(0, .03f, 0), hoof + new Vector3(0, -.088f, .030f), "2c3040", 35, 2.4f,
            0, .05f, .055f, .5f, .062f, .072f, 1, .072f, .085f);
    }

    /// <summary>On each side a curved beam with two tines.</summary>
    private static void Antlers(ShapeBuilder shape)
    {
        shape.Bones = s_bones.On("Bip01 Head");
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            // The last point of each horn is where a lamp hangs: this beam ends at Y 2.40, and its
            // lamp in Lamps has 2.27 with a wire of .13. Move tips and lamps together.
            Horn(shape, side, .046f,
                [(.06f, 1.78f, .58f), (.14f, 1.92f, .50f), (.30f, 2.05f, .44f), (.46f, 2.18f, .46f), (.54f, 2.40f, .56f)]);
            Horn(shape, side, .034f, [(.12f, 1.88f, .52f), (.15f, 1.98f, .70f), (.17f, 2.13f, .90f)]);
            Horn(shape, side, .032f, [(.33f, 2.06f, .44f), (.52f, 2.05f, .46f), (.66f, 2.09f, .52f)]);
            Horn(shape, side, .032f, [(.27f, 2.02f, .44f), (.28f, 2.20f, .38f), (.30f, 2.38f, .34f)]);
        }
        // Drawn on one side only, since it carries the single ninth lamp near the middle.
        Horn(shape, 1, .026f, [(.28f, 2.04f, .44f), (.15f, 2.17f, .47f), (.03f, 2.24f, .50f)]);
    }

    private static void Horn(ShapeBuilder shape, float side, float thick, ReadOnlySpan<(float X, float Y, float Z)> points)
    {
        List<Ring> rings = [];
        for (int i = 0; i < points.Length; i++)
        {
            // The direction at a point runs from the one before to the one after it, which makes
            // the bends smooth; at both ends the point itself stands in for the missing neighbour.
            // A horn needs at least two points and must not run exactly along Z, or the cross
            // product below is zero.
            Vector3 along = Unit(Place(points[Math.Min(i + 1, points.Length - 1)]) - Place(points[Math.Max(i - 1, 0)]));
            Vector3 x = Unit(Vector3.Cross(along, Vector3.UnitZ));
            // Thins evenly to 38% at the tip: a beam of .046 ends with about .017.
            float radius = thick * (1 - 0.62f * i / (points.Length - 1f));
            // The colour lightens faster than the horn thins: it is two thirds of the way at the
            // second point and fully pale from the third.
            rings.Add(new Ring(Place(points[i]), x, Vector3.Cross(x, along), radius, radius,
                Vector3.Lerp(Rgb("a08f7c"), Rgb("d9cdb6"), Math.Clamp(i / 1.5f, 0, 1))));
        }
        shape.Tube(6, rings, 60);

        // Mirrors the points before the rings' axes are calculated from them. Mirroring finished
        // rings instead would reverse their turning sense on one side.
        Vector3 Place((float X, float Y, float Z) point) => new(side * point.X, point.Y, point.Z);
    }

    private static void Lamp(ShapeBuilder shape, Vector3 place, float size) => shape.In(At(place, scale: size), () =>
    {
        shape.Glow = 1;
        shape.Upright(6, "ffbf5a", 30, -.07f, .040f, .040f, 0, -.05f, .062f, .062f, 0, .03f, .056f, .056f, 0, .05f, .02f, .02f, 0);
        shape.Glow = 0;
        // The cap's tip is at .13, which is the Wire given in Lamps, so at size 1 the lamp reaches
        // exactly up to its bone.
        shape.Upright(6, "4a3d44", 30, .035f, .074f, .074f, 0, .085f, .02f, .02f, 0, .13f, .008f, .008f, 0);
    });

    private static Body MakeBody(Hung[] lamps)
    {
        // Each line has a bone, its parent and its position. A star covers both sides: the code
        // looks these bones up with L and R in its place. The lamps' lines come after this text,
        // when their parents are already listed.
        const string Frame = """
            Bip01||0,1.08,-.05
            Bip01 Pelvis|Bip01|0,1.08,-.42
            Bip01 Spine|Bip01|0,1.10,-.10
            Bip01 Spine1|Bip01 Spine|0,1.12,.18
            Bip01 Neck|Bip01 Spine1|0,1.24,.40
            Bip01 Head|Bip01 Neck|0,1.56,.58
            Bip01 Tail|Bip01 Pelvis|0,1.18,-.62
            Bip01 Tail1|Bip01 Tail|0,1.12,-.74
            Bip01 * UpperArm|Bip01 Spine1|.13,1.00,.28
            Bip01 * Forearm|Bip01 * UpperArm|.14,.56,.32
            Bip01 * Hand|Bip01 * Forearm|.14,.11,.27
            Bip01 * Thigh|Bip01 Pelvis|.13,1.02,-.44
            Bip01 * Calf|Bip01 * Thigh|.14,.52,-.61
            Bip01 * Foot|Bip01 * Calf|.14,.11,-.50
            """;
        // The bone sits at the top of the wire, so that the lamp swings from there and not about
        // its own middle: a lamp at Y 2.00 with a wire of .13 gets its bone at 2.13. Wire isn't
        // multiplied by Size, so it must already suit the lamp's scale. Invariant formatting keeps
        // a decimal comma from mixing with the commas between coordinates.
        string text = Frame + string.Concat(lamps.Select(static (lamp, i) =>
            FormattableString.Invariant($"\nLamp{i}|{lamp.From}|{lamp.Place.X},{lamp.Place.Y + lamp.Wire},{lamp.Place.Z}")));
        // This first body serves only to look up bones, as an object initialiser can't refer to
        // the object it is filling. The second has the same text, so the bones found here fit it
        // too.
        var bones = new Body(text);
        // The sign of bend agrees with the frame: the front middle joint lies forward of the line
        // from top to end, the hind one behind it. The keys come out as FL, FR, BL and BR.
        Body.Leg Limb(string side, string upper, string middle, string end, float bend, string key) =>
            new(bones[$"Bip01 {side} {upper}"], bones[$"Bip01 {side} {middle}"], bones[$"Bip01 {side} {end}"], bend, key + side);
        return new Body(text)
        {
            Plumb = [.. lamps.Select((_, i) => bones[$"Lamp{i}"])],
            Legs = [Limb("L", "UpperArm", "Forearm", "Hand", 1, "F"), Limb("R", "UpperArm", "Forearm", "Hand", 1, "F"),
                Limb("L", "Thigh", "Calf", "Foot", -1, "B"), Limb("R", "Thigh", "Calf", "Foot", -1, "B")],
        };
    }

    /// <param name="Make">Makes the lamp's shape.</param>
    /// <param name="Wire">The length of the wire from the lamp's middle up to where it hangs.</param>
    /// <param name="From">The bone from which it hangs.</param>
    internal readonly record struct Hung(Action<ShapeBuilder, Vector3, float> Make,
        Vector3 Place, float Size, float Wire, string From = "Bip01 Head");
}
