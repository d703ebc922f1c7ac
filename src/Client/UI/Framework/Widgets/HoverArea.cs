namespace Tiv;

/// <summary>Reports when the mouse enters or leaves an element, without taking any input from it.</summary>
internal sealed class HoverArea : CUIBase, IPointer
{
    public Signal<bool> Hovered { get; } = new();

    public bool TakesTaps => false;

    public void OnPointer(PointerKind kind, PointerEvent pointer)
    {
        pointer.Passed = true;
        if (kind is PointerKind.Enter or PointerKind.Exit)
        {
            Hovered.Raise(kind == PointerKind.Enter);
        }
    }

    protected override void OnHidden() => Hovered.Raise(false);
}
