using System.Collections.ObjectModel;
using System.Diagnostics.CodeAnalysis;
using R3;

namespace Tiv.Engine;

public enum ChangeKind
{
    Added,
    Replaced,
    Removed,
    Cleared,
}

/// <summary>What has happened to one entry of a map. If the map was cleared, the key is empty.</summary>
public readonly record struct Change<K>(ChangeKind Kind, K? Key);

/// <summary>A list that reports changes of its length. For single values use <see cref="ReactiveProperty{T}"/>.</summary>
public class ObservableList<T> : Collection<T>
{
    private readonly ReactiveProperty<int> _count = new();

    /// <summary>Reports the length, first the present one and then every change.</summary>
    public Observable<int> CountChanged => _count;

    protected override void InsertItem(int index, T item)
    {
        base.InsertItem(index, item);
        _count.Value = Count;
    }

    protected override void RemoveItem(int index)
    {
        base.RemoveItem(index);
        _count.Value = Count;
    }

    protected override void ClearItems()
    {
        base.ClearItems();
        _count.Value = Count;
    }
}

/// <summary>A map that reports its changes.</summary>
public class ObservableMap<K, V> where K : notnull
{
    private readonly Dictionary<K, V> _items = [];
    private readonly Subject<Change<K>> _changes = new();

    public int Count => _items.Count;
    public Dictionary<K, V>.KeyCollection Keys => _items.Keys;
    public Dictionary<K, V>.ValueCollection Values => _items.Values;

    public Observable<Change<K>> Changes => _changes;

    public bool Has(K key) => _items.ContainsKey(key);
    public bool TryGet(K key, [MaybeNullWhen(false)] out V value) => _items.TryGetValue(key, out value);

    public void Set(K key, V value)
    {
        ChangeKind kind = _items.ContainsKey(key) ? ChangeKind.Replaced : ChangeKind.Added;
        _items[key] = value;
        Tell(new Change<K>(kind, key));
    }

    public bool Remove(K key)
    {
        if (!_items.Remove(key))
        {
            return false;
        }
        Tell(new Change<K>(ChangeKind.Removed, key));
        return true;
    }

    public void Clear()
    {
        _items.Clear();
        Tell(new Change<K>(ChangeKind.Cleared, default));
    }

    public Dictionary<K, V>.Enumerator GetEnumerator() => _items.GetEnumerator();

    private void Tell(Change<K> change)
    {
        _changes.OnNext(change);
    }
}
