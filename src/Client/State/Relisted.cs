namespace Tiv;

/// <summary>
/// Remembers the entries of a list that was requested again. They are kept until the new list is complete, so that windows can keep
/// the player's selection.
/// </summary>
internal sealed class Relisted<T>
{
    private readonly HashSet<T> _unnamed = [];

    public void Await(IEnumerable<T> held) => _unnamed.UnionWith(held);
    public void Name(T thing) => _unnamed.Remove(thing);

    /// <summary>
    /// The entries that the new list didn't contain. For lists without a marked last message, the first message counts as complete
    /// and later ones add to it.
    /// </summary>
    public T[] TakeMissing()
    {
        T[] missing = [.. _unnamed];
        _unnamed.Clear();
        return missing;
    }
}
