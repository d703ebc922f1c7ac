using System.Globalization;

namespace Tiv.Engine;

/// <summary>A shot of a film that shows the present map itself instead of a picture, with figures that are there only for the film.</summary>
/// <param name="Eye">Where the camera is at the beginning and at the end of the shot.</param>
/// <param name="Middle">What it looks at.</param>
public sealed record FilmScene(FilmWay Eye, FilmWay Middle)
{
    /// <summary>How far all figures drift during the shot, such as people in a boat.</summary>
    public Vector3 Drift { get; init; }

    /// <summary>The light that comes, as a name, and the seconds in which it does. Without a name the map's own light stays.</summary>
    public (string Name, FilmSpan When) Light { get; init; } = ("", FilmSpan.Always);
    public IReadOnlyList<FilmFigure> Figures { get; init; } = [];
    public IReadOnlyList<(string Path, float At)> Sounds { get; init; } = [];

    /// <summary>Reads one setting; null if scenes don't have it.</summary>
    internal FilmScene? With(string key, string value)
    {
        string[] words = value.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        return key switch
        {
            "eye" => this with { Eye = FilmWay.Read(value) },
            "middle" => this with { Middle = FilmWay.Read(value) },
            "drift" => this with { Drift = FilmWay.Point(value) },
            "light" => this with { Light = (words[0], FilmSpan.Read(words[1])) },
            "figure" => this with { Figures = [.. Figures, FilmFigure.Read(words)] },
            "sound" => this with { Sounds = [.. Sounds, (words[0], float.Parse(words[1], CultureInfo.InvariantCulture))] },
            _ => null,
        };
    }
}

/// <summary>A straight way that is gone during a shot.</summary>
public readonly record struct FilmWay(Vector3 From, Vector3 To)
{
    /// <summary>The place after a share of the way. It begins and ends softly.</summary>
    public Vector3 At(float share) => Vector3.Lerp(From, To, share * share * (3 - 2 * share));

    internal static FilmWay Read(string text)
    {
        string[] ends = text.Split('>');
        return new FilmWay(Point(ends[0]), Point(ends[^1]));
    }

    internal static Vector3 Point(string text)
    {
        float[] parts = [.. text.Split(',').Select(static part => float.Parse(part, CultureInfo.InvariantCulture))];
        return parts.Length == 3 ? new Vector3(parts[0], parts[1], parts[2]) : throw new FormatException("a place is x,height,z");
    }
}

/// <summary>Some seconds of a shot.</summary>
public readonly record struct FilmSpan(float From, float To)
{
    public static FilmSpan Always => new(0, float.PositiveInfinity);

    public bool Holds(float seconds) => seconds >= From && seconds < To;

    /// <summary>How much of it has passed, from 0 to 1.</summary>
    public float Share(float seconds) => Math.Clamp((seconds - From) / Math.Max(To - From, float.Epsilon), 0, 1);

    /// <summary>Reads "2..5"; "2.." lasts until the end.</summary>
    internal static FilmSpan Read(string text)
    {
        string[] ends = text.Split("..");
        return new FilmSpan(float.Parse(ends[0], CultureInfo.InvariantCulture),
            ends[1].Length > 0 ? float.Parse(ends[1], CultureInfo.InvariantCulture) : float.PositiveInfinity);
    }
}

/// <summary>A person or thing in a scene.</summary>
/// <param name="Model">The path of its model.</param>
/// <param name="Height">The height of its feet; null if it stands on the ground.</param>
/// <param name="Turn">The side it faces, in degrees.</param>
/// <param name="Does">The name of its movement.</param>
/// <param name="When">The seconds in which it is there.</param>
public sealed record FilmFigure(string Model, Vector2 Cell, float? Height, float Turn, string Does, float Size, FilmSpan When)
{
    /// <summary>The player's own character, in their own clothes.</summary>
    public const string Player = "player";

    /// <summary>Reads "MODEL CELL TURN", and behind it, in any order, a movement, a size such as "x2" and a span such as "2..5".</summary>
    internal static FilmFigure Read(string[] words)
    {
        float[] place = [.. words[1].Split(',').Select(Number)];
        var figure = new FilmFigure(words[0], new Vector2(place[0], place[^1]), place.Length > 2 ? place[1] : null,
            Number(words[2]), "Stand", 1, FilmSpan.Always);
        foreach (string more in words.Skip(3))
        {
            figure = more.Contains("..", StringComparison.Ordinal) ? figure with { When = FilmSpan.Read(more) }
                : more[0] == 'x' ? figure with { Size = Number(more[1..]) }
                : figure with { Does = more };
        }
        return figure;
    }

    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
}
