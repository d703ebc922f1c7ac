namespace Tiv;

/// <summary>The rules for entering a tax rate in percent, without any user interface or network.</summary>
internal static class TaxPad
{
    /// <param name="fresh">True if nothing was entered yet: the digit then replaces the old rate.</param>
    public static int Append(int rate, int digit, int most, bool fresh) => Math.Min(fresh ? digit : rate * 10 + digit, most);

    /// <summary>One percent less, also below the lowest rate. After 1 follows the lowest rate again.</summary>
    public static int Lower(int rate, int least) => rate > 1 ? rate - 1 : least;
}
