namespace Tiv;

/// <summary>
/// The one source of time. The server tells its clock at login; from then on it advances with the real time
/// that passes here, whatever happens to the device's own clock.
/// </summary>
[Lasts(Life.Program)]
internal static class GameTimer
{
    public const int TIME_ONE_HOUR_SECOND = 3600;
    public const int TIME_ONE_DAY_SECOND = 86400;
    private const int DailyResetHour = 5;

    private static readonly long FirstDay = DateTimeToUnixTime(DateTime.MinValue.AddDays(1));
    private static readonly long LastDay = DateTimeToUnixTime(DateTime.MaxValue.AddYears(-1)); // what is reckoned from it stays in the calendar, too

    public static readonly DateTime UNIX_TIME = DateTime.UnixEpoch;

    /// <summary>The same start in the device's own clock.</summary>
    public static readonly DateTime UNIX_LOCAL_TIME = new(1970, 1, 1, 0, 0, 0, DateTimeKind.Local);

    private static long m_nServerTimeSec;
    private static double m_nServerTimeSecStartup;
    private static int m_nFrameCountSecondChanged;
    private static long m_nSecondTold;

    /// <summary>The device's clock; tests bring their own.</summary>
    public static TimeProvider Device { get; set; } = TimeProvider.System;

    /// <summary>Real seconds since start-up, at the last frame.</summary>
    public static float CurrentTime { get; private set; }
    public static float DeltaTime { get; private set; }

    private static DateTime DeviceNow => Device.GetUtcNow().UtcDateTime;

    public static void InitializedTime() => CurrentTime = (float)Clock.RealNow;

    /// <summary>Once a frame.</summary>
    public static void UpdateTime()
    {
        float now = (float)Clock.RealNow;
        DeltaTime = now - CurrentTime;
        if ((int)now != (int)CurrentTime)
        {
            m_nFrameCountSecondChanged = Clock.Frame;
        }
        CurrentTime = now;
        if (GetServerTime() is var second && second != m_nSecondTold)
        {
            m_nSecondTold = second;
            News.Tell();
        }
    }

    /// <summary>True in the one frame in which a new second began.</summary>
    public static bool NextSecond() => Clock.Frame == m_nFrameCountSecondChanged;

    public static void SetServerTime(long serverTime) => (m_nServerTimeSec, m_nServerTimeSecStartup) = (Math.Clamp(serverTime, FirstDay, LastDay), Clock.RealNow);

    /// <summary>News can be late, never early, and some servers tell no time there: only a sign-in can put the clock back.</summary>
    public static void HearServerTime(long serverTime)
    {
        if (serverTime > GetServerTime())
        {
            SetServerTime(serverTime);
        }
    }

    public static long GetServerTime() => m_nServerTimeSec + (long)Math.Round(Clock.RealNow - m_nServerTimeSecStartup, MidpointRounding.ToEven);

    public static long GetServerRemainTime(long time, long offset) => time + offset - GetServerTime();
    public static long GetServerRemainTime(long time, float offset) => GetServerRemainTime(time, (long)MathF.Round(offset, MidpointRounding.ToEven));
    public static long GetEndRemainTime(long endTime) => GetServerRemainTime(endTime, 0L);

    /// <summary>Until a time that the server named; nothing when it is over.</summary>
    public static TimeSpan TimeLeft(long endTime) => TimeSpan.FromSeconds(Math.Max(Math.Clamp(endTime, FirstDay, LastDay) - GetServerTime(), 0));

    public static long DateTimeToUnixTime(DateTime time) => (time.Ticks - DateTime.UnixEpoch.Ticks) / TimeSpan.TicksPerSecond;

    /// <summary>Times that no calendar has become the last or first day that one has.</summary>
    public static DateTime UnixTimeToDateTime(long time) => DateTime.UnixEpoch.AddSeconds(Math.Clamp(time, FirstDay, LastDay));
    public static DateTime ServerTimeToDateTime(long time) => ToLocalDateTime(UnixTimeToDateTime(time));

    /// <summary>Of the region that the server serves; null where that is the device's own: a world on this device serves whoever sits here.</summary>
    private static TimeSpan? AheadOfUtc => ProjectSetting.IsHere ? null
        : ProjectSetting.IsKoreaServer() ? TimeSpan.FromHours(9)
        : ProjectSetting.IsTaiwanServer() ? TimeSpan.FromHours(8) : null;

    /// <summary>UTC on the clocks of the region.</summary>
    public static DateTime ToLocalDateTime(DateTime time) => AheadOfUtc is { } ahead ? time + ahead
        : TimeZoneInfo.ConvertTimeFromUtc(DateTime.SpecifyKind(time, DateTimeKind.Utc), Device.LocalTimeZone);

    /// <summary>
    /// When the region's clocks show this. How long until then can only be told so: where clocks change, a day has 23 hours, or 25.
    /// </summary>
    public static long LocalToServerTime(DateTime local) =>
        DateTimeToUnixTime(local) - (long)(AheadOfUtc ?? Device.LocalTimeZone.GetUtcOffset(DateTime.SpecifyKind(local, DateTimeKind.Unspecified))).TotalSeconds;

    /// <summary>Until the region's clocks show this; nothing when it is over.</summary>
    public static TimeSpan TimeLeft(DateTime local) => TimeLeft(LocalToServerTime(local));

    /// <summary>The server's time, or the device's before the server told one: in UTC, to count from.</summary>
    public static DateTime GetNowDateTime() => m_nServerTimeSec != 0 ? UnixTimeToDateTime(GetServerTime()) : DeviceNow;
    public static long GetNowUnixTime() => DateTimeToUnixTime(GetNowDateTime());

    /// <summary>The same on the clocks of the region, to read, and to find the day.</summary>
    public static DateTime GetServerTimeToDateTime() => ToLocalDateTime(GetNowDateTime());

    /// <summary>Seconds until the next daily reset at five in the morning.</summary>
    public static long MorningFiveHourEndContentsRemainTime()
    {
        DateTime now = GetServerTimeToDateTime();
        DateTime reset = now.Date.AddHours(now.Hour < DailyResetHour ? DailyResetHour : DailyResetHour + 24);
        return (long)TimeLeft(reset).TotalSeconds;
    }
}
