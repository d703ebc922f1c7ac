using System.Collections.Concurrent;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Tiv.Content;

/// <summary>Makes some finished files.</summary>
/// <param name="From">Everything that decides what they hold.</param>
/// <param name="Effort">How long it takes, beside the others.</param>
/// <param name="Later">Nobody needs it before the first steps in the world.</param>
/// <param name="Maps">Whose pictures they are.</param>
internal sealed record Making(string From, Func<IEnumerable<KeyValuePair<string, byte[]>>> Make, double Effort = 1, bool Later = false, uint[]? Maps = null);

/// <summary>Finished files of one kind. The folder remembers what each was made from, and makes anew only what has changed or is missing.</summary>
/// <param name="sources">Everything that decides what there is to make.</param>
internal sealed class FinishedFolder(string path, string sources, Func<IEnumerable<Making>> makings)
{
    private const string Index = "made-from";

    /// <summary>Stands before the sources as long as what is needed later is missing.</summary>
    private const string Begun = "begun ";
    private const string Unfinished = ".new";

    /// <summary>So much at once while somebody plays: a whole map takes some hundred megabytes, a piece of music more.</summary>
    private const int Gently = 2;

    public string Path { get; } = path;
    private string IndexFile => System.IO.Path.Combine(Path, Index);

    /// <summary>Whether there is nothing to make.</summary>
    /// <param name="later">What is wanted of what is needed later.</param>
    public bool Holds(Predicate<Making>? later)
    {
        (string from, int count, Dictionary<string, string[]> made) = Read();
        return made.Count > 0 && made.Count == count && (from == sources || (later == null && from == Begun + sources));
    }

    /// <summary>What is there already stays until the new is whole: another game may be reading it.</summary>
    /// <param name="later">What is wanted of what is needed later.</param>
    /// <param name="progress">Hears the share that is done of what is needed first.</param>
    public void Renew(Predicate<Making>? later, Action<double> progress)
    {
        if (Holds(later))
        {
            progress(1);
            return;
        }
        Dictionary<string, string[]> made = Read().Made;
        (string From, Making Making)[] wanted = [.. makings().Select(static making => (Digest(making.From), making))];
        made = made.Where(known => wanted.Any(making => making.From == known.Key)).ToDictionary();
        Directory.CreateDirectory(Path);
        WriteIndex("");
        (string From, Making Making)[] missing = [.. wanted.Where(making => !made.ContainsKey(making.From)).OrderByDescending(static making => making.Making.Effort)];
        double all = missing.Where(static one => !one.Making.Later).Sum(static one => one.Making.Effort);
        double done = 0;
        Make(static making => !making.Later, Environment.ProcessorCount);
        Parallel.ForEach(missing.Where(static one => !one.Making.Later).SelectMany(one => made[one.From]), Keep);
        progress(1);
        WriteIndex(Begun + sources);
        Make(making => making.Later && later?.Invoke(making) == true, Gently);
        if (wanted.All(making => made.ContainsKey(making.From)))
        {
            WriteIndex(sources);
            RemoveAllBut([.. made.Values.SelectMany(static files => files).Select(static file => Part(file).Name)]);
        }

        void WriteIndex(string from) => File.WriteAllText(IndexFile, from + "\n" + string.Concat(made.Select(static known => Line(known.Key, known.Value))));

        void Make(Predicate<Making> which, int atOnce)
        {
            OrderablePartitioner<(string From, Making Making)> oneByOne =
                Partitioner.Create(missing.Where(one => which(one.Making)), EnumerablePartitionerOptions.NoBuffering);
            Parallel.ForEach(oneByOne, new ParallelOptions { MaxDegreeOfParallelism = atOnce }, one =>
            {
                string[] files = [.. one.Making.Make().Select(Write)];
                if (one.Making.Effort > 1)
                {
                    GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false); // what it took is large, and wouldn't be given back for long
                }
                lock (made)
                {
                    made[one.From] = files;
                    if (one.Making.Later)
                    {
                        Array.ForEach(files, Keep);
                        File.AppendAllText(IndexFile, Line(one.From, files)); // whoever is interrupted goes on from here
                    }
                    done += one.Making.Effort;
                    if (!one.Making.Later)
                    {
                        progress(done / all);
                    }
                }
            });
        }
    }

    public static string Digest(string text) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(text)));

    /// <summary>What the folder was made from, how much there should be of it, and what is there.</summary>
    private (string From, int Count, Dictionary<string, string[]> Made) Read()
    {
        string[] lines = File.Exists(IndexFile) ? File.ReadAllText(IndexFile).Split('\n')[..^1] : []; // what follows the last line's end was cut off
        return (lines.FirstOrDefault(""), Math.Max(0, lines.Length - 1),
            lines.Skip(1).Select(static line => line.Split('\t')).Where(IsThere).DistinctBy(static words => words[0]).ToDictionary(static words => words[0], static words => words[1..]));
    }

    private static string Line(string from, IEnumerable<string> files) => $"{from}\t{string.Join('\t', files)}\n";

    /// <summary>Files are noted with their length, so that one that a crash has cut off is made again.</summary>
    private string Write(KeyValuePair<string, byte[]> file)
    {
        string target = System.IO.Path.Combine(Path, file.Key);
        Directory.CreateDirectory(System.IO.Path.GetDirectoryName(target)!);
        File.WriteAllBytes(target + Unfinished, file.Value);
        File.Move(target + Unfinished, target, overwrite: true);
        return string.Create(CultureInfo.InvariantCulture, $"{file.Value.Length}:{file.Key}");
    }

    /// <summary>Before it is noted: a power cut leaves files with the right length and zeros in them otherwise. Many together wait for the disk only once.</summary>
    private void Keep(string file)
    {
        using var written = new FileStream(System.IO.Path.Combine(Path, Part(file).Name), FileMode.Open, FileAccess.ReadWrite);
        written.Flush(flushToDisk: true);
    }

    private static (string Length, string Name) Part(string file) => file.Split(':', 2) is [var length, var name] ? (length, name) : ("", file);

    private bool IsThere(string[] words) => words[1..].All(file => new FileInfo(System.IO.Path.Combine(Path, Part(file).Name)) is { Exists: true } there
        && there.Length.ToString(CultureInfo.InvariantCulture) == Part(file).Length);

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
