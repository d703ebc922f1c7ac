namespace Tiv.Engine;

/// <summary>
/// The base of everything that can be destroyed: nodes, components and loaded assets. A destroyed object equals null;
/// <c>is null</c> still tells whether a reference was ever set.
/// </summary>
public abstract class EngineObject
{
    private static int s_made;

    // the hash code, which copying whole windows needs often; the runtime's own is slow when first asked for
    private readonly int _number = ++s_made;
    private bool _dying;

    private bool IsDestroyed { get; set; }

    internal bool Gone => IsDestroyed;

    public static bool operator ==(EngineObject? a, EngineObject? b)
    {
        if (ReferenceEquals(a, b))
        {
            return true;
        }
        if (b is null)
        {
            return a!.IsDestroyed;
        }
        return a is null && b.IsDestroyed;
    }

    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);

    public sealed override bool Equals(object? other) => ReferenceEquals(this, other);
    public sealed override int GetHashCode() => _number;

    /// <summary>Destroys an object at the end of the frame. Until then it can still be used.</summary>
    public static void Destroy(EngineObject? target)
    {
        if (target != null)
        {
            Loop.Destructions.Enqueue(target);
        }
    }

    public static void DestroyNow(EngineObject? target)
    {
        if (target != null && !target._dying)
        {
            target._dying = true;
            target.DestroyCore();
            target.IsDestroyed = true;
        }
    }

    /// <summary>Frees what the object holds. Called only once.</summary>
    private protected virtual void DestroyCore() => OnReleased();

    /// <summary>For assets: frees the memory of the asset.</summary>
    protected virtual void OnReleased() { }
}

public static class Objects
{
    /// <summary>The object, or null if it has been destroyed. Needed before <c>?.</c> and <c>??</c>, which don't notice destroyed objects.</summary>
    public static T? Alive<T>(this T? target) where T : EngineObject => target == null ? null : target;
}
