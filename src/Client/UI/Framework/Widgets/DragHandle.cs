namespace Tiv;

/// <summary>Follows the pointer that holds it, and slides back unless it was let go in the right place.</summary>
internal abstract class DragHandle : CUIBase, IPointer
{
    protected Vector2 startPosition;

    protected UIBox Handle => Node.Get<UIBox>()!;
    protected virtual bool CanDrag => true;

    public bool TakesTaps => false;

    public void OnPointer(PointerKind kind, PointerEvent pointer)
    {
        if (!CanDrag)
        {
            return;
        }
        switch (kind)
        {
            case PointerKind.DragBegin:
                startPosition = Handle.Offset;
                Begin();
                break;
            case PointerKind.DragStep when Node.Parent!.Get<UIBox>()!.ToLocal(pointer.Position, out Vector2 at):
                Handle.Slide(at);
                break;
            case PointerKind.DragEnd when pointer.Lost:
                Handle.Slide(startPosition);
                GiveUp();
                break;
            case PointerKind.DragEnd when !Drop():
                Handle.Slide(startPosition);
                break;
            case PointerKind.Click when pointer.Dragged == null:
                Click();
                break;
        }
    }

    protected virtual void Begin() { }
    protected virtual void Click() { }

    /// <summary>It was taken out of the player's hand, who has decided nothing.</summary>
    protected virtual void GiveUp() { }

    /// <summary>False where it can't stay.</summary>
    protected abstract bool Drop();
}
