namespace Tiv;

/// <summary>A record of the last taps, with what took them and the requests they sent.</summary>
[Lasts(Life.Program)]
internal static class TapLog
{
    private const int Kept = 20;

    /// <summary>In seconds. A request later than this after a tap has another cause.</summary>
    private const double Belongs = 1;

    [Lasts(Life.Program)] private static readonly Queue<Entry> s_taps = [];

    private sealed record Entry(double Time, string Path, TapEnd End)
    {
        public List<string> Requests { get; } = [];
    }

    /// <summary>The taps as text, the last one first.</summary>
    public static IEnumerable<string> Lines => s_taps.Reverse().Select(static tap => $"{tap.Path}: {Told(tap)}");

    public static void Note(Tap tap)
    {
        s_taps.Enqueue(new Entry(Clock.RealNow, tap.On.Path, tap.End));
        if (s_taps.Count > Kept)
        {
            s_taps.Dequeue();
        }
    }

    /// <param name="sent">False if the same request was already waiting for its answer and wasn't sent again.</param>
    public static void Note(int request, bool sent)
    {
        if (s_taps.LastOrDefault() is { } tap && Clock.RealNow - tap.Time < Belongs)
        {
            string name = $"{Protocol.Name(request)}{(sent ? "" : " (waits for its answer, not sent again)")}";
            if (!tap.Requests.Contains(name))
            {
                tap.Requests.Add(name);
            }
        }
    }

    private static string Told(Entry tap) => tap.End switch
    {
        TapEnd.Off => "switched off",
        TapEnd.Unread => "too soon to have been read",
        TapEnd.Covered => "takes no taps",
        _ when tap.Requests.Count == 0 => "taken, sent nothing",
        _ => $"taken, sent {string.Join(", ", tap.Requests)}",
    };
}
