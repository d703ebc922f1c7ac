using Tiv.Content.Models;

namespace Tiv.Content.Figures;

/// <summary>Makes the people of the river who trade, offer services or give quests.</summary>
internal static class Townspeople
{
    private const string Paper = "f3ead8";

    /// <param name="Ways">The file of movements that shows the person's character.</param>
    private readonly record struct Person(string Ways, Face Face, Func<string, MeshData> Top,
        Func<string, MeshData> Bottom, Action<Human>? Hat = null, Func<string, MeshData>? Held = null);

    private static readonly Dictionary<string, Person> s_people = new()
    {
        ["ganwol"] = new("ferryman", new Face("e3b48e", "d9d2c8", HairCut.None, "4a4038", -6),
            name => Tops.Coat(name, "4aa68d", "d7ebdc", "e3b48e"),
            name => Bottoms.Tails(name, "4aa68d", "d7ebdc", "54606a", "5a4a3e", "d9b36a", 0.7f),
            human =>
            {
                Classes.Hood(human, "f8f3e8");
                Ribbon(human, "4aa68d");
                Nape(human, "f8f3e8", Tops.Darker("4aa68d"));
                Classes.Beard(human, "d9d2c8", 1.9f);
            },
            name => Weapons.Staff(name, "8a6a44", Lantern, Pole)),
        ["quince"] = Provisioner("8a6a50", "c8503c", human => { Wreath(human, "8a6a50"); Classes.Moustache(human, "8a6a50", 1.5f); }),
        ["quinces_brother"] = Provisioner("4a3a32", "3f7fa8", human => { Wreath(human, "4a3a32"); Classes.Beard(human, "4a3a32", 1.4f); }),
        ["saem"] = new("clerk", new Face("d9a988", "a9a4a0", HairCut.Tail, "5a6a7a"),
            name => Tops.Coat(name, "7d8794", "c9ced6", "d9a988"),
            name => Bottoms.Tails(name, "7d8794", "c9ced6", "4a4a55", "4a3f3a", "c9a35c", 0.66f)),
        ["saem_at_the_dry_box"] = new("clerk", new Face("d9a988", "a9a4a0", HairCut.Buns, "5a6a7a"),
            name => Tops.Coat(name, "8a6a52", "c9ced6", "d9a988"),
            name => Bottoms.Tails(name, "8a6a52", "c9ced6", "4a4a55", "4a3f3a", "c9a35c", 0.66f)),
        ["mallow"] = new("crier", new Face("f2cba8", "c88a5a", HairCut.Buns, "6a4a8a", 8),
            name => Tops.Coat(name, "8a5ab0", "e9dfc8", "f2cba8"),
            name => Bottoms.Tails(name, "8a5ab0", "e9dfc8", "5a4a66", "6b4634", "d9a441", 0.5f)),
        ["han_yeoul"] = new("clerk", new Face("f0c8a4", "a08468", HairCut.Long, "4a7a5a"),
            name => Tops.Coat(name, "4f8a5b", Paper, "f0c8a4"),
            name => Bottoms.Tails(name, "4f8a5b", Paper, "5a5048", "6b4a34", "4aa68d", 0.6f)),
        ["barley"] = new("worker", new Face("e6b88e", "d8b45c", HairCut.Short, "5a7a3a", -4, Covered: true),
            name => Tops.Coat(name, "7fa04a", "b98a5e", "e6b88e", cape: "8fae55"),
            name => Bottoms.Trousers(name, "6a5a44", "6b4a34", "b98a5e"), human => Straw(human, "d9bd78")),
        ["rye"] = new("worker", new Face("dfae84", "7a4a30", HairCut.Tail, "6a4a2a", 4, Covered: true),
            name => Tops.Coat(name, "b9853f", "e9dfc8", "dfae84"),
            name => Bottoms.Trousers(name, "5a6048", "6b4a34", "c9a35c"), human => Straw(human, "e6cc92")),
        ["leek"] = new("worker", new Face("dcae86", "e8e4da", HairCut.None, "5a5a4a", -6),
            name => Tops.Shirt(name, "dfe6d0", "6f9a4a", "dcae86", 1.1f), name => Bottoms.Trousers(name, "5a6048", "5b4634", "8a6a44"),
            human => { Wreath(human, "e8e4da"); Classes.Beard(human, "e8e4da", 1.2f); }),
        ["chive"] = new("idler", new Face("f4cfae", "4a5a3a", HairCut.Buns, "4a6a3a"),
            name => Tops.Coat(name, "5f8f6a", Paper, "f4cfae"), name => Bottoms.Robe(name, "5f8f6a", Paper, "d9a441", "5a5a44")),
        ["gatekeeper"] = new("guard", new Face("d8b08c", "8a6a4a", HairCut.Tail, "4a4a4a", 10),
            name => Tops.Plate(name, "9aa4b0", "7fae4a", "3f5f4a", null),
            name => Bottoms.Trousers(name, "3f5f4a", "4a3f3a", "6b4634", "9aa4b0"), null,
            name => Weapons.Staff(name, "6b4634", Weapons.Point("dbe6f4", "7fae4a"))),
        ["gate_warden"] = new("guard", new Face("c99a74", "3a3434", HairCut.Short, "4a4a4a", 10),
            name => Tops.Plate(name, "9aa4b0", "c9a35c", "4a5a6a", null),
            name => Bottoms.Trousers(name, "4a5a6a", "4a3f3a", "6b4634", "9aa4b0"), null,
            name => Weapons.Staff(name, "6b4634", Weapons.Point("dbe6f4", "4a7ba6"))),
        ["islet_ferrywoman"] = new("ferryman", new Face("e0ac86", "5a4038", HairCut.Tail, "3f7a8a"),
            name => Tops.Coat(name, "3f8aa0", "e9dfc8", "e0ac86"), name => Bottoms.Trousers(name, "4a5a60", "6b4a34", "c9a35c"),
            human => Straw(human, "e0c88a"), name => Weapons.Staff(name, "8a6a44", Lantern, Pole)),
        ["turnip"] = new("keeper", new Face("f0c09a", "c8a0b8", HairCut.Short, "7a4a6a", -5),
            name => Tops.Shirt(name, "efe2ea", "a86a94", "f0c09a", 1.2f), name => Bottoms.Trousers(name, "6a5068", "6b4634", "8a5d40")),
        ["sesame"] = new("keeper", new Face("c9956c", "2f2824", HairCut.Buns, "4a3a2a"),
            name => Tops.Coat(name, "c8913a", "3a3044", "c9956c"), name => Bottoms.Robe(name, "c8913a", "3a3044", "e9dfc8", "4a3a3a")),
        ["dalnae"] = new("idler", new Face("f4d0b0", "6a4a3a", HairCut.Long, "4a5a8a", -4),
            name => Tops.Shirt(name, Paper, "d97a8a", "f4d0b0"), name => Bottoms.Robe(name, "d97a8a", Paper, "8a5ab0", "6a4a4a")),
        ["haesaem"] = new("worker", new Face("e8bc96", "e0a04a", HairCut.Tail, "7a5a2a"),
            name => Tops.Shirt(name, "efe6d2", "4a7ba6", "e8bc96"),
            name => Bottoms.Tails(name, "2f5f80", "efe6d2", "4a5468", "7a4e38", "c9a35c", 0.44f),
            human => { Scarf(human, "e2674a"); Satchel(human); }),
        ["byeolbit"] = new("sorceress", new Face("f2cdb0", "3a3a5a", HairCut.Long, "5a7ac8"),
            name => Tops.Robe(name, "3a3f70", "f0c25a", "f6efe2", "f2cdb0", "ffd27a"),
            name => Bottoms.Robe(name, "3a3f70", "f0c25a", "f6efe2", "4a4a6a"), null, name => Weapons.Staff(name, "5a4a4e", Lantern)),
        ["newcomer"] = new("idler", new Face("f2c9a2", "8a4a2c", HairCut.Short, "5a6a4a", 4),
            name => Tops.Coat(name, "f0b93a", "fbe6b0", "f2c9a2", cape: "f0b93a"),
            name => Bottoms.Trousers(name, "4a6a8a", "d8402c", "fbe6b0"),
            human => Bundle(human, "c8503c"), name => Weapons.Staff(name, "8a6a44", Lantern)),
        ["weir_carpenter"] = new("worker", new Face("d9a67e", "6a4a34", HairCut.Short, "5a4a3a", 6),
            name => Tops.Shirt(name, "e6dcc8", "a8713f", "d9a67e"), name => Bottoms.Trousers(name, "6a5a48", "5b4634", "8a5d40")),
        ["sluice_keeper"] = new("clerk", new Face("e3b48e", "8a8a90", HairCut.Short, "4a5a6a"),
            name => Tops.Coat(name, "4a6a8a", "c9ced6", "e3b48e"), name => Bottoms.Trousers(name, "4a4f5a", "4a3f3a", "c9a35c")),
        ["sluice_guard"] = new("guard", new Face("c9956c", "2f2824", HairCut.Tail, "3a3a3a", 10),
            name => Tops.Plate(name, "8a94a0", "4aa68d", "3d5f7a", null),
            name => Bottoms.Trousers(name, "3d5f7a", "4a3f3a", "6b4634", "8a94a0"), null,
            name => Weapons.Staff(name, "6b4634", Weapons.Point("dbe6f4", "4aa68d"))),
    };

