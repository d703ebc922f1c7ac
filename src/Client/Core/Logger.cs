using System.Runtime.CompilerServices;

namespace Tiv;

/// <summary>
/// The log of the game. Each line names its level and the place that wrote it. Tokens, passwords and
/// session numbers never belong here.
/// </summary>
internal static class Logger
{
    public static void Log(string text, [CallerFilePath] string path = "", [CallerLineNumber] int line = 0, [CallerMemberName] string member = "") => Write(LogLevel.Info, text, path, line, member);
    public static void Info(string text, [CallerFilePath] string path = "", [CallerLineNumber] int line = 0, [CallerMemberName] string member = "") => Write(LogLevel.Info, text, path, line, member);
    public static void Warning(string text, [CallerFilePath] string path = "", [CallerLineNumber] int line = 0, [CallerMemberName] string member = "") => Write(LogLevel.Warning, text, path, line, member);
    public static void Critical(string text, [CallerFilePath] string path = "", [CallerLineNumber] int line = 0, [CallerMemberName] string member = "") => Write(LogLevel.Error, text, path, line, member);
    public static void Error(string text, [CallerFilePath] string path = "", [CallerLineNumber] int line = 0, [CallerMemberName] string member = "") => Write(LogLevel.Error, text, path, line, member);
    public static void Exception(string text, [CallerFilePath] string path = "", [CallerLineNumber] int line = 0, [CallerMemberName] string member = "") => Write(LogLevel.Error, text, path, line, member);

    private static void Write(LogLevel level, string text, string path, int line, string member)
    {
        string said = $"{text} [at {Path.GetFileName(path)}:{line}-{member}()]";
        switch (level)
        {
            case LogLevel.Info: EngineLog.Info(said); break;
            case LogLevel.Warning: EngineLog.Warn(said); break;
            default: EngineLog.Error(said); break;
        }
    }
}
