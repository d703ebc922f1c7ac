using System.Globalization;

namespace Tiv.Desktop;

/// <summary>What the command line asks for.</summary>
internal sealed record StartOptions
{
    private const string Usage = "tiv [--settings FILE] [--data FOLDER] [--character NAME] [--crowd] [--run SCRIPT] [--headless] [--step] [--since TIME] [--develop] [--help]";

    /// <summary>Another server; without it the local world is started.</summary>
    public string? Settings { get; private init; }

    /// <summary>Where options and the local world's characters are kept.</summary>
    public string? DataFolder { get; private init; }

    /// <summary>A ready-made character of the local world; nothing is saved then.</summary>
    public string? Character { get; private init; }

    /// <summary>Fills the local world with players and creatures.</summary>
    public bool Crowd { get; private init; }

    /// <summary>Written input, a line each.</summary>
    public string? Script { get; private init; }

    /// <summary>Draws without a display.</summary>
    public bool Headless { get; private init; }

    /// <summary>Plays a script in a hurry, with a clock that advances by a frame each time, and draws only the pictures it asks for.</summary>
    public bool Step { get; private init; }

    /// <summary>When a stepped game begins, so that one can be played again; otherwise now.</summary>
    public DateTimeOffset Since { get; private init; } = DateTimeOffset.FromUnixTimeSeconds(DateTimeOffset.UtcNow.ToUnixTimeSeconds()); // as findings name it

    /// <summary>Shows a published program's players what is otherwise only there for its developers.</summary>
    public bool Develop { get; private init; }

    /// <summary>Only tells what can be asked for.</summary>
    public bool Help { get; private init; }

    public static string HelpText => $"""
        {Usage}

        A script has a line for each step; lines that begin with # are left out. A step that doesn't come true ends it, with a picture.
        {Desktop.Script.Help}

        World words, also typed at src/LocalWorld: {LocalWorld.Game.RareAnswers.Help}
        """;

    public static StartOptions Read(string[] args)
    {
        var options = new StartOptions();
        var left = new Queue<string>(args);
        while (left.TryDequeue(out string? option))
        {
            options = option switch
            {
                "--settings" => options with { Settings = Value() },
                "--data" => options with { DataFolder = Path.GetFullPath(Value()) },
                "--character" => options with { Character = Value() },
                "--crowd" => options with { Crowd = true },
                "--run" => options with { Script = Value() is var script && File.Exists(script) ? script : throw new ArgumentException($"There is no script called {script}.") },
                "--headless" => options with { Headless = true },
                "--develop" => options with { Develop = true },
                "--help" => options with { Help = true },
                "--step" => options with { Step = true },
                "--since" => options with { Since = DateTimeOffset.TryParse(Value(), CultureInfo.InvariantCulture, out DateTimeOffset since)
                    ? since
                    : throw new ArgumentException($"--since takes a time such as {DateTimeOffset.UtcNow:s}Z. {Usage}") },
                _ => throw new ArgumentException($"Nothing is called {option}. {Usage}"),
            };

            string Value() => left.TryDequeue(out string? value) ? value : throw new ArgumentException($"{option} needs a value. {Usage}");
        }
        return options;
    }
}
