/*
 * Small extensions for lists, dictionaries, stacks and sequences that spare callers the checks for
 * missing, duplicate or out-of-range elements. They change the given collection in place, and the
 * random ones draw from Luck.Any.
 */
namespace Tiv;

/// <summary>Extensions for collections.</summary>
internal static class IContainerHelper
{
    /// <summary>
    /// Compares by the type's default equality, in a search through the whole list; false means an
    /// equal item was there and nothing changed.
    /// </summary>
    public static bool AddNotOverlap<T>(this List<T> container, T item)
    {
        if (container.Contains(item))
        {
            return false;
        }
        container.Add(item);
        return true;
    }

    /// <summary>
    /// Stores the new value before returning it, so changes to a returned object stay in the
    /// dictionary; a struct would come back as a copy.
    /// </summary>
    public static V GetOrCreateValue<K, V>(this Dictionary<K, V> dic, K key) where K : notnull where V : new()
    {
        if (!dic.TryGetValue(key, out V? value))
        {
            dic.Add(key, value = new V());
        }
        return value;
    }

    public static void Each<T>(this IEnumerable<T> container, Action<T> action)
    {
        foreach (T item in container)
        {
            action(item);
        }
    }

    public static void Each<T>(this IEnumerable<T> container, Action<T, int> action)
    {
        int at = 0;
        foreach (T item in container)
        {
            action(item, at++);
        }
    }

    public static bool IsNullOrEmpty<T>(this IEnumerable<T>? container) => container == null || !container.Any();

    /// <summary>
    /// Needs at least one element: no index is valid in an empty list.
    /// </summary>
    public static T RandomElement<T>(this IList<T> container) => container[Luck.Any.Next(container.Count)];

    /// <summary>Removes the matching elements; the others keep their order.</summary>
    public static void Remove<T>(this Stack<T> myStack, Predicate<T> match)
    {
        // Moving the elements to a second stack turns their order round, and moving them back
        // restores it. With 3 on top of 2 and 1, removing 2 leaves 1 on top of 3 here, then 3 on
        // top of 1 again.
        var kept = new Stack<T>();
        while (myStack.TryPop(out T? item))
        {
            if (!match(item))
            {
                kept.Push(item);
            }
        }
        while (kept.TryPop(out T? item))
        {
            myStack.Push(item);
        }
    }

    public static void Shuffle<T>(this IList<T> list)
    {
        for (int i = 0; i < list.Count; i++)
        {
            list.Swap(Luck.Any.Next(list.Count), Luck.Any.Next(list.Count));
        }
    }

    public static IList<T> Swap<T>(this IList<T> list, int indexA, int indexB)
    {
        // As uint a negative index becomes a huge number, so one comparison checks both ends. If
        // either index is outside, the list stays as it is.
        if ((uint)indexA < (uint)list.Count && (uint)indexB < (uint)list.Count)
        {
            (list[indexA], list[indexB]) = (list[indexB], list[indexA]);
        }
        return list;
    }

    public static bool TryGetElementAt<T>(this IReadOnlyList<T>? container, int index, out T? element)
    {
        bool inside = container != null && (uint)index < (uint)container.Count;
        element = inside ? container![index] : default;
        return inside;
    }
}
