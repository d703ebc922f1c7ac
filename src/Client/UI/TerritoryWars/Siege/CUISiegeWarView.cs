/*
 * Shows the selected castle with its keepers, last week's income and the state of the bidding, and
 * opens the popups for bids, help, domains and rewards. Opening the view, Renew and opening the
 * number pad all request the list of castles. When it arrives, OnNews brings the number pad up to
 * date or closes it, while RefreshInfo draws the details. Both look the castle up through
 * Selected, which depends on the map id chosen in the base class. The rules for bids come from
 * SiegeBids and Needs.
 */
using static Tiv.CLocalization;
using static Tiv.CNetHandler;

namespace Tiv;

/// <summary>The castles, the guilds that hold them, and the bidding for them.</summary>
internal sealed class CUISiegeWarView : CUIBattleBidView
{
    [Widget] private Node m_goGuildMark = null!;
    [Widget] private Picture m_imgGuildMark = null!;
    [Widget] private Label m_txtGuildName = null!;
    [Widget] private Label m_txtGuildLevel = null!;
    [Widget] private Label m_txtContinueOccupation = null!;
    [Widget] private Label m_txtPayTributeDia = null!;
    [Widget] private Label m_txtPayTributeGold = null!;
    [Widget] private Label m_txtGuildLvBasis = null!;
    [Widget] private Label m_txtContributionRateBasis = null!;
    [Widget] private UIButton m_btnBelongToDomain = null!;
    [Widget] private UIButton m_btnWinReward = null!;
    [Widget] private CUISiegeWarBidCalculatePopup m_cBidCalulatePopup = null!;
    [Widget] private CUISiegeWarMapHelpPopup m_cInMapHelpPopup = null!;
    [Widget] private CUISiegeWarBelongDomainInfoPopup m_cBelongDomainInfoPopup = null!;
    [Widget] private CUISiegeWarVictoryRewardPopup m_cVictoryRewardPopup = null!;

    protected override ContentDefine BidContent => ContentDefine.CONTENT_SIEGEWARFARE_BID;
    protected override string BidGuide => Format("Text_SiegeWarfareBidGuide", CGameTable.GuildWar.Siege_Min_Guild_Lv);
    protected override IEnumerable<CUIPopup> Popups =>
        [m_cBidCalulatePopup, .. base.Popups, m_cInMapHelpPopup, m_cBelongDomainInfoPopup, m_cVictoryRewardPopup];

    /// <summary>
    /// Searches the list anew at each use, so it follows both the selection and fresh data. It is
    /// null if the list has no castle with the selected id, for example before the list has
    /// arrived.
    /// </summary>
    private CNetData.SiegeWarfareInfo? Selected => Data.ListSiegeWarfareInfo.Find(castle => castle.m_nMapID == m_nSelectMapID);

    public override void Open()
    {
        base.Open();
        Net.cs_guild_siegewarfare_list_req();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_txtExclusiveUseBuff.Text = ExclusiveBuff((uint)CGameTable.GuildWar.Siege_Buff);
        m_txtGuildLvBasis.Text = Format("Text_SiegeBidGuildLevel", CGameTable.GuildWar.Siege_Min_Guild_Lv);
        m_btnBelongToDomain.Clicked.Add(() => m_cBelongDomainInfoPopup.SetData(m_nSelectMapID));
        // The castle is looked up at the click; without one, both rewards are shown as 0.
        m_btnWinReward.Clicked.Add(() =>
            m_cVictoryRewardPopup.SetData(Selected?.m_lLastWeekWinContinueGuildGoldBonus ?? 0,
                Selected?.m_lThisWeekWinContinueGuildGoldBonus ?? 0));
        this.Hear(Net.CastlesTold, OnNews);
    }

    protected override void Renew() => Net.cs_guild_siegewarfare_list_req();
    protected override void OpenMapHelp() => m_cInMapHelpPopup.SetMapId(m_nSelectMapID);

    protected override void OpenPopupEnterBidGold()
    {
        // The number pad is filled at once with the data at hand. The request after it brings
        // newer bids and times, which reach the open pad through OnNews and SetData.
        m_cBidCalulatePopup.Open();
        m_cBidCalulatePopup.SetBidInfo(m_nSelectMapID);
        Net.cs_guild_siegewarfare_list_req();
    }

