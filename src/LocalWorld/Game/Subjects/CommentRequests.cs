/*
 * Runs a comment board for each item, with votes. Board builds a list on first use from the
 * world's texts and the saved comments, and the requests then work on that list. Comments in
 * World.Accounts.Comments are the same objects as on the boards, so a vote changes both, but
 * adding and removing has to be done in both lists. Deleting and voting requests name no item and
 * rely on the one that List noted for the player.
 */
using System.Text.Json.Serialization;
using static Tiv.CNetData;

namespace Tiv.LocalWorld.Game;

/// <summary>Comments on items. Only comments of players and comments with votes are saved; the others come from the world's texts.</summary>
internal sealed partial class CommentRequests(World world) : Requests(world)
{
    private const int Page = 10;

    /// <summary>
    /// Boards by item, oldest comment first. Once built, a board isn't read from the saved comments
    /// again.
    /// </summary>
    private readonly Dictionary<uint, List<Comment>> _boards = [];
    /// <summary>
    /// The item whose comments each player listed last.
    /// </summary>
    private readonly Dictionary<Hero, uint> _reads = [];
    /// <summary>
    /// The last number given to a comment. It runs across all boards, so an id from one board
    /// doesn't match a comment on another.
    /// </summary>
    private uint _last;

    public override void Leave(Session session)
    {
        if (session.Hero is { } hero)
        {
            _reads.Remove(hero);
        }
    }

    [Request(Protocol.CS_PLAYER_BOARD_COMMENT_LIST_REQ)]
    private void List(Hero hero, uint item, int sort, int page)
    {
        page = Math.Max(page, 0);
        _reads[hero] = item;
        List<Comment> board = Board(hero, item);
        // AsEnumerable matters: the list's own Reverse would turn the board itself around.
        IEnumerable<Comment> sorted = sort == (int)ECommentSortType.CST_LIKE
            ? board.OrderByDescending(static entry => entry.Likes)
            : board.AsEnumerable().Reverse();
        // The product is calculated as long because a client can send a huge page: 300,000,000
        // times 10 doesn't fit an int. The cap then gives an empty page.
        Comment[] shown = [.. sorted.Skip((int)Math.Min((long)page * Page, board.Count)).Take(Page)];
        hero.Send(Answers.SC_PLAYER_BOARD_COMMENT_LIST_ACK(item, board.Count, [.. shown.Select(entry => entry.For(hero))]));
        // The player's own comment goes out separately with the first page, wherever it stands in
        // the order.
        if (page == 0 && board.Find(entry => entry.Owner == hero.Character.Uid) is { } mine)
        {
            hero.Send(Answers.SC_PLAYER_BOARD_COMMENT_MY_NOTI(mine.For(hero)));
        }
    }

    [Request(Protocol.CS_PLAYER_BOARD_COMMENT_ADD_REQ)]
    private void Add(Hero hero, CNetMsg msg)
    {
        uint item = msg.GetUint();
        // The text's length precedes it as one byte, so the inner read has to come first.
        string text = msg.GetText(msg.GetByte());
        List<Comment> board = Board(hero, item);
        // Each player can have one comment per item; a new one requires deleting the old.
        bool may = msg.IsWhole()
            && text.Length > 0
            && hero.Zone.Data.Items.ContainsKey(item)
            && !board.Exists(entry => entry.Owner == hero.Character.Uid);
        if (may)
        {
            var comment = new Comment { Id = ++_last, Item = item, Owner = hero.Character.Uid, Name = hero.Character.Name, Text = text };
            board.Add(comment);
            World.Accounts.Comments.Add(comment);
        }
        hero.Send(Answers.SC_PLAYER_BOARD_COMMENT_ADD_ACK(may ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_WRONG_PARAMETER));
    }

    /// <summary>Deletes a comment. 0 means the player's own comment on the item that they read last.</summary>
    [Request(Protocol.CS_PLAYER_BOARD_COMMENT_DEL_REQ)]
    private void Delete(Hero hero, uint comment)
    {
        List<Comment> board = Board(hero, _reads.GetValueOrDefault(hero));
        Comment? gone = board.Find(entry => entry.Owner == hero.Character.Uid && (comment == 0 || entry.Id == comment));
        // Remove returns false if the comment wasn't there, so success means that it left both
        // lists.
        bool may = gone != null && board.Remove(gone) && World.Accounts.Comments.Remove(gone);
        hero.Send(Answers.SC_PLAYER_BOARD_COMMENT_DEL_ACK(may ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_NO_OBJ));
    }

