using System.Globalization;
using System.Text;

namespace Tiv;

internal static partial class StringHelper
{
    private const int Minute = 60;
    private const int Hour = 3600;
    private const int Day = 86400;

    /// <summary>The largest unit only: "3h".</summary>
    public static string TimeFormat(float seconds)
    {
        long s = Whole(seconds);
        return Math.Abs(s) >= Day ? Unit(s / Day, "sys_day")
            : Math.Abs(s) >= Hour ? Unit(s / Hour, "sys_time")
            : Math.Abs(s) >= Minute ? Unit(s / Minute, "sys_minute")
            : Unit(s, "sys_second");
    }

    /// <summary>Days only, or up to two smaller units: "2d", "3h 5m".</summary>
    public static string TimeFormatString(float seconds) =>
        Math.Abs(Whole(seconds)) >= Day ? Unit(Whole(seconds) / Day, "sys_day") : TimeFormatString_NoDay(seconds);

    /// <summary>Up to two units without days: hours go on counting beyond 24.</summary>
    public static string TimeFormatString_NoDay(float seconds)
    {
        long s = Whole(seconds);
        if (Math.Abs(s) < Hour)
        {
            return TimeFormat(s);
        }
        long minutes = s % Hour / Minute;
        return minutes == 0 ? Unit(s / Hour, "sys_time") : $"{Unit(s / Hour, "sys_time")} {Unit(minutes, "sys_minute")}";
    }

    /// <summary>The flags add the hours to days, and the seconds to minutes.</summary>
    public static string TimeFormatString(long seconds, bool blDayInHour, bool blMininuteInSecond)
    {
        long size = Math.Abs(seconds);
        if (size >= Day)
        {
            return blDayInHour
                ? $"{Unit(seconds / Day, "sys_day")} {Unit(seconds % Day / Hour, "sys_time")}"
                : Unit(seconds / Day, "sys_day");
        }
        if (size >= Hour)
        {
            long minutes = seconds % Hour / Minute;
            return minutes == 0 ? Unit(seconds / Hour, "sys_time") : $"{Unit(seconds / Hour, "sys_time")} {Unit(minutes, "sys_minute")}";
        }
        if (size >= Minute)
        {
            return blMininuteInSecond
                ? $"{Unit(seconds / Minute, "sys_minute")} {Unit(seconds % Minute, "sys_second")}"
                : Unit(seconds / Minute, "sys_minute");
        }
        return Unit(seconds, "sys_second");
    }

    /// <summary>Hours, minutes and seconds, without those that are 0; below a minute with one decimal.</summary>
    public static string TimeFormatBySkillWindow(float seconds)
    {
        if (MathF.Abs(seconds) < Minute)
        {
            return seconds.ToString("0.#", CultureInfo.CurrentCulture) + CLocalization.GetValue("sys_second");
        }
        long s = Whole(seconds);
        var text = new StringBuilder();
        long minutes = s % Hour / Minute;
        if (MathF.Abs(seconds) >= Hour)
        {
            text.Append(Unit(s / Hour, "sys_time"));
            if (minutes >= 1)
            {
                text.Append(' ').Append(Unit(minutes, "sys_minute"));
            }
        }
        else
        {
            text.Append(Unit(minutes, "sys_minute"));
        }
        if (s % Minute >= 1)
        {
            text.Append(' ').Append(Unit(s % Minute, "sys_second"));
        }
        return text.ToString();
    }

    /// <summary>A clock, "01:02:05"; from one day on only the days, "2d".</summary>
    public static string BuffTimeFormat(float seconds) =>
        MathF.Abs(seconds) >= Day ? Unit((long)seconds / Day, "sys_day") : GuildBuffTimeFormat(seconds);

    public static string GuildBuffTimeFormat(float seconds)
    {
        long s = (long)seconds;
        return Math.Abs(s) >= Hour ? $"{s / Hour:00}:{s % Hour / Minute:00}:{s % Minute:00}"
            : Math.Abs(s) >= Minute ? $"{s / Minute:00}:{s % Minute:00}"
            : $"00:{s:00}";
    }

    /// <summary>How long ago a letter arrived.</summary>
    public static string DateFormatForPost(TimeSpan span) =>
        (int)span.TotalDays >= 1 ? $"{Unit((int)span.TotalDays, "sys_day")} {Unit(span.Hours, "sys_time")}"
        : (int)span.TotalHours < 1 && InEnglish && (int)span.TotalMinutes >= 1 ? Unit(span.Minutes, "sys_minute")
        : (int)span.TotalMinutes >= 1 ? $"{Unit(span.Hours, "sys_time")} {Unit(span.Minutes, "sys_minute")}"
        : Unit(span.Seconds, "sys_second");