    protected override void RefreshInfo()
    {
        CNetData.SiegeWarfareInfo? castle = Selected;
        m_goMiddleGuildInfo.ActiveSelf = castle != null;
        // Without a castle the details are hidden and the bid button is given a reason to be off.
        // The return is needed because everything below reads the castle.
        if (castle == null)
        {
            SetActiveBidButton("Text_CantJoinUsSiegeWarfareBid", Needs.Choice(false));
            return;
        }
        ShowKeepers(castle);
        m_txtDomainBattleStartTime.Text = Time(castle.m_nStartDay, castle.m_nStartTime);
        m_txtContributionRateBasis.Text =
            Format("Text_SiegeBidContribution", StringHelper.GroupSeparator(castle.m_lNeedGuildContributePointThisWeek));
        ShowBids(castle);
    }

    /// <summary>
    /// The time is a number with the hours before the last two digits: 2030 gives 20 and 30, and
    /// 905 gives 9 and 5.
    /// </summary>
    private static string Time(int day, int time) =>
        Format("Text_WeekTime", StringHelper.GetContentsDay(day, blSiegeBattle: false), time / 100, time % 100);

    private void OnNews(ECastleNews news)
    {
        // Both answers to a bid close the number pad, but only the accepted one logs a success.
        // Other news, such as Paid, needs nothing here.
        switch (news)
        {
            case ECastleNews.Castles:
                SetData();
                break;
            case ECastleNews.Bid:
                CNotice.Log(Format("Text_SiegeWarfareBidSuccess", MapName(m_nSelectMapID)));
                m_cBidCalulatePopup.Close();
                break;
            case ECastleNews.BidRefused:
                m_cBidCalulatePopup.Close();
                break;
        }
    }

    protected override void ShowPlaces() =>
        ShowPlaces<CUISiegeWarDomainSlot, CNetData.SiegeWarfareInfo>(Data.ListSiegeWarfareInfo,
            static (row, castle) => row.SetData(castle));

    private void SetData()
    {
        // If no castle is selected, the left side is null, which also differs from e_Bid_Going.
        // The number pad is therefore closed in that case too, not just when the bidding is over.
        if (Selected?.m_eSiegeWarfareProcessState != CNetData.ESiegeWarfareProcessState.e_Bid_Going)
        {
            m_cBidCalulatePopup.Close();
        }
        else if (m_cBidCalulatePopup.IsVisible)
        {
            m_cBidCalulatePopup.SetBidInfo(m_nSelectMapID);
        }
    }

    private void ShowKeepers(CNetData.SiegeWarfareInfo castle)
    {
        // An empty guild name means that nobody holds the castle. The sums then show 0 whatever
        // the record contains, and the level and the weeks are left blank.
        bool held = castle.m_strGuildName.Length > 0;
        m_goGuildMark.ActiveSelf = held;
        m_imgGuildMark.Sprite = CSpriteAtlas.GetGuildMarkSprite(castle.m_shGuildMark);
        m_txtGuildName.Text = held ? castle.m_strGuildName : GetValue("Text_NoKeepers");
        m_txtGuildLevel.Text = held ? Format("Text_GuildListLevel", castle.m_nGuildLevel) : "";
        m_txtContinueOccupation.Text = held ? Format("Text_ForAWhileOccupationSiegeWarfare", castle.m_nThisWeekWinContinue) : "";
        m_txtPayTributeDia.Text = Income(castle.m_lLastWeekDomainTaxCashInCome);
        m_txtPayTributeGold.Text = Income(castle.m_lLastWeekDomainTaxGoldInCome);
        m_txtAccumulationDia.Text = Income(castle.m_lLastWeekCashInCome);
        m_txtAccumulationGold.Text = Income(castle.m_lLastWeekGoldInCome);
        m_txtRewardGold.Text = Income(castle.m_lLastWeekWinContinueGuildGoldBonus);

        string Income(long sum) => held ? StringHelper.GroupSeparatorForMillion(sum) : "0";
    }

