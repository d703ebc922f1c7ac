namespace Tiv;

/// <summary>
/// A line can die without a word: nothing arrives, and nothing is refused. A server that was quiet for long is asked
/// something harmless; one that stays quiet is gone.
/// </summary>
internal sealed partial class CNetHandler
{
    private static readonly TimeSpan QuietTime = TimeSpan.FromSeconds(10);
    private static readonly TimeSpan ReplyTime = TimeSpan.FromSeconds(5);

    /// <summary>When the quiet server was asked; 0 while it talks.</summary>
    private long _asked;

    private void WatchLine()
    {
        if ((m_NextConnector ?? CurrConnector) is not { IsConnected: true } line || line.Quiet < QuietTime)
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
}
