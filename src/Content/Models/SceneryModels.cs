/*
 * Holds the tables of things that don't move, and turns them into models. A row joins the function
 * that makes a shape with what maps need to know, such as the ground it blocks, its shade and its
 * lamps. OfMap and OfPeople look up rows by name and give null for unknown ones, while All goes
 * through both tables and returns functions that make the models by path. The tables are filled
 * once, when the class is initialised, but no shape is made then. Static fields are initialised
 * from top to bottom, so the lamp arrays have to stand above the rows that use them.
 */
using Tiv.Content.Maps;
using Tiv.Content.Models.Scenery;

namespace Tiv.Content.Models;

/// <summary>A thing that never moves: its shape, and all that maps have to know of it.</summary>
/// <param name="Shape">Makes the shape from the name; null for effects, and for plants that grow on the painted ground.</param>
/// <param name="Blocks">The ground on which nobody can walk; null if there is none, or if the map closes it, as under a wall.</param>
internal sealed record SceneryModel(Func<string, MeshData>? Shape, Footprint? Blocks = null) : SceneryTraits
{
    /// <summary>Whether characters step over it or walk through. Tests look for other things that stand where one can walk.</summary>
    public bool Passable { get; init; }

    /// <summary>Whether it makes up woods, which go on beyond the border of a map.</summary>
    public bool IsWood { get; init; }

    /// <summary>Whether it is scattered only where neither a path nor water nor a wall is next to it.</summary>
    public bool KeepsOffPaths { get; init; }

    /// <summary>Whether it is also scattered over clay where one can walk.</summary>
    public bool GrowsOnClay { get; init; }
}

/// <summary>
/// All things that never move. Each is one row, which the content builder, the game and the local world share; maps carry what
/// the game needs of it.
/// </summary>
internal static class SceneryModels
{
    /// <summary>The lamps of a house: beside the door and at the sides, as far from the walls as their light reaches.</summary>
    private static readonly Lamp[] s_windows =
    [
        new(new(0, 1, -2.9f), new(1, .56f, .20f), 5, 0),
        new(new(1.5f, 1.35f, -2.1f), new(1, .56f, .20f), 0, .8f),
        new(new(-1.5f, 1.35f, -2.1f), new(1, .56f, .20f), 0, .8f),
        new(new(-2.6f, 1.35f, 0), new(1, .56f, .20f), 3, .8f),
    ];

    /// <summary>
    /// Makes one lamp for each place in HungLamps.InLeaves, all with the same colour and settings,
    /// so the lights follow that list when a place is added or moved. The old willow's row reads
    /// this field while the table is being filled, not later in a function, so it would get null if
    /// the field were declared below the table.
    /// </summary>
    private static readonly Lamp[] s_inLeaves =
        [.. HungLamps.InLeaves.Select(static place => new Lamp(place, new Vector3(1, .60f, .22f), 0, .32f))];

