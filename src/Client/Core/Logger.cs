/*
 * Writes coloured log lines to the engine's log. The level methods pass their text to Message,
 * which adds the marks, the tag and the place of the call, and then choose the engine's level. The
 * compiler fills in path, line and member at the call site, so callers give only text and tag.
 * Exception skips Message and hands the exception itself to the engine.
 */
using System.Runtime.CompilerServices;

namespace Tiv;

/// <summary>The log of the game. Never log tokens, passwords or session numbers.</summary>
internal static class Logger
{
    /// <summary>
    /// Everything up to the end of this folder is cut from a caller's path; it matches only paths
    /// written with backslashes.
    /// </summary>
    private const string REMOVE_CALLER_PATH = @"Assets\_Scripts\";

    public enum Type
    {
        Log, Info, Warning, Critical, Error, Exception, Assert,
    }

    /// <param name="tag">A value of <see cref="LogTag"/>.</param>
    public static void Log(string msg, string tag = "", [CallerFilePath] string fp = "",
        [CallerLineNumber] int ln = 0, [CallerMemberName] string mn = "") =>
        EngineLog.Info(Message(Type.Log, msg, tag, fp, ln, mn));

    public static void Info(string msg, string tag = "", [CallerFilePath] string fp = "",
        [CallerLineNumber] int ln = 0, [CallerMemberName] string mn = "") =>
        EngineLog.Info(Message(Type.Info, msg, tag, fp, ln, mn));

    public static void Warning(string msg, string tag = "", [CallerFilePath] string fp = "",
        [CallerLineNumber] int ln = 0, [CallerMemberName] string mn = "") =>
        EngineLog.Warn(Message(Type.Warning, msg, tag, fp, ln, mn));

    /// <summary>
    /// Goes out at the engine's warning level, so only the colour tells it from Warning.
    /// </summary>
    public static void Critical(string msg, string tag = "", [CallerFilePath] string fp = "",
        [CallerLineNumber] int ln = 0, [CallerMemberName] string mn = "") =>
        EngineLog.Warn(Message(Type.Critical, msg, tag, fp, ln, mn));

    public static void Error(string msg, string tag = "", [CallerFilePath] string fp = "",
        [CallerLineNumber] int ln = 0, [CallerMemberName] string mn = "") =>
        EngineLog.Error(Message(Type.Error, msg, tag, fp, ln, mn));

    /// <param name="context">The object in which the exception happened.</param>
    public static void Exception(Exception exception, object? context = null) =>
        EngineLog.Error(context?.ToString() ?? "Exception", exception);

    internal static string Message(Type type, string msg, string tag, string fp, int ln, string mn)
    {
        (string open, string close) = Marks(type);
        string line = open + msg + close;
        if (tag.Length > 0)
        {
            line += $" <color=#ffffff>{tag}</color>";
        }
        // An empty path means the place is unknown, so none is added.
        if (fp.Length == 0)
        {
            return line;
        }
        int start = fp.IndexOf(REMOVE_CALLER_PATH, StringComparison.Ordinal);
        return $"{line}[at {(start < 0 ? fp : fp[(start + REMOVE_CALLER_PATH.Length)..])}:{ln}-{mn}()]";
    }

    private static (string Open, string Close) Marks(Type type) => type switch
    {
        Type.Log => ("<color=#c7efff>", "</color>"),
        Type.Info => ("<color=#38db38>", "</color>"),
        Type.Warning => ("<color=#ffcc00>", "</color>"),
        Type.Critical => ("<color=#ff7700>", "</color>"),
        Type.Error => ("<color=#ff0000><b>", "</b></color>"),
        Type.Exception => ("<color=#9400d3><b>", "</b></color>"),
        _ => ("<color=#00cccf>", "</color>"),
    };
}
