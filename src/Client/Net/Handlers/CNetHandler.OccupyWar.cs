using static Tiv.CNetData;
using static Tiv.EOccupyWarState;

namespace Tiv;

/// <summary>The war over four maps: who signs up, how it stands, and what everybody did.</summary>
internal sealed partial class CNetHandler
{
    private readonly HashSet<int> _askedRankings = [];

    public Signal<EOccupyWarNews> OccupyWarTold { get; } = new();

    public enum EOccupyWarNews
    {
        Applicants,
        MapRanking,
        AllRanking,
        Scores,
        Ways,

        /// <summary>Of the player, after the war.</summary>
        Result,
    }

    public Signal<List<stOccupyWarData>> OccupyWarSituation { get; } = new();

    /// <summary>What somebody has done so far, and for which world.</summary>
    public sealed record OccupyWarDeeds(stOccupyWarTotalResult Result, uint World);

    public Signal<OccupyWarDeeds> OccupyWarMemberTold { get; } = new();

    public void cs_occupy_war_my_req_info_req() => Ask(Protocol.CS_OCCUPY_WAR_MY_REQ_INFO_REQ);
    public void cs_occupy_war_req_req() => Send(Protocol.CS_OCCUPY_WAR_REQ_REQ);
    public void cs_occupy_war_req_cancel_req() => Send(Protocol.CS_OCCUPY_WAR_REQ_CANCEL_REQ);
    public void cs_occupy_war_member_list_req() => Ask(Protocol.CS_OCCUPY_WAR_MEMBER_LIST_REQ);
    public void cs_occupy_war_situation_info_req() => Ask(Protocol.CS_OCCUPY_WAR_SITUATION_INFO_REQ);
    public void cs_occupy_war_npc_warp_info_req() => Ask(Protocol.CS_OCCUPY_WAR_NPC_WARP_INFO_REQ);
    public void cs_occupy_war_situation_manager_member_rank_req() => Ask(Protocol.CS_OCCUPY_WAR_SITUATION_MANAGER_MEMBER_RANK_REQ);
    public void cs_occupy_war_team_score_req(uint map) => Ask(Protocol.CS_OCCUPY_WAR_TEAM_SCORE_REQ, map);

    /// <summary>The rankings of fighters and of worlds; they are told of together.</summary>
    public void AskOccupyRankings(uint map)
    {
        _askedRankings.UnionWith([Protocol.SC_OCCUPY_WAR_SITUATION_MEMBER_RANK_ACK, Protocol.SC_OCCUPY_WAR_SITUATION_WORLD_RANK_ACK]);
        Ask(Protocol.CS_OCCUPY_WAR_SITUATION_MEMBER_RANK_REQ, map, about: map);
        Ask(Protocol.CS_OCCUPY_WAR_SITUATION_WORLD_RANK_REQ, map, about: map);
    }

    public void cs_occupy_war_situation_detail_member_info_req(uint account, uint world, bool ended) =>
        Ask(Pair(Protocol.CS_OCCUPY_WAR_SITUATION_DETAIL_MEMBER_INFO_REQ, ended ? 1 : 0, account), about: world);

    [Answer(Protocol.SC_OCCUPY_WAR_STATE_NOTI)]
    private void sc_occupy_war_state_noti(CNetMsg msg)
    {
        (EOccupyWarState state, long time) = ReadWarState<EOccupyWarState>(msg);
        NetData.OccupyWar.m_dateServerEvent = GameTimer.UnixTimeToDateTime(time);
        NetData.m_dicOccupyWarCaptureInfo.Clear();
        msg.GetList<stOccupyWarCaptureInfo>().ForEach(map => NetData.m_dicOccupyWarCaptureInfo[map.m_nMapIndex] = map.bCapture);
        NetData.OccupyWar.m_eState.OnNext(state);
    }

    [Answer(Protocol.SC_OCCUPY_WAR_COUNT_DOWN_NOTI)]
    private void sc_occupy_war_count_down_noti(CNetMsg msg) => ReadCountdown(msg, EMapType.MT_OCCUPY_FIELD);

    [Answer(Protocol.SC_ZONE_OCCUPY_WANTED_NOTI)]
    private void sc_zone_occupy_wanted_noti(CNetMsg msg)
    {
        if (CResManager.s_Instance.FindPlayer(msg.GetUint()) is { EnterPlayer.PlayerData: { } data } player)
        {
            data.m_blOccupyWanted = msg.GetBool();
            player.HudUnitManager?.SetOccupyWantedIcon(data.m_blOccupyWanted);
        }
    }

    [Answer(Protocol.SC_OCCUPY_WAR_MY_REQ_INFO_ACK)]
    private void sc_occupy_war_my_req_info_ack(CNetMsg msg)
    {
        stOccupyWarReqInfo mine = msg.Get<stOccupyWarReqInfo>();
        NetData.OccupyWar.m_stMyReqInfo.OnNext(mine is { m_nAccountID: > 0, m_nPlayerID: > 0 } ? mine : null);
    }

    [Answer(Protocol.SC_OCCUPY_WAR_REQ_ACK)]
    private void sc_occupy_war_req_ack(CNetMsg msg)
    {
        if (!TellFailure(msg))
        {
            NetData.OccupyWar.m_stMyReqInfo.OnNext(msg.Get<stOccupyWarReqInfo>());
        }
    }

    [Answer(Protocol.SC_OCCUPY_WAR_REQ_CANCEL_ACK)]
    private void sc_occupy_war_req_cancel_ack(CNetMsg msg)
    {
        if (!TellFailure(msg))
        {
            NetData.OccupyWar.m_stMyReqInfo.OnNext(null);
        }
    }

