namespace Tiv;

/// <summary>Telephone numbers, and the characters that players reserved with them before a world opened.</summary>
internal static class PreemptCharHelper
{
    public enum EWebResult { SUCCESS, FAILED_PHONE_NUMBER, FAILED_AUTH_CODE, FAILED_ALREADY_CREATED }

    public sealed record CPreeCharJsonObject(CPreeCharInfo? Character);
    public sealed record CPreeCharInfo(string characterName, EPlayerClass characterClass, uint serverID, EWebResult result);

    /// <summary>True if a reserved character was found and the player is about to create it.</summary>
    public static bool IsPreemptCharacterMode() => CNetData.s_Instance.PreeCharData is { preeCharInfo.result: EWebResult.SUCCESS };

    public static void ClearPreeCharData() => CNetData.s_Instance.PreeCharData = null;

    public static string GetOnlyNumber(string text) => string.Concat(text.Where(char.IsAsciiDigit));
    public static string GetSkipFirstZero(string text) => text.StartsWith('0') ? text[1..] : text;

    /// <summary>The prefixes that the player can choose from.</summary>
    public static string[] GetFirstNumberOptions() => ProjectSetting.IsTaiwanServer()
        ? [Place("Text_Taiwan", 886), Place("Text_Hongkong", 852), Place("Text_Macao", 853), Place("Text_China", 86)]
        : ["010", "011", "016", "017", "019"];

    /// <param name="first">The chosen prefix.</param>
    /// <param name="rest">The rest of the number, as the player typed it.</param>
    public static bool IsAllowPhone(string first, string rest, out string full)
    {
        string prefix = GetOnlyNumber(first);
        string national = GetSkipFirstZero(GetOnlyNumber(rest));
        full = prefix + national;
        (int shortest, int longest) = !ProjectSetting.IsTaiwanServer() ? (7, 8) : prefix switch
        {
            "886" => (9, 10),
            "852" or "853" => (8, 9),
            "86" => (10, 11),
            _ => (1, 0),
        };
        return national.Length > 0 && national.Length >= shortest && national.Length <= longest;
    }

    private static string Place(string name, int code) => $"{CLocalization.GetValue(name)} +{code}";
}
