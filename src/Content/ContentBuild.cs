using System.Security.Cryptography;
using System.Text;
using static Tiv.CLocalization;

namespace Tiv.Content;

/// <summary>Finished content, made anew whenever its sources or the builder have changed.</summary>
internal static class ContentBuild
{
    /// <summary>A published program finds it among its sources, and has nothing left to make.</summary>
    public const string Finished = "finished";

    /// <summary>A whole map takes some hundred megabytes while it is drawn, and a piece of music while it is played.</summary>
    private const int LargeAtOnce = 2;

    /// <summary>Whether the sources belong to a program as players get it.</summary>
    public static bool IsPublished(string sources) => Directory.Exists(Path.Combine(sources, Finished));

    /// <summary>Returns the folders of the finished files.</summary>
    /// <param name="progress">Hears which part of the work is under way, and the share that is done before one can play.</param>
    /// <param name="playable">Gets the folders as soon as only music and pictures of far places are missing.</param>
    public static string[] Ensure(string sources, string output, Action<SYS_KEY_TYPE, double>? progress = null, Action<string[]>? playable = null)
    {
        if (IsPublished(sources))
        {
            string[] ready = Directory.GetDirectories(Path.Combine(sources, Finished));
            playable?.Invoke(ready);
            return ready;
        }
        using FileStream alone = Alone(output);
        FinishedFolder sounds = new(Path.Combine(output, "sounds"));
        FinishedFolder tables = new(Path.Combine(output, "tables"));
        FinishedFolder models = new(Path.Combine(output, "models"));
        FinishedFolder pictures = new(Path.Combine(output, "pictures"));
        string[] folders = [sounds.Path, tables.Path, models.Path, pictures.Path];
        foreach (string old in Directory.GetDirectories(output).Except(folders))
        {
            Directory.Delete(old, recursive: true);
        }
        var total = new Progress(progress, () => playable?.Invoke(folders));
        Action<double> world = total.Part(SYS_KEY_TYPE.MakingWorld, .1);
        Action<double> people = total.Part(SYS_KEY_TYPE.MakingPeople, .4);
        Action<double> painted = total.Part(SYS_KEY_TYPE.MakingPictures, .3);
        Action<double> tuned = total.Part(SYS_KEY_TYPE.MakingSounds, .2);
        string texts = State(sources, "tables", "texts", "maps");
        tables.Renew(Makings.By("Tables") + typeof(CGameTable).Module.ModuleVersionId + texts, () => Makings.Tables(sources, texts), 1, world);
        Parallel.Invoke(
            () => sounds.Renew(Makings.By("Sounds") + State(sources, "sounds"), () => Makings.Sounds(Path.Combine(sources, "sounds")), 1, tuned),
            () =>
            {
                string movements = State(sources, "movements");
                models.Renew(Makings.By("Shapes") + movements, () => Makings.Models(sources, movements), -1, people);
                pictures.Renew(Makings.By("Shapes") + Makings.By("Pictures") + movements + texts, () => Makings.Pictures(sources, models.Path), LargeAtOnce, painted);
            });
        return folders;
    }

    /// <summary>A second game that starts meanwhile waits for what the first one makes.</summary>
    private static FileStream Alone(string output)
    {
        Directory.CreateDirectory(output);
        while (true)
        {
            try
            {
                return SafeFile.Hold(Path.Combine(output, "lock"));
            }
            catch (IOException busy) when (SafeFile.IsHeld(busy))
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
    private sealed class Progress(Action<SYS_KEY_TYPE, double>? tell, Action end)
    {
        private readonly Lock _turn = new();
        private readonly List<(SYS_KEY_TYPE What, double Weight, double Done)> _parts = [];

        public Action<double> Part(SYS_KEY_TYPE what, double weight)
        {
            int number = _parts.Count;
            _parts.Add((what, weight, 0));
            return done =>
            {
                lock (_turn)
                {
                    _parts[number] = (what, weight, done);
                    if (_parts.FindIndex(static part => part.Done < 1) is >= 0 and int open)
                    {
                        tell?.Invoke(_parts[open].What, _parts.Sum(static part => part.Weight * part.Done));
                    }
                    else
                    {
                        end();
                    }
                }
            };
        }
    }
}
