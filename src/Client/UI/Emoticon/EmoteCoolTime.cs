namespace Tiv;

/// <summary>Covers the emotes for a few seconds after one was used.</summary>
internal sealed class EmoteCoolTime : CUIBase
{
    private const float DELAY_SEND_EMOTICON = 3;

    [Widget] private Node m_goDelay = null!;
    [Widget] private Label m_txtColltime = null!;

    /// <summary>Shows an emote and begins the pause.</summary>
    public void Emote(int emoticon)
    {
        if (CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.Emote(emoticon);
        }
        CTimeContentManager.s_Instance.ChattingEmoticonCoolTime = DELAY_SEND_EMOTICON;
    }

    protected override void OnFrame()
    {
        int seconds = (int)MathF.Ceiling(CTimeContentManager.s_Instance.ChattingEmoticonCoolTime);
        m_goDelay.ActiveSelf = seconds > 0;
        if (seconds > 0)
        {
            m_txtColltime.Text = CLocalization.Format("Text_Chat_Macro_Cooltime", seconds);
        }
    }
}
