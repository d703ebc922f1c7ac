namespace Tiv;

/// <summary>A small window that lies above others.</summary>
internal class CUIPopup : CUIWindow
{
    public override void Open()
    {
        base.Open();
        Node.Index = (Node.Parent?.ChildCount ?? 1) - 1;
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        if (CNetHandler.HasInstance)
        {
            this.Hear(CNetHandler.s_Instance.ChoiceLost, LetGo);
        }
    }

    /// <summary>What was chosen here may have been done, though no answer came. So nobody should choose it again.</summary>
    private void LetGo()
    {
        if (IsVisible && CloseMoveScene && !AsksAnew)
        {
            Close();
        }
    }
}
