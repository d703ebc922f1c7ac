using System.Globalization;

namespace Tiv;

/// <summary>The text by which tables and animations name an effect or a sound: a path and its values, separated by commas or brackets.</summary>
internal readonly record struct EffectText(string[] Parts)
{
    private const int FramesASecond = 30;

    /// <summary>The values for a path alone: 45 frames, normal speed, and moving along with the character.</summary>
    private static readonly string[] s_usual = ["45", "1", "1"];

    public int Count => Parts.Length;
    public string Path => Parts[0];

    public static bool IsNone(string? text) => text is null or "" or "0";

    public static EffectText Of(string text) =>
        new(text.Split(['(', ',', ')'], StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries));

    /// <summary>Reads the text of a skill, which may have no values.</summary>
    public static EffectText OfSkill(string text)
    {
        EffectText read = Of(text);
        return read.Count == 1 ? new EffectText([read.Path, .. s_usual]) : read;
    }

    public EffectText WithoutFirst() => new(Parts[1..]);

    public float Seconds(int part) =>
        int.TryParse(Parts[part], CultureInfo.InvariantCulture, out int frames) ? (float)frames / FramesASecond : 0;
    public float Number(int part, float otherwise) =>
        part < Count && float.TryParse(Parts[part], CultureInfo.InvariantCulture, out float number) ? number : otherwise;
    public bool Flag(int part) => Number(part, 0) != 0;
    public uint Id(int part) => uint.TryParse(Parts[part], CultureInfo.InvariantCulture, out uint id) ? id : 0;
    public Vector3 Offset(int part) => new(Number(part, 0), Number(part + 1, 0), Number(part + 2, 0));
}