    private void ShowBids(CNetData.SiegeWarfareInfo castle)
    {
        CNetData.ESiegeWarfareProcessState phase = castle.m_eSiegeWarfareProcessState;
        bool going = phase == CNetData.ESiegeWarfareProcessState.e_Bid_Going;
        // The number of guilds counts only while bidding goes on. Before it and after it, the
        // phase alone decides the text.
        m_txtRecordBid.Text = phase == CNetData.ESiegeWarfareProcessState.e_None ? GetValue("Text_DomainNotTimeBid")
            : !going ? GetValue("Text_SiegeWarBidEnd")
            : castle.m_nCurrentBidGuildCnt > 0 ? Format("Text_BeingBidGuide", castle.m_nCurrentBidGuildCnt)
            : GetValue("Text_Empty_NoBidInfo");
        // Reaching the required contribution exactly is enough: 500 of 500 isn't poor, 499 is.
        bool poor = castle.m_lMyGuildContributePointThisWeek < castle.m_lNeedGuildContributePointThisWeek;
        (EBidState state, string caption, string? whyNot) =
            SiegeBids.Judge(castle.m_eSiegeWarfareProcessState, castle.m_eMyGuildBidState, poor);
        // The test for an empty name keeps a castle without keepers from matching a player whose
        // guild name is empty.
        bool held = castle.m_strGuildName.Length > 0 && castle.m_strGuildName == Data.GetGuildName();
        // The text is made for every state, and all but E_BidFail get the one for success. The
        // state goes along with it to VisibleBidState.
        string result =
            Format(state == EBidState.E_BidFail ? "Text_SiegeWarfareBidFail" : "Text_SiegeWarfareSuccessWinning", MapName(castle.m_nMapID));
        VisibleBidState(state, result, castle.m_lMyGuildBidGold, needsBid: !held);
        // 0 stands for no bid. A guild that has bid on this very castle isn't stopped by this
        // rule, so it can still raise its bid.
        bool bidsElsewhere = Data.nMyBidSiegeWarfarIndex != 0 && Data.nMyBidSiegeWarfarIndex != castle.m_nMapID;
        int leastLevel = CGameTable.GuildWar.Siege_Min_Guild_Lv;
        // The first reason that isn't null is the one shown, so the order sets the priority:
        // owning a castle, the phase or state of the bidding, rank, guild level, and last a bid on
        // another castle. If all are null, nothing speaks against the bid.
        SetActiveBidButton(caption, Needs.That(Data.nMyCastlendex == 0, "Need_NoCastle")
            ?? (whyNot != null ? GetValue(whyNot) : null)
            ?? Needs.Rank(Rules.Domain_Declare)
            ?? Needs.That(Mine.m_nGuildLevel >= leastLevel, "Text_SiegeWarfareBidGuide", leastLevel)
            ?? Needs.That(!bidsElsewhere, "Need_OneCastle"));
        // A delayed end counts only if it is later than the regular one. With an end of 1000, a
        // delayed end of 1060 gives 1060 and marks it as extended, while a delayed end of 0 leaves
        // 1000. Outside the bidding the time passed on is 0.
        bool extended = castle.m_lBidEndDelayTime > castle.m_lBidEndTime;
        SetTimeBidRemainTime(!going ? 0 : extended ? castle.m_lBidEndDelayTime : castle.m_lBidEndTime, extended);
        // The next bidding period is shown only while none has begun; in the other phases the call
        // without arguments replaces it.
        if (castle.m_eSiegeWarfareProcessState == CNetData.ESiegeWarfareProcessState.e_None)
        {
            SetNextBidTime(Time(castle.m_nBidStartDay, castle.m_nBidStartTime),
                Time(castle.m_nBidEndDay, castle.m_nBidEndTime), castle.m_lBidStartTime);
        }
        else
        {
            SetNextBidTime();
        }
    }
}

/// <summary>A castle in the list.</summary>
internal sealed class CUISiegeWarDomainSlot : CUIBidDomainInfo
{
    public void SetData(CNetData.SiegeWarfareInfo castle)
    {
        // A castle without a row in the battle table is still listed, with a lowest bid of 0.
        int least = CGameTable.MapDataBattle.TryGet((uint)castle.m_nMapID, out var row) ? row.Siege_MinBid : 0;
        // The badge is the key of a text, not the text itself, and depends on whether the player
        // is the guild master as well as on the bidding.
        string badge = SiegeBids.Badge(castle.m_eSiegeWarfareProcessState, castle.m_eMyGuildBidState, CNetData.s_Instance.IsGuildMaster());
        Show(castle.m_nMapID, GetValue(badge), $"{castle.m_nTaxRate}%", least, SiegeBids.IsOpen(castle.m_nMapID));
    }
}
