/*
 * Numbers the messages for comments and votes on a player's board, whose requests find their
 * answers by name.
 */
namespace Tiv;

internal static partial class Protocol
{
    public const int CS_PLAYER_BOARD_COMMENT_LIST_REQ = 16000;
    public const int SC_PLAYER_BOARD_COMMENT_LIST_ACK = 16001;
    public const int CS_PLAYER_BOARD_COMMENT_ADD_REQ = 16002;
    public const int SC_PLAYER_BOARD_COMMENT_ADD_ACK = 16003;
    public const int CS_PLAYER_BOARD_COMMENT_DEL_REQ = 16004;
    public const int SC_PLAYER_BOARD_COMMENT_DEL_ACK = 16005;
    public const int CS_PLAYER_BOARD_VOTE_CHANGE_REQ = 16006;
    public const int SC_PLAYER_BOARD_VOTE_CHANGE_ACK = 16007;
    /// <summary>
    /// No request matches this name, so its arrival can't take an open request from OpenRequests.
    /// </summary>
    public const int SC_PLAYER_BOARD_COMMENT_MY_NOTI = 16009;
}
