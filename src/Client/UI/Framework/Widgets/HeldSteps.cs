namespace Tiv;

/// <summary>Held down, the buttons beside an amount go on by themselves.</summary>
/// <param name="less">The button that takes one away.</param>
/// <param name="more">The one that adds one.</param>
/// <param name="every">Seconds from step to step; 0 for one in each frame.</param>
internal sealed class HeldSteps(Control less, Control more, float every)
{
    private const float Begins = 0.5f;
    private float _held;

    /// <summary>Steps were made since the button went down: its release isn't another one.</summary>
    public bool HasStepped { get; private set; }

    /// <summary>Asked in each frame: 1, -1 or 0.</summary>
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
