namespace Tiv;

/// <summary>
/// A list that holds until a time is asked for anew once that has passed. A server whose clock is a little slower names the same
/// time once more: then it is asked again, each time after twice as long.
/// </summary>
internal sealed class Renewal
{
    private const int Patience = 4;
    private long _askedFor = long.MinValue;
    private long _asksAgain;
    private int _patience;

    /// <summary>Another list is looked at.</summary>
    public void Begin() => _askedFor = long.MinValue;

    /// <summary>True for a moment: then it is to be asked for.</summary>
    public bool IsDue(long until)
    {
        long now = GameTimer.GetServerTime();
        bool again = until == _askedFor;
        if (until >= now || (again && now < _asksAgain))
        {
            return false;
        }
        _patience = again ? _patience * 2 : Patience;
        (_askedFor, _asksAgain) = (until, now + _patience);
        return true;
    }
}
