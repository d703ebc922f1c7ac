using System.Collections;

namespace Tiv;

/// <summary>Packages of game files from the patch server, grouped in nodes. A file in an open package replaces the one that came with the program.</summary>
[Lasts(Life.Program)]
internal static partial class CAssetManager
{
    internal const string _ASSETBUNDLE_EXT_ = ".pack";
    private const string FirstLoadBundle = "uitexture" + _ASSETBUNDLE_EXT_;
    private const string ExceptBundle = "ui" + _ASSETBUNDLE_EXT_;

    private static readonly Dictionary<string, CAssetBundleNode> s_dicAssetBundleNode = new(StringComparer.Ordinal);

    /// <summary>Address of the folder with all packages.</summary>
    public static string BaseUURL { get; private set; } = "";

    /// <summary>Why the last package couldn't be had; empty if it could.</summary>
    public static string Error { get; private set; } = "";

    /// <summary>The package with the interface's pictures, which is loaded before all others.</summary>
    public static bool IsFirstLoadBundle(string _BundleName) => _BundleName == FirstLoadBundle;

    /// <summary>The package with the windows. It is never downloaded, as they come with the program.</summary>
    public static bool IsExceptBundle(string _BundleName) => _BundleName == ExceptBundle;

    public static bool IsLoadedAssetBundle(string _BundleName) =>
        FindAssetBundleNode(_BundleName)?.IsLoadedAssetBundle(_BundleName.ToLowerInvariant()) == true;

    /// <summary>True if the present version of the package still has to be downloaded.</summary>
    public static bool IsDownloadAssetBundle(string _BundleName) =>
        FindAssetBundleNode(_BundleName)?.IsDownloadAssetBundle(_BundleName.ToLowerInvariant()) == true;

    /// <summary>Downloads the package if needed and opens it; <see cref="Error"/> has the result. Packages that aren't in the list are skipped.</summary>
    public static IEnumerator DownloadAssetBundle(string _BundleName, bool bProgress, bool bOpen = true)
    {
        string name = _BundleName.ToLowerInvariant();
        if (FindAssetBundleNode(name) is { } node && !node.IsLoadedAssetBundle(name))
        {
            yield return node.DownloadAssetBundle(name, s_dicCBundleInfo[name].m_BundleSize,
                bProgress ? ProgressIncreaseAddValue : null, bOpen);
            Error = node.Error;
        }
    }

    public static void UnloadAssetBundle(string _BundleName, bool unloadAllLoadedObjects) =>
        FindAssetBundleNode(_BundleName)?.UnloadAssetBundle(_BundleName.ToLowerInvariant(), unloadAllLoadedObjects);

    private static CAssetBundleNode? FindAssetBundleNode(string name) =>
        s_dicCBundleInfo.TryGetValue(name.ToLowerInvariant(), out CBundleInfo? info)
            ? s_dicAssetBundleNode.GetValueOrDefault(info.m_BundleNodeName) : null;
}
