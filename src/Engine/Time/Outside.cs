using System.Diagnostics;

namespace Tiv.Engine;

/// <summary>
/// What other threads do for the loop: files, services, packets. A stepped game waits for them between two frames, so that
/// they take the same number of frames on every machine.
/// </summary>
public static class Outside
{
    private static readonly TimeSpan LongestWork = TimeSpan.FromSeconds(30);

    /// <summary>A packet that takes longer was sent to nobody. A busy machine lets one wait for a good while.</summary>
    private static readonly TimeSpan LongestWay = TimeSpan.FromSeconds(2);

    private static int s_work;
    private static int s_packets;

    public static void BeginWork() => Interlocked.Increment(ref s_work);
    public static void EndWork() => Interlocked.Decrement(ref s_work);

    public static void Post() => Interlocked.Increment(ref s_packets);

    public static void Receive()
    {
        if (Interlocked.Decrement(ref s_packets) < 0)
        {
            Interlocked.CompareExchange(ref s_packets, 0, -1); // it had been given up
        }
    }

    /// <summary>A line has ended, with everything that was on its way.</summary>
    public static void GiveUp() => Volatile.Write(ref s_packets, 0);

    /// <summary>Returns when nothing is on its way any more.</summary>
    /// <param name="meanwhile">What others may be waiting for.</param>
    public static void Await(Action meanwhile)
    {
        long start = Stopwatch.GetTimestamp();
        var pause = new SpinWait();
        while (Volatile.Read(ref s_work) > 0 || Volatile.Read(ref s_packets) > 0)
        {
            meanwhile();
            TimeSpan waited = Stopwatch.GetElapsedTime(start);
            if (waited > LongestWork)
            {
                return;
            }
            if (waited > LongestWay)
            {
                GiveUp();
            }
            pause.SpinOnce(sleep1Threshold: waited.TotalMilliseconds > 1 ? 0 : -1);
        }
    }
}
