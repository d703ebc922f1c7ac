namespace Tiv.Content.Maps;

/// <summary>Tells which cells things on a map block. Low things aren't listed, because characters step over them.</summary>
internal static class Footprint
{
    /// <summary>The space that a passing character needs: a cell is blocked if its middle is nearer than this to the thing.</summary>
    private const float Room = 0.4f;

    /// <summary>A character at the edge of a cell reaches this far beyond it, so a post that near to the edge blocks that cell, too.</summary>
    private const float Shoulder = 0.25f;

    private static readonly Dictionary<string, Base> s_bases = new()
    {
        ["house_thatch_a"] = new(2.3f, 1.9f),
        ["house_madder"] = new(2.3f, 1.9f),
        ["house_moss"] = new(2.3f, 1.9f),
        ["house_thatch_b"] = new(2.8f, 1.8f),
        ["house_slate"] = new(2.8f, 1.8f),
        ["well"] = new(0.9f),
        ["stall_striped"] = new(1.1f, 0.6f),
        ["stall_lamps"] = new(1.1f, 0.6f),
        ["counter"] = new(1.1f, 0.4f),
        ["bench"] = new(0.75f, 0.2f),
        ["fence"] = new(1.6f, 0.1f),
        ["signpost"] = new(0.1f),
        ["lamp_post"] = new(0.1f),
        ["lamp_warm"] = new(0.1f),
        ["lamp_out"] = new(0.1f),
        ["candles"] = new(0.1f),
        ["ring_lamp"] = new(0.3f),
        ["ring_lamp_red"] = new(0.3f),
        ["ring_lamp_green"] = new(0.3f),
        ["ring_lamp_gold"] = new(0.3f),
        ["banner_red"] = new(0.1f),
        ["banner_green"] = new(0.1f),
        ["banner_blue"] = new(0.1f),
        ["banner_gold"] = new(0.1f),
        ["barrel"] = new(0.4f),
        ["crate"] = new(0.35f),
        ["bucket"] = new(0.5f),
        ["jar_autumn"] = new(0.4f),
        ["jar_frost"] = new(0.4f),
        ["jar_berries"] = new(0.4f),
        ["ladle_pot"] = new(0.6f),
        ["soup_pot"] = new(0.6f),
        ["stone_boat"] = new(1.2f, 0.5f),
        ["ferry"] = new(1.7f, 0.5f),
        ["far_bank_lamp"] = new(1.1f),
        ["bell_buoy"] = new(0.6f),
        ["old_willow"] = new(0.4f),
        ["old_willow_tree"] = new(0.4f),
        ["blossom_tree"] = new(1.3f),
        ["autumn_tree"] = new(0.8f),
        ["bare_tree"] = new(0.3f),
        ["willow"] = new(0.2f),
        ["snow_pine"] = new(0.8f),
        ["snowman"] = new(0.5f),
        ["bush"] = new(0.6f),
        ["dark_lamp"] = new(0.1f),
        ["small_wheel"] = new(0.9f, 0.3f),
        ["quiet_snowman"] = new(0.5f),
        ["lost_door"] = new(0.7f, 0.2f),
        ["summer_jar"] = new(0.4f),
        ["salt_bell"] = new(0.6f),
        ["heron_bed"] = new(0.9f, 0.5f),
        ["rock"] = new(0.6f),
        ["pantry_shelf"] = new(3, 0.5f),
        ["ice_blocks"] = new(0.9f, 0.9f),
        ["windpump"] = new(1.1f, 1.1f),
        ["salt_heap"] = new(0.8f),
        ["clay_steps"] = new(1, 0.6f),
        ["weir_fence"] = new(1.55f, 0.1f),
        ["net_rack"] = new(1.35f, 0.1f),
        ["mill_wheel"] = new(1, 2.2f),
        ["hearth"] = new(1.5f, 0.5f),
        ["long_table"] = new(1.6f, 1),
        ["table_for_two"] = new(1.8f, 0.9f),
        ["palisade"] = new(1.6f, 0.2f),
        ["hull_rib"] = new(1.35f, 0.25f),
        ["tent_red"] = new(1.6f),
        ["tent_green"] = new(1.6f),
        ["tent_blue"] = new(1.6f),
        ["raft_mast"] = new(0.2f),
        ["long_oar"] = new(8, 0.4f),
        ["great_ladle"] = new(2),
        ["great_lid"] = new(3),
        ["great_bowl"] = new(2.5f),
        ["great_paddle"] = new(0.7f),
    };

    public static bool Has(string thing) => s_bases.ContainsKey(thing);

    /// <summary>The cells that a thing blocks; at least the one in which it stands, however thin it is.</summary>
    public static IEnumerable<int> Cells(string thing, MapFile.Standing place, int width, int depth)
    {
        if (!s_bases.TryGetValue(thing, out Base under))
        {
            yield break;
        }
        (float sin, float cos) = MathF.SinCos(place.Turn * MathF.PI / 180);
        float reach = under.Round * place.Size + Room;
        float edge = 0.5f + (under.Length > 0 ? 0 : Shoulder);
        float farthest = new Vector2(under.Length, under.Depth).Length() * place.Size + reach;
        for (int z = Math.Max(NavGrid.Cell(place.Z - farthest), 0); z <= Math.Min(NavGrid.Cell(place.Z + farthest), depth - 1); z++)
        {
            for (int x = Math.Max(NavGrid.Cell(place.X - farthest), 0); x <= Math.Min(NavGrid.Cell(place.X + farthest), width - 1); x++)
            {
                (float toX, float toZ) = (x - place.X, z - place.Z);
                float along = MathF.Max(0, MathF.Abs(toX * cos - toZ * sin) - under.Length * place.Size);
                float across = MathF.Max(0, MathF.Abs(toX * sin + toZ * cos) - under.Depth * place.Size);
                if (along * along + across * across <= reach * reach || MathF.Max(MathF.Abs(toX), MathF.Abs(toZ)) <= edge)
                {
                    yield return width * z + x;
                }
            }
        }
    }

    /// <summary>Half the length and half the depth of a thing; for round things, the radius.</summary>
    private readonly record struct Base(float Length, float Depth, float Round = 0)
    {
        public Base(float round) : this(0, 0, round) { }
    }
}
