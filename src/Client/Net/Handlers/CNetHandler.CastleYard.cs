/*
 * Shows a castle between two wars by asking the server and passing its answers on as signals:
 * CastleObjectsTold for the objects, CastleGateTold for the gate. The requests carry the player's
 * own id, and answers about a single object or the gate's info are dropped if they name another
 * player. Nothing about objects or gate is stored here, so listeners have to keep what a signal
 * brings.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>A castle between two wars: its gate and its damaged objects.</summary>
internal sealed partial class CNetHandler
{
    public Signal<List<CSiegeNormalEquipInfo>> CastleObjectsTold { get; } = new();

    /// <summary>Raised with the state of the gate, and the server time when it can be moved again.</summary>
    public Signal<(bool Open, long Until)> CastleGateTold { get; } = new();

    public void cs_zone_castle_normal_obj_regen_list_req() => Ask(CS_ZONE_CASTLE_NORMAL_OBJ_REGEN_LIST_REQ(NetData.MyPlayerID));
    public void cs_zone_castle_normal_info_req() => Ask(CS_ZONE_CASTLE_NORMAL_INFO_REQ(NetData.MyPlayerID));
    public void cs_zone_castle_normal_obj_regen_req(int type, int place) =>
        Send(CS_ZONE_CASTLE_NORMAL_OBJ_REGEN_REQ(NetData.MyPlayerID, type, place));
    public void cs_zone_castle_normal_wall_open_req(bool open) =>
        Send(CS_ZONE_CASTLE_NORMAL_WALL_OPEN_REQ(NetData.MyPlayerID, open ? 1 : 0));

    [Answer(Protocol.SC_ZONE_CASTLE_NORMAL_OBJ_REGEN_LIST_ACK)]
    private void sc_zone_castle_normal_obj_regen_list_ack(int unused, List<CSiegeNormalEquipInfo> siegeNormalEquips)
    {
        // Members below the guild position set in the game table get no signal at all, not even an
        // empty list.
        if (NetData.m_GuildMyData.m_byGuildUserPosition >= CGameTable.GuildWar.Siege_Normal_Door_Open_NPC)
        {
            CastleObjectsTold.Raise(siegeNormalEquips);
        }
    }

    [Answer(Protocol.SC_ZONE_CASTLE_NORMAL_OBJ_REGEN_ACK)]
    private void sc_zone_castle_normal_obj_regen_ack(uint player, int unused, int unused2, Protocol.ErrorCode result, int unused3)
    {
        bool mine = player == NetData.MyPlayerID;
        if (mine && !TellFailure(result))
        {
            // The numbers in the answer aren't used; the whole list is asked for again, and that
            // answer raises CastleObjectsTold.
            cs_zone_castle_normal_obj_regen_list_req();
        }
    }

    [Answer(Protocol.SC_ZONE_CASTLE_NORMAL_INFO_ACK)]
    private void sc_zone_castle_normal_info_ack(uint player, int gateOpen, int seconds)
    {
        if (player == NetData.MyPlayerID)
        {
            TellGate(gateOpen != 0, seconds);
        }
    }

    /// <summary>Players who may not move the gate, or are too early, only see its state.</summary>
    [Answer(Protocol.SC_ZONE_CASTLE_NORMAL_WALL_OPEN_ACK)]
    private void sc_zone_castle_normal_wall_open_ack(int unused, int gateOpen, Protocol.ErrorCode result, int seconds)
    {
        bool open = gateOpen != 0;
        // The three listed codes aren't reported as errors: like 0 they lead on to the gate's
        // state, which is raised for a guild master. Other codes are reported and raise no state.
        if (result != 0 && result is not (ERR_NO_ZONE or ERR_CASTLE_NORMAL_OPEN_COOLTIME or ERR_CASTLE_NORMAL_OPEN_NO_PERMITION))
        {
            ServerErrorCode(result);
        }
        else if (NetData.IsGuildMaster())
        {
            TellGate(open, seconds);
        }
    }

    [Answer(Protocol.SC_ZONE_CASTLE_NORMAL_WALL_ATKED_ACK)]
    private void sc_zone_castle_normal_wall_atked_ack()
    {
        if (NetData.m_GuildMyData.m_byHaveCastle != 0)
        {
            string text = CLocalization.GetValue("msg_siegewar_castlegate_attack");
            ChattingHelper.Announce(text);
            ChattingHelper.SystemChat(CUIChatting.EChatType.CT_GUILD, text);
        }
    }

    /// <summary>
    /// The remaining seconds become a point in server time, so a listener can count down without
    /// noting when the answer came: at server time 1000 with 30 seconds left, Until is 1030.
    /// </summary>
    private void TellGate(bool open, int seconds) => CastleGateTold.Raise((open, GameTimer.GetServerTime() + seconds));
}
