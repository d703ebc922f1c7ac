namespace Tiv.Engine;

/// <summary>Work that is continued once a frame. Returns whether it wants to be called again.</summary>
internal interface IStepped
{
    bool Step();
}

/// <summary>Calls its entries in the order in which they joined. Entries that are added during a run are first called in the next one.</summary>
internal sealed class StepList
{
    private readonly List<IStepped?> _items = [];

    public void Add(IStepped item) => _items.Add(item);

    public void Each(Action<IStepped> call)
    {
        int count = _items.Count;
        for (int i = 0; i < count; i++)
        {
            call(_items[i]!);
        }
    }

    public void Run()
    {
        int count = _items.Count;
        bool holes = false;
        for (int i = 0; i < count; i++)
        {
            if (!_items[i]!.Step())
            {
                _items[i] = null;
                holes = true;
            }
        }
        if (holes)
        {
            _items.RemoveAll(static item => item == null);
        }
    }
}
