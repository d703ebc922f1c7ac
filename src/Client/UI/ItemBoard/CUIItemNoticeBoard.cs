/*
 * Holds the comments on one item, fetched page by page, and the player's own comment beside them.
 * SetItemBoardInfo has to come before Open, because Open requests page 0 for ItemIndex. Requests
 * go out through Net, and the handlers registered in UIInitial put the answers into the fields
 * that OnDraw reads. Another sort order, or a comment added or deleted, starts again from page 0.
 */
using static Tiv.CNetData;

namespace Tiv;

/// <summary>The comments of players about an item. Each player can write one, and vote on those of others.</summary>
[Window(UI_UID.ItemNoticeBoard, "UI/ItemNoticeBoard", Layer.Popup)]
internal sealed class CUIItemNoticeBoard : CUIPopup
{
    /// <summary>
    /// Keyed by comment number and kept in order of arrival, so the rows stay in the order received
    /// and a vote can find its comment.
    /// </summary>
    private readonly OrderedDictionary<uint, CBoardCommentCLI> m_dicComment = [];

    [Widget] private Label m_txtItemName = null!;
    [Widget] private CUIListView m_scrollView = null!;
    [Widget] private Label m_txtNobody = null!;
    [Widget] private UIToggle m_btnSortTime = null!;
    [Widget] private Node m_goWriteSlot = null!;
    [Widget] private TextInput m_inpComment = null!;
    [Widget] private UIButton m_btnWrite = null!;
    [Widget] private Node m_goMine = null!;
    [Widget] private CUIItemNoticeBoardSlot m_goMyCommentSlot = null!;
    [Widget] private UIButton m_btnDeleteMyComment = null!;
    [Widget] private UIButton m_btnLoadList = null!;

    /// <summary>The player's own comment; null if there is none, so that they can write one.</summary>
    private CBoardCommentCLI? _mine;
    private bool _more;

    /// <summary>The page requested last, and the number of pages received.</summary>
    private int m_nPage;
    private int _pages;

    public uint ItemIndex { get; private set; }

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static bool MayWrite => CNetData.s_Instance.GetMyPlayerLevel() >= CGameTable.GameConfig.ItemBoardLimitLevel;
    private ECommentSortType Sort => m_btnSortTime.On ? ECommentSortType.CST_RECENT : ECommentSortType.CST_LIKE;

    public void SetItemBoardInfo(uint item)
    {
        ItemIndex = item;
        m_txtItemName.Text = CGameTable.ItemData.GetValue(item)?.Name ?? "";
    }

    public override void Open()
    {
        SetMyComment(null);
        ResetBoard();
        base.Open();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnSortTime.Changed.Add(_ => ResetBoard());
        m_btnWrite.Clicked.Add(ReqCommentAdd);
        m_btnDeleteMyComment.Clicked.Add(() => Net.cs_player_board_comment_del_req(_mine?.m_nCommentID ?? 0));
        // Pages count from 0, so the number of pages received is also the number of the next one:
        // after pages 0 and 1 it is 2.
        m_btnLoadList.Clicked.Add(() => AskPage(_pages));
        this.Hear(Net.CommentsListed, ResCommentList);
        this.Hear(Net.CommentAdded, ResCommentAdd);
        this.Hear(Net.CommentDeleted, ResCommentDelete);
        this.Hear(Net.CommentVoted, ResChangeVoteType);
        this.Hear(Net.MyComment, SetMyComment);
        this.HearMissedNews(() =>
        {
            _mine = null; // told again with the first page; what is being written stays
            AskPage(0);
        });
    }

    protected override void OnDraw()
    {
        m_scrollView.ReleaseAllObject();
        foreach (CBoardCommentCLI comment in m_dicComment.Values)
        {
            m_scrollView.AddObject<CUIItemNoticeBoardSlot>().SetData(comment);
        }
        // The test of _pages tells a board that is known to be empty from one whose first page
        // hasn't arrived since the reset.
        m_txtNobody.Node.ActiveSelf = _pages > 0 && m_dicComment.Count == 0;
        m_btnLoadList.Node.ActiveSelf = _more;
        // Makes the button the last child of its parent again.
        m_btnLoadList.Node.Index = m_btnLoadList.Node.Parent!.ChildCount - 1;
        (m_goWriteSlot.ActiveSelf, m_goMine.ActiveSelf) = (_mine == null, _mine != null);
        m_inpComment.Placeholder!.Text = MayWrite
            ? CLocalization.GetValue("ItemBoard_Say")
            : CLocalization.Format("ItemBoard_SayLater", CGameTable.GameConfig.ItemBoardLimitLevel);
        CGameUtility.SetButtonActive(m_btnWrite, Needs.That(MayWrite, "msg_level_limit"));
        if (_mine != null)
        {
            m_goMyCommentSlot.SetData(_mine);
        }
    }

