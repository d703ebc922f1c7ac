/*
 * Follows the cross-world boss through its phases, with nearly everything kept in
 * NetData.CrossWorldBossData. State messages go through SetCrossBossState, whose subscribers react
 * to m_eState, while other news is raised through CrossWorldBossTold after the data has been
 * written. Bids for a place come first, then the scores and the result of the fight, then the
 * sale. In the sale a start message asks for the list, the list answer fills m_AuctionList, and
 * the bid messages change single entries, which ForSale finds by their position in that list.
 */
using static Tiv.CNetData.CCrossWorldBossAuctionData.EBidState;
using static Tiv.ECWBossState;

namespace Tiv;

/// <summary>The cross-world boss: bids for places, the fight of four teams, and the sale of items afterwards.</summary>
internal sealed partial class CNetHandler
{
    private const int CrossWorldTeams = 4;

    /// <summary>News about the boss. Changes of its state are watched in <see cref="CNetData"/> instead.</summary>
    public Signal<ECrossWorldBossNews> CrossWorldBossTold { get; } = new();

    public enum ECrossWorldBossNews
    {
        Bids,
        Result,
        Sale,

        /// <summary>An item is offered or has been sold.</summary>
        SaleEvent,

        /// <summary>The player is back home and can see the earnings.</summary>
        Home,
    }

    /// <summary>The scores of the four teams, in their order.</summary>
    public Signal<List<CNetData.CCrossWorldBossTeamInfo>> CrossWorldBossScores { get; } = new();

    private CNetData.CCrossWorldBossData CrossBoss => NetData.CrossWorldBossData;

    public void EnterCrossWorldBoss()
    {
        uint map = (uint)CGameTable.WorldBossConfig.CWBoss_Content_Map;
        EnterZone(Travel.Wish, map, (int)CGameTable.MapData.GetValue(map).Base_Potal_ID);
    }

    /// <summary>Leaves the map after the fight.</summary>
    public void LeaveCrossWorldBoss() => GoTown(BASE_MAP, CGameTable.MonarchWar.MonarchEndPortal_ID);

    public void cs_cross_world_boss_auction_list_req() => Ask(CS_CROSS_WORLD_BOSS_AUCTION_LIST_REQ());
    public void cs_cross_world_boss_bid_refresh_info_req() => Ask(CS_CROSS_WORLD_BOSS_BID_REFRESH_INFO_REQ());
    public void cs_cross_world_boss_state_req() => Ask(CS_CROSS_WORLD_BOSS_STATE_REQ());

    /// <summary>Sends a higher bid. The server expects the difference to the last bid, which changes only with its answer.</summary>
    public void cs_cross_world_boss_bid_req(int total)
    {
        // Only the increase is sent: with 300 already bid, a total of 500 sends 200. A total of
        // 300 or less sends nothing, so the server never gets zero or a negative amount from here.
        if (total > CrossBoss.m_CrossWorldBossBidCost)
        {
            Send(CS_CROSS_WORLD_BOSS_BID_REQ(total - CrossBoss.m_CrossWorldBossBidCost));
        }
    }

    public void cs_cross_world_boss_auction_bid_req(int index, int bid)
    {
        // Remembered before the server answers, because the end of the sale is compared with this
        // amount to find out who won. A refusal sets it back to 0.
        CrossBoss.m_CurentAuctionBidCost = bid;
        Send(CS_CROSS_WORLD_BOSS_AUCTION_BID_REQ(index, bid));
    }

    [Answer(Protocol.SC_CROSS_WORLD_BOSS_STATE_NOTI)]
    private void sc_cross_world_boss_state_noti(int map, ECWBossState state, long time)
    {
        // Relies on the order of the enum: a value outside CBS_NONE to CBS_AUCTION is dropped
        // before it can reach the subscribers.
        if (state is < CBS_NONE or > CBS_AUCTION)
        {
            return;
        }
        SetCrossBossState(state, time);
        // Entering asks for fresh bid numbers. A return to CBS_NONE takes a player who is still on
        // the boss map back to town.
        if (state == CBS_ENTER)
        {
            cs_cross_world_boss_bid_refresh_info_req();
        }
        else if (state == CBS_NONE && CMapManager.IsCrossWorldBossMap)
        {
            LeaveCrossWorldBoss();
        }
    }

