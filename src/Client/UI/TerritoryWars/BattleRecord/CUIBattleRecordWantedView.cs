/*
 * Lists players with a bounty, shows the figures of the player's own bounties, and fills the popup
 * with their results. Sorting and paging are left to the server: the controls send
 * cs_player_wanted_list_req with an order and a page that counts from 0, and the answer comes back
 * through WantedListed. SetWantedListData stores it, with pages counted from 1, and OnDraw shows
 * it. The player's own counts and sums are read from CNetData.m_myPkWantedData at each drawing.
 * Times are compared in seconds of server time.
 */
using System.Globalization;
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Players with a bounty on them, and the results of the bounties that this player has set.</summary>
internal sealed class CUIBattleRecordWantedView : CUIGroupView
{
    /// <summary>
    /// In seconds, the unit of GetServerTime.
    /// </summary>
    private const int RESET_REFUSE_WAITTIME = 30;

    /// <summary>The index of "my bounties" in the list of sort orders.</summary>
    private const int MyCommissions = 2;

    [Widget] private DropdownField m_Sort = null!;
    [Widget] private UIButton m_btnReset = null!;
    [Widget] private UIButton m_btnPrevPage = null!;
    [Widget] private UIButton m_btnNextPage = null!;
    [Widget] private Label m_txtPage = null!;
    [Widget] private UIButton m_btnListMyRequest = null!;
    [Widget] private CUIListView m_listViewPhenomenon = null!;
    [Widget] private Label m_txtGuideWanted = null!;
    [Widget] private Label m_txtOnGoingCnt = null!;
    [Widget] private Label m_txtRegisterTodayCnt = null!;
    [Widget] private Label m_txtCancelCnt = null!;
    [Widget] private Label m_txtAReturnRewardCnt = null!;
    [Widget] private Label m_txtAGeneralRequestCnt = null!;
    [Widget] private Label m_txtCompleteCnt = null!;
    [Widget] private Label m_txtARewardForCompletionCnt = null!;
    [Widget] private UIButton m_btnCollectOfReward = null!;
    [Widget] private UIButton m_btnMyWantedCancel = null!;
    /// <summary>
    /// The server time of the last reset that went through. Refused attempts leave it alone, so
    /// tapping again doesn't make the wait longer.
    /// </summary>
    private long m_lResetRefuseWaitTime;
    private List<CNetData.CPkWantedInfo> _players = [];
    private int m_nCurPage = 1;
    private int m_nMaxPage = 1;

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CNetData.CMyPkWantedData Mine => CNetData.s_Instance.m_myPkWantedData;

    public override void Open()
    {
        Net.cs_player_wanted_my_info_req();
        // Order 0 and page 0 must agree with m_Sort.Show(0) below, or the dropdown would name
        // another order than the list has.
        Net.cs_player_wanted_list_req(0, 0);
        base.Open();
        m_Sort.Show(0);
        UISignal.SetSignal(UISignal.ESignalType.Tap_PvpNew, false);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        // The index of a text is sent to the server as the sort order, so the texts can't be moved
        // freely. The index of the last one must also stay equal to MyCommissions, by which OnDraw
        // picks its guide text.
        m_Sort.Fill([GetValue("Text_RecentRegistration"), GetValue("Text_AHighReward"), GetValue("Text_Commission")]);
        // Another order starts from the first page, since the present page number means nothing in
        // it.
        m_Sort.Changed.Add(static order => Net.cs_player_wanted_list_req(order, 0));
        m_btnReset.Clicked.Add(ResetWanted);
        m_btnPrevPage.Clicked.Add(() => Turn(m_nCurPage - 1));
        m_btnNextPage.Clicked.Add(() => Turn(m_nCurPage + 1));
        m_btnListMyRequest.Clicked.Add(Net.cs_player_wanted_mylist_req);
        // The sum is read when the button is tapped, not when the handler is added, so Collect
        // judges the latest value.
        m_btnCollectOfReward.Clicked.Add(static () => Collect(Mine.nMyComplWantedCash, Net.cs_player_wanted_cashback_req));
        m_btnMyWantedCancel.Clicked.Add(static () => Collect(Mine.nMyCancelWantedCash, Net.cs_player_wanted_cashback_cancel_req));
        this.Hear(Net.WantedListed, SetWantedListData);
    }

