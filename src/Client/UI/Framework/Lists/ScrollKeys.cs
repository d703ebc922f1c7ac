namespace Tiv;

/// <summary>The keys of a long list, in the order of its rows.</summary>
internal sealed class ScrollKeys<T> where T : notnull
{
    private readonly List<T> _keys = [];
    private readonly HashSet<T> _known = [];

    public int Count => _keys.Count;
    public T this[int at] => _keys[at];

    public int IndexOf(T key) => _known.Contains(key) ? _keys.IndexOf(key) : -1;

    public bool Insert(int at, T key)
    {
        if (!_known.Add(key))
        {
            return false;
        }
        _keys.Insert(at, key);
        return true;
    }

    /// <summary>Adds the keys that aren't in the list yet, and returns how many were added.</summary>
    public int Add(IEnumerable<T> keys)
    {
        int before = Count;
        foreach (T key in keys)
        {
            Insert(Count, key);
        }
        return Count - before;
    }

    public void RemoveAt(int at)
    {
        _known.Remove(_keys[at]);
        _keys.RemoveAt(at);
    }

    public void Clear()
    {
        _keys.Clear();
        _known.Clear();
    }
}
