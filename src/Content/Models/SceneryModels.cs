using Tiv.Content.Models.Scenery;

namespace Tiv.Content.Models;

/// <summary>Everything that stands on maps and never moves, by the names that the maps use.</summary>
internal static class SceneryModels
{
    private static readonly Dictionary<string, Func<string, MeshData>> Recipes = new()
    {
        ["willow"] = static name => Plants.MakeWillow(name, 1, fine: false),
        ["old_willow"] = static name => Plants.MakeWillow(name, 4, fine: true),
        ["bush"] = static name => Plants.MakeBush(name, 1),
        ["reeds"] = static name => Plants.MakeReeds(name, 1, burnt: false),
        ["burnt_reeds"] = static name => Plants.MakeReeds(name, 5, burnt: true),
        ["cabbage"] = Plants.MakeCabbage,
        ["rock"] = static name => Plants.MakeRock(name, 1),
        ["house_thatch_a"] = static name => Houses.Make(name, Houses.Low, 2),
        ["house_thatch_b"] = static name => Houses.Make(name, Houses.Long, 3),
        ["lamp_post"] = static name => Joinery.MakeLamp(name, "ffe0a0"),
        ["lamp_warm"] = static name => Joinery.MakeLamp(name, "ffb35a"),
        ["lamp_out"] = static name => Joinery.MakeLamp(name, null),
        ["ring_lamp"] = Joinery.MakeRingLamp,
        ["far_lamp"] = Landmarks.MakeFarLamp,
        ["fence"] = Joinery.MakeFence,
        ["well"] = Joinery.MakeWell,
        ["barrel"] = Joinery.MakeBarrel,
        ["crate"] = Joinery.MakeCrate,
        ["counter"] = static name => Joinery.MakeStall(name, roof: false),
        ["stall_striped"] = static name => Joinery.MakeStall(name, roof: true),
        ["signpost"] = Joinery.MakeSign,
        ["bench"] = Joinery.MakeBench,
        ["planks"] = Joinery.MakePlanks,
        ["ferry"] = Joinery.MakeFerry,
        ["ferry_far"] = Joinery.MakeFerry,
        ["old_arch"] = Landmarks.MakeArch,
        ["round_pool"] = Landmarks.MakePool,
        ["clay_steps"] = Landmarks.MakeSteps,
        ["sandbank"] = Landmarks.MakeSandbank,
        ["left_clog"] = Landmarks.MakeClog,
        ["ladle_pot"] = Landmarks.MakePot,
    };

    /// <summary>One bone, on which everything hangs.</summary>
    private static readonly Skeleton Fixed = new(["Root"], [-1], [new BonePose(Vector3.Zero, Quaternion.Identity, Vector3.One)]);

    public static IEnumerable<string> Names => Recipes.Keys;

    public static ModelData Make(string name) => new(Fixed, [Recipes[name](name)], []);
}
