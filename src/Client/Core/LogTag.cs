namespace Tiv;

/// <summary>Tags of log lines, to filter them by.</summary>
internal static class LogTag
{
    public const string Firebase = "#Firebase";
    public const string Auth = "#Auth";
    public const string Net = "#Net";
}
