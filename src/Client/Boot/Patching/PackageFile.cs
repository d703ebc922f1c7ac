using System.Security.Cryptography;

namespace Tiv;

/// <summary>
/// One version of a package on this computer. The download goes to a ".part" file, where the next attempt continues, and gets its
/// final name once it is complete.
/// </summary>
internal sealed class PackageFile(string name, string digest)
{
    private long _received;

    public string Path { get; } = PathHelper.GetPathCombine(Folder, $"{name}.{digest}");
    public bool Exists => File.Exists(Path);

    /// <summary>Bytes downloaded so far; may be read from another thread.</summary>
    public long Received => Interlocked.Read(ref _received);

    private static string Folder => PathHelper.CachPath("packages");

    public static bool IsDigest(string text) => text.Length == SHA256.HashSizeInBytes * 2 && text.All(char.IsAsciiHexDigitLower);

    /// <summary>Checks the file. Returns the fault, or an empty text. A damaged file is deleted, to be downloaded again.</summary>
    public Task<string> Check() => Guarded(async () =>
    {
        if (!await IsWhole(Path).ConfigureAwait(false))
        {
            File.Delete(Path);
            throw new InvalidDataException("it has been damaged");
        }
    });

    /// <summary>Downloads the file. Returns what went wrong, or an empty text.</summary>
    public Task<string> Fetch(string address, long size) => Guarded(async () =>
    {
        string part = Path + ".part";
        Directory.CreateDirectory(Folder);
        await Web.Fetch(address, part, size, count => Interlocked.Exchange(ref _received, count)).ConfigureAwait(false);
        if (!await IsWhole(part).ConfigureAwait(false))
        {
            File.Delete(part);
            throw new InvalidDataException("it arrived damaged");
        }
        File.Move(part, Path, overwrite: true);
        foreach (string old in Directory.GetFiles(Folder, name + ".*")
            .Where(file => System.IO.Path.GetFileName(file) != System.IO.Path.GetFileName(Path)))
        {
            File.Delete(old);
        }
    });

    private async Task<string> Guarded(Func<Task> work)
    {
        try
        {
            await Task.Run(work).ConfigureAwait(false);
            return "";
        }
        catch (Exception error)
            when (error is HttpRequestException or IOException or OperationCanceledException
                or UnauthorizedAccessException or InvalidDataException)
        {
            return $"{name} isn't there: {error.Message}";
        }
    }

    private async Task<bool> IsWhole(string path)
    {
        using FileStream file = File.OpenRead(path);
        return Convert.ToHexStringLower(await SHA256.HashDataAsync(file).ConfigureAwait(false)) == digest;
    }
}
