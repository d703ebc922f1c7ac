namespace Tiv;

/// <summary>A window with an animation that reveals a result at its end. The bag, the battle power and offers aren't updated until then, because they would give the result away.</summary>
internal interface IResultShow
{
    bool KeepsSecret { get; }

    /// <summary>Skips to the result. The back key and the close button do this first, so that the player always sees the result.</summary>
    void EndShow();
}
