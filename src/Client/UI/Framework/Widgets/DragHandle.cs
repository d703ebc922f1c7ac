namespace Tiv;

/// <summary>A handle that follows the pointer, and slides back if it is released in the wrong place.</summary>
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

    /// <summary>Called when the drag is interrupted, so that the player hasn't decided anything.</summary>
    protected virtual void GiveUp() { }

    /// <summary>Called when the player releases the handle. False if it has to slide back.</summary>
    protected abstract bool Drop();
}