    /// <summary>A member of the provisioner family. All wear the same apron; only hair and cap tell them apart.</summary>
    private static Person Provisioner(string brows, string cap, Action<Human> hair) =>
        new("keeper", new Face("f0bd93", brows, HairCut.None, "5a4632", -7),
            name => Tops.Shirt(name, Paper, "4f8a5b", "f0bd93", 1.3f),
            name => Bottoms.Tails(name, "dba63f", "c8913a", "6a5a78", "7a4e38", "8a5d40", 0.46f),
            human => { hair(human); Cap(human, cap); Ladle(human); });

    /// <summary>The height at which a person's name is shown, and how far hair may reach above it. A high hat raises the name.</summary>
    private const float Height = 1.8f, Hair = 0.2f;

    /// <summary>The length of a pole below the hand, so that it stands on the ground.</summary>
    private const float Pole = 1.32f;

    public static IEnumerable<string> Names => s_people.Keys;

    public static string[] MovementsOf(string name) => ["people", s_people[name].Ways];

    public static ModelData Make(string name, Movements movements)
    {
        Person person = s_people[name];
        List<MeshData> parts = [Heads.Make("head", person.Face, person.Hat), person.Top("top"), person.Bottom("bottoms")];
        if (person.Held != null)
        {
            parts.Add(person.Held("held"));
        }
        float top = parts[0].Vertices.Max(static vertex => vertex.Position.Y);
        return new ModelData(Human.Body.Skeleton, [.. parts], movements.Make(Human.Body, MovementsOf(name)))
        {
            Size = new Vector3(0.6f, MathF.Max(Height, top - Hair), 0.6f),
        };
    }

