namespace Tiv;

/// <summary>Rules that depend on the day.</summary>
internal static class DayRules
{
    /// <summary>How often a player may report others each day; higher levels more often.</summary>
    public static int ReportsEachDay(int level) => level switch { <= 60 => 1, <= 70 => 2, <= 80 => 3, _ => 4 };

    /// <param name="days">The open days as bits: 1 is Monday, 2 Tuesday … 64 Sunday.</param>
    public static bool IsOpenDay(int days, long time) => (days >> (((int)GameTimer.ServerTimeToDateTime(time).DayOfWeek + 6) % 7) & 1) != 0;
}
