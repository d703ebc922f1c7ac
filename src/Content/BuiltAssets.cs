/*
 * Looks files up by name alone, ignoring folders, so paths that end in the same file name give the
 * same bytes.
 */
namespace Tiv.Content;

/// <summary>Provides finished files from memory, without writing them to disk.</summary>
internal sealed class BuiltAssets(Dictionary<string, byte[]> tables) : IAssets
{
    public T? Get<T>(string path) where T : EngineObject =>
        tables.TryGetValue(Path.GetFileName(path), out byte[]? file) ? new BytesAsset(file) as T : null;

    public Pending<T> Begin<T>(string path) where T : EngineObject
    {
        var pending = new Pending<T>();
        // Completed before it is returned, with null if the file is missing or T doesn't fit.
        pending.Complete(Get<T>(path));
        return pending;
    }

    public void Mount(string package, Stream content) => throw new NotSupportedException();
    public void Unmount(string package, bool destroyLoaded) => throw new NotSupportedException();
    public void ReleaseUnused() { }
}
