/*
 * Lays a row out as a flat list of cells in the order of the layout's columns; since the position
 * gives a cell its meaning, whatever is missing becomes an empty cell. Fields walks the columns
 * and calls itself for records written with dotted names, while Group deals the words of one text
 * out to a record. Single values end in Leaf, which resolves labels, formulas and enum names and
 * leaves strings to Text. Text also adds pairs of translations to the shared PlayerTexts, unless a
 * language to show is set.
 */
using System.Data;
using System.Globalization;

namespace Tiv.Content;

/// <summary>Turns a row of the sources into the cells that the client's record reads.</summary>
internal sealed class RowCells(string table, Labels labels, PlayerTexts texts, CLocalization.ELanguage? shown)
{
    /// <summary>
    /// Holds no data; it serves only to work out formulas with Compute.
    /// </summary>
    private static readonly DataTable s_calculator = new() { Locale = CultureInfo.InvariantCulture };

    /// <summary>The name of a column as it is written in the sources.</summary>
    public static string NameOf(RowLayout.Column column) =>
        column.Name.EndsWith("_Cells", StringComparison.Ordinal) ? column.Name[..^6]
        : column.Name.EndsWith("_Cell", StringComparison.Ordinal) ? column.Name[..^5]
        : column.Name;

    /// <summary>
    /// Ignores everything from the first bracket on, then follows the dots into nested records: for
    /// "cost.item[2]", it looks for cost and, in its record, for item.
    /// </summary>
    public static bool Knows(RowLayout layout, string name)
    {
        string[] parts = name.Split('[', 2)[0].Split('.', 2);
        return layout.Columns.FirstOrDefault(column => NameOf(column) == parts[0]) is { } found &&
            (parts.Length == 1 || (found.IsRecord && Knows(RowLayout.Of(found.Item), parts[1])));
    }

    public List<string> Of(SourceRow row, RowLayout layout) => Fields(row, layout, "");

    /// <summary>
    /// The parameter outer is the dotted path to this record with a dot at its end, or empty for
    /// the row itself.
    /// </summary>
    private List<string> Fields(SourceRow row, RowLayout layout, string outer)
    {
        List<string> cells = [];
        foreach (RowLayout.Column column in layout.Columns)
        {
            cells.AddRange(Enumerable.Repeat("", column.Cell.Skip));
            string name = outer + NameOf(column);
            // One dotted name is enough to choose this way; a text given for the record as a whole
            // is then not read.
            if (column.IsRecord && !column.IsList && row.Values.Keys.Any(key => key.StartsWith(name + '.', StringComparison.Ordinal)))
            {
                cells.AddRange(Fields(row, RowLayout.Of(column.Item), name + '.'));
                continue;
            }
            SourceValue value = row.Values.GetValueOrDefault(name, new SourceValue("", row.Line));
            int count = column.IsList ? Count(row, column, layout, outer) : 1;
            if (!column.IsList && !column.IsRecord)
            {
                cells.Add(Leaf(value.Text, column, row, value.Line));
                continue;
            }
            List<string> groups = column.IsList ? SourceText.Split(value.Text, ',') : [value.Text];
            // An empty text means no entries. Kept as one empty entry, it would break the limit
            // below when the count is 0.
            if (groups is [""])
            {
                groups.Clear();
            }
            for (int index = 0; index < count; index++)
            {
                // Single entries count from 1 and replace those of the list. With room for 4, "5,
                // 6" and a [4] of 9 become 5, 6, empty, 9.
                if (row.Values.TryGetValue($"{name}[{index + 1}]", out SourceValue own))
                {
                    groups.AddRange(Enumerable.Repeat("", Math.Max(index + 1 - groups.Count, 0)));
                    groups[index] = own.Text;
                }
            }
            if (groups.Count > count)
            {
                throw row.Fault(value.Line, $"{name} holds {groups.Count} entries, there is room for {count}");
            }
            for (int index = 0; index < count; index++)
            {
                // Entries that are missing still produce their cells, so that later columns keep
                // their places.
                string group = groups.ElementAtOrDefault(index) ?? "";
                cells.AddRange(column.IsRecord ? Group(group, column, row, value.Line) : [Leaf(group, column, row, value.Line)]);
            }
        }
        return cells;
    }

    private static int Count(SourceRow row, RowLayout.Column column, RowLayout layout, string outer)
    {
        if (column.Cell.CountOf == null)
        {
            return column.Cell.Count;
        }
        // The count is read as it stands in the row, before labels or formulas are resolved, so it
        // must be a plain number. If it is missing it is 0, and the list has to be empty.
        return layout.Columns.Any(sibling => sibling.Name == column.Cell.CountOf)
            ? int.Parse(row.Values.TryGetValue(outer + column.Cell.CountOf, out SourceValue count) ? count.Text : "0",
                CultureInfo.InvariantCulture)
            : column.Count(row); // the number is given in the settings
    }