    [Request(Protocol.CS_PLAYER_BOARD_VOTE_CHANGE_REQ)]
    private void Vote(Hero hero, uint comment, EVoteType vote)
    {
        // Players can't vote on their own comments.
        Comment? voted = Board(hero, _reads.GetValueOrDefault(hero))
            .Find(entry => entry.Id == comment && entry.Owner != hero.Character.Uid);
        bool may = voted != null && Enum.IsDefined(vote);
        if (may)
        {
            // Stored by voter, so a new vote replaces the player's earlier one.
            voted!.Votes[hero.Character.Uid] = vote;
            // A comment from the world's texts isn't saved until somebody votes on it, as the
            // votes are the part worth keeping.
            if (!World.Accounts.Comments.Contains(voted))
            {
                World.Accounts.Comments.Add(voted);
            }
        }
        Protocol.ErrorCode result = may ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_NO_OBJ;
        hero.Send(Answers.SC_PLAYER_BOARD_VOTE_CHANGE_ACK(result, comment, vote));
    }

    private List<Comment> Board(Hero hero, uint item)
    {
        if (!_boards.TryGetValue(item, out List<Comment>? board))
        {
            List<Comment> kept = World.Accounts.Comments.FindAll(comment => comment.Item == item);
            _boards[item] = board =
            [
                .. hero.Zone.Data.Comments.Where(row => row.Item == item).Select(row =>
                {
                    // Saved votes are found again by name and text, with 0 as the owner. If the
                    // text in the table changes, the old votes no longer match it.
                    Comment written = kept.Find(comment => (comment.Owner, comment.Name, comment.Text) == (0, row.Player, row.Text))
                        ?? new Comment { Item = item, Name = row.Player, Text = row.Text };
                    (written.FirstLikes, written.FirstDislikes) = (row.Likes, row.Dislikes);
                    return written;
                }),
                .. kept.Where(static comment => comment.Owner != 0),
            ];
            // Ids aren't saved, so they are given out anew. Players' comments follow the texts and
            // thus come first when sorted by newest.
            board.ForEach(comment => comment.Id = ++_last);
        }
        return board;
    }
}

internal sealed class Comment
{
    /// <summary>
    /// Likes from which a comment is marked as one of the best.
    /// </summary>
    private const int Best = 30;

    public uint Item { get; set; }

    /// <summary>The player who wrote it; 0 for comments from the world's texts.</summary>
    public uint Owner { get; set; }
    public string Name { get; set; } = "";
    public string Text { get; set; } = "";
    public Dictionary<uint, EVoteType> Votes { get; set; } = [];

    /// <summary>
    /// Valid only while the program runs; Board or Add sets it.
    /// </summary>
    [JsonIgnore] public uint Id { get; set; }
    /// <summary>
    /// Likes from the world's texts, set anew by Board. The votes of players are added on top, so
    /// saving the sum would count these twice.
    /// </summary>
    [JsonIgnore] public int FirstLikes { get; set; }
    [JsonIgnore] public int FirstDislikes { get; set; }
    [JsonIgnore] public int Likes => FirstLikes + Votes.Values.Count(static vote => vote == EVoteType.VOTE_LIKE);

    /// <summary>
    /// Made for one reader, because it contains that player's own vote.
    /// </summary>
    public CBoardCommentCLI For(Hero hero) => new()
    {
        m_nCommentID = Id,
        m_chOwnerName = Name,
        m_nLike = Likes,
        m_nDislike = FirstDislikes + Votes.Values.Count(static vote => vote == EVoteType.VOTE_DISLIKE),
        m_byVote = Votes.GetValueOrDefault(hero.Character.Uid),
        m_byCommentSize = (byte)Text.Length,
        m_byBest = (byte)(Likes >= Best ? 1 : 0),
        m_chComment = Text,
    };
}
