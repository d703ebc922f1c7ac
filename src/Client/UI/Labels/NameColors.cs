using System.Text.RegularExpressions;

namespace Tiv;

/// <summary>
/// What hangs in the world lies over grass, clay, water and the night. Dark colours of the rules grow lighter there: within the dark
/// outline they are then read before whatever ground, and their meaning stays.
/// </summary>
internal static partial class NameColors
{
    /// <summary>So light is every name, and a green one, since the land is green, too.</summary>
    private const float Readable = 0.62f, ReadableGreen = 0.78f;

    /// <summary>Of people: pure green would shine like a lamp.</summary>
    private static readonly Color s_green = new(0.66f, 0.89f, 0.56f);

    public static Color Painted(Color color)
    {
        if (color == new Color(0, 1, 0))
        {
            return s_green;
        }
        float light = 0.3f * color.R + 0.59f * color.G + 0.11f * color.B;
        float least = color.G > Math.Max(color.R, color.B) ? ReadableGreen : Readable;
        return light < least ? Color.Lerp(color, Color.White, (least - light) / (1 - light)) : color;
    }

    /// <summary>The same for colours within a text.</summary>
    public static string Painted(string text) => text.Contains('<', StringComparison.Ordinal)
        ? ColorMark().Replace(text, static mark => "<color=" + CGameUtility.HexConverter(Painted(Color.Parse(mark.Groups[1].Value))) + ">")
        : text;

    [GeneratedRegex("<color=(#(?:[0-9a-fA-F]{2}){3,4})>")]
    private static partial Regex ColorMark();
}
