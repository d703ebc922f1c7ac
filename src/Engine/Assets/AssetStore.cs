/*
 * Finds assets in mounted packages and folders, turns their bytes into objects through registered
 * readers, and shares the results between callers. Get asks the cache, then the weakly held
 * assets, and only then lets Read try the extensions of the kind, with Bytes fetching the content.
 * Begin runs the same Get in a background task. One lock guards the caches, packages and file
 * table, but asset readers run outside it. A missing or broken file is cached as null, and
 * AddFolder and Mount drop such answers so that it is looked for again.
 */
using System.IO.Compression;

namespace Tiv.Engine;

/// <summary>Makes an asset of one kind from the bytes of a file. May run outside the main thread.</summary>
public delegate EngineObject? AssetReader(string path, byte[] bytes);

/// <summary>
/// Loads assets by their path without extension, from folders and from mounted packages (zip archives, the last mounted
/// first). A broken file is logged once and then treated as missing.
/// </summary>
public sealed class AssetStore : IAssets
{
    /// <summary>
    /// The lock doesn't cover this table, so register readers before other threads start loading.
    /// </summary>
    private readonly Dictionary<Type, List<(string Extension, AssetReader Read)>> _readers = [];
    /// <summary>
    /// From the path within its folder, with forward slashes and extension, to the full path on
    /// disk.
    /// </summary>
    private readonly Dictionary<string, string> _files = new(StringComparer.OrdinalIgnoreCase);
    private readonly List<Package> _packages = [];
    /// <summary>
    /// A null value means that the asset was looked for and not obtained; a key that is absent has
    /// yet to be tried.
    /// </summary>
    private readonly Dictionary<(Type, string), EngineObject?> _loaded = [];
    /// <summary>
    /// Assets let go by ReleaseUnused. Get takes them back while something else still keeps them
    /// alive, so that no second copy is made.
    /// </summary>
    private readonly Dictionary<(Type, string), WeakReference<EngineObject>> _released = [];
    private readonly Lock _lock = new();

    public AssetStore(string? folder = null)
    {
        if (folder != null)
        {
            AddFolder(folder);
        }
        // The empty extension lets callers name a file in full: "data/list.txt" finds exactly that
        // file once "data/list.txt.bytes" isn't found.
        AddReader<BytesAsset>([".bytes", ""], static (_, bytes) => new BytesAsset(bytes));
    }

