using System.Globalization;

namespace Tiv.Desktop;

/// <summary>The options of the command line.</summary>
internal sealed record StartOptions
{
    private const string ScriptTopic = "script";

    /// <summary>All options; those for players come first.</summary>
    private static readonly Option[] s_options =
    [
        new("--character", "NAME", "plays a ready-made character at once, such as first or owner; nothing is saved",
            static (options, name) => options with { Character = name }),
        new("--data", "FOLDER", "keeps your options and characters there",
            static (options, folder) => options with { DataFolder = Path.GetFullPath(folder) }),
        new("--settings", "FILE", "plays on another server; content/settings.json shows what such a file holds",
            static (options, file) => options with { Settings = file }),
        new("--crowd", "", "fills the world on this computer with players and creatures",
            static (options, _) => options with { Crowd = true }),
        new("--run", "SCRIPT", $"plays written input; --help {ScriptTopic} tells what a line can say",
            static (options, script) =>
                File.Exists(script)
                    ? options with { Script = script }
                    : throw new ArgumentException($"There is no script called {script}.")),
        new("--headless", "", "draws without a display", static (options, _) => options with { Headless = true }),
        new("--step", "", "plays a script as fast as it goes, and draws only the pictures that it asks for",
            static (options, _) => options with { Step = true }),
        new("--since", "TIME", "when a stepped game begins, to play one again, such as 2026-05-01T12:00Z",
            static (options, time) =>
                DateTimeOffset.TryParse(time, CultureInfo.InvariantCulture, out DateTimeOffset since)
                    ? options with { Since = since }
                    : throw new ArgumentException($"--since takes a time such as {DateTimeOffset.UtcNow:s}Z.")),
        new("--develop", "", "has the developers' panel (F12) in a published program, too",
            static (options, _) => options with { Develop = true }),
    ];

    /// <summary>The settings for another server. Without them the local world is started.</summary>
    public string? Settings { get; private init; }

    /// <summary>The folder for options and the characters of the local world.</summary>
    public string? DataFolder { get; private init; }

    /// <summary>A ready-made character of the local world. With it nothing is saved.</summary>
    public string? Character { get; private init; }

    /// <summary>Whether the local world is filled with players and creatures.</summary>
    public bool Crowd { get; private init; }

    /// <summary>A file with input to play, one command on each line.</summary>
    public string? Script { get; private init; }

    /// <summary>Whether the game runs without a display.</summary>
    public bool Headless { get; private init; }

    /// <summary>
    /// Whether a script is played as fast as possible. The clock then moves by one frame at a time, and only the
    /// pictures are drawn that the script asks for.
    /// </summary>
    public bool Step { get; private init; }

    /// <summary>The time at which a stepped game begins, so that it can be repeated exactly; the present time if not given.</summary>
    // in whole seconds, as reports of errors give it
    public DateTimeOffset Since { get; private init; } = DateTimeOffset.FromUnixTimeSeconds(DateTimeOffset.UtcNow.ToUnixTimeSeconds());

    /// <summary>Whether a published program shows things that are otherwise only for its developers.</summary>
    public bool Develop { get; private init; }

    /// <summary>If set, the program only prints this help and ends.</summary>
    public string? Help { get; private init; }

    private static string OptionsHelp => $"""
        Without an option the game starts with a small world of its own on this computer.

        {string.Join('\n', s_options.Select(static option => $"  {$"{option.Name} {option.Takes}",-20} {option.Does}"))}
        """;

    private static string ScriptHelp => $"""
        A script has a line for each step; lines that begin with # are left out.
        A step that doesn't come true ends it, with a picture in SCRIPT.failed.png.
        {Desktop.Script.Help}

        World words, also typed at src/LocalWorld: {LocalWorld.Game.RareAnswers.Help}
        """;

    public static StartOptions Read(string[] args)
    {
        var options = new StartOptions();
        var left = new Queue<string>(args);
        while (left.TryDequeue(out string? name))
        {
            if (name == "--help")
            {
                return options with { Help = left.Contains(ScriptTopic) ? ScriptHelp : OptionsHelp };
            }
            Option option = Array.Find(s_options, option => option.Name == name)
                ?? throw new ArgumentException($"Nothing is called {name}. --help tells what there is.");
            string value =
                option.Takes.Length == 0 ? ""
                : left.TryDequeue(out string? given) ? given
                : throw new ArgumentException($"{name} needs a value: {name} {option.Takes}");
            options = option.Ask(options, value);
        }
        return options;
    }

    /// <param name="Takes">The name of the option's value; empty if it has none.</param>
    private sealed record Option(string Name, string Takes, string Does, Func<StartOptions, string, StartOptions> Ask);
}
