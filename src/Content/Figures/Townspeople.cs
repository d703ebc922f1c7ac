/*
 * Turns the name of a townsperson into a finished model. A table maps each name to a recipe: a
 * face, functions that make top and bottom, things worn and held, a set of movements and a
 * stature. Make looks up the recipe, runs its functions to get the meshes, fetches the clips for
 * the movements that MovementsOf names, and fits clips and size to the stature. The table holds
 * recipes and no meshes, so each call of Make builds the parts anew. Garments come from Tops and
 * Bottoms, the other things from Attire, Classes, Tools and Weapons.
 */
namespace Tiv.Content.Figures;

/// <summary>Makes the people of the river who trade, offer services or give quests.</summary>
internal static class Townspeople
{
    private const string Paper = "f3ead8";

    /// <param name="Ways">The file of movements that shows the person's character.</param>
    /// <param name="Worn">Adds what the person is known by: a hat, glasses, an apron.</param>
    /// <param name="Held">Makes what the person holds.</param>
    /// <param name="Tall">The height as a share of an ordinary one.</param>
    private readonly record struct Person(string Ways, Face Face, Func<string, MeshData> Top,
        Func<string, MeshData> Bottom, Action<Human>? Worn = null, Func<string, MeshData>? Held = null, float Tall = 1);

