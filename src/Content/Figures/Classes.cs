/*
 * Builds the complete model of a class: skeleton, clothes, weapons and movements. Make takes a key
 * of s_wardrobes, runs the functions stored there, adds the shirt, the stick and the things found
 * in the game, and joins the first outfit into one simple part. Found, Shirt and the methods they
 * call choose colours and cuts by the class name, and Warrior is served by their default branches.
 * The methods that add to a head, such as Hood or Moon, are handed to Heads.Make and draw into the
 * Human they get. Unless they choose bones themselves, as Scarf does, they use those already in
 * force.
 */
using Tiv.Content.Models;
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Figures;

/// <summary>Makes the figures of the seven classes. Each is recognised first by its outline, then by its main colour.</summary>
internal static class Classes
{
    private const string Steel = "b9c3d4";
    private const string Gold = "e9b64c";
    private const string Paper = "f6efe2";
    private const string Lotus = "d9788f";
    /// <summary>
    /// In this class only the two versions of the Sunday skirt use this; the other skirts keep the
    /// default of 0 and hang smooth.
    /// </summary>
    private const float Pleats = 0.16f;

    /// <summary>The name of the part that shows a class's first outfit in one piece and without details, for players in a large crowd.</summary>
    private const string Simple = "Dummy";

    /// <summary>
    /// Holds functions instead of meshes, so nothing is built before Make asks for it, and each
    /// call of Make builds anew. The ending of a name has a meaning: parts that end in _1 form the
    /// simple figure for crowds. A first top is missing from these lists because Shirt makes it. A
    /// class added here also needs its branches in OwnColour, Lamplight, Tide and Skin, else it
    /// gets the Warrior's colours without any error.
    /// </summary>
    private static readonly Dictionary<string, Func<MeshData>[]> s_wardrobes = new()
    {
        ["Warrior"] =
        [
            () => Heads.Make("warrior_head_1", new Face("f2c49c", "a8452c", HairCut.Short, Brow: 13, Nose: 1.25f)),
            () => Heads.Make("warrior_head_2", new Face("f2c49c", "4a3a38", HairCut.Tail, "6a4a30", 10, Open: 0.9f)),
            () => Tops.Plate("warrior_top_2", Steel, Gold, "8e2f33", "c8373b"),
            () => Bottoms.Trousers("warrior_bottoms_1", "54404a", "6b4634", "b98a55", tabard: "c8373b"),
            () => Bottoms.Trousers("warrior_bottoms_2", "54404a", "6b4634", "6b4634", Steel, "c8373b"),
            () => Weapons.Blade("warrior_weapon_1", 1.1f, 0.1f, "cfdae8", "a8713f", "b98a55"),
            () => Weapons.Blade("warrior_weapon_2", 1.33f, 0.125f, "dbe6f4", Gold, "e04a3a"),
        ],
        ["Archer"] =
        [
            () => Heads.Make("archer_head_1", new Face("f2c9a4", "e0b25c", HairCut.Fringe, "4a8a5a", Smile: 0.7f, Freckles: true),
                human => Hood(human, "5f8f46")),
            () => Heads.Make("archer_head_2", new Face("f2c9a4", "2c2a33", HairCut.Plait, "3f6f90", Covered: true, Open: 0.9f, Smile: 0.7f),
                human => Feathered(human, "2f5a4a", Gold)),
            () => Tops.Coat("archer_top_2", "2f5a4a", Gold, "e9bb94", cape: "a8452c", fur: true),
            () => Bottoms.Tails("archer_bottoms_1", "5f8f46", "8a6a44", "6b5a48", "6b4a34", "8a6a44", 0.48f),
            () => Bottoms.Tails("archer_bottoms_2", "2f5a4a", Gold, "5a4638", "7a4a30", "a8452c", 0.52f),
            () => Weapons.Bow("archer_weapon_1", "a8713f", "5b3a2c", 0.72f),
            () => Weapons.Bow("archer_weapon_2", Gold, "a8452c", 0.86f),
        ],
        ["Sorceress"] =
        [
            () => Heads.Make("sorceress_head_1", new Face("f7d3b5", "a9b5d0", HairCut.Long, "4a6fc8", -2, Nose: 0.85f), Moon),
            () => Heads.Make("sorceress_head_2", new Face("f7d3b5", "3a3448", HairCut.Buns, "7a5ac8", Nose: 0.85f, Smile: 1.4f), Moon),
            () => Tops.Robe("sorceress_top_2", "6f9cf0", "3d419c", Paper, "efc8a6"),
            () => Bottoms.Robe("sorceress_bottoms_1", "3d419c", Paper, "f0c25a", "4a4a8a"),
            () => Bottoms.Robe("sorceress_bottoms_2", "6f9cf0", Paper, "3d419c", "6a7ab0"),
            () => Weapons.Staff("sorceress_weapon_1", "8a5a3a", Weapons.Moon("7ff0ff", "f0c25a")),
            () => Weapons.Staff("sorceress_weapon_2", "e9dfc8", Weapons.Moon("c8a0ff", "b9c3d4")),
        ],
        ["Rogue"] =
        [
            () => Heads.Make("rogue_head_1", new Face("eec09c", "2e2a38", HairCut.Short, "c8823a", 8, Open: 0.9f, Smile: 1.7f),
                human => Scarf(human, "e0683a")),
            () => Heads.Make("rogue_head_2", new Face("eec09c", "c0442e", HairCut.Tail, "4a6a5a", 8, Smile: 1.6f, Freckles: true),
                human => Scarf(human, "a2528c")),
            () => Tops.Coat("rogue_top_2", "2f3358", "f0a03c", "e0ac86", cape: "d9512e"),
            () => Bottoms.Trousers("rogue_bottoms_1", "2f2c3e", "4a3a38", "e0683a"),
            () => Bottoms.Trousers("rogue_bottoms_2", "3f2f52", "7a3f2c", "f0a03c"),
            () => Weapons.Blade("rogue_weapon_1", 0.55f, 0.06f, "cfd8e0", "5a4a4e", "e0683a"),
            () => Weapons.Blade("rogue_weapon_2", 0.62f, 0.075f, "dfe6f0", "f0a03c", "d9512e"),
        ],
        ["Paladin"] =
        [
            () =>
                Heads.Make("paladin_head_1", new Face("c98f68", "2f2624", HairCut.Curls, "5a4632", -3, Nose: 1.4f),
                    human => Beard(human, "3d302c", 1.1f)),
            () => Heads.Make("paladin_head_2", new Face("c98f68", "3a2c28", HairCut.Tail, "4a3a2a", -3, Nose: 1.2f)),
            () => Tops.Plate("paladin_top_2", "4aa68d", Gold, Paper, null, "fff0b0"),
            () => Bottoms.Tails("paladin_bottoms_1", Paper, "d9a441", "6b5a48", "7a4e38", "d9a441", 0.6f),
            () => Bottoms.Tails("paladin_bottoms_2", "2f6a5a", Gold, "4a5a58", "5b4a44", Gold, 0.6f),
            () => Weapons.Staff("paladin_weapon_1", "8a5a3a", Weapons.Mallet("c9bda8", "d9a441")),
            () => Weapons.Staff("paladin_weapon_2", "6b4634", Weapons.Mallet("e9dfc8", Gold)),
        ],
        ["Warlock"] =
        [
            () => Heads.Make("warlock_head_1", new Face("e8d0c0", "7a4fa0", HairCut.Parted, "9a5ad0", 12, Open: 0.84f, Smile: 1.3f)),
            () => Heads.Make("warlock_head_2", new Face("e8d0c0", "e8e4ee", HairCut.Long, "c85a5a", 10, Open: 0.84f, Smile: 0.7f)),
            () => Tops.Robe("warlock_top_2", "2e2a40", "e0683a", "3b3453", "dcc0ae", "ff8a5a"),
            () => Bottoms.Tails("warlock_bottoms_1", "6a3f8c", "2e2a40", "2e2a40", "3a2c38", "c9a35c", 0.74f),
            () => Bottoms.Tails("warlock_bottoms_2", "2e2a40", "e0683a", "3a3044", "2c2228", "e0683a", 0.74f),
            () => Weapons.Staff("warlock_weapon_1", "7a5640", Weapons.Tally("94704e", "c87aff")),
            () => Weapons.Staff("warlock_weapon_2", "2c2228", Weapons.Tally("6a4a3c", "ff8a5a")),
        ],
        ["Lancer"] =
        [
            () => Heads.Make("lancer_head_1", new Face("f0c8a4", "3a2c30", HairCut.Long, "3f8a8a", 4, Open: 0.95f), Circlet),
            () => Heads.Make("lancer_head_2", new Face("f0c8a4", "6f8298", HairCut.Short, "4a7a5a", 8), HeronPlumes),
            () => Tops.Plate("lancer_top_2", "c9d3dc", "4aa68d", Paper, "4aa68d", "fff0b0"),
            () => Bottoms.Tails("lancer_bottoms_1", "2f8a8a", Gold, "4a4450", "6b4a3a", Gold, 0.44f),
            () => Bottoms.Tails("lancer_bottoms_2", Paper, "4aa68d", "5a5a60", "5b4a44", "4aa68d", 0.44f),
            () => Weapons.Staff("lancer_weapon_1", "8a5a3a", Weapons.Point("dbe6f4", "a8333a")),
            () => Weapons.Staff("lancer_weapon_2", "3f6c5e", Weapons.Point("e6f0e6", "4aa68d")),
        ],
    };

