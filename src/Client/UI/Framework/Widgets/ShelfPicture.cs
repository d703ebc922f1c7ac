namespace Tiv;

/// <summary>Hides the picture at the bottom of a list when the entries reach it.</summary>
internal sealed class ShelfPicture : Component
{
    protected override void OnLateFrame()
    {
        Node picture = Node.Child(0);
        float room = Node.Get<UIBox>()!.Size.Y - picture.Get<UIBox>()!.Size.Y;
        bool free = true;
        for (int place = Node.Index + 1; place < Node.Parent!.ChildCount; place++)
        {
            Node entries = Node.Parent.Child(place);
            free &= !entries.ActiveSelf || (entries.Get<ScrollArea>()?.Content ?? entries.Get<UIBox>()!).Size.Y <= room;
        }
        picture.ActiveSelf = free;
    }
}
