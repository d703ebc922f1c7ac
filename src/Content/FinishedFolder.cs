using System.Collections.Concurrent;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Tiv.Content;

/// <summary>Makes some finished files.</summary>
/// <param name="From">Everything that decides what they hold.</param>
/// <param name="Effort">How long it takes, beside the others.</param>
/// <param name="Later">Nobody needs it before the first steps in the world.</param>
internal sealed record Making(string From, Func<IEnumerable<KeyValuePair<string, byte[]>>> Make, double Effort = 1, bool Later = false);

/// <summary>Finished files of one kind. The folder remembers what each was made from, and makes anew only what has changed or is missing.</summary>
internal sealed class FinishedFolder(string path)
{
    private const string Index = "made-from";
    private const double Nearly = .999;

    public string Path { get; } = path;

    /// <param name="sources">Everything that decides what there is to make.</param>
    /// <param name="progress">Hears the share that is done of what is needed first; 1 when all of it is there.</param>
    public void Renew(string sources, Func<IEnumerable<Making>> makings, int atOnce, Action<double>? progress = null)
    {
        string index = System.IO.Path.Combine(Path, Index);
        string[] lines = File.Exists(index) ? File.ReadAllText(index).Split('\n')[..^1] : []; // what follows the last line's end was cut off
        Dictionary<string, string[]> made = lines.Skip(1).Select(static line => line.Split('\t')).Where(IsThere)
            .DistinctBy(static words => words[0]).ToDictionary(static words => words[0], static words => words[1..]);
        if (lines.Length > 1 && lines[0] == sources && made.Count == lines.Length - 1)
        {
            progress?.Invoke(1);
            return;
        }
        (string From, Making Making)[] wanted = [.. makings().Select(static making => (Digest(making.From), making))];
        HashSet<string> kept = [.. wanted.Select(static making => making.From).Where(made.ContainsKey)];
        Directory.CreateDirectory(Path);
        File.WriteAllText(index, "\n" + string.Concat(kept.Select(from => Line(from, made[from]))));
        RemoveAllBut([.. kept.SelectMany(from => made[from]).Select(static file => Part(file).Name)]);
        (string From, Making Making)[] missing = [.. wanted.Where(making => !kept.Contains(making.From)).OrderByDescending(static making => making.Making.Effort)];
        double all = missing.Where(static one => !one.Making.Later).Sum(static one => one.Making.Effort);
        double done = 0;
        foreach (bool later in (ReadOnlySpan<bool>)[false, true])
        {
            OrderablePartitioner<(string From, Making Making)> oneByOne =
                Partitioner.Create(missing.Where(one => one.Making.Later == later), EnumerablePartitionerOptions.NoBuffering);
            Parallel.ForEach(oneByOne, new ParallelOptions { MaxDegreeOfParallelism = atOnce }, one =>
            {
                string line = Line(one.From, one.Making.Make().Select(Write));
                if (one.Making.Effort > 1)
                {
                    GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false); // what it took is large, and wouldn't be given back for long
                }
                lock (index)
                {
                    File.AppendAllText(index, line); // whoever is interrupted goes on from here
                    done += one.Making.Effort;
                    if (!later)
                    {
                        progress?.Invoke(Math.Min(done / all, Nearly));
                    }
                }
            });
            if (!later)
            {
                progress?.Invoke(1);
            }
        }
        File.WriteAllText(index, sources + File.ReadAllText(index));
    }

    public static string Digest(string text) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(text)));

    private static string Line(string from, IEnumerable<string> files) => $"{from}\t{string.Join('\t', files)}\n";

    /// <summary>Files are noted with their length, so that one that a crash has cut off is made again.</summary>
    private string Write(KeyValuePair<string, byte[]> file)
    {
        string target = System.IO.Path.Combine(Path, file.Key);
        Directory.CreateDirectory(System.IO.Path.GetDirectoryName(target)!);
        SafeFile.WriteThrough(target, file.Value); // a power cut leaves noted files with the right length and zeros in them otherwise
        return string.Create(CultureInfo.InvariantCulture, $"{file.Value.Length}:{file.Key}");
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