    /// <summary>
    /// Clothes that players find in the game. Each class gets its own version, to match its other clothes; the colour
    /// of the hands stays.
    /// </summary>
    private static MeshData[] Found(string name) =>
    [
        Tops.Coat("ferry_coat", OwnColour(name), "e4efe0", Skin(name)),
        Lamplight("lamplight_coat", name),
        Sunday("sunday_coat", name),
        Tide("tide_cuirass", name),
        Bottoms.Trousers("tide_greaves", "3d5f7a", "4a5a68", "e9dfc8", "7fa8c8"),
        name is "Sorceress" or "Warlock"
            ? Bottoms.Robe("sunday_skirt", Lotus, Paper, Gold, "6b4634", Pleats)
            : Bottoms.Tails("sunday_skirt", Lotus, Paper, "54404a", "6b4634", Gold, 0.44f, Pleats),
    ];

    /// <summary>The plain shirt that is shown if a character wears nothing else.</summary>
    private static MeshData Shirt(string name) => Tops.Shirt($"{name.ToLowerInvariant()}_top_1", "efe2c8", OwnColour(name), Skin(name));

    /// <summary>The main colour of a class.</summary>
    private static string OwnColour(string name) => name switch
    {
        "Archer" => "6f9f45",
        "Sorceress" => "5a68c8",
        "Rogue" => "e0763a",
        "Paladin" => "dba53c",
        "Warlock" => "8450a8",
        "Lancer" => "2f9292",
        _ => "ac3a40",
    };