    /// <summary>
    /// Both refund buttons share these steps. The sum only decides whether there is something to
    /// collect; it isn't passed on to the request, which runs after Ok and not before.
    /// </summary>
    private static void Collect(int cash, Action request)
    {
        if (cash < 1)
        {
            CNotice.Refuse(GetValue("Text_NoWantedRewardCashBack"));
            return;
        }
        CMessageBox.Show(GetValue("Text_AskRegisterTargetMax"), CMessageBox.EButtonType.OkCancel, answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                request();
            }
        });
    }

    /// <summary>Turns to another page. The list then goes back to the order by date.</summary>
    private void Turn(int page)
    {
        // Pages count from 1 here but from 0 in the request, so turning from page 2 to 3 sends 2.
        // A page out of range is ignored without a notice. m_nCurPage changes only when the answer
        // arrives, so a second tap before that asks for the same page again.
        if (page >= 1 && page <= m_nMaxPage)
        {
            m_Sort.Show(0);
            Net.cs_player_wanted_list_req(0, page - 1);
        }
    }

    private void ResetWanted()
    {
        // After a reset at 1000, server time 1012 gives 1000 + 30 - 1012 = 18: the reset is
        // refused and the notice names 18 seconds. At 1030 the result is 0 and the reset goes
        // through.
        long wait = m_lResetRefuseWaitTime + RESET_REFUSE_WAITTIME - GameTimer.GetServerTime();
        if (wait > 0)
        {
            CNotice.Refuse(Format("Text_BattleRecordWantedResetRefuseWaitTime", wait));
            return;
        }
        m_Sort.Show(0);
        Net.cs_player_wanted_list_req(0, 0);
        m_lResetRefuseWaitTime = GameTimer.GetServerTime();
    }

    /// <summary>
    /// An empty list counts as page 1 of 1, whatever numbers come with it. Otherwise both numbers
    /// are raised to at least 1, so the label can't show page 0.
    /// </summary>
    private void SetWantedListData((int Page, int LastPage, List<CNetData.CPkWantedInfo> Players) list)
    {
        (m_nCurPage, m_nMaxPage) = list.Players.Count == 0 ? (1, 1) : (Math.Max(1, list.Page), Math.Max(1, list.LastPage));
        _players = list.Players;
    }

    protected override void OnDraw()
    {
        m_txtPage.Text = string.Create(CultureInfo.CurrentCulture, $"{m_nCurPage}/{m_nMaxPage}");
        CGameUtility.SetPageButtons(m_btnPrevPage, m_btnNextPage, m_nCurPage, m_nMaxPage);
        m_listViewPhenomenon.ReleaseAllObject();
        _players.ForEach(player => m_listViewPhenomenon.AddObject<CUIBattleRecordWantedSlot>().SetSlotData(player));
        m_txtGuideWanted.Node.ActiveSelf = _players.Count == 0;
        // The dropdown's present choice tells why the list is empty: the player has set no
        // bounties, or nobody has one.
        m_txtGuideWanted.Text = GetValue(m_Sort.Chosen == MyCommissions ? "Text_PvpNoneOfMine" : "Text_PvpNobodyWanted");
        m_txtOnGoingCnt.Text = Of(Mine.nMyInCnt, Mine.nMyMaxCnt);
        m_txtRegisterTodayCnt.Text = Of(Mine.nMyTodayCnt, Mine.nMyTodayMaxCnt);
        m_txtCancelCnt.Text = Number(Mine.nMyCancelCnt);
        m_txtAReturnRewardCnt.Text = Number(Mine.nMyCancelWantedCash);
        m_txtAGeneralRequestCnt.Text = Number(Mine.nTotalWantedCnt);
        m_txtCompleteCnt.Text = Number(Mine.nMyComplCnt);
        m_txtARewardForCompletionCnt.Text = Number(Mine.nMyComplWantedCash);
    }

    private static string Number(int number) => number.ToString(CultureInfo.CurrentCulture);
    private static string Of(int count, int most) => $"{Number(count)}/{Number(most)}";
}

/// <summary>A player with a bounty: its amount, and the time that is left.</summary>
internal sealed class CUIBattleRecordWantedSlot : CUIBase
{
    [Widget] private Picture m_imgPlayerClass = null!;
    [Widget] private Label m_txtPlayerName = null!;
    [Widget] private Label m_txtProcurementPeriod = null!;
    [Widget] private Label m_txtMyRequestCount = null!;
    [Widget] private Label m_txtAccumulatedCashAdvance = null!;

