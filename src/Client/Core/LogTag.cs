namespace Tiv;

/// <summary>Marks of log lines.</summary>
internal static class LogTag
{
    public const string Firebase = "#Firebase";
    public const string Auth = "#Auth";
    public const string Net = "#Net";
}