    /// <summary>The lamplight coat, in dark red with warm trimmings. Classes that wear robes get a robe.</summary>
    private static MeshData Lamplight(string part, string name) => name switch
    {
        "Archer" => Tops.Coat(part, "94492f", "e8c88a", Skin(name), cape: "4f6b3a", fur: true),
        "Sorceress" => Tops.Robe(part, "94323f", "ffc766", Paper, Skin(name), "ffb04a"),
        "Rogue" => Tops.Coat(part, "7c2a35", "e0683a", Skin(name), cape: "3a3650", fur: true),
        "Warlock" => Tops.Robe(part, "7a2440", "ffb04a", "2e2a40", Skin(name), "ffb04a"),
        "Lancer" => Tops.Coat(part, "8e2f3a", Paper, Skin(name), cape: "2f8a8a", fur: true),
        _ => Tops.Coat(part, "a8333a", Gold, Skin(name), cape: "7a2440", fur: true),
    };

    /// <summary>The Sunday coat, in lotus pink and cream.</summary>
    private static MeshData Sunday(string part, string name) => name is "Sorceress" or "Warlock"
        ? Tops.Robe(part, Lotus, Gold, Paper, Skin(name), "fff0b0")
        : Tops.Coat(part, Lotus, Paper, Skin(name), cape: "2f8a8a", fur: true);

    /// <summary>
    /// Every class gets a cuirass here, also the two that wear robes in Lamplight and Sunday. The
    /// third colour repeats one from the class's other clothes: the Archer's 5f8f46 is that of the
    /// first skirts, the Warrior's 3d5f7a that of the tide greaves.
    /// </summary>
    private static MeshData Tide(string part, string name) => name switch
    {
        "Archer" => Tops.Plate(part, "7fa8c8", "e9dfc8", "5f8f46", null, "8fe6ff"),
        "Sorceress" => Tops.Plate(part, "8fb0d8", Paper, "3d419c", null, "8fe6ff"),
        "Rogue" => Tops.Plate(part, "6f94b4", "e0683a", "3a3650", null, "8fe6ff"),
        "Paladin" => Tops.Plate(part, "7fa8c8", Gold, Paper, null, "8fe6ff"),
        "Warlock" => Tops.Plate(part, "7f98c4", "c9a35c", "6a3f8c", null, "c87aff"),
        "Lancer" => Tops.Plate(part, "7fa8c8", Gold, "2f8a8a", null, "8fe6ff"),
        _ => Tops.Plate(part, "7fa8c8", "e9dfc8", "3d5f7a", null, "8fe6ff"),
    };

