/*
 * Runs a chain of timed calls: each notice that is shown plans its own hiding and the notice after
 * it, so OnCreate only has to start the first one. RepeatMessageHelper picks the text, which goes
 * to the label and to the chat. OnFrame hides the line once HasRoom turns false and doesn't bring
 * it back, so the rest of that notice can only be read in the chat.
 */
namespace Tiv;

/// <summary>Shows a line of news now and then. Since it also stands in the chat, it makes way for notices, clocks, menus and the open chat.</summary>
internal sealed class CUIRepeatMessage : CUIBase
{
    [Widget] private Node m_goMessage = null!;
    [Widget] private Label m_txtMessage = null!;

    private static bool HasRoom => Turns.MaySay(NewsKind.Rolling) && !CMapManager.IsQuiet
        && CUIManager.s_Instance.m_UIMainHUD is not { ClockHeight: > 0 };

    public void OffMessage() => m_goMessage.ActiveSelf = false;

    protected override void OnCreate()
    {
        OffMessage();
        CallAfter(CGameTable.GameConfig.GameNotice_Interval, ExecuteGameNoticeMessage);
    }

    protected override void OnHidden() => OffMessage();

    protected override void OnFrame()
    {
        if (!HasRoom)
        {
            OffMessage();
        }
    }

    private void ExecuteGameNoticeMessage()
    {
        if (RepeatMessageHelper.s_Instance.Next(GameTimer.GetServerTimeToDateTime()) is not { } notice)
        {
            return;
        }
        if (Node.Active)
        {
            m_txtMessage.Text = notice.Message;
            // The table holds the color without its "#"; a value that can't be parsed gives white.
            m_txtMessage.Color = Color.TryParse($"#{notice.Color}", out Color color) ? color : Color.White;
            m_goMessage.ActiveSelf = HasRoom;
            ChattingHelper.SystemChat(CUIChatting.EChatType.CT_SYSTEM_GAMETIP, $"<color=#{notice.Color}>{notice.Message}</color>");
        }
        CallAfter(CGameTable.GameConfig.GameNotice_Exposuretime, OffMessage);
        // Counted from now, not from the hiding: with an exposure of 10 and an interval of 60, the
        // next notice comes after 70.
        CallAfter(CGameTable.GameConfig.GameNotice_Exposuretime + CGameTable.GameConfig.GameNotice_Interval, ExecuteGameNoticeMessage);
    }
}
