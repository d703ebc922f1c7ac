/*
 * Follows the siege war of three guilds from bidding to rewards, with NetData.WorldSiegeWar as the
 * shared store. Handlers write there first and then raise a signal or move m_eState, so listeners
 * find the new data. Guilds, round members and rewards arrive in parts, and the news about rounds
 * waits until the members of all teams are complete. Tower messages update the present situation
 * as well as the match in the list of rounds. Bids and phases meet in two flags, m_blSuccessBid
 * and HasPlace, which decide whether the player is told of winning or losing a place.
 */
using static Tiv.CNetData;

namespace Tiv;

/// <summary>The war of three guilds for towers: bids for places, rounds and rewards.</summary>
internal sealed partial class CNetHandler
{
    public Signal<EWorldSiegeWarNews> WorldSiegeWarTold { get; } = new();

    public enum EWorldSiegeWarNews
    {
        /// <summary>All rounds with their guilds have been received, or there are none.</summary>
        Rounds,
        Guilds,

        /// <summary>It has been decided which guild plays in which team.</summary>
        Teams,
        Towers,

        /// <summary>The match is over. Its result is stored.</summary>
        RoundEnd,

        /// <summary>The player is back home and can see the result.</summary>
        Result,

        /// <summary>A round has been decided, so the list of rounds is out of date.</summary>
        Decided,
    }

    /// <summary>Raised when the list of rewards is complete, with their sum and the date as yyyymmdd.</summary>
    public Signal<(long Cash, int Date)> WorldSiegeWarRewards { get; } = new();

    /// <summary>Raised with the guild's bid and its remaining fund.</summary>
    public Signal<(long Bid, long Fund)> WorldSiegeWarBid { get; } = new();

    public void cs_world_siege_war_reward_result_info_req() => Ask(CS_WORLD_SIEGE_WAR_REWARD_RESULT_INFO_REQ());
    public void cs_world_siege_war_zone_warp_cost_req(uint warp) => Ask(CS_WORLD_SIEGE_WAR_ZONE_WARP_COST_REQ(warp));
    public void cs_world_siege_war_my_bid_info_req() => Ask(CS_WORLD_SIEGE_WAR_MY_BID_INFO_REQ());
    public void cs_world_siege_war_bid_req(long gold) => Send(CS_WORLD_SIEGE_WAR_BID_REQ(gold));

    /// <summary>Asks for all rounds and guilds again.</summary>
    public void cs_world_siege_war_round_info_req()
    {
        // No part of the guild list is marked as the last, so the list would stay open and keep
        // growing. Taking it out of the open lists lets the next part start it afresh.
        _openLists.Remove(NetData.WorldSiegeWar.m_listEntryGuildInfo);
        Ask(CS_WORLD_SIEGE_WAR_ROUND_INFO_REQ());
    }

    /// <summary>
    /// ReadWarState turns an unknown state into the default state with time 0, and a known state
    /// with time -5 into that state with time 0.
    /// </summary>
    [Answer(Protocol.SC_WORLD_SIEGE_WAR_STATE_NOTI)]
    private void sc_world_siege_war_state_noti(int stateId, long at, int day, int finalRoundFlag)
    {
        (EWorldSiegeWarState state, long time) = ReadWarState<EWorldSiegeWarState>(stateId, at);
        // The day and the flag are stored before the state is set, so that watchers of the state
        // already see them.
        bool final = finalRoundFlag == 1;
        (NetData.WorldSiegeWar.m_curOpenday, NetData.WorldSiegeWar.m_blFinalRound) = (day, final);
        SetWorldSiegeState(state, time);
    }

    /// <summary>
    /// This variant has neither day nor final round, so those keep their last values.
    /// </summary>
    [Answer(Protocol.SC_WORLD_SIEGE_WAR_ROOT_STATE_NOTI)]
    private void sc_world_siege_war_root_state_noti(int stateId, long at)
    {
        (EWorldSiegeWarState state, long time) = ReadWarState<EWorldSiegeWarState>(stateId, at);
        SetWorldSiegeState(state, time);
    }

    [Answer(Protocol.SC_WORLD_SIEGE_WAR_COUNT_DOWN_NOTI)]
    private void sc_world_siege_war_count_down_noti(long serverTime, long start, EWorldSiegeWarState state)
    {
        ReadCountdown(serverTime, start, EMapType.MT_WORLD_SIEGE_WAR);
        // The state is set directly here, not through SetWorldSiegeState, so the stored event time
        // stays as it is and no lost bid is announced.
        NetData.WorldSiegeWar.m_eState.OnNext(state);
    }