    /// <summary>What maps name in their <c>scenery</c>.</summary>
    private static readonly Dictionary<string, SceneryModel> s_ofMaps = new()
    {
        ["grass"] = new(Shape: null) { Passable = true, Shade = 0 },
        ["flowers"] = new(Shape: null) { Passable = true, Shade = 0 },
        ["willow"] = new(static name => Plants.MakeWillow(name, 1, fine: false, Plants.Willow), new(0.2f))
        {
            Shade = 1.5f, Shunned = 2, IsWood = true, KeepsOffPaths = true,
        },
        ["old_willow"] = new(Plants.MakeOldWillow, new(0.4f)) { Shade = 1.5f, Shunned = 2, Lamps = s_inLeaves },
        ["blossom_tree"] = new(static name => Plants.MakeWillow(name, 2, fine: true, Plants.Blossom), new(1.3f))
        {
            Shade = 1.5f, Shunned = 2,
        },
        ["autumn_tree"] = new(static name => Plants.MakeWillow(name, 3, fine: true, Plants.Autumn), new(0.8f))
        {
            Shade = 1.5f, Shunned = 2,
        },
        ["bare_tree"] = new(static name => Plants.MakeBareTree(name, 1), new(0.3f)) { Shade = 1.5f },
        ["bush"] = new(static name => Plants.MakeBush(name, 1), new(0.6f)) { KeepsOffPaths = true },
        ["reeds"] = new(static name => Plants.MakeReeds(name, 1, burnt: false)) { Passable = true, On = Support.Shallows },
        ["burnt_reeds"] = new(static name => Plants.MakeReeds(name, 5, burnt: true)) { Passable = true, On = Support.Shallows },
        ["cabbage"] = new(Plants.MakeCabbage) { Passable = true, GrowsOnClay = true },
        ["rock"] = new(static name => Plants.MakeRock(name, 1), new(0.6f)),
        ["house_thatch_a"] = new(static name => Houses.Make(name, Houses.Low, 2), new(2.3f, 1.9f)) { Shade = 3.4f, Lamps = s_windows },
        ["house_thatch_b"] = new(static name => Houses.Make(name, Houses.Long, 3), new(2.8f, 1.8f)) { Shade = 3.4f, Lamps = s_windows },
        ["house_madder"] = new(static name => Houses.Make(name, Houses.Madder, 2), new(2.3f, 1.9f)) { Shade = 3.4f, Lamps = s_windows },
        ["house_slate"] = new(static name => Houses.Make(name, Houses.Slate, 3), new(2.8f, 1.8f)) { Shade = 3.4f, Lamps = s_windows },
        ["house_moss"] = new(static name => Houses.Make(name, Houses.Moss, 2), new(2.3f, 1.9f)) { Shade = 3.4f, Lamps = s_windows },
        ["lamp_post"] = new(static name => Joinery.MakeLamp(name, "ffe0a0"), new(0.1f))
        {
            IsPost = true, Lamps = [new(new(0.36f, 1.7f, 0), new(1, .60f, .22f), 5)],
        },
        ["lamp_warm"] = new(static name => Joinery.MakeLamp(name, "ffb35a"), new(0.1f))
        {
            IsPost = true, Lamps = [new(new(0.36f, 1.7f, 0), new(1, .50f, .16f), 6)],
        },
        ["lamp_out"] = new(static name => Joinery.MakeLamp(name, null), new(0.1f)) { IsPost = true },
        ["ring_lamp"] = new(static name => Joinery.MakeRingLamp(name, "8fe6ff"), new(0.3f))
        {
            Lamps = [new(new(0, .82f, 0), new(.22f, .70f, 1), 6)],
        },
        ["ring_lamp_red"] = new(static name => Joinery.MakeRingLamp(name, "ff7a5a"), new(0.3f))
        {
            Lamps = [new(new(0, .82f, 0), new(1, .26f, .14f), 6)],
        },
        ["ring_lamp_green"] = new(static name => Joinery.MakeRingLamp(name, "a8e87a"), new(0.3f))
        {
            Lamps = [new(new(0, .82f, 0), new(.66f, .74f, .36f), 6)],
        },
        ["ring_lamp_gold"] = new(static name => Joinery.MakeRingLamp(name, "ffcf7a"), new(0.3f))
        {
            Lamps = [new(new(0, .82f, 0), new(1, .62f, .22f), 6)],
        },
        ["far_lamp"] = new(Landmarks.MakeFarLamp) { Shade = 0, Lamps = [new(new(0, 1, 0), new(1, .7f, .3f), 3)] },
        ["far_bank_lamp"] = new(static name => Landmarks.MakeFarBankLamp(name, "ffc76a"), new(1.1f))
        {
            Lamps = [new(new(0, 2.4f, 0), new(1, .60f, .22f), 11, 2.6f)],
        },
        ["far_bank_lamp_out"] = new(static name => Landmarks.MakeFarBankLamp(name, null), new(1.1f)),
        ["paper_boat"] = new(Things.MakePaperBoat) { Passable = true, On = Support.Water },
        ["fence"] = new(Joinery.MakeFence, new(1.6f, 0.1f)),
        ["well"] = new(Joinery.MakeWell, new(0.9f)) { Shade = 1.3f },
        ["barrel"] = new(Joinery.MakeBarrel, new(0.4f)),
        ["crate"] = new(Joinery.MakeCrate, new(0.35f)),
        ["counter"] = new(static name => Joinery.MakeStall(name, roof: false), new(1.1f, 0.4f)) { Shade = 1.3f, Sells = true },
        ["stall_striped"] = new(static name => Joinery.MakeStall(name, roof: true), new(1.1f, 0.6f)) { Shade = 1.3f, Sells = true },
        ["stall_lamps"] = new(Joinery.MakeLampStall, new(1.1f, 0.6f))
        {
            Shade = 1.3f, Sells = true, Lamps = [new(new(.6f, .5f, -.5f), new(1, .74f, .40f), 4)],
        },
        ["signpost"] = new(Joinery.MakeSign, new(0.1f)) { IsPost = true },
        ["bench"] = new(Joinery.MakeBench, new(0.75f, 0.2f)),
        ["ferry"] = new(Joinery.MakeFerry, new(1.7f, 0.5f))
        {
            On = Support.Water, Lamps = [new(new(-1.62f, 1.4f, 0), new(1, .52f, .18f), 5)],
        },
        ["ferry_far"] = new(Joinery.MakeFerry) { On = Support.Water },
        ["old_arch"] = new(Landmarks.MakeArch) { Passable = true, Shade = 2.4f },
        ["round_pool"] = new(Landmarks.MakePool)
        {
            Passable = true, On = Support.Level, Shunned = 1.4f, Lamps = [new(default, new(.10f, .45f, .42f), 2.5f, 0)],
        },
        ["clay_steps"] = new(Landmarks.MakeSteps, new(1, 0.6f)),
        ["left_clog"] = new(Landmarks.MakeClog) { Passable = true },
        ["castle_wall"] = new(Castle.MakeWall),
        ["castle_tower"] = new(Castle.MakeTower),
        ["ladle_pot"] = new(Landmarks.MakePot, new(0.6f)),
        ["snow_pine"] = new(Winter.MakePine, new(0.8f)) { Shade = 1.3f, IsWood = true },
        ["ice_blocks"] = new(Winter.MakeIceBlocks, new(0.9f, 0.9f)) { Shade = 1.3f },
        ["pantry_shelf"] = new(Winter.MakeShelf, new(3, 0.5f)),
        ["snowman"] = new(Winter.MakeSnowman, new(0.5f)),
        ["jar_autumn"] = new(static name => Winter.MakeJar(name, "f0a04a"), new(0.4f))
        {
            Lamps = [new(new(0, .5f, 0), new(1, .52f, .14f), 3, .8f)],
        },
        ["jar_frost"] = new(static name => Winter.MakeJar(name, "7fb6e8"), new(0.4f))
        {
            Lamps = [new(new(0, .5f, 0), new(.20f, .56f, 1), 3, .8f)],
        },
        ["jar_berries"] = new(static name => Winter.MakeJar(name, "d8606e"), new(0.4f))
        {
            Lamps = [new(new(0, .5f, 0), new(1, .20f, .30f), 3, .8f)],
        },
        ["mill_wheel"] = new(Waterside.MakeWheel, new(1, 2.2f)) { Turns = true },
        ["mill_trestles"] = new(Waterside.MakeTrestles),
        ["weir_fence"] = new(Waterside.MakeWeir, new(1.55f, 0.1f)),
        ["net_rack"] = new(Waterside.MakeNets, new(1.35f, 0.1f)),
        ["salt_heap"] = new(Waterside.MakeSalt, new(0.8f)) { Shade = 1.3f },
        ["windpump"] = new(Waterside.MakeWindpump, new(1.1f, 1.1f)),
        ["bell_buoy"] = new(Waterside.MakeBuoy, new(0.6f)) { On = Support.Water, Lamps = [new(new(0, 1.8f, 0), new(1, .55f, .20f), 5)] },
        ["moon_water"] = new(Waterside.MakeMoon)
        {
            Passable = true, On = Support.Water, Lamps = [new(new(0, .5f, 0), new(.20f, .26f, .44f), 8, 0)],
        },
        ["hall_wall"] = new(Indoors.MakeWall) { Lamps = [new(new(0, 1.6f, -1), new(.7f, .40f, .14f), 4)] },
        ["hall_rail"] = new(static name => Indoors.MakeRail(name, open: false)),
        ["hall_step"] = new(static name => Indoors.MakeRail(name, open: true)),
        ["candles"] = new(Indoors.MakeCandles, new(0.1f)) { Lamps = [new(new(0, 1.5f, 0), new(1, .58f, .22f), 5)] },
        ["tower_wall"] = new(Indoors.MakeTowerWall),
        ["bucket"] = new(Indoors.MakeBucket, new(0.5f)),
        ["long_table"] = new(Indoors.MakeTable, new(1.6f, 1)) { Lamps = [new(new(0, 1.2f, 0), new(1, .58f, .22f), 4)] },
        ["table_for_two"] = new(Indoors.MakeTableForTwo, new(1.8f, 0.9f)) { Lamps = [new(new(0, 1.2f, 0), new(1, .58f, .22f), 4)] },
        ["hearth"] = new(Indoors.MakeHearth, new(1.5f, 0.5f)) { Lamps = [new(new(0, .6f, -1), new(1, .42f, .12f), 8, 1.8f)] },
        ["hull_rib"] = new(Indoors.MakeRib, new(1.35f, 0.25f)),
        ["tent_red"] = new(static name => Gatherings.MakeTent(name, "c8423c"), new(1.6f)) { Shade = 2.2f },
        ["tent_violet"] = new(static name => Gatherings.MakeTent(name, "8a4fb8"), new(1.6f)) { Shade = 2.2f },
        ["tent_blue"] = new(static name => Gatherings.MakeTent(name, "3f6fb0"), new(1.6f)) { Shade = 2.2f },
        ["tent_gold"] = new(static name => Gatherings.MakeTent(name, "d9a441"), new(1.6f)) { Shade = 2.2f },
        ["banner_red"] = new(static name => Gatherings.MakeBanner(name, "c8423c"), new(0.1f)),
        ["banner_green"] = new(static name => Gatherings.MakeBanner(name, "3f8f6a"), new(0.1f)),
        ["banner_blue"] = new(static name => Gatherings.MakeBanner(name, "3f6fb0"), new(0.1f)),
        ["banner_violet"] = new(static name => Gatherings.MakeBanner(name, "8a4fb8"), new(0.1f)),
        ["banner_gold"] = new(static name => Gatherings.MakeBanner(name, "d9a441"), new(0.1f)),
        ["palisade"] = new(Gatherings.MakePalisade, new(1.6f, 0.2f)),
        ["long_oar"] = new(Gatherings.MakeOar, new(8, 0.4f)),
        ["raft_mast"] = new(Gatherings.MakeMast, new(0.2f)),
        ["great_ladle"] = new(Gatherings.MakeLadle, new(2)),
        ["great_lid"] = new(Gatherings.MakeLid, new(3)) { Shade = 3.2f },
        ["great_bowl"] = new(Gatherings.MakeBowl, new(2.5f)) { Shade = 3.2f },
        ["great_paddle"] = new(Gatherings.MakePaddle, new(0.7f)),
        ["fire"] = new(Shape: null) { Shade = 0, Lamps = [new(new(0, .3f, 0), new(1, .42f, .12f), 4)] },
    };

