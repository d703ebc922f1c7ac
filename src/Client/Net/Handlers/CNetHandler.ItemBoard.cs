/*
 * Lists, adds, deletes and votes on players' comments about an item. Nothing is kept in NetData:
 * each answer is passed on through a signal, refusals included, so the listener has to check the
 * result. A list request takes a BoardPage along, which its answer hands back with the comments.
 */
namespace Tiv;

/// <summary>Players' comments on an item.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>Raised with a page of comments. It includes the request, as the player may have chosen another page meanwhile.</summary>
    public Signal<(BoardPage? Asked, int Total, List<CNetData.CBoardCommentCLI> Comments)> CommentsListed { get; } = new();
    public Signal<CNetData.CBoardCommentCLI> MyComment { get; } = new();

    /// <summary>Raised with the result; the window shows refusals itself.</summary>
    public Signal<Protocol.ErrorCode> CommentAdded { get; } = new();
    public Signal<Protocol.ErrorCode> CommentDeleted { get; } = new();
    public Signal<(Protocol.ErrorCode Result, uint Comment, CNetData.EVoteType Vote)> CommentVoted { get; } = new();

    /// <summary>
    /// A record struct compares by value, so a listener can test with == whether a page of comments
    /// is the one it now shows.
    /// </summary>
    public readonly record struct BoardPage(uint Item, CNetData.ECommentSortType Sort, int Page);

    public void cs_player_board_comment_del_req(uint nCommentIndex) => Send(CS_PLAYER_BOARD_COMMENT_DEL_REQ(nCommentIndex));

    public void cs_player_board_comment_list_req(uint nItemIndex, CNetData.ECommentSortType eType, int nPage) =>
        Ask(CS_PLAYER_BOARD_COMMENT_LIST_REQ(nItemIndex, (int)eType, nPage), new BoardPage(nItemIndex, eType, nPage));

    public void cs_player_board_comment_add_req(uint nItemIndex, string strComment)
    {
        // The length goes out in one byte, so the text is cut to 255 characters; of 300 the last
        // 45 are lost. The text mustn't be null.
        string text = strComment.Length > byte.MaxValue ? strComment[..byte.MaxValue] : strComment;
        CNetMsg msg = FreeSendMsg(Protocol.CS_PLAYER_BOARD_COMMENT_ADD_REQ);
        msg.Add(nItemIndex);
        // Goes before the text and must be taken after the cut: 300 would turn into 44 in a byte.
        msg.Add((byte)text.Length);
        msg.Add(text, (uint)text.Length);
        Send(msg);
    }

    public void cs_player_board_vote_change_req(uint nCommentIndex, CNetData.EVoteType eVoteType) =>
        Send(CS_PLAYER_BOARD_VOTE_CHANGE_REQ(nCommentIndex, (int)eVoteType));

    [Answer(Protocol.SC_PLAYER_BOARD_COMMENT_LIST_ACK)]
    private void sc_player_board_comment_list_ack(uint item, int count, List<CNetData.CBoardCommentCLI> boardComments)
    {
        // The page comes from the request and not from the answer's item number. Its type allows
        // null, so listeners must be ready for that.
        CommentsListed.Raise((Asked<BoardPage?>(), count, boardComments));
    }

    /// <summary>
    /// Told returns the result that is passed on, so the signal is raised for a success and a
    /// refusal alike.
    /// </summary>
    [Answer(Protocol.SC_PLAYER_BOARD_COMMENT_ADD_ACK)]
    private void sc_player_board_comment_add_ack(Protocol.ErrorCode result) => CommentAdded.Raise(Told(result));

    [Answer(Protocol.SC_PLAYER_BOARD_COMMENT_DEL_ACK)]
    private void sc_player_board_comment_del_ack(Protocol.ErrorCode result) => CommentDeleted.Raise(Told(result));

    [Answer(Protocol.SC_PLAYER_BOARD_VOTE_CHANGE_ACK)]
    private void sc_player_board_vote_change_ack(Protocol.ErrorCode result, uint comment, CNetData.EVoteType eVoteType) =>
        CommentVoted.Raise((Told(result), comment, eVoteType));

    [Answer(Protocol.SC_PLAYER_BOARD_COMMENT_MY_NOTI)]
    private void sc_player_board_comment_my_noti(CNetData.CBoardCommentCLI boardComment) => MyComment.Raise(boardComment);
}
