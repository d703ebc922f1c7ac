namespace Tiv.Engine;

public enum LogLevel
{
    Info,
    Warning,
    Error,
}

/// <summary>Logs errors after which the program can go on.</summary>
public static class EngineLog
{
    /// <summary>If set, it receives the lines in place of the console.</summary>
    public static Action<LogLevel, string>? Sink { get; set; }

    public static void Info(string text) => Write(LogLevel.Info, text);
    public static void Warn(string text) => Write(LogLevel.Warning, text);

    public static void Error(string text, Exception? error = null) =>
        Write(LogLevel.Error, error == null ? text : $"{text}: {error}");

    private static void Write(LogLevel level, string text)
    {
        if (Sink != null)
        {
            Sink(level, text);
        }
        else
        {
            text = RichText.Parse(text, default, []); // a console can't show text styles, so their marks are removed
            Console.Error.WriteLine(level == LogLevel.Info ? text : $"{level}: {text}");
        }
    }
}
