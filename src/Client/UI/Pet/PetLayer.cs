namespace Tiv;

/// <summary>A popup inside the window of pets. The back key closes the one on top.</summary>
internal abstract class PetLayer : CUIBase
{
    /// <summary>Some are only left by their own buttons.</summary>
    public virtual bool TakesBackKey => true;

    public virtual void Close() => ACTIVE = false;
}
