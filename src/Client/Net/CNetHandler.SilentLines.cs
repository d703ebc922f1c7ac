namespace Tiv;

/// <summary>
/// Notices connections that broke without an error: a silent server is asked a harmless question. A jump of the device's clock, as
/// after sleep mode, also ends the connection.
/// </summary>
internal sealed partial class CNetHandler
{
    private static readonly TimeSpan s_quietTime = TimeSpan.FromSeconds(10);
    private static readonly TimeSpan s_replyTime = TimeSpan.FromSeconds(5);
    private static readonly TimeSpan s_nap = TimeSpan.FromMinutes(1);

    /// <summary>When the question was sent; 0 if the connection isn't silent.</summary>
    private long _asked;

    /// <summary>The time of the last frame, by the device's clock and by the time that the device was awake.</summary>
    [Lasts(Life.Program)] private (DateTimeOffset Device, double Awake) _seen;

    private void WatchLine()
    {
        if (HasJumped() && CurrConnector is { IsConnected: true } old)
        {
            Abandon(old);
        }
        else if ((m_NextConnector ?? CurrConnector) is not { IsConnected: true } line || line.Quiet < s_quietTime)
        {
            _asked = 0;
        }
        else if (_asked == 0)
        {
            _asked = GameTimer.Device.GetTimestamp();
            cs_content_block_list_req();
        }
        else if (GameTimer.Device.GetElapsedTime(_asked) >= s_replyTime)
        {
            _asked = 0;
            Abandon(line);
        }
    }

    private bool HasJumped()
    {
        (DateTimeOffset device, double awake) = _seen;
        _seen = (GameTimer.Device.GetUtcNow(), Clock.RealNow);
        return device != default && (_seen.Device - device - TimeSpan.FromSeconds(_seen.Awake - awake)).Duration() > s_nap;
    }
}
