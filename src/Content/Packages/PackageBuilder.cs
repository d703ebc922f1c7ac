/*
 * Zips every direct subfolder of the finished folders into a package, then writes three index
 * files beside the packages: SHA-256 digests by folder name, bundle entries by file name, and the
 * version as plain text. Write drives the work and calls Pack for one folder at a time; it reads a
 * package back only after Pack has closed it. Sorted names and a constant entry date keep the
 * result repeatable.
 */
using System.Globalization;
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text.Json;

namespace Tiv.Content;

/// <summary>Packs finished content as a patch server offers it: one package for each folder, a manifest and a catalogue.</summary>
internal static class PackageBuilder
{
    private const string Manifest = "bothways";
    // a fixed date, so that the same content always gives the same package
    private static readonly DateTimeOffset s_always = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    /// <returns>The folder to which everything was written.</returns>
    public static string Write(string output, IEnumerable<string> finished, int version = 1)
    {
        Directory.CreateDirectory(output);
        var digests = new SortedDictionary<string, string>(StringComparer.Ordinal);
        var catalogue = new SortedDictionary<string, CAssetManager.CBundleInfo>(StringComparer.Ordinal);
        foreach (string folder in finished.SelectMany(Directory.GetDirectories))
        {
            // Names have to be unique across all finished folders once in lower case: a second
            // "ui" would overwrite the first package, and then Add throws.
            string name = Path.GetFileName(folder).ToLowerInvariant();
            string package = Path.Combine(output, name + CAssetManager._ASSETBUNDLE_EXT_);
            Pack(folder, package);
            using FileStream file = File.OpenRead(package);
            digests.Add(name, Convert.ToHexStringLower(SHA256.HashData(file)));
            catalogue.Add(Path.GetFileName(package), new CAssetManager.CBundleInfo(Manifest, file.Length, m_MustLoad: true));
        }
        File.WriteAllBytes(Path.Combine(output, Manifest), JsonSerializer.SerializeToUtf8Bytes(digests));
        File.WriteAllBytes(Path.Combine(output, "BundleInfo.dat"), JsonSerializer.SerializeToUtf8Bytes(catalogue));
        File.WriteAllText(Path.Combine(output, "AssetBundlesVersion.txt"), version.ToString(CultureInfo.InvariantCulture));
        return output;
    }

    private static void Pack(string folder, string package)
    {
        using FileStream file = File.Create(package);
        using var archive = new ZipArchive(file, ZipArchiveMode.Create);
        foreach (string source in Directory.GetFiles(folder, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            // Taken relative to the parent, so the folder's own name stays in front: "ui/a.png",
            // not "a.png".
            string name = Path.GetRelativePath(Path.GetDirectoryName(folder)!, source).Replace('\\', '/');
            ZipArchiveEntry entry = archive.CreateEntry(name, CompressionLevel.Fastest);
            // Has to come before Open, because an entry being created refuses a new date once it
            // was opened.
            entry.LastWriteTime = s_always;
            using Stream content = entry.Open();
            using FileStream bytes = File.OpenRead(source);
            bytes.CopyTo(content);
        }
    }
}
