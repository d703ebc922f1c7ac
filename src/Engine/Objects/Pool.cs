namespace Tiv.Engine;

/// <summary>Lends lists for the length of one call, so that searching the tree allocates no memory.</summary>
internal static class Pool<T>
{
    private static readonly Stack<List<T>> s_free = [];

    public static List<T> Take() => s_free.TryPop(out List<T>? list) ? list : [];

    public static void Give(List<T> list)
    {
        list.Clear();
        s_free.Push(list);
    }
}