    /// <summary>
    /// Colours the hands for the shirt and the found coats. Paladin, Sorceress and Warlock have the
    /// same value as in their faces, so both must change together; the other classes share one
    /// tone.
    /// </summary>
    private static string Skin(string name) =>
        name switch { "Paladin" => "c98f68", "Sorceress" => "f7d3b5", "Warlock" => "e8d0c0", _ => "f0c8a4" };

    /// <summary>
    /// Make accepts exactly these names, upper and lower case included.
    /// </summary>
    public static IEnumerable<string> Names => s_wardrobes.Keys;

    /// <summary>
    /// Lowers the name independently of the language of the system, so that the same movements are
    /// found everywhere. The name isn't checked against the wardrobes.
    /// </summary>
    public static string[] MovementsOf(string name) => ["people", name.ToLowerInvariant()];

    /// <summary>
    /// Throws if the name is no key of the wardrobes, or if a lobby movement is missing and the
    /// movement it is copied from is missing as well.
    /// </summary>
    public static ModelData Make(string name, Movements movements)
    {
        ClipData[] clips = movements.Make(Human.Body, MovementsOf(name));
        MeshData[] wardrobe =
        [
            .. s_wardrobes[name].Select(static part => part()), Shirt(name), Weapons.Stick(name), .. Found(name), .. FoundWeapons.Of(name),
        ];
        // Picks by name alone: warrior_head_1, warrior_top_1 and warrior_bottoms_1 belong to it,
        // warrior_head_2 and ferry_coat don't. Any new part whose name ends in _1 would therefore
        // also show up in the crowd figure.
        IEnumerable<MeshData> firstClothes = wardrobe.Where(static part => part.Name.EndsWith("_1", StringComparison.Ordinal));
        // Takes the version for a distance where a part has one, and else the part itself. The
        // joined mesh isn't in the wardrobe when the parts are picked, so it can't contain itself.
        MeshData simple = MeshData.Join(Simple, firstClothes.Select(static part => part.Far ?? part));
        // Each lobby movement is a renamed copy: Select_Stand is Stand, Creat_Stand is
        // Stand_Battle and Creat_Action is Attack_B. If the clips already have one with the
        // lobby's name, Shown gives nothing, so no name appears twice.
        return new ModelData(Human.Body.Skeleton, [.. wardrobe, simple],
            [.. clips, .. Shown("Select_Stand", "Stand"), .. Shown("Creat_Stand", "Stand_Battle"), .. Shown("Creat_Action", "Attack_B")]);

        // the lobby shows movements of fighting, but without their events, because nobody is hit there; a class may have its own
        IEnumerable<ClipData> Shown(string lobby, string like) =>
            clips.Any(clip => clip.Name == lobby) ? [] : [clips.First(clip => clip.Name == like) with { Name = lobby, Events = [] }];
    }

    internal static void Hood(Human human, string cloth)
    {
        Vector3 light = Rgb(cloth);
        // The function shrinks the ball where the face is, instead of cutting a hole. Straight
        // ahead gives 1, above the step, so the half depth falls to 0.262 * 0.62 = 0.162 and the
        // front lies at z 0.127, behind the face. Straight up gives -0.42 and keeps the full size.
        human.Shape.Ball(new Vector3(0, 1.745f, -0.035f), new Vector3(0.262f, 0.268f, 0.262f), 3, _ => light,
            direction => Noise.Mix(1, 0.62f, Noise.Step(0.5f, 0.74f, direction.Z - direction.Y * 0.42f)));
        List<Ring> tip = [];
        // The tip begins just inside the ball, with 0.24 against about 0.245 at height 1.84, and
        // comes out of it further up, so no seam shows. Each ring lies further back than the one
        // before, which bends the tip backwards.
        foreach ((float y, float radius, float back) in (ReadOnlySpan<(float, float, float)>)
        [
            (1.84f, .24f, -.05f), (1.93f, .205f, -.065f), (2.05f, .135f, -.10f), (2.18f, .07f, -.15f), (2.30f, .008f, -.21f),
        ])
        {
            tip.Add(new Ring(new Vector3(0, y, back), Vector3.UnitX, Vector3.UnitZ, radius, radius, light));
        }
        human.Shape.Tube(14, tip, 60);
    }

