/*
 * Checks asset loading, preferences, file writing and sound with small inputs made on the spot.
 * Store and Package supply a folder and a zip archive with short texts, which a reader turns into
 * Words objects. The files lie in a temporary folder that Dispose deletes.
 */
using System.IO.Compression;
using System.Text;

namespace Tiv.Engine;

public class AssetTests : TestWorld
{
    /// <summary>
    /// xUnit creates an object for each test, so no test sees the files of another.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("tiv-tests").FullName;

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(_folder, recursive: true);
        GC.SuppressFinalize(this);
    }

    /// <summary>
    /// The smallest asset that can be loaded. It derives from EngineObject so that unmounting can
    /// destroy it.
    /// </summary>
    private sealed class Words(string text) : EngineObject
    {
        public string Text { get; } = text;
    }

    private AssetStore Store()
    {
        Directory.CreateDirectory(Path.Combine(_folder, "UI"));
        File.WriteAllText(Path.Combine(_folder, "UI", "Title.txt"), "folder");
        File.WriteAllText(Path.Combine(_folder, "UI", "Bad.txt"), "");
        var store = new AssetStore(_folder);
        // The empty Bad.txt makes the reader throw, which stands for a broken file.
        store.AddReader<Words>([".txt"], static (_, bytes) =>
            bytes.Length > 0 ? new Words(Encoding.UTF8.GetString(bytes)) : throw new InvalidDataException("It is empty."));
        return store;
    }

    private static MemoryStream Package(string name, string text)
    {
        var stream = new MemoryStream();
        // The archive has to be closed before the stream is returned, because a zip file gets its
        // directory only then. leaveOpen keeps the stream usable afterwards.
        using (var archive = new ZipArchive(stream, ZipArchiveMode.Create, leaveOpen: true))
        {
            using Stream entry = archive.CreateEntry(name).Open();
            entry.Write(Encoding.UTF8.GetBytes(text));
        }
        return stream;
    }

    [Fact]
    public void PathsIgnoreCaseAbsentIsNullAndBrokenIsNamedOnce()
    {
        AssetStore store = Store();
        Assert.Equal("folder", store.Get<Words>("ui/title")!.Text);
        Assert.Same(store.Get<Words>("UI/Title"), store.Get<Words>("ui/TITLE"));
        Assert.Null(store.Get<Words>("ui/none"));
        Assert.Null(store.Get<Words>("ui/bad"));
        // The second request must again give null but add no second error, which Assert.Single
        // checks.
        Assert.Null(store.Get<Words>("ui/bad"));
        Assert.Contains("ui/bad.txt is broken", Assert.Single(Errors));
    }

    [Fact]
    public void PackagesComeAndGoWithWhatWasLoadedFromThem()
    {
        AssetStore store = Store();
        // Asked before the package is there, to show that a miss isn't remembered once it is
        // mounted.
        Assert.Null(store.Get<Words>("map/name"));
        store.Mount("town", Package("map/name.txt", "Lateferry"));
        Pending<Words> pending = store.Begin<Words>("Map/Name");
        SpinWait.SpinUntil(() => !pending.KeepWaiting);
        Words name = pending.Result!;
        Assert.Equal("Lateferry", name.Text);
        store.Unmount("town", destroyLoaded: true);
        // The variable still refers to the object, so Assert.Null would fail. The comparison
        // operator is what treats a destroyed object as null.
        Assert.True(name == null);
        Assert.Null(store.Get<Words>("map/name"));
    }

    [Fact]
    public void PreferencesSurviveARestartAndDamage()
    {
        string path = Path.Combine(_folder, "preferences.json");
        var first = new Preferences(path);
        first.Set("volume", 80);
        first.Set("name", "윤슬");
        first.Save();
        var second = new Preferences(path);
        // The name is a text, so asking for it as a number gives the default 5.
        Assert.Equal((80, "윤슬", 5), (second.Get("volume", 0), second.Get("name", ""), second.Get("name", 5)));
        foreach (string damage in (string[])["{ broken", "[ other"])
        {
            File.WriteAllText(path, damage);
            Assert.Equal(1, new Preferences(path).Get("volume", 1));
        }
        // Both damaged texts must survive, so the second may not overwrite the first. In ordinal
        // order "[" comes before "{".
        Assert.Equal(["[ other", "{ broken"],
            Directory.GetFiles(_folder, "*.damaged*").Select(File.ReadAllText).Order(StringComparer.Ordinal));
    }

    /// <summary>A backup program that used the file at the start made the game lose the guest account and all characters.</summary>
    [Fact]
    public void AGoodFileThatSomebodyElseHoldsIsWaitedFor()
    {
        string path = Path.Combine(_folder, "preferences.json");
        File.WriteAllText(path, """{"volume":80}""");
        FileStream backup = SafeFile.Hold(path);
        // Lets go of the file after 200 milliseconds, while the constructor below is waiting for
        // it.
        using var end = new Timer(_ => backup.Dispose(), null, 200, Timeout.Infinite);
        Assert.Equal(80, new Preferences(path).Get("volume", 0));
        Assert.Empty(Directory.GetFiles(_folder, "*.damaged*"));
    }

    [Fact]
    public void WhatTheDiskRefusesIsWrittenOnceItCanBe()
    {
        // A file stands where a folder is needed, so nothing can be written below it until it is
        // deleted.
        string place = Path.Combine(_folder, "full");
        File.WriteAllText(place, "");
        Assert.False(SafeFile.Write(Path.Combine(place, "world"), "old"u8));
        Assert.False(SafeFile.Write(Path.Combine(place, "world"), "new"u8));
        Assert.Equal(DiskTrouble.Refused, SafeFile.Trouble);
        File.Delete(place);
        // Writing a different file successfully also brings the refused one to disk, with its
        // newest content "new" and not "old".
        Assert.True(SafeFile.Write(Path.Combine(_folder, "options"), "x"u8));
        Assert.Equal(("new", DiskTrouble.None), (File.ReadAllText(Path.Combine(place, "world")), SafeFile.Trouble));
    }

    [Fact]
    public void SoundsEndInTheirTimeWithoutADevice()
    {
        byte[] wave = [.. "RIFF\0\0\0\0WAVEfmt "u8, 16, 0, 0, 0, 1, 0, 1, 0, 0x40, 0x1F, 0, 0,
            0x80, 0x3E, 0, 0, 2, 0, 16, 0, .. "data"u8, 0x40, 0x1F, 0, 0, .. new byte[8000]];
        SoundSource source = new Node("a").Add<SoundSource>();
        source.Sound = Sound.Read(wave);
        Assert.Equal(0.5f, source.Sound.Length);
        source.Play();
        // Half a second has to end after the 20th frame and by the 30th.
        Frames(20);
        Assert.True(source.Playing);
        Frames(10);
        Assert.False(source.Playing);
        Assert.Throws<InvalidDataException>(() => Sound.Read([1, 2, 3]));
    }
}
