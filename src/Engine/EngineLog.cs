namespace Tiv.Engine;

public enum LogLevel
{
    Info,
    Warning,
    Error,
}

/// <summary>Where the layer says what went wrong while the rest goes on.</summary>
public static class EngineLog
{
    /// <summary>Takes the lines instead of the console.</summary>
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
            text = RichText.Parse(text, default, []); // a terminal shows no marks
            Console.Error.WriteLine(level == LogLevel.Info ? text : $"{level}: {text}");
        }
    }
}
