namespace Tiv;

/// <summary>The folder for local files, and how to join paths and addresses.</summary>
[Lasts(Life.Program)]
internal static class PathHelper
{
    /// <summary>The folder for the user's saved files. Tests and further instances of the game set another.</summary>
    public static string DataFolder
    {
        get => field ??= Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Tiv");
        set;
    } = null!;

    /// <summary>Path of a saved file, such as options, caches and downloads.</summary>
    public static string CachPath(string file) => GetPathCombine(DataFolder, file);

    public static bool IsExist(string path) => File.Exists(path) || Directory.Exists(path);

    public static string GetPathCombine(string path, string file) => Path.Combine(Slashes(path), Slashes(file)).Replace('\\', '/');

    /// <summary>Joins two parts of an address with exactly one slash.</summary>
    public static string UrlCombine(string url1, string url2) => Slashes($"{url1.TrimEnd('/')}/{url2.TrimStart('/')}");

    public static string GetFileExceptPath(string path)
    {
        path = Slashes(path);
        return path[(path.LastIndexOf('/') + 1)..];
    }

    /// <summary>True if a name from outside can safely be used as a file name: it has no path and can't leave its folder.</summary>
    public static bool IsPlainFileName(string name) =>
        name.Length is > 0 and < 200 && name is not ("." or "..") && name.IndexOfAny(['/', '\\', ':', '\0']) < 0 &&
        name.IndexOfAny(Path.GetInvalidFileNameChars()) < 0;

    private static string Slashes(string path) => path.Replace('\\', '/');
}
