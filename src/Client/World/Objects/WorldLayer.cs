namespace Tiv;

/// <summary>The layers of the world. Cameras and rays use them to choose objects.</summary>
internal static class WorldLayer
{
    public const int InGameActor = 8;
    public const int InGameObject = 9;
    public const int InGameFx = 10;

    /// <summary>Scenery that becomes transparent when it hides the player.</summary>
    public const int InGameAlpha = 11;

    /// <summary>Areas with falling leaves or snow.</summary>
    public const int InGameFalling = 12;

    /// <summary>Stalls and counters; a click on one means the person who sells there.</summary>
    public const int Counter = 13;

    /// <summary>Posts. They are too thin to hide a character, but the camera avoids them in conversations.</summary>
    public const int Post = 14;

    /// <summary>Sets the layer of the node and everything below it.</summary>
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
