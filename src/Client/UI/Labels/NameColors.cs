using System.Text.RegularExpressions;

namespace Tiv;

/// <summary>Makes the colours of names lighter, so that they can be read over grass, clay, water and at night. The colours keep their meaning.</summary>
internal static partial class NameColors
{
    /// <summary>Least brightness of a name. Green names need more, because the land is green, too.</summary>
    private const float Readable = 0.62f, ReadableGreen = 0.78f;

    /// <summary>Replaces pure green, the colour of peaceful characters, which would be too bright.</summary>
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

    /// <summary>Does the same for the colour marks inside a text.</summary>
    public static string Painted(string text) => text.Contains('<', StringComparison.Ordinal)
        ? ColorMark().Replace(text, static mark => "<color=" + CGameUtility.HexConverter(Painted(Color.Parse(mark.Groups[1].Value))) + ">")
        : text;

    [GeneratedRegex("<color=(#(?:[0-9a-fA-F]{2}){3,4})>")]
    private static partial Regex ColorMark();
}
