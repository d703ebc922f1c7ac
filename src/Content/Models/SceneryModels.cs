using Tiv.Content.Models.Scenery;

namespace Tiv.Content.Models;

/// <summary>All models on maps that never move, by the paths that maps and tables use for them.</summary>
internal static class SceneryModels
{
    private static readonly Dictionary<string, Func<string, MeshData>> s_ofTables = new()
    {
        ["Object/silvergrass"] = Things.MakeSilvergrass,
        ["Object/boat_stand"] = Things.MakeBoatStand,
        ["Object/salt_heap"] = Waterside.MakeSalt,
        ["Object/lucky_drum"] = Things.MakeDrum,
        ["Object/soup_catapult"] = Things.MakeCatapult,
        ["Object/far_bank_lamp"] = static name => Landmarks.MakeFarBankLamp(name, null),
        ["Object/far_bank_lamp_lit"] = static name => Landmarks.MakeFarBankLamp(name, "ffc76a"),
        ["Object/bench"] = Joinery.MakeBench,
        ["Object/winter_glass"] = static name => Winter.MakeJar(name, "dff2fb"),
        ["Object/answering_lamp"] = static name => Joinery.MakeLamp(name, "ffb35a"),
        ["Object/keepers_lantern"] = static name => Things.MakeLantern(name, "ffd27a"),
        ["Object/crew_lantern"] = static name => Things.MakeLantern(name, "8fe0d8"),
        ["Object/sluice_door"] = Things.MakeSluice,
        ["Object/lamp_passage"] = Things.MakePassage,
        ["Object/eel_stone"] = Things.MakeEelStone,
        ["Object/bridge_tower"] = Things.MakeTower,
        ["Object/Item/DummyItem"] = Things.MakeParcel,
        ["Object/Item/Chest"] = Things.MakeChest,
        ["Actor/Npc/soup_pot"] = Landmarks.MakePot,
        ["Actor/Npc/stone_boat"] = Things.MakeStoneBoat,
        ["Actor/Npc/signpost"] = Joinery.MakeSign,
        ["Actor/Npc/dark_lamp"] = static name => Joinery.MakeLamp(name, null),
        ["Actor/Npc/small_wheel"] = Waterside.MakeSmallWheel,
        ["Actor/Npc/quiet_snowman"] = Winter.MakeSnowman,
        ["Actor/Npc/lost_door"] = Joinery.MakeDoor,
        ["Actor/Npc/salt_bell"] = Waterside.MakeBuoy,
        ["Actor/Npc/summer_jar"] = static name => Winter.MakeJar(name, "f0a04a"),
        ["Object/well"] = Joinery.MakeWell,
        ["Object/lone_clog"] = Landmarks.MakeClog,
        ["Object/heron_bed"] = Joinery.MakeBed,
        ["Object/hung_lamp"] = Joinery.MakeHungLamp,
        ["Actor/Npc/old_willow_tree"] = Plants.MakeLampTree,
    };

