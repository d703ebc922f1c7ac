namespace Tiv.LocalWorld.Game;

/// <summary>Something that happens by itself, by the clock that players see.</summary>
/// <param name="first">The first time of a day.</param>
/// <param name="every">From one to the next; a part of a day or a whole one.</param>
/// <param name="late">Seconds in which it still begins for somebody who wasn't here at its time.</param>
internal sealed class Appointment(TimeSpan first, TimeSpan every, int late = 60)
{
    private long _asked;

    /// <summary>Server time of the next one.</summary>
    public long Next => Turn(1);

    /// <summary>Server time of the last one.</summary>
    public long Last => Turn(0);

    /// <summary>Where clocks change in between, what happens once a day keeps its hour.</summary>
    private long Turn(int after)
    {
        DateTime present = GameTimer.ServerTimeToDateTime(ServerClock.Now);
        DateTime turn = present.Date + first + (Math.Floor((present.TimeOfDay - first) / every) + after) * every;
        return every < TimeSpan.FromDays(1) ? ServerClock.Now + (long)(turn - present).TotalSeconds : GameTimer.LocalToServerTime(turn);
    }

    /// <summary>True once when its time has come. It is asked as long as anybody is here, also while it can't begin: what was missed, or slept through, is over.</summary>
    public bool HasCome()
    {
        bool known = _asked == Last;
        _asked = Last;
        return !known && ServerClock.Now - Last < late;
    }
}
