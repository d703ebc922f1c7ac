/*
 * Take reuses a returned buffer as it was left, or creates one when none is idle.
 */
namespace Tiv;

/// <summary>Unused message buffers, shared by all threads.</summary>
[Lasts(Life.Program)]
internal sealed class MessagePool
{
    private readonly Queue<CNetMsg> _idle = new();
    private readonly Lock _lock = new();

    public CNetMsg Take()
    {
        lock (_lock)
        {
            return _idle.TryDequeue(out CNetMsg? msg) ? msg : new CNetMsg();
        }
    }

    /// <summary>
    /// The caller must not use the message afterwards, as another thread may take it at once.
    /// </summary>
    public void Give(CNetMsg msg)
    {
        lock (_lock)
        {
            _idle.Enqueue(msg);
        }
    }
}
