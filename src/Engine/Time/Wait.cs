namespace Tiv.Engine;

/// <summary>Something a routine can wait for by yielding it. It is asked once a frame whether the routine has to go on waiting.</summary>
public abstract class WaitObject
{
    public abstract bool KeepWaiting { get; }
}

/// <summary>Things that routines can yield to wait for, besides null for one frame, another routine and a nested iterator.</summary>
public static class Wait
{
    /// <summary>Waits until the layout is done and the picture drawn, so that sizes can be read.</summary>
    public static object Drawn { get; } = new();

    /// <summary>Waits for some seconds of game time. The object holds only the length, so several routines may share it.</summary>
    public static object Seconds(float seconds) => new ScaledSeconds(seconds);

    public static object RealSeconds(float seconds) => new UnscaledSeconds(seconds);

    /// <summary>Waits until work on another thread has ended, successfully or not.</summary>
    public static object For(Task work)
    {
        Outside.BeginWork();
        work.ContinueWith(static _ => Outside.EndWork(), CancellationToken.None,
            TaskContinuationOptions.ExecuteSynchronously, TaskScheduler.Default);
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
