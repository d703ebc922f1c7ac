namespace Tiv;

/// <summary>A popup inside the window for pets. The back key closes the topmost one.</summary>
internal abstract class PetLayer : CUIBase
{
    /// <summary>False for popups that can only be closed with their own buttons.</summary>
    public virtual bool TakesBackKey => true;

    public virtual void Close() => ACTIVE = false;
}
