/*
 * Shows the attendance boards and has the due stamps come down one at a time. The due records wait
 * in a queue; NextAttend takes one, notes its board in _attending and asks the server. The answer
 * reaches OnAttendSuccess, which plays the effect in the window or in the event popup, and the end
 * of the effect or the closing of the popup leads back to NextAttend until the queue is empty. A
 * player without a daily record first selects a board, and that answer enters the same cycle.
 * OnDraw works apart from this and rebuilds the view from m_nGroupIdx and the stored records.
 */
using System.Collections;
using static Tiv.CLocalization;
using static Tiv.EAttendanceType;

namespace Tiv;

/// <summary>
/// Boards on which each day of play is stamped: for every day, for a paid pass, and for newcomers and events. Stamps that are
/// due come down one after another.
/// </summary>
[Window(UI_UID.Attendance, "UI/AttendanceWindow", Layer.Full, Button = "Btn_Attendance",
    Content = [ContentDefine.CONTENT_ATTENDANCE])]
internal sealed class CUIAttendance : CUIWindow
{
    private const float START_ATTEND_EFFECT_DELAY_SEC = 1;

    /// <summary>
    /// Refilled by EnqueueDue with all due boards but the premium one, which Choose adds when its
    /// tab is opened.
    /// </summary>
    private readonly Queue<CNetData.StAttendanceInfo> m_queAttInfo = [];

    [Widget] private UIToggle m_tgDaily = null!;
    [Widget] private UIToggle m_tgPremium = null!;
    [Widget] private Label m_ProceedingText = null!;
    [Widget] private TexturePicture m_imgPlace = null!;
    [Widget] private Node m_goLevelLimit = null!;
    [Widget] private Label m_txtLevelLimit = null!;
    [Widget] private CUIListView m_listDays = null!;
    [Widget] private Node m_ContinueRoot = null!;
    [Widget] private Label m_txtContinueDay = null!;
    [Widget] private CUIListView m_listContinue = null!;
    [Widget] private Node m_AccumulateRewardRoot = null!;
    [Widget] private Label m_txtAccumulateDay = null!;
    [Widget] private CUIListView m_listAccumulate = null!;
    [Widget] private Label m_endDateText = null!;
    [Widget] private UIButton m_BuyPremiumButtonObject = null!;
    [Widget] private StoreCost m_Cost = null!;
    [Widget] private Node m_BuyPremiumButtonObject_Done = null!;
    [Widget] private CUIAttendanceEventButton[] m_arrEventBtn = [];
    [Widget] private CUIAttendanceEventPopup m_uiPopupEvent = null!;
    /// <summary>
    /// The board on display, set by the tabs and by each answer to a stamp; 0 if there is none.
    /// </summary>
    private int m_nGroupIdx;

    /// <summary>The board whose stamp is awaited or coming down; 0 for none.</summary>
    private int _attending;
    /// <summary>
    /// Kept so that a new answer can stop the effect that is still playing.
    /// </summary>
    private Routine? m_EffectRoutine;

    public override void Open()
    {
        base.Open();
        // Has to come before AttendAll, which reads the board chosen here when the player has no
        // daily record yet.
        ShowDaily();
        AttendAll();
    }

    public override bool Escape()
    {
        // The first press closes just the popup and leaves the window open.
        if (m_uiPopupEvent.IsVisible)
        {
            m_uiPopupEvent.Close();
            return true;
        }
        return base.Escape();
    }

    /// <summary>Asks the server for the next stamp, if one is left.</summary>
    public void NextAttend()
    {
        // An empty queue sets this to 0, which ends the cycle and lets OnBoards start a new one.
        _attending = m_queAttInfo.TryDequeue(out CNetData.StAttendanceInfo? next) ? next.m_nAttendanceGroupIndex : 0;
        if (_attending != 0)
        {
            CNetHandler.s_Instance.cs_player_attendance_check_req(_attending);
        }
        // The slots are drawn differently while their board is being stamped, so a change of
        // _attending needs a redraw.
        Redraw.Ask();
    }

    public void ShowEvent(CNetData.StAttendanceInfo record) => m_uiPopupEvent.SetEventReward(record);

    protected override void UIInitial()
    {
        base.UIInitial();
        m_imgPlace.Texture = Scenes.Assets?.Get<Texture>("UITexture/Attendance/shore");
        // The board is looked up when the tab is used, not now, because the records can change
        // while the window exists.
        m_tgDaily.Changed.Add(on => Choose(on, DailyBoard));
        m_tgPremium.Changed.Add(on => Choose(on, AttendanceHelper.GetPremiumGroupIdx()));
        m_BuyPremiumButtonObject.Clicked.Add(OnClickButtonBuyPremiumAttendance);
        // A stamp in the popup is finished by closing it, and only then is the next one requested.
        m_uiPopupEvent.Closed.Add(NextAttend);
        this.Hear(CNetHandler.s_Instance.Attended, OnAttendSuccess);
        this.Hear(CNetHandler.s_Instance.AttendanceRefused, OnRefused);
        this.Hear(CNetHandler.s_Instance.AttendanceTold, OnBoards);
    }

