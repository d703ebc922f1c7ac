namespace Tiv;

/// <summary>The layers of the world, by which cameras and rays choose.</summary>
internal static class WorldLayer
{
    public const int InGameActor = 8;
    public const int InGameObject = 9;
    public const int InGameFx = 10;

    /// <summary>Scenery that gives way when it hides the player.</summary>
    public const int InGameAlpha = 11;

    /// <summary>Places under falling leaves or snow.</summary>
    public const int InGameFalling = 12;

    /// <summary>Stalls and counters, for touches that mean whoever sells there.</summary>
    public const int Counter = 13;

    /// <summary>Too slim to hide anybody, but whoever talks is seen beside it.</summary>
    public const int Post = 14;

    /// <summary>The node and everything below it.</summary>
    public static void Set(Node node, int layer)
    {
        node.Layer = layer;
        for (int i = 0; i < node.ChildCount; i++)
        {
            Set(node.Child(i), layer);
        }
    }

    public static int Mask(params ReadOnlySpan<int> layers)
    {
        int mask = 0;
        foreach (int layer in layers)
        {
            mask |= 1 << layer;
        }
        return mask;
    }
}
