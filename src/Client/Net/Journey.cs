namespace Tiv;

/// <summary>The player's progress from map to map. It is always exactly one of these, and all code asks here.</summary>
/// <param name="First">True if the character hasn't been on another map since it was chosen.</param>
/// <param name="Detours">How many journeys the client has tried by itself since the player was last on a map.</param>
internal abstract record Journey(bool First, int Detours)
{
    /// <summary>The player is in the lobby or not logged in.</summary>
    public sealed record Nowhere() : Journey(First: true, Detours: 0);

    /// <summary>Another map has been requested. Until its server lets the player in, they stay where they were.</summary>
    public sealed record Asked(CNetHandler.SEnterZoneInfoNext To, Journey From, int Detours) : Journey(From.First && !From.OnMap, Detours);

    /// <summary>The server has let the player in, and the map is being loaded.</summary>
    /// <param name="Built">True if the map is loaded already, because the player returns to it.</param>
    public sealed record Loading(bool First, int Detours, bool Built) : Journey(First, Detours);

    /// <summary>The player is on the map.</summary>
    /// <param name="Over">True if the fight here is over: players can only look at the result.</param>
    public sealed record Here(bool First = false, bool Over = false) : Journey(First, Detours: 0);

    /// <summary>True if a finished map is around the player.</summary>
    public bool OnMap => this is Here or Loading { Built: true } or Asked { From.OnMap: true };
}

/// <summary>Who wants a journey. Every request for one has to say so.</summary>
internal enum Travel
{
    /// <summary>The player. The journey begins at once, or the player is told why not.</summary>
    Wish,

    /// <summary>The server, for example because a war is over. The journey waits until the player can travel, and is never refused.</summary>
    Order,
}
