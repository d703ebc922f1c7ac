namespace Tiv.Engine;

/// <summary>
/// Whatever can be destroyed: nodes, components and loaded assets. A destroyed object equals null;
/// <c>is null</c> still tells whether a reference was ever set.
/// </summary>
public abstract class EngineObject
{
    private static int s_made;

    private readonly int _number = ++s_made; // copies of whole windows ask for it, and the runtime's own is slow the first time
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

    /// <summary>Destroys at the end of the frame; until then the object stays usable.</summary>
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

    /// <summary>Gives back what the object holds. Runs once.</summary>
    private protected virtual void DestroyCore() => OnReleased();

    /// <summary>For assets: free the memory behind them.</summary>
    protected virtual void OnReleased() { }
}

public static class Objects
{
    /// <summary>The object, or null when it has been destroyed, for use before <c>?.</c> and <c>??</c>.</summary>
    public static T? Alive<T>(this T? target) where T : EngineObject => target == null ? null : target;
}
