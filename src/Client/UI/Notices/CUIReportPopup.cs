/*
 * Reports the player who was the target in CNetData when the popup was set up. UIInitial copies
 * that target and connects the controls; the report button sends the request and closes the popup
 * without waiting for an answer. Refresh sets the countdown and the button's state, at setup, when
 * the consent toggle changes and when a new second begins.
 */
using System.Globalization;

namespace Tiv;

/// <summary>Reports a player. This is possible three times a day and once an hour, and needs a reason.</summary>
[Window(UI_UID.ReportPopup, "UI/ReportPopup", Layer.Effect)]
internal sealed class CUIReportPopup : CUIPopup
{
    private const int m_nDefineCoolTime = 3600;

    [Widget] private Label m_txtPlayerName = null!;
    [Widget] private Label m_txtCoolTime = null!;
    [Widget] private Label m_txtReportableCnt = null!;
    [Widget] private UIToggle m_tgAgree = null!;
    [Widget] private UIButton m_btnReport = null!;
    [Widget] private UIButton m_btnCancel = null!;
    /// <summary>
    /// Copied at setup, so that the report goes to the player whose name is shown even if the
    /// target in CNetData changes meanwhile.
    /// </summary>
    private ulong m_lPlayerSelectID;

    private static long RemainTime => GameTimer.GetServerRemainTime(CNetData.s_Instance.m_nReportCoolTime, m_nDefineCoolTime);

    protected override void UIInitial()
    {
        base.UIInitial();
        m_lPlayerSelectID = CNetData.s_Instance.m_lTargetPlayerID;
        m_txtPlayerName.Text = CNetData.s_Instance.m_strTargetPlayerName ?? "";
        m_txtReportableCnt.Text = CLocalization.Format("Text_Report_Left", CNetData.s_Instance.m_nReportableCnt);
        m_tgAgree.Changed.Add(_ => Refresh());
        m_btnCancel.Clicked.Add(Close);
        m_btnReport.Clicked.Add(() =>
        {
            CNetHandler.s_Instance.cs_player_report_req(m_lPlayerSelectID);
            Close();
        });
        Refresh();
    }

    protected override void OnFrame()
    {
        if (GameTimer.NextSecond())
        {
            Refresh();
        }
    }

    private void Refresh()
    {
        long left = RemainTime;
        m_txtCoolTime.Node.ActiveSelf = left > 0;
        // With 3599 seconds left this gives 00:59:59; the minutes are taken modulo 60 because
        // whole hours stand in front.
        m_txtCoolTime.Text = string.Create(CultureInfo.InvariantCulture,
            $"{left / 3600:00}:{left / 60 % 60:00}:{left % 60:00}");
        // The first reason that isn't null wins, so missing consent is only named when neither the
        // count nor the cooldown forbids a report.
        CGameUtility.SetButtonActive(m_btnReport,
            Needs.That(CNetData.s_Instance.m_nReportableCnt > 0, "Need_Reports")
            ?? Needs.That(left <= 0, "ERR_NEXT_CHAT_REPORT_TICK")
            ?? Needs.Consent(m_tgAgree.On));
    }
}