    /// <summary>
    /// The functions in an entry run only when Make calls them, and the name they receive is that
    /// of the mesh, such as "top", not that of the person. Entries are set through the indexer, so
    /// a second one with the same key would replace the first without an error.
    /// </summary>
    private static readonly Dictionary<string, Person> s_people = new()
    {
        ["ganwol"] = new("ferryman", new Face("e3b48e", "d9d2c8", HairCut.None, "4a4038", -6, Open: 0.78f, Nose: 1.5f, Old: true),
            name => Tops.Coat(name, "4aa68d", "d7ebdc", "e3b48e"),
            name => Bottoms.Tails(name, "4aa68d", "d7ebdc", "54606a", "5a4a3e", "d9b36a", 0.7f),
            human =>
            {
                // These pieces are added to the Human that Heads.Make works on, so they belong to
                // the head and count when Make measures how high it reaches. The nape gets a
                // darker shade of the coat's own colour; when the coat is recoloured, both have to
                // change.
                Classes.Hood(human, "dfd8ca");
                Attire.Ribbon(human, "4aa68d");
                Attire.Nape(human, "dfd8ca", Tops.Darker("4aa68d"));
                Classes.Beard(human, "d9d2c8", 1.9f);
            },
            Tools.LongLantern),
        ["quince"] = Provisioner("keeper", "8a6a50", "c8503c", human =>
        {
            // Only what sets this person apart is added here; Provisioner itself adds cap and
            // apron afterwards. The ladle is worn, not held, so this person has no "held" part.
            Attire.Wreath(human, "8a6a50");
            Classes.Moustache(human, "8a6a50", 1.5f);
            Attire.Ladle(human);
        }),
        ["quinces_brother"] = Provisioner("cook", "4a3a32", "3f7fa8", human =>
        {
            // Differs from the entry above in having a beard and in passing Tools.Ladle as the
            // thing held, which becomes a mesh of its own.
            Attire.Wreath(human, "4a3a32");
            Classes.Beard(human, "4a3a32", 1.4f);
        }, Tools.Ladle),
        ["saem"] = new("storekeeper", new Face("d9a988", "a9a4a0", HairCut.Parted, "5a6a7a", 5, Open: 0.82f, Nose: 1.3f, Smile: 0.3f),
            name => Tops.Coat(name, "7d8794", "c9ced6", "d9a988"),
            name => Bottoms.Tails(name, "7d8794", "c9ced6", "4a4a55", "4a3f3a", "c9a35c", 0.66f),
            null, Tools.Keys, 1.07f),
        ["saem_at_the_dry_box"] = new("akimbo", new Face("d9a988", "a9a4a0", HairCut.Buns, "5a6a7a", -4, Nose: 1.3f, Smile: 1.6f),
            name => Tops.Shirt(name, "e6e0d4", "8a6a52", "d9a988"),
            name => Bottoms.Tails(name, "8a6a52", "c9ced6", "4a4a55", "4a3f3a", "c9a35c", 0.66f),
            human => Attire.Towel(human, "f3ead8", "5f8fb0"), null, 1.07f),
        ["mallow"] = new("crier", new Face("f2cba8", "c88a5a", HairCut.Buns, "6a4a8a", 8, Smile: 2, Freckles: true),
            name => Tops.Coat(name, "8a5ab0", "e9dfc8", "f2cba8", fur: true),
            name => Bottoms.Tails(name, "8a5ab0", "e9dfc8", "5a4a66", "6b4634", "d9a441", 0.5f), null, Tools.Spoon, 0.92f),
        ["han_yeoul"] = new("clerk", new Face("f0c8a4", "a08468", HairCut.Long, "4a7a5a", Open: 0.9f, Smile: 0.7f),
            name => Tops.Coat(name, "4f8a5b", Paper, "f0c8a4"),
            name => Bottoms.Tails(name, "4f8a5b", Paper, "5a5048", "6b4a34", "4aa68d", 0.6f),
            human => Attire.Lapels(human, Paper), Tools.List),
        ["barley"] = new("ranger", new Face("e6b88e", "d8b45c", HairCut.Short, "5a7a3a", -7, Covered: true, Smile: 0.4f, Freckles: true),
            name => Tops.Coat(name, "7fa04a", "b98a5e", "e6b88e", cape: "8fae55"),
            name => Bottoms.Trousers(name, "6a5a44", "6b4a34", "b98a5e"),
            human => Attire.Straw(human, "c9c07a", "6f8f3f", 0.4f, 0.34f, 0.03f), Tools.Cattail),
        ["rye"] = new("reckoner", new Face("dfae84", "7a4a30", HairCut.Plait, "6a4a2a", 4, Covered: true, Nose: 1.2f),
            name => Tops.Shirt(name, "e9dfc8", "b9853f", "dfae84"),
            name => Bottoms.Trousers(name, "5a6048", "6b4a34", "c9a35c"),
            human => Attire.Straw(human, "e6cc92", "a8443a", 0.33f, 0.13f, 0.21f), Tools.Abacus),
        ["leek"] = new("sweeper", new Face("dcae86", "e8e4da", HairCut.None, "5a5a4a", -6, Open: 0.72f, Nose: 1.6f, Old: true),
            name => Tops.Shirt(name, "dfe6d0", "6f9a4a", "dcae86", 1.1f), name => Bottoms.Trousers(name, "5a6048", "5b4634", "8a6a44"),
            human => { Attire.Wreath(human, "e8e4da"); Classes.Beard(human, "e8e4da", 1.2f); }, Tools.Broom, 0.96f),
        ["chive"] = new("secretary", new Face("f4cfae", "4a5a3a", HairCut.Bob, "4a6a3a", -2, Smile: 0.8f),
            name => Tops.Coat(name, "5f8f6a", Paper, "f4cfae"), name => Bottoms.Robe(name, "5f8f6a", Paper, "d9a441", "5a5a44"),
            human => Attire.Glasses(human, "c9a35c"), Tools.Ledger, 0.95f),
        ["gatekeeper"] = new("guard", new Face("d8b08c", "8a6a4a", HairCut.Tail, "4a4a4a", 10, Covered: true, Smile: 0.3f),
            name => Tops.Plate(name, "9aa4b0", "7fae4a", "3f5f4a", null),
            name => Bottoms.Trousers(name, "3f5f4a", "4a3f3a", "6b4634", "9aa4b0"),
            human => Attire.Helmet(human, "9aa4b0", "7fae4a"),
            name => Weapons.Staff(name, "6b4634", Weapons.Point("dbe6f4", "7fae4a"))),
        ["gate_warden"] = new("warden", new Face("c99a74", "3a3434", HairCut.Parted, "4a4a4a", 10, Open: 0.85f, Nose: 1.5f, Smile: 0),
            name => Tops.Plate(name, "9aa4b0", "c9a35c", "4a5a6a", "4a7ba6"),
            name => Bottoms.Trousers(name, "4a5a6a", "4a3f3a", "6b4634", "9aa4b0"),
            human => Classes.Beard(human, "3a3434", 1.6f),
            name => Weapons.Staff(name, "6b4634", Weapons.Point("dbe6f4", "4a7ba6")), 1.05f),
        ["islet_ferrywoman"] = new("rower", new Face("e0ac86", "5a4038", HairCut.Plait, "3f7a8a", Covered: true, Smile: 1.7f),
            name => Tops.Coat(name, "3f8aa0", "e9dfc8", "e0ac86"), name => Bottoms.Trousers(name, "4a5a60", "6b4a34", "c9a35c"),
            human => Attire.Straw(human, "e0c88a", "3f8aa0", 0.42f, 0.2f, 0.02f), Tools.Paddle),
        ["turnip"] = new("dealer", new Face("f0c09a", "c8a0b8", HairCut.Short, "7a4a6a", -5, Covered: true, Nose: 1.5f, Smile: 1.8f),
            name => Tops.Shirt(name, "efe2ea", "a86a94", "f0c09a", 1.2f), name => Bottoms.Trousers(name, "6a5068", "6b4634", "8a5d40"),
            human => Attire.Pan(human, "8a94a4"), Tools.Kettle),
        ["sesame"] = new("sorter", new Face("c9956c", "2f2824", HairCut.Buns, "4a3a2a", 6, Open: 0.88f, Smile: 0.6f),
            name => Tops.Coat(name, "c8913a", "3a3044", "c9956c"), name => Bottoms.Robe(name, "c8913a", "3a3044", "e9dfc8", "4a3a3a"),
            Attire.Loupe, Tools.Gem),
        ["dalnae"] = new("stallkeeper", new Face("f4d0b0", "6a4a3a", HairCut.Long, "4a5a8a", -4, Covered: true, Smile: 1.5f),
            name => Tops.Shirt(name, Paper, "d97a8a", "f4d0b0"), name => Bottoms.Robe(name, "d97a8a", Paper, "8a5ab0", "6a4a4a"),
            human => Attire.Kerchief(human, "9fc4d8"), Tools.Basket),
        ["haesaem"] = new("finder", new Face("e8bc96", "e0a04a", HairCut.Tail, "7a5a2a", Smile: 1.4f, Freckles: true),
            name => Tops.Shirt(name, "efe6d2", "4a7ba6", "e8bc96"),
            name => Bottoms.Tails(name, "2f5f80", "efe6d2", "4a5468", "7a4e38", "c9a35c", 0.44f),
            human => { Attire.Scarf(human, "e2674a"); Attire.Satchel(human); }, Tools.Umbrella),
        ["byeolbit"] = new("lamp_seller", new Face("f2cdb0", "3a3a5a", HairCut.Long, "5a7ac8", -3, Open: 0.85f),
            name => Tops.Robe(name, "3a3f70", "f0c25a", "f6efe2", "f2cdb0", "ffd27a"),
            name => Bottoms.Robe(name, "3a3f70", "f0c25a", "f6efe2", "4a4a6a"), null, name => Weapons.Staff(name, "5a4a4e", Tools.Lantern)),
        ["newcomer"] = new("traveller", new Face("f2c9a2", "8a4a2c", HairCut.Curls, "5a6a4a", -3, Smile: 1.2f),
            name => Tops.Coat(name, "f0b93a", "fbe6b0", "f2c9a2", cape: "f0b93a"),
            name => Bottoms.Trousers(name, "4a6a8a", "d8402c", "fbe6b0"),
            human => Attire.Bundle(human, "c8503c"), Tools.LongLantern),
        ["weir_carpenter"] = new("worker", new Face("d9a67e", "6a4a34", HairCut.Short, "5a4a3a", 6, Nose: 1.3f),
            name => Tops.Shirt(name, "e6dcc8", "a8713f", "d9a67e"), name => Bottoms.Trousers(name, "6a5a48", "5b4634", "8a5d40"),
            human => Attire.Bib(human, "7a4e34", 1), Tools.Hammer),
        ["sluice_keeper"] = new("clerk", new Face("e3b48e", "8a8a90", HairCut.Parted, "4a5a6a", Open: 0.85f, Nose: 1.3f, Old: true),
            name => Tops.Coat(name, "4a6a8a", "c9ced6", "e3b48e"), name => Bottoms.Trousers(name, "4a4f5a", "4a3f3a", "c9a35c"),
            human => Classes.Moustache(human, "8a8a90", 1.4f), Tools.List),
        ["sluice_guard"] = new("guard", new Face("c9956c", "2f2824", HairCut.Tail, "3a3a3a", 10, Covered: true),
            name => Tops.Plate(name, "8a94a0", "4aa68d", "3d5f7a", null),
            name => Bottoms.Trousers(name, "3d5f7a", "4a3f3a", "6b4634", "8a94a0"),
            human => Attire.Helmet(human, "8a94a0", "4aa68d"),
            name => Weapons.Staff(name, "6b4634", Weapons.Point("dbe6f4", "4aa68d"))),
    };

