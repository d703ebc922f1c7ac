using System.Collections.Concurrent;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Tiv.Content;

/// <summary>A piece of work that makes some finished files.</summary>
/// <param name="From">Everything on which their content depends.</param>
/// <param name="Effort">How long it takes compared with others.</param>
/// <param name="Later">Whether the files aren't needed until the character is in the world.</param>
/// <param name="Maps">The maps that the pictures show; null for other files.</param>
internal sealed record Making(string From, Func<IEnumerable<KeyValuePair<string, byte[]>>> Make,
    double Effort = 1, bool Later = false, uint[]? Maps = null);

/// <summary>
/// A folder with finished files of one kind. It notes what each file was made from, and makes only those again that
/// have changed or are missing.
/// </summary>
/// <param name="sources">Everything on which the list of files depends.</param>
internal sealed class FinishedFolder(string path, string sources, Func<IEnumerable<Making>> makings)
{
    private const string Index = "made-from";

    /// <summary>Written before the sources in the index once only files are missing that are needed later.</summary>
    private const string Begun = "begun ";
    private const string Unfinished = ".new";

    /// <summary>
    /// In milliseconds: how often finished work is noted. If the program is interrupted, no more than this is lost;
    /// noting each file would mean waiting for the disk too often.
    /// </summary>
    private const int NotedEvery = 3000;

    private readonly Lock _noting = new();

    public string Path { get; } = path;
    private string IndexFile => System.IO.Path.Combine(Path, Index);

    /// <summary>Whether all wanted files exist.</summary>
    /// <param name="later">Which of the files that are needed later are wanted; null for none.</param>
    public bool Holds(Predicate<Making>? later)
    {
        string[] notes = Notes();
        return (notes.Contains(sources) || (later == null && notes.Contains(Begun + sources))) && notes.All(IsTrue);
    }

    /// <summary>
    /// Makes the files that have changed or are missing. Old files stay until the new ones are complete, because
    /// another game may be reading them.
    /// </summary>
    /// <param name="later">Which of the files that are needed later are wanted; null for none.</param>
    /// <param name="progress">Receives the share that is done of the files that are needed first.</param>
    public void Renew(Predicate<Making>? later, Action<double> progress)
    {
        if (!Holds(later))
        {
            (string From, Making Making)[] wanted = [.. makings()
                .Select(static making => (Digest(making.From), making))
                .OrderByDescending(static one => one.making.Effort)];
            HashSet<string> known = [.. wanted.Select(static one => one.From)];
            string[] kept = [.. Notes().Where(note => known.Contains(From(note)) && IsTrue(note))];
            Write(new(Index, Encoding.UTF8.GetBytes(string.Concat(kept.Select(static note => note + "\n")))));
            known.ExceptWith(kept.Select(From));
            Make([.. wanted.Where(one => !one.Making.Later && known.Contains(one.From))], progress);
            Note([Begun + sources]);
            Make([.. wanted.Where(one => one.Making.Later && known.Contains(one.From) && later?.Invoke(one.Making) == true)],
                static _ => { });
            string[] notes = Notes();
            if (known.IsSubsetOf(notes.Select(From)))
            {
                Note([sources]);
                RemoveAllBut([.. notes.SelectMany(Files).Select(static file => file.Name)]);
            }
        }
        progress(1);
    }

    public static string Digest(string text) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(text)));

    private void Make((string From, Making Making)[] missing, Action<double> progress)
    {
        double all = missing.Sum(static one => one.Making.Effort);
        double done = 0;
        List<string> ready = [];
        long noted = Environment.TickCount64;
        try
        {
            Parallel.ForEach(Partitioner.Create(missing, EnumerablePartitionerOptions.NoBuffering), Workshop.Here, one =>
            {
                string note = $"{one.From}\t{string.Join('\t', one.Making.Make().Select(Write))}";
                string[] due = [];
                lock (ready)
                {
                    ready.Add(note);
                    progress((done += one.Making.Effort) / all);
                    if (Environment.TickCount64 - noted > NotedEvery)
                    {
                        (due, noted) = ([.. ready], Environment.TickCount64);
                        ready.Clear();
                    }
                }
                Note(due);
                if (due.Length > 0)
                {
                    // frees the large memory that the work has used, which would otherwise be kept for a long time
                    GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
                }
            });
        }
        finally
        {
            Note(ready);
        }
    }

    /// <summary>
    /// The lines of the index: one for each finished piece of work with its files, and one for the sources once
    /// everything is done.
    /// </summary>
    private string[] Notes() =>
        // drops a last line that was cut off
        File.Exists(IndexFile) ? File.ReadAllText(IndexFile).Split('\n')[..^1] : [];

    private static string From(string note) => note.Split('\t')[0];

    /// <summary>The files in a line of the index. Each is noted with its length, so that one cut off by a crash is made again.</summary>
    private static IEnumerable<(string Length, string Name)> Files(string note) => note.Split('\t').Skip(1)
        .Select(static file => file.Split(':', 2) is [var length, var name] ? (length, name) : ("", file));

    private bool IsTrue(string note) => Files(note).All(file => System.IO.Path.Combine(Path, file.Name) is var there
        && File.Exists(there) && new FileInfo(there).Length.ToString(CultureInfo.InvariantCulture) == file.Length);

    private string Write(KeyValuePair<string, byte[]> file)
    {
        string target = System.IO.Path.Combine(Path, file.Key);
        Directory.CreateDirectory(System.IO.Path.GetDirectoryName(target)!);
        File.WriteAllBytes(target + Unfinished, file.Value);
        File.Move(target + Unfinished, target, overwrite: true);
        return string.Create(CultureInfo.InvariantCulture, $"{file.Value.Length}:{file.Key}");
    }

    /// <summary>
    /// Adds lines to the index. The files are forced to the disk first; otherwise a power failure could leave files of
    /// the right length that are filled with zeros.
    /// </summary>
    private void Note(IReadOnlyCollection<string> notes)
    {
        lock (_noting)
        {
            foreach ((_, string name) in notes.SelectMany(Files))
            {
                using var written = new FileStream(System.IO.Path.Combine(Path, name), FileMode.Open, FileAccess.ReadWrite);
                written.Flush(flushToDisk: true);
            }
            File.AppendAllText(IndexFile, string.Concat(notes.Select(static note => note + "\n")));
        }
    }

    private void RemoveAllBut(HashSet<string> names)
    {
        foreach (string file in Directory.EnumerateFiles(Path, "*", SearchOption.AllDirectories))
        {
            string name = System.IO.Path.GetRelativePath(Path, file).Replace('\\', '/');
            if (name != Index && !names.Contains(name))
            {
                File.Delete(file);
            }
        }
    }
}
