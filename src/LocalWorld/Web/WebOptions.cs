namespace Tiv.LocalWorld.Web;

/// <summary>Settings of the web services. The prefixes have to be the same as in the client's settings.</summary>
internal sealed record WebOptions
{
    /// <summary>0 means any free port.</summary>
    public int Port { get; init; } = 18080;
    public required string SignInPrefix { get; init; }
    public required string WorldListPrefix { get; init; }
    public string GameAddress { get; init; } = "127.0.0.1";
    public int GamePort { get; init; } = 21000;

    /// <summary>Returns the characters of an account, by its name and session number.</summary>
    public Func<string, string, IReadOnlyList<WebCharacter>> Characters { get; init; } = static (_, _) => [];

    /// <summary>Folder with packages, manifests and films to download; null if the client contains all assets.</summary>
    public string? PackageFolder { get; init; }
}

internal sealed record WebCharacter(uint Id, string Name, int Level, int Class);

/// <summary>Faults and rare answers that can be switched on, to test how the client deals with them.</summary>
internal sealed class WebFaults
{
    /// <summary>Requests with this text in their address get no answer.</summary>
    public volatile string? Silent;

    /// <summary>Requests with this text in their address fail with status 500.</summary>
    public volatile string? Broken;

    /// <summary>Requests with this text in their address get an unreadable answer.</summary>
    public volatile string? Garbled;

    /// <summary>State in the patch file; null means "Open".</summary>
    public volatile string? PatchState;

    /// <summary>Build number in the patch file; null means that of the client.</summary>
    public volatile string? BuildVersion;

    /// <summary>Result of the sign-in service; null means "100".</summary>
    public volatile string? SignInResult;

    /// <summary>Name of a character that is reserved for every phone number.</summary>
    public volatile string? Promised;

    /// <summary>The list of worlds is empty.</summary>
    public volatile bool NoWorlds;
}
