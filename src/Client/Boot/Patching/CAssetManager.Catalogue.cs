using System.Collections;
using System.Globalization;
using System.Text;
using System.Text.Json;

namespace Tiv;

/// <summary>The list of packages that the patch server offers.</summary>
internal static partial class CAssetManager
{
    private const string _BUNDLEINFO_FILENAME_ = "BundleInfo.dat";
    private const string _ASSETBUNDLESVERSION_ = "AssetBundlesVersion.txt";

    private static Dictionary<string, CBundleInfo> s_dicCBundleInfo = [];

    /// <summary>The version of all packages together; 0 until it is known.</summary>
    public static int ResourceVersion { get; set; }

    /// <summary>Asks the patch server for its present version. Without an answer the known one is kept.</summary>
    public static IEnumerator LoadBundleVerion()
    {
        Task<byte[]?> request = Web.Get(PathHelper.UrlCombine(BaseUURL, _ASSETBUNDLESVERSION_));
        yield return Wait.For(request);
        if (request.Result is { Length: > 0 } text)
        {
            ResourceVersion =
                int.TryParse(Encoding.UTF8.GetString(text), NumberStyles.Integer, CultureInfo.InvariantCulture, out int version)
                ? version : 0;
        }
    }

    private static IEnumerator LoadBundleInfo()
    {
        Task<byte[]?> request = Web.Get(PathHelper.UrlCombine(BaseUURL, _BUNDLEINFO_FILENAME_));
        yield return Wait.For(request);
        if (request.Result is not { } file || ReadCatalogue(file) is not { } catalogue)
        {
            Error = "The list of packages can't be had.";
            yield break;
        }
        s_dicCBundleInfo = catalogue;
        foreach (CBundleInfo info in catalogue.Values)
        {
            s_dicAssetBundleNode.TryAdd(info.m_BundleNodeName, new CAssetBundleNode(info.m_BundleNodeName));
        }
        yield return LoadBundleVerion();
    }

    /// <summary>Reads the list, in its order. The names become file names on this computer, so entries with unsafe ones are left out.</summary>
    private static Dictionary<string, CBundleInfo>? ReadCatalogue(byte[] file)
    {
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, CBundleInfo>>(file)?
                .Where(static entry =>
                    !IsExceptBundle(entry.Key) && IsPackageName(entry.Key)
                    && entry.Value is { m_BundleSize: > 0 } info && PathHelper.IsPlainFileName(info.m_BundleNodeName))
                .ToDictionary(StringComparer.Ordinal);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    private static bool IsPackageName(string name) =>
        name.Length <= 100 && PathHelper.IsPlainFileName(name)
        && name.EndsWith(_ASSETBUNDLE_EXT_, StringComparison.Ordinal)
        && name.All(static letter => char.IsAsciiLetterLower(letter) || char.IsAsciiDigit(letter) || letter is '_' or '-' or '.');

    /// <summary>One package in the server's list.</summary>
    /// <param name="m_BundleNodeName">The manifest that has its checksum.</param>
    /// <param name="m_MustLoad">True if the package is opened at the start; others are only downloaded and opened when needed.</param>
    internal sealed record CBundleInfo(string m_BundleNodeName, long m_BundleSize, bool m_MustLoad);
}
