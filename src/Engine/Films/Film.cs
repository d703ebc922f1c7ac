using System.Globalization;
using System.Text;

namespace Tiv.Engine;

/// <summary>The part of a picture that is shown: its middle and its width, as shares of the picture.</summary>
public readonly record struct FilmView(Vector2 Middle, float Width)
{
    public static FilmView Between(FilmView from, FilmView to, float share) =>
        new(Vector2.Lerp(from.Middle, to.Middle, share), float.Lerp(from.Width, to.Width, share));
}

/// <summary>A picture over which the view moves, and its caption in each language.</summary>
/// <param name="Picture">The path of a texture; empty for a black picture.</param>
/// <param name="Place">The sound of the place, which is heard again and again; empty for nothing.</param>
/// <param name="Scene">If set, the world is seen instead of a picture.</param>
public sealed record FilmShot(
    float Seconds, string Picture, FilmView From, FilmView To, string[] Caption, string Place = "", FilmScene? Scene = null);

/// <summary>A film made of still pictures that fade into each other, and of scenes in the world, with captions and a piece of music.</summary>
public sealed class Film : EngineObject
{
    private const float LongestShot = 60;

    /// <summary>Without its own music, the film leaves that of the place.</summary>
    public string Music { get; private init; } = "";

    /// <summary>The number of the map in which the scenes take place; 0 if there are none.</summary>
    public uint Map { get; private init; }

    /// <summary>The placement of somebody who has left the map when the film is over; 0 for nobody.</summary>
    public uint Leaves { get; private init; }

    public IReadOnlyList<FilmShot> Shots { get; private init; } = [];
    public float Length { get; private init; }

    /// <summary>Reads a film from text. Each shot begins with its length in brackets; its settings follow, one on each line.</summary>
    public static Film Read(string path, byte[] file)
    {
        string music = "";
        uint map = 0, leaves = 0;
        List<FilmShot> shots = [];
        string[] lines = Encoding.UTF8.GetString(file).Split('\n', StringSplitOptions.TrimEntries);
        for (int at = 0; at < lines.Length; at++)
        {
            string line = lines[at];
            try
            {
                if (line.StartsWith('['))
                {
                    float seconds = Math.Clamp(Number(line.Trim('[', ']')), 0, LongestShot);
                    var whole = new FilmView(new Vector2(0.5f), 1);
                    shots.Add(new FilmShot(seconds, "", whole, whole, []));
                }
                else if (line.Length > 0 && line[0] != '#')
                {
                    (string key, string value) = line.Split('=', 2, StringSplitOptions.TrimEntries) is [var name, var text]
                        ? (name, text)
                        : throw new FormatException("it has no =");
                    if (key == "music")
                    {
                        music = value;
                    }
                    else if (key == "map")
                    {
                        map = uint.Parse(value, CultureInfo.InvariantCulture);
                    }
                    else if (key == "leaves")
                    {
                        leaves = uint.Parse(value, CultureInfo.InvariantCulture);
                    }
                    else
                    {
                        shots[^1] = With(shots[^1], key, value);
                    }
                }
            }
            catch (Exception error) when (error is FormatException or ArgumentOutOfRangeException or IndexOutOfRangeException)
            {
                throw new InvalidDataException($"{path}, line {at + 1}: {error.Message}", error);
            }
        }
        return new Film { Music = music, Map = map, Leaves = leaves, Shots = shots, Length = shots.Sum(static shot => shot.Seconds) };
    }

    private static FilmShot With(FilmShot shot, string key, string value) => key switch
    {
        "picture" => shot with { Picture = value },
        "from" => shot with { From = View(value) },
        "to" => shot with { To = View(value) },
        "place" => shot with { Place = value },
        "caption" => shot with { Caption = value.Split('|', StringSplitOptions.TrimEntries) },
        _ => shot with
        {
            Scene = (shot.Scene ?? new FilmScene(default, default)).With(key, value)
                ?? throw new FormatException($"a shot has no \"{key}\""),
        },
    };

    private static FilmView View(string text)
    {
        string[] parts = text.Split(',');
        return new FilmView(new Vector2(Number(parts[0]), Number(parts[1])), Math.Clamp(Number(parts[2]), 0.05f, 1));
    }

    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
}
