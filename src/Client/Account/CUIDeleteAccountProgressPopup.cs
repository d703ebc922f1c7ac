namespace Tiv;

/// <summary>Tells players whose account is being deleted that they can still cancel this within a week.</summary>
internal sealed class CUIDeleteAccountProgressPopup : CUIBase
{
    private static readonly TimeSpan s_grace = TimeSpan.FromDays(7);

    private Label m_TextRequestDate = null!;
    private Label m_TextLimitDate = null!;
    private UIButton m_BtnCancel = null!;
    private long m_tRequestTime;

    private long Left => m_tRequestTime + (long)s_grace.TotalSeconds - GameTimer.GetServerTime();

    public void Open(long tRequestTime)
    {
        m_tRequestTime = tRequestTime;
        m_TextRequestDate.Text =
            CLocalization.Format("Text_Delete_Account_Time", StringHelper.DateFormat(GameTimer.ServerTimeToDateTime(tRequestTime)));
        ACTIVE = true;
        UpdateText();
    }

    protected override void OnCreate() => m_BtnCancel.Clicked.Add(() =>
    {
        CNetHandler.s_Instance.cs_user_drop_cancel_req(CNetHandler.s_Instance.m_SessionAccount);
        ACTIVE = false;
    });

    /// <summary>Called from the window's template. The deletion goes on, and the player may sign in with another account.</summary>
    public void ClosePopup()
    {
        ACTIVE = false;
        CNetHandler.s_Instance.Clear();
    }

    protected override void OnFrame()
    {
        if (GameTimer.NextSecond())
        {
            UpdateText();
        }
    }

    private void UpdateText()
    {
        if (Left < 1)
        {
            GameState.ApplicationQuit();
            return;
        }
        m_TextLimitDate.Text =
            CLocalization.Format("Text_Delete_Account_Info02", StringHelper.SpanFormat(TimeSpan.FromSeconds(Left), 0, 4));
    }
}