    private static void Lantern(ShapeBuilder shape, Vector3 end, Vector3 up)
    {
        Vector3 light = end + new Vector3(0.02f, 0.06f, 0.25f);
        shape.Limb(5, end, light + new Vector3(0, 0.15f, 0), "5a4a4e", 40, 2, 0, .014f, .014f, 1, .012f, .012f);
        shape.Glow = 1;
        shape.Limb(6, light - new Vector3(0, 0.1f, 0), light + new Vector3(0, 0.08f, 0), "ffbf5a", 30, 2,
            0, .05f, .05f, .2f, .085f, .085f, .8f, .075f, .075f, 1, .03f, .03f);
        shape.Glow = 0;
        shape.Limb(6, light + new Vector3(0, 0.06f, 0), light + new Vector3(0, 0.15f, 0), "4a3d44", 30, 2, 0, .1f, .1f, 1, .015f, .015f);
    }

    /// <summary>Curls from ear to ear around a bald head.</summary>
    private static void Wreath(Human human, string hair)
    {
        const int Curls = 33;
        for (int i = 0; i < Curls; i++)
        {
            (float sin, float cos) = MathF.SinCos(ShapeBuilder.Radians(70 + i * 220f / (Curls - 1)));
            human.Shape.Ball(new Vector3(0.2f * sin, 1.79f - i % 3 * 0.048f, 0.2f * cos - 0.01f),
                new Vector3(0.032f, 0.038f, 0.036f), 1, hair);
        }
    }

    /// <summary>A ribbon around a hood, tied behind, so that the hood is also recognised from there.</summary>
    private static void Ribbon(Human human, string cloth)
    {
        human.Shape.Upright(18, cloth, 50,
            1.858f, .23f, .23f, -.042f, 1.862f, .252f, .252f, -.042f, 1.935f, .222f, .226f, -.052f, 1.94f, .195f, .195f, -.06f);
        Vector3 knot = new(0, 1.887f, -0.295f);
        human.Shape.Ball(knot, new Vector3(0.034f, 0.03f, 0.024f), 1, cloth);
        Human.Sides((side, _) => human.Shape.Limb(6, knot, knot + new Vector3(side * 0.075f, -0.24f, -0.012f), cloth, 50, 2,
            0, .012f, .008f, .5f, .03f, .008f, 1, .036f, .006f));
    }

    /// <summary>The part of a hood that lies on the shoulders. Without it, the hood looks like a bald head from behind.</summary>
    private static void Nape(Human human, string cloth, string hem)
    {
        Ring Fold(float y, float wide, float deep, string color) =>
            new(new Vector3(0, y, -0.07f), Vector3.UnitX, Vector3.UnitZ, wide, deep, ShapeBuilder.Rgb(color));
        human.Shape.Tube(18,
            [Fold(1.66f, .21f, .185f, cloth), Fold(1.55f, .185f, .16f, cloth),
                Fold(1.43f, .26f, .2f, cloth), Fold(1.33f, .325f, .235f, cloth)],
            60);
        human.Shape.Tube(18, [Fold(1.33f, .327f, .237f, hem), Fold(1.285f, .345f, .247f, hem), Fold(1.29f, .31f, .21f, hem)], 60);
    }

