namespace Tiv;

/// <summary>A small icon on a slot that shows one socket: open, or with its rune.</summary>
internal sealed class CUISmallRuneSlot : CUIBase
{
    [Widget] private Node activatedRune = null!;

    public void SetActiveRuneSlot(bool isActive) => activatedRune.ActiveSelf = isActive;
}
