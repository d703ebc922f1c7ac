/*
 * Shows the domains of the chosen castle and handles bids for the selected one. Opening the view,
 * choosing a castle and news about guilds, bids or domains request the list again; the drawing
 * methods read it from CNetData.dicDomainInfo by Castle and m_nSelectMapID. Bidding takes two
 * steps: the button sets _wantsToBid and requests the current bids, and OnBids opens the number
 * pad when they arrive. DomainBoard judges the state of a domain, and ShowBids turns that into
 * texts, times and the reason why the button is blocked.
 */
using R3;
using static Tiv.CLocalization;
using static Tiv.CNetData.CDomainInfo.E_DOMAIN_STATUS;
using static Tiv.CNetHandler;

namespace Tiv;

/// <summary>The domains of a castle, their income, and the bidding for them.</summary>
internal sealed class CUIDomainBattleView_New : CUIBattleBidView
{
    [Widget] private DropdownField m_Castle = null!;
    [Widget] private Label m_txtBelongToArea = null!;
    [Widget] private Label m_txtOwner = null!;
    [Widget] private CUIDomainBidCalulatePopup_New m_cBidCalulatePopup = null!;
    [Widget] private CUIDomainBattleInMapHelpPopup_New m_cInMapHelpPopup = null!;
    private uint[] _castles = [];

    /// <summary>True if the player has pressed the button to bid: the next answer then opens the number pad. Other answers only update it.</summary>
    private bool _wantsToBid;

    protected override ContentDefine BidContent => ContentDefine.CONTENT_DOMAIN_BID;
    protected override string BidGuide => Format("Text_DomainHelpBidDetailInfo", CGameTable.GuildWar.MinGuildLv);
    protected override IEnumerable<CUIPopup> Popups => [m_cBidCalulatePopup, .. base.Popups, m_cInMapHelpPopup];

    /// <summary>
    /// An index outside the array, as before UIInitial has filled it, gives 0 instead of an
    /// exception.
    /// </summary>
    private uint Castle => _castles.ElementAtOrDefault(m_Castle.Chosen);
    /// <summary>
    /// A castle whose domains haven't arrived yet gives an empty list, so Selected is null and
    /// RefreshInfo shows that nothing is chosen.
    /// </summary>
    private List<CNetData.CDomainInfo> Domains => Data.dicDomainInfo.GetValueOrDefault(Castle) ?? [];
    /// <summary>
    /// Looked up at each use, as an answer from the server can replace the data. It is also null if
    /// the selected domain belongs to another castle than the chosen one.
    /// </summary>
    private CNetData.CDomainInfo? Selected => Domains.Find(domain => domain.m_nDomainIndex == m_nSelectMapID);

    public override void Open()
    {
        base.Open();
        // A tap that was still unanswered when the view was closed must not open the number pad
        // after it is opened again.
        _wantsToBid = false;
        SelectDomainCastle();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        // Castle turns the chosen index back into a key through this array, so the dropdown must
        // be filled in the same order.
        _castles = [.. CGameTable.MapDataBattle.GetKeyList()];
        m_Castle.Fill(_castles.Select(static castle => MapName((int)castle)));
        m_Castle.Changed.Add(_ => SelectDomainCastle());
        m_txtExclusiveUseBuff.Text = ExclusiveBuff((uint)CGameTable.GuildWar.DomainBuff);
        this.Hear(Net.DomainsTold, OnNews);
        this.Hear(Net.DomainBidsTold, OnBids);
        this.Hear(Net.GuildTold, news =>
        {
            if (news == EGuildNews.Membership)
            {
                Renew(); // the player has joined or left a guild, and with it the domain that the guild holds
            }
        });
        // The first value delivered is skipped, so only the ones after it lead to a request.
        Data.m_domainJoinInfo.Skip(1).Subscribe(_ => Renew()).EndWith(this);
    }

    protected override void Renew()
    {
        // News also arrives while the view is hidden. It can be ignored then, because Open
        // requests the list anyway.
        if (IsVisible)
        {
            Net.cs_domain_list_req(Castle);
            if (m_cBidCalulatePopup.IsVisible)
            {
                Net.cs_domain_bid_cur_info_req(m_nSelectMapID); // bids of other guilds change the amount that is needed
            }
        }
    }

    protected override void OpenMapHelp() => m_cInMapHelpPopup.SetMapId(m_nSelectMapID);

