namespace Tiv;

/// <summary>A page of a window with tabs.</summary>
internal class CUIGroupView : CUIWindow
{
    public CUIGroupView() => m_blUseEscape = false;

    public int GroupViewID { get; private set; }

    public void OpenView(int viewID)
    {
        bool turns = ACTIVE && viewID != GroupViewID; // several tabs can share a page
        GroupViewID = viewID;
        if (turns)
        {
            Node.Get<AnsweredPage>()?.Begin();
        }
        Open();
    }

    /// <summary>Forgets what the page has shown.</summary>
    public virtual void ViewClear() { }

    protected override void UIInitial()
    {
        base.UIInitial();
        Node.Add<AnsweredPage>();
    }
}