    /// <summary>
    /// Things whose path stands in a table: people who are things, and objects. The row of an object says itself what it blocks.
    /// </summary>
    private static readonly Dictionary<string, SceneryModel> s_ofTables = new()
    {
        ["Object/silvergrass"] = new(Things.MakeSilvergrass),
        ["Object/boat_stand"] = new(Things.MakeBoatStand),
        ["Object/salt_heap"] = new(Waterside.MakeSalt),
        ["Object/lucky_drum"] = new(Things.MakeDrum),
        ["Object/soup_catapult"] = new(Things.MakeCatapult),
        ["Object/far_bank_lamp"] = new(static name => Landmarks.MakeFarBankLamp(name, null)),
        ["Object/far_bank_lamp_lit"] = new(static name => Landmarks.MakeFarBankLamp(name, "ffc76a")),
        ["Object/bench"] = new(Joinery.MakeBench),
        ["Object/winter_glass"] = new(static name => Winter.MakeJar(name, "dff2fb")),
        ["Object/answering_lamp"] = new(static name => Joinery.MakeLamp(name, "ffb35a")),
        ["Object/keepers_lantern"] = new(static name => Things.MakeLantern(name, "ffd27a")),
        ["Object/crew_lantern"] = new(static name => Things.MakeLantern(name, "8fe0d8")),
        ["Object/sluice_door"] = new(Things.MakeSluice),
        ["Object/lamp_passage"] = new(Things.MakePassage),
        ["Object/eel_stone"] = new(Things.MakeEelStone),
        ["Object/bridge_tower"] = new(Things.MakeTower),
        ["Object/Item/DummyItem"] = new(Things.MakeParcel),
        ["Object/Item/Chest"] = new(Things.MakeChest),
        ["Actor/Npc/soup_pot"] = new(Landmarks.MakePot, new(0.6f)),
        ["Actor/Npc/stone_boat"] = new(Things.MakeStoneBoat, new(1.2f, 0.5f)),
        ["Actor/Npc/signpost"] = new(Joinery.MakeSign, new(0.1f)),
        ["Actor/Npc/dark_lamp"] = new(static name => Joinery.MakeLamp(name, null), new(0.1f)),
        ["Actor/Npc/small_wheel"] = new(Waterside.MakeSmallWheel, new(0.9f, 0.3f)),
        ["Actor/Npc/quiet_snowman"] = new(Winter.MakeSnowman, new(0.5f)),
        ["Actor/Npc/lost_door"] = new(Joinery.MakeDoor, new(0.7f, 0.2f)),
        ["Actor/Npc/salt_bell"] = new(Waterside.MakeBuoy, new(0.6f)),
        ["Actor/Npc/summer_jar"] = new(static name => Winter.MakeJar(name, "f0a04a"), new(0.4f)),
        ["Object/well"] = new(Joinery.MakeWell),
        ["Object/lone_clog"] = new(Landmarks.MakeClog),
        ["Object/heron_bed"] = new(Joinery.MakeBed),
        ["Object/hung_lamp"] = new(Joinery.MakeHungLamp),
        ["Actor/Npc/old_willow_tree"] = new(Plants.MakeLampTree, new(0.4f)),
    };