    protected override void OpenPopupEnterBidGold()
    {
        // The number pad can't open yet, because it needs the current bids. The flag is set before
        // the request, so that OnBids finds it when the answer comes.
        _wantsToBid = true;
        Net.cs_domain_bid_cur_info_req(m_nSelectMapID);
    }

    protected override void RefreshInfo()
    {
        CNetData.CDomainInfo? domain = Selected;
        m_goMiddleGuildInfo.ActiveSelf = domain != null;
        if (domain == null)
        {
            ShowNoBids("Text_CantJoinUsSiegeWarfareBid", "Need_Choice");
            return;
        }
        bool open = DomainBoard.IsOpen(domain.m_nDomainIndex);
        m_txtDomainBattleStartTime.Text = open ? StartTime(domain.m_lBattleStartTime) : GetValue("Text_NotBidding");
        m_txtOwner.Text = domain.m_chOwnerGuildName.Length > 0 ? domain.m_chOwnerGuildName : GetValue("Text_HeldByNobody");
        // Null is treated like an empty list, and both are shown as "-".
        List<uint> waters = CGameTable.MapData.DomainBattleIncludeMapList(domain.m_nDomainIndex) ?? [];
        m_txtBelongToArea.Text = waters.Count == 0 ? "-" : string.Join(", ", waters.Select(static map => MapName((int)map)));
        m_txtAccumulationDia.Text = StringHelper.GroupSeparator(domain.m_LastWeekTaxCash);
        m_txtAccumulationGold.Text = StringHelper.GroupSeparatorForMillion(domain.m_LastWeekTaxGold);
        m_txtRewardGold.Text = StringHelper.GroupSeparator(domain.m_lLastWeekRewardGold);
        if (open)
        {
            ShowBids(domain);
        }
        else
        {
            ShowNoBids("Text_NotBidding", "Need_OpenDomain");
        }
    }

    private void ShowNoBids(string caption, string whyNot)
    {
        // These are the same widgets that ShowBids fills. Each of them is reset, or it would go on
        // showing the values of the domain that was selected before.
        m_txtRecordBid.Text = "";
        VisibleBidState(EBidState.E_BidNone, "", 0, needsBid: false);
        SetTimeBidRemainTime(0);
        SetNextBidTime();
        SetActiveBidButton(caption, GetValue(whyNot));
    }

    /// <summary>The time of a fight or, if it has no date yet, the day and hour at which all domains are fought for.</summary>
    private static string StartTime(long time)
    {
        CGameTable.CGuildWar war = CGameTable.GuildWar;
        // StartDomainWeek counts the days from 1, DayOfWeek from 0 for Sunday: 1 becomes Sunday
        // and 7 becomes Saturday.
        return time != 0
            ? OnTheClock(time)
            : Format("Text_WeekTime", StringHelper.GetDay((DayOfWeek)(war.StartDomainWeek - 1)),
                war.StartDomainTimeHour, war.StartDomainTimeMin);
    }

    private static string OnTheClock(long time) =>
        GameTimer.ServerTimeToDateTime(time) is var day
            ? Format("Text_WeekTime", StringHelper.GetDay(day.DayOfWeek), day.Hour, day.Minute)
            : "";

    private void SelectDomainCastle() => Net.cs_domain_list_req(Castle);

    protected override void ShowPlaces() =>
        ShowPlaces<CUIDomainDetailInfoSlot_New, CNetData.CDomainInfo>(Domains, static (row, domain) => row.SetData(domain));

    private void OnNews(EDomainNews news)
    {
        if (!IsVisible)
        {
            return;
        }
        if (news == EDomainNews.Bid)
        {
            CNotice.Log(Format("Text_SuccessDomainBattleBid", MapName(m_nSelectMapID)));
            // Closing the number pad before Renew keeps Renew from requesting the current bids for
            // it once more.
            m_cBidCalulatePopup.Close();
        }
        if (news is EDomainNews.Bid or EDomainNews.End)
        {
            Renew(); // a bid can bring the fight forward
        }
    }

    private void OnBids(DomainBids bids)
    {
        // The player can have selected another domain since the request; the pad would then show
        // amounts that belong to the wrong one.
        if (!IsVisible || bids.Domain != m_nSelectMapID)
        {
            return;
        }
        if (_wantsToBid && Selected != null)
        {
            m_cBidCalulatePopup.Open();
        }
        // Cleared even if no domain was selected, so that a later answer without a tap can't open
        // the pad. A pad that is already open is updated below regardless of the flag.
        _wantsToBid = false;
        if (m_cBidCalulatePopup.IsVisible && Selected is { } domain)
        {
            m_cBidCalulatePopup.SetBidInfo(domain, bids);
        }
    }

