namespace Tiv.LocalWorld.Game;

/// <summary>Rare answers that can be switched on, so that the client's ways out of them can be seen.</summary>
internal sealed class GameFaults
{
    /// <summary>Accepts connections and says nothing.</summary>
    public volatile bool Silent;

    /// <summary>Result of the connection check.</summary>
    public volatile int CheckResult;

    /// <summary>Hangs up right after the keys.</summary>
    public volatile bool HangUp;

    public volatile int LoginResult;

    /// <summary>Every character has to get another name.</summary>
    public volatile bool NamesRefused;

    /// <summary>Places before us in the queue, one less a second.</summary>
    public volatile int Queue;

    /// <summary>The account was asked to be deleted so many days ago; 0 for never.</summary>
    public volatile int Leaving;

    // Results of single requests in the world; 0 lets the rules decide.
    public volatile int ZoneResult;
    public volatile int AttackResult;
    public volatile int RevivalResult;
    public volatile int PickUpResult;

    /// <summary>This request is refused once, whatever the rules say.</summary>
    public volatile int Refuse;

    /// <summary>The line breaks once when this request arrives: nobody reads it.</summary>
    public volatile int LoseAt;

    /// <summary>The line breaks once after this request was carried out: nobody hears the answer.</summary>
    public volatile int LoseAfter;

    /// <summary>This message is lost once, and the line lives on.</summary>
    public volatile int Unheard;

    /// <summary>Whatever the world says arrives so many steps later.</summary>
    public volatile int Late;
}
