/*
 * Reads the additional text files that lie in a folder called tables and turns their labelled rows
 * into uint constants. Each file yields its table name, the constant's name and the key of each
 * such row. The rows of all files are collected before anything is written, because whether a name
 * needs its table in front depends on the other rows.
 */
using System.Text.RegularExpressions;
using Microsoft.CodeAnalysis;

namespace Tiv.Generator;

/// <summary>
/// Writes a constant for each row of the game's tables that has a label: <c>[1001 mud_dumpling]</c> becomes <c>Known.MudDumpling</c>. If
/// several tables use the same label, the constant begins with the table's name: <c>Known.BuffMarshWind</c>.
/// </summary>
[Generator]
public sealed class Labels : IIncrementalGenerator
{
    /// <summary>
    /// Matches 1001 and mud_dumpling in a line that starts with [1001 mud_dumpling] or | 1001
    /// mud_dumpling |. A label has to begin with a small letter, so other rows are passed over.
    /// </summary>
    private static readonly Regex s_row = new(@"^(?:\[|\| *)(?<key>\d+) (?<label>[a-z]\w*) *[\]|]", RegexOptions.Multiline);

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var rows = context.AdditionalTextsProvider
            .Where(static file => Path.GetFileName(Path.GetDirectoryName(file.Path)) == "tables")
            .SelectMany(static (file, stop) =>
            {
                // ItemData, Item_New and ItemData_New all become Item.
                string table = Regex.Replace(Path.GetFileNameWithoutExtension(file.Path), "(Data)?(_New)?$", "");
                return s_row.Matches(file.GetText(stop)!.ToString()).Cast<Match>()
                    .Select(row => (Table: table, Name: NameOf(row.Groups["label"].Value), Key: row.Groups["key"].Value));
            })
            .Collect();
        context.RegisterSourceOutput(rows, static (output, found) =>
        {
            if (found.Length > 0)
            {
                // Rows are grouped by the finished name, so labels that differ only in doubled
                // underscores clash too.
                output.AddSource("Known.g.cs", $$"""
                    namespace Tiv;
                    /// <summary>The rows of the tables that have a label.</summary>
                    internal static class Known
                    {
                    {{string.Concat(found.GroupBy(static row => row.Name).SelectMany(static rows => rows.Select(row =>
                        $"public const uint {(rows.Count() > 1 ? row.Table : "")}{row.Name} = {row.Key};\n")))}}}
                    """);
            }
        });
    }

    /// <summary>
    /// Two underscores in a row leave an empty word, which has no first letter to raise.
    /// </summary>
    private static string NameOf(string label) =>
        string.Concat(label.Split('_').Select(static word => word.Length == 0 ? "" : char.ToUpperInvariant(word[0]) + word.Substring(1)));
}
