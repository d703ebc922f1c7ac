namespace Tiv.Engine;

/// <summary>Something that is asked once a frame and says whether it wants to be asked again.</summary>
internal interface IStepped
{
    bool Step();
}

/// <summary>Keeps the order of joining and may grow while it runs; newcomers wait for the next run.</summary>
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
