namespace Tiv.LocalWorld.Game;

/// <summary>A time at which something happens regularly, by the clock that players see.</summary>
/// <param name="first">First time of the day.</param>
/// <param name="every">Time from one to the next: a day, or a part of it.</param>
/// <param name="late">Seconds for which it can still begin, if no player was there in time.</param>
internal sealed class Appointment(TimeSpan first, TimeSpan every, int late = 60)
{
    private long _asked;

    /// <summary>Server time of the next appointment.</summary>
    public long Next => Turn(1);

    /// <summary>Server time of the last appointment.</summary>
    public long Last => Turn(0);

    /// <summary>The time of an appointment. Daily ones keep their hour when the clocks are changed.</summary>
    private long Turn(int after)
    {
        DateTime present = GameTimer.ServerTimeToDateTime(ServerClock.Now);
        DateTime turn = present.Date + first + (Math.Floor((present.TimeOfDay - first) / every) + after) * every;
        return every < TimeSpan.FromDays(1) ? ServerClock.Now + (long)(turn - present).TotalSeconds : GameTimer.LocalToServerTime(turn);
    }

    /// <summary>
    /// Whether the time has come. True only once for each appointment. It has to be asked regularly while players are in the
    /// world, so that appointments that were missed aren't made up for.
    /// </summary>
    public bool HasCome()
    {
        bool known = _asked == Last;
        _asked = Last;
        return !known && ServerClock.Now - Last < late;
    }
}