    [Answer(Protocol.SC_CROSS_WORLD_BOSS_BID_ACK)]
    private void sc_cross_world_boss_bid_ack(Protocol.ErrorCode result, int unused, int crossWorldBossBidCost)
    {
        if (TellFailure(result))
        {
            CrossBoss.ForgetBid();
            return;
        }
        // The stored cost is the base from which the next increase is calculated, so it is taken
        // from the server's answer and not from the amount that was sent.
        CrossBoss.m_CrossWorldBossBidCost = crossWorldBossBidCost;
        CNotice.Log(CLocalization.GetValue("Msg_CWBoss_Bid_Success"));
        CrossWorldBossTold.Raise(ECrossWorldBossNews.Bids);
        cs_cross_world_boss_bid_refresh_info_req();
    }

    /// <summary>The result of a bid. It is shown everywhere, as the place has been paid for and is only kept for a minute.</summary>
    [Answer(Protocol.SC_CROSS_WORLD_BOSS_BID_RESULT_NOTI)]
    private void sc_cross_world_boss_bid_result_noti(bool won)
    {
        if (!won)
        {
            CrossBoss.ForgetBid();
        }
        CNotice.Show(CLocalization.GetValue(won ? "Text_CWBoss_Bid_Success" : "Text_CWBoss_Bid_Fail"));
    }

    [Answer(Protocol.SC_CROSS_WORLD_BOSS_BID_INFO_ACK)]
    private void sc_cross_world_boss_bid_info_ack(uint unused, int bidderCount, int bidCost, int success, long nextStart)
    {
        CrossBoss.m_CrossWorldBossBidUserCount = bidderCount;
        CrossBoss.m_CrossWorldBossBidCost = bidCost;
        CrossBoss.m_CrossWorldBossBidSuccess = success != 0;
        CrossBoss.m_lNextStartDate = nextStart;
        CrossWorldBossTold.Raise(ECrossWorldBossNews.Bids);
    }

    [Answer(Protocol.SC_CROSS_WORLD_BOSS_BID_REFRESH_INFO_ACK)]
    private void sc_cross_world_boss_bid_refresh_info_ack(uint unused, int bidders, bool success, long unused2)
    {
        // Brings only the number of bidders and the success; the player's own cost and the next
        // start stay as they were.
        CrossBoss.m_CrossWorldBossBidUserCount = bidders;
        CrossBoss.m_CrossWorldBossBidSuccess = success;
        CrossWorldBossTold.Raise(ECrossWorldBossNews.Bids);
    }

    [Answer(Protocol.SC_CROSS_WORLD_BOSS_SITUATION_NOTI)]
    private void sc_cross_world_boss_situation_noti(int count,
        [Sent(CrossWorldTeams)] CNetData.CCrossWorldBossTeamInfo[] teams, ECWBossState state)
    {
        if (state <= CBS_AUCTION)
        {
            // Listeners get a new list, separate from the received array.
            CrossWorldBossScores.Raise([.. teams]);
        }
    }

    [Answer(Protocol.SC_CROSS_WORLD_BOSS_END_NOTI)]
    private void sc_cross_world_boss_end_noti(int map, bool won, int best = 0, int score = 0)
    {
        CrossBoss.m_CrossWorldBossClear = won;
        // Without a player object there is no team to compare with, and the result counts as not
        // the best team.
        CrossBoss.m_CrossWorldBossBestTeam = CActorMyPlayer.HasInstance && best == CActorMyPlayer.s_Instance.m_nTeam;
        (CrossBoss.m_CrossWorldBossResultScore, CrossBoss.IsShowResult) = (score, true);
        CrossWorldBossTold.Raise(ECrossWorldBossNews.Result);
    }

    [Answer(Protocol.SC_CROSS_WORLD_BOSS_AUCTION_START_NOTI)]
    private void sc_cross_world_boss_auction_start_noti(List<int> lots)
    {
        // The old lots go at once, and the list stays empty until the answer to the request below
        // fills it. An empty set of lots marks the sale as closed, but the list is requested even
        // then.
        CrossBoss.m_AuctionList.Clear();
        CrossBoss.IsCWAuctionOpen = lots.Count > 0;
        cs_cross_world_boss_auction_list_req();
    }

