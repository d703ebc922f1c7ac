/*
 * Turns the text sources of a content folder into the files that the client loads. Collect pairs
 * each step of the client's load order with the rows of its source and registers their labels,
 * which RowCells needs later to turn rows into cells. Settings are written before the other
 * tables, and texts after the zone names have been added. Put and WriteTexts store the results in
 * _files by name. Faults found row by row gather in _faults and are thrown together at the end.
 */
using System.Globalization;
using Tiv.Content.Maps;
using static Tiv.CGameTable;

namespace Tiv.Content;

/// <summary>
/// Builds all tables of the client from text. The client's records are the only description of the columns; text that
/// doesn't fit them is reported with its line.
/// </summary>
internal sealed class TableBuilder
{
    /// <summary>
    /// LoadOrder gets these in place of languages. Collect splits file names at the bar, so
    /// "X|display" becomes the name X and the mark display, by which Put chooses the real
    /// languages.
    /// </summary>
    private const string TableLanguage = "|table", DisplayLanguage = "|display";

    /// <summary>
    /// WriteKinds picks the kinds of a table from here by their base class. Each type other than
    /// the common one that NewRow returns for a row needs an entry, or own[kind] throws. The names
    /// must match those of the load order, including a trailing underscore.
    /// </summary>
    private static readonly Dictionary<Type, string> s_filesOfKinds = new()
    {
        [typeof(SItemDataWeapon)] = "ItemDataWeapon",
        [typeof(SItemDataArmor)] = "ItemDataArmor",
        [typeof(SItemDataAccessory)] = "ItemDataAccessory",
        [typeof(SItemDataConsumptionBuff)] = "ItemDataConsumption_New",
        [typeof(SItemDataConsumptionSpecial)] = "ItemDataConsumption_Special",
        [typeof(SItemDataConsumptionUICall)] = "ItemDataConsumption_UICall",
        [typeof(ItemDataMaterial)] = "ItemDataMaterial",
        [typeof(SItemDataSoulStone)] = "ItemSoulStone",
        [typeof(SItemMonsterCard)] = "ItemMonsterCard",
        [typeof(SItemPetOrb)] = "ItemPetOrb",
        [typeof(SStoreDataInMoney)] = "StoreData_InMoney_",
        [typeof(SStoreDataKRW)] = "StoreData_KRW_",
    };

    private readonly string _sources;
    private readonly Dictionary<string, byte[]> _files = [];
    private readonly Dictionary<string, Source> _tables = [];
    private readonly Labels _labels = new();
    private readonly PlayerTexts _texts = new();
    private readonly List<SourceFault> _faults = [];

    private TableBuilder(string content) => _sources = Path.Combine(content, "tables");

    /// <summary>Builds all tables and returns the finished files by their names.</summary>
    public static Dictionary<string, byte[]> Build(string content)
    {
        var builder = new TableBuilder(content);
        builder._texts.Read(Path.Combine(content, "texts"));
        builder.Collect();
        // Zone names need the labels from Collect and must be in Names before WriteTexts runs.
        // They replace texts that were read with the same key.
        foreach ((string key, string[] name) in MapBuilder.ZoneNames(content, builder._labels))
        {
            builder._texts.Names[key] = name;
        }
        builder.WriteSettings();
        builder.WriteTables();
        builder.WriteTexts();
        builder._files["SystemLocalization"] = SystemTexts.Write(Path.Combine(content, "texts", "system.txt"));
        // Only faults caught by ForEach wait until here; one thrown in Collect or WriteSettings
        // ends the build at once.
        return builder._faults.Count == 0 ? builder._files : throw new SourceFault(builder._faults);
    }

    /// <summary>The labels of the rows of all tables, for sources that aren't tables.</summary>
    public static Labels ReadLabels(string content)
    {
        var builder = new TableBuilder(content);
        builder.Collect();
        return builder._labels;
    }

