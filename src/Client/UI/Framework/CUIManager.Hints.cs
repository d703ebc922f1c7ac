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
