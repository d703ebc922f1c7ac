namespace Tiv;

/// <summary>A list that holds until a time is asked for anew once that has passed, and not again before the answer.</summary>
internal sealed class Renewal
{
    private long _askedFor = long.MinValue;

    /// <summary>Another list is looked at.</summary>
    public void Begin() => _askedFor = long.MinValue;

    /// <summary>True once: then it is to be asked for.</summary>
    public bool IsDue(long until)
    {
        bool due = until < GameTimer.GetServerTime() && until != _askedFor;
        _askedFor = due ? until : _askedFor;
        return due;
    }
}
