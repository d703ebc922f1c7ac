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
        m_UIListView.AddObject().GetBelow<Label>()!.Text = text;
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
        CNetHandler.s_Instance.Gained.Add(WriteGain);
    }

    protected override void OnDestroyed()
    {
        CNetHandler.s_Instance.SystemLine.Remove(WriteSystem);
        CNetHandler.s_Instance.Gained.Remove(WriteGain);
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

    private void WriteGain(CNetHandler.Gain gain)
    {
        string key = gain.Type switch
        {
            EPropertType.GOLD => "msg_get_gold",
            EPropertType.EXP => "msg_get_exp",
            EPropertType.DIA => "msg_get_dia",
            EPropertType.HONOR_COIN => "msg_get_honor_coin",
            EPropertType.GUILD_COIN => "msg_get_guild_coin",
            EPropertType.MILEAGE => "msg_get_mileage",
            EPropertType.NORMAL_SOUL => "msg_get_soul",
            EPropertType.NATURE_SOUL => "msg_get_recoverysoul",
            EPropertType.WORLD_COIN => "msg_get_world_coin",
            EPropertType.SEASON_COIN => "msg_get_season_coin",
            EPropertType.REDGEM => "msg_get_redgem",
            _ => "",
        };
        if (key.Length > 0)
        {
            WriteSystem(CLocalization.Format(key, StringHelper.GroupSeparator(gain.Count)));
        }
    }
}