    private void ShowBids(CNetData.CDomainInfo domain)
    {
        // The number of bids matters only while bidding runs: 3 bids give the text with the
        // number, 0 the text for none. After the end of bidding there is a text of its own, and
        // the remaining states share one.
        bool going = domain.m_eDomainBattleState == DOMAIN_BID_START;
        m_txtRecordBid.Text = !going
            ? GetValue(domain.m_eDomainBattleState == DOMAIN_BID_END ? "Text_SiegeWarBidEnd" : "Text_DomainNotTimeBid")
            : domain.m_nCnt > 0 ? Format("Text_BeingBidGuide", domain.m_nCnt)
            : GetValue("Text_Empty_NoBidInfo");
        (EBidState state, string caption, string? whyNot) = DomainBoard.Judge(domain.m_eDomainBattleState, domain.m_eMyBidState);
        // The test for an empty name is needed because a player without a guild may have an empty
        // guild name, which would match the missing owner of a domain that nobody holds.
        bool held = domain.m_chOwnerGuildName.Length > 0 && domain.m_chOwnerGuildName == Data.GetGuildName();
        string result = Format(state == EBidState.E_BidFail ? "Text_DomainFailWinningBidGuideMsg" : "Text_DomainSuccessWinning",
            MapName(domain.m_nDomainIndex));
        // Once the fight is over, the guild's bid is passed as 0, so the amount from the finished
        // round isn't shown. A guild that holds the domain is marked as needing no bid.
        VisibleBidState(state, result, domain.m_eDomainBattleState == DOMAIN_WAR_END ? 0 : domain.m_lMyGuildBidGold, needsBid: !held);
        // 0 means that there is no bid. With a bid on domain 12, domain 12 itself isn't blocked by
        // this test, but the others are.
        bool bidsElsewhere = Data.nMyBidDomainIndex != 0 && Data.nMyBidDomainIndex != domain.m_nDomainIndex;
        // The first reason found is the one shown: the domain's state, then holding it already,
        // then rank, then a bid elsewhere. The caption for a held domain is used only if the state
        // gives no reason of its own.
        SetActiveBidButton(whyNot == null && held ? "Text_UnderOccupation" : caption, whyNot != null ? GetValue(whyNot)
            : Needs.That(!held, "ERR_ALREADY_DOMAIN_OWN")
                ?? Needs.Rank(Rules.Domain_Declare)
                ?? Needs.That(!bidsElsewhere, "ERR_ALREADY_DOMAIN_BID"));
        SetTimeBidRemainTime(going ? domain.m_lEndBidTime : 0, domain.m_bExtensionBidTime);
        // After a fight, the domain's own dates announce the next bidding if its start still lies
        // ahead; otherwise the general times are used. In other states the call without arguments
        // is made, as in ShowNoBids, so no dates stay behind from another domain.
        if (domain.m_eDomainBattleState == DOMAIN_WAR_END && domain.m_lStartBidTime > GameTimer.GetServerTime())
        {
            SetNextBidTime(OnTheClock(domain.m_lStartBidTime), OnTheClock(domain.m_lEndBidTime), domain.m_lStartBidTime);
        }
        else if (domain.m_eDomainBattleState == DOMAIN_WAR_END)
        {
            SetNextBidTime(CGameUtility.ShowDateTimeDomainBattleBidTime(true), CGameUtility.ShowDateTimeDomainBattleBidTime(false));
        }
        else
        {
            SetNextBidTime();
        }
    }
}

/// <summary>A domain in the list.</summary>
internal sealed class CUIDomainDetailInfoSlot_New : CUIBidDomainInfo
{
    public void SetData(CNetData.CDomainInfo domain)
    {
        CNetData data = CNetData.s_Instance;
        CGameTable.SDomainBattle row = CGameTable.m_mapDataDomain.GetValue((uint)domain.m_nDomainIndex);
        // A rate of 0 is shown as 0%, while "-" means that no rate is known for the domain.
        string tax = data.dicDomainTax.TryGetValue((uint)domain.m_nDomainIndex, out int rate) ? $"{rate}%" : "-";
        Show(domain.m_nDomainIndex, GetValue(DomainBoard.Badge(domain, data.GetGuildName(), data.IsGuildMaster())), tax,
            DomainBoard.LeastToWin(domain, row.DomainGuildCount, row.DomainMinBidCount), DomainBoard.IsOpen(domain.m_nDomainIndex));
    }
}
