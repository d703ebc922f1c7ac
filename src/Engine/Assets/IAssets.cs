namespace Tiv.Engine;

/// <summary>Loads the game's assets by their path without extension; letter case doesn't matter. A missing asset is null, never an error.</summary>
public interface IAssets
{
    T? Get<T>(string path) where T : EngineObject;
    Pending<T> Begin<T>(string path) where T : EngineObject;
    void Mount(string package, Stream content);
    void Unmount(string package, bool destroyLoaded);
    void ReleaseUnused();
}

/// <summary>An asset that is being loaded in the background; routines can yield it to wait for it.</summary>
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

/// <summary>=<summary>A tree of nodes that can be created any number of times.</summary></summary>
/// <param name="prepare">See <see cref="Prepare"/>.</param>
public class Template(Func<Node?, Node> make, Func<TimeSpan, bool>? prepare = null) : EngineObject
{
    public Node Create(Node? parent) => make(parent);

    /// <summary>Does part of the work of the first creation beforehand, for at most the given time. True when nothing is left to do.</summary>
    public bool Prepare(TimeSpan time) => prepare?.Invoke(time) ?? true;
}

/// <summary>The bytes of a file, unchanged.</summary>
public sealed class BytesAsset(byte[] bytes) : EngineObject
{
    public ReadOnlyMemory<byte> Bytes { get; } = bytes;
}
