using System.IO.Compression;

namespace Tiv.Engine;

/// <summary>Makes an asset of one kind from a file's bytes. May run outside the main thread.</summary>
public delegate EngineObject? AssetReader(string path, byte[] bytes);

/// <summary>
/// Loads by path without extension, from a folder and from mounted packages (zip archives, the last mounted first).
/// A broken file is named once and then counts as absent.
/// </summary>
public sealed class AssetStore : IAssets
{
    private readonly Dictionary<Type, List<(string Extension, AssetReader Read)>> _readers = [];
    private readonly Dictionary<string, string> _files = new(StringComparer.OrdinalIgnoreCase);
    private readonly List<Package> _packages = [];
    private readonly Dictionary<(Type, string), EngineObject?> _loaded = [];
    private readonly Dictionary<(Type, string), WeakReference<EngineObject>> _released = [];
    private readonly Lock _lock = new();

    public AssetStore(string? folder = null)
    {
        if (folder != null)
        {
            AddFolder(folder);
        }
        AddReader<BytesAsset>([".bytes", ""], static (_, bytes) => new BytesAsset(bytes));
    }

    /// <summary>Files of later folders hide those of earlier ones. A folder may be added again when there is more in it.</summary>
    public void AddFolder(string folder)
    {
        lock (_lock)
        {
            foreach (string file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories))
            {
                _files[Path.GetRelativePath(folder, file).Replace('\\', '/')] = file;
            }
            Forget(static asset => asset is null); // what was absent may be there now
        }
    }

    /// <summary>Teaches the store a kind of asset and the extensions of its files. Of several readers the first asked finds its file first.</summary>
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
            if (_loaded.TryGetValue(key, out EngineObject? known) && (known is null || known != null)) // absent, or still alive
            {
                return (T?)known;
            }
            if (_released.Remove(key, out WeakReference<EngineObject>? weak) && weak.TryGetTarget(out EngineObject? alive) && alive != null)
            {
                _loaded[key] = alive;
                return (T)alive;
            }
        }
        EngineObject? made = Read(typeof(T), path);
        lock (_lock)
        {
            if (_loaded.TryGetValue(key, out EngineObject? first) && first != null)
            {
                return (T)first; // somebody else was faster
            }
            _loaded[key] = made;
        }
        return (T?)made;
    }

    public Pending<T> Begin<T>(string path) where T : EngineObject
    {
        var pending = new Pending<T>();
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
                pending.Complete(result);
                Outside.EndWork();
            }
        });
        return pending;
    }

    public void Mount(string package, Stream content)
    {
        var archive = new ZipArchive(content, ZipArchiveMode.Read);
        lock (_lock)
        {
            _packages.RemoveAll(known => known.Name == package);
            _packages.Insert(0, new Package(package, archive));
            Forget(static asset => asset is null); // what was absent may be there now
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
            foreach ((Type, string) key in found.Loaded)
            {
                if (_loaded.Remove(key, out EngineObject? asset) && destroyLoaded)
                {
                    EngineObject.DestroyNow(asset);
                }
            }
            found.Archive.Dispose();
        }
    }

    /// <summary>From now on only those that somebody holds stay in memory.</summary>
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
            foreach ((Type, string) key in _released.Where(static entry => !entry.Value.TryGetTarget(out _)).Select(static entry => entry.Key).ToArray())
            {
                _released.Remove(key);
            }
        }
    }

    private static string Key(string path) => path.Replace('\\', '/').ToLowerInvariant();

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

        public Dictionary<string, ZipArchiveEntry> Entries { get; } = archive.Entries
            .GroupBy(static entry => entry.FullName, StringComparer.OrdinalIgnoreCase)
            .ToDictionary(static same => same.Key, static same => same.First(), StringComparer.OrdinalIgnoreCase);
    }
}
