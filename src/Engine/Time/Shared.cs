namespace Tiv.Engine;

/// <summary>Work on many equal things, side by side where there are enough of them.</summary>
internal static class Shared
{
    private const int WorthSharing = 16;

    public static void For(int count, Action<int> work)
    {
        if (count >= WorthSharing)
        {
            Parallel.For(0, count, work);
            return;
        }
        for (int i = 0; i < count; i++)
        {
            work(i);
        }
    }
}
