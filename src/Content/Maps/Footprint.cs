namespace Tiv.Content.Maps;

/// <summary>What stands on a map and can't be walked through. Low things don't matter: who is in a hurry steps over them.</summary>
internal static class Footprint
{
    /// <summary>Half of its length and of its depth.</summary>
    private static readonly Dictionary<string, Vector2> s_halves = new()
    {
        ["well"] = new(0.8f, 0.8f),
        ["stall_striped"] = new(1.1f, 0.6f),
        ["counter"] = new(1.1f, 0.6f),
        ["barrel"] = new(0.5f, 0.5f),
        ["crate"] = new(0.5f, 0.5f),
        ["jar_autumn"] = new(0.5f, 0.5f),
        ["jar_frost"] = new(0.5f, 0.5f),
        ["jar_berries"] = new(0.5f, 0.5f),
        ["ladle_pot"] = new(0.6f, 0.6f),
        ["soup_pot"] = new(0.6f, 0.6f),
        ["stone_boat"] = new(1.3f, 0.6f),
        ["old_willow"] = new(0.7f, 0.7f),
        ["old_willow_tree"] = new(0.7f, 0.7f),
        ["blossom_tree"] = new(0.5f, 0.5f),
        ["autumn_tree"] = new(0.5f, 0.5f),
        ["bare_tree"] = new(0.5f, 0.5f),
        ["pantry_shelf"] = new(3, 0.6f),
        ["ice_blocks"] = new(0.95f, 0.95f),
        ["snowman"] = new(0.5f, 0.5f),
        ["snow_pine"] = new(0.5f, 0.5f),
        ["willow"] = new(0.5f, 0.5f),
        ["bush"] = new(0.9f, 0.9f),
        ["rock"] = new(0.9f, 0.8f),
        ["windpump"] = new(1.2f, 1.2f),
        ["salt_heap"] = new(1, 1),
        ["clay_steps"] = new(1.1f, 0.9f),
        ["weir_fence"] = new(1.6f, 0.4f),
        ["net_rack"] = new(1.4f, 0.4f),
        ["mill_wheel"] = new(1.1f, 2.3f),
        ["hearth"] = new(1.5f, 0.5f),
        ["long_table"] = new(1.7f, 0.8f),
        ["palisade"] = new(1.6f, 0.5f),
        ["tent_red"] = new(1.7f, 1.7f),
        ["tent_green"] = new(1.7f, 1.7f),
        ["tent_blue"] = new(1.7f, 1.7f),
        ["raft_mast"] = new(0.5f, 0.5f),
        ["long_oar"] = new(8, 0.5f),
        ["great_ladle"] = new(2, 2),
        ["great_lid"] = new(3, 3),
        ["great_bowl"] = new(2.6f, 2.6f),
        ["great_paddle"] = new(0.8f, 0.8f),
    };

    public static bool Has(string thing) => s_halves.ContainsKey(thing);

    /// <summary>The cells under a thing.</summary>
    public static IEnumerable<int> Cells(string thing, MapFile.Standing place, int width, int depth)
    {
        if (!s_halves.TryGetValue(thing, out Vector2 half))
        {
            yield break;
        }
        half *= place.Size;
        (float sin, float cos) = MathF.SinCos(place.Turn * MathF.PI / 180);
        for (int cell = 0; cell < width * depth; cell++)
        {
            Vector2 away = new(cell % width - place.X, cell / width - place.Z);
            if (MathF.Abs(away.X * cos - away.Y * sin) <= half.X && MathF.Abs(away.X * sin + away.Y * cos) <= half.Y)
            {
                yield return cell;
            }
        }
    }
}
