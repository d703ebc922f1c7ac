/*
 * Handles the registration for a war over several maps, its state, its scores and its rankings.
 * Answers are mostly stored in NetData first; then OccupyWarTold names the kind of news, while the
 * state and the player's own application go out through OnNext. Where an answer lacks its map or
 * world, the request hands it over as "about" and the handler gets it back through Asked. Long
 * lists come in pages that go through TakePage, and the sides of a map are replaced through
 * SetSides. A map ranking needs two answers, which _askedRankings keeps track of.
 */
using static Tiv.CNetData;
using static Tiv.EOccupyWarState;

namespace Tiv;

/// <summary>The islet war, fought on four maps: registration, scores, and what each player did.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>
    /// The message numbers of the ranking answers still awaited. As it is a set, asking again
    /// before the answers are there adds nothing, and the first pair to arrive completes it.
    /// </summary>
    private readonly HashSet<int> _askedRankings = [];

    /// <summary>
    /// Carries only the kind of news. Listeners read the data from NetData, which is filled before
    /// the signal is raised.
    /// </summary>
    public Signal<EOccupyWarNews> OccupyWarTold { get; } = new();

    public enum EOccupyWarNews
    {
        Applicants,
        MapRanking,
        AllRanking,
        Scores,
        Ways,

        /// <summary>The player's own result after the war.</summary>
        Result,
    }

    public Signal<List<stOccupyWarData>> OccupyWarSituation { get; } = new();

    /// <summary>What a player has done so far, and for which world they fight.</summary>
    public sealed record OccupyWarDeeds(stOccupyWarTotalResult Result, uint World);

    /// <summary>
    /// Results of a running war are handed over here and not stored, unlike the player's own result
    /// after the war.
    /// </summary>
    public Signal<OccupyWarDeeds> OccupyWarMemberTold { get; } = new();

    public void cs_occupy_war_my_req_info_req() => Ask(CS_OCCUPY_WAR_MY_REQ_INFO_REQ());
    public void cs_occupy_war_req_req() => Send(CS_OCCUPY_WAR_REQ_REQ());
    public void cs_occupy_war_req_cancel_req() => Send(CS_OCCUPY_WAR_REQ_CANCEL_REQ());
    public void cs_occupy_war_member_list_req() => Ask(CS_OCCUPY_WAR_MEMBER_LIST_REQ());
    public void cs_occupy_war_situation_info_req() => Ask(CS_OCCUPY_WAR_SITUATION_INFO_REQ());
    public void cs_occupy_war_npc_warp_info_req() => Ask(CS_OCCUPY_WAR_NPC_WARP_INFO_REQ());
    public void cs_occupy_war_situation_manager_member_rank_req() => Ask(CS_OCCUPY_WAR_SITUATION_MANAGER_MEMBER_RANK_REQ());
    public void cs_occupy_war_team_score_req(uint map) => Ask(CS_OCCUPY_WAR_TEAM_SCORE_REQ(map));

    /// <summary>Asks for the rankings of players and worlds. Windows are told when both have arrived.</summary>
    public void AskOccupyRankings(uint map)
    {
        // Both answers are noted before the requests go out, as HearRanking ignores an answer that
        // isn't noted.
        _askedRankings.UnionWith([Protocol.SC_OCCUPY_WAR_SITUATION_MEMBER_RANK_ACK, Protocol.SC_OCCUPY_WAR_SITUATION_WORLD_RANK_ACK]);
        Ask(CS_OCCUPY_WAR_SITUATION_MEMBER_RANK_REQ(map), about: map);
        Ask(CS_OCCUPY_WAR_SITUATION_WORLD_RANK_REQ(map), about: map);
    }

    /// <summary>
    /// The flag travels as 1 or 0 and comes back in the answer, where it decides between storing
    /// the result and passing it on. The world isn't sent; it is only kept for the answer.
    /// </summary>
    public void cs_occupy_war_situation_detail_member_info_req(uint account, uint world, bool ended) =>
        Ask(CS_OCCUPY_WAR_SITUATION_DETAIL_MEMBER_INFO_REQ(ended ? 1 : 0, (int)account), about: world);

    [Answer(Protocol.SC_OCCUPY_WAR_STATE_NOTI)]
    private void sc_occupy_war_state_noti(int stateId, long at, List<stOccupyWarCaptureInfo> maps)
    {
        (EOccupyWarState state, long time) = ReadWarState<EOccupyWarState>(stateId, at);
        NetData.OccupyWar.m_dateServerEvent = GameTimer.UnixTimeToDateTime(time);
        // Cleared first, so that maps missing from this message don't keep an old capture. The
        // state is published last, and its subscribers find the time and the captures already
        // updated.
        NetData.m_dicOccupyWarCaptureInfo.Clear();
        maps.ForEach(map => NetData.m_dicOccupyWarCaptureInfo[map.m_nMapIndex] = map.bCapture);
        NetData.OccupyWar.m_eState.OnNext(state);
    }

    [Answer(Protocol.SC_OCCUPY_WAR_COUNT_DOWN_NOTI)]
    private void sc_occupy_war_count_down_noti(long serverTime, long start, int unused) =>
        ReadCountdown(serverTime, start, EMapType.MT_OCCUPY_FIELD);

    /// <summary>
    /// Does nothing for a player who isn't found. Without a HUD only the data changes.
    /// </summary>
    [Answer(Protocol.SC_ZONE_OCCUPY_WANTED_NOTI)]
    private void sc_zone_occupy_wanted_noti(uint id, bool occupyWanted)
    {
        if (CResManager.s_Instance.FindPlayer(id) is { EnterPlayer.PlayerData: { } data } player)
        {
            data.m_blOccupyWanted = occupyWanted;
            player.HudUnitManager?.SetOccupyWantedIcon(data.m_blOccupyWanted);
        }
    }

    [Answer(Protocol.SC_OCCUPY_WAR_MY_REQ_INFO_ACK)]
    private void sc_occupy_war_my_req_info_ack(stOccupyWarReqInfo mine)
    {
        // Both ids have to be above 0 to count as an application. Otherwise null is published, the
        // same value as after a cancellation.
        NetData.OccupyWar.m_stMyReqInfo.OnNext(mine is { m_nAccountID: > 0, m_nPlayerID: > 0 } ? mine : null);
    }

    [Answer(Protocol.SC_OCCUPY_WAR_REQ_ACK)]
    private void sc_occupy_war_req_ack(Protocol.ErrorCode result, stOccupyWarReqInfo occupyWarReq)
    {
        if (!TellFailure(result))
        {
            NetData.OccupyWar.m_stMyReqInfo.OnNext(occupyWarReq);
        }
    }

    [Answer(Protocol.SC_OCCUPY_WAR_REQ_CANCEL_ACK)]
    private void sc_occupy_war_req_cancel_ack(Protocol.ErrorCode result)
    {
        if (!TellFailure(result))
        {
            NetData.OccupyWar.m_stMyReqInfo.OnNext(null);
        }
    }

    [Answer(Protocol.SC_OCCUPY_WAR_MEMBER_LIST_ACK)]
    private void sc_occupy_war_member_list_ack(int page, List<stOccupyWarReqInfo> part)
    {
        // The result of TakePage decides whether windows are told, so a page can be stored without
        // any news.
        if (TakePage(NetData.OccupyWar.m_listAllJoinedMember, part, page))
        {
            OccupyWarTold.Raise(EOccupyWarNews.Applicants);
        }
    }

    [Answer(Protocol.SC_OCCUPY_WAR_SITUATION_INFO_ACK)]
    private void sc_occupy_war_situation_info_ack(List<stOccupyWarData> maps)
    {
        // Empties the known lists of all maps first, so that a map missing from the answer doesn't
        // keep its old scores.
        foreach (List<stOccupyTeam> sides in NetData.OccupyWar.m_dicMapWorldRank.Values)
        {
            sides.Clear();
        }
        maps.ForEach(map => SetSides((uint)map.m_nMapIndex, map.m_OccupyTeam));
        OccupyWarSituation.Raise(maps);
        OccupyWarTold.Raise(EOccupyWarNews.Scores);
    }

    [Answer(Protocol.SC_OCCUPY_WAR_SITUATION_MEMBER_RANK_ACK)]
    private void sc_occupy_war_situation_member_rank_ack(int unused, Protocol.ErrorCode result, int page, List<stOccupyWarMember> part)
    {
        // Kept in a variable, as the result is needed twice but the failure should be shown only
        // once.
        bool refused = TellFailure(result);
        bool last = page == LastPage;
        if (!refused)
        {
            CollectionExtension.TList<stOccupyWarMember> members = NetData.OccupyWar.MemberRanks(Asked<uint>());
            TakePage(members, part, page);
            members.SaveTime();
        }
        // A refusal counts as heard, or the window would wait for a ranking that doesn't come.
        // Otherwise only the last page counts: of three pages, the first two are stored silently.
        if (refused || last)
        {
            HearRanking(Protocol.SC_OCCUPY_WAR_SITUATION_MEMBER_RANK_ACK);
        }
    }

    /// <summary>
    /// Counts as heard after a refusal too; the sides known before then stay as they are.
    /// </summary>
    [Answer(Protocol.SC_OCCUPY_WAR_SITUATION_WORLD_RANK_ACK)]
    private void sc_occupy_war_situation_world_rank_ack(Protocol.ErrorCode result, List<stOccupyTeam> sides)
    {
        if (!TellFailure(result))
        {
            SetSides(Asked<uint>(), sides);
        }
        HearRanking(Protocol.SC_OCCUPY_WAR_SITUATION_WORLD_RANK_ACK);
    }

    [Answer(Protocol.SC_OCCUPY_WAR_SITUATION_MANAGER_MEMBER_RANK_ACK)]
    private void sc_occupy_war_situation_manager_member_rank_ack(int page, List<stOccupyWarManagerMember> part)
    {
        if (TakePage(NetData.OccupyWar.m_listAllMemberRank, part, page))
        {
            NetData.OccupyWar.m_listAllMemberRank.SaveTime();
            OccupyWarTold.Raise(EOccupyWarNews.AllRanking);
        }
    }

    [Answer(Protocol.SC_OCCUPY_WAR_NPC_WARP_INFO_ACK)]
    private void sc_occupy_war_npc_warp_info_ack(Protocol.ErrorCode result, List<stOccupyWarNPCWarpInfo> occupyWarNPCWarps)
    {
        // A failure isn't shown to the player here, and the former lists stay.
        if (result != 0)
        {
            return;
        }
        // Cleared in any state of the war but filled only once it has started, so windows find
        // empty lists before and after it.
        NetData.m_listOccupyWarNpcWarpInfo.Clear();
        NetData.m_listOccupyTeams.Clear();
        if (NetData.OccupyWar.m_eState.Value == STATE_WAR_STARTED)
        {
            NetData.m_listOccupyWarNpcWarpInfo.AddRange(occupyWarNPCWarps);
            // Keeps the order of the maps: entry 2 of the teams belongs to entry 2 of the warps.
            // BestFirst makes new lists, so the teams inside the warp data keep their own order.
            NetData.m_listOccupyTeams.AddRange(NetData.m_listOccupyWarNpcWarpInfo.ConvertAll(map => BestFirst(map.m_WarData.m_OccupyTeam)));
        }
        OccupyWarTold.Raise(EOccupyWarNews.Ways);
    }

    [Answer(Protocol.SC_OCCUPY_WAR_SITUATION_DETAIL_MEMBER_INFO_ACK)]
    private void sc_occupy_war_situation_detail_member_info_ack(int ended,
        Protocol.ErrorCode error, int unused, stOccupyWarTotalResult result)
    {
        if (TellFailure(error))
        {
            return;
        }
        // 1 is the player's own result after the war and 0 a member's deeds so far. Other values
        // are ignored.
        if (ended == 1)
        {
            NetData.OccupyWar.m_OccupyWarTotalResult = result;
            OccupyWarTold.Raise(EOccupyWarNews.Result);
        }
        else if (ended == 0)
        {
            OccupyWarMemberTold.Raise(new OccupyWarDeeds(result, Asked<uint>()));
        }
    }

    /// <summary>
    /// Names its map itself, so nothing has to be remembered from the request.
    /// </summary>
    [Answer(Protocol.SC_OCCUPY_WAR_TEAM_SCORE_ACK)]
    private void sc_occupy_war_team_score_ack(Protocol.ErrorCode result, uint map, [Sent(stOccupyWarData.Sides)] stOccupyTeam[] sides)
    {
        if (!TellFailure(result))
        {
            SetSides(map, sides);
            OccupyWarTold.Raise(EOccupyWarNews.Scores);
        }
    }

    /// <summary>Sorts the worlds by score; among equals the player's own comes first.</summary>
    private List<stOccupyTeam> BestFirst(IEnumerable<stOccupyTeam> sides) =>
    [
        .. sides.OrderByDescending(static side => side.m_lScore)
            .ThenByDescending(side => side.m_nWorldID == m_nWorldIndex).ThenBy(static side => side.m_nWorldID),
    ];

    /// <summary>
    /// Refills the existing list, so that whoever holds it sees the new sides. The argument must
    /// not be that same list, as Clear would empty it before it is read.
    /// </summary>
    private void SetSides(uint map, IEnumerable<stOccupyTeam> sides)
    {
        List<stOccupyTeam> known = NetData.OccupyWar.WorldRanks(map);
        known.Clear();
        known.AddRange(sides);
    }

    /// <summary>
    /// With both answers awaited, the first leaves one entry and stays silent; the second empties
    /// the set and tells the windows, in whichever order they come. An answer that wasn't asked for
    /// removes nothing and so raises nothing.
    /// </summary>
    private void HearRanking(int answer)
    {
        if (_askedRankings.Remove(answer) && _askedRankings.Count == 0)
        {
            OccupyWarTold.Raise(EOccupyWarNews.MapRanking);
        }
    }
}