    [Answer(Protocol.SC_WORLD_SIEGE_WAR_OPEN_DAY_INDEX_NOTI)]
    private void sc_world_siege_war_open_day_index_noti(int curOpenday) => NetData.WorldSiegeWar.m_curOpenday = curOpenday;

    [Answer(Protocol.SC_WORLD_SIEGE_WAR_WORLD_GUILD_INFO_NOTI)]
    private void sc_world_siege_war_world_guild_info_noti(int unused, List<stWorldSiegeWarGuild> part)
    {
        CWorldSiegeWar war = NetData.WorldSiegeWar;
        TakePage(war.m_listEntryGuildInfo, part, page: 0); // no page is marked as the last
        // HasPlace makes this notice appear once, although parts of the list keep coming. It needs
        // a bid of the guild and the guild's own entry in the list gathered so far.
        if (war is { m_blSuccessBid: true, HasPlace: false }
            && war.m_listEntryGuildInfo.Exists(guild => guild.m_UID == NetData.GetGuildUID()))
        {
            war.HasPlace = true;
            CNotice.Show(CLocalization.Format("Text_SiegeWarfareSuccessWinning", CLocalization.GetValue("WorldSiege_Title")));
        }
        WorldSiegeWarTold.Raise(EWorldSiegeWarNews.Guilds);
    }

    [Answer(Protocol.SC_WORLD_SIEGE_WAR_ROUND_INFO_ACK)]
    private void sc_world_siege_war_round_info_ack(int unused, List<LeagueRound<CWorldSiegeWarDataInfo>> played)
    {
        List<LeagueRound<CWorldSiegeWarDataInfo>> rounds = played.FindAll(static round => round.IsPlayed);
        // An answer to a request replaces all rounds, while a message that wasn't asked for is
        // merged. With rounds 1 and 2 stored, an unasked message with round 2 replaces that one
        // and keeps round 1.
        if (WasAsked)
        {
            NetData.WorldSiegeWar.Rounds.Clear();
        }
        rounds.ForEach(round => NetData.WorldSiegeWar.Rounds[round.nRound] = round);
        // With rounds, the news waits for the last page of members. Without any, no such page
        // would trigger it, so it is raised at once.
        if (rounds.Count == 0)
        {
            WorldSiegeWarTold.Raise(EWorldSiegeWarNews.Rounds);
        }
    }

    [Answer(Protocol.SC_WORLD_SIEGE_WAR_ROUND_MEMBER_INFO_ACK)]
    private void sc_world_siege_war_round_member_info_ack(int unused, int round,
        int war, int number, int page, List<stWorldSiegeWarMember> worldSiegeWarMembers)
    {
        bool last = page == LastPage;
        // Members can be stored only in a match that is already known, so the rounds must have
        // arrived first. Pages for an unknown match or team are dropped.
        if (NetData.WorldSiegeWar.FindMatch(round, war)?.Team(number) is not { } team)
        {
            return;
        }
        worldSiegeWarMembers.ForEach(team.SetMemberData);
        // The mark is set before IsComplete is asked, as otherwise the final page wouldn't count.
        // Earlier pages leave the team incomplete and raise nothing.
        team.m_bAddMemberComplete = last;
        if (last && NetData.WorldSiegeWar.IsComplete())
        {
            WorldSiegeWarTold.Raise(EWorldSiegeWarNews.Rounds);
        }
    }

    [Answer(Protocol.SC_WORLD_SIEGE_WAR_GUILD_ID_NOTI)]
    private void sc_world_siege_war_guild_id_noti([Sent(TeamCount)] int[] guilds)
    {
        CWorldSiegeWar war = NetData.WorldSiegeWar;
        // The target array must have room for TeamCount entries. It is filled before the next
        // line, which works out the player's team without being given the guilds.
        guilds.CopyTo(war.m_EntryTeamAssignment, 0);
        war.m_MyTeamIndex = war.GetMyGuildTeamMapIn();
        WorldSiegeWarTold.Raise(EWorldSiegeWarNews.Teams);
    }