    [Answer(Protocol.SC_OCCUPY_WAR_MEMBER_LIST_ACK)]
    private void sc_occupy_war_member_list_ack(CNetMsg msg)
    {
        if (IsWhole(msg, NetData.OccupyWar.m_listAllJoinedMember))
        {
            OccupyWarTold.Raise(EOccupyWarNews.Applicants);
        }
    }

    [Answer(Protocol.SC_OCCUPY_WAR_SITUATION_INFO_ACK)]
    private void sc_occupy_war_situation_info_ack(CNetMsg msg)
    {
        List<stOccupyWarData> maps = msg.GetList<stOccupyWarData>();
        foreach (List<stOccupyTeam> sides in NetData.OccupyWar.m_dicMapWorldRank.Values)
        {
            sides.Clear();
        }
        maps.ForEach(map => SetSides((uint)map.m_nMapIndex, map.m_OccupyTeam));
        OccupyWarSituation.Raise(maps);
        OccupyWarTold.Raise(EOccupyWarNews.Scores);
    }

    [Answer(Protocol.SC_OCCUPY_WAR_SITUATION_MEMBER_RANK_ACK)]
    private void sc_occupy_war_situation_member_rank_ack(CNetMsg msg)
    {
        msg.GetInt();
        bool refused = TellFailure(msg);
        bool last = msg.GetInt() == LastPage;
        if (!refused)
        {
            CollectionExtension.TList<stOccupyWarMember> members = NetData.OccupyWar.MemberRanks(Asked<uint>());
            ReadPage(msg, members, last);
            members.SaveTime();
        }
        if (refused || last)
        {
            HearRanking(msg.MsgID);
        }
    }

    [Answer(Protocol.SC_OCCUPY_WAR_SITUATION_WORLD_RANK_ACK)]
    private void sc_occupy_war_situation_world_rank_ack(CNetMsg msg)
    {
        if (!TellFailure(msg))
        {
            SetSides(Asked<uint>(), msg.GetList<stOccupyTeam>());
        }
        HearRanking(msg.MsgID);
    }

    [Answer(Protocol.SC_OCCUPY_WAR_SITUATION_MANAGER_MEMBER_RANK_ACK)]
    private void sc_occupy_war_situation_manager_member_rank_ack(CNetMsg msg)
    {
        if (IsWhole(msg, NetData.OccupyWar.m_listAllMemberRank))
        {
            NetData.OccupyWar.m_listAllMemberRank.SaveTime();
            OccupyWarTold.Raise(EOccupyWarNews.AllRanking);
        }
    }

    [Answer(Protocol.SC_OCCUPY_WAR_NPC_WARP_INFO_ACK)]
    private void sc_occupy_war_npc_warp_info_ack(CNetMsg msg)
    {
        if (ReadCode(msg) != 0)
        {
            return;
        }
        NetData.m_listOccupyWarNpcWarpInfo.Clear();
        NetData.m_listOccupyTeams.Clear();
        if (NetData.OccupyWar.m_eState.Value == STATE_WAR_STARTED)
        {
            NetData.m_listOccupyWarNpcWarpInfo.AddRange(msg.GetList<stOccupyWarNPCWarpInfo>());
            NetData.m_listOccupyTeams.AddRange(NetData.m_listOccupyWarNpcWarpInfo.ConvertAll(map => BestFirst(map.m_WarData.m_OccupyTeam)));
        }
        OccupyWarTold.Raise(EOccupyWarNews.Ways);
    }

    [Answer(Protocol.SC_OCCUPY_WAR_SITUATION_DETAIL_MEMBER_INFO_ACK)]
    private void sc_occupy_war_situation_detail_member_info_ack(CNetMsg msg)
    {
        int ended = msg.GetInt();
        if (TellFailure(msg))
        {
            return;
        }
        msg.GetInt();
        stOccupyWarTotalResult result = msg.Get<stOccupyWarTotalResult>();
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

    [Answer(Protocol.SC_OCCUPY_WAR_TEAM_SCORE_ACK)]
    private void sc_occupy_war_team_score_ack(CNetMsg msg)
    {
        if (!TellFailure(msg))
        {
            uint map = msg.GetUint();
            List<stOccupyTeam> sides = [];
            msg.GetRecords(stOccupyWarData.Sides, sides);
            SetSides(map, sides);
            OccupyWarTold.Raise(EOccupyWarNews.Scores);
        }
    }

    /// <summary>Of equals the player's own world stands first.</summary>
    private List<stOccupyTeam> BestFirst(IEnumerable<stOccupyTeam> sides) =>
        [.. sides.OrderByDescending(static side => side.m_lScore).ThenByDescending(side => side.m_nWorldID == m_nWorldIndex).ThenBy(static side => side.m_nWorldID)];

    private void SetSides(uint map, IEnumerable<stOccupyTeam> sides)
    {
        List<stOccupyTeam> known = NetData.OccupyWar.WorldRanks(map);
        known.Clear();
        known.AddRange(sides);
    }

    private void HearRanking(int answer)
    {
        if (_askedRankings.Remove(answer) && _askedRankings.Count == 0)
        {
            OccupyWarTold.Raise(EOccupyWarNews.MapRanking);
        }
    }

    /// <summary>True with the last page.</summary>
    private bool IsWhole<T>(CNetMsg msg, List<T> list) where T : IWireRecord, new()
    {
        bool last = msg.GetInt() == LastPage;
        ReadPage(msg, list, last);
        return last;
    }
}