    /// <summary>The models that maps use. Their names lack the folder, <c>Scenery</c>.</summary>
    private static readonly Dictionary<string, Func<string, MeshData>> s_ofMaps = new()
    {
        ["willow"] = static name => Plants.MakeWillow(name, 1, fine: false, Plants.Willow),
        ["old_willow"] = Plants.MakeOldWillow,
        ["blossom_tree"] = static name => Plants.MakeWillow(name, 2, fine: true, Plants.Blossom),
        ["autumn_tree"] = static name => Plants.MakeWillow(name, 3, fine: true, Plants.Autumn),
        ["bare_tree"] = static name => Plants.MakeBareTree(name, 1),
        ["bush"] = static name => Plants.MakeBush(name, 1),
        ["reeds"] = static name => Plants.MakeReeds(name, 1, burnt: false),
        ["burnt_reeds"] = static name => Plants.MakeReeds(name, 5, burnt: true),
        ["cabbage"] = Plants.MakeCabbage,
        ["rock"] = static name => Plants.MakeRock(name, 1),
        ["house_thatch_a"] = static name => Houses.Make(name, Houses.Low, 2),
        ["house_thatch_b"] = static name => Houses.Make(name, Houses.Long, 3),
        ["house_madder"] = static name => Houses.Make(name, Houses.Madder, 2),
        ["house_slate"] = static name => Houses.Make(name, Houses.Slate, 3),
        ["house_moss"] = static name => Houses.Make(name, Houses.Moss, 2),
        ["lamp_post"] = static name => Joinery.MakeLamp(name, "ffe0a0"),
        ["lamp_warm"] = static name => Joinery.MakeLamp(name, "ffb35a"),
        ["lamp_out"] = static name => Joinery.MakeLamp(name, null),
        ["ring_lamp"] = static name => Joinery.MakeRingLamp(name, "8fe6ff"),
        ["ring_lamp_red"] = static name => Joinery.MakeRingLamp(name, "ff7a5a"),
        ["ring_lamp_green"] = static name => Joinery.MakeRingLamp(name, "a8e87a"),
        ["ring_lamp_gold"] = static name => Joinery.MakeRingLamp(name, "ffcf7a"),
        ["far_lamp"] = Landmarks.MakeFarLamp,
        ["far_bank_lamp"] = static name => Landmarks.MakeFarBankLamp(name, "ffc76a"),
        ["paper_boat"] = Things.MakePaperBoat,
        ["fence"] = Joinery.MakeFence,
        ["well"] = Joinery.MakeWell,
        ["barrel"] = Joinery.MakeBarrel,
        ["crate"] = Joinery.MakeCrate,
        ["counter"] = static name => Joinery.MakeStall(name, roof: false),
        ["stall_striped"] = static name => Joinery.MakeStall(name, roof: true),
        ["stall_lamps"] = Joinery.MakeLampStall,
        ["signpost"] = Joinery.MakeSign,
        ["bench"] = Joinery.MakeBench,
        ["ferry"] = Joinery.MakeFerry,
        ["ferry_far"] = Joinery.MakeFerry,
        ["old_arch"] = Landmarks.MakeArch,
        ["round_pool"] = Landmarks.MakePool,
        ["clay_steps"] = Landmarks.MakeSteps,
        ["left_clog"] = Landmarks.MakeClog,
        ["castle_wall"] = Castle.MakeWall,
        ["castle_tower"] = Castle.MakeTower,
        ["ladle_pot"] = Landmarks.MakePot,
        ["snow_pine"] = Winter.MakePine,
        ["ice_blocks"] = Winter.MakeIceBlocks,
        ["pantry_shelf"] = Winter.MakeShelf,
        ["snowman"] = Winter.MakeSnowman,
        ["jar_autumn"] = static name => Winter.MakeJar(name, "f0a04a"),
        ["jar_frost"] = static name => Winter.MakeJar(name, "7fb6e8"),
        ["jar_berries"] = static name => Winter.MakeJar(name, "d8606e"),
        ["mill_wheel"] = Waterside.MakeWheel,
        ["mill_trestles"] = Waterside.MakeTrestles,
        ["weir_fence"] = Waterside.MakeWeir,
        ["net_rack"] = Waterside.MakeNets,
        ["salt_heap"] = Waterside.MakeSalt,
        ["windpump"] = Waterside.MakeWindpump,
        ["bell_buoy"] = Waterside.MakeBuoy,
        ["moon_water"] = Waterside.MakeMoon,
        ["hall_wall"] = Indoors.MakeWall,
        ["hall_rail"] = static name => Indoors.MakeRail(name, open: false),
        ["hall_step"] = static name => Indoors.MakeRail(name, open: true),
        ["candles"] = Indoors.MakeCandles,
        ["tower_wall"] = Indoors.MakeTowerWall,
        ["bucket"] = Indoors.MakeBucket,
        ["long_table"] = Indoors.MakeTable,
        ["table_for_two"] = Indoors.MakeTableForTwo,
        ["hearth"] = Indoors.MakeHearth,
        ["hull_rib"] = Indoors.MakeRib,
        ["tent_red"] = static name => Gatherings.MakeTent(name, "c8423c"),
        ["tent_green"] = static name => Gatherings.MakeTent(name, "3f8f6a"),
        ["tent_blue"] = static name => Gatherings.MakeTent(name, "3f6fb0"),
        ["banner_red"] = static name => Gatherings.MakeBanner(name, "c8423c"),
        ["banner_green"] = static name => Gatherings.MakeBanner(name, "3f8f6a"),
        ["banner_blue"] = static name => Gatherings.MakeBanner(name, "3f6fb0"),
        ["banner_gold"] = static name => Gatherings.MakeBanner(name, "d9a441"),
        ["palisade"] = Gatherings.MakePalisade,
        ["long_oar"] = Gatherings.MakeOar,
        ["raft_mast"] = Gatherings.MakeMast,
        ["great_ladle"] = Gatherings.MakeLadle,
        ["great_lid"] = Gatherings.MakeLid,
        ["great_bowl"] = Gatherings.MakeBowl,
        ["great_paddle"] = Gatherings.MakePaddle,
    };

    /// <summary>A skeleton with a single bone, for models that don't move.</summary>
    private static readonly Skeleton s_fixed = new(["Root"], [-1], [Vector3.Zero]);

    /// <summary>Whether maps can use a name. Grass and flowers aren't models; they are grown on the ground and take its colours.</summary>
    public static bool Knows(string name) => name is "grass" or "flowers" || s_ofMaps.ContainsKey(name);

    public static Dictionary<string, Func<ModelData>> All()
    {
        Dictionary<string, Func<ModelData>> models = [];
        foreach ((string name, Func<string, MeshData> make) in s_ofMaps)
        {
            models.Add($"Scenery/{name}", () => new ModelData(s_fixed, [make(name)], []));
        }
        foreach ((string path, Func<string, MeshData> make) in s_ofTables)
        {
            models.Add(path, () =>
            {
                MeshData made = make(Path.GetFileName(path));
                return new ModelData(s_fixed, [made], []) { Size = BodySize.Of(made) };
            });
        }
        return models;
    }
}
