using System.Globalization;
using System.Text.RegularExpressions;

namespace Tiv;

/// <summary>Checks of characters and names.</summary>
internal static partial class StringHelper
{
    private static readonly CultureInfo s_english = CultureInfo.GetCultureInfo("en-US");

    public static bool IsAlphabetDigit(char c) => char.IsAsciiLetterOrDigit(c);
    public static bool IsHangul(char c) => c is >= '\uAC00' and <= '\uD7AF';
    public static bool IsChinese(char c) => c is >= '\u4E00' and <= '\u9FFF';

    /// <summary>True if the text has only letters and digits, in the scripts that the service region allows.</summary>
    public static bool IsNameCheck(string text) => text.All(static c =>
        char.IsLetterOrDigit(c) &&
        (!ProjectSetting.IsKoreaServer() || IsAlphabetDigit(c) || IsHangul(c)) &&
        (!ProjectSetting.IsTaiwanServer() || IsAlphabetDigit(c) || IsChinese(c)));

    /// <summary>All digits of a text as one number: "Lv. 12-3" gives 123. 0 if there are none.</summary>
    public static int ToOnlyInt(string text) =>
        int.TryParse(string.Concat(text.Where(char.IsDigit)), NumberStyles.None, CultureInfo.InvariantCulture, out int number) ? number : 0;

    public static string ToTitleCase(string text) => s_english.TextInfo.ToTitleCase(s_english.TextInfo.ToLower(text));

    /// <summary>Replaces line breaks and runs of spaces by one space, so that a player's text can't look like several lines.</summary>
    public static string OneLine(string text) => Gaps().Replace(text, " ").Trim();

    // one invisible character may join two letters; several, or one at an end, only hide something
    [GeneratedRegex(@"[\s\p{Cc}\p{Cf}\u115F\u1160\u2800\u3164\uFFA0]{2,}|\s"
        + @"|^[\p{Cc}\p{Cf}\u115F\u1160\u2800\u3164\uFFA0]|[\p{Cc}\p{Cf}\u115F\u1160\u2800\u3164\uFFA0]$")]
    private static partial Regex Gaps();
}
