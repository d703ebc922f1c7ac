using System.Globalization;

namespace Tiv;

/// <summary>Numbers, durations and dates as players read them, in the form of the game's language.</summary>
internal static partial class StringHelper
{
    private const long Million = 1_000_000;
    private const long HundredMillion = 100_000_000;
    private const long TenThousand = 10_000;

    /// <summary>A number, or the range of levels that a map is for.</summary>
    public static string Level(object level) => CLocalization.Format("Text_GuildListLevel", level);

    public static string GroupSeparator(long n) => n.ToString("###,##0", CultureInfo.CurrentCulture);
    public static string GroupSeparator(ulong n) => n.ToString("###,##0", CultureInfo.CurrentCulture);
    public static string GroupSeparator(float f) => f.ToString("###,##0.00", CultureInfo.CurrentCulture);
    public static string GroupSeparatorByItemInfo(float f) => f.ToString("###,##0.##", CultureInfo.CurrentCulture);
    public static string GroupSeparatorByAuction(float f) => (int)f < 100 ? GroupSeparator(f) : f.ToString("###,##0", CultureInfo.CurrentCulture);
    public static string Truncate(float f) => GroupSeparator((long)f);
    public static string Currency(long n) => n.ToString("C", CultureInfo.CurrentCulture);
    public static string DecimalPlace(float f, int places = 2) => f.ToString("#,0." + new string('#', places), CultureInfo.CurrentCulture);

    /// <summary>Above a million shorter, never rounded up: "1,234.76M". Koreans count in ten thousands and hundred millions.</summary>
    public static string GroupSeparatorForMillion(long n)
    {
        if (n <= Million)
        {
            return GroupSeparator(n);
        }
        if (InEnglish)
        {
            return CLocalization.Format("Text_NumberMillion", (Math.Floor((decimal)n / Million * 100) / 100).ToString("###,##0.##", CultureInfo.CurrentCulture));
        }
        (long Number, string Word)[] parts = [(n / HundredMillion, "Text_NumberHundredMillion"), (n % HundredMillion / TenThousand, "Text_NumberTenThousand")];
        return string.Join(' ', parts.Where(static part => part.Number > 0).Select(static part => CLocalization.Format(part.Word, GroupSeparator(part.Number))));
    }

    /// <summary>Diamonds are rare: only very many of them are shortened.</summary>
    public static string GroupSeparatorForDomain(long n) => n <= HundredMillion ? GroupSeparator(n) : GroupSeparatorForMillion(n);

    /// <summary>A share as a percentage, cut off and not rounded.</summary>
    /// <param name="places">Behind the point, at most.</param>
    public static string PercentDecimalDigits(double share, int places)
    {
        double scale = Math.Pow(10, places + 2);
        return (Math.Truncate(share * scale) / scale).ToString($"#,0.{new string('#', places)}%", CultureInfo.CurrentCulture);
    }
}
