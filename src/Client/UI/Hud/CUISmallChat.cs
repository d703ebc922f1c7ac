namespace Tiv;

/// <summary>Shows the last lines of the chat and the system while the chat window is closed.</summary>
internal sealed class CUISmallChat : CUIWindow
{
    private const int Most = 5;
    private const float LineTime = 10;

    [Widget] private CUIListView m_UIListView = null!;
    [Widget] private Node m_Image_BG = null!;
    [Widget] private UIButton m_Btn_BG = null!;
    private float _left;

    public CUISmallChat() => m_blUseEscape = m_blCloseDestroy = false;

    public void OffSmallChat() => m_Image_BG.ActiveSelf = false;
    public bool IsActive() => m_Image_BG.ActiveSelf;

    /// <param name="instead">Text of an earlier line that the new one replaces, because it includes it.</param>
    public void UpdateChat(string text, string? instead = null)
    {
        int earlier = m_UIListView.List.ToList().FindIndex(row => row.GetBelow<Label>()!.Text == instead);
        if (earlier >= 0 || m_UIListView.ListCount >= Most)
        {
            Release(Math.Max(0, earlier));
        }
        m_UIListView.AddObject().GetBelow<Label>()!.Text = text;
        if (m_UIListView.ListCount == 1)
        {
            _left = LineTime;
        }
        ShowGround(); // at once: otherwise the first line would have no background for a moment
    }

    /// <summary>Hides older lines while the panel above needs their room. The newest line always stays.</summary>
    public void KeepBelow(UIBox panel)
    {
        panel.LayoutNow();
        UIBox list = m_UIListView.Node.Get<UIBox>()!;
        float top = list.Min.Y;
        for (int line = m_UIListView.ListCount - 1; line >= 0; line--)
        {
            Node row = m_UIListView.List[line];
            top += row.Get<UIBox>()!.Size.Y;
            row.ActiveSelf = line == m_UIListView.ListCount - 1 || !panel.Covers(list.ToScreen(new Vector2(list.Min.X, top)));
            top += m_UIListView.Node.Get<LayoutGroup>()!.Gap;
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        SetVisible(true);
        OffSmallChat();
        m_Btn_BG.Clicked.Add(static () => CUIManager.s_Instance.OpenWindow(UI_UID.Chat));
        SetSmallChatTouch();
        this.Hear(COption.Changed, SetSmallChatTouch);
        this.Hear(CNetData.s_Instance.ChatAdded, ChattingHelper.UpdateSmallChat);
    }

    protected override void OnFrame()
    {
        HearKey();
        m_UIListView.Node.ActiveSelf = !LargeWords.AreLow;
        _left -= LargeWords.AreLow ? 0 : Clock.Delta; // lines that are hidden, here or by a page, don't grow older
        if (m_UIListView.ListCount > 0 && _left <= 0)
        {
            Release(0);
        }
        ShowGround();
    }

    private void ShowGround() =>
        m_Image_BG.ActiveSelf = m_UIListView is { ListCount: > 0, Node.ActiveSelf: true } && !CUIManager.s_Instance.IsVisible(UI_UID.Chat);

    /// <summary>Opens the chat when the player presses enter.</summary>
    private void HearKey()
    {
        if (CUIManager.s_Instance.HearsKeys && !CUIManager.s_Instance.IsVisible(UI_UID.DeathPopup) && Input.Pressed(Key.Enter))
        {
            m_Btn_BG.Tap();
            CUIManager.s_Instance.GetWindow<CUIChatting>()?.Write();
        }
    }

    /// <summary>Applies the option that lets taps go through the chat to the world.</summary>
    private void SetSmallChatTouch() => m_Btn_BG.Node.ActiveSelf = COption.SmallChatTouch;

    private void Release(int row)
    {
        m_UIListView.ReleaseObject(row);
        if (row == 0)
        {
            _left = LineTime;
        }
    }
}
