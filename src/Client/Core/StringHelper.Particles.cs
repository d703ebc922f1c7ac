using System.Globalization;
using System.Text;

namespace Tiv;

/// <summary>Korean particles, whose form depends on the name that is filled in before them.</summary>
internal static partial class StringHelper
{
    public const string JONGSUNG_EUNNEUN = "<은는>";
    public const string JONGSUNG_LEEGA = "<이가>";
    public const string JONGSUNG_EULREUL = "<을를>";
    public const string JONGSUNG_EURO = "<으로>";

    /// <summary>Replaces each particle tag by the form that fits the preceding character.</summary>
    public static string CheckJongsung(string text)
    {
        if (!text.Contains('<'))
        {
            return text;
        }
        var result = new StringBuilder(text.Length);
        char previous = ' ';
        for (int i = 0; i < text.Length; i++)
        {
            int end = text[i] == '<' ? text.IndexOf('>', i) : -1;
            if (end < 0)
            {
                result.Append(text[i]);
                previous = text[i];
                continue;
            }
            string tag = text[i..(end + 1)];
            result.Append(ChangeJongsung(previous, tag) ?? tag); // a colour mark may stand between a name and its particle
            i = end;
        }
        return result.ToString();
    }

    private static string? ChangeJongsung(char previous, string tag) => tag switch
    {
        JONGSUNG_EUNNEUN => EndsInConsonant(previous) ? "은" : "는",
        JONGSUNG_LEEGA => EndsInConsonant(previous) ? "이" : "가",
        JONGSUNG_EULREUL => EndsInConsonant(previous) ? "을" : "를",
        JONGSUNG_EURO => EndsInConsonantButL(previous) ? "으로" : "로",
        _ => null,
    };

    private static bool EndsInConsonant(char c) =>
        char.GetUnicodeCategory(c) == UnicodeCategory.OtherLetter ? (c - 0xAC00) % 28 != 0 : "013678IMNRimnr".Contains(c);

    /// <summary>True if the character ends in a consonant that needs 으로. After ㄹ it is 로, as after a vowel.</summary>
    private static bool EndsInConsonantButL(char c) =>
        char.GetUnicodeCategory(c) == UnicodeCategory.OtherLetter ? (c - 0xAC00) % 28 is not (0 or 8) : "036MNmn".Contains(c);
}
