namespace Tiv;

/// <summary>
/// Scenery that needs more room than its cell, such as trees with low crowns and pools with stones around them. Paths avoid the
/// cells around it, and nobody stops there.
/// </summary>
internal static class Cramped
{
    /// <summary>The radius of the avoided area, for scenery of the usual size.</summary>
    private static readonly Dictionary<string, float> s_reach =
        new() { ["willow"] = 2, ["old_willow"] = 2, ["blossom_tree"] = 2, ["autumn_tree"] = 2, ["round_pool"] = 1.4f };

    public static void Shun(NavGrid ground, string thing, MapFile.Standing place)
    {
        if (s_reach.TryGetValue(thing, out float reach))
        {
            ground.Shun(new Vector3(place.X, 0, place.Z), reach * place.Size, 1);
        }
    }
}
