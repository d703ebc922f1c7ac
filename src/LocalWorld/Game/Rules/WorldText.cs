/*
 * Parses the text files of the local world into dictionaries of strings, in two layouts: Rows for
 * tables and Blocks for named sections. Both strip comments, then pass values through Resolve, so
 * callers receive numbers in place of names. Things, List and Number are the second stage, which
 * callers use to turn such a string into goods, parts or a number.
 */
using System.Globalization;
using Tiv.Content;

namespace Tiv.LocalWorld.Game;

/// <summary>Reads the lists that describe the local world. References to tables are replaced by numbers.</summary>
/// <param name="folder">Folder of the files.</param>
/// <param name="labels">Names of the tables' rows.</param>
/// <param name="language">Language for names and texts.</param>
internal sealed class WorldText(string folder, Labels labels, CLocalization.ELanguage language)
{
    /// <summary>Reads a table whose columns are separated by bars. Values of a <c>[*]</c> block apply to the rows below it.</summary>
    /// <param name="file">Name of the file.</param>
    /// <param name="spoken">Columns that exist in both languages.</param>
    public IEnumerable<Dictionary<string, string>> Rows(string file, params string[] spoken)
    {
        // This is an iterator: the file is read only when the caller enumerates, errors appear
        // then, and a second enumeration reads it again.
        string[] lines = File.ReadAllLines(Path.Combine(folder, file));
        Dictionary<string, string> defaults = [];
        List<string>? columns = null;
        for (int at = 0; at < lines.Length; at++)
        {
            string line = SourceText.WithoutComment(lines[at]).Trim();
            if (line.StartsWith('|'))
            {
                // Trim removes all bars at both ends, so "|a||" has one cell, not two.
                List<string> cells = [.. SourceText.Split(line.Trim('|'), '|').Select(cell => Resolve(cell, file, at + 1))];
                if (columns == null)
                {
                    columns = cells;
                    continue;
                }
                // Each row gets its own copy of the defaults, and its cells then overwrite them.
                // If a row has fewer cells than there are columns, the remaining ones keep their
                // default or are absent; surplus cells are ignored.
                var row = new Dictionary<string, string>(defaults);
                for (int i = 0; i < Math.Min(cells.Count, columns.Count); i++)
                {
                    row[columns[i]] = spoken.Contains(columns[i]) ? InOneLanguage(cells[i]) : cells[i];
                }
                yield return row;
                continue;
            }
            // Any line without a leading bar ends the table, even an empty one, so the next line
            // with a bar is read as a header. The defaults stay until the next [*].
            columns = null;
            if (line == "[*]")
            {
                defaults = [];
            }
            else if (line.Split('=', 2, StringSplitOptions.TrimEntries) is [var key, var value])
            {
                defaults[key] = Resolve(value, file, at + 1);
            }
        }
    }

    /// <summary>Reads named blocks. "Like" copies another block first, and "+=" adds to a copied value.</summary>
    /// <param name="words">All words that a block may contain.</param>
    public Dictionary<string, Dictionary<string, string>> Blocks(string file, string[] words)
    {
        Dictionary<string, Dictionary<string, string>> blocks = [];
        // Lines before the first heading belong to the "*" block.
        Dictionary<string, string> open = blocks["*"] = [];
        string[] lines = File.ReadAllLines(Path.Combine(folder, file));
        for (int at = 0; at < lines.Length; at++)
        {
            string line = SourceText.WithoutComment(lines[at]).Trim();
            if (line.StartsWith('['))
            {
                string name = line.Trim('[', ']');
                // A new block copies "*" as it is now, so later additions to "*" don't reach it.
                // Repeating a block's name starts it afresh, whereas a second [*] continues the
                // first.
                open = name == "*" ? blocks["*"] : blocks[name] = new(blocks["*"]);
            }
            else if (line.Split('=', 2, StringSplitOptions.TrimEntries) is [var key, var value])
            {
                value = Resolve(value, file, at + 1);
                // The line was split at "=", so for "+=" the key still ends in a plus sign, which
                // has to go before the comparison.
                if (key != "Like" && !words.Contains(key.TrimEnd('+', ' ')))
                {
                    throw new SourceFault(file, at + 1, $"nobody knows what {key} means");
                }
                if (key == "Like")
                {
                    // The other block must stand earlier in the file. Its values replace those
                    // already set here, so "Like" belongs at the top of a block.
                    foreach ((string name, string taken) in blocks[value])
                    {
                        open[name] = taken;
                    }
                }
                else if (key.EndsWith('+'))
                {
                    string name = key.TrimEnd('+', ' ');
                    // After "Bag = 10001", the line "Bag += 20001 2" gives "10001, 20001 2", which
                    // List can split again. Without an earlier value there is no comma.
                    open[name] = open.TryGetValue(name, out string? before) && before.Length > 0 ? $"{before}, {value}" : value;
                }
                else
                {
                    open[key] = value;
                }
            }
        }
        return blocks;
    }

    /// <summary>Reads items such as "10001 2 +4, 20001": number, amount and level.</summary>
    public static List<Goods> Things(string text) => [.. List(text).Select(static entry =>
    {
        // "10001 2 +4 runes 50001 50004" gives number 10001, Count 2, Enchant 4 and two Runes.
        // Amount and level may come in either order, but everything after "runes" is read as a
        // rune.
        string[] words = entry.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var goods = new Goods((uint)Number(words[0]));
        foreach (string word in words.Skip(1).TakeWhile(static word => word != "runes"))
        {
            goods = word.StartsWith('+') ? goods with { Enchant = (int)Number(word[1..]) } : goods with { Count = (int)Number(word) };
        }
        return goods with { Runes = [.. words
            .SkipWhile(static word => word != "runes")
            .Skip(1)
            .Select(static rune => (uint)Number(rune))] };
    })];

    public static string[] List(string text) => text.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
    /// <summary>
    /// An empty text counts as 0, so optional values can be left blank; other text that isn't a
    /// whole number throws.
    /// </summary>
    public static long Number(string text) => text.Length == 0 ? 0 : long.Parse(text, CultureInfo.InvariantCulture);

    private string InOneLanguage(string text)
    {
        // "A | B" gives B for Korean and A for any other language. A text without a bar serves for
        // both.
        string[] both = text.Split('|', StringSplitOptions.TrimEntries);
        return language == CLocalization.ELanguage.Korean ? both[^1] : both[0];
    }

    /// <summary>
    /// Quoted text bypasses the labels, so words in it aren't looked up as names.
    /// </summary>
    private string Resolve(string text, string file, int line) =>
        SourceText.IsQuoted(text) ? SourceText.Plain(text) : labels.Resolve(text, new SourceRow(file, line, [], null, []), line);
}
