/*
 * Collects files under their names in the package and writes them as a zip archive or a compressed
 * tar archive. Add and AddFolder only note how to open each file; Write opens and copies them one
 * after the other, so the files of a folder must still exist by then. Sorted names, a fixed time
 * and permissions that depend on the name alone keep the order of adding and the dates on disk out
 * of the result.
 */
using System.Formats.Tar;
using System.IO.Compression;

namespace Tiv.Publish;

/// <summary>Writes a single file that contains the whole program. The same content always gives the same bytes.</summary>
internal sealed class Package
{
    private const UnixFileMode Readable = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.GroupRead | UnixFileMode.OtherRead;
    private const UnixFileMode Runnable = Readable | UnixFileMode.UserExecute | UnixFileMode.GroupExecute | UnixFileMode.OtherExecute;
    private const int PlainFile = 0x8000; // the mark of an ordinary file in zip archives

    private static readonly DateTimeOffset s_always = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    /// <summary>
    /// Ordinal order is the same under every culture. Adding a name twice throws.
    /// </summary>
    private readonly SortedDictionary<string, Func<Stream>> _files = new(StringComparer.Ordinal);

    public void Add(string name, byte[] file) => _files.Add(name, () => new MemoryStream(file));

    public void AddFolder(string name, string folder)
    {
        foreach (string file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories))
        {
            // The name is put directly in front, so it has to end with a slash: "content/" and
            // "maps\a.bin" give "content/maps/a.bin".
            _files.Add(name + Path.GetRelativePath(folder, file).Replace('\\', '/'), () => File.OpenRead(file));
        }
    }

    public void Write(string path)
    {
        using FileStream file = File.Create(path);
        // Any other ending gives a compressed tar archive.
        if (path.EndsWith(".zip", StringComparison.Ordinal))
        {
            WriteZip(file);
        }
        else
        {
            WriteTar(file);
        }
    }

    private void WriteZip(Stream file)
    {
        using var archive = new ZipArchive(file, ZipArchiveMode.Create);
        foreach ((string name, Func<Stream> open) in _files)
        {
            ZipArchiveEntry entry = archive.CreateEntry(name, CompressionLevel.SmallestSize);
            // Must be set before Open, because an entry's time can't be changed once it has been
            // opened for writing.
            entry.LastWriteTime = s_always;
            // Zip keeps the Unix file type and permissions in the upper 16 bits: 0x8000 with 0755
            // is 0x81ED, which becomes 0x81ED0000.
            entry.ExternalAttributes = (PlainFile | (int)Mode(name)) << 16;
            using Stream content = open();
            using Stream packed = entry.Open();
            content.CopyTo(packed);
        }
    }

    private void WriteTar(Stream file)
    {
        using var packed = new GZipStream(file, CompressionLevel.SmallestSize);
        // Disposed before the GZipStream, so that the end of the tar archive still gets
        // compressed.
        using var archive = new TarWriter(packed, TarEntryFormat.Ustar);
        foreach ((string name, Func<Stream> open) in _files)
        {
            using Stream content = open();
            archive.WriteEntry(new UstarTarEntry(TarEntryType.RegularFile, name)
            {
                DataStream = content,
                Mode = Mode(name),
                ModificationTime = s_always,
            });
        }
    }

    /// <summary>
    /// Only the last part of the path counts: "Tiv.app/Contents/MacOS/tiv" can be run, "tiv.exe"
    /// and "tiv.icns" are merely readable.
    /// </summary>
    private static UnixFileMode Mode(string name) => Path.GetFileName(name) == "tiv" ? Runnable : Readable;
}
