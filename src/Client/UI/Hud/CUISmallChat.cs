namespace Tiv;

/// <summary>The last lines of the chat and of the system, while the chat window is closed.</summary>
internal sealed class CUISmallChat : CUIWindow
{
    private const int Most = 5;
    private const float LineTime = 10;

    [Widget] private CUIListView m_UIListView = null!;
    [Widget] private Node m_Image_BG = null!;
    private double m_ftEndTime;

    public CUISmallChat() => m_blUseEscape = m_blCloseDestroy = false;

    public void OffSmallChat() => m_Image_BG.ActiveSelf = false;
    public bool IsActive() => m_Image_BG.ActiveSelf;

    public void UpdateChat(string text)
    {
        m_Image_BG.ActiveSelf = !CUIManager.s_Instance.IsVisible(UI_UID.Chat);
        if (m_UIListView.ListCount >= Most)
        {
            ReleaseOldest();
        }
        m_UIListView.AddObject().GetBelow<Label>(inactiveToo: true)!.Text = text;
        if (m_UIListView.ListCount == 1)
        {
            m_ftEndTime = Clock.Now + LineTime;
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        SetVisible(true);
        OffSmallChat();
        CNetHandler.s_Instance.SystemLine.Add(WriteSystem);
    }

    protected override void OnDestroyed()
    {
        CNetHandler.s_Instance.SystemLine.Remove(WriteSystem);
        base.OnDestroyed();
    }

    protected override void OnFrame()
    {
        if (m_UIListView.ListCount == 0 || Clock.Now < m_ftEndTime)
        {
            return;
        }
        ReleaseOldest();
        m_Image_BG.ActiveSelf &= m_UIListView.ListCount > 0;
    }

    private void ReleaseOldest()
    {
        m_UIListView.ReleaseObject(m_UIListView.List[0]);
        m_ftEndTime = Clock.Now + LineTime;
    }

    private void WriteSystem(string text) => UpdateChat($"<color=yellow>{text}</color>");
}
