namespace Tiv;

/// <summary>The rules for telephone numbers.</summary>
internal static class PreemptCharHelper
{
    /// <summary>Beginnings to choose from: mobile networks, or countries with their codes.</summary>
    public static string[] GetFirstNumberOptions() => ProjectSetting.IsTaiwanServer()
        ? [$"{CLocalization.GetValue("Text_Taiwan")} +886", $"{CLocalization.GetValue("Text_Hongkong")} +852", $"{CLocalization.GetValue("Text_Macao")} +853", $"{CLocalization.GetValue("Text_China")} +86"]
        : ["010", "011", "016", "017", "019"];

    public static string GetOnlyNumber(string text) => string.Concat(text.Where(char.IsAsciiDigit));
    public static string GetSkipFirstZero(string text) => text.StartsWith('0') ? text[1..] : text;

    /// <summary>Hands out the whole number, and says whether it can be one.</summary>
    public static bool IsAllowPhone(string first, string rest, out string phone)
    {
        string prefix = GetOnlyNumber(first);
        string number = GetSkipFirstZero(GetOnlyNumber(rest));
        phone = prefix + number;
        (int least, int most) = !ProjectSetting.IsTaiwanServer() ? (7, 8) : prefix switch
        {
            "886" => (9, 10),
            "852" or "853" => (8, 9),
            "86" => (10, 11),
            _ => (1, 0),
        };
        return number.Length >= least && number.Length <= most;
    }
}
