/*
 * Shows the guild's auctions as a list with the selected one in detail, and keeps that selection
 * valid. Open asks the server for the list, which lives in Data and is read again at each draw;
 * the view itself remembers only the id of the selected lot. OnDraw filters the lots, repairs the
 * selection, rebuilds the list and passes the lot to SetMiddleUI, which fills in the result, the
 * bidding controls and the time. Clicking a slot calls Choose, and the next draw shows the change.
 * News of an auction also starts the delayed removal of ended lots.
 */
using System.Globalization;
using static Tiv.CLocalization;
using static Tiv.CNetData;
using static Tiv.CNetData.E_GuildAuctionState;

namespace Tiv;

/// <summary>Auctions the items that the guild has won together. A member who bids again only pays the difference to their last bid.</summary>
internal sealed partial class CUIGuildAuctionView : GuildView
{
    private const float BID_EXECUTE_DELAY_TIME = 2;
    private const float BID_END_DELETE_TIME = 10;
    /// <summary>
    /// Seconds of server time between two requests for the record. OnDraw compares strictly: asked
    /// at 1000, the button works again from 1061.
    /// </summary>
    private const long HistoryRests = 60;

    [Widget] private CUIListView m_scrollViewAuction = null!;
    [Widget] private Label m_txtAuctionListCount = null!;
    [Widget] private Node m_Fee = null!;
    [Widget] private Label m_txtAuctionFees = null!;
    [Widget] private Node m_goNoAuctionList = null!;
    [Widget] private Node m_goActivationMiddleUserInfo = null!;
    [Widget] private CUISlotBase m_ItemSlot = null!;
    [Widget] private Label m_txtItemName = null!;
    [Widget] private Label m_txtRemainTime = null!;
    [Widget] private UIBarLong m_sliderBidRemainTime = null!;
    [Widget] private Label m_txtAuctionBidStateMsg = null!;
    [Widget] private Node m_goActivationBidUserInfo = null!;
    [Widget] private Label m_txtBidUserInfo = null!;
    [Widget] private Picture m_imgBidUserClass = null!;
    [Widget] private Label m_txtBidUserBidMoney = null!;
    [Widget] private Node m_goActivationBidResult = null!;
    [Widget] private Picture m_imgAuctionResult = null!;
    [Widget] private Label m_TxtResultMoney = null!;
    [Widget] private Node m_ResultPrice = null!;
    [Widget] private Label m_txtBidResult = null!;
    [Widget] private UIButton m_btnAuctionRecord = null!;
    [Widget] private CUIGuildAuctionRecordPopup m_cGuildAuctionRecordPopup = null!;
    /// <summary>
    /// An id instead of the lot itself, so that Selected finds the present entry in the list, or
    /// null once it has gone. 0 stands for no selection.
    /// </summary>
    private long m_lCurrentAuctionID;

    protected override IEnumerable<CUIPopup> Popups => [m_cGuildAuctionRecordPopup];

    private static List<GuildAuctionInfo> Lots => Data.m_listGuildAuctionInfo;
    private GuildAuctionInfo? Selected => Lots.Find(lot => lot.m_lAuctionUID == m_lCurrentAuctionID);

    /// <summary>Seconds until the present state of an auction ends.</summary>
    public static long TimeLeft(GuildAuctionInfo lot) =>
        Math.Max(0, lot.m_tRegistTime - GameTimer.GetServerTime() + (E_GuildAuctionState)lot.m_byState switch
        {
            e_GuildAuctionState_Ready => Rules.Auction_Auto_Start_Time,
            e_GuildAuctionState_Start => Rules.Auction_Bid_Time,
            e_GuildAuctionState_Passin => Rules.Auction_First_Served_Time,
            _ => 0,
        });

    public override void Open()
    {
        base.Open();
        // With the selection cleared, the next OnDraw finds no match and chooses the first lot,
        // which also clears an entered amount.
        m_lCurrentAuctionID = 0;
        Net.cs_guildauction_list_req();
        OpenChat();
    }

