namespace Tiv;

/// <summary>Shown while the player can recover experience or items that were lost in death. It warns during the last hour, and lists the losses while the mouse is over it.</summary>
internal sealed class CUIRecoverAlarm : CUIBase
{
    private const uint Hurry = 3600;

    [Widget] private UIButton m_btnAlarm = null!;
    [Widget] private Node m_goInfoWindow = null!;
    [Widget] private Label m_txtExpRecover = null!;
    [Widget] private Label m_txtItemRecover = null!;
    [Widget] private Node m_goNormal = null!;
    [Widget] private Node m_goAlart = null!;
    private CNetHandler.Losses _losses;
    private double _since;

    private long ExpLeft => Left(_losses.ExperienceSeconds);
    private long ItemLeft => Left(_losses.ItemSeconds);

    public bool GetRestoreNormalIconState() => ACTIVE && m_goNormal.ActiveSelf;
    public bool GetRestoreAlartIconState() => ACTIVE && m_goAlart.ActiveSelf;

    public void SetInfo(CNetHandler.Losses losses)
    {
        (_losses, _since) = (losses, Clock.RealNow);
        ACTIVE = losses.Experience > 0 || losses.Items > 0;
        UpdateActive();
        WriteInfo();
    }

    /// <summary>Opens the window for recovery, if the map allows it.</summary>
    public void RemoteRestore()
    {
        if (CUIManager.s_Instance.IsVisible(UI_UID.RecoverPopup))
        {
            return;
        }
        if (CMapManager.HasInstance && CMapManager.s_Instance.IsNotRemoteRecover)
        {
            CNotice.Refuse(CLocalization.GetValue("ERR_NO_REMOTERECOVER_MAP"));
            return;
        }
        CUIManager.s_Instance.OpenWindow(UI_UID.RecoverPopup);
    }

    protected override void OnCreate()
    {
        m_btnAlarm.Clicked.Add(RemoteRestore);
        m_btnAlarm.Node.Get<HoverArea>()!.Hovered.Add(over =>
        {
            WriteInfo();
            m_goInfoWindow.ActiveSelf = over;
        });
        CallAfter(1, Tick, every: 1);
    }

    /// <summary>Called every second. When a time has run out, asks the server what is left, until it answers.</summary>
    private void Tick()
    {
        if (!ACTIVE)
        {
            return;
        }
        if ((_losses.Experience > 0 && ExpLeft == 0) || (_losses.Items > 0 && ItemLeft == 0))
        {
            CNetHandler.s_Instance.cs_player_restore_expitem_list_simple_req();
        }
        UpdateActive();
    }

    private void UpdateActive()
    {
        m_goAlart.ActiveSelf = (_losses.Experience > 0 && ExpLeft < Hurry) || (_losses.Items > 0 && ItemLeft < Hurry);
        m_goNormal.ActiveSelf = !m_goAlart.ActiveSelf;
    }

    private void WriteInfo()
    {
        m_txtExpRecover.Text = Line(_losses.Experience, ExpLeft);
        m_txtItemRecover.Text = Line(_losses.Items, ItemLeft);
    }

    private static string Line(int count, long left) => count > 0 && left > 0
        ? CLocalization.Format("Text_RecoverFormat", count, StringHelper.TimeFormatString(left, false, false))
        : CLocalization.Format("Text_RecoverFormat_NOTime", count);

    private long Left(uint seconds) => Math.Max(0, seconds - (long)(Clock.RealNow - _since));
}
