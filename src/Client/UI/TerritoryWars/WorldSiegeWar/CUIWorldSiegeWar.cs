/*
 * Connects the window's tabs and the bid pad to the shared WorldSiegeWar data. The info view
 * chooses its buttons by the state of the war and asks for the rounds again when that state
 * changes. A click on the bid button only sends a request; the server's answer opens the pad
 * through SetBidInfo, and a confirmed amount goes out as a second request. The reward view turns
 * the stored reward rows into slots.
 */
using static Tiv.CNetData;
using static Tiv.EWorldSiegeWarState;

namespace Tiv;

/// <summary>The window of the Three-Bridge Argument: guilds bid for a place, and then three at a time fight for towers.</summary>
[Window(UI_UID.WorldSiegeWarWindow, "UI/WorldSiegeBattleWindow", Layer.Full)]
internal sealed class CUIWorldSiegeWar : CUILeagueWindow
{
    protected override void AskRounds() => Net.cs_world_siege_war_round_info_req();
    protected override void AskRewards() => Net.cs_world_siege_war_reward_result_info_req();
}

/// <summary>
/// Shows the current war and decides what the player can do: bid, join, or neither. Server news and
/// state changes are heard even while the view is hidden, so the handlers check IsVisible before
/// they ask for rounds or show a bid.
/// </summary>
internal sealed class CUIWorldSiegeWarInfoView : CUILeagueInfoView
{
    [Widget] private UIButton m_btnBid = null!;
    [Widget] private Label m_textJoinBtn = null!;
    [Widget] private CUIWorldSiegeWarBidCalculatePopup m_cBidCalculatePopup = null!;

    /// <summary>True if the player has pressed the button to bid: the next answer then opens the number pad. Other answers only update it.</summary>
    private bool _wantsToBid;

    private static CWorldSiegeWar Mine => Data.WorldSiegeWar;
    private static CGameTable.SWorldSiegeMain Plan => Mine.m_sOpenWorldSiegeData;
    /// <summary>
    /// The guild check comes first, as a guild UID of 0 stands for a player without a guild, whose
    /// stored position must not count.
    /// </summary>
    private static bool IsMaster => MyGuildUID != 0 && Data.m_GuildMyData.m_byGuildUserPosition == (byte)EGuildUserPosition.GUP_MASTER;

    protected override League War => Mine;
    protected override int Sides => LeagueRules.Three;
    /// <summary>
    /// Guilds have entered, but no round has been recorded yet.
    /// </summary>
    protected override bool IsAwaited => Mine.GetLastRound() == 0 && Mine.GetEntryGuildCount() > 0;
    protected override bool IsOver => Mine.m_eState.Value == END;
    protected override int Map => Plan.WorldSiege_MapIndex;
    protected override stMonarchWarGuild MyGuild => new()
    {
        m_UID = MyGuildUID,
        m_Name = Data.m_GuildMyData.m_GuildName,
        m_Mark = (short)Data.m_GuildMyData.m_nGuildMark,
        m_WorldID = (int)Net.m_nWorldIndex,
    };
    protected override IEnumerable<CUIPopup> Popups => [m_cBidCalculatePopup, .. base.Popups];