    /// <summary>Writes <paramref name="nCount"/> units from <paramref name="nStart"/> on: 0 is days, 3 seconds. Leading zeros are left out.</summary>
    public static string SpanFormat(TimeSpan span, int nStart, int nCount)
    {
        (long Number, string Word)[] parts =
            [((long)span.TotalDays, "sys_day"), (span.Hours, "sys_time"), (span.Minutes, "sys_minute"), (span.Seconds, "sys_second")];
        return string.Join(' ',
            parts.Skip(nStart).Take(nCount).SkipWhile(static part => part.Number <= 0).Select(static part => Unit(part.Number, part.Word)));
    }

    public static string DateFormat(DateTime date) => DateFormat(date, 0, 6, -1);

    /// <summary>
    /// Writes <paramref name="nCount"/> parts of a date from <paramref name="nStart"/> on: 0 is the year, 5 the second. After the
    /// part <paramref name="nNewLine"/> comes a line break.
    /// </summary>
    public static string DateFormat(DateTime date, int nStart, int nCount, int nNewLine)
    {
        if (InEnglish)
        {
            return EnglishDate(date, Math.Max(0, nStart), Math.Min(6, Math.Max(0, nStart) + nCount), nNewLine == 2 ? "\n" : ", ");
        }
        (int Number, string Word)[] parts =
        [
            (date.Year, "sys_year"), (date.Month, "sys_month"), (date.Day, "sys_day"),
            (date.Hour, "sys_hour"), (date.Minute, "sys_minute"), (date.Second, "sys_second"),
        ];
        var text = new StringBuilder();
        for (int i = Math.Max(0, nStart); i < parts.Length && i < Math.Max(0, nStart) + nCount; i++)
        {
            if (text.Length > 0)
            {
                text.Append(i - 1 == nNewLine ? "\n" : " ");
            }
            text.Append(Unit(parts[i].Number, parts[i].Word));
        }
        return text.ToString();
    }

    /// <summary>Day and time without the year: "23 Dec, 14:05".</summary>
    public static string DayAndTime(long serverTime) => DateFormat(GameTimer.ServerTimeToDateTime(serverTime), 1, 4, -1);

    public static string DateFormatForLobby(DateTime date) => DateFormat(date, 0, 3, -1);

    /// <summary>The last open day of something that ends at the given time. If it ends at midnight, that is the day before.</summary>
    public static string LastDay(DateTime end) => DateFormatForLobby(end > DateTime.MinValue ? end.AddSeconds(-1) : end);

    public static string LastDay(string written) =>
        DateTime.TryParse(written, CultureInfo.InvariantCulture, out DateTime end) ? LastDay(end) : written;

    /// <summary>Fills the text with the last open day; empty if there is no end in sight.</summary>
    public static string Until(string key, DateTime end) => IsEndless(end) ? "" : CLocalization.Format(key, LastDay(end));

    /// <summary>
    /// True for dates more than five years ahead: tables use them for "no end". The dates are subtracted because adding years to
    /// the server's time could leave the calendar.
    /// </summary>
    public static bool IsEndless(DateTime end) => end - GameTimer.GetServerTimeToDateTime() > TimeSpan.FromDays(5 * 365);

    public static bool IsEndless(string written) =>
        DateTime.TryParse(written, CultureInfo.InvariantCulture, out DateTime end) && IsEndless(end);

    /// <summary>Takes a date as written in a table: "2099-12-31".</summary>
    public static string DateFormatForLobby(string written) =>
        DateTime.TryParse(written, CultureInfo.InvariantCulture, out DateTime date) ? DateFormatForLobby(date) : written;

    public static string GetDay(DayOfWeek day) => CLocalization.GetValue($"Text_{day}");

    /// <summary>The name of a weekday by its number. Day 1 is Monday for sieges and Sunday for everything else.</summary>
    public static string GetContentsDay(int day, bool blSiegeBattle) =>
        day is < 1 or > 7 ? "" : GetDay((DayOfWeek)(blSiegeBattle ? day % 7 : day - 1));

    public static string GetGuildRaceContentDay(DayOfWeek day) =>
        day is DayOfWeek.Saturday or DayOfWeek.Sunday ? "" : CLocalization.GetValue($"GuildRace_Schedule_Weekday_{day.ToString()[..3]}");

    private static bool InEnglish => CLocalization.LanguageIndex == CLocalization.ELanguage.English;

    /// <summary>"23 Dec 2026, 14:05", or some parts of it.</summary>
    private static string EnglishDate(DateTime date, int start, int end, string between)
    {
        string[] parts = ["yyyy", "MMM", "%d", "HH", "mm", "ss"];
        string day = string.Join(' ', parts[Math.Min(start, 3)..Math.Min(end, 3)].Reverse());
        string time = string.Join(':', parts[Math.Max(start, 3)..Math.Max(end, 3)]);
        return date.ToString(day + (day.Length > 0 && time.Length > 0 ? between : "") + time, CultureInfo.InvariantCulture);
    }

    private static long Whole(float seconds) => (long)Math.Round((double)seconds, MidpointRounding.ToEven);
    public static string Unit(long number, string word) => number.ToString(CultureInfo.CurrentCulture) + CLocalization.GetValue(word);
}