    /// <summary>A member of the provisioner family. All wear the same apron.</summary>
    private static Person Provisioner(string ways, string brows, string cap, Action<Human> worn, Func<string, MeshData>? held = null)
    {
        // Both constants are used more than once. The shirt and the bib must get the same belly,
        // or the apron would sink into the shirt or stand off from it; the tails share the apron's
        // colour.
        const string Apron = "dba63f";
        const float Belly = 1.3f;
        // Face, garments and stature are the same for the whole family. Callers choose the
        // movements, the colour of the brows, the cap, and what is worn or held in addition.
        return new(ways, new Face("f0bd93", brows, HairCut.None, "5a4632", -7, Open: 0.9f, Nose: 1.7f, Smile: 1.4f),
            name => Tops.Shirt(name, Paper, "4f8a5b", "f0bd93", Belly),
            name => Bottoms.Tails(name, Apron, "c8913a", "6a5a78", "7a4e38", "8a5d40", 0.46f),
            human =>
            {
                // The person's own things come first and may leave another bone selected. The head
                // is therefore selected again before the cap is added, so that the cap follows the
                // head whatever worn did.
                worn(human);
                human.On("Bip01 Head");
                Attire.Cap(human, cap);
                Attire.Bib(human, Apron, Belly);
            },
            held);
    }

