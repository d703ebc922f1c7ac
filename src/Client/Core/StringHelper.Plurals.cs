using System.Globalization;
using System.Text.RegularExpressions;

namespace Tiv;

/// <summary>English words that depend on the values filled in.</summary>
internal static partial class StringHelper
{
    /// <summary>Chooses between two forms: in "{0} &lt;day|days&gt;" the first is used for the number one, the second for all others.</summary>
    public static string FitPlurals(string text, params object?[] parameters) => !text.Contains('|') ? text
        : Plural().Replace(text, match => match.Groups["before"].Value + match.Groups[IsOne(match.Groups["place"].ValueSpan, parameters) ? "one" : "more"].Value);

    private static bool IsOne(ReadOnlySpan<char> place, object?[] parameters) =>
        Convert.ToString(parameters.ElementAtOrDefault(int.Parse(place, CultureInfo.InvariantCulture)), CultureInfo.InvariantCulture) == "1";

    /// <summary>Writes "the Raft" for the name "The Raft" within a sentence.</summary>
    public static string FitArticles(string text, params object?[] parameters) => !Array.Exists(parameters, static filled => filled is string name && name.StartsWith("The ", StringComparison.Ordinal)) ? text
        : PlaceWithin().Replace(text, match => parameters.ElementAtOrDefault(int.Parse(match.Groups["place"].ValueSpan, CultureInfo.InvariantCulture)) is string name && name.StartsWith("The ", StringComparison.Ordinal)
            ? $"t{name[1..].Replace("{", "{{", StringComparison.Ordinal).Replace("}", "}}", StringComparison.Ordinal)}" : match.Value);

    [GeneratedRegex(@"(?<=[a-z,] )\{(?<place>\d)\}")]
    private static partial Regex PlaceWithin();

    [GeneratedRegex(@"(?<before>\{(?<place>\d)[^{}]*\}[^{}<]*)<(?<one>[^<>|]+)\|(?<more>[^<>|]+)>")]
    private static partial Regex Plural();
}
