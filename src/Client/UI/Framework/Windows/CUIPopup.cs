namespace Tiv;

/// <summary>A small window that lies above others.</summary>
internal class CUIPopup : CUIWindow
{
    public override void Open()
    {
        base.Open();
        Node.Index = (Node.Parent?.ChildCount ?? 1) - 1;
    }
}
