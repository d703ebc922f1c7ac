/*
 * Remembers which key each label stands for and puts keys in place of references. Add must have
 * taken the labelled rows before Resolve meets references to them, because an unknown label is a
 * fault.
 */
using System.Text.RegularExpressions;

namespace Tiv.Content;

/// <summary>Names that rows give themselves, so that other rows can refer to them without their numbers.</summary>
internal sealed partial class Labels
{
    /// <summary>
    /// By label, then by table; the value is the last key of the row. Different tables may thus use
    /// the same label.
    /// </summary>
    private readonly Dictionary<string, Dictionary<string, string>> _keys = [];

    public void Add(string table, SourceRow row)
    {
        if (row.Label != null && !_keys.GetOrCreateValue(row.Label).TryAdd(table, row.Keys[^1]))
        {
            throw row.Fault(row.Line, $"the label {row.Label} is used twice");
        }
    }

    /// <summary>Replaces every "@label" and "@Table:label" in a text by the number of that row.</summary>
    public string Resolve(string text, SourceRow row, int line) => text.Contains('@', StringComparison.Ordinal)
        ? Reference().Replace(text, match => Find(match.Groups[1].Value, match.Groups[2].Value, row, line))
        : text;

    private string Find(string table, string label, SourceRow row, int line)
    {
        if (!_keys.TryGetValue(label, out Dictionary<string, string>? found))
        {
            throw row.Fault(line, $"no row is labelled {label}");
        }
        if (table.Length > 0)
        {
            return found.GetValueOrDefault(table) ?? throw row.Fault(line, $"the table {table} has no row labelled {label}");
        }
        // Without a table, the label works as long as all its rows have the same key: 12 and 12
        // give 12, but 12 and 40 are a fault.
        return found.Values.Distinct().Count() == 1
            ? found.Values.First()
            : throw row.Fault(line,
                $"{label} may stand for rows of {string.Join(" and ", found.Keys)}; name the table, as in @{found.Keys.First()}:{label}");
    }

    [GeneratedRegex(@"@(?:(\w+):)?([A-Za-z]\w*)")]
    private static partial Regex Reference();
}