    /// <summary>
    /// The first matching case gives the reason, and null means that the player may enter. The time
    /// limit is tested in ENTER only, so a round in STARTED isn't refused for it. States other than
    /// these two end in the last text, unless an earlier case applies.
    /// </summary>
    protected override string? Refusal =>
        Mine.m_eState.Value == ENTER && LeagueRules.Left(Mine.m_dateServerEvent, Plan.WorldSiegeEnterTime) == 0
            ? "ERR_MONARCH_WAR_ENTER_TIMEOVER"
        : !Mine.IsEnableJoinBattle() ? "server_error_478"
        : Mine.IsWinByDefault() ? "WorldSiege_Popup_Walkover"
        : Mine.m_eState.Value is ENTER or STARTED ? null
        : "ERR_WORLD_SIEGE_WAR_NOT_STARTED_LEAGUE";

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnBid.Clicked.Add(OnBid);
        this.Hear(Net.WorldSiegeWarTold, news =>
        {
            if (news == CNetHandler.EWorldSiegeWarNews.Decided && IsVisible)
            {
                Net.cs_world_siege_war_round_info_req();
            }
        });
        this.Hear(Net.WorldSiegeWarBid, bid =>
        {
            // An answer is shown if the player asked for the pad or already has it open. One that
            // arrives after the bidding or while the view is hidden is dropped.
            if (IsVisible && Mine.m_eState.Value == BID && (_wantsToBid || m_cBidCalculatePopup.IsVisible))
            {
                m_cBidCalculatePopup.SetBidInfo(bid.Bid, bid.Fund);
            }
            // Cleared even if the answer was dropped, so that a later answer can't open the pad by
            // surprise.
            _wantsToBid = false;
        });
        R3.ObservableSubscribeExtensions.Subscribe(Mine.m_eState, _ => OnChangeState()).EndWith(this);
    }

    protected override void UpdateJoinButton()
    {
        bool takesPart = Mine.GetEntryGuildCheck(MyGuildUID);
        // Bid and Join have three values: null hides the button, false shows it inactive, and true
        // allows it. For Bid, the player must also pass Needs.Master.
        LeagueRules.Buttons buttons =
            LeagueRules.BridgeButtons(Mine.m_eState.Value, Mine.MayCome && !CMapManager.IsWorldSiegeWarMap, takesPart, IsMaster);
        m_btnBid.Node.ActiveSelf = buttons.Bid != null;
        m_Btn_Join.Node.ActiveSelf = buttons.Join != null;
        CGameUtility.SetButtonActive(m_btnBid, Needs.Master() ?? Needs.That(buttons.Bid == true, "ERR_DOMIAN_INVALID_BID_TIME_OVER"));
        // The order decides which reason is given: not taking part, then already being on the map,
        // then the state of the war.
        CGameUtility.SetButtonActive(m_Btn_Join, Needs.That(takesPart, "ERR_SIEGEWARFARE_NO_JOIN_GUILD")
            ?? Needs.That(!CMapManager.IsWorldSiegeWarMap, "msg_not_join_equal_map")
            ?? Needs.That(buttons.Join == true, "ERR_MONARCH_WAR_ENTER_IMPOSSIBLE"));
        m_textJoinBtn.Text = CLocalization.GetValue(buttons.Caption);
    }

    protected override void Enter()
    {
        // Must be set before EnterZone is called, as the start portal is chosen by this index.
        Mine.m_MyTeamIndex = Mine.GetMyGuildTeamType();
        // Starts with empty scores, so that those of an earlier match aren't shown on the new map.
        Mine.m_WorldSiegeWarSituationData = new CWorldSiegeWarSituationDataCLI();
        Net.EnterZone(Travel.Wish, (uint)Map, LeagueRules.StartPortal(Mine.m_MyTeamIndex, Plan));
    }

    protected override void OpenRecord(LeagueMatch match, string title) =>
        CUILeagueRecordPopup.Open<CUIWorldSiegeWarResultRecordPopup>(title, match);

    private void OnBid()
    {
        // With showMsg the check itself informs the player, so nothing more is said here.
        if (!ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_WORLDSIEGEWAR, showMsg: true))
        {
            return;
        }
        // Unpaid upkeep is reported before missing rank, so a member who isn't the master sees the
        // upkeep message first.
        string? reason = !Data.m_GuildMyData.m_bIsPaidUpkeepGold ? "Guild_Tax_UnPaid_Alarm" : !IsMaster ? "Text_NotGuildAuthority" : null;
        if (reason != null)
        {
            CNotice.Refuse(CLocalization.GetValue(reason));
        }
        else
        {
            // Set before the request, so that the handler of the answer knows it may open the pad.
            _wantsToBid = true;
            Net.cs_world_siege_war_my_bid_info_req();
        }
    }

    private void OnChangeState()
    {
        // The pad must not outlive the bidding, so any other state closes it, even while this view
        // is hidden.
        if (Mine.m_eState.Value != BID)
        {
            m_cBidCalculatePopup.Close();
        }
        if (IsVisible)
        {
            Net.cs_world_siege_war_round_info_req();
        }
    }

    protected override void OnDraw()
    {
        base.OnDraw();
        // After the end, the label tells the day and time from the plan. Before that, it only says
        // whether the war is being prepared or in progress.
        if (IsOver)
        {
            string day = StringHelper.GetContentsDay(Plan.OpenWeek, blSiegeBattle: false);
            m_Text_StartTime.Text = $"{day} {CLocalization.Format("WorldSiege_Time", Plan.WorldSiegeAlarm_Hour, Plan.WorldSiegeAlarm_Min)}";
        }
        else
        {
            bool waits = Mine.m_eState.Value is BID or READY;
            m_Text_StartTime.Text = CLocalization.GetValue(waits ? "Monarch_HUD_Ready" : "Monarch_UI_Progress");
        }
    }
}

internal sealed class CUIWorldSiegeWarRewardView : CUILeagueRewardView
{
    /// <summary>
    /// The rank from which guilds share one row. Ranks 1 to 4 have rows of their own.
    /// </summary>
    private const int Participation = 5;

    [Widget] private LeagueGuild m_Guild = null!;
    [Widget] private Node m_objNoJoinGuild = null!;

    protected override void UIInitial()
    {
        base.UIInitial();
        this.Hear(Net.WorldSiegeWarRewards, told => Told = told);
        // Ties the request for rewards to the state of the war, so the view doesn't depend on the
        // window's own request alone.
        AskAfter(Data.WorldSiegeWar.m_eState, Net.cs_world_siege_war_reward_result_info_req);
    }

