namespace Tiv;

/// <summary>
/// A time that has to pass before something may happen again, such as a second request. It is counted in real seconds, and goes on
/// if its window is closed and opened again.
/// </summary>
internal sealed class Pause(float seconds)
{
    private double _until;

    public bool Runs => Clock.RealNow < _until;

    /// <summary>Seconds until it is over; 0 if it doesn't run.</summary>
    public float Left => (float)Math.Max(0, _until - Clock.RealNow);

    public void Begin() => _until = Clock.RealNow + seconds;
    public void End() => _until = 0;

    /// <summary>Switches the button on if the pause is over and there is no other reason against it. Has to be called in every frame.</summary>
    public void Show(Control button, string? why = null)
    {
        why ??= Needs.Ready(!Runs);
        if (button.WhyOff != why)
        {
            CGameUtility.SetButtonActive(button, why);
        }
    }
}
