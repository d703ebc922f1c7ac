/*
 * Turns the lines of a table into rows. Read hands each line to Take, which passes rows with bars
 * to Cells and heads in brackets to Block, and writes any other value into the rows that are open.
 * Defaults, open rows and the current columns last from line to line, so the order of lines
 * matters. Settings goes its own way and gathers a file of names and values in a single row
 * without keys.
 */
using System.Globalization;

namespace Tiv.Content;

/// <summary>Reads the rows of a table. They are written as blocks, as ranges of keys, or as rows with bars between the columns.</summary>
internal sealed class SourceFile
{
    private readonly string _name;
    private readonly int _keys;
    private readonly List<SourceRow> _rows = [];
    /// <summary>
    /// Copied into each row when it is added, so a change reaches only the rows that follow.
    /// </summary>
    private Dictionary<string, SourceValue> _defaults = [];
    /// <summary>
    /// The values that a "name = value" line writes to: those of all rows of the last head, or the
    /// defaults after "[*]".
    /// </summary>
    private List<Dictionary<string, SourceValue>> _open = [];
    /// <summary>
    /// Null outside a table with bars; the next line with bars is then taken as its head.
    /// </summary>
    private List<string>? _columns;

    private SourceFile(string name, int keys) => (_name, _keys) = (name, keys);

    /// <summary>Reads a table. Tables without keys have only rows with bars.</summary>
    public static List<SourceRow> Read(string path, int keys)
    {
        var file = new SourceFile(Path.GetFileName(path), keys);
        string[] lines = File.ReadAllLines(path);
        for (int line = 0; line < lines.Length; line++)
        {
            file.Take(SourceText.WithoutComment(lines[line]).Trim(), line + 1);
        }
        return file._rows;
    }

    /// <summary>Reads a file that consists only of names and values.</summary>
    public static SourceRow Settings(string path)
    {
        var row = new SourceRow(Path.GetFileName(path), 1, [], null, []);
        string[] lines = File.ReadAllLines(path);
        for (int line = 0; line < lines.Length; line++)
        {
            if (SourceText.WithoutComment(lines[line]) is { Length: > 0 } text)
            {
                (string name, string value) = Pair(row.File, text, line + 1);
                if (!row.Values.TryAdd(name, new SourceValue(value, line + 1)))
                {
                    throw new SourceFault(row.File, line + 1, $"{name} is written twice");
                }
            }
        }
        return row;
    }

    private static (string Name, string Value) Pair(string file, string text, int line)
    {
        // Cuts at the first equals sign, so a value may contain more of them.
        int cut = text.IndexOf('=', StringComparison.Ordinal);
        return cut < 0
            ? throw new SourceFault(file, line, $"\"{text}\" is neither a row nor a value")
            : (text[..cut].Trim(), text[(cut + 1)..].Trim());
    }

    private void Take(string text, int line)
    {
        if (text.StartsWith('|'))
        {
            Cells(SourceText.Split(text.Trim('|'), '|'), line);
            return;
        }
        // Any line without a leading bar ends the table with bars, even an empty one.
        _columns = null;
        if (text.Length == 0)
        {
            return;
        }
        if (text[0] == '[' && text[^1] == ']')
        {
            Block(text[1..^1].Trim(), line);
            return;
        }
        (string name, string value) = Pair(_name, text, line);
        _open.ForEach(values => values[name] = new SourceValue(value, line));
    }

    private void Block(string head, int line)
    {
        if (head == "*")
        {
            // Starts a new, empty set instead of adding to the old one.
            _defaults = [];
            _open = [_defaults];
            return;
        }
        string[] words = head.Split(' ', 2, StringSplitOptions.TrimEntries);
        // The last part is a label only if no comma comes next to or after the first space: "[5,6
        // sword]" has the label sword, "[5, 6]" has two keys and none.
        bool labelled = words.Length == 2 && !words[0].EndsWith(',') && !words[1].Contains(',', StringComparison.Ordinal);
        string[] keys = (labelled ? words[0] : head).Split(',', StringSplitOptions.TrimEntries);
        if (keys.Length != _keys)
        {
            throw new SourceFault(_name, line, $"[{head}] has {keys.Length} keys, the table has {_keys}");
        }
        _open = [.. Combine(keys, line).Select(key => Add(key, labelled ? words[1] : null, line))];
    }

    /// <summary>
    /// Pairs every value of a key with every value of the others, the last changing fastest: "1..2,
    /// 7..8" gives 1 7, 1 8, 2 7, 2 8. It starts from one empty array, since starting from none
    /// would yield nothing.
    /// </summary>
    private IEnumerable<string[]> Combine(string[] keys, int line)
    {
        IEnumerable<string[]> all = [[]];
        foreach (string key in keys)
        {
            string[] values = Range(key, line);
            all = all.SelectMany(_ => values, static (start, value) => (string[])[.. start, value]);
        }
        return all.ToArray();
    }

    /// <summary>
    /// "3..5" becomes 3, 4 and 5, both ends included. A key without dots is kept as it is and
    /// needn't be a number.
    /// </summary>
    private string[] Range(string key, int line)
    {
        string[] ends = key.Split("..");
        if (ends.Length == 1)
        {
            return [key];
        }
        return int.TryParse(ends[0], CultureInfo.InvariantCulture, out int first)
            && int.TryParse(ends[1], CultureInfo.InvariantCulture, out int last)
            && last >= first
            ? [.. Enumerable.Range(first, last - first + 1).Select(static number => number.ToString(CultureInfo.InvariantCulture))]
            : throw new SourceFault(_name, line, $"{key} is no range");
    }

    /// <summary>
    /// The returned values belong to the row already in the list, so callers fill it by writing to
    /// them. Copied defaults keep their own line for faults, and without a label "{label}" is
    /// removed.
    /// </summary>
    private Dictionary<string, SourceValue> Add(string[] keys, string? label, int line)
    {
        var row = new SourceRow(_name, line, keys, label, _defaults.ToDictionary(static value => value.Key,
            value => value.Value with { Text = value.Value.Text.Replace("{label}", label, StringComparison.Ordinal) }));
        _rows.Add(row);
        return row.Values;
    }

    private void Cells(List<string> cells, int line)
    {
        if (_columns == null)
        {
            _columns = cells;
            return;
        }
        if (cells.Count != _columns.Count)
        {
            throw new SourceFault(_name, line, $"the row has {cells.Count} cells, its head has {_columns.Count}");
        }
        string? label = null;
        // In the last key cell, "12 sword" is key and label. The bare key is written back, because
        // the loop below stores key cells as values too.
        if (_keys > 0 && cells[_keys - 1].Split(' ', StringSplitOptions.RemoveEmptyEntries) is [var key, var name])
        {
            (cells[_keys - 1], label) = (key, name);
        }
        Dictionary<string, SourceValue> row = Add([.. cells.Take(_keys)], label, line);
        for (int index = 0; index < cells.Count; index++)
        {
            // Replaces a default even if the cell is empty.
            row[_columns[index]] = new SourceValue(cells[index], line);
        }
    }
}
