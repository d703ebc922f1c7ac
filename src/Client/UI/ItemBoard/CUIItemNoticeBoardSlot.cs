/*
 * SetData fills the row and keeps its comment in _comment, which the two buttons read at the
 * moment of a click. Vote then sends the request at once, shows a refusal, or asks the player
 * first. A click doesn't alter the counts or marks here; they change with the next SetData.
 */
using static Tiv.CNetData;

namespace Tiv;

/// <summary>A comment with the votes on it. The player can't vote on their own.</summary>
internal sealed class CUIItemNoticeBoardSlot : CUIBase
{
    private const int MostVotes = 999;

    [Widget] private Label m_txtNickname = null!;
    [Widget] private Label m_txtComment = null!;
    [Widget] private Node m_imgBest = null!;
    [Widget] private UIButton m_btnRecommend = null!;
    [Widget] private Label m_txtRecommendCount = null!;
    [Widget] private Node m_imgRecommend = null!;
    [Widget] private UIButton m_btnNonRecommend = null!;
    [Widget] private Label m_txtNonRecommendCount = null!;
    [Widget] private Node m_imgNonRecommend = null!;
    /// <summary>
    /// Starts as an empty comment, so that the click handlers have an object to read before the
    /// first SetData.
    /// </summary>
    private CBoardCommentCLI _comment = new();

    public void SetData(CBoardCommentCLI comment)
    {
        _comment = comment;
        m_txtNickname.Text = comment.m_chOwnerName;
        m_txtComment.Text = StringHelper.OneLine(CGameTable.ChatFilter.Filter(comment.m_chComment));
        m_imgBest.ActiveSelf = comment.m_byBest != 0;
        m_txtRecommendCount.Text = StringHelper.GroupSeparator(comment.m_nLike);
        m_txtNonRecommendCount.Text = StringHelper.GroupSeparator(comment.m_nDislike);
        // The player's own comment is recognised by the name of its writer, and both vote buttons
        // depend on the result.
        bool mine = comment.m_chOwnerName == CNetData.s_Instance.m_MyPlayer.m_strPlayerName;
        CGameUtility.SetButtonActive(m_btnRecommend, Needs.That(!mine, "ERR_CANT_VOTE"));
        CGameUtility.SetButtonActive(m_btnNonRecommend, Needs.That(!mine, "ERR_CANT_VOTE"));
        m_imgRecommend.ActiveSelf = comment.m_byVote == EVoteType.VOTE_LIKE;
        m_imgNonRecommend.ActiveSelf = comment.m_byVote == EVoteType.VOTE_DISLIKE;
    }

    protected override void OnCreate()
    {
        m_btnRecommend.Clicked.Add(() => Vote(EVoteType.VOTE_LIKE, _comment.m_nLike, "msg_over_like_count"));
        m_btnNonRecommend.Clicked.Add(() => Vote(EVoteType.VOTE_DISLIKE, _comment.m_nDislike, "msg_over_dislike_count"));
    }

    private void Vote(EVoteType vote, int votes, string full)
    {
        uint comment = _comment.m_nCommentID; // this row may show another comment by the time the player answers
        if (_comment.m_byVote == EVoteType.VOTE_NONE)
        {
            // For a first vote, a count of 998 still lets the request out, while 999 shows the
            // message instead.
            if (votes >= MostVotes)
            {
                CMessageBox.Show(CLocalization.GetValue(full));
            }
            else
            {
                ReqChangeVoteType(vote);
            }
            return;
        }
        // A tap on the vote already given withdraws it by sending VOTE_NONE; a tap on the other
        // button replaces it. Both wait for the player's consent.
        bool takesBack = _comment.m_byVote == vote;
        if (takesBack)
        {
            CMessageBox.AskToWithdraw(CLocalization.GetValue("msg_ItemBoard_Cancel_Vote_Ask"),
                () => ReqChangeVoteType(EVoteType.VOTE_NONE));
            return;
        }
        CMessageBox.Show(CLocalization.GetValue("msg_ItemBoard_Change_VoteType_Ask"), CMessageBox.EButtonType.OkCancel, answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                ReqChangeVoteType(vote);
            }
        });

        void ReqChangeVoteType(EVoteType changed) => CNetHandler.s_Instance.cs_player_board_vote_change_req(comment, changed);
    }
}
