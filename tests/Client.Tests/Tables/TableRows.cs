/*
 * Turns rows of text into the two binary files that a table reads, and lets the table load them
 * through its own code. The data file holds the cells as strings; the index file holds the number
 * of rows and, for each, its position, length and two keys. With loads one set of rows, WithMore a
 * common row and then the table's own. Both replace Scenes.Assets, which keeps the last rows
 * afterwards.
 */
using System.Text;

namespace Tiv;

/// <summary>Fills tables from rows of cells that are separated by bars. Missing cells are empty. The first two cells are the keys.</summary>
internal static class TableRows
{
    /// <summary>
    /// Rows are filled up to this many cells, so that a table can read on past the cells a test
    /// gives. A longer row makes Enumerable.Repeat throw.
    /// </summary>
    private const int MostCells = 130;

    public static T With<T>(this T table, params string[] rows) where T : CGameTable.Table
    {
        // Items and products read their common rows with BaseLoad; their Load is for the second
        // file.
        Load(rows, table switch
        {
            CGameTable.CItemData items => items.BaseLoad,
            CGameTable.CStoreData store => store.BaseLoad,
            _ => table.Load,
        });
        return table;
    }

    /// <summary>Loads a table whose rows are stored in two files.</summary>
    public static T WithMore<T>(this T table, string common, string own) where T : CGameTable.Table
    {
        table.With(common);
        Load([own], table.Load);
        return table;
    }

    private static void Load(string[] rows, Action<string, bool> load)
    {
        using var data = new BinaryWriter(new MemoryStream(), Encoding.UTF8);
        using var index = new BinaryWriter(new MemoryStream(), Encoding.UTF8);
        index.Write(rows.Length);
        foreach (string[] cells in rows.Select(row => row.Split('|')))
        {
            int position = (int)data.BaseStream.Length;
            foreach (string cell in cells.Concat(Enumerable.Repeat("", MostCells - cells.Length)))
            {
                data.Write(cell);
            }
            index.Write(position);
            index.Write((int)data.BaseStream.Length - position);
            index.Write(cells[0]);
            index.Write(cells.ElementAtOrDefault(1) ?? "");
        }
        Scenes.Assets = new Files(((MemoryStream)data.BaseStream).ToArray(), ((MemoryStream)index.BaseStream).ToArray());
        load("Rows", true);
    }

    private sealed class Files(byte[] data, byte[] index) : IAssets
    {
        /// <summary>
        /// The table asks for its index under a name that ends in "_head"; any other path gets the
        /// data.
        /// </summary>
        public T? Get<T>(string path) where T : EngineObject =>
            (T)(EngineObject)new BytesAsset(path.EndsWith("_head", StringComparison.Ordinal) ? index : data);
        public Pending<T> Begin<T>(string path) where T : EngineObject => throw new NotSupportedException();
        public void Mount(string package, Stream content) => throw new NotSupportedException();
        public void Unmount(string package, bool destroyLoaded) => throw new NotSupportedException();
        public void ReleaseUnused() => throw new NotSupportedException();
    }
}
