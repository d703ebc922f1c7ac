namespace Tiv.Content;

/// <summary>
/// Keeps large arrays for reuse, because getting new memory takes longer than most work that is done in it, and it is
/// freed late. Each thread has its own arrays, which are freed with it.
/// </summary>
internal static class Spare<T>
{
    [ThreadStatic] private static List<T[]>? s_kept;

    /// <summary>Returns an array of at least this length. It still holds old values.</summary>
    public static T[] Take(int length)
    {
        List<T[]> kept = s_kept ??= [];
        int place = Math.Max(0, kept.FindIndex(array => array.Length >= length));
        T[]? found = kept.ElementAtOrDefault(place);
        if (found != null)
        {
            kept.RemoveAt(place); // an array that is too short is dropped in favour of a longer one
        }
        return found?.Length >= length ? found : GC.AllocateUninitializedArray<T>(length);
    }

    public static void Return(T[] array)
    {
        if (array.Length > 0)
        {
            (s_kept ??= []).Add(array);
        }
    }
}
