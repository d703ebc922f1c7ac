/*
 * Shows the days of one attendance event as a list of reward slots and plays today's stamp on
 * request. SetEventReward stores the player's record and opens the popup, and OnDraw rebuilds the
 * texts and rows from that record. AttendToday is a coroutine for the caller to run; it looks for
 * its row among those that OnDraw has added. The button finds the record for its own event type
 * and hands it to the CUIAttendance above it.
 */
using System.Collections;
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The board of an event, for newcomers, or for players who have come back.</summary>
internal sealed class CUIAttendanceEventPopup : CUIPopup
{
    private const float Pause = 1;

    [Widget] private Label m_txtPopupTitle = null!;
    [Widget] private Label m_txtEventDay = null!;
    [Widget] private Label m_txtBottomDesc = null!;
    [Widget] private CUIListView m_scroll = null!;

    private CNetData.StAttendanceInfo _record = new();
    private bool _attending;

    public CUIAttendanceEventPopup() => m_blCloseDestroy = false;

    public Signal Closed { get; } = new();

    /// <param name="attending">True if today's stamp hasn't come down yet.</param>
    public void SetEventReward(CNetData.StAttendanceInfo record, bool attending = false)
    {
        // A group that isn't in the table stores nothing and opens nothing, so a popup that is
        // already open keeps its old record.
        if (CGameTable.AttGroupSet.IsKey(record.m_nAttendanceGroupIndex))
        {
            (_record, _attending) = (record, attending);
            Open();
        }
    }

    protected override void OnDraw()
    {
        if (CGameTable.AttGroupSet.GetValue(_record.m_nAttendanceGroupIndex) is not { } group)
        {
            return;
        }
        m_txtPopupTitle.Text = group.Group_Name;
        m_txtBottomDesc.Text = GetValue($"Desc_ATType{_record.m_nAttendanceType}");
        m_txtEventDay.Node.ActiveSelf = group.Date_Start.Length > 0 && group.Date_End.Length > 0;
        m_txtEventDay.Text = StringHelper.Until("ATT_EventDate", AttendanceHelper.Date(group.Date_End));
        // Each draw adds the rows anew, so the old ones must go first or the days would pile up.
        m_scroll.ReleaseAllObject();
        foreach (CGameTable.SAttendance day in AttendanceHelper.Days(group.Group_Index, EAttendanceTag.NONE, EAttendanceTag.SPECIAL))
        {
            m_scroll.AddObject<CUIAttendanceRewardSlot>().SetSlot(day, _attending);
        }
    }

    public IEnumerator AttendToday(CNetData.StAttendanceInfo record)
    {
        yield return Wait.Seconds(Pause);
        Node? today = m_scroll.List
            .FirstOrDefault(row => row.Get<CUIAttendanceRewardSlot>()!.TableData.Attendance_Count == record.m_nAttendanceDayIndex);
        // The popup may have been closed during the pause, and a day index without a row gives
        // null; both end the routine without a stamp.
        if (today != null && IsVisible)
        {
            yield return today.Get<CUIAttendanceRewardSlot>()!.PlayAttendanceEffect();
        }
    }

    public override void Close()
    {
        // Closed is raised once per showing, because a call while hidden does nothing.
        if (IsVisible)
        {
            base.Close();
            Closed.Raise();
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        SetVisible(false);
    }
}

/// <summary>Opens the board of one kind of event; hidden if the player has no such board.</summary>
internal sealed class CUIAttendanceEventButton : CUIBase
{
    [Authored] private int m_eEventType = 0;
    [Widget] private UIButton m_btn = null!;

    private CNetData.StAttendanceInfo? Record => AttendanceHelper.RecordOf((EAttendanceType)m_eEventType);

    public void Refresh() => ACTIVE = Record != null;

    protected override void OnCreate() => m_btn.Clicked.Add(() =>
    {
        if (Record is { } record)
        {
            Node.GetAbove<CUIAttendance>()?.ShowEvent(record);
        }
    });
}