    protected override void OnFrame()
    {
        if (CNetHandler.s_Instance.Disconnected.Value)
        {
            _attending = 0; // no answer will come; the server sends the boards anew
        }
    }

    /// <summary>
    /// The player's own daily board, or the first one in the table for a player who has none; 0 if
    /// the table has none either.
    /// </summary>
    private static int DailyBoard =>
        AttendanceHelper.RecordOf(DAILY)?.m_nAttendanceGroupIndex
        ?? AttendanceHelper.Groups(DAILY).FirstOrDefault()?.Group_Index
        ?? 0;

    private void ShowDaily()
    {
        m_tgDaily.SetQuietly(true);
        m_tgPremium.SetQuietly(false);
        m_nGroupIdx = DailyBoard;
    }

    /// <summary>Begins stamping at once when a new day starts, or when the pass is bought while the window is open.</summary>
    private void OnBoards()
    {
        if (!IsVisible)
        {
            return;
        }
        if (_attending == 0)
        {
            // Catches a premium stamp that has become due while its tab is open. Choose may start
            // a request and set _attending, which is why the value is tested again below instead
            // of in an else.
            Choose(m_tgPremium.On, AttendanceHelper.GetPremiumGroupIdx());
        }
        if (_attending != 0)
        {
            // A stamp is already under way, so just the queue is renewed; its end calls
            // NextAttend. Going through AttendAll would send a second request at the same time.
            EnqueueDue();
        }
        else
        {
            AttendAll();
        }
    }

    private void AttendAll()
    {
        EnqueueDue();
        if (AttendanceHelper.RecordOf(DAILY) == null && m_nGroupIdx != 0)
        {
            // Marks the board as awaited by hand, since this request does not pass through
            // NextAttend. The queue stays filled for the stamps that follow.
            _attending = m_nGroupIdx;
            // the first stamp comes with the answer, and the others after that
            CNetHandler.s_Instance.cs_player_attendance_group_select_req(m_nGroupIdx);
            return;
        }
        NextAttend();
    }

    private void EnqueueDue()
    {
        // Built anew from the current records, so that a board left over from an earlier call is
        // not requested twice.
        m_queAttInfo.Clear();
        foreach (CNetData.StAttendanceInfo due in AttendanceHelper.Due())
        {
            m_queAttInfo.Enqueue(due);
        }
    }

    private void Choose(bool on, int group)
    {
        if (!on)
        {
            return;
        }
        m_nGroupIdx = group;
        // Opening a tab triggers a stamp only for a premium board that is due. Due leaves that
        // board out, so this is its only way into the queue.
        if (AttendanceHelper.RecordOf(group) is { m_nCheckAble: 1, m_nAttendanceType: (int)PREMIUM } due)
        {
            m_queAttInfo.Enqueue(due);
            NextAttend();
        }
    }

    protected override void OnDraw()
    {
        m_tgPremium.Node.ActiveSelf = AttendanceHelper.GetPremiumGroupIdx() != 0;
        // Depends on the line above, which has just shown or hidden the tab.
        if (m_tgPremium is { On: true, Node.ActiveSelf: false })
        {
            ShowDaily(); // the pass has run out meanwhile
        }
        if (CGameTable.AttGroupSet.GetValue(m_nGroupIdx) is not { } group)
        {
            return;
        }
        bool premium = group.Attendance_Type == (int)PREMIUM;
        CNetData.StAttendanceInfo? record = AttendanceHelper.RecordOf(m_nGroupIdx);
        // Normal and special days share the main list. All three lists have to be filled before
        // their counts decide below which sections are visible.
        Fill(m_listDays, EAttendanceTag.NONE, EAttendanceTag.SPECIAL);
        Fill(m_listContinue, EAttendanceTag.CONTINUOUS);
        Fill(m_listAccumulate, EAttendanceTag.ACCUMULATE);
        m_ContinueRoot.ActiveSelf = m_listContinue.ListCount > 0;
        // Rewards for the total number of days are shown on the premium board only.
        m_AccumulateRewardRoot.ActiveSelf = premium && m_listAccumulate.ListCount > 0;
        m_txtContinueDay.Text = Format("Text_AttendanceContinueDay", record?.m_nAttendanceSeqDayIndex ?? 0);
        m_txtAccumulateDay.Text = Format("Text_AttendanceTotalDay", record?.m_nAttendanceDayIndex ?? 0);
        DateTime end = AttendanceHelper.Date(group.Date_End);
        m_endDateText.Node.ActiveSelf = premium && !StringHelper.IsEndless(end);
        m_endDateText.Text = Format("Text_SpecialAttendance_ExpirationDate", StringHelper.DateFormat(end, 0, 5, -1));
        m_goLevelLimit.ActiveSelf = CNetData.s_Instance.m_MyPlayer.m_bLevel < group.Attendance_Level;
        m_txtLevelLimit.Text = Format("ATT_CheckLevel", group.Attendance_Level);
        Array.ForEach(m_arrEventBtn, static button => button.Refresh());
        RefreshBuyPremiumAttendanceButtonState();
    }

