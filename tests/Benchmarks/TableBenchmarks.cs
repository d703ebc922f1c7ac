/*
 * Measures the loading of all tables, once as they are and once with their rows repeated 87 times.
 * Build makes the tables, replaces each index, a file ending in "_head", by a longer one and hands
 * everything to Scenes.Assets. The added entries point to the same data as the first ones, so only
 * the indexes grow.
 */
using System.Collections;
using System.Globalization;
using BenchmarkDotNet.Attributes;
using Tiv.Content;

namespace Tiv.Benchmarks;

/// <summary>Loading all tables: as they are, and with the number of rows of a large game.</summary>
[MemoryDiagnoser]
public class TableBenchmarks
{
    private const int KeysApart = 1_000_000;

    [Params(1, 87)]
    public int Times { get; set; }

    [GlobalSetup]
    public void Build()
    {
        Dictionary<string, byte[]> files = TableBuilder.Build(ContentFolder.Find());
        int rows = 0;
        // The names are copied first, because the loop replaces entries of the same dictionary.
        foreach (string index in files.Keys.Where(static name => name.EndsWith("_head", StringComparison.Ordinal)).ToArray())
        {
            files[index] = Repeated(files[index], ref rows);
        }
        Console.WriteLine($"{rows} rows");
        Scenes.Assets = new BuiltAssets(files);
    }

    [Benchmark]
    public void Load()
    {
        // Each run has to start without the tables that the run before it loaded.
        CGameTable.Clear(blAll: true);
        // TableLoad does its work in steps, so it has to be walked to its end.
        for (IEnumerator steps = CGameTable.TableLoad(static _ => { }); steps.MoveNext();)
        {
        }
    }

    /// <summary>Returns a table with its rows repeated under other keys.</summary>
    private byte[] Repeated(byte[] index, ref int rows)
    {
        var read = new BinaryReader(new MemoryStream(index));
        (int At, int Size, string Key, string Second)[] entries = [.. Enumerable.Range(0, read.ReadInt32())
            .Select(_ => (read.ReadInt32(), read.ReadInt32(), read.ReadString(), read.ReadString()))];
        // Only tables whose keys are all numbers below a million are repeated; with others the new
        // keys couldn't be calculated or might meet existing ones.
        int times = entries.All(static entry => uint.TryParse(entry.Key, CultureInfo.InvariantCulture, out uint key) && key < KeysApart)
            ? Times
            : 1;
        rows += entries.Length * times;
        var made = new MemoryStream();
        var file = new BinaryWriter(made);
        file.Write(entries.Length * times);
        for (int i = 0; i < times; i++)
        {
            foreach ((int at, int size, string key, string second) in entries)
            {
                file.Write(at);
                file.Write(size);
                // Key 42 becomes 2000042 in the copy with i = 2. The highest possible key,
                // 86,999,999, still fits.
                file.Write(i == 0
                    ? key
                    : (uint.Parse(key, CultureInfo.InvariantCulture) + (uint)(i * KeysApart)).ToString(CultureInfo.InvariantCulture));
                file.Write(second);
            }
        }
        return made.ToArray();
    }
}
