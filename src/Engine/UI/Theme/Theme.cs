using System.Text.Json;

namespace Tiv.Engine;

/// <summary>How text of one kind looks.</summary>
public sealed record TextStyle(float Size, string Font, bool Bold, string? Color);

/// <summary>The colours of a button's upper and lower edge and of its text.</summary>
public sealed record Face(Color Top, Color Bottom, Color Text);

/// <summary>Describes the look of all windows in one place: colours, texts, sizes. Everything that is drawn by name comes from here.</summary>
public sealed class Theme
{
    private readonly JsonElement _root;

    private Theme(JsonElement root) => _root = root;

    public static Theme Current { get; private set; } = new(JsonDocument.Parse("{}").RootElement);

    /// <summary>Reads a theme file, sets its fonts and draws its controls.</summary>
    public static void Use(string json)
    {
        Current = new Theme(JsonDocument.Parse(json).RootElement);
        foreach (JsonProperty family in Current.Part("fonts").EnumerateObject())
        {
            Fonts.Use(family.Name, [.. family.Value.EnumerateArray().Select(static name => name.GetString()!)]);
        }
        new ThemeArt(Current).Register();
    }

    public Color Color(string name) => TryColor(name) ?? throw new KeyNotFoundException($"The theme has no colour \"{name}\".");

    /// <summary>Finds a colour by its name or by "#" and digits; null if there is none.</summary>
    public Color? TryColor(string name) =>
        Engine.Color.TryParse(name, out Color given) && name.StartsWith('#') ? given
        : Find("colors", name) is { } found ? Engine.Color.Parse(found.GetString()!)
        : null;

    public TextStyle? Text(string name) => Find("text", name) is { } style ? ReadText(style) : null;

    /// <summary>Finds a size or a space by its name.</summary>
    public float? Size(string name) => (Find("sizes", name) ?? Find("space", name))?.GetSingle();

    /// <summary>The background of a panel and the space inside its edges.</summary>
    public (Sprite? Sprite, Sides Padding)? Panel(string name) => Find("panels", name) is { } panel
        ? (Sprites.Get(panel.GetProperty("sprite").GetString()), new Sides(Size(panel.GetProperty("padding").GetString()!) ?? 0))
        : null;

    /// <summary>The description of a glow over windows.</summary>
    public EffectPart[]? Effect(string name) =>
        Find("effects", name) is { } effect ? [.. effect.EnumerateArray().Select(part => EffectPart.Read(part, Color))] : null;

    /// <summary>The duration and the curve of a movement.</summary>
    public (float Seconds, Curve Curve)? Motion(string name)
    {
        if (Find("motion", name) is not { } motion)
        {
            return null;
        }
        JsonElement curve = motion.GetProperty("curve");
        float[] handles = curve.ValueKind == JsonValueKind.Array
            ? [.. curve.EnumerateArray().Select(static value => value.GetSingle())]
            : curve.GetString() switch
            {
                "ease-out" => [0, 0, 0.58f, 1],
                "ease-in-out" => [0.42f, 0, 0.58f, 1],
                _ => [0, 0, 1, 1],
            };
        return (motion.GetProperty("ms").GetSingle() / 1000, Curve.Handles(handles[0], handles[1], handles[2], handles[3]));
    }

    public Face Face(string button, string state)
    {
        JsonElement face = Find("faces", button)!.Value;
        face = face.TryGetProperty(state, out JsonElement own) ? own : face.GetProperty("normal");
        return new Face(Engine.Color.Parse(face.GetProperty("top").GetString()!),
            Engine.Color.Parse(face.GetProperty("bottom").GetString()!),
            Engine.Color.Parse(face.GetProperty("text").GetString()!));
    }

    public IEnumerable<string> Buttons => Part("faces").EnumerateObject().Select(static face => face.Name);

    internal (float At, Color Color)[] Nacre =>
        [.. Part("nacre").EnumerateArray().Select(static stop => (stop[0].GetSingle(), Engine.Color.Parse(stop[1].GetString()!)))];

    internal IEnumerable<TextStyle> Texts =>
        _root.TryGetProperty("text", out JsonElement texts) ? texts.EnumerateObject().Select(static text => ReadText(text.Value)) : [];

    internal IEnumerable<(string Name, Color Frame, string Mark)> Grades =>
        _root.TryGetProperty("grades", out JsonElement grades) ? grades.EnumerateObject().Select(ReadGrade) : [];

    internal Color Material(string name, int tone) =>
        Find("materials", name) is { } tones
            ? Engine.Color.Parse(tones[Math.Clamp(tone, 0, 3)].GetString()!)
            : throw new KeyNotFoundException($"The theme has no material \"{name}\".");

    internal string Shape(string name) => Find("shapes", name)!.Value.GetString()!;

    private static TextStyle ReadText(JsonElement style) =>
        new(style.GetProperty("size").GetSingle(), style.GetProperty("font").GetString()!,
            style.GetProperty("bold").GetBoolean(), style.TryGetProperty("color", out JsonElement color) ? color.GetString() : null);

    private static (string Name, Color Frame, string Mark) ReadGrade(JsonProperty grade) =>
        (grade.Name, Engine.Color.Parse(grade.Value.GetProperty("frame").GetString()!), grade.Value.GetProperty("mark").GetString()!);

    private JsonElement Part(string name) => _root.GetProperty(name);

    private JsonElement? Find(string part, string name) =>
        _root.ValueKind == JsonValueKind.Object
                && _root.TryGetProperty(part, out JsonElement values)
                && values.TryGetProperty(name, out JsonElement value)
            ? value
            : null;
}
