using System.Security.Cryptography;
using System.Text;

namespace Tiv.Content;

/// <summary>Makes some finished files.</summary>
/// <param name="From">Everything that decides what they hold.</param>
/// <param name="Effort">How long it takes, beside the others.</param>
internal sealed record Making(string From, Func<IEnumerable<KeyValuePair<string, byte[]>>> Make, double Effort = 1);

/// <summary>Finished files of one kind. The folder remembers what each was made from, and makes anew only what has changed or is missing.</summary>
internal sealed class FinishedFolder(string path)
{
    private const string Index = "made-from";

    public string Path { get; } = path;

    /// <param name="sources">Everything that decides what there is to make.</param>
    /// <param name="progress">Hears the share that is done.</param>
    public void Renew(string sources, Func<IEnumerable<Making>> makings, int atOnce, Action<double>? progress = null)
    {
        string index = System.IO.Path.Combine(Path, Index);
        string[] lines = File.Exists(index) ? File.ReadAllText(index).Split('\n')[..^1] : []; // what follows the last line's end was cut off
        Dictionary<string, string[]> made = lines.Skip(1).Select(static line => line.Split('\t')).Where(IsThere).DistinctBy(static words => words[0]).ToDictionary(static words => words[0], static words => words[1..]);
        if (lines.Length > 1 && lines[0] == sources && made.Count == lines.Length - 1)
        {
            return;
        }
        (string From, Making Making)[] wanted = [.. makings().Select(static making => (Digest(making.From), making))];
        HashSet<string> kept = [.. wanted.Select(static making => making.From).Where(made.ContainsKey)];
        Directory.CreateDirectory(Path);
        File.WriteAllText(index, "\n" + string.Concat(kept.Select(from => Line(from, made[from]))));
        RemoveAllBut([.. kept.SelectMany(from => made[from])]);
        (string From, Making Making)[] missing = [.. wanted.Where(making => !kept.Contains(making.From)).OrderByDescending(static making => making.Making.Effort)];
        double all = missing.Sum(static making => making.Making.Effort);
        double done = 0;
        Parallel.ForEach(System.Collections.Concurrent.Partitioner.Create(missing, loadBalance: true), new ParallelOptions { MaxDegreeOfParallelism = atOnce }, one =>
        {
            List<string> names = [];
            foreach ((string name, byte[] file) in one.Making.Make())
            {
                string target = System.IO.Path.Combine(Path, name);
                Directory.CreateDirectory(System.IO.Path.GetDirectoryName(target)!);
                File.WriteAllBytes(target, file);
                names.Add(name);
            }
            lock (index)
            {
                File.AppendAllText(index, Line(one.From, names)); // whoever is interrupted goes on from here
                done += one.Making.Effort;
                progress?.Invoke(done / all);
            }
        });
        File.WriteAllText(index, sources + File.ReadAllText(index));
    }

    public static string Digest(string text) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(text)));

    private static string Line(string from, IEnumerable<string> names) => $"{from}\t{string.Join('\t', names)}\n";

    private bool IsThere(string[] words) => words[1..].All(name => File.Exists(System.IO.Path.Combine(Path, name)));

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
