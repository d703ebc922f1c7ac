using System.Globalization;

namespace Tiv.Content.Sounds;

/// <summary>
/// The words of a recipe: plain ones in order, and pairs of the form "key=value". A key that is never asked for is
/// reported as an error in the text.
/// </summary>
internal sealed class RecipeWords
{
    private readonly Dictionary<string, string> _keys = [];
    private readonly HashSet<string> _asked = [];

    public RecipeWords(string text)
    {
        foreach (string word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            int sign = word.IndexOf('=', StringComparison.Ordinal);
            if (sign > 0)
            {
                _keys[word[..sign]] = word[(sign + 1)..];
            }
            else
            {
                Plain.Add(word);
            }
        }
    }

    public List<string> Plain { get; } = [];

    public bool Has(string key) => _keys.ContainsKey(key);

    public string Text(string key, string otherwise)
    {
        lock (_asked) // notes are worked out on several threads
        {
            _asked.Add(key);
        }
        return _keys.GetValueOrDefault(key, otherwise);
    }

    public double Number(string key, double otherwise) => Text(key, "") is { Length: > 0 } text ? Read(text) : otherwise;

    /// <summary>Reads a time, which is written in thousandths of a second.</summary>
    public double Seconds(string key, double otherwise) => Number(key, otherwise) / 1000;

    public (double, double) Pair(string key, double first, double second)
    {
        if (Text(key, "") is not { Length: > 0 } text)
        {
            return (first, second);
        }
        string[] parts = text.Split(':');
        return (Read(parts[0]), parts.Length > 1 ? Read(parts[1]) : second);
    }

    public void CheckAllAsked(string place)
    {
        if (_keys.Keys.FirstOrDefault(key => !_asked.Contains(key)) is { } unknown)
        {
            throw new InvalidDataException($"{place}: nothing is called \"{unknown}\".");
        }
    }

    public static double Read(string number) =>
        double.TryParse(number, NumberStyles.Float, CultureInfo.InvariantCulture, out double value)
            ? value
            : throw new InvalidDataException($"\"{number}\" is no number.");
}
