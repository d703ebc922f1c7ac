namespace Tiv;

/// <summary>What was held as a list was asked for anew. It stays until the list has come, so that windows hold on to what was chosen; what the list hasn't named is gone then.</summary>
internal sealed class Relisted<T>
{
    private readonly HashSet<T> _unnamed = [];

    public void Await(IEnumerable<T> held) => _unnamed.UnionWith(held);
    public void Name(T thing) => _unnamed.Remove(thing);

    /// <summary>A list that doesn't say which message is its last counts as come with the first; what follows adds to it.</summary>
    public T[] TakeMissing()
    {
        T[] missing = [.. _unnamed];
        _unnamed.Clear();
        return missing;
    }
}
