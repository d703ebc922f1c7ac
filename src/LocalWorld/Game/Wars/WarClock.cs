namespace Tiv.LocalWorld.Game;

/// <summary>Runs the phases of a war, one after another.</summary>
internal sealed class WarClock
{
    private double _left;
    private Action? _next;

    public bool IsRunning => _next != null;

    public void Run(double seconds, Action next) => (_left, _next) = (seconds, next);

    public void Tick(double seconds)
    {
        if (_next != null && (_left -= seconds) <= 0)
        {
            Hurry();
        }
    }

    /// <summary>Ends the present phase at once.</summary>
    public void Hurry()
    {
        Action? next = _next;
        _next = null;
        next?.Invoke();
    }

    public void Stop() => _next = null;
}
