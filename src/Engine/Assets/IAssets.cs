namespace Tiv.Engine;

/// <summary>
/// What the game loads: by path without extension, letter case ignored. What doesn't exist is null, never an error.
/// </summary>
public interface IAssets
{
    T? Get<T>(string path) where T : EngineObject;
    Pending<T> Begin<T>(string path) where T : EngineObject;
    void Mount(string package, Stream content);
    void Unmount(string package, bool destroyLoaded);
    void ReleaseUnused();
}

/// <summary>A loading in the background; routines can yield it.</summary>
public sealed class Pending<T> : WaitObject where T : EngineObject
{
    private volatile bool _done;

    public T? Result { get; private set; }
    public float Progress { get; set; }
    public override bool KeepWaiting => !_done;

    public void Complete(T? result)
    {
        Result = result;
        Progress = 1;
        _done = true;
    }
}

/// <summary>A tree of nodes to be made as often as wanted.</summary>
/// <param name="prepare">See <see cref="Prepare"/>.</param>
public class Template(Func<Node?, Node> make, Func<TimeSpan, bool>? prepare = null) : EngineObject
{
    public Node Create(Node? parent) => make(parent);

    /// <summary>Does work of the first creation beforehand, for so long. True when nothing is left to do.</summary>
    public bool Prepare(TimeSpan time) => prepare?.Invoke(time) ?? true;
}

/// <summary>A file as it is.</summary>
public sealed class BytesAsset(byte[] bytes) : EngineObject
{
    public ReadOnlyMemory<byte> Bytes { get; } = bytes;
}
