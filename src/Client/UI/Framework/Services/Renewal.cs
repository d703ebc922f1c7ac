namespace Tiv;

/// <summary>
/// Decides when a list that is valid until a certain time has to be requested again. If the answer has the same time, because
/// the server's clock is slower, each further request waits twice as long.
/// </summary>
internal sealed class Renewal
{
    private const int Patience = 4;
    private long _askedFor = long.MinValue;
    private long _asksAgain;
    private int _patience;

    /// <summary>Called when another list is shown.</summary>
    public void Begin() => _askedFor = long.MinValue;

    /// <summary>True in the frame in which the list has to be requested again.</summary>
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
