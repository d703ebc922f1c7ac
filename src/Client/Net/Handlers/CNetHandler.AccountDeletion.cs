namespace Tiv;

/// <summary>Deletion of the whole account. It can be cancelled for a week.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>Raised when the player has cancelled the deletion.</summary>
    public Signal DeletionCancelled { get; } = new();

    /// <summary>If the answer is lost, the session ends, too: the next login tells whether the account is being deleted.</summary>
    public void cs_user_drop_request_req() =>
        Watch(() => Send(CS_USER_DROP_REQUEST_REQ()))?.Cover(() => CallAfter(0, EndUnsure));

    private void EndUnsure()
    {
        Clear();
        Troubled.Raise(new NetTrouble(ENetTrouble.Disconnected));
    }

    public void cs_user_drop_cancel_req(string strAccount) =>
        Step(Protocol.CS_USER_DROP_CANCEL_REQ, () => Send(CS_USER_DROP_CANCEL_REQ(strAccount)));

    [Answer(Protocol.SC_USER_DROP_REQUEST_ACK)]
    private void sc_user_drop_request_ack(Protocol.ErrorCode result)
    {
        if (result != 0)
        {
            ServerErrorCode(result);
            return;
        }
        Troubled.Raise(new NetTrouble(ENetTrouble.Parted, Protocol.ErrorCode.ERR_LOGOUT_FOR_USER_DROP));
    }

    [Answer(Protocol.SC_USER_DROP_CANCEL_ACK)]
    private void sc_user_drop_cancel_ack(Protocol.ErrorCode result)
    {
        if (result != 0)
        {
            EndSignIn(result);
            return;
        }
        DeletionCancelled.Raise();
    }
}