    private void Collect()
    {
        foreach (LoadStep step in LoadOrder(TableLanguage, DisplayLanguage))
        {
            string[] name = step.FileName.Split('|');
            if (step.Load.Target is CLocal or CLocalName)
            {
                continue;
            }
            var table = new Source(name[0], name.ElementAtOrDefault(1), step);
            string path = Path.Combine(_sources, name[0].TrimEnd('_') + ".txt");
            // StoreData_KRW_ is read from StoreData_KRW.txt. Settings are left to WriteSettings. A
            // table without a source keeps an empty list of rows.
            if (step.Load.Target is not CSettingsFile && File.Exists(path))
            {
                table.Rows = SourceFile.Read(path, table.Keys);
                table.Rows.ForEach(row => _labels.Add(name[0].TrimEnd('_'), row));
            }
            _tables.Add(name[0], table);
        }
        // The loop above looks only for names that it knows, so a source with a misspelt name
        // would otherwise be passed over in silence.
        foreach (string path in Directory.EnumerateFiles(_sources, "*.txt"))
        {
            string name = Path.GetFileNameWithoutExtension(path);
            if (!_tables.ContainsKey(name) && !_tables.ContainsKey(name + '_'))
            {
                throw new SourceFault(Path.GetFileName(path), 1, "the client loads no table of this name");
            }
        }
    }

    /// <summary>Writes the settings. This happens first, because the number of columns in some tables depends on them.</summary>
    private void WriteSettings()
    {
        foreach (Source table in _tables.Values)
        {
            if (table.Step.Load.Target is not CSettingsFile { Settings: var settings })
            {
                continue;
            }
            string path = Path.Combine(_sources, table.Name.TrimEnd('_') + ".txt");
            SourceRow row = File.Exists(path) ? SourceFile.Settings(path) : new SourceRow(table.Name, 0, [], null, []);
            var layout = RowLayout.Of(settings.GetType());
            RefuseUnknown(row, [layout]);
            List<string> cells = new RowCells(table.Name, _labels, _texts, null).Of(row, layout);
            // The file holds the number of cells, then an empty string before each cell. The
            // reader below is set to Named for this layout and has to skip the count first.
            byte[] file = TableFile.Counted(cells.Count, writer => cells.ForEach(cell =>
            {
                writer.Write("");
                writer.Write(cell);
            }));
            var reader = new CTableReader(file) { Named = true };
            reader.ReadInt32();
            // Filling the client's settings object, not just writing the file, is what lets the
            // layouts of later tables get the right number of columns.
            reader.Fill(settings, layout);
            Put(table, (_, _) => file);
        }
    }

    private void WriteTables()
    {
        foreach (Source table in _tables.Values)
        {
            switch (table.Step.Load.Target)
            {
                case CSettingsFile: break;
                case CFilter: Put(table, (_, _) => Words(table)); break;
                // This case must stand before the next one. The BaseLoad step has the rows of all
                // kinds, and WriteKinds also puts the files of the separate kinds, so the other
                // item and store steps are skipped.
                case CItemData or CStoreData when table.Step.Load.Method.Name == nameof(CItemData.BaseLoad): WriteKinds(table); break;
                case CItemData or CStoreData: break;
                default: WriteTable(table); break;
            }
        }
    }

    /// <summary>
    /// The count is that of the rows, not of the strings: two rows, one of them with a type, give 2
    /// and then three strings. Each row must have a word; the type is optional.
    /// </summary>
    private static byte[] Words(Source table) => TableFile.Counted(table.Rows.Count, writer =>
    {
        foreach (SourceRow row in table.Rows)
        {
            writer.Write(SourceText.Plain(row.Values["word"].Text));
            if (row.Values.TryGetValue("type", out SourceValue type))
            {
                writer.Write(type.Text);
            }
        }
    });