    private static void Cap(Human human, string cloth)
    {
        human.Shape.Ball(new Vector3(0, 1.865f, -0.01f), new Vector3(0.225f, 0.085f, 0.225f), 2, cloth);
        human.Shape.Upright(14, Tops.Darker(cloth), 40,
            1.82f, .205f, .205f, -.005f, 1.825f, .222f, .222f, -.005f, 1.855f, .224f, .224f, -.005f);
    }

    /// <summary>A ladle in a loop of the belt, at the side where the hands don't hide it.</summary>
    private static void Ladle(Human human)
    {
        const string Steel = "aab6c6", Leather = "6b4230";
        human.On("Bip01 Pelvis");
        Vector3 hook = new(0.2f, 1.0f, 0.2f), bowl = new(0.25f, 0.66f, 0.26f);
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
    private static void Bundle(Human human, string cloth)
    {
        human.On("Bip01 Spine1");
        human.Shape.Ball(new Vector3(0, 1.3f, -0.33f), new Vector3(0.23f, 0.2f, 0.17f), 2, cloth);
        human.Shape.Ball(new Vector3(0, 1.5f, -0.33f), new Vector3(0.06f, 0.05f, 0.05f), 1, Tops.Darker(cloth));
        Human.Sides((side, _) => human.Shape.Limb(6, new Vector3(0, 1.5f, -0.33f),
            new Vector3(side * 0.13f, 1.6f, -0.35f), Tops.Darker(cloth), 40, 2,
            0, .02f, .012f, 1, .05f, .012f));
    }

    private static void Scarf(Human human, string cloth)
    {
        human.On("Bip01 Spine1");
        human.Shape.Upright(14, cloth, 45,
            1.37f, .15f, .13f, 0, 1.38f, .175f, .155f, 0, 1.43f, .155f, .14f, -.004f, 1.455f, .12f, .115f, -.008f);
        human.Shape.Ball(new Vector3(0.02f, 1.385f, 0.16f), new Vector3(0.035f, 0.032f, 0.026f), 2, cloth);
        foreach (float side in (ReadOnlySpan<float>)[-0.035f, 0.07f])
        {
            human.Shape.Limb(6, new Vector3(0.02f, 1.385f, 0.165f), new Vector3(side, 1.25f, 0.212f), Tops.Darker(cloth), 40, 3,
                0, .02f, .012f, .8f, .038f, .014f, 1, .034f, .012f);
        }
    }

    /// <summary>A satchel on a strap across the chest, with a letter in it.</summary>
    private static void Satchel(Human human)
    {
        const string Leather = "a8713f", Dark = "7a4e30";
        const int Pieces = 7;
        human.On("Bip01 Spine1");
        foreach (float front in (ReadOnlySpan<float>)[1, -1])
        {
            for (int i = 0; i < Pieces; i++)
            {
                human.Shape.Limb(6, Strap(i), Strap(i + 1), Dark, 40, 2, 0, .019f, .019f, 1, .019f, .019f);
            }

            Vector3 Strap(int piece)
            {
                float share = piece / (float)Pieces;
                (float x, float y) = (0.14f - 0.35f * share, 1.41f - 0.44f * share);
                float narrow = Noise.Step(1.22f, 1.42f, y);
                float round = MathF.Sqrt(MathF.Max(0, 1 - MathF.Pow(x / Noise.Mix(0.225f, 0.15f, narrow), 2)));
                return new Vector3(x, y, front * round * Noise.Mix(0.205f, 0.13f, narrow));
            }
        }
        human.On("Bip01 Pelvis");
        human.Shape.Box(new Vector3(-0.255f, 0.85f, 0.06f), new Vector3(0.05f, 0.1f, 0.12f), Leather, 0.02f);
        human.Shape.Box(new Vector3(-0.262f, 0.9f, 0.06f), new Vector3(0.055f, 0.06f, 0.126f), Dark, 0.02f);
        human.Shape.Ball(new Vector3(-0.318f, 0.86f, 0.06f), new Vector3(0.014f, 0.02f, 0.02f), 1, "e9b64c");
        human.Shape.Box(new Vector3(-0.25f, 0.98f, 0.1f), new Vector3(0.008f, 0.06f, 0.05f), Paper, 0.002f); // a letter that sticks out
    }

    private static void Straw(Human human, string straw)
    {
        human.Shape.Jitter = 0.06f;
        human.Shape.Upright(18, straw, 40,
            1.84f, .39f, .39f, 0, 1.86f, .4f, .4f, 0, 1.9f, .24f, .24f, 0, 2.02f, .17f, .17f, 0, 2.1f, .05f, .05f, 0);
        human.Shape.Jitter = 0;
    }
}
