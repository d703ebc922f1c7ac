namespace Tiv.LocalWorld.Web;

/// <summary>Where the services listen and what they answer. The prefixes are shared with the client's settings.</summary>
internal sealed record WebOptions
{
    /// <summary>0 takes any free port.</summary>
    public int Port { get; init; } = 18080;
    public required string SignInPrefix { get; init; }
    public required string WorldListPrefix { get; init; }
    public string GameAddress { get; init; } = "127.0.0.1";
    public int GamePort { get; init; } = 21000;

    /// <summary>The characters of somebody who signed in, by account and session number.</summary>
    public Func<string, string, IReadOnlyList<WebCharacter>> Characters { get; init; } = static (_, _) => [];

    /// <summary>Asset packages, manifests and films to download; null when everything is built in.</summary>
    public string? PackageFolder { get; init; }
}

internal sealed record WebCharacter(uint Id, string Name, int Level, int Class);

/// <summary>Rare answers that can be switched on, so that the client's ways out of them can be seen.</summary>
internal sealed class WebFaults
{
    /// <summary>Part of the address of requests that get no answer.</summary>
    public volatile string? Silent;

    /// <summary>Part of the address of requests that fail with status 500.</summary>
    public volatile string? Broken;

    /// <summary>Part of the address of requests that are answered with something unreadable.</summary>
    public volatile string? Garbled;

    /// <summary>State in the patch file instead of "Open".</summary>
    public volatile string? PatchState;

    /// <summary>Build in the patch file instead of the client's own.</summary>
    public volatile string? BuildVersion;

    /// <summary>Result of the sign-in service instead of "100".</summary>
    public volatile string? SignInResult;

    /// <summary>The name of a character that was promised for every telephone number.</summary>
    public volatile string? Promised;

    /// <summary>No worlds in the list.</summary>
    public volatile bool NoWorlds;
}