    /// <summary>
    /// Drops the old comments at once, unlike a bare AskPage(0), which leaves them on show until
    /// the answer replaces them.
    /// </summary>
    private void ResetBoard()
    {
        (_pages, _more) = (0, false);
        m_dicComment.Clear();
        m_scrollView.SetPosition(1);
        AskPage(0);
    }

    private void AskPage(int page)
    {
        m_nPage = page;
        Net.cs_player_board_comment_list_req(ItemIndex, Sort, page);
    }

    /// <summary>Adds a page of comments. A comment that has moved to the next page meanwhile is only shown once.</summary>
    private void ResCommentList((CNetHandler.BoardPage? Asked, int Total, List<CBoardCommentCLI> Comments) page)
    {
        // An answer that names its request is dropped unless item, sort order and page match the
        // latest one, such as a page sorted by likes that arrives after a switch to recent. An
        // answer without Asked is taken as page m_nPage.
        if (page.Asked is { } asked && asked != new CNetHandler.BoardPage(ItemIndex, Sort, m_nPage))
        {
            return;
        }
        if (m_nPage == 0)
        {
            m_dicComment.Clear();
        }
        foreach (CBoardCommentCLI comment in page.Comments)
        {
            m_dicComment.TryAdd(comment.m_nCommentID, comment);
        }
        _pages = m_nPage + 1;
        // More can be loaded while fewer comments are held than the total, for instance 20 of 45.
        // An empty page ends this as well, as otherwise the button would stay when the total is
        // never reached.
        _more = m_dicComment.Count < page.Total && page.Comments.Count > 0;
    }

    private void ReqCommentAdd()
    {
        // Empty text, and text that the chat filter would alter, is refused here without a
        // request.
        string text = m_inpComment.Value;
        if (text.Length == 0)
        {
            CNotice.Refuse(CLocalization.GetValue("msg_No_Comment_To_Add"));
        }
        else if (CGameTable.ChatFilter.Filter(text) != text)
        {
            CNotice.Refuse(CLocalization.GetValue("msg_itemnotice_filter_err"));
        }
        else
        {
            Net.AskWithWords(() => Net.cs_player_board_comment_add_req(ItemIndex, text), text);
        }
    }

    private void ResCommentAdd(Protocol.ErrorCode result)
    {
        if (result == 0)
        {
            CMessageBox.Show(CLocalization.GetValue("msg_Comment_Add_Success"));
            // Shows the new comment without waiting for the server to tell it. The typed text is
            // read into the object before SetMyComment empties the input.
            SetMyComment(new CBoardCommentCLI
            {
                m_chOwnerName = CNetData.s_Instance.m_MyPlayer.m_strPlayerName,
                m_chComment = m_inpComment.Value,
            });
            ResetBoard();
        }
    }

    private void ResCommentDelete(Protocol.ErrorCode result)
    {
        if (result == 0)
        {
            CMessageBox.Show(CLocalization.GetValue("msg_Comment_Delete_Success"));
            SetMyComment(null);
            ResetBoard();
        }
    }

    private void ResChangeVoteType((Protocol.ErrorCode Result, uint Comment, EVoteType Vote) answer)
    {
        // A refused vote changes nothing, nor does one on a comment that has left the list since.
        if (answer.Result != 0 || !m_dicComment.TryGetValue(answer.Comment, out CBoardCommentCLI? comment))
        {
            return;
        }
        // Takes the old vote off the counts and adds the new one: from like to dislike gives -1
        // and +1, from dislike to none gives 0 and -1. m_byVote is set last because both lines
        // need the old vote.
        comment.m_nLike += Count(answer.Vote, EVoteType.VOTE_LIKE) - Count(comment.m_byVote, EVoteType.VOTE_LIKE);
        comment.m_nDislike += Count(answer.Vote, EVoteType.VOTE_DISLIKE) - Count(comment.m_byVote, EVoteType.VOTE_DISLIKE);
        comment.m_byVote = answer.Vote;

        static int Count(EVoteType vote, EVoteType kind) => vote == kind ? 1 : 0;
    }

    /// <summary>
    /// Empties the input whatever is passed, so a caller that must keep the text being written sets
    /// _mine directly.
    /// </summary>
    private void SetMyComment(CBoardCommentCLI? comment) => (_mine, m_inpComment.Value) = (comment, "");
}
