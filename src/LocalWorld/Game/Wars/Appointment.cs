namespace Tiv.LocalWorld.Game;

/// <summary>Something that happens by itself, by the clock that players see.</summary>
/// <param name="first">The first time of a day.</param>
/// <param name="every">From one to the next; a part of a day or a whole one.</param>
internal sealed class Appointment(TimeSpan first, TimeSpan every)
{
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

    /// <summary>True once when its time has come. It is asked all the time, also while it can't begin: what was missed is over.</summary>
    public bool HasCome()
    {
        if (ServerClock.Now < _due)
        {
            return false;
        }
        bool known = _due != 0;
        _due = Next;
        return known;
    }
}
