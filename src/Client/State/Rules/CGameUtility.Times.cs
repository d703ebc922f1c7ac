using System.Globalization;

namespace Tiv;

/// <summary>Texts for the time until something ends, in its two largest units.</summary>
internal static partial class CGameUtility
{
    private const float FramesPerSecond = 30;

    public static string GetEnd_RemainingTime(string prefix, long end) =>
        $"{prefix} {Span(GameTimer.TimeLeft(end), "Text_Refreshing")}";

    public static string GetEndAddTimeText(DateTime end) => CLocalization.Format("Text_ChatBlock", Span(GameTimer.TimeLeft(end)));

    /// <summary>The weekday and time when bids for domains begin or end.</summary>
    public static string ShowDateTimeDomainBattleBidTime(bool start)
    {
        CGameTable.CGuildWar war = CGameTable.GuildWar;
        (int day, int hour, int minute) = start
            ? (war.StartBidWeek, war.StartBidTimeHour, war.StartBidTimeMin)
            : (war.EndBidWeek, war.EndBidTimeHour, war.EndBidTimeMin);
        return CLocalization.Format("Text_WeekTime", StringHelper.GetDay((DayOfWeek)(day - 1)), hour, minute);
    }

    /// <summary>Converts frames of an animation, as used in tables, to seconds.</summary>
    public static float FrameToTime(int frames) => frames / FramesPerSecond;

    public static float FrameToTime(string frames) =>
        int.TryParse(frames, CultureInfo.InvariantCulture, out int number) ? FrameToTime(number) : 0;

    /// <summary>Seconds until the next ship. They leave every hour (1) or every half hour (2).</summary>
    public static float GetLeftShipTime(int type)
    {
        long past = GameTimer.GetServerTime() % GameTimer.TIME_ONE_HOUR_SECOND;
        return type switch
        {
            1 => GameTimer.TIME_ONE_HOUR_SECOND - past,
            2 => GameTimer.TIME_ONE_HOUR_SECOND / 2 - past % (GameTimer.TIME_ONE_HOUR_SECOND / 2),
            _ => 0,
        };
    }

    public static string GetLeftShipTimeToString(int type) => StringHelper.BuffTimeFormat(GetLeftShipTime(type));

    public static string Span(TimeSpan left, string under = "Text_OneMinUnder")
    {
        string day = CLocalization.GetValue("sys_day");
        string hour = CLocalization.GetValue("sys_time");
        string minute = CLocalization.GetValue("sys_minute");
        return left switch
        {
            { Days: >= 1 } => $"{left.Days}{day} {left.Hours}{hour}",
            { Hours: >= 1 } => $"{left.Hours}{hour} {left.Minutes}{minute}",
            { Minutes: >= 1 } => $"{left.Minutes}{minute}",
            _ => CLocalization.GetValue(under),
        };
    }
}
