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

/// <summary>What happened to one entry; the item or key is empty after clearing.</summary>
public readonly record struct Change<T>(ChangeKind Kind, T? Item, int Index = -1);

/// <summary>A list that tells its changes. Single values are <see cref="ReactiveProperty{T}"/>.</summary>
public class ObservableList<T> : Collection<T>
{
    private readonly ReactiveProperty<int> _count = new();
    private readonly Subject<Change<T>> _changes = new();

    /// <summary>Tells the present count first.</summary>
    public Observable<int> CountChanged => _count;
    public Observable<Change<T>> Changes => _changes;

    protected override void InsertItem(int index, T item)
    {
        base.InsertItem(index, item);
        Tell(new Change<T>(ChangeKind.Added, item, index));
    }

    protected override void SetItem(int index, T item)
    {
        base.SetItem(index, item);
        Tell(new Change<T>(ChangeKind.Replaced, item, index));
    }

    protected override void RemoveItem(int index)
    {
        T item = this[index];
        base.RemoveItem(index);
        Tell(new Change<T>(ChangeKind.Removed, item, index));
    }

    protected override void ClearItems()
    {
        base.ClearItems();
        Tell(new Change<T>(ChangeKind.Cleared, default));
    }

    private void Tell(Change<T> change)
    {
        _count.Value = Count;
        _changes.OnNext(change);
    }
}

/// <summary>A map that tells its changes.</summary>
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
