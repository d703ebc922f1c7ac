using System.Globalization;
using System.Text.RegularExpressions;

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

    public static string ToTitleCase(string text) => s_english.TextInfo.ToTitleCase(s_english.TextInfo.ToLower(text));

    /// <summary>What somebody wrote can't look like several lines: breaks and blanks of any kind in a row are one blank.</summary>
    public static string OneLine(string text) => Gaps().Replace(text, " ").Trim();

    // one sign without a width may join two letters; more of them, or one at an end, only hide
    [GeneratedRegex(@"[\s\p{Cc}\p{Cf}\u115F\u1160\u2800\u3164\uFFA0]{2,}|\s|^[\p{Cc}\p{Cf}\u115F\u1160\u2800\u3164\uFFA0]|[\p{Cc}\p{Cf}\u115F\u1160\u2800\u3164\uFFA0]$")]
    private static partial Regex Gaps();
}
