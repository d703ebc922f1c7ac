namespace Tiv;

/// <summary>What a piece of scenery stands on, which gives its height.</summary>
internal enum Support
{
    /// <summary>The ground, or the boards of a pier.</summary>
    Ground,

    /// <summary>It floats; beside the water it lies on the beach.</summary>
    Water,

    /// <summary>The ground of shallow water. In deeper water it is raised, as only its tips would be visible.</summary>
    Shallows,

    /// <summary>Ground that is levelled for it.</summary>
    Level,
}

/// <summary>What the game has to know of a piece of scenery besides its shape. Each map's file says it of whatever stands there.</summary>
internal record SceneryTraits
{
    public Support On { get; init; }

    /// <summary>Its lamps, fires and lit windows, relative to its foot.</summary>
    public Lamp[] Lamps { get; init; } = [];

    /// <summary>How far it darkens the ground around it; 0 for not at all. Whatever floats doesn't, either.</summary>
    public float Shade { get; init; } = 0.6f;

    /// <summary>
    /// The radius of the area around it that paths avoid, and where nobody stops, for things that need more room than their
    /// cells: trees with low crowns, and pools with stones around them.
    /// </summary>
    public float Shunned { get; init; }

    /// <summary>Whether it is a stall or a counter: a click on it means the person who sells there.</summary>
    public bool Sells { get; init; }

    /// <summary>Whether it is a post: too thin to hide a character, but the camera avoids it in conversations.</summary>
    public bool IsPost { get; init; }

    /// <summary>Whether it turns like the wheel of a mill.</summary>
    public bool Turns { get; init; }

    public void Shun(NavGrid ground, MapFile.Standing place)
    {
        if (Shunned > 0)
        {
            ground.Shun(new Vector3(place.X, 0, place.Z), Shunned * place.Size, 1);
        }
    }
}
