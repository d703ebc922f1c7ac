namespace Tiv;

/// <summary>Problems with the connection that the player has to know. <c>ConnectionBoxes</c> shows them, as this code has no windows.</summary>
internal enum ENetTrouble
{
    /// <summary>No server answers, or none accepts the connection.</summary>
    Unreachable,

    /// <summary>The server uses a newer protocol.</summary>
    NewVersion,

    /// <summary>The server has refused the connection; the code says why.</summary>
    Refused,

    /// <summary>The server has ended the session; the code says why.</summary>
    Disconnected,

    /// <summary>The server doesn't know this account.</summary>
    NoAccount,

    /// <summary>The account has no character on this server.</summary>
    NoCharacter,

    /// <summary>The account has logged in elsewhere.</summary>
    DuplicateLogin,

    /// <summary>The server has refused the login; the code says why.</summary>
    LoginRefused,

    /// <summary>Four attempts to restore the connection have failed.</summary>
    GaveUp,

    /// <summary>The player hasn't answered the question about waiting for five minutes.</summary>
    WaitedTooLong,

    /// <summary>The server of the next map can't be reached.</summary>
    ServerChangeFailed,

    /// <summary>The server couldn't load the player's data.</summary>
    DataNotLoaded,

    /// <summary>The player's own request has ended the session; the code says which.</summary>
    Parted,

    /// <summary>The player's request only takes effect after the next login; the code says which.</summary>
    BeginsAnew,
}

internal readonly record struct NetTrouble(ENetTrouble Kind, Protocol.ErrorCode Code = 0);

internal enum EServerBox { Close, Ok, OkCancel }

/// <summary>A message or a question for the player, shown in a box.</summary>
/// <param name="Reason">The box closes by itself once this returns false, for example when the war it asks about is over.</param>
internal sealed record ServerBox(string Text, string Title = "",
    EServerBox Buttons = EServerBox.Close, Action<bool>? Answered = null, Func<bool>? Reason = null);