    /// <summary>A ranger's hat, pointed in front and turned up behind, with a long heron's feather.</summary>
    private static void Feathered(Human human, string cloth, string band)
    {
        Ring Flat(float y, float wide, float deep, float ahead, string color) =>
            new(new Vector3(0, y, ahead), Vector3.UnitX, Vector3.UnitZ, wide, deep, Rgb(color));
        // The third ring reaches 0.03 + 0.38 = 0.41 forwards, 0.35 backwards and 0.295 to the
        // sides, which makes the brim long and narrow.
        Ring[] brim =
        [
            Flat(1.835f, .24f, .25f, -.02f, cloth), Flat(1.83f, .29f, .37f, .03f, cloth),
            Flat(1.85f, .295f, .38f, .03f, cloth), Flat(1.865f, .262f, .268f, -.02f, band),
        ];
        // Starts 0.005 below the end of the brim, so that the two tubes overlap. The rings at 1.91
        // and 1.912 are a step from band to cloth: nearly the same height keeps the colours from
        // running into each other, and the band stands out by 0.01.
        Ring[] crown =
        [
            Flat(1.86f, .264f, .27f, -.02f, band), Flat(1.91f, .256f, .262f, -.022f, band), Flat(1.912f, .246f, .252f, -.022f, cloth),
            Flat(2.02f, .19f, .215f, -.03f, cloth), Flat(2.11f, .10f, .15f, -.03f, cloth), Flat(2.135f, .01f, .06f, -.02f, cloth),
        ];
        human.Shape.Tube(18, brim, 50);
        human.Shape.Tube(18, crown, 50);
        human.Shape.Limb(6, new Vector3(0.21f, 1.88f, 0.03f), new Vector3(0.3f, 2.3f, -0.36f), Paper, 50, 2,
            0, .012f, .008f, .2f, .05f, .01f, .6f, .06f, .01f, .9f, .035f, .008f, 1, .004f, .004f);
    }

    /// <summary>A beard that hangs from the chin, low enough to leave the mouth visible.</summary>
    internal static void Beard(Human human, string hair, float length)
    {
        // The length moves only the lower end; the thickness stays. The Paladin's 1.1 puts the tip
        // at 1.552 - 0.0935 = 1.4585.
        human.Shape.Limb(9, new Vector3(0, 1.552f, 0.176f), new Vector3(0, 1.552f - 0.085f * length, 0.192f), hair, 60, 3,
            0, .05f, .022f, .2f, .072f, .036f, .55f, .058f, .036f, 1, .006f, .006f);
        Moustache(human, hair, 1);
    }

    /// <summary>
    /// Draws one half on each side of the nose. The size changes reach and thickness, but the inner
    /// end, the droop of 0.03 and the pointed tips stay as they are.
    /// </summary>
    internal static void Moustache(Human human, string hair, float size) =>
        Human.Sides((side, _) =>
            human.Shape.Limb(6, new Vector3(side * 0.006f, 1.588f, 0.208f), new Vector3(side * 0.078f * size, 1.558f, 0.186f), hair, 60, 2,
                0, .011f * size, .011f * size, .4f, .015f * size, .013f * size, 1, .003f, .003f));

    /// <summary>A crescent moon with a star, pinned flat on her hair. If it stood up, it would look like horns.</summary>
    private static void Moon(Human human)
    {
        // The direction points to the right, up and forwards. Its cross product with the y axis
        // gives a level direction along the surface of the head.
        Vector3 head = new(0, 1.74f, -0.01f), outwards = Unit(new Vector3(0.66f, 0.62f, 0.42f)),
            wide = Unit(Vector3.Cross(Vector3.UnitY, outwards));
        // Both parts of this sum are at right angles to outwards, so the moon lies flat on the
        // head. The added half of wide tilts it by about 27 degrees. The middle, 0.262 from the
        // centre of the head, comes to about (0.17, 1.90, 0.10).
        Vector3 up = Unit(Vector3.Cross(outwards, wide) + 0.5f * wide), heart = head + outwards * 0.262f;
        Weapons.Crescent(human.Shape, heart, Unit(Vector3.Cross(up, outwards)), up, 0.085f, 0.03f, "f0c25a");
        // Set after the crescent is drawn, so only the star glows, and set back for whatever is
        // drawn next.
        human.Shape.Glow = 0.8f;
        human.Shape.Ball(heart + 0.02f * up, new Vector3(0.03f), 1, "fff0b0");
        human.Shape.Glow = 0;
    }