    [Answer(Protocol.SC_WORLD_SIEGE_WAR_SITUATION_DATA_NOTI)]
    private void sc_world_siege_war_situation_data_noti(uint tower,
        EWorldSiegeWarTeam owner, CWorldSiegeWarSituationDataCLI worldSiegeWarSituationData)
    {
        // The shared part comes first: it stores the situation and raises Towers. The tower gets
        // its owner afterwards, and before the announcement, whose condition compares that owner.
        sc_world_siege_war_situation_data_ex_noti(worldSiegeWarSituationData);
        CResManager.s_Instance.FindDestroyObjectBatchIndex(tower)?.SetOccupationTeamData(owner);
        TellTowerTaken(tower, owner);
    }

    private static void TellTowerTaken(uint tower, EWorldSiegeWarTeam owner)
    {
        const float ShowTime = 5;
        // The tower's object number is turned into its row in the table. If there is no map or no
        // such object, the row is 0.
        uint row = CMapManager.HasInstance && CMapManager.s_Instance.FinObject(tower) is { m_objectProperties.m_nDBIndex: var index }
            ? index : 0;
        // The key stays empty for a missing row or another kind of object, and then nothing is
        // announced. A medium tower, for example, gives WorldSiege_SystemNotify02.
        string key = !CGameTable.ObjectDataDestroy.IsKey(row) ? "" : CGameTable.ObjectDataDestroy.GetValue(row).DestroySubType switch
        {
            ETDestroySubType.E_WORLDSIEGEWAR_SMALL_TOWER => "WorldSiege_SystemNotify01",
            ETDestroySubType.E_WORLDSIEGEWAR_MEDIUM_TOWER => "WorldSiege_SystemNotify02",
            ETDestroySubType.E_WORLDSIEGEWAR_LARGE_TOWER => "WorldSiege_SystemNotify03",
            _ => "",
        };
        if (key.Length > 0)
        {
            string text = CLocalization.Format(key, CGameUtility.GetWorldSiegeWarTeamNo((int)owner));
            // The message holds only on a siege map and while the tower still belongs to this
            // owner. If another team takes it within the five seconds, the older message is no
            // longer true. A tower whose data can't be found doesn't invalidate it.
            ChattingHelper.Announce(text, showTime: ShowTime, stillTrue: () => CMapManager.IsWorldSiegeWarMap
                && (CResManager.s_Instance.FindDestroyObjectBatchIndex(tower)?.EnterDestroy?.DestroyData is not { } stands
                    || stands.m_bTeamID == (byte)owner));
        }
    }

    [Answer(Protocol.SC_WORLD_SIEGE_WAR_SITUATION_DATA_EX_NOTI)]
    private void sc_world_siege_war_situation_data_ex_noti(CWorldSiegeWarSituationDataCLI worldSiegeWarSituationData)
    {
        CWorldSiegeWar war = NetData.WorldSiegeWar;
        war.m_WorldSiegeWarSituationData = worldSiegeWarSituationData;
        foreach (stWorldSiegeWarTeamDataCLI now in war.m_WorldSiegeWarSituationData.m_teamDataCLI)
        {
            // The message names the match but no round, so the last known round is used. If the
            // rounds haven't been loaded, nothing is copied and the situation above is still
            // stored.
            if (war.FindMatch(war.GetLastRound(), war.m_WorldSiegeWarSituationData.m_nWarIndex)?.Team(now.m_nTeamID) is { } team)
            {
                // for the window with the list of rounds
                team.m_nOccupyCount = now.m_nOccupyCount;
                team.m_nOccupyPoint = now.m_nOccupyPoint;
            }
        }
        WorldSiegeWarTold.Raise(EWorldSiegeWarNews.Towers);
    }

    [Answer(Protocol.SC_WORLD_SIEGE_WAR_ROUND_TEAM_DATA_RESULT_NOTI)]
    private void sc_world_siege_war_round_team_data_result_noti(int end, CWorldSiegeWarTeamDataUpdCLI worldSiegeWarResult)
    {
        CWorldSiegeWar war = NetData.WorldSiegeWar;
        // -1 means that no end has been stored yet. The first value wins: after 2, a later message
        // with 0 leaves 2 in place, while the result itself is replaced each time.
        war.m_nWorldSiegeResultEndType = war.m_nWorldSiegeResultEndType == -1 ? end : war.m_nWorldSiegeResultEndType;
        war.m_WorldSiegeWarResult = worldSiegeWarResult;
        // The news is handed over as a callback, so TellRoundEnd decides when it is raised.
        TellRoundEnd(() => WorldSiegeWarTold.Raise(EWorldSiegeWarNews.RoundEnd));
    }

