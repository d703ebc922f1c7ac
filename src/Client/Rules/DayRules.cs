namespace Tiv;

/// <summary>What goes by days.</summary>
internal static class DayRules
{
    /// <summary>Players of higher levels may report more often.</summary>
    public static int ReportsEachDay(int level) => level switch { <= 60 => 1, <= 70 => 2, <= 80 => 3, _ => 4 };

    /// <param name="days">1 Monday, 2 Tuesday … 64 Sunday.</param>
    public static bool IsOpenDay(int days, long time) => (days >> (((int)GameTimer.ServerTimeToDateTime(time).DayOfWeek + 6) % 7) & 1) != 0;
}