    /// <summary>Selects an auction. An amount that was entered for another one is forgotten.</summary>
    public void Choose(GuildAuctionInfo? lot) => (m_lCurrentAuctionID, _raised) = (lot?.m_lAuctionUID ?? 0, 0);

    protected override void UIInitial()
    {
        base.UIInitial();
        // The tax is kept in thousandths of a percent: 5000 shows as 5%. Without a tax the whole
        // line is hidden.
        m_Fee.ActiveSelf = Rules.Auction_Winning_Bid_Tax > 0;
        m_txtAuctionFees.Text = $"{Rules.Auction_Winning_Bid_Tax / 1000}%";
        m_ItemSlot.SetSlotEvent(CUIGuild_New.s_Instance, CUISlotBase.EventType.Evt_Guild_Auction_Item);
        m_btnAuctionRecord.Clicked.Add(() =>
        {
            // Noted at the click and not at the answer, so that the button already rests while the
            // answer is on its way.
            s_Instance.GuildAuctionHistoryAsked = GameTimer.GetServerTime();
            Net.cs_guildauction_log_list_req(CNetHandler.E_GuildAuctionLog.e_GuildAuctionLog_Search_All);
        });
        InitBids();
        InitChat();
        this.Hear(Net.GuildTold, news =>
        {
            if (news == CNetHandler.EGuildNews.Auction)
            {
                ForgetEnded();
                m_txtBidUserBidMoney.Node.Get<Tween>()!.Restart(); // draws attention to the new bid
            }
        });
        this.Hear(Net.GuildAuctionLogTold, m_cGuildAuctionRecordPopup.Show);
    }

    /// <summary>Removes auctions a while after their end, so that everybody can see who won.</summary>
    private void ForgetEnded()
    {
        // m_nOnlyClientDataSort marks a lot whose removal is already planned; without it, each
        // further auction news would plan another one.
        foreach (GuildAuctionInfo ended in Lots
            .Where(static lot => lot is { m_byState: (byte)e_GuildAuctionState_End, m_nOnlyClientDataSort: 0 }))
        {
            ended.m_nOnlyClientDataSort = 1;
            // Removing at once would change the list while the loop still walks through it. Lots
            // is read again when the time comes, and Remove does nothing if the lot is no longer
            // there.
            CallAfter(BID_END_DELETE_TIME, () => Lots.Remove(ended));
        }
    }

    protected override void OnDraw()
    {
        // nobody has bought the item in time
        List<GuildAuctionInfo> lots = Lots.FindAll(static lot => lot.m_byState != (byte)e_GuildAuctionState_Passin || TimeLeft(lot) > 0);
        // Has to come before Selected is read. The chosen lot may have been removed or filtered
        // out above; then the first remaining one takes its place, or none if the list is empty.
        if (!lots.Exists(lot => lot.m_lAuctionUID == m_lCurrentAuctionID))
        {
            Choose(lots.FirstOrDefault());
        }
        GuildAuctionInfo? lot = Selected;
        CGameUtility.SetButtonActive(m_btnAuctionRecord,
            Needs.That(GameTimer.GetServerTime() > s_Instance.GuildAuctionHistoryAsked + HistoryRests, "ERR_GUILD_AUCTION_LOG_COOL"));
        m_txtAuctionListCount.Text = lots.Count.ToString(CultureInfo.CurrentCulture);
        m_scrollViewAuction.ReleaseAllObject();
        // Slots are made anew at each draw, so a slot holds no state that must outlast it. The lot
        // found by Selected gets the highlight.
        lots.ForEach(entry => m_scrollViewAuction.AddObject<CUIGuildAuctionItemSlot>().SetData(entry, entry == lot));
        m_goNoAuctionList.ActiveSelf = lot == null;
        m_goActivationMiddleUserInfo.ActiveSelf = lot != null;
        if (lot != null)
        {
            SetMiddleUI(lot);
        }
    }

