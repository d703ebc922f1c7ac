/*
 * Shows one day of an attendance board with its reward, its day number and its stamp. SetSlot
 * fills the widgets and takes the look from GetState, which compares the day with the player's
 * record. PlayAttendanceEffect later turns the same slot to stamped, and _stamped carries that
 * over to the next SetSlot.
 */
using System.Collections;

namespace Tiv;

/// <summary>One day of a board: its reward, and whether it has been stamped.</summary>
internal sealed class CUIAttendanceRewardSlot : CUIBase
{
    [Widget] private Node m_goAttendanceMark = null!;
    [Widget] private Node m_goSpecialMark = null!;
    [Widget] private Effect m_goEffTodayAttend = null!;
    [Widget] private Node m_goBlind = null!;
    [Widget] private Label m_txtDay = null!;
    [Widget] private Label m_rewardNameText = null!;
    [Widget] private CUISlotBase m_slot = null!;

    public enum EState { DEFAULT, ALREADY_ATTENDED, ALREADY_ATTENDED_TODAY, ATTEND_TODAY, BLIND }

    /// <summary>Set once this day's stamp has come down, even if the stamps of other boards are still to come.</summary>
    private bool _stamped;

    public CGameTable.SAttendance TableData { get; private set; } = new();

    /// <summary>Rewards for consecutive days stay lit as long as the player misses no day.</summary>
    public static EState GetState(CGameTable.SAttendance day, CNetData.StAttendanceInfo? record, bool attending)
    {
        if (record == null)
        {
            return EState.BLIND;
        }
        EState today = attending ? EState.ATTEND_TODAY : EState.ALREADY_ATTENDED_TODAY;
        // Consecutive days compare with the running count instead of the day index: at a count of
        // 3, days 1 to 3 take today's state and day 4 stays DEFAULT.
        if (day.Special_Tag == EAttendanceTag.CONTINUOUS)
        {
            return day.Attendance_Count <= record.m_nAttendanceSeqDayIndex ? today : EState.DEFAULT;
        }
        // With a day index of 5, day 4 is ALREADY_ATTENDED, day 5 takes today's state and day 6 is
        // DEFAULT.
        return day.Attendance_Count == record.m_nAttendanceDayIndex ? today
            : day.Attendance_Count < record.m_nAttendanceDayIndex ? EState.ALREADY_ATTENDED
            : EState.DEFAULT;
    }

    public void SetSlot(CGameTable.SAttendance day, bool attending)
    {
        // Must run before TableData is replaced: the stamp survives only a redraw of the same day
        // while attending still holds, and a slot reused for another day starts unstamped.
        _stamped &= attending && TableData == day;
        TableData = day;
        if (day.Reward_Type == ERewardType.ITEM)
        {
            m_slot.Initialize().SetIcon((uint)day.Reward_Id, EEquipType.ET_None, day.Reward_Count, 0, false, false);
            m_rewardNameText.Text = CGameTable.ItemData.GetValue((uint)day.Reward_Id)?.Name ?? "";
        }
        else
        {
            m_slot.Initialize().SetIcon((EPropertType)day.Reward_Type, day.Reward_Count);
            m_rewardNameText.Text = Propert.Name((EPropertType)day.Reward_Type);
        }
        m_txtDay.Text = StringHelper.GroupSeparator(day.Attendance_Count);
        m_goSpecialMark.ActiveSelf = day.Special_Tag == EAttendanceTag.SPECIAL;
        OnChangedState(GetState(day, AttendanceHelper.RecordOf(day.Attendance_Group), attending && !_stamped));
    }

    /// <summary>Shows the stamp coming down.</summary>
    public IEnumerator PlayAttendanceEffect()
    {
        m_goEffTodayAttend.Node.ActiveSelf = true;
        m_goEffTodayAttend.Play();
        // The mark appears with the sound 0.35 seconds into the effect; the second wait lets a
        // caller that yields on this go on after 0.7 seconds.
        yield return Wait.Seconds(0.35f);
        CUISoundManager.Play("Sound/UISound/UI_Stamp", loop: false);
        _stamped = true;
        OnChangedState(EState.ALREADY_ATTENDED_TODAY);
        yield return Wait.Seconds(0.35f);
    }

    private void OnChangedState(EState state)
    {
        // ALREADY_ATTENDED shows both mark and blind, while DEFAULT and ATTEND_TODAY show neither.
        m_goAttendanceMark.ActiveSelf = state is EState.ALREADY_ATTENDED or EState.ALREADY_ATTENDED_TODAY;
        m_goBlind.ActiveSelf = state is EState.ALREADY_ATTENDED or EState.BLIND;
    }
}
