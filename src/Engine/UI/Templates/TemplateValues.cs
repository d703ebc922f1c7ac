/*
 * Turns the text of template attributes into typed values, taking names of colours and sizes from
 * the current theme; Convert reports bad input by exceptions, while Place, Length and Sides return
 * null for a name they don't know.
 */
using System.Globalization;

namespace Tiv.Engine;

/// <summary>Converts the words used in templates to values.</summary>
internal static class TemplateValues
{
    /// <summary>
    /// Fractions of the width and height, with y pointing up: "top-left" is (0, 1).
    /// </summary>
    private static readonly Dictionary<string, Vector2> s_places = new()
    {
        ["centre"] = new(0.5f, 0.5f), ["left"] = new(0, 0.5f), ["right"] = new(1, 0.5f), ["top"] = new(0.5f, 1), ["bottom"] = new(0.5f, 0),
        ["top-left"] = new(0, 1), ["top-right"] = new(1, 1), ["bottom-left"] = new(0, 0), ["bottom-right"] = new(1, 0),
    };

    /// <summary>
    /// Enums need their own case, because ChangeType can't make them from text. For bool,
    /// everything except exactly "true" gives false without an error.
    /// </summary>
    public static object? Convert(string value, Type type) =>
        type == typeof(string) ? value
        : type == typeof(bool) ? value == "true"
        : type.IsEnum ? Enum.Parse(type, value)
        : type == typeof(Color) ? Theme.Current.Color(value)
        : type == typeof(Sprite) ? Sprites.Get(value)
        : type == typeof(Vector2) ? Pair(value)
        : System.Convert.ChangeType(value, type, CultureInfo.InvariantCulture);

    public static Vector2? Place(string name) => s_places.TryGetValue(name, out Vector2 place) ? place : null;

    /// <summary>Reads "fill", "content", or the name of a size or space of the theme.</summary>
    public static Length? Length(string name) => name switch
    {
        "fill" => Engine.Length.Fill,
        "content" => Engine.Length.Content,
        _ => Theme.Current.Size(name) is { } size ? Engine.Length.Of(size) : null,
    };

    /// <summary>Reads one space for all sides, or four: left, bottom, right, top.</summary>
    public static Sides? Sides(string names)
    {
        // "0" works without an entry in the theme. One unknown name makes the whole result null,
        // as do two or three names.
        float?[] sizes = [.. names.Split(' ').Select(static name => name == "0" ? 0 : Theme.Current.Size(name))];
        return sizes.Contains(null) ? null : sizes.Length switch
        {
            1 => new Sides(sizes[0]!.Value),
            4 => new Sides(sizes[0]!.Value, sizes[1]!.Value, sizes[2]!.Value, sizes[3]!.Value),
            _ => null,
        };
    }

    private static Vector2 Pair(string value)
    {
        // One number serves for both axes, because the last part is then also the first: "0.5"
        // gives (0.5, 0.5), "1 2" gives (1, 2).
        float[] parts = [.. value.Split(' ').Select(static part => float.Parse(part, CultureInfo.InvariantCulture))];
        return new Vector2(parts[0], parts[^1]);
    }
}
