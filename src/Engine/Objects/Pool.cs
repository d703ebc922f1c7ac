namespace Tiv.Engine;

/// <summary>Lists for the length of one call, so that walking the tree allocates nothing.</summary>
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
