/*
 * Requests the states of worlds and the check for moving to one of them, and stores both answers
 * in NetData.
 */
namespace Tiv;

/// <summary>Moving the character to another world.</summary>
internal sealed partial class CNetHandler
{
    public void cs_world_move_state_list_req() => Ask(CS_WORLD_MOVE_STATE_LIST_REQ());
    public void cs_world_move_condition_check_req(int world) =>
        Ask(CS_WORLD_MOVE_CONDITION_CHECK_REQ(world), about: world);

    [Answer(Protocol.SC_WORLD_MOVE_STATE_LIST_ACK)]
    private void sc_world_move_state_list_ack(List<CNetData.StWorldMoveState> worldMoveStates) => NetData.WorldMoveStates = worldMoveStates;

    [Answer(Protocol.SC_WORLD_MOVE_CONDITION_CHECK_ACK)]
    private void sc_world_move_condition_check_ack(Protocol.ErrorCode result, CNetData.StWorldMoveCheckData worldMoveCheck)
    {
        if (!TellFailure(result))
        {
            // Asked returns the world attached as the subject of the request, so both must use
            // int. After a failure, the previous check stays stored.
            NetData.WorldMoveCheck = (Asked<int>(), worldMoveCheck);
        }
    }
}
