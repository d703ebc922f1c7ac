namespace Tiv;

/// <summary>
/// Decides when a list has to be requested again that is only valid until a certain time. If the server's clock is a little
/// slower, it answers with the same time again: then each further request waits twice as long.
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
