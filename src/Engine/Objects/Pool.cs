namespace Tiv.Engine;

/// <summary>Lends lists for the length of one call, so that searching the tree allocates no memory.</summary>
internal static class Pool<T>
{
    private static readonly Stack<List<T>> Free = [];

    public static List<T> Take() => Free.TryPop(out List<T>? list) ? list : [];

    public static void Give(List<T> list)
    {
        list.Clear();
        Free.Push(list);
    }
}
