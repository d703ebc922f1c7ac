using System.Globalization;

namespace Tiv;

/// <summary>Numbers, durations and dates as players read them, in the form of the game's language.</summary>
internal static partial class StringHelper
{
    private const long Million = 1_000_000;
    private const long HundredMillion = 100_000_000;
    private const long TenThousand = 10_000;

    /// <summary>Writes a level, or a range of levels: "Lv. 3".</summary>
    public static string Level(object level) => CLocalization.Format("Text_GuildListLevel", level);

    public static string GroupSeparator(long n) => n.ToString("###,##0", CultureInfo.CurrentCulture);
    public static string GroupSeparator(ulong n) => n.ToString("###,##0", CultureInfo.CurrentCulture);
    public static string GroupSeparator(float f) => f.ToString("###,##0.00", CultureInfo.CurrentCulture);
    public static string GroupSeparatorByItemInfo(float f) => f.ToString("###,##0.##", CultureInfo.CurrentCulture);
    public static string GroupSeparatorByAuction(float f) =>
        (int)f < 100 ? GroupSeparator(f) : f.ToString("###,##0", CultureInfo.CurrentCulture);
    public static string Truncate(float f) => GroupSeparator((long)f);
    public static string Currency(long n) => n.ToString("C", CultureInfo.CurrentCulture);
    public static string DecimalPlace(float f, int places = 2) => f.ToString("#,0." + new string('#', places), CultureInfo.CurrentCulture);

    /// <summary>Shortens numbers above a million, without rounding up: "1,234.76M". In Korean it uses the units of 10,000 and 100 million.</summary>
    public static string GroupSeparatorForMillion(long n)
    {
        if (n <= Million)
        {
            return GroupSeparator(n);
        }
        if (InEnglish)
        {
            decimal millions = Math.Floor((decimal)n / Million * 100) / 100;
            return CLocalization.Format("Text_NumberMillion", millions.ToString("###,##0.##", CultureInfo.CurrentCulture));
        }
        (long Number, string Word)[] parts =
            [(n / HundredMillion, "Text_NumberHundredMillion"), (n % HundredMillion / TenThousand, "Text_NumberTenThousand")];
        return string.Join(' ',
            parts.Where(static part => part.Number > 0)
                .Select(static part => CLocalization.Format(part.Word, GroupSeparator(part.Number))));
    }

    /// <summary>Shortens only numbers above 100 million. For diamonds, which are rare.</summary>
    public static string GroupSeparatorForDomain(long n) => n <= HundredMillion ? GroupSeparator(n) : GroupSeparatorForMillion(n);

    /// <summary>Writes a share as a percentage; further decimals are cut off, not rounded.</summary>
    /// <param name="places">The greatest number of decimals.</param>
    public static string PercentDecimalDigits(double share, int places)
    {
        double scale = Math.Pow(10, places + 2);
        return (Math.Truncate(share * scale) / scale).ToString($"#,0.{new string('#', places)}%", CultureInfo.CurrentCulture);
    }
}
