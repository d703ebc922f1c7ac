/*
 * Draws one place of the plan and passes taps on it back to the window. The window calls Show for
 * each place on every draw, handing over the ground at that index or null if the plan is shorter.
 * Show keeps the window and the index, which the two click handlers from OnCreate use later, so a
 * tap always refers to the place drawn last.
 */
using static Tiv.CNetData;

namespace Tiv;

/// <summary>One of the five slots of the plan.</summary>
internal sealed class CUIHuntScheduleSelectMapSlot : CUIBase
{
    [Widget] private UIButton m_Btn_Select = null!;
    [Widget] private UIButton m_Btn_Release = null!;
    [Widget] private Node m_Group_Select = null!;
    [Widget] private Label m_Text_Index = null!;
    [Widget] private Label m_Text_MapName = null!;
    [Widget] private Label m_Text_Time = null!;
    [Widget] private Node m_Group_Ing = null!;
    [Widget] private Node m_Group_Pause = null!;
    [Widget] private Node m_Group_Fail = null!;
    [Widget] private Node m_Group_Success = null!;
    private CUIHuntScheduleWindow _window = null!;
    private int m_nIndex;

    public void Show(CUIHuntScheduleWindow window, int place, CHuntSchedule_SelectMap? ground, bool picked)
    {
        (_window, m_nIndex) = (window, place);
        // An empty place counts as 0 time left, which also turns the select button off further
        // down.
        int left = ground == null ? 0 : CHuntSchedule.RemainTime(ground.Map_Idex);
        bool runs = m_nHuntScheduleStep >= 0;
        // No time left overrides the stored state: a ground still marked Hunting with 0 left is
        // shown as Over, so neither the running nor the paused mark appears.
        EMapClearState state = ground == null ? EMapClearState.Waiting : left < 1 ? EMapClearState.Over : ground.MapClearState;
        m_Text_Index.Text = StringHelper.GroupSeparator(place + 1);
        m_Text_MapName.Text = ground == null
            ? CLocalization.GetValue("Text_HuntSchedule_Free")
            : CGameTable.MapData.GetValue(ground.Map_Idex).Name;
        m_Text_MapName.Color = Theme.Current.Color(ground == null ? "text.soft" : "text.strong");
        m_Text_Time.Text = left < 1 ? CLocalization.GetValue("msg_usage_time_expired") : StringHelper.TimeFormatString(left);
        m_Text_Time.Node.ActiveSelf = ground != null;
        m_Btn_Select.WhyOff = Needs.That(!runs, "Need_PlanStopped") ?? Needs.That(left > 0, "ERR_NO_ZONE_TIME");
        m_Btn_Release.Node.ActiveSelf = ground != null && CUIHuntScheduleWindow.CanRemove(ground);
        m_Group_Select.ActiveSelf = picked;
        // The same Hunting state means under way or paused, depending on whether a plan step is
        // active.
        m_Group_Ing.ActiveSelf = state == EMapClearState.Hunting && runs;
        m_Group_Pause.ActiveSelf = state == EMapClearState.Hunting && !runs;
        m_Group_Fail.ActiveSelf = state is EMapClearState.Skipped or EMapClearState.Unpaid;
        m_Group_Success.ActiveSelf = state == EMapClearState.Over;
    }

    protected override void OnCreate()
    {
        m_Btn_Select.Clicked.Add(() => _window.SetSelectMapSlotChange(m_nIndex));
        m_Btn_Release.Clicked.Add(() => _window.RemoveHuntScedule(m_nIndex));
    }
}