    private void WriteTable(Source table)
    {
        var layout = RowLayout.Of(table.Record);
        // Put runs this once for each language, and again for the index if there is one. The set
        // of known keys is therefore made anew each time; if it were kept, the second run would
        // refuse every row.
        Put(table, (language, head) =>
        {
            var cells = new RowCells(table.Name.TrimEnd('_'), _labels, _texts, language);
            var file = new TableFile();
            HashSet<string> known = [];
            ForEach(table.Rows, row =>
            {
                RefuseUnknown(row, [layout]);
                if (table.KeysAreSingle)
                {
                    RefuseSecond(row, known);
                }
                List<string> values = Checked(row, cells, layout, table.Record);
                // The index needs final keys: 17 is taken as written, but a key that doesn't begin
                // with a digit is replaced by the cell at its position. A missing second key is
                // empty, except that SMapData uses its second cell.
                file.Add(Key(0), table.Record == typeof(SMapData) ? values[1] : Key(1), values);

                // the row's key may be a label or the name of an enum member
                string Key(int index) =>
                    row.Keys.ElementAtOrDefault(index) is not { } key ? "" : char.IsAsciiDigit(key[0]) ? key : values[index];
            });
            return head ? file.Index : file.Rows;
        });
    }

    /// <summary>
    /// All keys of a row count together: 1,2 and 1,3 may both stand in a table, but a second 1,2 is
    /// refused.
    /// </summary>
    private static void RefuseSecond(SourceRow row, HashSet<string> known)
    {
        if (!known.Add(string.Join(',', row.Keys)))
        {
            throw row.Fault(row.Line, $"the key {string.Join(", ", row.Keys)} stands here a second time");
        }
    }

    /// <summary>
    /// Writes a table whose rows belong to different kinds, such as items. Columns that only one kind has go into the
    /// file of that kind.
    /// </summary>
    private void WriteKinds(Source table)
    {
        Type common = table.Record;
        Type[] kinds = [.. s_filesOfKinds.Keys.Where(kind => kind.IsSubclassOf(common))];
        RowLayout[] all = [RowLayout.Of(common), .. kinds.Select(kind => RowLayout.Below(kind, common))];
        var cells = new RowCells(table.Name.TrimEnd('_'), _labels, _texts, null);
        var shared = new TableFile();
        Dictionary<Type, TableFile> own = kinds.ToDictionary(static kind => kind, static _ => new TableFile());
        HashSet<string> known = [];
        ForEach(table.Rows, row =>
        {
            RefuseUnknown(row, all);
            RefuseSecond(row, known);
            List<string> columns = Checked(row, cells, all[0], common);
            shared.Add(row.Keys[0], "", columns);
            // The second common cell holds the number of the type. The client's own NewRow makes a
            // record for it, and the class of that record decides which file gets the remaining
            // columns.
            uint which = uint.Parse(columns[1], CultureInfo.InvariantCulture);
            Type kind = (common == typeof(SItemData)
                ? (object)CItemData.NewRow((EItemType)which)
                : CStoreData.NewRow((EPropertType)which)).GetType();
            // A record of the common class has no further columns and stands only in the shared
            // file. Other rows go into both files under the same key.
            if (kind != common)
            {
                own[kind].Add(row.Keys[0], "", WithKeys(row, cells.Of(row, RowLayout.Below(kind, common))));
            }
        });
        Put(table, (_, head) => head ? shared.Index : shared.Rows);
        foreach (Type kind in kinds)
        {
            Put(_tables[s_filesOfKinds[kind]], (_, head) => head ? own[kind].Index : own[kind].Rows);
        }
    }

    private void WriteTexts()
    {
        for (CLocalization.ELanguage language = 0; language < CLocalization.ELanguage.MAX; language++)
        {
            Write("Localization_", _texts.Windows);
            Write("LocalName_", _texts.Names);

            void Write(string name, SortedDictionary<string, string[]> texts)
            {
                var file = new TableFile();
                foreach ((string key, string[] text) in texts)
                {
                    file.Add(key, "", [key, PlayerTexts.In(language, text)]);
                }
                _files[name + language] = file.Rows;
                _files[$"{name}{language}_head"] = file.Index;
            }
        }
    }

    /// <summary>Calls the action for each row. Errors are collected, so that all can be reported together.</summary>
    private void ForEach(List<SourceRow> rows, Action<SourceRow> write)
    {
        foreach (SourceRow row in rows)
        {
            // After a SourceFault the remaining rows are still tried; any other exception ends the
            // build.
            try
            {
                write(row);
            }
            catch (SourceFault fault)
            {
                _faults.Add(fault);
            }
        }
    }

