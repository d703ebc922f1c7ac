namespace Tiv;

/// <summary>Time that only runs at certain times. Only the moment when it was started is stored, so it needs no updates.</summary>
internal struct Stretch
{
    private long _since;

    public bool Runs { get; private set; }
    public readonly int Passed => Runs ? (int)Math.Max(0, GameTimer.GetServerTime() - _since) : 0;

    /// <summary>Starts or stops the time. Returns the seconds passed since the last start, which the caller has to subtract.</summary>
    public int Turn(bool runs)
    {
        int passed = Passed;
        Runs = runs;
        Forget();
        return passed;
    }

    /// <summary>Starts again from now, because the server has sent a new time.</summary>
    public void Forget() => _since = Runs ? GameTimer.GetServerTime() : 0;
}
