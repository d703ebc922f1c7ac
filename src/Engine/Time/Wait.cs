namespace Tiv.Engine;

/// <summary>Asked once a frame whether a routine that yielded it should go on waiting.</summary>
public abstract class WaitObject
{
    public abstract bool KeepWaiting { get; }
}

/// <summary>What routines can yield, beside null for one frame, another routine and a nested iterator.</summary>
public static class Wait
{
    /// <summary>End of the frame: layout is done and the picture drawn, so sizes can be read.</summary>
    public static object Drawn { get; } = new();

    /// <summary>Game time. Holds the length only, so routines may share it.</summary>
    public static object Seconds(float seconds) => new ScaledSeconds(seconds);

    public static object RealSeconds(float seconds) => new UnscaledSeconds(seconds);

    /// <summary>Until work on another thread has ended, well or not.</summary>
    public static object For(Task work)
    {
        Outside.BeginWork();
        work.ContinueWith(static _ => Outside.EndWork(), CancellationToken.None, TaskContinuationOptions.ExecuteSynchronously, TaskScheduler.Default);
        return new Condition(() => work.IsCompleted);
    }

    public static object Until(Func<bool> test) => new Condition(test);

    internal sealed record ScaledSeconds(float Length);

    internal sealed record UnscaledSeconds(float Length);

    private sealed class Condition(Func<bool> test) : WaitObject
    {
        public override bool KeepWaiting => !test();
    }
}