    /// <summary>
    /// Called by OnDraw only when there is a lot. The fields are filled in whatever the state, and
    /// the parts that don't fit the state are hidden.
    /// </summary>
    private void SetMiddleUI(GuildAuctionInfo lot)
    {
        var state = (E_GuildAuctionState)lot.m_byState;
        m_ItemSlot.SetIcon((uint)lot.m_nItemIdx, EEquipType.ET_None, lot.m_nItemCnt, 0, false, false);
        m_txtItemName.Text = CGameTable.ItemData.GetValue((uint)lot.m_nItemIdx)?.Name ?? "";
        // A highest bid of 0 means that nobody has bid yet, so there is no bidder to show.
        bool bids = state == e_GuildAuctionState_Start && lot.m_nBidMAX_Cash > 0;
        m_goActivationBidUserInfo.ActiveSelf = bids;
        m_txtBidUserInfo.Text = lot.m_strBidMAX_PlayerName;
        m_imgBidUserClass.Sprite = CGameUtility.GetClassSprite((EPlayerClass)lot.m_nBidMAX_PlayerClass);
        m_txtBidUserBidMoney.Text = StringHelper.GroupSeparator(lot.m_nBidMAX_Cash);
        // True if the player has bid but somebody else now holds the highest bid: with 200 from
        // the player and 250 from another member, the player is outbid.
        bool outbid = bids && lot.m_nMyBidCash > 0 && lot.m_nPlayerID != (int)Data.MyPlayerID;
        m_txtAuctionBidStateMsg.Color = Theme.Current.Color(outbid ? "bad" : "text.link");
        // The order of the cases matters. An outbid player also has a bid of their own, so that
        // case must come before the plain one, and the case without conditions comes last.
        m_txtAuctionBidStateMsg.Text = state switch
        {
            e_GuildAuctionState_Start when outbid =>
                Format("Text_GuildAuctionOutbid", lot.m_strBidMAX_PlayerName, StringHelper.GroupSeparator(lot.m_nBidMAX_Cash)),
            e_GuildAuctionState_Start when lot.m_nMyBidCash > 0 => Format("Text_MsgBidedMe", StringHelper.GroupSeparator(lot.m_nMyBidCash)),
            e_GuildAuctionState_Start => GetValue("Text_PossibleJoinBid"),
            e_GuildAuctionState_Passin => GetValue("Text_PassinGuideMsg"),
            e_GuildAuctionState_End => "",
            _ => GetValue("Text_NoBeingBid"),
        };
        ShowResult(lot, state);
        ShowBids(lot, state);
        ShowTime(lot);
    }

    /// <summary>
    /// m_nPlayerID is the member with the highest bid; below 1 there is none, which counts as a
    /// failed auction and hides the price. Icon and text are prepared in other states too, but
    /// shown only at the end.
    /// </summary>
    private void ShowResult(GuildAuctionInfo lot, E_GuildAuctionState state)
    {
        m_goActivationBidResult.ActiveSelf = state == e_GuildAuctionState_End;
        bool mine = lot.m_nPlayerID == (int)Data.MyPlayerID;
        string icon = lot.m_nPlayerID < 1 ? "UI_Icon_Guild_Aution3"
            : mine ? "UI_Icon_Guild_Aution1"
            : "UI_Icon_Guild_Aution2";
        m_imgAuctionResult.Sprite = CSpriteAtlas.GetIconSprite(icon);
        m_txtBidResult.Text = lot.m_nPlayerID < 1 ? GetValue("Text_GuildAuctionStateFail")
            : mine ? GetValue("Text_GuildAuctionResultMYSuccess")
            : Format("Text_SuccessGuildAuction", lot.m_strBidMAX_PlayerName);
        m_ResultPrice.ActiveSelf = lot.m_nPlayerID > 0;
        m_TxtResultMoney.Text = StringHelper.GroupSeparator(lot.m_nBidMAX_Cash);
    }

