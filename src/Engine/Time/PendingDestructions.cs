/*
 * Holds objects until their delay in scaled time has passed; Run destroys those due.
 */
namespace Tiv.Engine;

internal sealed class PendingDestructions
{
    private readonly List<(EngineObject Target, double Due)> _entries = [];

    public void Add(EngineObject target, float delay) => _entries.Add((target, Clock.ScaledNow + delay));

    public void Run()
    {
        for (int i = 0; i < _entries.Count; i++)
        {
            if (Clock.Reached(_entries[i].Due))
            {
                EngineObject target = _entries[i].Target;
                // Removed first, so a failing destruction isn't repeated; i-- keeps the next entry
                // from being skipped.
                _entries.RemoveAt(i--);
                EngineObject.DestroyNow(target);
            }
        }
    }
}