    /// <summary>A skeleton with a single bone, for models that don't move.</summary>
    private static readonly Skeleton s_fixed = new(["Root"], [-1], [Vector3.Zero]);

    /// <summary>Smoke, fire and the like, which maps can name, too.</summary>
    public static SceneryModel Effect { get; } = new(Shape: null) { Passable = true, Shade = 0 };

    /// <summary>The thing that maps call so; null if there is none.</summary>
    public static SceneryModel? OfMap(string name) => s_ofMaps.GetValueOrDefault(name);

    /// <summary>The thing that stands on maps as somebody to talk to; null for people.</summary>
    public static SceneryModel? OfPeople(string name) => s_ofTables.GetValueOrDefault("Actor/Npc/" + name);

    /// <summary>
    /// Returns a function for each model, under the path of the model. Rows of maps get the prefix
    /// "Scenery/", while rows of tables already have their whole path as the key. Nothing is built
    /// until a function is called, and calling it again builds the model again. Only the shape of a
    /// row is used here; what it blocks, its lamps and its other traits reach nobody this way and
    /// have to be read from the row itself. A new thing therefore needs just a row in the right
    /// table to turn up here.
    /// </summary>
    public static Dictionary<string, Func<ModelData>> All()
    {
        // Paths are compared exactly, upper and lower case included. Add throws if a path comes
        // twice, but the two tables can't collide: the keys of the second start with "Object/" or
        // "Actor/", never with "Scenery/". That is why the salt heap can be in both, as
        // "Scenery/salt_heap" and "Object/salt_heap".
        Dictionary<string, Func<ModelData>> models = [];
        // The functions made below keep the name and the row for later. That works because foreach
        // has new variables in each round, so every function keeps its own. With a counter of a
        // for loop, which is one variable for all rounds, they would all see its last value.
        foreach ((string name, SceneryModel thing) in s_ofMaps)
        {
            // Rows without a shape, such as grass, flowers and fire, get no model, and so no path
            // in the result. Maps can still name them, since OfMap finds the row all the same. The
            // pattern also puts the shape into a variable that can't be null, so the function
            // below needs no test of its own.
            if (thing.Shape is { } make)
            {
                // The shape is given the bare name, without the prefix: "Scenery/snowman" is made
                // with "snowman". The model has one mesh and the skeleton with a single bone. All
                // models share that one skeleton object, so a change to it for one of them would
                // reach the others. Unlike the models of the second table, these get no size here.
                models.Add($"Scenery/{name}", () => new ModelData(s_fixed, [make(name)], []));
            }
        }
        // This table isn't filtered, because each of its rows has a shape. Some shapes appear in
        // both tables with other settings: the far bank lamp of a map blocks the ground by its own
        // row, while the one under "Object/" has no footprint here.
        foreach ((string path, SceneryModel thing) in s_ofTables)
        {
            // The path serves twice, as the key and, inside the function, as the source of the
            // mesh's name. The function has a body of several statements because the mesh is
            // needed twice, once in the model and once to measure it.
            models.Add(path, () =>
            {
                // Takes what follows the last slash, however deep the path is: "Object/Item/Chest"
                // gives "Chest" and "Actor/Npc/soup_pot" gives "soup_pot". The shape thus gets a
                // bare name, as in the first table. The exclamation mark relies on the rule that
                // rows of this table have a shape; one without would fail only here, when its
                // model is made, and not when All is called.
                MeshData made = thing.Shape!(Path.GetFileName(path));
                // The size is worked out from the finished mesh, so it follows when a shape is
                // changed. The small wheel, for example, is measured after it has been shrunk. The
                // footprint in the row doesn't follow: it is written by hand and has to be adapted
                // together with the shape.
                return new ModelData(s_fixed, [made], []) { Size = BodySize.Of(made) };
            });
        }
        // The dictionary is made anew for each call, so a caller can add or remove entries without
        // changing the tables or what the next caller gets.
        return models;
    }
}
