namespace Tiv.LocalWorld.Game;

/// <summary>A number of purchases within a day, week or month. New periods begin at five in the morning, and weeks on Monday.</summary>
internal sealed class Purchases
{
    public const int Daily = 1;
    private const int Weekly = 2, Monthly = 3;
    private const int DaysAWeek = 7, TurnsAt = 5;
    private static readonly DateTime s_firstMonday = new(1970, 1, 5);

    public int Count { get; set; }

    /// <summary>The day on which the count starts again; 0 for never.</summary>
    public int Until { get; set; }

    public int Now => Until == 0 || Today < Until ? Count : 0;

    public static int Today => DayOf(ServerClock.Now);

    /// <summary>The time at which today began, and the things that are counted by the day with it.</summary>
    public static long Midnight => ServerClock.Now + SecondsUntil(Date);
    public static long SecondsLeftToday => SecondsUntil(Date.AddDays(1));
    public static long SecondsLeftThisWeek => SecondsUntil(Date.AddDays(DaysAWeek - Today % DaysAWeek));
    private static DateTime Date => DateOf(ServerClock.Now);

    /// <summary>Number of the day to which a time belongs. It equals <see cref="Today"/> for times of today.</summary>
    public static int DayOf(long time) => Day(DateOf(time));

    public void Add(int count, int reset) => (Count, Until) = (Now + count, reset switch
    {
        Daily => Today + 1,
        Weekly => Today - Today % DaysAWeek + DaysAWeek,
        Monthly => Day(new DateTime(Date.Year, Date.Month, 1).AddMonths(1)),
        _ => 0,
    });

    private static DateTime DateOf(long time) => GameTimer.ServerTimeToDateTime(time).AddHours(-TurnsAt).Date;
    private static long SecondsUntil(DateTime day) => GameTimer.LocalToServerTime(day.AddHours(TurnsAt)) - ServerClock.Now;

    private static int Day(DateTime date) => (date - s_firstMonday).Days;
}
