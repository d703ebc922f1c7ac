using System.Globalization;

namespace Tiv;

/// <summary>Numbers, durations and dates as players read them, in the device's own number format.</summary>
internal static partial class StringHelper
{
    private const long Million = 1_000_000;
    private const long HundredMillion = 100_000_000;

    public static string GroupSeparator(long n) => n.ToString("###,##0", CultureInfo.CurrentCulture);
    public static string GroupSeparator(ulong n) => n.ToString("###,##0", CultureInfo.CurrentCulture);
    public static string GroupSeparator(float f) => f.ToString("###,##0.00", CultureInfo.CurrentCulture);
    public static string GroupSeparatorByItemInfo(float f) => f.ToString("###,##0.##", CultureInfo.CurrentCulture);
    public static string GroupSeparatorByAuction(float f) => (int)f < 100 ? GroupSeparator(f) : f.ToString("###,##0", CultureInfo.CurrentCulture);
    public static string Truncate(float f) => GroupSeparator((long)f);
    public static string Currency(long n) => n.ToString("C", CultureInfo.CurrentCulture);
    public static string DecimalPlace(float f, int places = 2) => f.ToString("N" + places, CultureInfo.CurrentCulture);

    /// <summary>Above a million in millions, never rounded up.</summary>
    public static string GroupSeparatorForMillion(long n) =>
        n <= Million ? GroupSeparator(n) : (Math.Floor((decimal)n / Million * 100) / 100).ToString("###,##0.##", CultureInfo.CurrentCulture) + " M";

    public static string GroupSeparatorForDomain(long n) =>
        n <= HundredMillion ? GroupSeparator(n)
        : ((double)n / HundredMillion).ToString("###,##0.#", CultureInfo.CurrentCulture) + CLocalization.GetValue("Text_NumberHundredMillion");

    /// <summary>A share as a percentage, cut off and not rounded.</summary>
    public static string PercentDecimalDigits(double share, int places)
    {
        double scale = Math.Pow(10, places + 2);
        return (Math.Truncate(share * scale) / scale).ToString("P" + places, CultureInfo.CurrentCulture);
    }
}