    /// <summary>The height at which a person's name is shown, and how far hair may reach above it. A high hat raises the name.</summary>
    private const float Height = 1.8f, Hair = 0.2f;

    /// <summary>
    /// The keys of the table, each of which Make and MovementsOf accept.
    /// </summary>
    public static IEnumerable<string> Names => s_people.Keys;

    /// <summary>
    /// The set common to all comes first, then the one that shows the character. Persons may share
    /// the second: gatekeeper and sluice_guard both use "guard". A name that isn't in the table
    /// throws a KeyNotFoundException, here as in Make.
    /// </summary>
    public static string[] MovementsOf(string name) => ["people", s_people[name].Ways];

    public static ModelData Make(string name, Movements movements)
    {
        Person person = s_people[name];
        // The head must stay first, because its height is read from parts[0] below. Worn is handed
        // over here and may be null, as it is for mallow.
        List<MeshData> parts = [Heads.Make("head", person.Face, person.Worn), person.Top("top"), person.Bottom("bottoms")];
        // Without this check a person with empty hands, such as saem_at_the_dry_box, would fail
        // here; such a model simply has three parts instead of four.
        if (person.Held != null)
        {
            parts.Add(person.Held("held"));
        }
        // Only the head is measured, so a long staff or lantern in the hand doesn't push the name
        // upwards. Max throws if the head has no vertices.
        float top = parts[0].Vertices.Max(static vertex => vertex.Position.Y);
        // The skeleton is the common one and isn't scaled. Stature enters through the clips alone,
        // so every clip has to pass through Grown; one that didn't would show the person at
        // ordinary size.
        return new ModelData(Human.Body.Skeleton, [.. parts], [.. movements.Make(Human.Body, MovementsOf(name)).Select(Grown)])
        {
            // A head that reaches 1.9 gives 1.7, so the minimum of 1.8 applies; a hat that reaches
            // 2.2 gives 2.0. The result is then multiplied by the stature: 1.8 becomes 1.926 for a
            // Tall of 1.07. The width of 0.6 is the same for all.
            Size = new Vector3(0.6f, MathF.Max(Height, top - Hair) * person.Tall, 0.6f),
        };

        // Changes only the first bone of each pose, from which the others take over the scale;
        // scaling them too would multiply it again at every joint. The position must grow as well:
        // with longer legs but hips at the old height, the feet would sink into the ground. New
        // arrays are made, so the clip that came in stays as it was. Each pose needs at least one
        // bone.
        ClipData Grown(ClipData clip) => clip with { Poses = [.. clip.Poses.Select(pose => (BonePose[])
            [pose[0] with { Position = pose[0].Position * person.Tall, Scale = pose[0].Scale * person.Tall }, .. pose[1..]])] };
    }
}
