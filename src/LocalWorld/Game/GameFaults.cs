namespace Tiv.LocalWorld.Game;

/// <summary>Faults and rare answers that can be switched on, to test how the client deals with them.</summary>
internal sealed class GameFaults
{
    /// <summary>The server accepts connections, but never answers.</summary>
    public volatile bool Silent;

    /// <summary>Result of the connection check.</summary>
    public volatile int CheckResult;

    /// <summary>The server closes the connection right after the exchange of keys.</summary>
    public volatile bool HangUp;

    public volatile int LoginResult;

    /// <summary>Every character has to be renamed.</summary>
    public volatile bool NamesRefused;

    /// <summary>Number of players before this one in the queue. It falls by one each second.</summary>
    public volatile int Queue;

    /// <summary>Number of days since the player asked to delete the account; 0 for never.</summary>
    public volatile int Leaving;

    // Results of certain requests; 0 means that the server decides as usual.
    public volatile int ZoneResult;
    public volatile int AttackResult;
    public volatile int RevivalResult;
    public volatile int PickUpResult;

    /// <summary>Number of a request that is refused once.</summary>
    public volatile int Refuse;

    /// <summary>The connection breaks once when this request arrives. It isn't carried out.</summary>
    public volatile int LoseAt;

    /// <summary>The connection breaks once after this request was carried out, so that its answer is lost.</summary>
    public volatile int LoseAfter;

    /// <summary>Number of a message to the client that is lost once. The connection remains.</summary>
    public volatile int Unheard;

    /// <summary>Number of steps by which all messages to the client are delayed.</summary>
    public volatile int Late;
}
