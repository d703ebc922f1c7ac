/*
 * Splits a long into two ints under suffixed keys and writes a BigInteger as culture-independent
 * text; the getters reverse this and give 0 if nothing is stored.
 */
using System.Globalization;

namespace Tiv;

/// <summary>Saves large numbers in the preferences, which only support small ones and texts.</summary>
internal static partial class CGameUtility
{
    private const string LowBits = "_lowBits";
    private const string HighBits = "_highBits";
    private const int MostDigits = 100;

    public static void SetLong(string key, long value)
    {
        Preferences.Current.Set(key + LowBits, (int)value);
        Preferences.Current.Set(key + HighBits, (int)(value >> 32));
    }

    /// <summary>
    /// The low half is cast to uint so that its sign doesn't spread: 4294967295 is stored as high 0
    /// and low -1, and without the cast it would be read as -1.
    /// </summary>
    public static long GetLong(string key) =>
        (long)Preferences.Current.Get(key + HighBits, 0) << 32 | (uint)Preferences.Current.Get(key + LowBits, 0);

    public static void SetBigInteger(string key, BigInteger value) =>
        Preferences.Current.Set(key, value.ToString(CultureInfo.InvariantCulture));

    /// <summary>
    /// The length is checked before parsing, which limits the work on a long text; text that
    /// doesn't parse also gives zero.
    /// </summary>
    public static BigInteger GetBigInteger(string key) =>
        Preferences.Current.Get(key, "") is { Length: <= MostDigits } text
        && BigInteger.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out BigInteger value)
            ? value : BigInteger.Zero;
}
