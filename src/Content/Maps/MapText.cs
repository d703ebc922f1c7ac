/*
 * Reads a map text into settings and sections of table rows, and works out the numbers in those
 * rows for a given map. Read parses one file and, if it has a "like" setting, reads that text too
 * and lays its own content over it with Over. Since one text can serve several maps, formulas stay
 * unevaluated in the rows until Numbers, Number or Words is called with a map number.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Tiv.Content.Maps;

/// <summary>The text of one or more maps: settings, and sections with rows.</summary>
internal sealed partial class MapText
{
    /// <summary>
    /// Marks a section whose rows are added to the section of the same name instead of replacing
    /// it; Over resolves it.
    /// </summary>
    private const string More = "more ";

    private static readonly MathParser s_calculator = new();

    private readonly Labels _labels;

    private MapText(string file, Labels labels) => (Name, _labels) = (file, labels);

    public string Name { get; }

    public Dictionary<string, string> Settings { get; } = [];
    public Dictionary<string, List<SourceRow>> Sections { get; } = [];

    /// <summary>The maps that are made from the text; none if it is only used by other texts.</summary>
    public IEnumerable<uint> Maps =>
        Settings.GetValueOrDefault("map", "")
            .Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
            .SelectMany(static text =>
            {
                // Both ends are included and a single number is its own range, so "3..5, 9" gives
                // 3, 4, 5 and 9.
                string[] ends = text.Split("..");
                uint first = uint.Parse(ends[0], CultureInfo.InvariantCulture);
                uint last = uint.Parse(ends[^1], CultureInfo.InvariantCulture);
                return Enumerable.Range(0, (int)(last - first) + 1).Select(number => first + (uint)number);
            });

    public static MapText Read(string folder, string name, Labels labels)
    {
        string[] lines = File.ReadAllLines(Path.Combine(folder, name + ".txt"));
        var own = new MapText(name + ".txt", labels);
        List<SourceRow>? rows = null;
        string[]? columns = null;
        for (int at = 0; at < lines.Length; at++)
        {
            string line = SourceText.WithoutComment(lines[at]).Trim();
            if (line.StartsWith('['))
            {
                // The list is shared with the dictionary, so rows added below land in the section.
                // Repeating a section name in one file replaces the earlier rows.
                rows = own.Sections[line.Trim('[', ']')] = [];
                // Makes the next table line the head of the new section.
                columns = null;
            }
            else if (line.StartsWith('|') && rows != null)
            {
                // Trim removes all bars at both ends, so an empty first or last cell needs a space
                // between its bars.
                string[] cells = [.. SourceText.Split(line.Trim('|'), '|')];
                if (columns == null)
                {
                    columns = cells;
                    continue;
                }
                if (cells.Length != columns.Length)
                {
                    throw new SourceFault(own.Name, at + 1, $"the row has {cells.Length} cells, its head has {columns.Length}");
                }
                // Column names must differ, because ToDictionary throws on a repeated key.
                rows.Add(new SourceRow(own.Name, at + 1, [], null,
                    columns.Zip(cells).ToDictionary(static pair => pair.First, pair => new SourceValue(pair.Second, at + 1))));
            }
            else if (line.Split('=', 2, StringSplitOptions.TrimEntries) is [var key, var value])
            {
                own.Settings[key] = value;
            }
        }
        // The other text is read in the same way, with its own "like" already applied, so a chain
        // of them must end in a text without one.
        return own.Settings.GetValueOrDefault("like") is { } like ? own.Over(Read(folder, like, labels)) : own;
    }

    /// <summary>
    /// A missing section counts as empty. An existing one is returned as the stored list, so
    /// changes to it would stay.
    /// </summary>
    public List<SourceRow> Rows(string section) => Sections.GetValueOrDefault(section) ?? [];

    public static float Float(SourceRow row, string column) => row[column].Length == 0 ? 0 : row.Read(column, MapShape.Number);

    /// <summary>
    /// Commas split the text before formulas are read, so a formula here can't contain one.
    /// </summary>
    public long[] Numbers(SourceRow row, string column, uint map) =>
        row.Read(column, text =>
            Array.ConvertAll(text.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries),
                one => Value(row, one, map)));

    public long Number(SourceRow row, string column, uint map) =>
        row[column].Length == 0 ? 0 : row.Read(column, text => Value(row, text, map));

    /// <summary>The text of a column, with its formulas worked out.</summary>
    public string Words(SourceRow row, string column, uint map) =>
        Formula().Replace(row[column].Trim('"'), formula => Calculate(formula.Value, map).ToString(CultureInfo.InvariantCulture));

    /// <summary>Reads a number or a formula, in which n is the number of the map.</summary>
    private long Value(SourceRow row, string text, uint map) =>
        _labels.Resolve(text, row, row.Line) is var known && known.StartsWith('{')
            ? Calculate(known, map)
            : long.Parse(known, CultureInfo.InvariantCulture);

    /// <summary>
    /// For map 7, "{100 + n * 2}" becomes "100+7*2" and gives 114. The cast drops any fraction.
    /// </summary>
    private static long Calculate(string formula, uint map) =>
        (long)s_calculator.Calculate(MapNumber()
            .Replace(formula.Trim('{', '}'), map.ToString(CultureInfo.InvariantCulture))
            .Replace(" ", "", StringComparison.Ordinal));

    private MapText Over(MapText below)
    {
        // "map" isn't inherited, or the maps of the lower text would also be listed for this one.
        foreach ((string key, string value) in below.Settings.Where(static setting => setting.Key is not ("map" or "like")))
        {
            Settings.TryAdd(key, value);
        }
        foreach ((string name, List<SourceRow> rows) in below.Sections.Where(static section => section.Key != "views"))
        {
            // TryAdd keeps a section that this text already has, so it hides the lower one
            // completely.
            Sections.TryAdd(name, rows);
        }
        // Runs after the sections are inherited, since the rows are appended to what is there by
        // then; without such a section the lookup throws. The names are copied first because the
        // loop changes the dictionary.
        foreach (string name in Sections.Keys.Where(static name => name.StartsWith(More, StringComparison.Ordinal)).ToList())
        {
            Sections.Remove(name, out List<SourceRow>? rows);
            Sections[name[More.Length..]] = [.. Sections[name[More.Length..]], .. rows!];
        }
        return this;
    }

    /// <summary>
    /// Ends at the first closing brace, so formulas can't be nested, but one text may hold several.
    /// </summary>
    [GeneratedRegex(@"\{[^}]*\}")]
    private static partial Regex Formula();

    /// <summary>
    /// Matches n only as a whole word: "min" stays intact, and "2n" isn't replaced either, so it
    /// has to be written "2*n".
    /// </summary>
    [GeneratedRegex(@"\bn\b")]
    private static partial Regex MapNumber();
}
