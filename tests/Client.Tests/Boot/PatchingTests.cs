/*
 * Tests fetching packages over HTTP, from one file that is resumed or refused up to the complete
 * download that fills the asset store. A real web server hands out the folder _served and reports
 * its requests, of which _asked keeps the latest. Serve puts a file there and returns the
 * PackageFile that expects exactly this content. Tests then place other bytes at the target, or
 * beside it as ".part", and watch what Fetch and Check make of them.
 */
using System.Security.Cryptography;
using Tiv.Content;
using Tiv.LocalWorld.Web;

namespace Tiv;

/// <summary>Downloads packages from a patch server on this computer.</summary>
public sealed class PatchingTests : IAsyncDisposable
{
    private readonly string _served = Directory.CreateTempSubdirectory("tiv-served").FullName;
    private readonly WebServer _server;
    /// <summary>
    /// Stays null as long as the server has reported nothing, which is how a test sees that no
    /// request was made.
    /// </summary>
    private string? _asked;

    /// <summary>
    /// Port 0 lets the system choose a free port, so the tests have to take the URL from
    /// _server.Address.
    /// </summary>
    public PatchingTests() =>
        _server = new WebServer(new WebOptions { Port = 0, SignInPrefix = "", WorldListPrefix = "", PackageFolder = _served },
            new SignIns(), line => _asked = line);

    public async ValueTask DisposeAsync()
    {
        // The server has to stop first, since it may still be using files in the folder that is
        // deleted next.
        await _server.DisposeAsync();
        Directory.Delete(_served, recursive: true);
    }

    [Theory]
    [InlineData(0, "GET /sound.pack 200")]
    [InlineData(100_000, "GET /sound.pack 206")] // only the rest is requested
    [InlineData(300_000, null)]
    [InlineData(400_000, "GET /sound.pack 200")] // the existing file belongs to something else
    public async Task ADownloadGoesOnWhereItEnded(int there, string? asked)
    {
        byte[] content = new byte[300_000];
        new Random(1).NextBytes(content);
        PackageFile file = Serve("sound.pack", content);
        Directory.CreateDirectory(Path.GetDirectoryName(file.Path)!);
        // The partial file holds the first bytes of the real content, filled up with zeros beyond
        // its end. For 400,000 that is the whole content and 100,000 zeros, too long to be
        // continued, so the file is requested from the start.
        File.WriteAllBytes(file.Path + ".part", [.. content.Take(there), .. new byte[Math.Max(0, there - content.Length)]]);
        Assert.Equal("", await file.Fetch(_server.Address + "sound.pack", content.Length));
        Assert.True(File.ReadAllBytes(file.Path).AsSpan().SequenceEqual(content));
        Assert.Equal(asked, _asked);
    }

    [Fact]
    public async Task WhatIsDamagedIsRefusedAndFetchedWhole()
    {
        byte[] content = [.. Enumerable.Range(0, 5000).Select(static n => (byte)n)];
        PackageFile file = Serve("table.pack", content);
        Directory.CreateDirectory(Path.GetDirectoryName(file.Path)!);
        File.WriteAllBytes(file.Path + ".part", new byte[2000]); // the beginning of another version
        // The 2,000 zeros stay at the front when the download is continued, so the finished file
        // doesn't match its hash. The next Fetch succeeds only because the bad part isn't used
        // again.
        Assert.Contains("damaged", await file.Fetch(_server.Address + "table.pack", content.Length), StringComparison.Ordinal);
        Assert.False(file.Exists);
        Assert.Equal("", await file.Fetch(_server.Address + "table.pack", content.Length));

        // The length is right here, so only the content can give the damage away.
        File.WriteAllBytes(file.Path, new byte[5000]); // a damaged file
        Assert.Contains("damaged", await file.Check(), StringComparison.Ordinal);
        Assert.False(file.Exists);
        // The last argument limits the size: 5,000 bytes are refused where 100 are expected.
        Assert.Contains("larger", await file.Fetch(_server.Address + "table.pack", 100), StringComparison.Ordinal);
        Assert.NotEqual("", await file.Fetch(_server.Address + "nowhere.pack", 100));
    }

    [Fact]
    public void AllPackagesAreFetchedOpenedAndKept()
    {
        string finished = Directory.CreateDirectory(Path.Combine(PathHelper.DataFolder, "finished")).FullName;
        foreach (string name in (string[])["Table/Names", "UITexture/Reeds", "UI/Hidden"])
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(finished, name))!);
            // Each file contains its own name, so the bytes read at the end show which file they
            // came from.
            File.WriteAllText(Path.Combine(finished, name), name);
        }
        PackageBuilder.Write(_served, [finished], version: 12);
        ProjectSetting.ServerSetting(new ProjectSettingData
        {
            AssetBundleType = ProjectSetting.EAssetBundleType.Download, DownloadUrl = _server.Address,
        });
        // Begins with a new store, so what Get finds below has come from the downloaded packages.
        Scenes.Assets = new AssetStore();
        CGameManager.CreateInstance();
        CGameManager.s_Instance.StartRoutine(CAssetManager.BundleDownload());
        // The routine moves on only when the loop steps. An error ends the waiting too, and the
        // check below then shows its text.
        while (!CAssetManager.BundleDownloadEnd && CAssetManager.Error.Length == 0)
        {
            FreshStateAttribute.Loop.Step(0.001f);
        }
        Assert.Equal((true, "", 12), (CAssetManager.BundleDownloadEnd, CAssetManager.Error, CAssetManager.ResourceVersion));
        Assert.Equal("Table/Names"u8, Scenes.Assets.Get<BytesAsset>("Table/Names")!.Bytes.Span);
        Assert.NotNull(Scenes.Assets.Get<BytesAsset>("UITexture/Reeds"));
        Assert.Null(Scenes.Assets.Get<BytesAsset>("UI/Hidden")); // windows are only loaded from the program itself
        Assert.False(CAssetManager.IsDownloadAssetBundle("Table.pack"));
        CAssetManager.UnloadAssetBundle("Table.pack", unloadAllLoadedObjects: true);
        Assert.Null(Scenes.Assets.Get<BytesAsset>("Table/Names"));
        CAssetManager.UnloadAssetBundle("uitexture.pack", unloadAllLoadedObjects: true); // closes the package's file
    }

    private PackageFile Serve(string name, byte[] content)
    {
        File.WriteAllBytes(Path.Combine(_served, name), content);
        // The hash is taken from the real content, so whatever else lies on the disk later fails
        // against it.
        return new PackageFile(name, Convert.ToHexStringLower(SHA256.HashData(content)));
    }
}
