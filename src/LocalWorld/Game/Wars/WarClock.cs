namespace Tiv.LocalWorld.Game;

/// <summary>The phases of a war: each lasts its time, then the next one begins.</summary>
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

    /// <summary>Ends the phase now.</summary>
    public void Hurry()
    {
        Action? next = _next;
        _next = null;
        next?.Invoke();
    }

    public void Stop() => _next = null;
}
