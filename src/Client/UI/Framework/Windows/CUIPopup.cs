namespace Tiv;

/// <summary>A window above the others.</summary>
internal class CUIPopup : CUIWindow
{
    public override void Open()
    {
        base.Open();
        Node.Index = (Node.Parent?.ChildCount ?? 1) - 1;
    }
}
