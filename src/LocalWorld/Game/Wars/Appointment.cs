namespace Tiv.LocalWorld.Game;

/// <summary>Something that happens by itself, by the clock that players see.</summary>
/// <param name="first">The first time of a day.</param>
/// <param name="every">From one to the next; a part of a day or a whole one.</param>
internal sealed class Appointment(TimeSpan first, TimeSpan every)
{
    private const int Late = 60;

    private long _due;

    /// <summary>Server time of the next one.</summary>
    public long Next
    {
        get
        {
            long now = ServerClock.Now;
            DateTime present = GameTimer.ServerTimeToDateTime(now);
            TimeSpan since = present.TimeOfDay - first;
            return now + (long)((Math.Floor(since / every) + 1) * every - since).TotalSeconds;
        }
    }

    /// <summary>True once when its time has come. It is asked all the time, also while it can't begin: what was missed, or slept through, is over.</summary>
    public bool HasCome()
    {
        long late = ServerClock.Now - _due;
        if (late >= 0)
        {
            _due = Next;
        }
        return late is >= 0 and < Late;
    }
}
