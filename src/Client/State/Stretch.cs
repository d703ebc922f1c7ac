namespace Tiv;

/// <summary>Time that runs only now and then, known by the moment at which it began: nobody has to count it, so it also runs while nobody looks.</summary>
internal struct Stretch
{
    private long _since;

    public bool Runs { get; private set; }
    public readonly int Passed => Runs ? (int)Math.Max(0, GameTimer.GetServerTime() - _since) : 0;

    /// <summary>Begins anew, or rests. What has passed until now is for the caller to take off.</summary>
    public int Turn(bool runs)
    {
        int passed = Passed;
        Runs = runs;
        Forget();
        return passed;
    }

    /// <summary>What had passed is known to whoever told the time anew.</summary>
    public void Forget() => _since = Runs ? GameTimer.GetServerTime() : 0;
}
