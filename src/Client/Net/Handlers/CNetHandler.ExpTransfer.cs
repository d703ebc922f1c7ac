/*
 * Covers the purchase of an experience transfer from the check of its conditions and the list of
 * possible receivers to the order itself. An accepted order ends in the signal Troubled, which
 * starts the session anew. Apart from that, a transfer that arrives is stored in NetData and
 * announced.
 */
namespace Tiv;

/// <summary>Transfer of bought experience to another character of the account. Buying it ends the session.</summary>
internal sealed partial class CNetHandler
{
    public Signal<CNetData.StConditionData> ExpTransferChecked { get; } = new();
    public Signal<List<CNetData.StProcurerPlayerData>> ExpTransferReceivers { get; } = new();

    /// <summary>Experience from another character has arrived.</summary>
    public Signal ExpTransferred { get; } = new();

    public void cs_player_exp_transfer_condition_check_req(uint nStoreIndex) =>
        Ask(CS_PLAYER_EXP_TRNASFER_CONDITION_CHECK_REQ(nStoreIndex));
    public void cs_player_buy_exp_transfer_cancel() => Send(CS_PLAYER_BUY_EXP_TRANSFER_CANCEL());

    public void cs_player_exp_transfer_procurer_list_req(uint nStoreIndex, byte byTransferType) =>
        Ask(CS_PLAYER_EXP_TRANSFER_PROCURER_LIST_REQ(nStoreIndex, byTransferType));

    public void cs_player_buy_exp_transfer_req(int nStoreIndex, int nBuyCount, byte byTransferType, byte byTargerSlotIndex,
        bool isAchieve, bool isTransferSoulImprint, bool isStoneEngrave, bool isForceOpen, bool isRune, bool isTalent)
    {
        // The options are passed by position and are all of type bool, so the compiler wouldn't
        // notice two that are swapped. The store index is cast because the request takes it
        // unsigned.
        Send(CS_PLAYER_BUY_EXP_TRANSFER_REQ((uint)nStoreIndex, nBuyCount, byTransferType, byTargerSlotIndex,
            isAchieve, isTransferSoulImprint, isStoneEngrave, isForceOpen, isRune, isTalent));
    }

    [Answer(Protocol.SC_PLAYER_EXP_TRNASFER_CONDITION_CHECK_ACK)]
    private void sc_player_exp_trnasfer_condition_check_ack(Protocol.ErrorCode result, CNetData.StConditionData condition)
    {
        if (!TellFailure(result))
        {
            // Raised only if the conditions are met; after a refusal, listeners hear nothing from
            // this signal.
            ExpTransferChecked.Raise(condition);
        }
    }

    /// <summary>
    /// This answer has no result code, so the list is passed on as it comes, even if it is empty.
    /// </summary>
    [Answer(Protocol.SC_PLAYER_EXP_TRANSFER_PROCURER_LIST_ACK)]
    private void sc_player_exp_transfer_procurer_list_ack(List<CNetData.StProcurerPlayerData> procurerPlayers) =>
        ExpTransferReceivers.Raise(procurerPlayers);

    [Answer(Protocol.SC_PLAYER_BUY_EXP_TRANSFER_ACK)]
    private void sc_player_buy_exp_transfer_ack(Protocol.ErrorCode result)
    {
        if (TellFailure(result))
        {
            return;
        }
        // Success is reported as trouble on purpose: the logout code and BeginsAnew go the same
        // way as a broken session.
        Troubled.Raise(new NetTrouble(ENetTrouble.BeginsAnew, Protocol.ErrorCode.ERR_LOGOUT_FOR_EXP_TRANSFER));
    }

    [Answer(Protocol.SC_EXP_TRANSFER_COMPLETE)]
    private void sc_exp_transfer_complete(CNetData.CExperienceMoveResult result)
    {
        // Both levels must be above 0. Otherwise the message is ignored and the earlier result
        // stays in NetData.
        if (result is { nPrevLevel: > 0, nCurrentLevel: > 0 })
        {
            // Stored first, as the signal carries no data and listeners read the result from here.
            NetData.m_ExperienceMoveResult = result;
            ExpTransferred.Raise();
        }
    }
}