    [Answer(Protocol.SC_WORLD_SIEGE_WAR_ROUND_MEMBER_DATA_RESULT_NOTI)]
    private void sc_world_siege_war_round_member_data_result_noti(int unused,
        int teamId, int unused2, List<stWorldSiegeWarMember> worldSiegeWarMembers)
    {
        // Members are added to the result stored by the team message, so that one has to come
        // first. Members of a team that isn't in it are skipped.
        if (NetData.WorldSiegeWar.m_WorldSiegeWarResult.Team(teamId) is { } team)
        {
            worldSiegeWarMembers.ForEach(team.SetMemberData);
        }
    }

    [Answer(Protocol.SC_WORLD_SIEGE_WAR_WIN_INFO_NOTI)]
    private void sc_world_siege_war_win_info_noti(int round, int matches, int world)
    {
        string name = LeagueRules.RoundName(round, matches, LeagueRules.Three);
        string text = CLocalization.Format("WorldSiege_Result_Notice", name);
        ChattingHelper.Announce(text, kind: NewsKind.Warning, stillTrue: CNotice.WhileFresh());
        // The stored rounds aren't changed here; a listener that shows them has to request them
        // again.
        WorldSiegeWarTold.Raise(EWorldSiegeWarNews.Decided);
    }

    [Answer(Protocol.SC_WORLD_SIEGE_WAR_REWARD_RESULT_INFO_ACK)]
    private void sc_world_siege_war_reward_result_info_ack(int unused, long cash, int date, int page, List<stWorldSiegeWarRewardData> part)
    {
        // The sum and date are taken from the page that completes the list; those sent with
        // earlier pages aren't used.
        if (TakePage(NetData.WorldSiegeWar.m_listRewardResultData, part, page))
        {
            WorldSiegeWarRewards.Raise((cash, date));
        }
    }

    [Answer(Protocol.SC_WORLD_SIEGE_WAR_ZONE_WARP_COST_ACK)]
    private void sc_world_siege_war_zone_warp_cost_ack(Protocol.ErrorCode result, int unused, int unused2, int unused3) =>
        TellFailure(result);

    [Answer(Protocol.SC_WORLD_SIEGE_WAR_MY_BID_INFO_ACK)]
    private void sc_world_siege_war_my_bid_info_ack(int player, int guild, long bid, long fund)
    {
        TellWorldSiegeBid(bid, fund);
    }

    /// <summary>The result of a bid. After a refusal the amount stays the same.</summary>
    [Answer(Protocol.SC_WORLD_SIEGE_WAR_BID_ACK)]
    private void sc_world_siege_war_bid_ack(int player, Protocol.ErrorCode result, long bid, long fund)
    {
        if (result == 0)
        {
            TellWorldSiegeBid(bid, fund);
        }
    }

    private void TellWorldSiegeBid(long bid, long fund)
    {
        NetData.m_PropertyData.GuildFund = fund;
        // Despite its name, this flag just means that the guild has a bid: 500 sets it, 0 clears
        // it. Whether the bid won is kept in HasPlace.
        NetData.WorldSiegeWar.m_blSuccessBid = bid > 0;
        WorldSiegeWarBid.Raise((bid, fund));
    }

    private void SetWorldSiegeState(EWorldSiegeWarState state, long time)
    {
        CWorldSiegeWar war = NetData.WorldSiegeWar;
        // A bid counts as lost when the bidding phase is over and the guild has no place. An empty
        // guild list proves nothing, as it may not have arrived yet, so the bid is kept then.
        // Clearing the flag also stops the next state message from repeating the notice.
        if (state != EWorldSiegeWarState.BID && war is { m_blSuccessBid: true, HasPlace: false, m_listEntryGuildInfo.Count: > 0 })
        {
            war.m_blSuccessBid = false; // all guilds with a place were announced before this phase
            CNotice.Show(CLocalization.Format("Text_SiegeWarfareBidFail", CLocalization.GetValue("WorldSiege_Title")));
        }
        // The time is stored before the state moves, because watchers of the state may read it at
        // once.
        war.m_dateServerEvent = GameTimer.UnixTimeToDateTime(time);
        war.m_eState.OnNext(state);
    }
}
