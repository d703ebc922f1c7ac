using System.Globalization;
using System.Text.RegularExpressions;

namespace Tiv;

/// <summary>English words that follow a number which is filled in at run time: "{0} &lt;day|days&gt;".</summary>
internal static partial class StringHelper
{
    /// <summary>Keeps the first form after the number one and the second after any other.</summary>
    public static string FitPlurals(string text, params object?[] parameters) => !text.Contains('|') ? text
        : Plural().Replace(text, match => match.Groups["before"].Value + match.Groups[IsOne(match.Groups["place"].ValueSpan, parameters) ? "one" : "more"].Value);

    private static bool IsOne(ReadOnlySpan<char> place, object?[] parameters) =>
        Convert.ToString(parameters.ElementAtOrDefault(int.Parse(place, CultureInfo.InvariantCulture)), CultureInfo.InvariantCulture) == "1";

    [GeneratedRegex(@"(?<before>\{(?<place>\d)[^{}]*\}[^{}<]*)<(?<one>[^<>|]+)\|(?<more>[^<>|]+)>")]
    private static partial Regex Plural();
}
