namespace Tiv;

/// <summary>Repeats the steps of the plus and minus buttons beside an amount while one is held down.</summary>
/// <param name="less">The minus button.</param>
/// <param name="more">The plus button.</param>
/// <param name="every">Seconds between two steps; 0 for a step in each frame.</param>
internal sealed class HeldSteps(Control less, Control more, float every)
{
    private const float Begins = 0.5f;
    private float _held;

    /// <summary>Steps were made while the button was held, so its release doesn't count as a click.</summary>
    public bool HasStepped { get; private set; }

    /// <summary>Called in each frame. Returns the step to make now: 1, -1 or 0.</summary>
    public int Next()
    {
        int step = more.State == ControlState.Pressed ? 1 : less.State == ControlState.Pressed ? -1 : 0;
        _held = step == 0 ? 0 : _held + GameTimer.DeltaTime;
        if (_held < Begins)
        {
            HasStepped &= step != 0;
            return 0;
        }
        _held -= every;
        HasStepped = true;
        return step;
    }
}
