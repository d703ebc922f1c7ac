/*
 * Checks the lists in the world folder against the tables, maps and effects. ReadAll resolves the
 * labels in all lists, then compares maps and monsters with them, and throws the collected faults
 * together. CompareSigns is a separate step, because it takes effect names from the client's
 * loaded tables. Both read the lists through Rows, which gives each row its line number for the
 * reports.
 */
using System.Globalization;
using System.Text.Json;
using Tiv.Content.Figures;
using Tiv.Content.Maps;

namespace Tiv.Content;

/// <summary>
/// Checks the lists for the local world: everything they name has to exist, and every creature on a map needs a row in
/// them. Errors are reported with their lines.
/// </summary>
internal static class WorldCheck
{
    public static void ReadAll(string content)
    {
        Labels labels = TableBuilder.ReadLabels(content);
        List<SourceFault> faults = [];
        Dictionary<string, HashSet<string>> known = [];
        foreach (string path in Directory.GetFiles(Path.Combine(content, "world"), "*.txt"))
        {
            // Only the first cell of each row is kept, as the key by which other sources refer to
            // it.
            known.Add(Path.GetFileName(path), [.. Rows(path, labels, faults).Select(static row => row.Cells[0])]);
        }
        string maps = Path.Combine(content, "maps");
        foreach (MapText text in Directory.GetFiles(maps, "*.txt")
            .Select(path => MapText.Read(maps, Path.GetFileNameWithoutExtension(path), labels)))
        {
            // One text can describe several maps, and the creature's number is worked out for each
            // of them, so one row can give several faults.
            faults.AddRange(from map in text.Maps
                            from row in text.Rows("monsters")
                            let creature = $"{text.Number(row, "m_nDBIndex", map)}"
                            where !known["drops.txt"].Contains(creature)
                            select row.Fault(row.Line, $"{row["m_nDBIndex"]} has no row in world/drops.txt"));
        }
        faults.AddRange(SourceFile.Read(Path.Combine(content, "tables", "MonsterData_New.txt"), keys: 1)
            .Where(static row => row["ResPatch"].Length > 0 && !FigureModels.Sizes.ContainsKey(row["ResPatch"]))
            .Select(static row => row.Fault(row.Line, $"{row["ResPatch"]} is missing among the Kinds of Creatures")));
        if (faults.Count > 0)
        {
            throw new SourceFault(faults);
        }
    }

    /// <summary>Checks that warning signs have the size and the duration of the blows that they announce. The tables have to be loaded.</summary>
    public static void CompareSigns(string content)
    {
        // Positions of the columns in slams.txt, counted from 0.
        const int Sign = 2, Radius = 5, After = 6;
        SourceFault[] faults = [.. Rows(Path.Combine(content, "world", "slams.txt"), TableBuilder.ReadLabels(content), []).SelectMany(row =>
        {
            string effect = CGameTable.ObjectDataArea.GetValue(uint.Parse(row.Cells[Sign], CultureInfo.InvariantCulture)).ResPatch;
            string file = Path.Combine(content, effect.Replace("Effects/", "effects/", StringComparison.Ordinal) + ".effect");
            using var recipe = JsonDocument.Parse(File.ReadAllBytes(file));
            // Of the danger shapes on the ground, the one with the largest starting size counts;
            // between equal sizes, the one that lasts longer. Without such a part, radius and
            // duration are 0.
            EffectPart? edge = recipe.RootElement.GetProperty("parts").EnumerateArray()
                .Select(static part => EffectPart.Read(part, Color.Parse))
                .Where(static part => part is { Shape: EffectShape.Danger, Form: EffectForm.Ground })
                .MaxBy(static part => (part.SizeFrom, part.Life));
            (float radius, float seconds) = (edge?.SizeFrom ?? 0, edge?.Life ?? 0);
            // The comparison is exact, without tolerance: a sign of 3 doesn't fit a blow of 3.01.
            return radius == Number(row.Cells[Radius]) && seconds == Number(row.Cells[After]) ? (SourceFault[])[]
                : [new SourceFault("slams.txt", row.Line,
                    string.Create(CultureInfo.InvariantCulture, $"{effect} is drawn with a radius of {radius}, for {seconds} seconds"))];
        })];
        if (faults.Length > 0)
        {
            throw new SourceFault(faults);
        }

        static float Number(string cell) => float.Parse(cell, CultureInfo.InvariantCulture);
    }

    /// <summary>Reads the rows with bars between the columns, without their headings.</summary>
    private static List<(int Line, string[] Cells)> Rows(string path, Labels labels, List<SourceFault> faults)
    {
        string file = Path.GetFileName(path);
        string[] lines = File.ReadAllLines(path);
        // The first row after any line that isn't a row is a heading. Thus a blank line or a line
        // with only a comment inside a list turns the next row into a heading, which is left out.
        bool isHead = true;
        List<(int, string[])> rows = [];
        for (int at = 0; at < lines.Length; at++)
        {
            string line = SourceText.WithoutComment(lines[at]).Trim();
            bool isRow = line.StartsWith('|');
            // Other lines are resolved too, so that wrong labels in them are reported: "x = a | b"
            // gives a and b. Without an equals sign IndexOf returns -1, and the whole line is
            // taken.
            string[] cells = [.. SourceText.Split(isRow ? line.Trim('|') : line[(line.IndexOf('=', StringComparison.Ordinal) + 1)..], '|')
                .Select(cell => Resolve(cell.Trim(), at + 1))];
            if (isRow && !isHead)
            {
                rows.Add((at + 1, cells));
            }
            isHead = !isRow;
        }
        return rows;

        string Resolve(string cell, int line)
        {
            try
            {
                return SourceText.IsQuoted(cell) ? cell : labels.Resolve(cell, new SourceRow(file, line, [], null, []), line);
            }
            catch (SourceFault fault)
            {
                // The empty cell keeps the columns in place, so that reading goes on and later
                // faults are found as well.
                faults.Add(fault);
                return "";
            }
        }
    }
}
