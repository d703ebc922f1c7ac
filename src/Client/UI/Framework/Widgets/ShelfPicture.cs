namespace Tiv;

/// <summary>The picture at the foot of a shelf goes when the entries reach it: between two rows only its feet would be seen.</summary>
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
