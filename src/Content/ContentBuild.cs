using System.Security.Cryptography;
using System.Text;
using static Tiv.CLocalization;

namespace Tiv.Content;

/// <summary>Makes the finished content, and makes it again whenever its sources or the code for it have changed.</summary>
internal static class ContentBuild
{
    /// <summary>
    /// The folder with the finished content inside the sources. Only published programs have it; they don't make any
    /// content themselves.
    /// </summary>
    public const string Finished = "finished";

    /// <summary>Whether the sources belong to a published program, which has finished content.</summary>
    public static bool IsPublished(string sources) => Directory.Exists(Path.Combine(sources, Finished));

    /// <summary>Makes all content that is needed before play can begin. Returns the folders with the finished files.</summary>
    /// <param name="progress">Receives the part of the work that is under way and the share that is done.</param>
    public static string[] Begin(string sources, Action<SYS_KEY_TYPE, double>? progress = null) =>
        Ensure(sources, later: null, progress: progress);

    /// <summary>Also makes the pictures of a map.</summary>
    public static string[] Paint(string sources, uint map) => Ensure(sources, making => making.Maps?.Contains(map) == true);

    /// <summary>Also makes the content that is needed later: music and pictures of distant places.</summary>
    /// <param name="besideGame">Whether the game is being played at the same time; the work then uses less of the computer.</param>
    public static string[] End(string sources, bool besideGame = false) => Ensure(sources, static _ => true, besideGame);

    private static string[] Ensure(string sources, Predicate<Making>? later,
        bool besideGame = false, Action<SYS_KEY_TYPE, double>? progress = null)
    {
        if (IsPublished(sources))
        {
            return Directory.GetDirectories(Path.Combine(sources, Finished));
        }
        string output = Path.Combine(Path.GetDirectoryName(sources)!, "artifacts", "player", "content"); // shared by all data folders
        string texts = State(sources, "tables", "texts", "maps");
        string movements = State(sources, "movements");
        FinishedFolder tables = new(Path.Combine(output, "tables"),
            Makings.By("Tables") + typeof(CGameTable).Module.ModuleVersionId + texts, () => Makings.Tables(sources, texts));
        FinishedFolder sounds = new(Path.Combine(output, "sounds"), Makings.By("Sounds") + State(sources, "sounds"),
            () => Makings.Sounds(Path.Combine(sources, "sounds")));
        FinishedFolder models = new(Path.Combine(output, "models"), Makings.By("Shapes") + movements, () => Makings.Models(sources));
        FinishedFolder views = new(Path.Combine(output, "pictures"),
            Makings.By("Shapes") + Makings.By("Pictures") + movements + texts, () => Makings.Pictures(sources, models.Path));
        FinishedFolder[] all = [tables, sounds, models, views];
        if (!all.All(folder => folder.Holds(later)))
        {
            progress?.Invoke(SYS_KEY_TYPE.MakingWorld, 0);
            using FileStream alone = Alone(output);
            using var workshop = new Workshop(besideGame);
            var total = new Progress(progress);
            Action<double> world = total.Part(SYS_KEY_TYPE.MakingWorld, .1);
            Action<double> people = total.Part(SYS_KEY_TYPE.MakingPeople, .4);
            Action<double> painted = total.Part(SYS_KEY_TYPE.MakingPictures, .3);
            Action<double> tuned = total.Part(SYS_KEY_TYPE.MakingSounds, .2);
            workshop.Do(
                () => tables.Renew(later, world),
                () => sounds.Renew(later, tuned),
                () =>
                {
                    models.Renew(later, people);
                    views.Renew(later, painted); // the pictures show the models, so they come afterwards
                });
        }
        return [.. all.Select(static folder => folder.Path)];
    }

    /// <summary>Locks the output folder. If a second game starts meanwhile, it waits here until the first one has finished.</summary>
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
        IEnumerable<string> files = folders.SelectMany(folder =>
            Directory.EnumerateFiles(Path.Combine(sources, folder), "*", SearchOption.AllDirectories));
        foreach (string file in files.Order(StringComparer.Ordinal))
        {
            state.AppendData(Encoding.UTF8.GetBytes(Path.GetRelativePath(sources, file)));
            state.AppendData(File.ReadAllBytes(file));
        }
        return Convert.ToHexString(state.GetHashAndReset());
    }

    /// <summary>Combines the progress of several parts, which run at the same time, into one bar.</summary>
    private sealed class Progress(Action<SYS_KEY_TYPE, double>? tell)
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
                }
            };
        }
    }
}