    /// <summary>Fills the cells of a group with the words of a text, from left to right.</summary>
    private List<string> Group(string text, RowLayout.Column group, SourceRow row, int line)
    {
        var words = new Queue<string>(SourceText.Split(text, ' '));
        List<string> cells = [];
        Fill(RowLayout.Of(group.Item));
        return words.Count == 0 ? cells : throw row.Fault(line, $"{NameOf(group)} has {words.Count} words too many in \"{text}\"");

        // Nested records take their words from the same queue. For three plain columns, "3 4"
        // gives 3, 4 and an empty cell; words left over at the end are a fault.
        void Fill(RowLayout layout)
        {
            foreach (RowLayout.Column column in layout.Columns)
            {
                cells.AddRange(Enumerable.Repeat("", column.Cell.Skip));
                for (int left = column.IsList ? column.Cell.Count : 1; left > 0; left--)
                {
                    if (column.IsRecord)
                    {
                        Fill(RowLayout.Of(column.Item));
                    }
                    else
                    {
                        cells.Add(Leaf(words.TryDequeue(out string? word) ? word : "", column, row, line));
                    }
                }
            }
        }
    }

    private string Leaf(string text, RowLayout.Column column, SourceRow row, int line)
    {
        // Leaves early because an empty text would be a fault as the name of an enum member.
        if (text.Length == 0)
        {
            return "";
        }
        if (column.Item == typeof(string))
        {
            return Text(text, column, row, line);
        }
        string value = labels.Resolve(SourceText.Plain(text), row, line);
        if (value.StartsWith('{'))
        {
            value = Calculate(value.Trim('{', '}'), column.Item, row, line);
        }
        return column.Item.IsEnum ? Member(value, column, row, line) : value;
    }

    private string Text(string text, RowLayout.Column column, SourceRow row, int line)
    {
        if (!PlayerTexts.IsPair(text))
        {
            return labels.Resolve(SourceText.Plain(text), row, line).Replace("{n}", row.LastKey, StringComparison.Ordinal);
        }
        // Quotes around the whole pair must go before it is cut, or each half would keep one of
        // them.
        string[] pair = [.. PlayerTexts.Pair(SourceText.IsQuoted(text) ? text[1..^1] : text).Select(SourceText.Plain)];
        if (shown is { } language)
        {
            return PlayerTexts.In(language, pair);
        }
        // For example "Item.5.2.Name" for the keys 5 and 2. A row without keys uses its line
        // instead.
        string cell =
            $"{table}.{string.Join('.', row.Keys.Length > 0 ? row.Keys : [line.ToString(CultureInfo.InvariantCulture)])}.{NameOf(column)}";
        SortedDictionary<string, string[]> told = column.Cell.LocalName ? texts.Names : texts.Windows;
        string key = cell;
        // Stops at a key that is free or already holds the same pair, so equal texts share a key
        // and a different one gets ".2", then ".3".
        for (int next = 2; told.TryGetValue(key, out string[]? other) && !other.SequenceEqual(pair); next++)
        {
            key = $"{cell}.{next}"; // another text of the same cell; it needs a key of its own
        }
        told[key] = pair;
        return key;
    }

    private static string Calculate(string formula, Type type, SourceRow row, int line)
    {
        // Only n as a whole word is the row's last key, so names such as "min" stay intact. With
        // key 7, "n*10" is 70.
        string filled = System.Text.RegularExpressions.Regex.Replace(formula, @"\bn\b", row.LastKey);
        try
        {
            double result = Convert.ToDouble(s_calculator.Compute(filled, null), CultureInfo.InvariantCulture);
            // Everything but a float is rounded to a whole number, with halves away from zero: 2.5
            // becomes 3.
            return type == typeof(float)
                ? result.ToString(CultureInfo.InvariantCulture)
                : Math.Round(result, MidpointRounding.AwayFromZero).ToString("F0", CultureInfo.InvariantCulture);
        }
        catch (Exception error) when (error is SyntaxErrorException or EvaluateException or InvalidCastException)
        {
            throw row.Fault(line, $"{formula} can't be worked out: {error.Message}");
        }
    }

    /// <summary>Converts names of an enum to numbers, also several joined by a bar.</summary>
    private static string Member(string text, RowLayout.Column column, SourceRow row, int line) =>
        Enum.TryParse(column.Item, text.Replace('|', ','), out object? member)
            ? Convert.ToInt64(member, CultureInfo.InvariantCulture).ToString(CultureInfo.InvariantCulture)
            : throw row.Fault(line, $"{NameOf(column)} has no member {text}");
}