    private void Fill(CUIListView list, params EAttendanceTag[] tags)
    {
        list.ReleaseAllObject();
        foreach (CGameTable.SAttendance day in AttendanceHelper.Days(m_nGroupIdx, tags))
        {
            // The flag tells the slot that the stamp of this board is still awaited or coming
            // down.
            list.AddObject<CUIAttendanceRewardSlot>().SetSlot(day, _attending == m_nGroupIdx);
        }
    }

    private void RefreshBuyPremiumAttendanceButtonState()
    {
        bool owned = AttendanceHelper.RecordOf(PREMIUM) != null;
        // The button also stays visible outside the sale period; the click handler then explains
        // that the time is up.
        m_BuyPremiumButtonObject.Node.ActiveSelf = !owned && AttendanceHelper.PremiumGoods != null;
        m_BuyPremiumButtonObject_Done.ActiveSelf = owned;
        if (AttendanceHelper.PremiumGoods is { } goods)
        {
            m_Cost.Show(goods);
        }
        // An owned pass reads as running and one on sale as available; otherwise the text is
        // empty.
        m_ProceedingText.Text = owned ? GetValue("Text_Doing") : AttendanceHelper.IsPremiumOnSale ? GetValue("Text_Available") : "";
    }

    private void OnAttendSuccess(CNetData.StAttendanceInfo record)
    {
        if (!IsVisible)
        {
            return;
        }
        // Without this, two routines could run side by side and each would call NextAttend at its
        // end.
        StopRoutine(m_EffectRoutine);
        if (record.m_nAttendanceType is (int)DAILY or (int)PREMIUM)
        {
            // Moves the view to the board being stamped, whichever tab was open. The toggles and
            // the index change together because OnDraw reads both.
            m_tgDaily.SetQuietly(record.m_nAttendanceType == (int)DAILY);
            m_tgPremium.SetQuietly(record.m_nAttendanceType == (int)PREMIUM);
            m_nGroupIdx = record.m_nAttendanceGroupIndex;
            m_EffectRoutine = StartRoutine(AttendToday(record));
        }
        else
        {
            m_uiPopupEvent.SetEventReward(record, attending: true);
            // This routine does not lead to the next stamp from here; the Closed signal of the
            // popup does.
            m_EffectRoutine = StartRoutine(m_uiPopupEvent.AttendToday(record));
        }
    }

    private IEnumerator AttendToday(CNetData.StAttendanceInfo record)
    {
        yield return Wait.Seconds(START_ATTEND_EFFECT_DELAY_SEC);
        // Copies the rows into an array after the delay, so they belong to the board drawn by
        // then. The loop pauses between rows, and a redraw may refill the lists in the meantime.
        foreach (Node row in (Node[])[.. m_listDays.List, .. m_listContinue.List, .. m_listAccumulate.List])
        {
            CUIAttendanceRewardSlot slot = row.Get<CUIAttendanceRewardSlot>()!;
            // More than one row can match, as rewards for continuous and total days are tested
            // along with the day itself. Their effects play one after another.
            if (CUIAttendanceRewardSlot.GetState(slot.TableData, record, attending: true) == CUIAttendanceRewardSlot.EState.ATTEND_TODAY)
            {
                yield return slot.PlayAttendanceEffect();
            }
        }
        // Reached even if no row matched, so the remaining stamps are not held up.
        NextAttend();
    }

    /// <summary>Says why the server refused the stamp, then closes the window.</summary>
    private void OnRefused(Protocol.ErrorCode result) =>
        CMessageBox.Show(CNetHandler.GetServerErrorLocalText(result), CMessageBox.EButtonType.OK, _ => Close());

    private static void OnClickButtonBuyPremiumAttendance()
    {
        // Tested again on the click, since the pass may have been acquired after the button was
        // last drawn.
        if (AttendanceHelper.RecordOf(PREMIUM) != null || AttendanceHelper.PremiumGoods is not { } goods)
        {
            return;
        }
        if (!AttendanceHelper.IsPremiumOnSale)
        {
            CMessageBox.ShowOneButton(GetValue("Text_Buy_TimeUp"), GetValue("CloseButton"));
            return;
        }
        CUIManager.s_Instance.GetCreateWindow<CUIStorePopupBuyInfo>()?.OpenPopup(goods);
    }
}
