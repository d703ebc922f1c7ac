namespace Tiv;

/// <summary>Idle packet buffers; shared by the socket threads and the main thread.</summary>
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

    public void Give(CNetMsg msg)
    {
        lock (_lock)
        {
            _idle.Enqueue(msg);
        }
    }
}
