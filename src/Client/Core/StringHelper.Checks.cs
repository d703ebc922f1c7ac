using System.Globalization;

namespace Tiv;

/// <summary>Which characters and names are allowed where.</summary>
internal static partial class StringHelper
{
    private static readonly CultureInfo s_english = CultureInfo.GetCultureInfo("en-US");

    public static bool IsAlphabetDigit(char c) => char.IsAsciiLetterOrDigit(c);
    public static bool IsHangul(char c) => c is >= '\uAC00' and <= '\uD7AF';
    public static bool IsChinese(char c) => c is >= '\u4E00' and <= '\u9FFF';

    /// <summary>Letters and digits of the scripts that the service region knows.</summary>
    public static bool IsNameCheck(string text) => text.All(static c =>
        char.IsLetterOrDigit(c) &&
        (!ProjectSetting.IsKoreaServer() || IsAlphabetDigit(c) || IsHangul(c)) &&
        (!ProjectSetting.IsTaiwanServer() || IsAlphabetDigit(c) || IsChinese(c)));

    /// <summary>The digits of a text as a number: "Lv. 12-3" is 123, nothing readable is 0.</summary>
    public static int ToOnlyInt(string text) =>
        int.TryParse(string.Concat(text.Where(char.IsDigit)), NumberStyles.None, CultureInfo.InvariantCulture, out int number) ? number : 0;

    // The second group can't hold the first one's separator, so no text keeps the matcher busy.

    public static string ToTitleCase(string text) => s_english.TextInfo.ToTitleCase(s_english.TextInfo.ToLower(text));

    /// <summary>What others wrote can't colour or enlarge itself, or write over other lines: marks stay visible, line breaks are blanks.</summary>
    public static string Literal(string text) => text.ReplaceLineEndings(" ").Replace("<", "<\u200B", StringComparison.Ordinal);
}
