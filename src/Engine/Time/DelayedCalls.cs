/*
 * Keeps the calls in one list, due by the game's scaled time. Run makes those that are due, in the
 * order they were added, and Cancel only marks entries while Run is under way.
 */
namespace Tiv.Engine;

/// <summary>Calls that a component has scheduled. They also happen while the component is hidden and end when it is destroyed.</summary>
internal sealed class DelayedCalls
{
    private readonly List<Entry> _entries = [];
    private bool _running;

    public void Add(Component owner, float seconds, Action action, float every)
    {
        if (!owner.Gone)
        {
            _entries.Add(new Entry(owner, action, Clock.ScaledNow + seconds, every));
        }
    }

    public void Cancel(Component owner, Action? action)
    {
        for (int i = 0; i < _entries.Count; i++)
        {
            Entry entry = _entries[i];
            if (ReferenceEquals(entry.Owner, owner) && (action == null || entry.Action == action))
            {
                _entries[i] = entry with { Cancelled = true };
            }
        }
        // Removing entries during a run would shift the indices that Run is using, so Run removes
        // the marked ones itself.
        if (!_running)
        {
            _entries.RemoveAll(static entry => entry.Cancelled);
        }
    }

    public void Run()
    {
        _running = true;
        // Calls added by an action lie beyond this count and wait for the next run.
        int count = _entries.Count;
        for (int i = 0; i < count; i++)
        {
            Entry entry = _entries[i];
            if (entry.Cancelled || !Clock.Reached(entry.Due))
            {
                continue;
            }
            // Stored before the action runs, so that the action can cancel its own repetition.
            // Missed repetitions are dropped: due at 1.0, every 0.1, now 1.5 gives 1.5.
            _entries[i] = entry.Every > 0
                ? entry with { Due = Math.Max(entry.Due + entry.Every, Clock.ScaledNow) }
                : entry with { Cancelled = true };
            Redraw.Ask();
            try
            {
                entry.Action();
            }
            catch (Exception error)
            {
                EngineLog.Error($"{entry.Owner}, delayed call", error);
            }
        }
        _running = false;
        _entries.RemoveAll(static entry => entry.Cancelled);
    }

    private readonly record struct Entry(Component Owner, Action Action, double Due, float Every, bool Cancelled = false);
}
