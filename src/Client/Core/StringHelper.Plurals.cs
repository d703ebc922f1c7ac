using System.Globalization;
using System.Text.RegularExpressions;

namespace Tiv;

/// <summary>English words that depend on the values filled in.</summary>
internal static partial class StringHelper
{
    /// <summary>Chooses between two forms: in "{0} &lt;day|days&gt;" the first is used for the number one, the second for all others.</summary>
    public static string FitPlurals(string text, params object?[] parameters) => !text.Contains('|') ? text
        : Plural().Replace(text, match =>
        {
            string form = IsOne(match.Groups["place"].ValueSpan, parameters) ? "one" : "more";
            return match.Groups["before"].Value + match.Groups[form].Value;
        });

    private static bool IsOne(ReadOnlySpan<char> place, object?[] parameters)
    {
        object? filled = parameters.ElementAtOrDefault(int.Parse(place, CultureInfo.InvariantCulture));
        return Convert.ToString(filled, CultureInfo.InvariantCulture) == "1";
    }

    /// <summary>Writes "the Raft" for the name "The Raft" within a sentence.</summary>
    public static string FitArticles(string text, params object?[] parameters)
    {
        return Array.Exists(parameters, HasArticle) ? PlaceWithin().Replace(text, Fit) : text;

        static bool HasArticle(object? filled) => filled is string name && name.StartsWith("The ", StringComparison.Ordinal);

        string Fit(Match match)
        {
            object? filled = parameters.ElementAtOrDefault(int.Parse(match.Groups["place"].ValueSpan, CultureInfo.InvariantCulture));
            return filled is string name && HasArticle(name)
                ? $"t{name[1..].Replace("{", "{{", StringComparison.Ordinal).Replace("}", "}}", StringComparison.Ordinal)}"
                : match.Value;
        }
    }

    [GeneratedRegex(@"(?<=[a-z,] )\{(?<place>\d)\}")]
    private static partial Regex PlaceWithin();

    [GeneratedRegex(@"(?<before>\{(?<place>\d)[^{}]*\}[^{}<]*)<(?<one>[^<>|]+)\|(?<more>[^<>|]+)>")]
    private static partial Regex Plural();
}
