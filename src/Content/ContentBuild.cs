using System.Security.Cryptography;
using System.Text;

namespace Tiv.Content;

/// <summary>Finished content, made anew whenever its sources or the builder have changed.</summary>
internal static class ContentBuild
{
    /// <summary>A published program finds it among its sources, and has nothing left to make.</summary>
    public const string Finished = "finished";

    /// <summary>How Windows, Linux and macOS say that somebody else holds a file.</summary>
    private static readonly int[] s_held = [unchecked((int)0x80070020), 11, 35];

    /// <summary>A whole map takes some hundred megabytes while it is drawn, and a piece of music while it is played.</summary>
    private const int LargeAtOnce = 3;

    /// <summary>Returns the folders of the finished files.</summary>
    /// <param name="progress">Hears the share that is done of what takes a while.</param>
    public static string[] Ensure(string sources, string output, Action<double>? progress = null)
    {
        string shipped = Path.Combine(sources, Finished);
        if (Directory.Exists(shipped))
        {
            return Directory.GetDirectories(shipped);
        }
        using FileStream alone = Alone(output);
        FinishedFolder sounds = new(Path.Combine(output, "sounds")), tables = new(Path.Combine(output, "tables")), models = new(Path.Combine(output, "models")), pictures = new(Path.Combine(output, "pictures"));
        string[] folders = [sounds.Path, tables.Path, models.Path, pictures.Path];
        foreach (string old in Directory.GetDirectories(output).Except(folders))
        {
            Directory.Delete(old, recursive: true);
        }
        var total = new Progress(progress);
        string texts = State(sources, "tables", "texts", "maps");
        tables.Renew(Makings.By("Tables") + typeof(CGameTable).Module.ModuleVersionId + texts, () => Makings.Tables(sources, texts), 1);
        Parallel.Invoke(
            () => sounds.Renew(Makings.By("Sounds") + State(sources, "sounds"), () => Makings.Sounds(Path.Combine(sources, "sounds")), LargeAtOnce, total.Part(.4)),
            () =>
            {
                string movements = State(sources, "movements");
                models.Renew(Makings.By("Shapes") + movements, () => Makings.Models(sources, movements), -1, total.Part(.1));
                pictures.Renew(Makings.By("Shapes") + Makings.By("Pictures") + movements + texts, () => Makings.Pictures(sources, models.Path), LargeAtOnce, total.Part(.5));
            });
        return folders;
    }

    /// <summary>Another program has the file, which is no fault of the disk.</summary>
    public static bool IsHeld(IOException fault) => s_held.Contains(fault.HResult);

    /// <summary>A second game that starts meanwhile waits for what the first one makes.</summary>
    private static FileStream Alone(string output)
    {
        Directory.CreateDirectory(output);
        while (true)
        {
            try
            {
                return new FileStream(Path.Combine(output, "lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException busy) when (IsHeld(busy))
            {
                Thread.Sleep(100);
            }
        }
    }

    private static string State(string sources, params string[] folders)
    {
        using var state = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach (string file in folders.SelectMany(folder => Directory.EnumerateFiles(Path.Combine(sources, folder), "*", SearchOption.AllDirectories)).Order(StringComparer.Ordinal))
        {
            state.AppendData(Encoding.UTF8.GetBytes(Path.GetRelativePath(sources, file)));
            state.AppendData(File.ReadAllBytes(file));
        }
        return Convert.ToHexString(state.GetHashAndReset());
    }

    /// <summary>One bar for several things that are made side by side.</summary>
    private sealed class Progress(Action<double>? tell)
    {
        private readonly Lock _turn = new();
        private double _done;

        public Action<double> Part(double share)
        {
            double last = 0;
            return part =>
            {
                lock (_turn)
                {
                    _done += (part - last) * share;
                    last = part;
                    tell?.Invoke(_done);
                }
            };
        }
    }
}