    /// <summary>
    /// Makes a collar that follows the chest and two long ends on the back that hang on the bones
    /// of the cape. Those bones stay chosen afterwards.
    /// </summary>
    private static void Scarf(Human human, string cloth)
    {
        human.On("Bip01 Spine1");
        human.Shape.Upright(14, cloth, 50,
            1.37f, .15f, .13f, 0, 1.41f, .175f, .155f, .01f, 1.46f, .165f, .15f, .012f, 1.49f, .13f, .12f, .01f);
        human.Along(0.34f, "Cape01", "Cape02"); // the cloth bends along its whole length
        // The left end is longer than the right one. The side is also added inside the sines
        // below, so the two ends wave differently and don't look like mirror images.
        foreach ((float side, float length) in (ReadOnlySpan<(float, float)>)[(-1, 0.72f), (1, 0.54f)])
        {
            List<Ring> rings = [];
            for (int i = 0; i <= 9; i++)
            {
                // Runs from 0 at the neck to 1 at the tip in ten rings. The waves are multiplied
                // by it, so the cloth is still at the collar and swings out more the lower it
                // hangs.
                float at = i / 9f;
                float wave = MathF.Sin(at * 5.5f + side);
                var middle = new Vector3(
                    side * (0.045f + 0.09f * at) + 0.028f * wave * at,
                    1.43f - length * at,
                    -0.15f - 0.05f * at - 0.03f * MathF.Sin(at * 7 + side) * at);
                // The two directions stay at right angles, since their product is 0.5 * wave * at
                // minus the same, and they twist the cloth along with the wave. The half width
                // grows from 0.052 to 0.068 down to the middle and then tapers to 0.068 * 0.3 =
                // 0.02 at the tip.
                rings.Add(new Ring(middle, Unit(new Vector3(1, 0, -0.5f * wave * at)), Unit(new Vector3(0.5f * wave * at, 0, 1)),
                    Noise.Mix(0.052f, 0.068f, Noise.Step(0, 0.5f, at)) * Noise.Mix(1, 0.3f, Noise.Step(0.5f, 1, at)),
                    0.014f, Rgb(cloth), 3));
            }
            human.Shape.Tube(6, rings, 60);
        }
    }

    private static void Circlet(Human human)
    {
        human.Shape.Gloss = 0.8f;
        human.Shape.Upright(20, Gold, 40, 1.80f, .255f, .26f, -.01f, 1.805f, .266f, .272f, -.01f,
            1.826f, .266f, .271f, -.01f, 1.831f, .255f, .26f, -.01f);
        // The front of the band lies at -0.01 + 0.272 = 0.262, so the stone is set halfway into
        // it. It is drawn before the gloss ends and shines like the metal.
        human.Shape.Ball(new Vector3(0, 1.816f, 0.261f), new Vector3(0.026f), 1, "8fe6ff");
        human.Shape.Gloss = 0;
    }

    /// <summary>Heron feathers behind the head, held by a band.</summary>
    private static void HeronPlumes(Human human)
    {
        human.Shape.Upright(16, "2f6a5a", 40, 1.795f, .25f, .25f, -.01f, 1.8f, .262f, .265f, -.01f, 1.835f, .262f, .263f, -.01f, 1.84f,
            .25f, .25f, -.01f);
        // Here the side doesn't mirror anything: both feathers are rooted at the same place on the
        // right of the head. It only spreads their tips and picks the colour. For -1 the light one
        // ends at x 0.39 and height 2.02, for 1 the dark one at 0.29 and 2.22.
        Human.Sides((side, _) =>
            human.Shape.Limb(6, new Vector3(0.2f, 1.81f, -0.08f), new Vector3(0.34f - 0.05f * side, 2.12f + 0.1f * side, -0.36f),
                side < 0 ? Paper : "2e2a38", 50, 2,
                0, .01f, .008f, .3f, .034f, .01f, .7f, .028f, .01f, 1, .003f, .003f));
    }
}
