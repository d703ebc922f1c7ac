namespace Tiv;

/// <summary>Hints beside things, and the picture that follows a finger.</summary>
internal sealed partial class CUIManager
{
    [Widget] private CUIItemNameTooltip m_ItemNameObj = null!;
    [Widget] private CUIBuffTooltip m_BuffObj = null!;

    /// <summary>The picture of what is being dragged; made when something is dragged for the first time.</summary>
    public static Picture? s_DraggedIcon { get; private set; }

    public void ItemNameToolTip(string text, UIBox target) => m_ItemNameObj.SetTarget(text, target, above: true);
    public void PetCollectToolTip(string text, UIBox target) => m_ItemNameObj.SetTarget(text, target, above: false);
    public void BuffToolTip(uint buff, UIBox target) => m_BuffObj.SetTarget(target, buff);

    /// <summary>Null ends the dragging.</summary>
    public static void SetDraggedIcon(Picture? image)
    {
        if (image == null)
        {
            if (s_DraggedIcon != null)
            {
                s_DraggedIcon.Node.ActiveSelf = false;
                s_DraggedIcon.Sprite = null;
            }
            return;
        }
        s_DraggedIcon = s_DraggedIcon.Alive() ?? MakeDraggedIcon(HasInstance ? s_Instance.Node : image.Node.GetAbove<Canvas>()!.Node);
        s_DraggedIcon.Sprite = image.Sprite;
        s_DraggedIcon.Box.ExtraSize = image.Box.Size;
        s_DraggedIcon.Node.LocalRotation = image.Node.LocalRotation;
        s_DraggedIcon.Node.ActiveSelf = true;
        PlaceDraggedIcon(image.Box.ScreenMiddle);
    }

    public static void SetDraggedPosition(PointerEvent pointer)
    {
        if (s_DraggedIcon != null)
        {
            PlaceDraggedIcon(pointer.Position);
        }
    }

    private static Picture MakeDraggedIcon(Node canvas)
    {
        var node = new Node("DraggedIcon", canvas);
        node.Add<UIBox>();
        node.Add<UIGroup>().CatchesTouches = false; // the slot below has to feel the drop
        Picture icon = node.Add<Picture>();
        icon.KeepShape = true;
        return icon;
    }

    private static void PlaceDraggedIcon(Vector2 screen)
    {
        Node icon = s_DraggedIcon!.Node;
        if (icon.Parent!.Get<UIBox>() is { } layer && layer.ToLocal(screen, out Vector2 at))
        {
            icon.Get<UIBox>()!.Slide(at);
        }
    }
}
