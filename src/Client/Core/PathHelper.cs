namespace Tiv;

/// <summary>Where local files lie, and how paths and addresses are joined.</summary>
[Lasts(Life.Program)]
internal static class PathHelper
{
    /// <summary>The lasting folder of this user; tests and other instances name their own.</summary>
    public static string DataFolder
    {
        get => field ??= Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Tiv");
        set;
    } = null!;

    /// <summary>A file of the options, caches and downloads.</summary>
    public static string CachPath(string file) => GetPathCombine(DataFolder, file);

    public static bool IsExist(string path) => File.Exists(path) || Directory.Exists(path);

    public static string GetPathCombine(string path, string file) => Path.Combine(Slashes(path), Slashes(file)).Replace('\\', '/');

    /// <summary>Exactly one slash between the two.</summary>
    public static string UrlCombine(string url1, string url2) => Slashes($"{url1.TrimEnd('/')}/{url2.TrimStart('/')}");

    public static string GetFileExceptPath(string path)
    {
        path = Slashes(path);
        return path[(path.LastIndexOf('/') + 1)..];
    }

    /// <summary>A name from outside that stays in its folder: no path, no way up, no device.</summary>
    public static bool IsPlainFileName(string name) =>
        name.Length is > 0 and < 200 && name is not ("." or "..") && name.IndexOfAny(['/', '\\', ':', '\0']) < 0 &&
        name.IndexOfAny(Path.GetInvalidFileNameChars()) < 0;

    private static string Slashes(string path) => path.Replace('\\', '/');
}
