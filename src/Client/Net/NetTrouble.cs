namespace Tiv;

/// <summary>What the player has to know about the connection. The network core has no widgets; <c>ConnectionBoxes</c> shows these.</summary>
internal enum ENetTrouble
{
    /// <summary>No server answers, or it lets nobody in from outside.</summary>
    Unreachable,

    /// <summary>The server speaks a newer protocol.</summary>
    NewVersion,

    /// <summary>The server refused the connection; the code says why.</summary>
    Refused,

    /// <summary>The server ended the session; the code says why.</summary>
    Disconnected,

    /// <summary>The server doesn't know this login.</summary>
    NoAccount,

    /// <summary>The server has no character of this account.</summary>
    NoCharacter,

    /// <summary>Logged in somewhere else.</summary>
    DuplicateLogin,

    /// <summary>The login was refused; the code says why.</summary>
    LoginRefused,

    /// <summary>Four attempts to connect again have failed.</summary>
    GaveUp,

    /// <summary>Nobody answered that box for five minutes.</summary>
    WaitedTooLong,

    /// <summary>The server that hosts the next map can't be reached.</summary>
    ServerChangeFailed,

    /// <summary>The server could not load the player's data.</summary>
    DataNotLoaded,

    /// <summary>What the player has asked for ends the session; the code says what it was.</summary>
    Parted,

    /// <summary>What the player has asked for counts from the next sign-in on; the code says what it was.</summary>
    BeginsAnew,
}

internal readonly record struct NetTrouble(ENetTrouble Kind, Protocol.ErrorCode Code = 0);

internal enum EServerBox { Close, Ok, OkCancel }

/// <summary>What the player has to take note of, or to decide.</summary>
/// <param name="Reason">A question goes by itself once this is false: the war it leads to is over.</param>
internal sealed record ServerBox(string Text, string Title = "", EServerBox Buttons = EServerBox.Close, Action<bool>? Answered = null, Func<bool>? Reason = null);