    private static void RefuseUnknown(SourceRow row, RowLayout[] layouts)
    {
        foreach ((string name, SourceValue value) in row.Values)
        {
            if (!layouts.Any(layout => RowCells.Knows(layout, name)))
            {
                throw row.Fault(value.Line, $"there is no column {name}");
            }
        }
    }

    /// <summary>Reads the row with the client's record to make sure that it fits. Otherwise the error would only show in the game.</summary>
    private static List<string> Checked(SourceRow row, RowCells cells, RowLayout layout, Type record)
    {
        List<string> values = WithKeys(row, cells.Of(row, layout));
        var file = new TableFile();
        file.Add("", "", values);
        try
        {
            // The filled record is thrown away; what matters is only whether Fill throws.
            new CTableReader(file.Rows).Fill(Activator.CreateInstance(record)!, layout);
        }
        catch (FormatException error)
        {
            throw row.Fault(row.Line, error.Message);
        }
        return values;
    }

    /// <summary>
    /// Puts each key into the cell at its position if that is empty: key 17 with the cells "" and
    /// "5" gives "17" and "5". A cell that has a value keeps it. The list is changed in place.
    /// </summary>
    private static List<string> WithKeys(SourceRow row, List<string> cells)
    {
        for (int index = 0; index < row.Keys.Length && index < cells.Count; index++)
        {
            if (cells[index].Length == 0)
            {
                cells[index] = row.Keys[index];
            }
        }
        return cells;
    }

    /// <summary>Writes a table in all its languages, with an index if it has one.</summary>
    private void Put(Source table, Func<CLocalization.ELanguage?, bool, byte[]> make)
    {
        // A display table gets a file for each language, a table with the mark "table" a single
        // one with Korean in its name, and one without a mark a plain name, because null adds
        // nothing to it.
        CLocalization.ELanguage?[] languages = table.Language switch
        {
            "display" =>
                [.. Enumerable.Range(0, (int)CLocalization.ELanguage.MAX).Select(static number => (CLocalization.ELanguage?)number)],
            "table" => [CLocalization.ELanguage.Korean],
            _ => [null],
        };
        foreach (CLocalization.ELanguage? language in languages)
        {
            // Only display tables have cells that differ by language, so the maker gets null for
            // the others, even where the file name says Korean.
            CLocalization.ELanguage? shown = table.Language == "display" ? language : null;
            _files[table.Name + language] = make(shown, false);
            if (table.Step.Load.Target is Table)
            {
                _files[$"{table.Name}{language}_head"] = make(shown, true);
            }
        }
    }

    /// <summary>A table of the client together with the rows of its source.</summary>
    private sealed class Source
    {
        public Source(string name, string? language, LoadStep step)
        {
            Name = name;
            Language = language;
            Step = step;
            if (step.Load.Target is CRankingData)
            {
                (Keys, Record) = (1, typeof(SRankingRow));
                return;
            }
            // Keys and record come from the nearest generic class among the type and its bases. If
            // there is none, Keys stays 0 and Record stays object.
            for (Type? type = step.Load.Target!.GetType(); type != null; type = type.BaseType)
            {
                if (type.IsGenericType)
                {
                    string container = type.GetGenericTypeDefinition().Name.Split('`')[0];
                    Keys = container is "TableNodeDualDictionary" ? 2 : container is "TableLoadList" or "TableNodeList" ? 0 : 1;
                    Type row = type.GetGenericArguments()[^1];
                    // A key may be repeated where it leads to several rows: in groups, or where
                    // the value is itself generic. For a value of List<X>, the loop below unwraps
                    // X as the record.
                    KeysAreSingle = Keys > 0 && !row.IsGenericType && container != nameof(TableNodeGroups<int, int>);
                    while (row.IsGenericType)
                    {
                        row = row.GetGenericArguments()[^1];
                    }
                    Record = row;
                    return;
                }
            }
        }

        public string Name { get; }
        public string? Language { get; }
        public LoadStep Step { get; }
        public int Keys { get; }
        public bool KeysAreSingle { get; }
        public Type Record { get; } = typeof(object);
        public List<SourceRow> Rows { get; set; } = [];
    }
}