    protected override void ShowRewards((long Cash, int Date) all)
    {
        List<stWorldSiegeWarRewardData> rows = Data.WorldSiegeWar.m_listRewardResultData;
        int mine = (int)Data.GetGuildUID();
        Show(all.Date, rows.Count > 0);
        // Without a guild the name is left empty, and the next line shows the notice in place of
        // the guild.
        m_Guild.SetData(Data.m_GuildMyData.m_nGuildMark, mine == 0 ? "" : Data.m_GuildMyData.m_GuildName, (int)Net.m_nWorldIndex);
        (m_Guild.ACTIVE, m_objNoJoinGuild.ActiveSelf) = (mine != 0, mine == 0);
        // Stops at the first rank without a row, so the rows need to have no gaps.
        for (int rank = 1; rank <= Participation && rows.Find(row => row.m_nRank == rank) is { } row; rank++)
        {
            bool placed = rank < Participation;
            // The shared row is marked for any rank from 5 on: a guild in place 7 finds itself
            // there, though the row shown is that of rank 5. A UID of 0 never matches.
            bool isMine = mine != 0
                && (placed ? row.m_nGuildID == mine : rows.Exists(other => other.m_nRank >= Participation && other.m_nGuildID == mine));
            string place = placed ? StringHelper.GroupSeparator(rank) : CLocalization.GetValue("Text_RewardParticipation");
            m_scReward.AddObject<LeagueRewardSlot>()
                .SetData(place, placed ? row.m_Mark : 0, placed ? row.m_Name : "", row.m_nWorldID, isMine, Things(row));
        }
    }

    /// <summary>
    /// Items and counts are paired by position, so m_nValue must be at least as long as
    /// m_nItemIndex. Unknown items are removed after the pairing, as removing them earlier would
    /// shift the counts.
    /// </summary>
    private static IEnumerable<CGameTable.SDungeonReward_DataItem> Things(stWorldSiegeWarRewardData row) => row.m_nItemIndex
        .Select((item, place) => new CGameTable.SDungeonReward_DataItem
        {
            rewardType = ERewardType.ITEM,
            itemId = (uint)item,
            count = row.m_nValue[place],
        })
        .Where(static thing => CGameTable.ItemData.GetValue(thing.itemId) != null);
}

/// <summary>The number pad for the guild's bid on a place at the bridges.</summary>
internal sealed class CUIWorldSiegeWarBidCalculatePopup : CUIBidCalculatePopup
{
    private static CWorldSiegeWar War => s_Instance.WorldSiegeWar;
    private static CGameTable.SWorldSiegeMain Plan => War.m_sOpenWorldSiegeData;

    protected override long Limit => m_nMaxBidMoney;

    public CUIWorldSiegeWarBidCalculatePopup() => m_blUseEscape = m_blCloseDestroy = false;

    /// <summary>Shows the guild's bid and its chest. After a bid, the next one has to be higher.</summary>
    public void SetBidInfo(long bid, long fund)
    {
        // Opened only if it is hidden, as the same method also updates a pad that is already in
        // use.
        if (!IsVisible)
        {
            Open();
        }
        m_lMyBidGold = bid;
        // The guild's chest is the upper limit, which Limit passes on to the base class.
        m_nMaxBidMoney = fund;
        m_lCurrentGuildGold = fund;
        // After a bid of 500 the minimum is 501. Without a bid it is BidMinCount.
        m_lMinBidMoney = bid > 0 ? bid + 1 : Plan.BidMinCount;
        Suggest(m_lMinBidMoney);
        m_txtDomainMapName.Text = CLocalization.GetValue("WorldSiege_Title");
        m_txtMyGuildName.Text = s_Instance.m_GuildMyData.m_GuildName;
        m_txtMyBidGuildMoney.Text = StringHelper.GroupSeparator(bid);
        m_txtGuildFunding.Text = StringHelper.GroupSeparator(fund);
        m_txtGoingBidGuide.Text = m_txtBidRemainCount.Text = "";
        (m_goMaskingRanking.ActiveSelf, m_goMyGuildBidInfo.ActiveSelf) = (bid == 0, bid != 0);
        // Outside the bidding no time is left, so the period ends now.
        long left = War.m_eState.Value == BID ? LeagueRules.Left(War.m_dateServerEvent, Plan.WorldSiegeBidTime) : 0;
        long end = GameTimer.GetServerTime() + left;
        // The start is found backwards from the end: with a bid time of 3600 and 600 left, the
        // period runs from 3000 before now to 600 after it.
        SetBidTime(end - Plan.WorldSiegeBidTime, end);
        SetBidTextGoldBidButton();
    }

    public override bool Escape()
    {
        // Read before closing, as the result has to tell whether this call closed the pad.
        bool open = IsVisible;
        if (open)
        {
            Close();
        }
        return open;
    }

    protected override void AskAnew() => CNetHandler.s_Instance.cs_world_siege_war_my_bid_info_req();

    protected override void OnBid(long amount) =>
        Confirm(CLocalization.Format("Text_AskDomainBattleBid", StringHelper.GroupSeparator(amount)), () =>
        {
            // Runs only once the player has confirmed, so it sees the bid as it stands then. What
            // counts here is the bid already placed, not the new amount.
            if (m_lMyBidGold < CGameTable.GuildWar.Siege_BidMoneyMax)
            {
                CNetHandler.s_Instance.cs_world_siege_war_bid_req(amount);
            }
            else
            {
                CNotice.Refuse(CLocalization.GetValue("Text_CantBidMaxMoney"));
                Close();
            }
        });
}
