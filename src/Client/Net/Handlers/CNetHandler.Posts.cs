/*
 * Keeps NetData.PostCount in step with the player's mail and passes the letters on through
 * signals, without storing them here. The count rises by one with a new letter, is set afresh by a
 * listing, falls by one when a letter is collected and becomes 0 when all are.
 */
namespace Tiv;

/// <summary>The player's mail.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>Raised with the letters; the list is empty if the server refused.</summary>
    public Signal<List<CNetData.CPostBoxData>> PostsListed { get; } = new();
    public Signal<CNetData.CPostBoxData> PostArrived { get; } = new();

    /// <summary>Raised when a letter's content has been collected; false if that wasn't possible.</summary>
    public Signal<bool> PostTaken { get; } = new();
    public Signal<(Protocol.ErrorCode Result, int Taken)> AllPostsTaken { get; } = new();

    public void cs_post_box_list_req() => Ask(CS_POST_BOX_LIST_REQ());
    public void cs_post_box_receive_req(ulong lPostID) => Send(CS_POST_BOX_RECEIVE_REQ(lPostID));
    public void cs_post_box_receive_all_req() => Send(CS_POST_BOX_RECEIVE_ALL_REQ());

    [Answer(Protocol.SC_POST_BOX_ADD_NOTI)]
    private void sc_post_box_add_noti(CNetData.CPostBoxData postBox)
    {
        NetData.PostCount++;
        PostArrived.Raise(postBox);
    }

    [Answer(Protocol.SC_POST_BOX_LIST_ACK)]
    private void sc_post_box_list_ack(Protocol.ErrorCode result, int unused, List<CNetData.CPostBoxData> letters)
    {
        if (!TellFailure(result))
        {
            // Replaces the running count, so that a listing evens out any difference from counting
            // up and down.
            NetData.PostCount = letters.Count;
            PostsListed.Raise(letters);
        }
    }

    [Answer(Protocol.SC_POST_BOX_RECEIVE_ACK)]
    private void sc_post_box_receive_ack(Protocol.ErrorCode result)
    {
        // also for a reward that was just sent by mail
        string? text = result == Protocol.ErrorCode.ERR_INVEN_NO_SPACE ? CLocalization.GetValue("msg_post_bag_full") : null;
        // A full bag gets a text of its own; for other results null leaves the wording to
        // TellFailure.
        bool taken = !TellFailure(result, text);
        if (taken)
        {
            // Stays at 0 if the letter wasn't counted before.
            NetData.PostCount = Math.Max(0, NetData.PostCount - 1);
        }
        PostTaken.Raise(taken);
    }

    [Answer(Protocol.SC_POST_BOX_RECEIVE_ALL_ACK)]
    private void sc_post_box_receive_all_ack(Protocol.ErrorCode result, int numberPostsTaken)
    {
        // The return value isn't needed, as the signal is raised with the result either way.
        TellFailure(result);
        if (result == 0)
        {
            NetData.PostCount = 0;
        }
        AllPostsTaken.Raise((result, numberPostsTaken));
    }
}
