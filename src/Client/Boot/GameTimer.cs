namespace Tiv;

/// <summary>
/// The clock of the game. The server sends its time at login; after that only the time passed since then counts, whatever happens
/// to the device's clock.
/// </summary>
[Lasts(Life.Program)]
internal static class GameTimer
{
    public const int TIME_ONE_HOUR_SECOND = 3600;
    public const int TIME_ONE_DAY_SECOND = 86400;
    private const int DailyResetHour = 5;

    private static readonly long s_firstDay = DateTimeToUnixTime(DateTime.MinValue.AddDays(1));
    private static readonly long s_lastDay = DateTimeToUnixTime(DateTime.MaxValue.AddYears(-1)); // leaves a year for calculations beyond it

    public static readonly DateTime UNIX_TIME = DateTime.UnixEpoch;

    /// <summary>1970 in the device's time zone.</summary>
    public static readonly DateTime UNIX_LOCAL_TIME = new(1970, 1, 1, 0, 0, 0, DateTimeKind.Local);

    private static long m_nServerTimeSec;
    private static double m_nServerTimeSecStartup;
    private static int m_nFrameCountSecondChanged;
    private static long s_secondTold;

    /// <summary>The device's clock; tests replace it.</summary>
    public static TimeProvider Device { get; set; } = TimeProvider.System;

    /// <summary>Real seconds since the program started, at the present frame.</summary>
    public static float CurrentTime { get; private set; }
    public static float DeltaTime { get; private set; }

    private static DateTime DeviceNow => Device.GetUtcNow().UtcDateTime;

    public static void InitializedTime() => CurrentTime = (float)Clock.RealNow;

    /// <summary>Called once a frame.</summary>
    public static void UpdateTime()
    {
        float now = (float)Clock.RealNow;
        DeltaTime = now - CurrentTime;
        if ((int)now != (int)CurrentTime)
        {
            m_nFrameCountSecondChanged = Clock.Frame;
        }
        CurrentTime = now;
        if (GetServerTime() is var second && second != s_secondTold)
        {
            s_secondTold = second;
            Redraw.Ask();
        }
    }

    /// <summary>True in the one frame in which a new second began.</summary>
    public static bool NextSecond() => Clock.Frame == m_nFrameCountSecondChanged;

    public static void SetServerTime(long serverTime) =>
        (m_nServerTimeSec, m_nServerTimeSecStartup) = (Math.Clamp(serverTime, s_firstDay, s_lastDay), Clock.RealNow);

    /// <summary>Takes over a time from a message. As messages can be late, and some contain 0, it only moves the clock forward; a login can also put it back.</summary>
    public static void HearServerTime(long serverTime)
    {
        if (serverTime > GetServerTime())
        {
            SetServerTime(serverTime);
        }
    }

    public static long GetServerTime() =>
        m_nServerTimeSec + (long)Math.Round(Clock.RealNow - m_nServerTimeSecStartup, MidpointRounding.ToEven);

    public static long GetServerRemainTime(long time, long offset) => time + offset - GetServerTime();
    public static long GetServerRemainTime(long time, float offset) =>
        GetServerRemainTime(time, (long)MathF.Round(offset, MidpointRounding.ToEven));
    public static long GetEndRemainTime(long endTime) => GetServerRemainTime(endTime, 0L);

    /// <summary>Time left until a moment of the server's clock; zero if it has passed.</summary>
    public static TimeSpan TimeLeft(long endTime) =>
        TimeSpan.FromSeconds(Math.Max(Math.Clamp(endTime, s_firstDay, s_lastDay) - GetServerTime(), 0));

    public static long DateTimeToUnixTime(DateTime time) => (time.Ticks - DateTime.UnixEpoch.Ticks) / TimeSpan.TicksPerSecond;

    /// <summary>Turns seconds since 1970 into a date. Times outside the calendar become its first or last day.</summary>
    public static DateTime UnixTimeToDateTime(long time) => DateTime.UnixEpoch.AddSeconds(Math.Clamp(time, s_firstDay, s_lastDay));
    public static DateTime ServerTimeToDateTime(long time) => ToLocalDateTime(UnixTimeToDateTime(time));

    /// <summary>The server region's distance from UTC; null means the device's own time zone, which is right for local worlds.</summary>
    private static TimeSpan? AheadOfUtc => ProjectSetting.IsHere ? null
        : ProjectSetting.IsKoreaServer() ? TimeSpan.FromHours(9)
        : ProjectSetting.IsTaiwanServer() ? TimeSpan.FromHours(8) : null;

    /// <summary>Turns UTC into the time of the server's region.</summary>
    public static DateTime ToLocalDateTime(DateTime time) => AheadOfUtc is { } ahead ? time + ahead
        : TimeZoneInfo.ConvertTimeFromUtc(DateTime.SpecifyKind(time, DateTimeKind.Utc), Device.LocalTimeZone);

    /// <summary>
    /// Turns a time of the server's region into server time. Durations have to be worked out this way: when the clocks change, a
    /// day has 23 or 25 hours.
    /// </summary>
    public static long LocalToServerTime(DateTime local)
    {
        DateTime unmarked = DateTime.SpecifyKind(local, DateTimeKind.Unspecified);
        TimeSpan ahead = AheadOfUtc ?? Device.LocalTimeZone.GetUtcOffset(unmarked);
        return DateTimeToUnixTime(local) - (long)ahead.TotalSeconds;
    }

    /// <summary>Time left until a moment on the region's clocks; zero if it has passed.</summary>
    public static TimeSpan TimeLeft(DateTime local) => TimeLeft(LocalToServerTime(local));

    /// <summary>The present time in UTC, for calculations: the server's, or the device's before the first login.</summary>
    public static DateTime GetNowDateTime() => m_nServerTimeSec != 0 ? UnixTimeToDateTime(GetServerTime()) : DeviceNow;
    public static long GetNowUnixTime() => DateTimeToUnixTime(GetNowDateTime());

    /// <summary>The present time in the server's region, for display and to tell which day it is.</summary>
    public static DateTime GetServerTimeToDateTime() => ToLocalDateTime(GetNowDateTime());

    /// <summary>Seconds until the next daily reset at five in the morning.</summary>
    public static long MorningFiveHourEndContentsRemainTime()
    {
        DateTime now = GetServerTimeToDateTime();
        DateTime reset = now.Date.AddHours(now.Hour < DailyResetHour ? DailyResetHour : DailyResetHour + 24);
        return (long)TimeLeft(reset).TotalSeconds;
    }
}
