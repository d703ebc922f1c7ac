namespace Tiv;

/// <summary>One socket on a slot, open or filled.</summary>
internal sealed class CUISmallRuneSlot : CUIBase
{
    [Widget] private Node activatedRune = null!;

    public void SetActiveRuneSlot(bool isActive) => activatedRune.ActiveSelf = isActive;
}
