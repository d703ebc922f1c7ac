namespace Tiv.Content;

/// <summary>
/// Large arrays that a thread uses again: fresh memory costs more than most of what is worked out in it, and is given back late.
/// They go with their thread.
/// </summary>
internal static class Spare<T>
{
    [ThreadStatic] private static List<T[]>? s_kept;

    /// <summary>At least so long, and still full of what was there before.</summary>
    public static T[] Take(int length)
    {
        List<T[]> kept = s_kept ??= [];
        int place = Math.Max(0, kept.FindIndex(array => array.Length >= length));
        T[]? found = kept.ElementAtOrDefault(place);
        if (found != null)
        {
            kept.RemoveAt(place); // one that is too short makes way for a longer one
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
