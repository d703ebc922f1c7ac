/*
 * Puts R3's streams on the loop's scaled clock. Use installs one time provider and one frame
 * provider as R3's defaults. Timers and frame callbacks made through them become entries of
 * Loop.Timers and Loop.Streams, so their code runs inside Loop.Step, and an entry stays listed
 * until its Step returns false.
 */
using R3;

namespace Tiv.Engine;

/// <summary>Lets streams use the time of the loop. Their own timers would run on other threads, but subscribers change widgets.</summary>
internal sealed class LoopTime : TimeProvider
{
    private static readonly LoopTime s_time = new();
    private static readonly LoopFrames s_frames = new();

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public static void Use()
    {
        ObservableSystem.DefaultTimeProvider = s_time;
        ObservableSystem.DefaultFrameProvider = s_frames;
        ObservableSystem.RegisterUnhandledExceptionHandler(static error => EngineLog.Error("An observer", error));
    }

    public override long GetTimestamp() => (long)(Clock.ScaledNow * TimeSpan.TicksPerSecond);

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        var timer = new LoopTimer(callback, state);
        timer.Change(dueTime, period);
        // Also listed while its due time is infinite, so that a later Change can still start it.
        Loop.Timers.Add(timer);
        return timer;
    }

    private sealed class LoopFrames : FrameProvider
    {
        public override long GetFrameCount() => Clock.Frame;
        public override void Register(IFrameRunnerWorkItem callback) => Loop.Streams.Add(new FrameWork(callback));
    }

    private sealed class FrameWork(IFrameRunnerWorkItem work) : IStepped
    {
        public bool Step()
        {
            try
            {
                return work.MoveNext(Clock.Frame);
            }
            catch (Exception error)
            {
                EngineLog.Error("A stream", error);
                // Drops the failed work from the list, so it isn't called again.
                return false;
            }
        }
    }

    private sealed class LoopTimer(TimerCallback callback, object? state) : ITimer, IStepped
    {
        private double _due = double.PositiveInfinity;
        private double _period;
        private bool _disposed;

        public bool Change(TimeSpan dueTime, TimeSpan period)
        {
            // A negative due time, such as Timeout.InfiniteTimeSpan, parks the timer until the
            // next Change.
            _due = dueTime < TimeSpan.Zero ? double.PositiveInfinity : Clock.ScaledNow + dueTime.TotalSeconds;
            _period = period.TotalSeconds;
            return !_disposed;
        }

        public bool Step()
        {
            if (!_disposed && Clock.Reached(_due))
            {
                // Set before the callback, so that a Change made there wins. Counting from the due
                // time avoids drift: due 2.0 with period 0.5 gives 2.5, even if the frame came at
                // 2.1.
                _due = _period > 0 ? _due + _period : double.PositiveInfinity;
                callback(state);
            }
            return !_disposed;
        }

        /// <summary>
        /// Only marks the timer; its next Step returns false and thereby removes it.
        /// </summary>
        public void Dispose() => _disposed = true;

        public ValueTask DisposeAsync()
        {
            Dispose();
            return ValueTask.CompletedTask;
        }
    }
}