    public void SetSlotData(CNetData.CPkWantedInfo wanted)
    {
        m_imgPlayerClass.Sprite = CGameUtility.GetClassSprite((EPlayerClass)wanted.nWantedPlayerClass);
        m_txtPlayerName.Text = wanted.strName;
        // The time left is worked out when the slot is filled, so it is only as fresh as the last
        // drawing.
        m_txtProcurementPeriod.Text = GetWantedRemainTime(wanted.lWantedEndTime - GameTimer.GetServerTime());
        m_txtMyRequestCount.Text = Format("Text_CommissionCount", wanted.nIsMyWnated);
        m_txtAccumulatedCashAdvance.Text = wanted.nWantedCash.ToString(CultureInfo.CurrentCulture);
    }

    /// <summary>The time that is left in days, hours and minutes; in seconds only during the last minute.</summary>
    internal static string GetWantedRemainTime(long seconds)
    {
        // Zero and negative values both mean that the time is up, so a bounty drawn after its end
        // shows no negative time.
        if (seconds < 1)
        {
            return GetValue("Text_TimeOut");
        }
        // The limit belongs to the seconds: 60 is shown as 60 seconds, while 61 becomes 0 hours
        // and 1 minute.
        if (seconds <= 60)
        {
            return Unit(seconds, "sys_second");
        }
        // 90061 seconds give 1 day, 1 hour and 1 minute, and the odd second is dropped. Hours and
        // minutes are written even at 0, days only above 0. Hours is the part below a full day,
        // not the total, so the text would be wrong for long times without the days.
        TimeSpan left = TimeSpan.FromSeconds(seconds);
        string days = left.Days > 0 ? Unit(left.Days, "sys_day") + " " : "";
        return $"{days}{Unit(left.Hours, "sys_time")} {Unit(left.Minutes, "sys_minute")}";
    }

    private static string Unit(long number, string word) => number.ToString(CultureInfo.CurrentCulture) + GetValue(word);
}

/// <summary>All bounties that the player has set, and how they ended.</summary>
internal sealed class CUIBattleRecordMyCommissionPopup : InnerPopup
{
    [Widget] private CUIListView m_listViewMyCommissionSlot = null!;
    [Widget] private Label m_txtListNoGuilde = null!;

    /// <summary>
    /// The window opens the popup just before it calls this. Old rows are released before the new
    /// ones are added, and the guide text appears only for an empty list.
    /// </summary>
    public void SetCommissionListData(List<CNetData.CPhenomenonMyCommissionData> bounties)
    {
        UISignal.SetSignal(UISignal.ESignalType.Sub_PvpWantedDone, false);
        m_listViewMyCommissionSlot.ReleaseAllObject();
        bounties.ForEach(bounty => m_listViewMyCommissionSlot.AddObject<CUIBattleRecordMyCommissionPopupSlot>().SetData(bounty));
        m_txtListNoGuilde.Node.ActiveSelf = bounties.Count == 0;
    }
}

internal sealed class CUIBattleRecordMyCommissionPopupSlot : CUIBase
{
    [Widget] private Label m_txtRewardMoney = null!;
    [Widget] private Label m_txtNameOfWantedPerson = null!;
    [Widget] private Label m_txtText_DateOfRequestForReward = null!;
    [Widget] private Label m_txtState = null!;

    /// <summary>
    /// SetData casts nState to this type, so the order must match the server's numbers, from 0 for
    /// e_Ing to 4 for the last.
    /// </summary>
    private enum E_MyCommissionState { e_Ing, e_CompleteFromMe, e_CompleteFromOther, e_CancelFromMe, e_CancelFromMeReturnWanted }

    public void SetData(CNetData.CPhenomenonMyCommissionData bounty)
    {
        m_txtRewardMoney.Text = bounty.nWantedCash.ToString(CultureInfo.CurrentCulture);
        m_txtNameOfWantedPerson.Text = bounty.strName;
        m_txtText_DateOfRequestForReward.Text = CUIBattleRecordSlot.Date(bounty.lWantedStartTime);
        // Five states share three texts: the label tells neither who completed a bounty nor which
        // kind of cancellation it was. An unknown number leaves the label empty; without the last
        // arm the switch would throw.
        m_txtState.Text = (E_MyCommissionState)bounty.nState switch
        {
            E_MyCommissionState.e_Ing => GetValue("Text_PhenomenonIng"),
            E_MyCommissionState.e_CompleteFromMe or E_MyCommissionState.e_CompleteFromOther => GetValue("Text_PhenomenonComplete"),
            E_MyCommissionState.e_CancelFromMe or E_MyCommissionState.e_CancelFromMeReturnWanted => GetValue("Text_PhenomenonCancel"),
            _ => "",
        };
    }
}
