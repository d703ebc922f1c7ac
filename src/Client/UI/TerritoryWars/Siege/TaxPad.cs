namespace Tiv;

/// <summary>The rules of typing a rate in percent: no widgets, no socket.</summary>
internal static class TaxPad
{
    /// <param name="fresh">Nothing has been typed yet: the digit replaces what stands there.</param>
    public static int Append(int rate, int digit, int most, bool fresh) => Math.Min(fresh ? digit : rate * 10 + digit, most);

    /// <summary>One percent less; behind the last one stands the least.</summary>
    public static int Lower(int rate, int least) => rate > 1 ? rate - 1 : least;
}
