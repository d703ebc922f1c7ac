using System.Text;

namespace Tiv.Content;

/// <summary>A finished table: its rows one after another, and an index that tells where each begins.</summary>
internal sealed class TableFile
{
    private readonly MemoryStream _rows = new();
    private readonly List<(int Position, int Size, string Key, string SecondKey)> _index = [];

    public void Add(string key, string secondKey, IEnumerable<string> cells)
    {
        int position = (int)_rows.Length;
        using var writer = new BinaryWriter(_rows, Encoding.UTF8, leaveOpen: true);
        foreach (string cell in cells)
        {
            writer.Write(cell);
        }
        writer.Flush();
        _index.Add((position, (int)_rows.Length - position, key, secondKey));
    }

    public byte[] Rows => _rows.ToArray();

    public byte[] Index => Counted(_index.Count, writer =>
    {
        foreach ((int position, int size, string key, string secondKey) in _index)
        {
            writer.Write(position);
            writer.Write(size);
            writer.Write(key);
            writer.Write(secondKey);
        }
    });

    /// <summary>A table without an index: the number of rows, then all cells.</summary>
    public static byte[] Counted(int count, Action<BinaryWriter> write)
    {
        using var file = new MemoryStream();
        using (var writer = new BinaryWriter(file, Encoding.UTF8, leaveOpen: true))
        {
            writer.Write(count);
            write(writer);
        }
        return file.ToArray();
    }
}
