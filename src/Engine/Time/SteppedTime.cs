using R3;

namespace Tiv.Engine;

/// <summary>A clock that moves only when the game is stepped.</summary>
public class SteppedTime(DateTimeOffset start) : TimeProvider
{
    private static TimeSpan Passed => TimeSpan.FromSeconds(Clock.RealNow);

    /// <summary>Always UTC, so that scripts and tests run the same on every machine.</summary>
    public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override long GetTimestamp() => Passed.Ticks;

    public override DateTimeOffset GetUtcNow() => start + Passed;

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) =>
        ObservableSystem.DefaultTimeProvider.CreateTimer(callback, state, dueTime, period);
}
