namespace Tiv;

/// <summary>Things that reach in where one can walk: under low crowns one has one's head in them, and pools have stones round them. Ways keep off there, and nobody stays.</summary>
internal static class Cramped
{
    /// <summary>How far round its middle, for a thing of the usual size.</summary>
    private static readonly Dictionary<string, float> s_reach = new() { ["willow"] = 2, ["old_willow"] = 2, ["blossom_tree"] = 2, ["autumn_tree"] = 2, ["round_pool"] = 1.4f };

    public static void Shun(NavGrid ground, string thing, MapFile.Standing place)
    {
        if (s_reach.TryGetValue(thing, out float reach))
        {
            ground.Shun(new Vector3(place.X, 0, place.Z), reach * place.Size, 1);
        }
    }
}
