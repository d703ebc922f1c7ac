using R3;

namespace Tiv.Engine;

/// <summary>A device on which no more time passes than the game was stepped by.</summary>
public class SteppedTime(DateTimeOffset start) : TimeProvider
{
    private static TimeSpan Passed => TimeSpan.FromSeconds(Clock.RealNow);

    /// <summary>Scripts and tests go the same way on every machine.</summary>
    public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override long GetTimestamp() => Passed.Ticks;

    public override DateTimeOffset GetUtcNow() => start + Passed;

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) =>
        ObservableSystem.DefaultTimeProvider.CreateTimer(callback, state, dueTime, period);
}