    [Answer(Protocol.SC_CROSS_WORLD_BOSS_AUCTION_LIST_ACK)]
    private void sc_cross_world_boss_auction_list_ack(int curentAuctionIndex,
        List<CNetData.CCrossWorldBossAuctionData> crossWorldBossAuctions)
    {
        int current = CrossBoss.m_CurentAuctionIndex = curentAuctionIndex;
        CrossBoss.m_AuctionList.Clear();
        foreach (CNetData.CCrossWorldBossAuctionData thing in crossWorldBossAuctions)
        {
            // The index is the position in the list, which is what ForSale looks up; the entries
            // must therefore stay in this order.
            thing.nAuctionIndex = CrossBoss.m_AuctionList.Count;
            // Time left decides first, whatever the index. Without any, the current index
            // separates past from future: with current 2, lot 1 is over, while lots 2 and 3 wait.
            thing.nBidState = GameTimer.GetEndRemainTime(thing.EndTime) > 0 ? Runs : thing.nAuctionIndex < current ? Over : Waits;
            CrossBoss.m_AuctionList.Add(thing);
        }
        CrossWorldBossTold.Raise(ECrossWorldBossNews.Sale);
    }

    [Answer(Protocol.SC_CROSS_WORLD_BOSS_AUCTION_BID_START_NOTI)]
    private void sc_cross_world_boss_auction_bid_start_noti(int curentAuctionIndex, int item, int itemCount, int bidCost, long bidTime)
    {
        int index = CrossBoss.m_CurentAuctionIndex = curentAuctionIndex;
        // A new lot starts without an own bid; otherwise the amount offered for the previous one
        // could match this lot's final price.
        CrossBoss.m_CurentAuctionBidCost = 0;
        // A lot that isn't in the list yet is appended and takes the next position as its index.
        if (ForSale(index) is not { } thing)
        {
            CrossBoss.m_AuctionList.Add(thing = new CNetData.CCrossWorldBossAuctionData { nAuctionIndex = CrossBoss.m_AuctionList.Count });
        }
        thing.nItemIndex = item;
        thing.nItemCount = itemCount;
        thing.nBidCost = bidCost;
        thing.nBidTime = bidTime;
        thing.nBidState = Runs;
        SetCrossBossState(CBS_AUCTION, thing.nBidTime);
        CrossWorldBossTold.Raise(ECrossWorldBossNews.SaleEvent);
    }

    [Answer(Protocol.SC_CROSS_WORLD_BOSS_AUCTION_BID_ACK)]
    private void sc_cross_world_boss_auction_bid_ack(Protocol.ErrorCode result, int curentAuctionIndex, int unused, int bid)
    {
        if (TellFailure(result))
        {
            CrossBoss.m_CurentAuctionBidCost = 0;
            return;
        }
        int index = CrossBoss.m_CurentAuctionIndex = curentAuctionIndex;
        if (ForSale(index) is { } thing)
        {
            (thing.nBidCost, thing.nBidState) = (bid, Runs);
            long now = GameTimer.GetServerTime();
            thing.nBidTime = thing.nBidTime == 0 ? 0 : now;
            SetCrossBossState(CBS_AUCTION, now);
        }
        CrossWorldBossTold.Raise(ECrossWorldBossNews.Sale);
    }

    [Answer(Protocol.SC_CROSS_WORLD_BOSS_AUCTION_BID_END_NOTI)]
    private void sc_cross_world_boss_auction_bid_end_noti(int index, int finalBid)
    {
        if (ForSale(index) is { } thing)
        {
            (thing.nBidCost, thing.nBidState) = (finalBid, Over);
            // The message doesn't name the winner, so the final price is compared with the
            // player's last bid: 700 against 700 is a win. Without the test for more than 0, a lot
            // that nobody wanted would match the player's 0.
            thing.IsMine = thing.nBidCost > 0 && thing.nBidCost == CrossBoss.m_CurentAuctionBidCost;
        }
        CrossWorldBossTold.Raise(ECrossWorldBossNews.SaleEvent);
    }

    /// <summary>
    /// Gives null for an index before the start or past the end of the list, so callers can skip
    /// lots they don't know.
    /// </summary>
    private CNetData.CCrossWorldBossAuctionData? ForSale(int index) => index < 0 ? null : CrossBoss.m_AuctionList.ElementAtOrDefault(index);

    private void SetCrossBossState(ECWBossState state, long time)
    {
        // The time is written first, as subscribers run during OnNext and may read it.
        CrossBoss.m_dateServerEvent = GameTimer.UnixTimeToDateTime(time);
        CrossBoss.m_eState.OnNext(state);
    }
}
