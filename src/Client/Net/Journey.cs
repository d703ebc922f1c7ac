namespace Tiv;

/// <summary>Where the player is on the way between maps: always one of these. Whatever asks about the way reads it.</summary>
/// <param name="First">The character hasn't been on another map since it was chosen.</param>
/// <param name="Detours">Ways that the client has tried by itself since the player last stood somewhere.</param>
internal abstract record Journey(bool First, int Detours)
{
    /// <summary>Among the characters, or not even signed in.</summary>
    public sealed record Nowhere() : Journey(First: true, Detours: 0);

    /// <summary>A map has been asked for. Until its server lets the player in they are where they were.</summary>
    public sealed record Asked(CNetHandler.SEnterZoneInfoNext To, Journey From, int Detours) : Journey(From.First && !From.OnMap, Detours);

    /// <summary>Let in: the map is being built, then its server is told.</summary>
    /// <param name="Built">The map stands already; the player comes back to it.</param>
    public sealed record Loading(bool First, int Detours, bool Built) : Journey(First, Detours);

    /// <summary>The player stands on the map.</summary>
    /// <param name="Over">Only to see how it ended: nothing moves any more.</param>
    public sealed record Here(bool First = false, bool Over = false) : Journey(First, Detours: 0);

    /// <summary>The map around the player is finished.</summary>
    public bool OnMap => this is Here or Loading { Built: true } or Asked { From.OnMap: true };
}

/// <summary>Whose will a journey is. Nothing sets out without saying so.</summary>
internal enum Travel
{
    /// <summary>The player's own: it begins now, or is refused with words.</summary>
    Wish,

    /// <summary>The world's: a war is over, a way has been paid for. It waits until the player can go, and is never refused.</summary>
    Order,
}
