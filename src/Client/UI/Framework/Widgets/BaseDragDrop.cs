/*
 * Plays both parts of a drag: the source shows a copy of its picture under the finger, and the
 * target takes the picture over. DragBegin makes the copy on the canvas, DragStep moves it and
 * DragEnd destroys it, each finding it by the pointer's id. The target's Drop reads the sprite
 * from the dragged element itself and not from the copy, and the source keeps its own picture.
 */
namespace Tiv;

/// <summary>Lets the player drag an element's picture onto another element. Several fingers can do so at once.</summary>
internal sealed class BaseDragDrop : CUIBase, IPointer
{
    private readonly Dictionary<int, UIBox> m_DraggingIcons = [];

    [Authored] private bool IsDrag = true;
    [Authored] private bool IsDrop = true;

    /// <summary>Lights up while a dragged picture could be dropped here.</summary>
    [Widget(Optional = true)] private Graphic? DropHiglightImage = null;
    private Color DropNormalColor = Color.White;
    private Picture? ReceivingImage;

    private static Color DropHiglightColor => Theme.Current.Color("gold");

    public bool TakesTaps => false;

    public void OnPointer(PointerKind kind, PointerEvent pointer)
    {
        switch (kind)
        {
            case PointerKind.DragBegin when IsDrag && ReceivingImage is { Sprite: { } sprite } && Node.GetAbove<Canvas>() is { } canvas:
                // Stored before Place is called, because Place looks the icon up by the pointer's
                // id and would throw without the entry.
                m_DraggingIcons[pointer.Id] = MakeIcon(sprite, canvas.Node);
                Place(pointer);
                break;
            case PointerKind.DragStep when m_DraggingIcons.ContainsKey(pointer.Id):
                Place(pointer);
                break;
            case PointerKind.DragEnd when m_DraggingIcons.Remove(pointer.Id, out UIBox? icon):
                Destroy(icon.Node);
                break;
            // Without a dragged element that has this component and a picture, nothing lights up
            // and the event goes to the default branch, which marks it as passed.
            case PointerKind.Enter when IsDrop && Dropped(pointer) != null:
                Light(DropHiglightColor);
                break;
            case PointerKind.Exit when IsDrop:
                Light(DropNormalColor);
                break;
            case PointerKind.Drop when IsDrop:
                Light(DropNormalColor);
                if (ReceivingImage != null && Dropped(pointer) is { } picture)
                {
                    ReceivingImage.Sprite = picture;
                }
                break;
            default:
                pointer.Passed = true;
                break;
        }
    }

    protected override void OnShown()
    {
        ReceivingImage = Node.Get<Picture>();
        DropNormalColor = DropHiglightImage != null ? DropHiglightImage.Color : Color.White;
    }

    protected override void OnHidden()
    {
        // The icons hang below the canvas and not below this node, so they have to be destroyed
        // one by one if the element is hidden in the middle of a drag.
        foreach (UIBox icon in m_DraggingIcons.Values)
        {
            Destroy(icon.Node);
        }
        m_DraggingIcons.Clear();
        // OnShown takes the current colour as the normal one. If the element were hidden while
        // still lit, the highlight would become its normal colour at the next showing.
        Light(DropNormalColor);
    }

    private static Sprite? Dropped(PointerEvent pointer) =>
        pointer.Dragged.Alive()?.Get<BaseDragDrop>() is { } from ? from.Node.Get<Picture>()?.Sprite : null;

    private static UIBox MakeIcon(Sprite sprite, Node canvas)
    {
        var node = new Node("icon", canvas);
        UIBox box = node.Add<UIBox>();
        box.ExtraSize = sprite.Size;
        node.Add<UIGroup>().CatchesTouches = false; // the element below has to receive the drop
        node.Add<Picture>().Sprite = sprite;
        return box;
    }

    private void Place(PointerEvent pointer)
    {
        UIBox icon = m_DraggingIcons[pointer.Id];
        // If the position can't be converted, the icon stays where it was.
        if (icon.Node.Parent!.Get<UIBox>() is { } layer && layer.ToLocal(pointer.Position, out Vector2 at))
        {
            icon.Slide(at);
        }
    }

    private void Light(Color color)
    {
        if (DropHiglightImage != null)
        {
            DropHiglightImage.Color = color;
        }
    }
}