    /// <summary>Adds a folder; its files hide those of folders added earlier. Adding the same folder again makes new files in it known.</summary>
    public void AddFolder(string folder)
    {
        lock (_lock)
        {
            foreach (string file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories))
            {
                // With the folder "C:\game", the file "C:\game\Models\Tree.bin" gets the key
                // "Models/Tree.bin". Assigning instead of adding lets a later folder replace an
                // earlier entry.
                _files[Path.GetRelativePath(folder, file).Replace('\\', '/')] = file;
            }
            Forget(static asset => asset is null); // files that were missing may exist now
        }
    }

    /// <summary>Registers a kind of asset with the extensions of its files. If several readers fit, the one registered first is used.</summary>
    public void AddReader<T>(string[] extensions, AssetReader read) where T : EngineObject
    {
        if (!_readers.TryGetValue(typeof(T), out List<(string, AssetReader)>? readers))
        {
            _readers.Add(typeof(T), readers = []);
        }
        readers.AddRange(extensions.Select(extension => (extension, read)));
    }

    public T? Get<T>(string path) where T : EngineObject
    {
        (Type, string) key = (typeof(T), Key(path));
        lock (_lock)
        {
            // The two tests differ: "is null" looks at the bare reference, while != relies on
            // EngineObject's own comparison to tell a destroyed asset. A destroyed one fails both
            // and is loaded anew.
            if (_loaded.TryGetValue(key, out EngineObject? known) && (known is null || known != null)) // missing, or still alive
            {
                return (T?)known;
            }
            // The weak entry is removed in either case: a living asset moves back to the cache, a
            // dead one is read again below.
            if (_released.Remove(key, out WeakReference<EngineObject>? weak) && weak.TryGetTarget(out EngineObject? alive) && alive != null)
            {
                _loaded[key] = alive;
                return (T)alive;
            }
        }
        // Read without holding the lock, so a slow reader doesn't stop other threads. Two threads
        // may therefore both read the same asset.
        EngineObject? made = Read(typeof(T), path);
        lock (_lock)
        {
            // If threads A and B both missed and A stored its object first, B drops its own and
            // returns A's, so both share one. A stored null doesn't count and is overwritten.
            if (_loaded.TryGetValue(key, out EngineObject? first) && first != null)
            {
                return (T)first; // another thread has loaded it meanwhile
            }
            _loaded[key] = made;
        }
        return (T?)made;
    }

    public Pending<T> Begin<T>(string path) where T : EngineObject
    {
        var pending = new Pending<T>();
        // Called before the task starts, so the work is announced by the time Begin returns; the
        // finally block makes the matching EndWork call.
        Outside.BeginWork();
        Task.Run(() =>
        {
            T? result = null;
            try
            {
                result = Get<T>(path);
            }
            finally
            {
                // Completed even if Get throws, with null as the result, else a routine that waits
                // for it would wait forever.
                pending.Complete(result);
                Outside.EndWork();
            }
        });
        return pending;
    }

    /// <summary>
    /// The stream must stay open while the package is mounted, because entries are unpacked only
    /// when asked for. Assets already loaded from elsewhere stay in the cache, even if the package
    /// holds a file of the same name.
    /// </summary>
    public void Mount(string package, Stream content)
    {
        var archive = new ZipArchive(content, ZipArchiveMode.Read);
        lock (_lock)
        {
            _packages.RemoveAll(known => known.Name == package);
            _packages.Insert(0, new Package(package, archive));
            Forget(static asset => asset is null); // files that were missing may exist now
        }
    }

    public void Unmount(string package, bool destroyLoaded)
    {
        lock (_lock)
        {
            if (_packages.Find(known => known.Name == package) is not { } found)
            {
                return;
            }
            _packages.Remove(found);
            // These keys leave the cache even when the assets aren't destroyed, so the next Get
            // searches the remaining packages and folders.
            foreach ((Type, string) key in found.Loaded)
            {
                if (_loaded.Remove(key, out EngineObject? asset) && destroyLoaded)
                {
                    EngineObject.DestroyNow(asset);
                }
            }
            // Also closes the stream that was passed to Mount.
            found.Archive.Dispose();
        }
    }

    /// <summary>Keeps only those assets in memory that are still referenced elsewhere.</summary>
    public void ReleaseUnused()
    {
        lock (_lock)
        {
            foreach (((Type, string) key, EngineObject? asset) in _loaded)
            {
                if (asset != null)
                {
                    _released[key] = new WeakReference<EngineObject>(asset);
                }
            }
            _loaded.Clear();
            // Collected into an array first, so that nothing is removed while the query still runs
            // over the dictionary.
            var gone = _released.Where(static entry => !entry.Value.TryGetTarget(out _)).Select(static entry => entry.Key).ToArray();
            foreach ((Type, string) key in gone)
            {
                _released.Remove(key);
            }
        }
    }

    /// <summary>
    /// The cache compares keys exactly, so spellings must be made equal here: "Models\Tree" and
    /// "models/tree" both become "models/tree".
    /// </summary>
    private static string Key(string path) => path.Replace('\\', '/').ToLowerInvariant();

    /// <summary>
    /// The caller must hold the lock.
    /// </summary>
    private void Forget(Predicate<EngineObject?> which)
    {
        foreach ((Type, string) key in _loaded.Where(entry => which(entry.Value)).Select(static entry => entry.Key).ToArray())
        {
            _loaded.Remove(key);
        }
    }

    private EngineObject? Read(Type kind, string path)
    {
        if (!_readers.TryGetValue(kind, out List<(string Extension, AssetReader Read)>? readers))
        {
            throw new InvalidOperationException($"Nothing reads assets of the kind {kind.Name}.");
        }
        // A missing file leads on to the next extension, but a broken one ends the search with
        // null, even if a later extension would fit.
        foreach ((string extension, AssetReader read) in readers)
        {
            string name = path.Replace('\\', '/') + extension;
            if (Bytes(kind, path, name) is not { } bytes)
            {
                continue;
            }
            try
            {
                return read(path, bytes);
            }
            catch (Exception error) when (error is not OutOfMemoryException)
            {
                EngineLog.Error($"The file {name} is broken and left out: {error.Message}");
                return null;
            }
        }
        return null;
    }

    /// <summary>
    /// Packages come before folders, so a mounted file hides one on disk. Entries are unpacked
    /// under the lock because a ZipArchive can't be read by several threads at once; files on disk
    /// are read after it is released.
    /// </summary>
    private byte[]? Bytes(Type kind, string path, string name)
    {
        string? file;
        lock (_lock)
        {
            foreach (Package package in _packages)
            {
                if (package.Entries.TryGetValue(name, out ZipArchiveEntry? entry))
                {
                    package.Loaded.Add((kind, Key(path)));
                    using Stream stream = entry.Open();
                    using var copy = new MemoryStream();
                    stream.CopyTo(copy);
                    return copy.ToArray();
                }
            }
            if (!_files.TryGetValue(name, out file))
            {
                return null;
            }
        }
        try
        {
            return File.ReadAllBytes(file);
        }
        catch (IOException error)
        {
            EngineLog.Error($"The file {name} can't be read: {error.Message}");
            return null;
        }
    }

    private sealed class Package(string name, ZipArchive archive)
    {
        public string Name { get; } = name;
        public ZipArchive Archive { get; } = archive;
        public HashSet<(Type, string)> Loaded { get; } = [];

        /// <summary>
        /// Names that differ only in letter case count as one, and the first entry wins; without
        /// the grouping, such a pair would make ToDictionary throw.
        /// </summary>
        public Dictionary<string, ZipArchiveEntry> Entries { get; } = archive.Entries
            .GroupBy(static entry => entry.FullName, StringComparer.OrdinalIgnoreCase)
            .ToDictionary(static same => same.Key, static same => same.First(), StringComparer.OrdinalIgnoreCase);
    }
}