    private void ShowTime(GuildAuctionInfo lot)
    {
        bool bidding = lot.m_byState == (byte)e_GuildAuctionState_Start;
        // Counted from m_tRegistTime plus the length of the present state. Registered at 1000 with
        // a bid time of 300, a lot has 60 seconds left at 1240, and never less than 0.
        long left = TimeLeft(lot);
        // The bar measures the bidding time only, so in other states it gets 0 while the text
        // still shows the time left before the automatic start or for buying the item.
        m_sliderBidRemainTime.Init(Rules.Auction_Bid_Time, bidding ? left : 0);
        m_txtRemainTime.Text = lot.m_byState == (byte)e_GuildAuctionState_End
            ? ""
            : Pair(lot.m_byState == (byte)e_GuildAuctionState_Ready ? "Text_BeingAuction" : "Text_RemainTime",
                StringHelper.TimeFormatString(left, true, true));
    }
}

/// <summary>An auction in the list.</summary>
internal sealed class CUIGuildAuctionItemSlot : CUIBase
{
    [Widget] private UIButton m_tgSelect = null!;
    [Widget] private Node m_Selected = null!;
    [Widget] private CUISlotBase m_ItemSlot = null!;
    [Widget] private Label m_txtItemName = null!;
    [Widget] private Label m_txtRemainTime = null!;
    [Widget] private Label m_txtAuctionBeingPeopleCount = null!;
    [Widget] private Label m_txtAuctionState = null!;
    /// <summary>
    /// Replaced by SetData. It starts as an empty lot so that the click handler never meets null.
    /// </summary>
    private GuildAuctionInfo m_curData = new();

    public void SetData(GuildAuctionInfo lot, bool selected)
    {
        m_curData = lot;
        m_Selected.ActiveSelf = selected;
        m_ItemSlot.SetIcon((uint)lot.m_nItemIdx, EEquipType.ET_None, lot.m_nItemCnt, 0, false, false);
        m_txtItemName.Text = CGameTable.ItemData.GetValue((uint)lot.m_nItemIdx)?.Name ?? "";
        m_txtAuctionBeingPeopleCount.Text = Format("Text_Guild_AttendanceRewardPeopleCount", lot.m_nRaidMemberCnt);
        m_txtAuctionState.Text = (E_GuildAuctionState)lot.m_byState switch
        {
            e_GuildAuctionState_Ready => GetValue("Text_GuildAuctionStateStandBy"),
            e_GuildAuctionState_Start => GetValue("Text_GuildAuctionStateBeing"),
            e_GuildAuctionState_End => GetValue("Text_GuildAuctionBidEnd"),
            e_GuildAuctionState_Passin => GetValue("Text_GuildAuctionStateFail"),
            _ => "",
        };
        long left = CUIGuildAuctionView.TimeLeft(lot);
        // The cases are tried from top to bottom. 7500 seconds give 2 hours and 5 minutes, 59 give
        // the text for less than a minute. For 150 seconds a running auction passes 150 / 60 + 1 =
        // 3 to its text, while other states show 2. With no time left the label stays empty.
        m_txtRemainTime.Text = left switch
        {
            < 1 => "",
            >= 3600 => $"{left / 3600}{GetValue("sys_time")} {left % 3600 / 60}{GetValue("sys_minute")}",
            < 60 => GetValue("Text_OneMinUnder"),
            _ when lot.m_byState == (byte)e_GuildAuctionState_Start => Format("Text_GuildAuctionMinuteOther", left / 60 + 1),
            _ => $"{left / 60}{GetValue("sys_minute")}",
        };
    }

    /// <summary>
    /// m_curData is read at the click, so the slot chooses the lot it was last given. It must sit
    /// below a CUIGuildAuctionView, which owns the selection.
    /// </summary>
    protected override void OnCreate() => m_tgSelect.Clicked.Add(() => Node.GetAbove<CUIGuildAuctionView>()!.Choose(m_curData));
}
