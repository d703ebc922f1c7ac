namespace Tiv;

/// <summary>
/// A line can die without a word: nothing arrives, and nothing is refused. A server that was quiet for long is asked
/// something harmless; one that stays quiet is gone. A line to this device outlives its sleep, but the world has gone on:
/// it is given up, too, and with the next one everything is learned anew, the time above all. So it is when the device's clock
/// is put right or wrong: a world on this device goes by it.
/// </summary>
internal sealed partial class CNetHandler
{
    private static readonly TimeSpan QuietTime = TimeSpan.FromSeconds(10);
    private static readonly TimeSpan ReplyTime = TimeSpan.FromSeconds(5);
    private static readonly TimeSpan Nap = TimeSpan.FromMinutes(1);

    /// <summary>When the quiet server was asked; 0 while it talks.</summary>
    private long _asked;

    /// <summary>The last frame: by the device's clock, and by the time that it was awake.</summary>
    [Lasts(Life.Program)] private (DateTimeOffset Device, double Awake) _seen;

    private void WatchLine()
    {
        if (HasJumped() && CurrConnector is { IsConnected: true } old)
        {
            Abandon(old);
        }
        else if ((m_NextConnector ?? CurrConnector) is not { IsConnected: true } line || line.Quiet < QuietTime)
        {
            _asked = 0;
        }
        else if (_asked == 0)
        {
            _asked = GameTimer.Device.GetTimestamp();
            cs_content_block_list_req();
        }
        else if (GameTimer.Device.GetElapsedTime(_asked) >= ReplyTime)
        {
            _asked = 0;
            Abandon(line);
        }
    }

    private bool HasJumped()
    {
        (DateTimeOffset device, double awake) = _seen;
        _seen = (GameTimer.Device.GetUtcNow(), Clock.RealNow);
        return device != default && (_seen.Device - device - TimeSpan.FromSeconds(_seen.Awake - awake)).Duration() > Nap;
    }
}
