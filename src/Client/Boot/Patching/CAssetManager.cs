using System.Collections;

namespace Tiv;

/// <summary>
/// The packages of assets that come from the patch server. Each belongs to a node, whose manifest tells what it must
/// contain. An open package hides files of the same name that came with the program.
/// </summary>
[Lasts(Life.Program)]
internal static partial class CAssetManager
{
    internal const string _ASSETBUNDLE_EXT_ = ".pack";
    private const string FirstLoadBundle = "uitexture" + _ASSETBUNDLE_EXT_;
    private const string ExceptBundle = "ui" + _ASSETBUNDLE_EXT_;

    private static readonly Dictionary<string, CAssetBundleNode> s_dicAssetBundleNode = new(StringComparer.Ordinal);

    /// <summary>Address of the folder that all packages lie in.</summary>
    public static string BaseUURL { get; private set; } = "";

    /// <summary>Why the last package that was asked for isn't there; empty when it is.</summary>
    public static string Error { get; private set; } = "";

    /// <summary>Pictures of the interface come before everything else.</summary>
    public static bool IsFirstLoadBundle(string _BundleName) => _BundleName == FirstLoadBundle;

    /// <summary>The windows themselves always come with the program.</summary>
    public static bool IsExceptBundle(string _BundleName) => _BundleName == ExceptBundle;

    public static bool IsLoadedAssetBundle(string _BundleName) => FindAssetBundleNode(_BundleName)?.IsLoadedAssetBundle(_BundleName.ToLowerInvariant()) == true;

    /// <summary>The version that the service wants isn't on this disk yet.</summary>
    public static bool IsDownloadAssetBundle(string _BundleName) => FindAssetBundleNode(_BundleName)?.IsDownloadAssetBundle(_BundleName.ToLowerInvariant()) == true;

    /// <summary>Fetches the package if need be and opens it; <see cref="Error"/> tells how it went. Names that are not in the catalogue are passed over.</summary>
    public static IEnumerator DownloadAssetBundle(string _BundleName, bool bProgress, bool bOpen = true)
    {
        string name = _BundleName.ToLowerInvariant();
        if (FindAssetBundleNode(name) is { } node && !node.IsLoadedAssetBundle(name))
        {
            yield return node.DownloadAssetBundle(name, s_dicCBundleInfo[name].m_BundleSize, bProgress ? ProgressIncreaseAddValue : null, bOpen);
            Error = node.Error;
        }
    }

    public static void UnloadAssetBundle(string _BundleName, bool unloadAllLoadedObjects) =>
        FindAssetBundleNode(_BundleName)?.UnloadAssetBundle(_BundleName.ToLowerInvariant(), unloadAllLoadedObjects);

    private static CAssetBundleNode? FindAssetBundleNode(string name) =>
        s_dicCBundleInfo.TryGetValue(name.ToLowerInvariant(), out CBundleInfo? info) ? s_dicAssetBundleNode.GetValueOrDefault(info.m_BundleNodeName) : null;
}
