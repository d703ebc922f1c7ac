/*
 * Looks after the packages of one manifest: which are known, which are on the disk in the right
 * version, and which are open. DownloadAssetManifast must run first, since without a manifest no
 * package can be found. DownloadAssetBundle then checks or fetches a package through PackageFile
 * and, if asked, mounts it in Scenes.Assets. Both are coroutines and return nothing, so the caller
 * reads Error once they have ended; empty means success.
 */
using System.Collections;
using System.Text.Json;

namespace Tiv;

/// <summary>A group of packages, and the manifest with their checksums.</summary>
internal sealed class CAssetBundleNode(string manifestName)
{
    private readonly HashSet<string> m_LoadedAssetBundles = new(StringComparer.Ordinal);
    /// <summary>
    /// Maps a package's name without its extension to its SHA-256 checksum in lower-case hex:
    /// "map.pack" is looked up as "map".
    /// </summary>
    private Dictionary<string, string> m_AssetBundleManifest = [];

    public string Error { get; private set; } = "";

    public bool IsLoadedAssetBundle(string name) => m_LoadedAssetBundles.Contains(name);
    /// <summary>
    /// Also true if the manifest has no valid checksum for the name; the download then ends with an
    /// error. A new checksum gives another file path, so an outdated package counts as missing.
    /// </summary>
    public bool IsDownloadAssetBundle(string name) => File(name) is not { Exists: true };

    /// <summary>Reads the manifest anew each time, as packages published meanwhile have other checksums.</summary>
    public IEnumerator DownloadAssetManifast()
    {
        Task<byte[]?> request = Web.Get(PathHelper.UrlCombine(CAssetManager.BaseUURL, manifestName));
        yield return Wait.For(request);
        // A failed request and an unreadable file both give an empty manifest, which the next line
        // reports as an error.
        m_AssetBundleManifest = request.Result is { } file ? Read(file) : [];
        Error = m_AssetBundleManifest.Count == 0 ? $"The manifest {manifestName} can't be had." : "";
    }

    public IEnumerator DownloadAssetBundle(string name, long size, Action<long>? progress, bool open)
    {
        Error = "";
        if (File(name) is not { } file)
        {
            Error = $"The manifest {manifestName} doesn't know {name}.";
            yield break;
        }
        // A file that is already here is still hashed before use. If it turns out damaged, it is
        // deleted and this call fails; only the next attempt downloads it.
        Task<string> work = file.Exists ? file.Check() : file.Fetch(PathHelper.UrlCombine(CAssetManager.BaseUURL, name), size);
        // The work runs on other threads, while progress is reported from this coroutine, once per
        // step.
        while (!work.IsCompleted)
        {
            progress?.Invoke(file.Received);
            yield return null;
        }
        // The work may end between two steps, so the last count is reported once more.
        progress?.Invoke(file.Received);
        Error = work.Result;
        if (Error.Length == 0 && open)
        {
            Open(name, file);
        }
    }

    public void UnloadAssetBundle(string name, bool unloadAllLoadedObjects)
    {
        // Only packages that this node has mounted are unmounted; a second call does nothing.
        if (m_LoadedAssetBundles.Remove(name))
        {
            Scenes.Assets!.Unmount(name, unloadAllLoadedObjects);
        }
    }

    private static Dictionary<string, string> Read(byte[] file)
    {
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, string>>(file) ?? [];
        }
        catch (JsonException)
        {
            return [];
        }
    }

    private void Open(string name, PackageFile file)
    {
        try
        {
            Scenes.Assets!.Mount(name, System.IO.File.OpenRead(file.Path));
            // Added only after the mount succeeded, so a package that failed to open can be tried
            // again.
            m_LoadedAssetBundles.Add(name);
        }
        catch (Exception error) when (error is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Error = $"{name} can't be opened: {error.Message}";
        }
    }

    /// <summary>Null if the manifest has no valid checksum: the download couldn't be checked then.</summary>
    private PackageFile? File(string name) =>
        m_AssetBundleManifest.TryGetValue(name.Replace(CAssetManager._ASSETBUNDLE_EXT_, "", StringComparison.Ordinal), out string? digest)
        && PackageFile.IsDigest(digest)
            ? new PackageFile(name, digest) : null;
}
